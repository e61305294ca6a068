#include "game/quest/show/global_quest_select_popup.h"

#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/gui/popup_samples.h"
#include "game/player/maintenance_utils.h"
#include "game/quest/quest_screens.h"
#include "game/rewards/campaigns.h"

using QuestEnums::Category;

void GlobalQuestSelectPopup::Created() {
  Options.OpeningSe = SeType::POPUP;
  storyQuestButton.OnClick([this] { Choose(SceneNames::QuestStory); });
  freeQuestButton.OnClick([this] { Choose(SceneNames::MiscQuests); });
  eventQuestButton.OnClick([this] { Choose(SceneNames::EventQuest); });
  limitBreakButton.OnClick([this] { Choose(SceneNames::LimitBreakQuest); });
}

void GlobalQuestSelectPopup::ShowRecord() {
  storyCampaign.Show(HasCampaign(Category::MainStory));
  freeCampaign.Show(HasCampaign(Category::FreeQuest));
  eventCampaign.Show(HasCampaign(Category::Event_Medal) || HasCampaign(Category::Event_Descendent) ||
                     HasCampaign(Category::Event_Challenge));
  limitBreakCampaign.Show(HasCampaign(Category::LimitBreak));
}

// Opens the chosen screen. QuestMenu opens this popup again on the way back to the home screen.
void GlobalQuestSelectPopup::Choose(SceneName scene) {
  if (FrontScene() == scene) {
    UpdateHeader();  // closes the menu that opened this popup
  } else {
    QuestMenu.Set(1);
    Go(scene);
  }
  Close();
}

Task<> OpenQuestMenu() {
  if (CheckMaintenanceIfNeeded(PartialMaintenanceType::Quest)) co_await Open<GlobalQuestSelectPopup>();
}

extern constexpr PopupSamples GlobalQuestSelectSamples = {PlayerSample<GlobalQuestSelectPopup>};

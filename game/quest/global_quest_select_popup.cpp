#include "game/quest/global_quest_select_popup.h"

#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/player/maintenance_utils.h"
#include "game/rewards/campaigns.h"

using QuestEnums::Category;
using QuestEnums::QuestPattern;

void GlobalQuestSelectPopup::Created() {
  Options.OpeningSe = SeType::POPUP;
  storyQuestButton.OnClick([this] { Choose(SceneNames::QuestStory, {QuestPattern::Main}); });
  freeQuestButton.OnClick([this] { Choose(SceneNames::MiscQuests, {QuestPattern::Free}); });
  eventQuestButton.OnClick([this] {
    Choose(SceneNames::EventQuest, {QuestPattern::Event, QuestPattern::Descendent, QuestPattern::Challenge});
  });
  limitBreakButton.OnClick([this] { Choose(SceneNames::LimitBreakQuest, {}); });
}

void GlobalQuestSelectPopup::ShowRecord() {
  storyCampaign.Show(HasCampaign(Category::MainStory));
  freeCampaign.Show(HasCampaign(Category::FreeQuest));
  eventCampaign.Show(HasCampaign(Category::Event_Medal) || HasCampaign(Category::Event_Descendent) ||
                     HasCampaign(Category::Event_Challenge));
  limitBreakCampaign.Show(HasCampaign(Category::LimitBreak));
}

// Back at home the popup is open again.
void GlobalQuestSelectPopup::Choose(SceneNames scene, std::vector<QuestPattern> patterns) {
  if (FrontScene() == scene) {
    UpdateHeader();  // closes the menu from which it was opened
  } else {
    if (!patterns.empty()) QuestPatterns.Set(std::move(patterns));
    QuestMenu.Set(1);
    Go(scene);
  }
  Close();
}

Task<> OpenQuestMenu() {
  if (CheckMaintenanceIfNeeded(PartialMaintenanceType::Quest)) co_await Open<GlobalQuestSelectPopup>();
}

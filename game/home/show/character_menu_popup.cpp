#include "game/home/show/character_menu_popup.h"

#include <algorithm>

#include "game/character/card_question.h"
#include "game/character/show/training_view.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/gui/popup_samples.h"
#include "game/rewards/campaigns.h"

void CharacterMenuPopup::Created() {
  Options.OpeningSe = SeType::POPUP;
  deckButton.OnClick([this] { Enter(SceneNames::DeckFormation); });
  trainingButton.OnClick([this] { Enter(SceneNames::CharacterTraining); });
  fortifyButton.OnClick([this] { Enter(SceneNames::CharacterList({})); });
  exchangeButton.OnClick([this] { Enter(SceneNames::CharacterList({.Mode = CharacterEnums::Modes::ExchangePoint})); });
}

void CharacterMenuPopup::ShowRecord() {
  trainingCampaign.Show(!TrainingCampaigns().empty());
  trainingNotice.Show(std::ranges::any_of(App::Get<TrainingManager>().Models(), [](const UserTrainingModel& one) {
    return IsTrainingOver(one.CompleteDate);
  }));
}

// The mark opens this menu again on the way back home.
void CharacterMenuPopup::Enter(Destination to) {
  Close();
  if (FrontScene() == to.Scene && !to.Given.has_value()) return Reload();
  if (to.Scene != SceneNames::CharacterList) CharacterMenu.Set(1);
  Go(std::move(to));
}

extern constexpr PopupSamples CharacterMenuSamples = {PlayerSample<CharacterMenuPopup>};

#include "game/home/character_menu_popup.h"

#include <algorithm>

#include "game/character/card_question.h"
#include "game/character/training_view.h"
#include "game/core/handover.h"
#include "game/rewards/campaigns.h"

void CharacterMenuPopup::Created() {
  Options.OpeningSe = SeType::POPUP;
  deckButton.OnClick([this] { Enter(SceneNames::DeckFormation); });
  trainingButton.OnClick([this] { Enter(SceneNames::CharacterTraining); });
  fortifyButton.OnClick([this] { Enter(SceneNames::CharacterList); });
  exchangeButton.OnClick([this] {
    CardAsked.Set({.Mode = CharacterEnums::Modes::ExchangePoint});
    Enter(SceneNames::CharacterList);
  });
}

void CharacterMenuPopup::ShowRecord() {
  trainingCampaign.Show(!TrainingCampaigns().empty());
  trainingNotice.Show(std::ranges::any_of(App::Get<TrainingManager>().Models(), [](const UserTrainingModel& one) {
    return IsTrainingOver(one.CompleteDate);
  }));
}

// From its teams and trainings the player comes back to it.
void CharacterMenuPopup::Enter(SceneNames scene) {
  Close();
  if (FrontScene() == scene) return Reload();
  if (scene != SceneNames::CharacterList) CharacterMenu.Set(1);
  Go(scene);
}

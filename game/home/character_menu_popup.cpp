#include "game/home/character_menu_popup.h"

#include "game/character/card_question.h"

void CharacterMenuPopup::Created() {
  deckButton.OnClick([this] { Enter(SceneNames::DeckFormation); });
  trainingButton.OnClick([this] { Enter(SceneNames::CharacterTraining); });
  fortifyButton.OnClick([this] { Enter(SceneNames::CharacterList); });
  exchangeButton.OnClick([this] {
    CardAsked.Set({.Mode = CharacterEnums::Modes::ExchangePoint});
    Enter(SceneNames::CharacterList);
  });
}

void CharacterMenuPopup::Enter(SceneNames scene) {
  Close();
  Go(scene);
}

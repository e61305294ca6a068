#include "game/deck/show/deck_bulk_select_footer.h"

#include "game/player/user_manager.h"

BulkChoice::BulkChoice(const Lineup& team) {
  for (std::size_t i = 0; i < _codes.size(); ++i) {
    if (team.Places[i].Member) _codes[i] = team.Places[i].Member->ObjectCd;
  }
}

Lineup BulkChoice::Team() const {
  Lineup team;
  for (std::size_t i = 0; i < _codes.size(); ++i)
    team.Places[i].Member = App::Get<UserManager>().GetUser().GetCharacter(_codes[i]).get();
  return team;
}

void DeckBulkSelectFooter::Created() {
  allRemoveButton.OnClick([] { ChosenCharacter.Set(""); });
}

void DeckBulkSelectFooter::ShowRecord() {
  const Lineup team = Choice->Team();
  for (std::size_t i = 0; i < cells.size(); ++i) {
    const Lineup::Card card = team.Places[i].Member;
    cells[i].Show(card);
    if (!card) continue;
    cells[i].SetCharacter(App::Get<UserManager>().GetUser().GetCharacter(card->ObjectCd), false);
    cells[i].SetCharacter(0, CharacterEnums::Rarity::None);
    cells[i].OnClick([code = card->ObjectCd] { ChosenCharacter.Set(code); });
  }
}

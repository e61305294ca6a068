// An exhibition match against the computer: shows both sides. For a match of one against one the player chooses the
// opponent.
#pragma once
#include "game/gui/fighter_view.h"
#include "game/gui/popup_manager.h"
#include "game/icons/masked_character_icon.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/show/pvp_participant_view.h"

class ExhibitionEnemySelectView : public Node {
  PARTS(Image, ground)
  PARTS(Many<FighterView>, dolls)
  PARTS(FavoriteView, playerLeader)
  PARTS(RightFavoriteView, enemyLeader)
  PARTS(Text, userName, achievement, level, advice)
  PARTS(Many<MaskedCharacterIcon>, players, enemies)
  PARTS(OrbelButton, battleButton)

 public:
  using Cards = PvpParticipants::Cards;
  // Returns the match to start; nothing when the player goes back.
  Task<std::optional<PvpBattleStartModel>> Choose(PvpParticipants self, Cards fighters);
  void Leave() { _answered.Raise(false); }

 protected:
  void Created() override;

 private:
  void ShowEnemies();
  Task<> OnClickBattleButton();
  Cards Opponents() const { return _is1vs1 ? Cards{_rivals[_chosen]} : _rivals; }

  Cards _fighters, _rivals;
  bool _is1vs1 = false;
  std::size_t _chosen = 0;  // of the rivals
  Signal<bool> _answered;
};

class ExhibitionBattleConfirmPopup : public PopupWindowBase {
  PARTS(Many<CharacterIcon>, enemies)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(const PvpParticipants::Cards& opponents);
};

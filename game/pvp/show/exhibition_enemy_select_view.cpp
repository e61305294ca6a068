#include "game/pvp/show/exhibition_enemy_select_view.h"

#include "engine/base/format.h"
#include "game/gui/popup_samples.h"

namespace {

constexpr std::size_t MostRivals = 3;

void Stand(FighterView& doll, FavoriteView& sign, const UserCharacterModel& card) {
  doll.Load(card.CharacterCardMaster().CharacterAppearanceId);
  doll.Play("wait");
  sign.SetCharacter(card);
}

}  // namespace

void ExhibitionEnemySelectView::Created() {
  battleButton.OnClick([this] { return OnClickBattleButton(); });
}

Task<std::optional<PvpBattleStartModel>> ExhibitionEnemySelectView::Choose(PvpParticipants self, Cards fighters) {
  _fighters = std::move(fighters);
  _rivals = ExhibitionCards(false);
  _rivals.resize(std::min(_rivals.size(), MostRivals));
  if (_fighters.empty() || _rivals.empty()) co_return std::nullopt;
  _is1vs1 = _fighters.size() == 1;
  _chosen = _rivals.size() - 1;
  userName.Set(self.UserName);
  achievement.Set(self.AchievementName);
  level.Set(Format("Lv.{0}", self.Level));
  advice.Set(_is1vs1 ? "相手をひとり選んでください" : "3人が順に戦います");
  for (std::size_t i = 0; i < players.size(); ++i) {
    players[i].Show(i < _fighters.size());
    if (i < _fighters.size()) players[i].SetCharacter(_fighters[i], {.Number = int(i) + 1}, false);
  }
  Stand(dolls[0], playerLeader, *_fighters.back());
  ShowEnemies();
  Show();
  if (!co_await _answered.Next()) co_return std::nullopt;
  co_return PvpBattleStartModel{.UserCd = self.UserCd,
                                .PvpBattleType = MiscEnums::PvpBattleType::Offline,
                                .PvpMode = MiscEnums::PvpMode::Exhibition,
                                .PlayerCharacters = _fighters,
                                .OpponentCharacters = Opponents(),
                                .EnemyAILevelId = 1};
}

void ExhibitionEnemySelectView::ShowEnemies() {
  for (std::size_t i = 0; i < enemies.size(); ++i) {
    enemies[i].Show(i < _rivals.size());
    if (i >= _rivals.size()) continue;
    enemies[i].SetCharacter(_rivals[i], {.IsSelected = _is1vs1 && i == _chosen, .Number = _is1vs1 ? 0 : int(i) + 1});
    enemies[i].OnClick([this, i] {
      if (!_is1vs1) return;
      _chosen = i;
      ShowEnemies();
    });
  }
  const UserCharacterModel &own = *_fighters.back(), &rival = *_rivals[_chosen];
  Stand(dolls[1], enemyLeader, rival);
  ground.Load(Format("versus/{0}/{1}/{2}/{3}", int(own.Attribute()), own.CharacterMaster().CharacterId,
                     int(rival.Attribute()), rival.CharacterMaster().CharacterId));
}

Task<> ExhibitionEnemySelectView::OnClickBattleButton() {
  if ((co_await Open<ExhibitionBattleConfirmPopup>(Opponents())).value_or(false)) _answered.Raise(true);
}

void ExhibitionBattleConfirmPopup::Fill(const PvpParticipants::Cards& opponents) {
  for (std::size_t i = 0; i < enemies.size(); ++i) {
    enemies[i].Show(i < opponents.size());
    if (i < opponents.size()) enemies[i].SetCharacter(opponents[i], false);
  }
  okButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples ExhibitionEnemySelectSamples = {
    {"ExhibitionBattleConfirmPopup",
     [](PopupManager& by) { by.Run(by.Open<ExhibitionBattleConfirmPopup>(ExhibitionCards(false))); }, true}};

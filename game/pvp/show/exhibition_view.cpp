#include "game/pvp/show/exhibition_view.h"

#include "game/battle/battle_screen.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/screen_facts.h"
#include "game/player/user_manager.h"
#include "game/pvp/show/room_id_popup.h"
#include "game/pvp/show/start_match.h"

Task<> ExhibitionView::Initialize() {
  _playable = ExhibitionCards(true);
  for (std::size_t i = 0; i < roster.size(); ++i) {
    roster[i].Show(i < _playable.size());
    if (i < _playable.size()) roster[i].SetCharacter(_playable[i]);
  }
  for (std::size_t i = 0; i < std::min(dolls.size(), _playable.size()); ++i) {
    dolls[i].Load(_playable[i]->CharacterCardMaster().CharacterAppearanceId);
    dolls[i].Play("wait");
  }
  roomBattleButton.OnClick([this] { return OnClickIDBattle(); });
  npcBattleButton.OnClick([this] { _npcBattle = OnClickNpcBattle(); });
  co_return;
}

void ExhibitionView::ShowTop() {
  formation.Hide();
  enemySelect.Hide();
  top.Show();
}

Task<> ExhibitionView::OnClickIDBattle() {
  const auto room = co_await Open<RoomIdPopup>();
  if (!room) co_return;
  top.Hide();
  co_await matching.OpenWithConnect(*room);
  ShowTop();
}

Task<> ExhibitionView::OnClickNpcBattle() {
  PvpParticipants self = PvpParticipants::CreateFrom(App::Get<UserManager>().GetUser(), _playable);
  self.Setup();
  std::optional<PvpBattleStartModel> match;
  while (!match) {  // nothing: the player went back to the choice of fighters
    const auto chosen = co_await formation.Choose(self, PvpBattleStartModel().EventLeague(),  // as in the fight
                                                  [this] { top.Hide(), enemySelect.Hide(); });
    match = co_await enemySelect.Choose(self, self.Chosen(chosen));
  }
  StartMatch(std::move(*match));
  co_await Until([] { return FrontScene() == SceneNames::InGame; });
  ShowTop();
}

bool ExhibitionView::BackScene() {
  if (matching.IsShown()) {
    matching.Leave();
  } else if (enemySelect.IsShown()) {
    enemySelect.Leave();
  } else if (formation.IsShown()) {
    _npcBattle.End();
    ShowTop();
  } else {
    return false;
  }
  return true;
}

extern constexpr ScreenFacts ExhibitionScreen{.Name = SceneNames::Exhibition,
                                              .Make = &MakeScreen<ExhibitionView>,
                                              .Title = "エキシビション",
                                              .Menus = KeepsBattleMenu,
                                              .KeepsBackground = true,
                                              .Explains = TutorialEnums::FunctionType::Exhibition};

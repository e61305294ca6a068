#include "game/battle/show/modes/local_pvp_controller.h"

#include "engine/device/random.h"
#include "game/assets/sound_manager.h"
#include "game/battle/build/pvp_battle.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/pvp/pvp_participants.h"
#include "game/pvp/pvp_result.h"

using MiscEnums::PvpMode;

Task<> LocalPvpController::Initialize() {
  _match = Scene().Given(SceneNames::InGame).Match;
  if (_match->PlayerCharacters.empty() || _match->OpponentCharacters.empty()) co_return;
  if (_match->PvpMode == PvpMode::Exhibition) Scene().Pause().Allow();
  _isAuto = _match->LeagueType == MiscEnums::LeagueType::ALeague;
  _enemy = AIController(1, unsigned(RandomInt(0, 1 << 30)));
  _self = AIController(0, unsigned(RandomInt(0, 1 << 30)));
  BuiltBattle battle = BuildPvpBattle(*_match);
  co_await App::Get<SoundManager>().Download(SoundsOf(battle.Looks));
  Scene().Prepare(std::move(battle));
  Scene().SetWatched(_isAuto);
  Scene().Pause().MenuAsked.Listen(this, [this] { Run(Surrender()); });
}

Task<> LocalPvpController::Play() {
  if (_match->PlayerCharacters.empty() || _match->OpponentCharacters.empty()) {
    co_await Tell("エラー", "予期せぬエラーが発生しました。");
    co_return ReturnTo(SceneNames::Mypage);
  }
  co_await Drawn();
  Scene().Begin([this](const Battle& battle) -> std::optional<Input> {
    const CmdType touched = Scene().Touch(), own = _self.Next(battle);
    // A battle ignores Retire between two rounds, so it is sent when the next one begins.
    _hasRetired = _hasRetired || (_wantsOut && battle.State == BattleState::Play);
    return Input{{_isAuto ? own : touched, _enemy.Next(battle)}, _hasRetired ? Order::Retire : Order::None};
  });
  co_await Scene().State.Is(BattleState::Conclusion);
  if (_hasQuestion) App::Get<PopupManager>().CloseAndDestroyCurrentOpenedPopup();  // its answer no longer counts
  auto answer = EndPvpMatch(*_match, Winners());  // at once: a match that is left before counts as lost
  co_await Scene().Leaves();
  co_await ShowPvpResult(*_match, std::move(answer));
}

// After giving up, all three rounds count as lost, also in a match of fewer rounds.
std::vector<std::string> LocalPvpController::Winners() const {
  if (_hasRetired) return std::vector<std::string>(FightersOfSide);
  std::vector<std::string> winners;
  for (const int side : Scene().Now().Winners) winners.push_back(side < 0 ? "" : side == 0 ? _match->UserCd : "npc");
  return winners;
}

Task<> LocalPvpController::Surrender() {
  if (_hasQuestion) co_return;
  _hasQuestion = true;
  _wantsOut = co_await Scene().Pause().Ask("降参しますか？", "降参", "キャンセル");
  _hasQuestion = false;
}

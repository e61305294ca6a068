#include "game/battle/show/modes/in_game_pvp_controller.h"

#include <utility>

#include "engine/device/random.h"
#include "game/assets/sound_manager.h"
#include "game/battle/build/pvp_battle.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/errors.h"
#include "game/core/status.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/pvp/pvp_result.h"

namespace {

constexpr double MeetSeconds = 60;    // for both to get ready
constexpr double ReportSeconds = 15;  // for both to report the winner
constexpr double DecideSeconds = 3;   // for the room to decide without this player's report
constexpr int LongStanding = 45;      // turns
// Seconds without a datagram that show a broken line, with a connection to the room and without. A server that stands
// still for a moment ends no match.
constexpr double SilentSeconds = 15, SilentUnconnected = 5;
// Seconds without an answer from the relay that show a blocked network, and those that are enough when the opponent has
// given up: it usually sits behind the same firewall.
constexpr double BlockedSeconds = 10, BlockedForBoth = 3;

// From the last blow on no command counts.
bool IsCertain(const Battle& battle) { return IsDecided(battle) && IsFinalRound(battle); }

ErrorText TextOf(Room::Loss loss, int port) {
  using enum Room::Loss;
  if (loss == Version) return FindError(Status::OldVersion);
  if (loss == Network) {
    return {"通信エラー", Format("このネットワークでは対戦ができません。\nUDPポート{0}の通信が届きません。\n"
                                 "クレジットは消費されていません。",
                                 port)};
  }
  return {"通信エラー", loss == Opponent ? "対戦相手との通信が切断されました" : "サーバーとの通信が切断されました"};
}

}  // namespace

Task<> InGamePvpController::Initialize() {
  _match = Scene().Given(SceneNames::InGame).Match;
  _room = _match->Room;
  if (!_room || _match->PlayerCharacters.empty() || _match->OpponentCharacters.empty()) co_return;
  BuiltBattle battle = BuildPvpBattle(*_match);
  _room->Rehearsal = Rehearse(*battle.Start, _room->PlayerId);
  co_await App::Get<SoundManager>().Download(SoundsOf(battle.Looks));
  Scene().Prepare(std::move(battle), _room->PlayerId == 1);
  Scene().Hud().pauseButton.Hide();
  const bool isAuto = _match->LeagueType == MiscEnums::LeagueType::ALeague;
  if (isAuto) _auto.emplace(0, unsigned(RandomInt(0, 1 << 30)));
  Scene().SetWatched(isAuto);
  _network = &Add<InGameNetworkController>();
  _network->Open(_room);
  _network->PingMs.Listen(this, [this](double ms) { Scene().DebugUI().SetMS(ms); });
  _since = App::Current().Now();
}

Task<> InGamePvpController::Play() {
  if (!_network) co_return ReturnTo(PvpScreenOf(*_match));
  if (co_await First(Fight(), Part()) == 0) co_return co_await ShowResult(Winners());
  const Room::Loss missed = Missed();
  Scene().Pause().Stop();
  ShowWaiting(false);
  // A player whose opponent is lost has won.
  const bool hasWon = missed == Room::Loss::Opponent && _room->State.Get() == RTState::BattleStarted;
  const std::vector winners(FightersOfSide, _room->PlayerUserCd);
  hasWon ? Report(winners) : _room->Close();
  const ErrorText why = TextOf(missed, _room->UdpPort);
  co_await Tell(why.Title, why.Message);
  if (hasWon) co_return co_await ShowResult(winners);
  ReturnTo(PvpScreenOf(*_match));
}

Task<> InGamePvpController::Meet() {
  const SceneLoading loading;
  co_await Drawn();
  co_await _network->WaitForConnection();
  co_await Seconds(1);
  _room->Ready();
  co_await _room->State.Is(RTState::BattleStarted);
}

Task<> InGamePvpController::Fight() {
  co_await Meet();
  Scene().Begin([this](const Battle& battle) { return Next(battle); });
  auto hint = Scene().Leaves();  // hears taps from the end of the fight on
  co_await Scene().State.Is(BattleState::End);
  co_await Until([this] { return _network->IsOver(); });
  Report(Winners());  // while a hint is read: the other player waits for it
  co_await hint;
}

Task<> InGamePvpController::Part() {
  co_await Until([this] { return Missed() != Room::Loss::None; });
}

Room::Loss InGamePvpController::Missed() const {
  if (IsCertain(Scene().Now())) return Room::Loss::None;
  if (_network->IsBlocked(_room->Lost.Get() == Room::Loss::Opponent ? BlockedForBoth : BlockedSeconds))
    return Room::Loss::Network;
  const Room::Loss lost = _room->Lost;
  if (lost == Room::Loss::Opponent) return lost;
  if (_room->State.Get() == RTState::BattleStarted) {  // it needs only datagrams
    const double patience = lost == Room::Loss::None ? SilentSeconds : SilentUnconnected;
    return _network->Silence() > patience ? Room::Loss::Line : Room::Loss::None;
  }
  const bool isLate = lost == Room::Loss::None && App::Current().Now() - _since > MeetSeconds;
  return isLate ? Room::Loss::Opponent : lost;
}

// After the decision both machines go on without commands.
std::optional<Input> InGamePvpController::Next(const Battle& battle) {
  const bool isDecided = IsCertain(battle);
  if (isDecided) _network->SuspendSync();
  const auto both = _network->UpdateSync(battle.State == BattleState::Play,
                                         [&] { return _auto ? _auto->Next(battle) : Scene().Touch(); });
  ShowWaiting(!both && !isDecided);
  if (isDecided) return Input();
  if (!both) return std::nullopt;
  if (_network->Hurries()) Scene().Hurry();
  Scene().DebugUI().SetInputs((*both)[0], (*both)[1]);
  const std::size_t own = std::size_t(_room->PlayerId);
  return Input{{(*both)[own].Cmd, (*both)[1 - own].Cmd}};
}

void InGamePvpController::ShowWaiting(bool isWaiting) {
  _standing = isWaiting ? _standing + 1 : 0;
  if (_standing == 0) _lamps.reset();
  if (_standing == LongStanding) _lamps.emplace();
  Scene().Hud().waiting.Show(_lamps.has_value());
}

std::vector<std::string> InGamePvpController::Winners() const {
  std::vector<std::string> winners;
  for (const int side : Scene().Now().Winners)
    winners.push_back(side < 0 ? "" : side == 0 ? _room->PlayerUserCd : _room->OpponentUserCd);
  return winners;
}

// The server compares the reports of both players. An exhibition needs none.
void InGamePvpController::Report(const std::vector<std::string>& winners) {
  if (_match->PvpMode != MiscEnums::PvpMode::Exhibition) _room->End(winners);
}

Task<> InGamePvpController::ShowResult(std::vector<std::string> winners) {
  if (_match->PvpMode != MiscEnums::PvpMode::Exhibition) {
    const ApiLoading lamps;
    const bool isReported = _room->Lost.Get() != Room::Loss::Line;
    const double until = App::Current().Now() + (isReported ? ReportSeconds : DecideSeconds);
    co_await Until(
        [this, until] { return _room->State.Get() == RTState::BattleEnded || App::Current().Now() > until; });
  }
  _room->Close();
  co_await ShowPvpResult(*_match, EndPvpMatch(*_match, std::move(winners)));
}

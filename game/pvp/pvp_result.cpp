#include "game/pvp/pvp_result.h"

#include "engine/base/format.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/pvp/exhibition_calls.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/online/room.h"
#include "game/pvp/pvp_manager.h"

Destination PvpScreenOf(const PvpBattleStartModel& match) {
  if (match.PvpMode == MiscEnums::PvpMode::Exhibition) return SceneNames::Exhibition;
  if (match.BattleShipId > 0) return SceneNames::BattleShip;
  return SceneNames::League({match.LeagueType});
}

Task<> TellLeftMatch(PvpGetBattleResultResponse match) {
  const char* result = match.IsWin                   ? "勝利として記録されました"
                       : match.BattleResults.empty() ? "無効試合となり、クレジットが戻りました"
                                                     : "敗北として記録されました";
  return Tell("対戦結果", Format("途中で終わった対戦は、\n{0}。", result));
}

Task<PvpResult> EndPvpMatch(PvpBattleStartModel match, std::vector<std::string> winners) {
  if (match.PvpMode != MiscEnums::PvpMode::Exhibition)
    co_return co_await App::Get<PvpManager>().GetResult(match, winners);
  co_await EndExhibitionBattle(winners, int(match.PlayerCharacters.size()),
                               match.Room ? match.Room->OpponentUserCd : "");
  co_return std::nullopt;
}

Task<> ShowPvpResult(PvpBattleStartModel match, Task<PvpResult> answer) {
  const PvpResult result = co_await Busy(std::move(answer));
  if (!result) co_return ReturnTo(PvpScreenOf(match));
  Go(SceneNames::LeagueResult(*result));
}

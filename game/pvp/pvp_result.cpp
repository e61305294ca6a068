#include "game/pvp/pvp_result.h"

#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/pvp/exhibition/exhibition_calls.h"
#include "game/pvp/online/room.h"
#include "game/pvp/pvp_manager.h"

Task<> ShowPvpResult(PvpBattleStartModel start, std::vector<std::string> winners) {
  if (start.PvpMode == MiscEnums::PvpMode::Exhibition) {
    const bool isOnline = start.PvpBattleType == MiscEnums::PvpBattleType::Online;
    co_await Busy(EndExhibitionBattle(winners, int(start.PlayerCharacters.size()),
                                      isOnline && start.Room ? start.Room->OpponentUserCd : ""));
    co_return ReturnTo(SceneNames::Exhibition);
  }
  const auto result = co_await Busy(App::Get<PvpManager>().GetResult(start, winners));
  if (!result) co_return ReturnTo(start.BattleShipId > 0 ? SceneNames::BattleShip : SceneNames::League);
  PvpResult.Set(*result);
  Go(SceneNames::InGameResult);
}

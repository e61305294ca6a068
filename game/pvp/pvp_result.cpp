#include "game/pvp/pvp_result.h"

#include "game/core/upward.h"

// Until the leagues have a screen of their own, a match leads home.
Task<> ShowPvpResult(PvpBattleStartModel, std::vector<std::string>) {
  ReturnTo(SceneNames::Mypage);
  co_return;
}

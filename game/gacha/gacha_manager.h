// Asks the server what can be drawn, and draws.
#pragma once
#include "game/gacha/gacha_records.h"
#include "game/net/call.h"

class GachaManager : public Manager {
 public:
  Task<Answer<GachaListResponse>> GetPlayableList();
  Task<Answer<GachaPlayResponse>> Play(int gachaId, int productId);
  // The player has looked at it: it is not new any more.
  Task<> ReadUnread(int gachaId);
};

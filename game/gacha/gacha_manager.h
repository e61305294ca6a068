// Loads the list of gachas and draws from them.
#pragma once
#include "game/gacha/gacha_records.h"
#include "game/net/call.h"

class GachaManager : public Manager {
 public:
  Task<Answer<GachaListResponse>> GetPlayableList();
  Task<Answer<GachaPlayResponse>> Play(int gachaId, int productId);
  // Tells the server that the player has seen a new gacha.
  Task<> ReadUnread(int gachaId);
};

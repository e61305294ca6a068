// The present box: what was given to the player and waits to be received. How many wait is told by the NoticeManager.
#pragma once
#include "engine/scene/app.h"
#include "game/net/call.h"
#include "game/rewards/present_models.h"

class PresentManager : public Manager {
 public:
  // The next presents after so many that the caller holds.
  Task<Answer<PresentListResponse>> RequestList(ListFilter filter, ListOrder order, int lastCount);
  Task<Answer<PresentHistoryResponse>> RequestHistory(int lastCount);
  Task<Answer<PresentReceiveResponse>> RequestReceive(std::vector<std::string> presentIds);
};

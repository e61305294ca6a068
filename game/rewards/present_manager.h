// The calls of the present box. The NoticeManager knows the number of presents.
#pragma once
#include "engine/scene/app.h"
#include "game/net/call.h"
#include "game/rewards/present_models.h"

class PresentManager : public Manager {
 public:
  // Loads the page after the first `held` presents.
  Task<Answer<PresentListResponse>> RequestList(ListFilter filter, ListOrder order, int lastCount);
  Task<Answer<PresentHistoryResponse>> RequestHistory(int lastCount);
  Task<Answer<PresentReceiveResponse>> RequestReceive(std::vector<std::string> presentIds);
};

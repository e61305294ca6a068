// The present box: what was given to the player and waits to be received. How many wait is told by the NoticeManager.
#pragma once
#include "engine/scene/app.h"
#include "game/net/call.h"
#include "game/player/user_response.h"
#include "game/rewards/contents.h"

struct PresentModel {
  RECORD((std::string, Id, "_id"), (std::string, UserCd, "userCd"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"),
         (std::string, PresentDate, "presentDate"), (std::string, ReceivableDate, "receivableDate"),
         (std::string, Message, "message"), (std::string, ReceivedDate, "receivedDate"))
  bool IsReceived() const { return !ReceivedDate.empty(); }
};
using Presents = std::vector<std::shared_ptr<PresentModel>>;

struct PresentListResponse : UserResponse {
  RECORD_OF(UserResponse, (::Presents, Presents, "presents"))
};
struct PresentReceiveResponse : UserResponse {
  RECORD_OF(UserResponse, (bool, Succeed, "succeed"),
            (std::vector<std::string>, ReceivedPresentIds, "receivedPresentIds"),
            (std::vector<std::string>, NotReceivePresentIds, "notReceivePresentIds"))
};
struct PresentHistoryResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (::Presents, Presents, "presents"))
};

enum class ListFilter : int { All = 0, WithoutCard = 1, OnlyCard = 2 };
enum class ListOrder : int { Desc = -1, Asc = 1 };

class PresentManager : public Manager {
 public:
  // The next presents after so many that the caller holds.
  Task<Answer<PresentListResponse>> RequestList(ListFilter filter, ListOrder order, int lastCount);
  Task<Answer<PresentHistoryResponse>> RequestHistory(int lastCount);
  Task<Answer<PresentReceiveResponse>> RequestReceive(std::vector<std::string> presentIds);
};

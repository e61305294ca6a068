// Records of the present box, for the client and the server.
#pragma once
#include "game/player/contents.h"
#include "game/player/user_response.h"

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

// The filter and the order that the player can choose.
enum class ListFilter : int { All = 0, WithoutCard = 1, OnlyCard = 2 };
enum class ListOrder : int { Desc = -1, Asc = 1 };

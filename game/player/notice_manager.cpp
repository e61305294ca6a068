#include "game/player/notice_manager.h"

#include <algorithm>

#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/user_response.h"

namespace {
// Ids of 0 and less stand for nothing.
int CountIds(const std::vector<int>& ids) {
  return int(std::ranges::count_if(ids, [](int id) { return id > 0; }));
}
int CountIds(const std::vector<std::string>& ids) {
  return int(std::ranges::count_if(ids, [](const std::string& id) { return !id.empty(); }));
}
}  // namespace

void NoticeManager::Merge(const UserResponse& news) {
  if (news.UserNotice) Take(*news.UserNotice);
}

// Badges that the answer does not mention keep their numbers.
void NoticeManager::Take(const UserNoticesModel& notice) {
  const auto count = [](Value<int>& badge, const auto& list) {
    if (list) badge = CountIds(*list);
  };
  if (notice.PresentCount) Presents = *notice.PresentCount;
  if (notice.MissionNotices) {
    int missions = 0;
    for (const MissionNoticeModel& group : *notice.MissionNotices) missions += CountIds(group.MissionIds);
    Missions = missions;
  }
  count(Gachas, notice.GachaIds);
  count(Shops, notice.ShopIds);
  count(Friends, notice.FriendCds);
  count(News, notice.NewsIds);
  if (notice.ShopIds) NewShops = *notice.ShopIds;
  if (notice.NewsIds) _newsIds = *notice.NewsIds;
}

Task<> NoticeManager::ReadNews() {
  std::vector<std::string> ids;
  for (const int id : _newsIds) ids.push_back(std::to_string(id));
  if (!ids.empty()) co_await Send(Call<UserResponse>{"title", "read", {}, 0, Caller::Game}, {{"ids", ToJson(ids)}});
}

void NoticeManager::Reset() {
  Presents = Missions = Gachas = Shops = Friends = News = 0;
  NewShops.clear();
  _newsIds.clear();
}

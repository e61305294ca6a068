#include "game/player/notice_manager.h"

#include "game/player/user_response.h"

// What an answer does not mention keeps its number.
void NoticeManager::Merge(const UserResponse& news) {
  if (!news.UserNotice) return;
  const UserNoticesModel& notice = *news.UserNotice;
  const auto count = [](Value<int>& badge, const auto& list) {
    if (list) badge = int(list->size());
  };
  if (notice.PresentCount) Presents = *notice.PresentCount;
  if (notice.MissionNotices) {
    int missions = 0;
    for (const MissionNoticeModel& group : *notice.MissionNotices) missions += int(group.MissionIds.size());
    Missions = missions;
  }
  count(Gachas, notice.GachaIds);
  count(Shops, notice.ShopIds);
  count(Friends, notice.FriendCds);
  count(News, notice.NewsIds);
}

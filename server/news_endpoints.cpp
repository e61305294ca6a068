// News: pages of the web site, each in a folder named by its number.
#include <algorithm>
#include <filesystem>

#include "engine/base/files.h"
#include "game/net/user_notices.h"
#include "server/endpoints.h"

std::vector<int> UnreadNews(const CallContext& context) {
  std::vector<int> unread;
  std::error_code none;
  for (const auto& folder : std::filesystem::directory_iterator(ContentFolder() / "web" / "news", none)) {
    const int id = std::atoi(folder.path().filename().c_str());
    if (id > 0 && std::ranges::count(context.Player.ReadNews, id) == 0) unread.push_back(id);
  }
  return unread;
}

namespace {

UserResponse Read(CallContext& context) {
  auto unread = UnreadNews(context);
  for (const int id : context.Ints("ids").value_or(std::vector<int>())) {
    if (std::erase(unread, id) > 0) context.Player.ReadNews.push_back(id);
  }
  UserResponse answer;
  answer.UserNotice.emplace().NewsIds = unread;
  return answer;
}

}  // namespace

void AddNewsEndpoints(Endpoints& endpoints) { endpoints["title/read"] = Answers<Read>(); }

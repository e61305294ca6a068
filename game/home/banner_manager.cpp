#include "game/home/banner_manager.h"

#include "game/net/api_client.h"

Task<> BannerManager::LoadUserData() {
  const auto answer = co_await Send(Call<BannerResultModel>{"banner", "getUserData", {}, Quiet});
  if (answer) _banners = answer->BannerModels;
}

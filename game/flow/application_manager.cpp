#include "game/flow/application_manager.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "game/assets/sound_manager.h"
#include "game/battle/battle_screen.h"
#include "game/core/calendar.h"
#include "game/core/save_store_utils.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/flow/user_data.h"
#include "game/gui/leave_guard.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/net/master_data_service.h"
#include "game/player/outbox.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

Task<bool> ApplicationManager::GetMasterData() {
  auto& master = App::Get<MasterData>();
  const int status = co_await App::Get<MasterDataService>().GetMasterData();
  if (status != Status::Success) {
    // The tables on this device are complete, so the game can go on with them.
    if (status == Status::NotFoundMasterData || !master.IsComplete()) co_return false;
    master.SetMasters();
  }
  co_await LoadUserData(Caller::Player);
  App::Get<Calendar>().Begin();
  _days = FollowDays();
  const auto& info = App::Get<UserManager>().GetUser().Info;
  if (info && !info->DisplayId().empty()) {
    auto& store = App::Get<SaveStore>();
    store.SetText(SaveStoreKeyConst::ES_UserDiaplayId, info->DisplayId());
    if (!info->UserName().empty()) store.SetText(SaveStoreKeyConst::ES_UserName, info->UserName());
    App::Get<CrashLog>().SetUser(info->DisplayId());
  }
  App::Get<Notifications>().CancelAll();
  co_return true;
}

// Reloads the player's data when a new day begins or the access token runs out while the game is open. It waits until
// no fight is running.
Task<> ApplicationManager::FollowDays() {
  constexpr float FirstPause = 2, LongestPause = 120, UntilNextLook = 15;
  float pause = FirstPause;
  auto& auth = App::Get<AuthManager>();
  const auto isDue = [&auth] { return App::Get<Calendar>().IsOver() || auth.SessionNeedsRenewal(); };
  for (;;) {
    co_await Until([&] { return isDue() && App::Get<UserManager>().GetUser().IsFinishedTutorial() && MayInterrupt(); });
    // After the computer has slept, the network may not be back yet.
    if (!co_await App::Get<ApiClient>().Reaches()) {
      co_await Seconds(UntilNextLook);
      continue;
    }
    _beginning = BeginDay();
    co_await Until([this] { return !_beginning.Running(); });
    if (!isDue()) {
      pause = FirstPause;
      continue;
    }
    // Another device may have the account for good: the pauses grow until the player signs in here.
    const std::int64_t session = auth.Store().AccessExpires();
    for (float left = pause; left > 0 && auth.Store().AccessExpires() == session; left -= FirstPause)
      co_await Seconds(FirstPause);
    pause = std::min(pause * 2, LongestPause);
  }
}

// Ends early when a call fails. The day then counts as not begun, and FollowDays tries again.
Task<> ApplicationManager::BeginDay() {
  if (!co_await App::Get<UserManager>().RequestRecord()) co_return;
  co_await LoadUserData(Caller::Game);
  App::Get<Calendar>().Begin();
}

void ApplicationManager::ReturnToTitle() {
  if (std::exchange(_returning, true)) return;
  App::Get<SoundManager>().StopBgm();
  App::Get<PopupManager>().EndTasks();  // else a waiting popup could open over the title
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  App::Get<GameSceneManager>().UnloadAllScenes();
  _days.End();
  _beginning.End();
  EndUserTasks();
  Run(Return());
}

// One frame after EndUserTasks no task uses the old account or connection any more. Input stays off until then.
Task<> ApplicationManager::Return() {
  const InputBlock block;
  const SceneLoading loading;
  co_await Frames(1);
  co_await App::Get<Outbox>().Flush();
  EndUserTasks();  // a late answer would bring the account's data back
  co_await Frames(1);
  ForgetUserData();
  App::Get<MasterData>().LoadLocalMasters();
  _returning = false;
  Go(SceneNames::Top);
}

#include "game/flow/application_manager.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "game/assets/sound_manager.h"
#include "game/core/calendar.h"
#include "game/core/save_store_utils.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/flow/user_data.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/gui/stake.h"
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
    // Who has everything can play on with it.
    if (status == Status::NotFoundMasterData || !master.IsComplete()) co_return false;
    master.SetMasters();
  }
  co_await LoadUserData();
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

// A day that begins while the game is open brings all that a new start would, but never in the middle of a fight. And
// whoever only looks on stays signed in.
Task<> ApplicationManager::FollowDays() {
  constexpr float FirstPause = 2, LongestPause = 120, UntilNextLook = 15;
  float pause = FirstPause;
  auto& auth = App::Get<AuthManager>();
  const auto isDue = [&auth] { return App::Get<Calendar>().IsOver() || auth.SessionNeedsRenewal(); };
  for (;;) {
    co_await Until([&] {
      return isDue() && App::Get<UserManager>().GetUser().IsFinishedTutorial() && !IsOpen(SceneNames::InGame) &&
             !App::Get<Stakes>().IsHeld();
    });
    // A computer that has just slept has no line yet.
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
    // Another device may have the account for good: it is asked ever more rarely, until somebody signs in here.
    const std::int64_t session = auth.Store().AccessExpires();
    for (float left = pause; left > 0 && auth.Store().AccessExpires() == session; left -= FirstPause)
      co_await Seconds(FirstPause);
    pause = std::min(pause * 2, LongestPause);
  }
}

// Ends early when something does not come: then the day is still to begin.
Task<> ApplicationManager::BeginDay() {
  if (!co_await App::Get<UserManager>().RequestRecord()) co_return;
  co_await LoadUserData(Unasked);
  App::Get<Calendar>().Begin();
}

void ApplicationManager::ReturnToTitle() {
  if (std::exchange(_returning, true)) return;
  App::Get<SoundManager>().StopBgm();
  App::Get<PopupManager>().EndTasks();  // none may open later, over the title
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  App::Get<GameSceneManager>().UnloadAllScenes();
  _days.End();
  _beginning.End();
  EndUserTasks();
  Run(Return());
}

// A frame later nobody runs any more who could still hold the old account, or the line. Its menus cannot be touched
// meanwhile.
Task<> ApplicationManager::Return() {
  const InputBlock block;
  const SceneLoading loading;
  co_await Frames(1);
  co_await App::Get<Outbox>().Flush(Silent);
  ForgetUserData();
  App::Get<MasterData>().LoadLocalMasters();
  _returning = false;
  Go(SceneNames::Top);
}

#include "game/flow/application_manager.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "game/assets/sound_manager.h"
#include "game/core/calendar.h"
#include "game/core/save_store_utils.h"
#include "game/core/upward.h"
#include "game/flow/broken_line.h"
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
  constexpr float UntilNextTry = 15;
  constexpr int MostPauses = 8;
  int pauses = 1;
  auto& auth = App::Get<AuthManager>();
  auto& user = App::Get<UserManager>();
  for (;;) {
    co_await Until([&] {
      const bool isDue = App::Get<Calendar>().IsOver() || auth.SessionNeedsRenewal();
      return isDue && user.GetUser().IsFinishedTutorial() && !IsOpen(SceneNames::InGame) &&
             !App::Get<Stakes>().IsHeld();
    });
    // A computer that has just slept has no line yet.
    if (!co_await App::Get<ApiClient>().Reaches()) {
      co_await Seconds(UntilNextTry);
      continue;
    }
    const std::int64_t session = auth.Store().AccessExpires();
    auto& line = App::Get<BrokenLine>();
    line.BePatient(UntilNextTry / 2);  // it may have to sign in anew
    if (!co_await user.RequestRecord()) {
      // Another device may have the account for good: it is asked ever more rarely, until somebody signs in here.
      int waited = 0;
      do co_await Seconds(UntilNextTry);
      while (++waited < pauses && auth.Store().AccessExpires() == session);
      pauses = std::min(pauses * 2, MostPauses);
      continue;
    }
    pauses = 1;
    line.BePatient(20);
    co_await LoadUserData();
    line.BePatient(0);
    App::Get<Calendar>().Begin();
  }
}

void ApplicationManager::ReturnToTitle() {
  if (std::exchange(_returning, true)) return;
  App::Get<SoundManager>().StopBgm();
  App::Get<PopupManager>().EndTasks();  // none may open later, over the title
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  App::Get<GameSceneManager>().UnloadAllScenes();
  _days.End();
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

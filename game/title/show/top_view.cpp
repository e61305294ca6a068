#include "game/title/show/top_view.h"

#include "engine/device/random.h"
#include "engine/device/store.h"
#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/core/handover.h"
#include "game/core/save_store_utils.h"
#include "game/core/scene_names.h"
#include "game/core/settings.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/net/api_client.h"
#include "game/net/master_data_service.h"
#include "game/player/name_entry.h"
#include "game/player/user_manager.h"
#include "game/title/show/account_popups.h"
#include "game/title/show/system_popups.h"
#include "game/title/show/title_menu_popup.h"
#include "game/title/show/transfer_popups.h"
#include "game/title/title_manager.h"

namespace {
constexpr float SplashSeconds = 3, FadeSeconds = 1, AttentionSeconds = 3;
const std::vector<int> SplashCharacters = {1, 3, 4, 6, 38};

// Plays the character's voice if it is downloaded, else the built-in one.
void CallOut(VoiceType type, int characterId) {
  auto& sound = App::Get<SoundManager>();
  const int own = sound.PlayVoiceImmediately(type, characterId, 0);
  sound.Say(own != 0 ? own : sound.PlayBuiltInVoice(type));
}
}  // namespace

Task<> TopView::Initialize() {
  displayId.Set(App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId));
  for (Node* later : {static_cast<Node*>(&appVersion), static_cast<Node*>(&copyrightText),
                      static_cast<Node*>(&titleParent), static_cast<Node*>(&skipButton)}) {
    later->Hide();
  }
  skipButton.OnClick([this] { _skip.Raise(); });
  startButton.OnClick([this] { Run(Start()); });
  startButton.ClickSe = SeType::TITLE_1;
  anywhere.OnClick([this] { startButton.Push(); });
  anywhere.ClickSe = SeType::None;
  // The menu is available after the tutorial was finished on this device.
  menuButton.OnClick([] { return ::Open<TitleMenuPopup>(); });
  menuButton.Enable(IsPrivacyPolicyConfirmed());
  Run(Play());
  co_return;
}

void TopView::ConfirmScene() { (skipButton.IsShown() ? skipButton : startButton).Push(); }

Task<> TopView::Skipped() { co_await _skip.Next(); }
Task<> TopView::Pause(float seconds) { co_await Seconds(seconds); }

// A tap skips the splash, the notice or the opening movie.
Task<> TopView::Play() {
  auto answers = AskServer();
  co_await Splash();
  {
    std::optional<SceneLoading> loading;  // omitted when a dialog is open, since it would cover that
    if (!App::Get<PopupManager>().IsPopupOpened()) loading.emplace();
    co_await std::move(answers);
  }
  appVersion.Set("ver: " + Settings().AppVersion());
  appVersion.Show();
  copyrightText.Set(TitleMap.OrFirst(1).CopyrightText);
  copyrightText.Show();
  skipButton.Show();
  co_await First(Pause(AttentionSeconds), Skipped());
  const bool opens = co_await movieCtrl.Open({"opening.usm"});
  attention.Hide();
  App::Get<TouchRouter>().HaveGone(skipButton);  // a second quick tap was meant for the notice
  if (opens) co_await First(Opening(), Skipped());
  co_await SwitchDisplay();
}

Task<> TopView::AskServer() {
  if (co_await App::Get<TitleManager>().CheckAppVersion() &&
      co_await App::Get<MasterDataService>().GetTitleMasterData())
    co_return;
  ReturnToTitle();  // where the requests are sent again
  co_await EndThisTask();
}

Task<> TopView::Splash() {
  CallOut(VoiceType::SPLASH, PickAtRandom(SplashCharacters));
  skipButton.Show();
  co_await First(Pause(SplashSeconds), Skipped());
  App::Get<TouchRouter>().HaveGone(skipButton);
  skipButton.Hide();
  co_await splash.FadeTo(0, FadeSeconds);
  splash.Hide();
}

Task<> TopView::Opening() {
  App::Get<SoundManager>().PlayBuiltInBgm("BGM_1");
  co_await movieCtrl.Play();
}

Task<> TopView::SwitchDisplay() {
  titleParent.Show();  // its pictures are drawn while the opening still covers them
  const bool loops = co_await movieLoop.Open({"title.usm"}, true);
  movieCtrl.Stop();
  movieCtrl.Hide();
  if (loops) Run(movieLoop.Play());
  skipButton.Hide();
  App::Get<SoundManager>().PlayBuiltInBgm("BGM_1");
  startButton.Show();
  CallOut(VoiceType::TITLE, GetTitleVoiceCharacterIdAtRandom(TitleMap.OrFirst(1)));
}

Task<> TopView::Start() {
  startButton.Hide();
  const bool isKnown = !App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId).empty();
  co_await (isKnown ? Enter() : NewPlayer());
  startButton.Show();
}

Task<> TopView::NewPlayer() {
  const auto choice = co_await ::Open<UserDataCreationPopup>();
  if (choice == UserDataCreationPopup::Choice::NewGame) {
    if (co_await ::Open<AgreementServicePopup>()) co_await Enter();
  } else if (choice) {
    co_await ::Open<DataTransferSelectPopup>(true);
  }
}

// Logs in, then opens the screen where the player left off.
Task<> TopView::Enter() {
  auto& user = App::Get<UserManager>();
  for (;;) {
    std::optional<SceneLoading> loading(std::in_place);
    BannedStatus.Drop();
    const bool isWelcome = co_await user.Login();
    if (!isWelcome || !user.GetUser().Info || BannedStatus.Peek()) {
      App::Get<ApiClient>().ClearAllRequest();
      loading.reset();
      Run(::Open<AccountBanPopup>());  // not awaited, since the end of an inquiry closes all popups
      co_return;
    }
    if (co_await LoadAllUserData()) {
      if (user.GetUser().TutorialStep() < TutorialConst::BattleEnd) break;
      if (user.GetUser().UserName().empty()) loading.reset();
      if (co_await Introduce()) break;
      ReturnToTitle();
      co_await EndThisTask();
    }
    loading.reset();
    if (!co_await Ask("通信エラー", "通信エラーが発生しました\nリトライしますか？")) {
      ReturnToTitle();
      co_await EndThisTask();
    }
  }
  EnterGame();
  co_await App::Get<LoadingManager>().Covered();  // only then the start button comes back
}

extern constexpr ScreenFacts TopScreen{.Name = SceneNames::Top,
                                       .Make = &MakeScreen<TopView>,
                                       .Stacks = Stacking::Alone,
                                       .Music = SameMusic,
                                       .KeepsBackground = true,
                                       .Header = false};

#include "game/core/upward.h"

#include "game/battle/battle_screen.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/flow/application_manager.h"
#include "game/flow/broken_line.h"
#include "game/flow/scene_manager.h"
#include "game/gui/dialogs.h"
#include "game/gui/leave_guard.h"
#include "game/gui/loading.h"
#include "game/master/card_rows.h"
#include "game/player/outbox.h"
#include "game/player/user_manager.h"
#include "game/title/download_screen.h"
#include "game/title/show/download_view.h"
#include "game/title/show/system_popups.h"
#include "game/title/title_manager.h"

void Go(Destination to) {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.Load(std::move(to)));
}

Task<> StayIn(Destination to) { return App::Get<GameSceneManager>().StayIn(std::move(to)); }

void Back() {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.BackScene());
}

void ReturnTo(Destination to) {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.ReturnTo(std::move(to)));
}

void Reload() {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.Reload());
}

SceneName FrontScene() { return App::Get<GameSceneManager>().CurrentSceneName(); }
bool IsOpen(SceneName scene) { return App::Get<GameSceneManager>().IsOpen(scene); }

bool MayInterrupt() { return !IsOpen(SceneNames::InGame) && !App::Get<LeaveGuards>().IsHeld(); }

void ReturnToTitle() { App::Get<ApplicationManager>().ReturnToTitle(); }
Task<bool> LoadAllUserData() { return App::Get<ApplicationManager>().GetMasterData(); }
// New players begin with a fight.
static Task<> Enter() {
  const SceneLoading loading;
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (user.Info && user.TutorialStep() < TutorialConst::BattleEnd) co_return Go(SceneNames::InGame({.IsLesson = true}));
  Go(co_await IsDownloadNeeded() ? Destination(SceneNames::Download) : SceneNames::Mypage);
}
void EnterGame() {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(Enter());
}

// The person with this appearance. Nothing without master data or for unknown numbers: the picture is then made from
// the number.
std::optional<Person> WearerOf(int appearance) {
  const CharacterSeriesAppearanceModel* look = CharacterSeriesAppearanceMap.Find(appearance);
  const CharacterSeriesModel* place = look ? CharacterSeriesMap.Find(look->CharacterSeriesId) : nullptr;
  const CharacterModel* character = place ? CharacterMap.Find(place->CharacterId) : nullptr;
  if (!character) return std::nullopt;
  return Person{.Id = character->CharacterId,
                .Race = int(character->RaceType),
                .Attribute = int(look->Attribute),
                .Attitude = int(look->Attitude),
                .Style = int(look->Style),
                .Appearance = appearance,
                .Nickname = look->NickName,
                .Name = look->CardName};
}

// Keeps the dialog usable while other calls wait behind the failed one with input off.
template <class T>
static Task<T> Answered(Task<T> dialog) {
  const InputQuestion open;
  co_return co_await dialog;
}

Task<> ShowError(int status, ErrorTable feature) {
  if (status == Status::ForbiddenUserAccess) BannedStatus.Set(true);
  const ErrorText error = FindError(status, feature);
  if (error.Title.empty() && error.Message.empty()) co_return;
  PopupWindowBase* top = App::Get<PopupManager>().Top();
  const bool isAsked = App::Get<InputGuards>().HasQuestion();  // it waits for an answer, and closing it would mean "no"
  if (top && !top->Options.KeepsDisplay && !isAsked) top->CloseImmediately();
  co_await Answered(Tell(error.Title, error.Message, "OK"));
  if (!error.ToTitle) co_return;
  ReturnToTitle();
  co_await EndThisTask();
}

Task<bool> BrokenLine::Ask() {
  if (_open) {
    co_await Until([this] { return !_open; });
    co_return _answer;
  }
  const Opening opening(*this);
  _answer = (co_await Answered(Open<ConnectionErrorPopup>())).value_or(false);
  co_return _answer;
}

Task<bool> AskRetry() { return App::Get<BrokenLine>().Ask(); }

Task<bool> AskToLose() {
  return Answered(
      Ask("確認", "まだサーバーに届いていない内容があります。\nここでやめると、失われます。", "やめる", "戻る"));
}

Task<bool> AskForNewStart() {
  return Answered(
      Ask("データが見つかりません",
          "この端末のプレイヤーデータが見つかりません。\n引き継いだデータは、新しい端末で遊べます。\n新しくゲームを"
          "はじめますか？",
          "はじめる", "閉じる"));
}

Task<bool> AskToStoreAgain(Disk disk) {
  return Answered(
      disk == Disk::OfDevice
          ? Ask("空き容量不足",
                "プレイヤーデータをこの端末に保存できません。\nこのままでは、つづきから遊べなくなります。\n"
                "端末の空き容量をご確認ください。",
                "リトライ", "やめる")
          : Ask("空き容量不足",
                "サーバーがデータを保存できませんでした。\nサーバーが動いている機器の\n空き容量をご確認ください。",
                "リトライ", "タイトルへ"));
}

Task<> ForgetUnsent() {
  if (!App::Get<Outbox>().Forget()) co_return;
  auto& user = App::Get<UserManager>();
  if (user.GetUser().Info) user.Run(user.RequestRecord());  // in the middle of the game
  co_await Answered(Tell("お知らせ",
                         "この端末で変えた編成や設定のうち、\nまだ保存されていなかったものは、\n"
                         "別の端末で遊ばれたため取り消されました。"));
}

Task<> ShowNewVersion() { co_await Answered(Open<AppVersionPopup>()); }

Task<> ShowMaintenance(MaintenanceModel maintenance) { co_await Answered(Open<MaintenancePopup>(maintenance)); }

Task<> LeaveMaintenance() {
  co_await Busy(App::Get<TitleManager>().CheckMaintenance());
  co_await Answered(
      Tell("メンテナンス終了のお知らせ", "メンテナンスが終了しました。\nタイトルから再開します。", "確認"));
  ReturnToTitle();
}

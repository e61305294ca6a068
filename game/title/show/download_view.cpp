#include "game/title/show/download_view.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/core/constants.h"
#include "game/core/save_store_utils.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/gui/screen_facts.h"
#include "game/master/master_data.h"
#include "game/master/title_rows.h"
#include "game/title/download_screen.h"

namespace {

constexpr float IllustrationSeconds = 5, FadeSeconds = 0.5f;

// The set of files to leave out: a minimal download lacks those that only some players need.
std::string LeftOut(bool isFullDownload) { return isFullDownload ? "" : "Remote"; }

using Sizes = DownloadView::Sizes;

// Null when a list of files could not be loaded.
Task<std::optional<Sizes>> CheckSizes(std::string without) {
  // The three requests run at the same time.
  auto first = App::Get<AssetManager>().GetTotalDownloadSize(std::move(without));
  auto second = App::Get<SoundAssetManager>().GetTotalDownloadSize();
  auto third = App::Get<MovieAssetManager>().GetTotalDownloadSize();
  const auto pictures = co_await std::move(first), sounds = co_await std::move(second),
             movies = co_await std::move(third);
  if (!pictures || !sounds || !movies) co_return std::nullopt;
  co_return Sizes{*pictures, *sounds, *movies};
}

Task<bool> AskForRetry() {
  return Ask("ダウンロードエラー", "ダウンロード中にエラーが発生しました\nリトライしますか？");
}

std::string About(std::int64_t bytes) { return "約" + SizeSuffix(bytes); }

}  // namespace

Task<> DownloadView::Initialize() {
  _without = LeftOut(Given(SceneNames::Download).IsFull);
  gauge.SetValue(0);
  for (;;) {
    const auto sizes = co_await CheckSizes(_without);
    if (sizes) {
      _sizes = *sizes;
      break;
    }
    if (co_await AskForRetry()) continue;
    ReturnToTitle();
    co_await EndThisTask();
  }
  Run(Download());
}

Task<> DownloadView::Download() {
  co_await Seconds(0.6f);  // so that the player sees the screen before the dialog
  if (_sizes.Total() > 0) {
    if (!Given(SceneNames::Download).IsAgreed)
      co_await Tell("ダウンロード確認", About(_sizes.Total()) + "ダウンロードします", "OK");
    Run(Illustrate());
    if (co_await LoadUntilDone()) co_await Tell("確認", "ダウンロードが完了しました");
  }
  Go(Given(SceneNames::Download).Next);
}

// Asks the player to free disk space. The amount is rounded up, since files take a little more than their size.
Task<bool> DownloadView::AskForRoom() {
  constexpr std::int64_t Megabyte = 1 << 20;
  _sizes = (co_await CheckSizes(_without)).value_or(_sizes);
  const std::int64_t missing = MissingRoom(_sizes.Total());
  const std::string advice = missing > 0 ? Format("空き容量があと約{0} MB必要です。", missing / Megabyte + 2)
                                         : "この端末の空き容量をご確認ください。";
  co_return co_await Ask("空き容量不足", "データを保存できませんでした。\n" + advice, "リトライ", "このまま遊ぶ");
}

// False when the disk is full and the player goes on without the rest.
Task<bool> DownloadView::LoadUntilDone() {
  while (!co_await LoadAssets()) {
    const bool again = co_await (_isDiskFull ? AskForRoom() : AskForRetry());
    if (!again && _isDiskFull) co_return false;
    if (!again) {
      ReturnToTitle();
      co_await EndThisTask();
    }
    _sizes = (co_await CheckSizes(_without)).value_or(_sizes);  // files that have arrived are kept
  }
  co_return true;
}

Task<bool> DownloadView::LoadAssets() {
  walker.Play("step");
  struct Stage {
    MediaAssetManager& Files;
    std::int64_t Size;
    std::string Without;
  };
  const Stage stages[] = {{App::Get<AssetManager>(), _sizes.Pictures, _without},
                          {App::Get<SoundAssetManager>(), _sizes.Sounds, ""},
                          {App::Get<MovieAssetManager>(), _sizes.Movies, ""}};
  std::int64_t before = 0;
  bool arrived = true;
  for (const Stage& stage : stages) {
    auto progress = std::make_shared<Value<float>>();
    progress->Listen(this, [this, before, size = stage.Size](float share) { ShowProgress(before, size, share); });
    arrived = co_await stage.Files.DownloadAll(progress, stage.Without);
    _isDiskFull = stage.Files.IsDiskFull();
    if (!arrived) break;
    before += stage.Size;
  }
  walker.Play("wait");
  co_return arrived;
}

void DownloadView::ShowProgress(std::int64_t before, std::int64_t stage, float share) {
  const double done = double(before) + double(stage) * double(share);
  const int hundredths = int(std::floor(done / double(std::max<std::int64_t>(_sizes.Total(), 1)) * 100));
  gauge.SetValue(float(hundredths), 100);
  percent.Set(Format("{0}％", hundredths));
  amount.Set(Format("{0} / {1}", SizeSuffix(std::int64_t(done)), SizeSuffix(_sizes.Total())));
}

// Changes the picture every few seconds.
Task<> DownloadView::Illustrate() {
  std::vector<std::string> pictures;
  for (const IntroductionModel& row : IntroductionMasters) pictures.push_back(row.IllustratorAsset);
  while (!pictures.empty()) {
    co_await Seconds(IllustrationSeconds);
    co_await illustration.FadeTo(0, FadeSeconds);
    illustration.Load(PickAtRandom(pictures));
    co_await illustration.FadeTo(1, FadeSeconds);
  }
}

Task<bool> IsDownloadNeeded() {
  const auto sizes = co_await CheckSizes(LeftOut(false));
  co_return !sizes || sizes->Total() > 0;
}

Task<bool> OpenAssetDownloadPopup(SceneName next) {
  std::optional<Sizes> sizes;
  while (!(sizes = co_await Busy(CheckSizes(LeftOut(true))))) {
    if (!co_await AskForRetry()) co_return false;
  }
  const std::int64_t total = sizes->Total();
  if (total == 0) {
    co_await Tell("データダウンロード済", "ダウンロードは完了してます。");
    co_return false;
  }
  if (!co_await Ask("データダウンロード", "データをダウンロードします\n" + About(total))) co_return false;
  Go(SceneNames::Download({.IsFull = true, .IsAgreed = true, .Next = next}));
  co_return true;
}

Task<> ClearCache() {
  {
    const SceneLoading loading;
    App::Get<SoundManager>().StopBgm();
    co_await Frames(10);  // until no task reads the files any more
    App::Get<AssetManager>().ClearInstalledFiles();
    App::Get<SoundAssetManager>().ClearInstalledFiles();
    App::Get<MovieAssetManager>().ClearInstalledFiles();
    App::Get<MasterData>().DeleteLocalFiles();
    SaveStoreClear();
  }
  co_await Tell("キャッシュクリア", "キャッシュクリアが完了しました。");
  ReturnToTitle();
}

extern constexpr PopupSamples DownloadSamples = {{"CacheClear", [](PopupManager& by) { by.Run(ClearCache()); }}};

extern constexpr ScreenFacts DownloadScreen{.Name = SceneNames::Download,
                                            .Make = &MakeScreen<DownloadView>,
                                            .Stacks = Stacking::Alone,
                                            .Music = BGM_DOWNLOAD,
                                            .KeepsBackground = true,
                                            .Header = false};

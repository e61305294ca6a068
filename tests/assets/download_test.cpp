// Downloads of sounds, movies and pictures.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/device/store.h"
#include "engine/net/http.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/core/handover.h"
#include "game/core/save_store_utils.h"
#include "game/gui/popup_manager.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/media/samples.h"

namespace {

std::string Content(int number, int size) { return std::string(std::size_t(size), char('a' + number % 26)); }

struct MediaServer {
  MediaServer() {
    for (int i = 0; i < 50; ++i) Write(Format("Sound/BGM/BGM_x{0}.acb", i), Content(i, 1000 + i));
    for (int i = 0; i < 5; ++i) Write(Format("Movies/film{0}.usm", i), Content(i, 5000 + i));
  }
  void Write(const std::string& name, const std::string& content) {
    std::filesystem::create_directories((Files.Path / name).parent_path());
    ASSERT_TRUE(WriteFile(Files.Path / name, content));
  }
  Folder Files;
};

// The server interrupts every third transfer, and the program is killed twice.
TEST(Download, EveryFileIsWholeInTheEnd) {
  const MediaServer media;
  const Folder data, world;
  int files = 0, transfers = 0;
  for (int start = 0; start < 3; ++start) {
    Client client(data.Path, world.Path, media.Files.Path);
    App::Scope scope(client.Game);
    const auto answer = App::Get<InProcessHttp>().Ask;
    App::Get<InProcessHttp>().Ask = [&](const HttpRequest& request) {
      const bool isFile = request.Url.ends_with(".acb") || request.Url.ends_with(".usm");
      if (!isFile || ++transfers % 3 != 0) return answer(request);
      return InProcessHttp::Answer{{.Error = "the line broke"}};
    };
    client.Begin();
    for (int second = 0; second < 100 && !client.By.Sees("userName"); ++second) {
      if (start < 2 && transfers >= 12 * (start + 1)) break;  // killed
      client.By.Sleep(0.6f);                                  // a dialog ignores taps while it opens or closes
      if (client.By.Sees("TextInputPopup")) {
        client.EnterName();
        continue;
      }
      for (const char* button : {"okButton", "closeButton"}) {
        if (client.By.Sees(button)) {
          client.By.Tap(button);
          break;
        }
      }
      client.By.Sleep(0.1f);
    }
    if (start < 2) continue;
    EXPECT_TRUE(client.By.Sees("userName"));
    for (int i = 0; i < 50; ++i) {
      const std::string name = Format("BGM_x{0}", i);
      files += App::Get<SoundAssetManager>().IsInstalled(name) &&
               ReadFile(App::Get<SoundAssetManager>().GetInstalledPath(name)) == Content(i, 1000 + i);
    }
    for (int i = 0; i < 5; ++i) {
      const std::string name = Format("film{0}", i);
      files += App::Get<MovieAssetManager>().IsInstalled(name) &&
               ReadFile(App::Get<MovieAssetManager>().GetInstalledPath(name)) == Content(i, 5000 + i);
    }
  }
  EXPECT_EQ(files, 55);
}

// An update of the game may bring changed files with their old time stamps.
TEST(Download, AChangedFileReplacesTheInstalledOne) {
  const Folder media, data, world;
  const auto file = media.Path / "Sound/BGM/BGM_x.acb";
  for (const std::string content : {"old", "new", "longer"}) {
    ASSERT_TRUE(WriteFile(file, content));
    std::filesystem::last_write_time(file, std::filesystem::file_time_type(std::chrono::hours(content == "old")));
    Client client(data.Path, world.Path, media.Path);
    App::Scope scope(client.Game);
    auto& sounds = App::Get<SoundAssetManager>();
    sounds.Run(sounds.DownloadAll(std::make_shared<Value<float>>()));
    client.By.Settle();
    EXPECT_EQ(ReadFile(sounds.GetInstalledPath("BGM_x")), content);
  }
}

// The title plays from the old sheet before the new one arrives.
TEST(Download, ANewCueInAnUpdatedSheetCanBePlayedAtOnce) {
  MediaServer media;
  const Folder data, world;
  for (const std::string cue : {"old", "new"}) {
    media.Write("Sound/Voice/Voice_x.acb", SheetWith({cue}));
    Client client(data.Path, world.Path, media.Files.Path);
    App::Scope scope(client.Game);
    auto& sound = App::Get<SoundManager>();
    sound.PlayVoice("Voice_x", "old");
    sound.Run(sound.Download({"Voice_x"}));
    client.By.Settle();
    sound.PlayVoice("Voice_x", cue);  // opens the file when the sheet is not loaded
    EXPECT_TRUE(App::Get<SoundDevice>().Voices.Play("Voice_x", cue)) << cue;
  }
}

// The player has changed to another screen before the download ends.
TEST(Download, MusicThatArrivesTooLateIsNotHeard) {
  MediaServer media;
  for (const std::string name : {"BGM_a", "BGM_b", "BGM_c"})
    media.Write("Sound/BGM/" + name + ".acb", SheetWith({name}));
  const Folder data;
  Client client(data.Path, {}, media.Files.Path);
  App::Scope scope(client.Game);
  auto& sound = App::Get<SoundManager>();
  const SoundPlayer& music = App::Get<SoundDevice>().Music;
  sound.PlayBgm("BGM_a");
  client.By.Sleep(0.5f);
  ASSERT_EQ(music.CurrentCue(), "BGM_a");
  sound.PlayBgm("BGM_b");
  sound.PlayBgm("BGM_a");
  client.By.Sleep(0.5f);
  EXPECT_EQ(music.CurrentCue(), "BGM_a");
  sound.PlayBgm("BGM_c");
  sound.StopBgm();
  client.By.Sleep(0.5f);
  EXPECT_FALSE(music.IsPlaying());
}

TEST(Download, OnlyCompleteListsAreAccepted) {
  const auto list = ParseFromCsv("A_1,3,12\r\n\nB, 2 ,7,more");
  ASSERT_TRUE(list);
  EXPECT_EQ(ToCsv(*list), "A_1,3,12\nB,2,7");
  for (const char* damaged : {"A,1", "A,x,1", "A,1,1\nA,2,2"}) EXPECT_FALSE(ParseFromCsv(damaged)) << damaged;

  struct Case {
    std::int64_t Bytes;
    const char* Text;
  };
  for (const Case& one :
       {Case{0, "0.0 bytes"}, Case{999, "999.0 bytes"}, Case{1000, "1.0 KB"}, Case{12897484, "12.3 MB"}}) {
    EXPECT_EQ(SizeSuffix(one.Bytes), one.Text);
  }

  const Folder data;
  Client client(data.Path);
  App::Scope scope(client.Game);
  std::string fetched;
  App::Get<InProcessHttp>().Ask = [&](const HttpRequest& request) {
    if (request.Url.contains("evil")) fetched += request.Url;
    return InProcessHttp::Answer{{.Status = 200, .Body = "../../../etc/evil,1,5"}};
  };
  auto& sounds = App::Get<SoundAssetManager>();
  sounds.Run(sounds.DownloadAll(std::make_shared<Value<float>>()));
  client.Game.Step(0.1f);
  client.Game.Step(0.1f);
  EXPECT_EQ(fetched, "") << "a name may not lead out of the folder";
}

// Answers the only dialog that is open.
void Answer(Client& client, const char* title, const char* button) { client.By.Wait(title).Tap(button); }

// Plays a new player up to the question whether to download the sounds.
void BeginToDownload(Client& client) {
  client.Begin();
  Answer(client, "TextInputPopup", "field");
  client.EnterName();
  Answer(client, "ダウンロード確認", "closeButton");
}

TEST(Download, AMissingFileDoesNotBlockTheGame) {
  MediaServer media;
  const Folder data;
  Client client(data.Path, {}, media.Files.Path);
  client.Server->Mishaps["Sound/BGM/BGM_x7.acb"] = Mishap::From("body=of another size");
  BeginToDownload(client);
  client.By.Wait("ダウンロードエラー");
  media.Write("Sound/BGM/BGM_x8.acb", "a new edition");
  Answer(client, "ダウンロードエラー", "okButton");
  Answer(client, "ダウンロードが完了しました", "closeButton");
  client.Arrive();
  auto& sounds = client.The<SoundAssetManager>();
  EXPECT_FALSE(sounds.IsInstalled("BGM_x7"));
  EXPECT_TRUE(sounds.IsInstalled("BGM_x49"));
  EXPECT_EQ(ReadFile(sounds.GetInstalledPath("BGM_x8")), "a new edition") << "each try begins with the newest list";
}

// The disk still has room for the smaller of the two files that arrive together.
TEST(Download, AFullDiskIsNamedAndTheGameGoesOn) {
  const MediaServer media;
  const Folder data;
  bool isBroken = false;
  Client client(data.Path, {}, media.Files.Path);
  App::Scope scope(client.Game);
  App::Get<InProcessHttp>().Ask = [&isBroken, ask = App::Get<InProcessHttp>().Ask](const HttpRequest& request) {
    if (isBroken && request.Url.contains("Sound/")) return InProcessHttp::Answer();
    const bool isLarge = request.Url.ends_with("BGM_x20.acb");
    return isLarge ? InProcessHttp::Answer{{.Error = "no room", .IsDiskFull = true}} : ask(request);
  };
  BeginToDownload(client);
  client.By.Wait("空き容量不足");
  isBroken = true;
  Answer(client, "空き容量不足", "okButton");
  client.By.Wait("ダウンロードエラー");  // this time the connection fails, not the disk
  isBroken = false;
  Answer(client, "ダウンロードエラー", "okButton");
  Answer(client, "空き容量不足", "closeButton");
  client.Arrive();
  EXPECT_EQ(App::Get<SoundDevice>().Music.CurrentCue(), "BGM_1") << "not that of the download";
}

TEST(Download, DoesNotBeginWhatTheDiskCannotHold) {
  const Folder data;
  Client client(data.Path);
  App::Scope scope(client.Game);
  int fetched = 0;
  App::Get<InProcessHttp>().Ask = [&](const HttpRequest& request) {
    fetched += request.Url.ends_with(".acb");
    return InProcessHttp::Answer{{.Status = 200, .Body = "BGM_1,1,1000000000000000000"}};
  };
  auto& sounds = App::Get<SoundAssetManager>();
  sounds.Run(sounds.DownloadAll(std::make_shared<Value<float>>()));
  client.By.Settle();
  EXPECT_TRUE(sounds.IsDiskFull());
  EXPECT_EQ(fetched, 0);
}

TEST(Download, TheTitlesMenuDownloadsAndDeletesAllFiles) {
  const MediaServer media;
  const Folder data;
  Client client(data.Path, {}, media.Files.Path);
  App::Scope scope(client.Game);
  App::Get<SaveStore>().SetText(SaveStoreKeyConst::ES_PrivacyPolicy, "1");
  SavePlayedPrologue(1001);
  client.ToTitle().Tap("menuButton").Tap("allDownLoadButton");
  Answer(client, "データダウンロード", "ConfirmPopup.okButton");
  Answer(client, "ダウンロードが完了しました", "closeButton");
  client.ToTitle();
  auto& sounds = App::Get<SoundAssetManager>();
  EXPECT_TRUE(sounds.IsInstalled("BGM_x7"));
  // The player's own files in this folder must stay.
  const auto movies = data.Path / "Movies";
  ASSERT_TRUE(std::filesystem::exists(movies / "film0.usm") && WriteFile(movies / "wedding.mp4", "ours"));

  // A file that turns out to be damaged no longer counts as installed.
  App::Get<SoundManager>().PlayVoice("BGM_x7", "BGM_x7");
  EXPECT_FALSE(sounds.IsInstalled("BGM_x7"));

  client.By.Tap("menuButton").Tap("cacheClearButton");
  Answer(client, "ConfirmPopup", "ConfirmPopup.okButton");
  Answer(client, "キャッシュクリアが完了しました。", "closeButton");
  client.ToTitle();
  EXPECT_FALSE(sounds.IsInstalled("BGM_x8") || std::filesystem::exists(data.Path / "Sound"));
  EXPECT_FALSE(std::filesystem::exists(movies / "film0.usm"));
  EXPECT_EQ(ReadFile(movies / "wedding.mp4"), "ours");
  EXPECT_FALSE(IsPlayedPrologue(1001));
  EXPECT_TRUE(IsPrivacyPolicyConfirmed());
}

TEST(Download, VoicesAreThePlayersChoice) {
  const Folder data;
  Client client(data.Path);
  App::Scope scope(client.Game);
  std::string fetched;
  App::Get<InProcessHttp>().Ask = [&](const HttpRequest& request) {
    if (request.Url.ends_with(".acb")) fetched += request.Url.substr(request.Url.rfind('/') + 1) + " ";
    return InProcessHttp::Answer{{.Status = 200, .Body = "Voice_1_0,1,5\nBGM_1,1,7"}};
  };
  UpdateUserData({.Config = ConfigModel{.IsVoiceDownload = false}});
  auto& sounds = App::Get<SoundAssetManager>();
  sounds.Run(sounds.DownloadAll(std::make_shared<Value<float>>()));
  client.By.Settle();
  EXPECT_EQ(fetched, "BGM_1.acb ");
}

// A downloaded picture replaces the drawn one.
TEST(Download, DownloadedPicturesReplaceDrawnOnes) {
  const MediaServer media;
  Canvas picture(12, 34);
  std::filesystem::create_directories(media.Files.Path / "Assets/Preload");
  ASSERT_TRUE(picture.WritePng((media.Files.Path / "Assets/Preload/Preload_ui=window.png").string()));
  const Folder data;
  Client client(data.Path, {}, media.Files.Path);
  App::Scope scope(client.Game);
  auto& assets = App::Get<AssetManager>();
  client.Pictures.FileOf = [&](std::string_view address) { return assets.FileOf(address); };
  EXPECT_NE(client.Pictures.Find("ui/window")->Size.X, 12);
  assets.Run(assets.DownloadAll(std::make_shared<Value<float>>()));
  client.Game.StepUntil([&] { return !assets.FileOf("ui/window").empty(); });
  EXPECT_EQ(client.Pictures.Find("ui/window")->Size.X, 12);

  // A damaged file of the right size is noticed when it is read: the picture is drawn again, and downloaded later.
  const auto file = assets.FileOf("ui/window");
  ASSERT_TRUE(WriteFile(file, std::string(std::filesystem::file_size(file), 'x')));
  Client next(data.Path, {}, media.Files.Path);
  App::Scope later(next.Game);
  auto& found = App::Get<AssetManager>();
  EXPECT_TRUE(found.IsInstalled("Preload_ui=window"));
  EXPECT_TRUE(found.FileOf("ui/window").empty());
  EXPECT_FALSE(found.IsInstalled("Preload_ui=window"));
}

}  // namespace

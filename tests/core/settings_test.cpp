#include "game/core/settings.h"

#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/scene/app.h"
#include "game/core/preference.h"
#include "game/core/save_store_utils.h"
#include "tests/folder.h"

namespace {

TEST(Settings, AreStoredSoThatOnlyTheirKeyOpensThem) {
  const Folder folder;
  const EnvironmentSettings settings{.ServerName = "game.example", .AppConsumerSecret = "seal"};
  StoreSettings(settings, folder.Path);
  EXPECT_EQ(ReadSettings(folder.Path), settings);
  EXPECT_EQ(ReadFile(folder.Path / "environment.json")->find("seal"), std::string::npos);
}

// Made by the openssl command: printf '{"ServerName":"game.example"}' | openssl enc -aes-256-cbc -K … -iv … -base64
TEST(Settings, AreReadFromTheShippedFilesOrRefused) {
  const Folder folder;
  const std::string cipher = "LkpqIP83PFMf1di/3zRtJjQsaKokkFKHjKRPxShoiUw=";
  WriteFile(folder.Path / "environment.key",
            R"({"key":"MDEyMzQ1Njc4OTAxMjM0NTY3ODkwMTIzNDU2Nzg5MDE=","iv":"MDEyMzQ1Njc4OTAxMjM0NQ=="})");
  WriteFile(folder.Path / "environment.json", R"({"data":"a tag:1700000000:)" + cipher + R"(:more"})");
  EXPECT_EQ(ReadSettings(folder.Path).ServerName, "game.example");

  for (const char* damaged : {"", "{}", R"({"data":"a tag:1700000000"})", R"({"data":"a:1:AAAA"})"}) {
    WriteFile(folder.Path / "environment.json", damaged);
    EXPECT_THROW(ReadSettings(folder.Path), SettingsError) << damaged;
  }
}

TEST(Settings, UseTheReviewServersValuesWhereThereAreSome) {
  App app({.Draws = false});
  App::Scope scope(app);
  EXPECT_THROW(Settings(), SettingsError);
  App::Get<UserBuildSettingConst>().Apply({.ProtocolHttp = "http://",
                                           .ServerName = "own",
                                           .PortHttp = 1,
                                           .ApiBaseName = "api/",
                                           .AbProtocol = "https://",
                                           .AbServerName = "files",
                                           .AbPort = 2,
                                           .AbBaseName = "assets",
                                           .Log = true,
                                           .ReviewProtocolHttp = "",  // none of its own
                                           .ReviewServerName = "review",
                                           .ReviewPortHttp = 3,
                                           .ReviewAbProtocol = "http://",
                                           .ReviewAbServerName = "new",
                                           .ReviewAbPort = 4,
                                           .ReviewAbBaseName = "a"});
  EXPECT_EQ(Settings().GetAssetBundleBaseUrl(), "https://files:2/assets");
  Settings().UseReviewServer();
  EXPECT_EQ(Settings().ProtocolHttp(), "http://");
  EXPECT_EQ(Settings().ServerName(), "review");
  EXPECT_EQ(Settings().PortHttp(), 3);
  EXPECT_EQ(Settings().ApiBaseName(), "api/");
  EXPECT_EQ(Settings().GetAssetBundleBaseUrl(), "http://new:4/a");

  EXPECT_TRUE(Settings().SetVersion(99, 999, 999));
  EXPECT_FALSE(Settings().SetVersion(100, 0, 0));
  EXPECT_FALSE(Settings().SetVersion(0, -1, 0));
  EXPECT_EQ(Settings().AppVersion(), "99.999.999");
}

TEST(SavedOnTheDevice, OnlyLastingPreferencesSurviveARestart) {
  const Folder folder;
  const Preference<int> sort("sort"), filter("filter", ForgetAtStart);
  const Preference<std::string> date("date", ForgetAtStart);
  {
    App app({.Data = folder.Path, .Draws = false});
    App::Scope scope(app);
    sort.Set(3);
    filter.Set(1);
    date.Set("202401311200");
    EXPECT_EQ(filter.Get() + sort.Get(), 4);
    EXPECT_EQ(date.Get(), "202401311200");
    for (int episode : {5, 5, 12}) SavePlayedPrologue(episode);
    App::Get<SaveStore>().SetText(SaveStoreKeyConst::ES_UserDiaplayId, "A1");
  }
  App app({.Data = folder.Path, .Draws = false});
  App::Scope scope(app);
  EXPECT_EQ(sort.Get(), 3);
  EXPECT_FALSE(filter.IsSet());
  EXPECT_EQ(date.Get("-"), "-");
  EXPECT_TRUE(IsPlayedPrologue(12));
  EXPECT_FALSE(IsPlayedPrologue(1));
  EXPECT_FALSE(IsPlayedEpilogue(5));
  SaveStoreClear();
  EXPECT_FALSE(IsPlayedPrologue(5));
  EXPECT_EQ(App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId), "A1");
}

}  // namespace

#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/core/stage.h"
#include "game/gui/web_view_controller.h"
#include "server/local.h"

namespace {

struct OpenedPages : Browser {
  std::string Last;
  bool Open(const std::string& url) override {
    Last = url;
    return true;
  }
};

struct NewsPage : Node {
  WebViewController& View = Add<WebViewController>();
  int Failures = 0;
  Task<> Show(std::string name) {
    if (!co_await View.Initialize(name)) ++Failures;
  }
};

TEST(WebView, ShowsPagesOfTheSiteAndLeavesOthersToTheBrowser) {
  const GamePictures pictures;
  App app({.Source = &pictures, .Content = ContentFolder(), .ByHand = true});
  App::Scope scope(app);
  const auto browser = std::make_shared<OpenedPages>();
  app.Provide<Browser>(browser);
  App::Get<UserBuildSettingConst>().Apply(LocalSettings(80));
  const std::string base = Settings().GetWebViewBaseUrl();
  std::map<std::string, std::string> site = {
      {base + "information_News/index.html",
       "<h1>お知らせ</h1><a href='/web/festival/index.html'>祭り</a><a href='https://example.com/'>外</a>"},
      {base + "festival/index.html", "<p>灯籠祭りは明日から。</p>"}};
  App::Get<InProcessHttp>().Ask = [&](const HttpRequest& request) {
    const auto page = site.find(request.Url);
    InProcessHttp::Answer answer;
    answer.Status = page == site.end() ? 404 : 200;
    if (page != site.end()) answer.Body = page->second;
    return answer;
  };

  NewsPage& window = App::Get<Stage>().Screens.Add<NewsPage>();
  window.View.Set("size", "900 560");
  window.Run(window.Show("help"));
  ASSERT_TRUE(app.StepUntil([&] { return window.Failures == 1; }));
  window.Run(window.Show("information_News"));
  Player player(app);
  player.Wait("お知らせ").Tap("祭り").Wait("灯籠祭りは明日から。");
  EXPECT_TRUE(window.View.ShowsDetail);
  player.Tap("ブラウザで開く");
  EXPECT_EQ(browser->Last, base + "festival/index.html");
  player.Tap("戻る").Tap("外");
  EXPECT_EQ(browser->Last, "https://example.com/");
  EXPECT_FALSE(window.View.ShowsDetail);
  site.clear();
  player.Tap("祭り").Wait("通信エラーが発生しました。");
}

TEST(WebView, FindsThePagesOfTheLocalServer) {
  const GamePictures pictures;
  App app({.Source = &pictures, .Content = ContentFolder(), .ByHand = true});
  App::Scope scope(app);
  StartInProcessServer();
  NewsPage& window = App::Get<Stage>().Screens.Add<NewsPage>();
  window.View.Set("size", "900 560");
  window.Run(window.Show("information_News"));
  Player(app).Tap("灯籠町へようこそ").Wait("まずは、この三つ");
}

}  // namespace

// The dialogs and the end of a failed call, depending on who has sent it.
#include "game/net/outcome.h"

#include <gtest/gtest.h>

#include "game/gui/popup_manager.h"
#include "game/net/api_client.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

constexpr const char* Elsewhere = "another device has signed in";
constexpr const char* Moved = "the account has moved to another device";
constexpr const char* Notice = "a maintenance begins";

struct Trouble {
  const char* What;
  std::vector<const char*> Player, MustArrive;
  const char* Game = "failed";
};
void PrintTo(const Trouble& one, std::ostream* out) { *out << one.What; }

const Trouble Troubles[] = {
    {"delay=1,times=1", {"answered"}, {"answered"}, "answered"},
    {"code=10001,times=1", {"入力エラー", "failed"}, {"入力エラー", "failed"}},
    {"lost,times=1", {"通信エラー", "answered"}, {"通信エラー", "answered"}, "answered"},
    {"lost,times=2", {"通信エラー", "通信エラー", "answered"}, {"通信エラー", "通信エラー", "answered"}},
    {"body=<html>,times=1", {"通信エラー", "answered"}, {"通信エラー", "answered"}, "answered"},
    {"http=502,times=1", {"通信エラー", "answered"}, {"通信エラー", "answered"}, "answered"},
    {"http=401,times=1", {"answered"}, {"answered"}, "answered"},
    {"http=401,times=2", {"ログイン失敗", "title"}, {"通信エラー", "answered"}},
    {Elsewhere, {"ログイン失敗", "title"}, {"answered"}},
    {Moved, {"ログイン失敗", "title"}, {"データが見つかりません", "title"}},
    {"http=403,times=1", {"answered"}, {"answered"}, "answered"},
    {"http=403,times=2", {"アカウント停止措置のお知らせ", "title"}, {"アカウント停止措置のお知らせ", "title"}},
    {"http=507,times=1", {"空き容量不足", "answered"}, {"空き容量不足", "answered"}},
    {"http=500,times=1", {"システムエラー", "title"}, {"通信エラー", "answered"}},
    {"code=5100,times=1", {"バトル機能メンテナンス", "title"}, {"メンテナンス", "通信エラー", "answered"}},
    {"http=503,times=1", {"メンテナンス", "title"}, {"メンテナンス", "通信エラー", "answered"}},
    {Notice,
     {"ただいまメンテナンス中です", "メンテナンス終了のお知らせ", "title"},
     {"ただいまメンテナンス中です", "answered"}},
    {"code=4000,times=1", {"ストアを開く"}, {"ストアを開く"}}};

Task<> Ask(Caller by, std::shared_ptr<std::string> end) {
  const auto answer = co_await Send(Call<BaseDataModel>{"item", "getUserData", {}, 0, by});
  *end = answer ? "answered" : "failed";
}

class Outcomes : public testing::TestWithParam<Trouble> {
 protected:
  void Expect(Caller by, const std::vector<const char*>& steps) {
    SCOPED_TRACE(int(by));
    Client there;
    there.ToHome().Sleep(2);
    Mishap& mishap = there.Server->Mishaps["item/getUserData"];
    if (GetParam().What == Notice)
      mishap = {.Code = 5000, .Body = ToMessagePack(BaseDataModel{.Maintenance = MaintenanceModel()}), .Times = 1};
    else if (GetParam().What == Elsewhere)
      there.Account().AccessToken = Elsewhere;
    else if (GetParam().What == Moved)
      there.Account().AccessToken = there.Account().RequestToken = Moved;
    else
      mishap = Mishap::From(GetParam().What);
    const App::Scope scope(there.Game);
    const auto end = std::make_shared<std::string>();
    App::Get<UserManager>().Run(Ask(by, end));
    for (const std::string_view step : steps) {
      if (step == "title") {
        there.By.Wait("splash");
      } else if (step == "answered" || step == "failed") {
        there.By.Sleep(3);
        EXPECT_EQ(*end, step);
        EXPECT_EQ(App::Get<PopupManager>().Top(), nullptr);
      } else {
        there.By.Wait(step);
        for (const char* button : {"retryButton", "reloadButton", "okButton", "MessagePopup.closeButton"}) {
          if (!there.By.Sees(button)) continue;
          there.By.Tap(button);
          break;  // the next dialog may have the same button
        }
      }
    }
    const bool isTaken = GetParam().What == Elsewhere && by != Caller::MustArrive;
    if (isTaken) EXPECT_EQ(there.Account().AccessToken, Elsewhere);
  }
};

TEST_P(Outcomes, AreThoseOfTheTable) {
  Expect(Caller::Player, GetParam().Player);
  Expect(Caller::MustArrive, GetParam().MustArrive);
  Expect(Caller::Game, {GetParam().Game});
}
INSTANTIATE_TEST_SUITE_P(All, Outcomes, testing::ValuesIn(Troubles));

// A failure of the first call leads to the title, which would end both.
TEST(MustArrive, IsNotLostToACallThatFailsBeforeIt) {
  Client there;
  there.ToHome().Sleep(2);
  there.Server->Mishaps["item/getUserData"] = Mishap::From("http=503,delay=1,times=1");
  const App::Scope scope(there.Game);
  const auto first = std::make_shared<std::string>(), second = std::make_shared<std::string>();
  App::Get<UserManager>().Run(Ask(Caller::Player, first));
  App::Get<UserManager>().Run(Ask(Caller::MustArrive, second));
  there.By.Wait("メンテナンス").Tap("MessagePopup.closeButton");
  there.By.Wait("ConnectionErrorPopup").Tap("retryButton");
  EXPECT_EQ(*first + *second, "answeredanswered");
}

}  // namespace

// Moving an account between two installations from the same store: offline errors, and the meaning of each answer.
#include "game/title/account_integration.h"

#include <gtest/gtest.h>

#include "engine/device/network.h"
#include "game/net/login.h"
#include "tests/flow/client.h"

namespace {

struct Cable : Network {
  bool IsIn = true;
  bool IsReachable() const override { return IsIn; }
};

struct AccountIntegration : testing::Test {
  AccountIntegration() {
    There.ToHome();
    App::Current().Provide<Network>(Line);
  }
  // "told" when the game has shown a dialog instead of returning an answer.
  template <class T>
  std::string Heard(Task<std::optional<T>> (AccountIntegrationManager::*handler)(int, std::string), int status,
                    const std::string& json) {
    std::string heard = "told";
    Manager.Run(Hear((Manager.*handler)(status, json), &heard));
    There.By.Settle();
    if (There.By.Sees("MessagePopup")) There.By.Back().WaitGone("MessagePopup");
    return heard;
  }
  template <class T>
  static Task<> Hear(Task<std::optional<T>> handled, std::string* heard) {
    const auto answer = co_await std::move(handled);
    if (!answer) co_return;
    if constexpr (std::is_same_v<T, int>)
      *heard = std::to_string(*answer);
    else
      *heard = std::to_string(answer->Status) + (answer->Data ? " " + ToJson(*answer->Data) : "");
  }

  Client There;
  App::Scope Scope{There.Game};
  std::shared_ptr<Cable> Line = std::make_shared<Cable>();
  AccountIntegrationManager& Manager = App::Get<AccountIntegrationManager>();
};

TEST_F(AccountIntegration, WithoutANetworkEachStepShowsAnError) {
  const std::function<void()> operations[] = {
      [this] { Manager.IntegratePrepare("tomoshibi9"); }, [this] { Manager.IntegratePreview("id", "tomoshibi9"); },
      [this] { Manager.IntegrateExecute("id", "tomoshibi9"); }, [this] { Manager.IntegrateFinalize(); }};
  for (const bool isIn : {true, false}) {
    Line->IsIn = isIn;
    const std::size_t asked = There.Asked.size();
    for (const auto& operation : operations) {
      operation();
      There.By.Settle();
      EXPECT_EQ(There.By.Sees("MessagePopup"), !isIn);
      if (isIn) continue;
      EXPECT_EQ(There.By.Read("MessagePopup.message"),
                "通信がタイムアウトしました。\n通信環境の良い場所で再度お試しください。");
      There.By.Tap("戻る").WaitGone("MessagePopup");
    }
    EXPECT_EQ(There.Asked.size(), asked);
  }
}

TEST_F(AccountIntegration, SomeErrorsAreReturnedToTheCallerAndOthersShown) {
  using M = AccountIntegrationManager;
  const int prepare[] = {10001, 10004, 12003, 12008, 12015, 17003};
  const int preview[] = {12003, 12004, 12008, 12014, 12015, 17003};
  for (const int status : {10001, 10004, 12003, 12004, 12008, 12014, 12015, 17003, 12001}) {
    EXPECT_EQ(M::IsHandledErrorOnPrepare(status), std::ranges::count(prepare, status) > 0) << status;
    EXPECT_EQ(M::IsHandledErrorOnPreview(status), std::ranges::count(preview, status) > 0) << status;
    EXPECT_EQ(M::IsHandledErrorOnExecute(status), std::ranges::count(preview, status) > 0) << status;
  }
  EXPECT_EQ(Heard(&M::HandlePrepareData, 1000, R"({"id": "A1", "password": "p", "expires": 7, "isUsed": 1})"),
            R"(1000 {"id":"A1","password":"p","expires":7,"isUsed":true})");
  EXPECT_EQ(Heard(&M::HandlePreviewData, 1000, R"({"userName": "ホシ", "level": 12})"),
            R"(1000 {"userName":"ホシ","level":12})");
  EXPECT_EQ(Heard(&M::HandlePrepareData, 10004, ""), "10004");
  EXPECT_EQ(Heard(&M::HandlePreviewData, 10004, ""), "told");
  EXPECT_EQ(Heard(&M::HandleExecuteData, 12014, ""), "12014");
}

TEST_F(AccountIntegration, TheDeviceTakesTheAccountOnlyWhenAllStepsAreDone) {
  using M = AccountIntegrationManager;
  auto& auth = App::Get<AuthManager>();
  const std::string come = R"({"userId": "u9", "accessToken": "a", "accessSecret": "b"})";
  EXPECT_EQ(Heard(&M::HandleExecuteData, 1000, come), "1000");
  EXPECT_TRUE(auth.SignsAsOther());
  EXPECT_EQ(Heard(&M::HandleFinalizeData, 12003, ""), "told");
  EXPECT_FALSE(auth.SignsAsOther());
  EXPECT_NE(auth.Store().UserId(), "u9");
  EXPECT_EQ(Heard(&M::HandleFinalizeData, 1000,
                  R"({"userId": "u9", "token": "t", "secret": "s", "accessToken": "a", "accessSecret": "b",
                      "expires": 2000000000, "userToken": "w"})"),
            "1000");
  EXPECT_EQ(auth.Store().UserId(), "u9");
}

}  // namespace

// Moving an account to another device, and letters to the operators.
#include <gtest/gtest.h>

#include "engine/device/store.h"
#include "engine/scene/layout.h"
#include "game/core/save_store_utils.h"
#include "game/core/settings.h"
#include "game/flow/script.h"
#include "game/gui/dialogs.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/title/account_transfer.h"
#include "game/title/inquiry.h"
#include "server/in_process_transport.h"
#include "server/letters.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/full_disk.h"

namespace {

constexpr const char* Password = "tomoshibi999";

TEST(AccountTour, CanBePlayed) {
  Client client;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/14-account.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

// Two devices with separate folders on the same server.
struct AccountMove : testing::Test {
  AccountMove() : Old(Folders.Path / "old"), New(Folders.Path / "new") {
    New.The<UserBuildSettingConst>().Apply(Old.Server->Settings());
    {
      const App::Scope scope(New.Game);
      App::Get<AuthManager>().Reset();
    }
    New.The<InProcessHttp>().Ask =
        TransportTo([this](const ServerRequest& request) { return Old.Server->Answer(request); });
    Old.ToHome();
    OldId = Old.Account().Info.DisplayId();
  }
  // Returns the id that the player has to note.
  std::string PrepareId() { return PrepareId(Old.By); }
  static std::string PrepareId(Player& by) {
    by.Tap("subMenuButton").Tap("dataTransferButton").Tap("normalButton").Wait("未発行");
    by.Tap("passwordButton").Type("passwordField", Password).Type("confirmField", Password);
    by.Tap("confirmButton").Wait("DataTransferPrepareCompletedPopup");
    const std::string id = by.Read("DataTransferPrepareCompletedPopup.id");
    by.Tap("DataTransferPrepareCompletedPopup.closeButton");
    EXPECT_EQ(by.Read("DataTransferPreparePopup.password"), "設定済み");
    by.Tap("DataTransferPreparePopup.closeButton");
    by.Tap("DataTransferSelectPopup.closeButton").Tap("shade");
    return id;
  }
  void TypeAtTitle(const std::string& id, const std::string& password) { TypeAtTitle(New.By, id, password); }
  static void TypeAtTitle(Player& by, const std::string& id, const std::string& password) {
    if (by.Sees("DataTransferPreviewPopup")) by.Tap("DataTransferPreviewPopup.closeButton");
    by.Tap("normalButton").Type("idField", id).Type("passwordField", password).Tap("DataTransferPreviewPopup.okButton");
  }
  void OpenAtTitle() { New.ToTitle().Tap("startButton").Tap("continueButton"); }
  std::string Known(Client& client) {
    const App::Scope scope(client.Game);
    return App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId);
  }

  Folder Folders;
  Client Old, New;
  std::string OldId;
};

TEST_F(AccountMove, TheNewDeviceContinuesAndTheOldOneIsSignedOut) {
  const std::string id = PrepareId();
  OpenAtTitle();
  TypeAtTitle(id, "wrong12345");
  New.By.Wait("引き継ぎ失敗").Tap("MessagePopup.closeButton");
  TypeAtTitle(id, Password);
  EXPECT_EQ(New.By.Read("DataTransferPreviewConfirmPopup.displayId"), OldId);
  New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
  New.By.Tap("MessagePopup.closeButton");
  EXPECT_EQ(Known(New), OldId);
  New.ToTitle().Tap("startButton").Wait("userName");
  EXPECT_EQ(New.By.Read("userName"), "ホシ");

  // The id is used up, and the old device's credentials are invalid.
  Old.By.Tap("presentButton").Wait("ログイン失敗").Tap("MessagePopup.closeButton");
  Old.ToTitle().Tap("startButton").Wait("データが見つかりません");
  const App::Scope scope(New.Game);
  auto& transfers = App::Get<AccountTransferManager>();
  transfers.Run(transfers.TransferPreview(id, Password));
  New.By.Wait("引き継ぎ失敗");
}

// Each device still has the account's id when the account returns.
TEST_F(AccountMove, TheAccountComesBackToADeviceThatItHasLeft) {
  Client *from = &Old, *to = &New;
  OpenAtTitle();
  for (int moves = 0; moves < 3; ++moves) {
    const std::string id = PrepareId(from->By);
    from->Leave();
    from->ToTitle().Tap("menuButton").Tap("dataTransferButton");
    TypeAtTitle(from->By, id, Password);
    from->By.Wait("同じアカウントに引き継ごうとしてます。\n正しい端末で引き継ぎをしてください。");
    from->By.Tap("MessagePopup.closeButton");
    TypeAtTitle(to->By, id, Password);
    to->By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
    to->By.Tap("MessagePopup.closeButton");
    to->ToHome();
    EXPECT_EQ(to->The<UserManager>().GetUser().Info->DisplayId(), OldId);
    std::swap(from, to);
  }
}

// The player has started a new account here in the meantime. The old credentials on this device are invalid and must
// not be offered.
TEST_F(AccountMove, InvalidCredentialsAreNotOfferedAsAnEarlierAccount) {
  std::string id = PrepareId();
  OpenAtTitle();
  TypeAtTitle(id, Password);
  New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
  New.By.Tap("MessagePopup.closeButton");
  New.ToHome();
  Old.Leave();
  Old.Begin().Wait("データが見つかりません").Tap("okButton").Wait("splash");
  Old.ToHome();
  Old.Leave();
  Old.ToTitle().Tap("menuButton").Wait("earlierButton").Tap("dataTransferButton");
  id = PrepareId(New.By);
  TypeAtTitle(Old.By, id, Password);
  Old.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
  Old.By.Tap("MessagePopup.closeButton");
  Old.ToTitle().Tap("menuButton").Wait("dataTransferButton");
  EXPECT_FALSE(Old.By.Sees("earlierButton"));
}

// Cancelling at any point changes nothing on both devices.
TEST_F(AccountMove, ACancelledMoveChangesNothing) {
  const std::string id = PrepareId();
  OpenAtTitle();
  for (const char* lost : {"accountTransfer/phoneToPhone/execute", "accountTransfer/phoneToPhone/finalize"}) {
    Old.Server->Mishaps[lost] = {.Code = 12000, .Times = 1};
    if (!New.By.Sees("DataTransferSelectPopup")) OpenAtTitle();
    TypeAtTitle(id, Password);
    New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ失敗");
    New.By.Tap("MessagePopup.closeButton");
    EXPECT_EQ(Known(New), "") << lost;
  }
  // The answer is lost after the server has released the account. Id and password still work.
  OpenAtTitle();
  TypeAtTitle(id, Password);
  New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
}

// The old device would lose the account, and the new one could not store it.
TEST_F(AccountMove, AFullDiskKeepsTheAccountWhereItIs) {
  const std::string id = PrepareId();
  OpenAtTitle();
  const std::string before = ToMessagePack(Old.Account());
  {
    const FullDisk full;
    TypeAtTitle(id, Password);
    New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("空き容量不足").Tap("okButton");
    New.By.Tap("ConfirmPopup.closeButton");
  }
  EXPECT_EQ(Old.Account().RequestToken, FromMessagePack<Account>(before)->RequestToken);
  EXPECT_EQ(Known(New), "");
  Old.Leave();
  Old.ToHome();
  TypeAtTitle(id, Password);
  New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("引き継ぎ成功");
}

TEST_F(AccountMove, APassportBringsTheAccountBack) {
  Old.By.Tap("subMenuButton").Tap("dataTransferButton").Tap("passportButton");
  Old.By.Tap("ConfirmPopup.okButton").Type("nameField", "ホシ").Type("passwordField", Password);
  Old.By.Tap("newButton").Wait("連携完了").Tap("MessagePopup.closeButton");
  EXPECT_FALSE(Old.By.Sees("DataTransferSelectPopup")) << "all that led there is closed";
  if (!Old.By.Sees("dataTransferButton")) Old.By.Tap("subMenuButton");
  Old.By.Tap("dataTransferButton").Wait("linked");

  New.ToTitle().Tap("startButton").Tap("continueButton").Tap("passportButton");
  New.By.Tap("ConfirmPopup.okButton").Type("nameField", "ホシ").Type("passwordField", "wrong12345");
  New.By.Tap("PassportPopup.okButton").Wait("通行証エラー").Tap("MessagePopup.closeButton");
  New.By.Tap("PassportPopup.batuButton").Tap("passportButton").Tap("ConfirmPopup.okButton");
  New.By.Type("nameField", "ホシ").Type("passwordField", Password).Tap("PassportPopup.okButton");
  EXPECT_EQ(New.By.Read("DataTransferPreviewConfirmPopup.displayId"), OldId);
  New.By.Tap("DataTransferPreviewConfirmPopup.okButton").Wait("復元成功");
  New.By.Tap("MessagePopup.closeButton");
  New.ToTitle().Tap("startButton").Wait("userName");
}

// An account cannot be taken without its keys.
TEST_F(AccountMove, TheServerLetsNobodyElseIn) {
  const App::Scope scope(New.Game);
  auto& transfers = App::Get<AccountTransferManager>();
  const std::string id = PrepareId(), user = Old.Account().UserId;
  const std::string before = ToMessagePack(Old.Account());
  ServiceIntegrateRestoreResponseModel guessed;
  guessed.UserId = user, guessed.AccessToken = "guessed", guessed.AccessSecret = "guessed";
  transfers.Run(transfers.Restore(guessed));
  New.By.Wait("ログイン失敗").Tap("MessagePopup.closeButton");
  transfers.Run(transfers.RestorePreview("ホシ|99999999999|00"));
  New.By.Settle();
  EXPECT_EQ(ToMessagePack(Old.Account()), before);
  for (int i = 0; i < 20; ++i) {
    transfers.Run(transfers.TransferPreview(id, "wrong12345"));
    New.By.Settle();
  }
  Old.Asked.clear();
  transfers.Run(transfers.TakeOver(id, Password));
  New.By.Settle();
  EXPECT_EQ(std::ranges::count(Old.Asked, "accountTransfer/phoneToPhone/finalize"), 0)
      << "after so many wrong passwords the right one does not help";
}

TEST(Inquiry, FindsWhatIsWrong) {
  const std::pair<const char*, bool> addresses[] = {
      {"a@b.jp", true}, {"灯り@灯籠町.jp", true}, {"", false},         {"  ", false},       {"a@b", false},
      {"@b.jp", false}, {"a@b..jp", false},       {"a b@c.jp", false}, {"a@b@c.jp", false}, {"a@b.", false}};
  for (const auto& [address, isFine] : addresses) EXPECT_EQ(!ValidateMailAddress(address), isFine) << address;
  EXPECT_TRUE(ValidateTwoEmailAddresses("a@b.jp", "A@b.jp"));
  EXPECT_FALSE(ValidateDetailText(std::string(800, 'x')));
  EXPECT_TRUE(ValidateDetailText(std::string(801, 'x')));
  EXPECT_TRUE(ValidateDetailText(" 　\n"));
}

TEST(Inquiry, ADayIsChosenKeptOrTakenBack) {
  Client there;
  there.ToHome().Tap("subMenuButton").Tap("supportButton").Tap("不具合報告");
  there.By.Tap("timeButton").Tap("setButton").WaitGone("PickerPopup");
  const std::string chosen = there.By.Read("timeButton");
  EXPECT_TRUE(chosen.ends_with("00:00")) << chosen;
  there.By.Tap("timeButton").Back().WaitGone("PickerPopup");
  EXPECT_EQ(there.By.Read("timeButton"), chosen);
  there.By.Tap("timeButton").Tap("PickerPopup.closeButton").WaitGone("PickerPopup");
  EXPECT_EQ(there.By.Read("timeButton"), "未選択");
}

TEST(Inquiry, TheBackKeyClosesAnOpenListAndNotTheLetter) {
  Client there;
  there.ToHome().Tap("subMenuButton").Tap("supportButton").Tap("不具合報告");
  there.By.Type("detailInput", "鈴").Tap("categoryDropDown").Wait("DropdownList").Back().WaitGone("DropdownList");
  EXPECT_EQ(there.By.Read("detailInput"), "鈴");
}

TEST(Inquiry, ALongListOpensAtWhatWasChosen) {
  Client there;
  there.ToHome().Tap("subMenuButton").Tap("supportButton").Tap("不具合報告");
  there.By.Tap("categoryDropDown").Drag("options", {0, -900}).Sleep(2).Tap("その他");
  EXPECT_EQ(there.By.Tap("categoryDropDown").Read("options.その他"), "その他");
  const Rect list = there.By.Find("DropdownList.panel")->BoxOnScreen();
  EXPECT_GE(list.Y, 0);
  EXPECT_LE(list.Bottom(), there.Game.Root().Box().H);
  const App::Scope scope(there.Game);
  App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
  there.By.Wait("MessagePopup");
  EXPECT_FALSE(there.By.Sees("DropdownList")) << "it lies over another window";
}

TEST(Inquiry, ALetterReachesTheServer) {
  Client there;
  there.ToHome().Tap("subMenuButton").Tap("supportButton").Tap("ご意見・ご要望");
  there.By.Tap("nextButton").Wait("入力エラー").Tap("MessagePopup.closeButton");
  there.By.Type("mailInput", "a@b.jp").Type("confirmMailInput", "a@b.jp").Type("detailInput", "鈴を増やしてください。");
  there.By.Back().Tap("ご意見・ご要望").Tap("nextButton");  // going back keeps the text
  there.Server->Maintenance = MaintenanceModel();           // so does a maintenance
  there.By.Tap("InquiryConfirmPopup.nextButton").Wait("MaintenancePopup");
  there.Server->Maintenance.reset();
  there.By.Tap("reloadButton").Wait("InquiryThankYouPopup");
  EXPECT_FALSE(there.By.Sees("InquiryPopup"));
  const auto letters = there.Server->World.All(Letters);
  ASSERT_EQ(letters.size(), 1u);
  EXPECT_TRUE(letters[0]->Subject.starts_with("ご意見・ご要望【H")) << letters[0]->Subject;
  EXPECT_TRUE(letters[0]->Text.contains("3. 再現確認日時\n-\n")) << letters[0]->Text;
}

}  // namespace

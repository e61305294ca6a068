// The exchange shops and the collection over a bad connection: nothing is paid or given twice, and the player always
// finds a way on.
#include <gtest/gtest.h>

#include "game/collection/show/exchange_shop_popup.h"
#include "game/collection/show/library_popup.h"
#include "server/gifts.h"
#include "tests/flow/client.h"

namespace {

struct Errand {
  const char* Call;
  Task<> (*Begin)();
  std::vector<const char*> Taps;  // taps whichever of these is visible, until End appears
  const char* End;
  std::int64_t (*Has)(const Account& player);
  std::int64_t Before, After;
};
void PrintTo(const Errand& one, std::ostream* out) { *out << one.Call; }

template <int Item>
std::int64_t Count(const Account& player) {
  return Owned(player, {ContentType::Item, Item, 0});
}
std::int64_t Title(const Account& player) { return player.Info.AchievementId(); }
Task<> OpenNightStall() { return OpenExchangeShop(10); }
Task<> OpenLid() { return OpenExchangeShop(3000001); }
Task<> OpenCards() { return OpenLibrary(); }
Task<> OpenTitles() { return OpenLibrary(LibraryEnums::Type::Achievement); }

class BadLine : public testing::TestWithParam<Errand> {};

TEST_P(BadLine, NothingIsPaidOrGivenTwice) {
  const Errand& errand = GetParam();
  for (const char* what : {"lost,times=1", "body=<html>Sign in</html>,times=1", "code=10012,body=\x80,times=1"}) {
    Client there;
    there.ToHome();
    const App::Scope scope(there.Game);
    there.Account().Info.level = 10;
    there.Server->Mishaps[errand.Call] = Mishap::From(what);
    EXPECT_EQ(errand.Has(there.Account()), errand.Before);
    for (int i = 0; i < 40 && !there.By.Sees(errand.End); ++i) {
      if (there.By.Sees("TopView")) {  // some errors lead to the title
        there.By.Tap("startButton");
        there.Arrive();
      }
      std::vector<const char*> taps = {"ConnectionErrorPopup.retryButton", "MessagePopup.closeButton"};
      taps.insert(taps.end(), errand.Taps.begin(), errand.Taps.end());
      const auto next = std::ranges::find_if(taps, [&](const char* button) { return there.By.Sees(button); });
      auto& popups = App::Get<PopupManager>();
      if (next != taps.end())
        there.By.Tap(*next);
      else if (!popups.IsPopupOpened())
        popups.Run(errand.Begin());
      there.By.Settle();
    }
    EXPECT_TRUE(there.By.Sees(errand.End)) << what;
    EXPECT_EQ(errand.Has(there.Account()), errand.After) << what;
  }
}

INSTANTIATE_TEST_SUITE_P(
    All, BadLine,
    testing::Values(Errand{"exchange/exchange",
                           OpenNightStall,
                           {"ExchangeShopConfirmPopup.ok",
                            "ExchangeShopPopup.exchangeShopElementView[0].items[1].exchangeButton"},
                           "ContentContextsPopup",
                           Count<2001>,
                           5000,
                           2000},
                    Errand{"exchange/addCardFrame",
                           OpenLid,
                           {"CardFrameAddPopup.decisionButton",
                            "ExchangeShopPopup.exchangeShopElementView[0].items[0].exchangeButton"},
                           "交換完了",
                           Count<8001>,
                           50,
                           30},
                    Errand{"library/read", OpenCards, {}, "libCharacter.list", Title, 1, 1},
                    Errand{"library/updateAchievement",
                           OpenTitles,
                           {"ConfirmPopup.okButton", "changeButton", "町の顔なじみ"},
                           "称号変更完了",
                           Title,
                           1,
                           2}));

}  // namespace

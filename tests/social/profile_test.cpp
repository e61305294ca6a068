// The player's profile.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "game/pvp/pvp_manager.h"
#include "server/leagues.h"
#include "tests/flow/client.h"

TEST(Profile, ARefusedGreetingComesBackIntoTheWindow) {
  Client there;
  Player& by = there.ToHome().Tap("profileButton").Wait("ProfileView");
  const std::string before = by.Read("greetingLabel");
  by.Tap("greetingEditButton").Type("field", "公式").Tap("TextInputPopup.okButton");
  EXPECT_EQ(by.Read("message"), "NGワードが含まれております");
  EXPECT_EQ(by.Read("greetingLabel"), before);
  by.Tap("MessagePopup.closeButton");
  EXPECT_EQ(by.Read("field"), before + "公式");
  by.Tap("TextInputPopup.closeButton").Tap("greetingEditButton");
  by.Type("field", "<b>&amp;").Tap("TextInputPopup.okButton").WaitGone("TextInputPopup");
  EXPECT_EQ(by.Read("greetingLabel"), before + "<b>&amp;");
  EXPECT_EQ(there.Account().Info.Message(), before + "<b>&amp;");
}

TEST(Profile, AnotherFavouriteIsChosenFromTheList) {
  Client there;
  Player& by = there.ToHome().Tap("profileButton").Wait("ProfileView");
  by.Tap("changeFavoriteButton").Wait("CharacterListView").Tap("characterItemListView.favorite");
  by.Wait("同カード選択").Tap("MessagePopup.closeButton").Tap("characterItemListView[3]");
  by.Tap("FavoriteCharacterPopup.okButton").Wait("ProfileView");
  EXPECT_NE(there.Account().Info.FavoriteCharacterCd(), "c1");
  by.Tap("nameEditButton").Type("field", "ミナト").Tap("TextInputPopup.okButton");
  EXPECT_EQ(by.Read("nameLabel"), "ホシミナト");
}

TEST(Profile, APlaceInALeagueIsThatAfterTheLastMatch) {
  using enum MiscEnums::LeagueType;
  Client there;
  there.Server->SetDate("20260401190000");
  Player& by = there.ToHome();
  const std::string me = there.Account().UserId;
  const App::Scope scope(there.Game);
  const auto place = [&] {
    const App::Scope rules(there.Server->Rules());
    return Format("{0}位", PlaceIn(StandingsOf(there.Server->World, ALeague), me));
  };
  const auto win = [&] {
    LeagueBookOf(there.Server->World, me).Match = {.RoomId = "room", .League = ALeague, .Since = "20260401190000"};
    auto& leagues = App::Get<PvpManager>();
    leagues.Run(leagues.GetResult({.UserCd = me, .LeagueType = ALeague, .RoomId = "room"}, {me, me, ""}));
    by.Settle();
  };
  win();
  const std::string before = place();
  EXPECT_EQ(by.Tap("profileButton").Wait("ProfileView").Read("leagueA.ranking"), before);
  by.Back().Wait("profileButton");
  while (place() == before) win();
  EXPECT_EQ(by.Tap("profileButton").Wait("ProfileView").Read("leagueA.ranking"), place());
}

// The player's own pass.
#include <gtest/gtest.h>

#include "tests/flow/client.h"

TEST(Profile, ARefusedGreetingComesBackIntoTheWindow) {
  Client there;
  Player& by = there.ToHome().Tap("profileButton").Wait("ProfileView").Sleep(1);
  const std::string before = by.Read("greetingLabel");
  by.Tap("greetingEditButton").Sleep(0.5f).Type("field", "公式").Tap("TextInputPopup.okButton").Sleep(1);
  EXPECT_EQ(by.Read("message"), "NGワードが含まれております");
  EXPECT_EQ(by.Read("greetingLabel"), before);
  by.Tap("MessagePopup.closeButton").Sleep(1);
  EXPECT_EQ(by.Read("field"), before + "公式");
  by.Tap("TextInputPopup.closeButton").Sleep(0.5f).Tap("greetingEditButton").Sleep(0.5f);
  by.Type("field", "<b>&amp;").Tap("TextInputPopup.okButton").WaitGone("TextInputPopup").Sleep(0.5f);
  EXPECT_EQ(by.Read("greetingLabel"), before + "<b>&amp;");
  EXPECT_EQ(there.Account().Info.Message(), before + "<b>&amp;");
}

TEST(Profile, AnotherFavouriteIsChosenFromTheList) {
  Client there;
  Player& by = there.ToHome().Tap("profileButton").Wait("ProfileView").Sleep(1);
  by.Tap("changeFavoriteButton").Wait("CharacterListView").Sleep(1).Tap("characterItemListView[3]").Sleep(0.5f);
  by.Tap("FavoriteCharacterPopup.okButton").Wait("ProfileView").Sleep(1);
  EXPECT_NE(there.Account().Info.FavoriteCharacterCd(), "c1");
  by.Tap("nameEditButton").Sleep(0.5f).Type("field", "ミナト").Tap("TextInputPopup.okButton").Sleep(1);
  EXPECT_EQ(by.Read("nameLabel"), "ホシミナト");
}

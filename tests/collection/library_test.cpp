// The collection: marks for new entries, bonuses and titles.
#include <gtest/gtest.h>

#include "engine/scene/layout.h"
#include "game/character/character_manager.h"
#include "game/core/collections.h"
#include "game/flow/script.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_manager.h"
#include "server/gifts.h"
#include "server/titles.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

using LibraryEnums::BonusType;
using LibraryEnums::Type;

TEST(CollectionTour, CanBePlayed) {
  Client there;
  PlayScript(there.Game, ContentFolder().parent_path() / "tests/tours/12-collection.txt", "");
  App::Scope scope(there.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
  EXPECT_EQ(Owned(there.Account(), {ContentType::Item, 5001, 0}), 6);
}

struct LibraryTest : testing::Test {
  LibraryTest() { There.ToHome(); }
  Account& Player() { return There.Account(); }
  bool IsUnread(Type type) { return HasUnread(Player().Library, type); }
  Client There;
  App::Scope Scope{There.Game};
  ::Player& By = There.By;
};

TEST_F(LibraryTest, MarksStayUntilTheirPartWasSeen) {
  EXPECT_TRUE(By.Sees("collectionButton.badge"));
  By.Tap("collectionButton").Wait("LibraryPopup");
  EXPECT_TRUE(By.Sees("libCharacter.list.newTransform"));
  EXPECT_FALSE(IsUnread(Type::Card));
  EXPECT_TRUE(IsUnread(Type::Achievement));
  By.Tap("称号");
  EXPECT_TRUE(By.Sees("libAchievement.list.newComponent"));
  By.Back().WaitGone("LibraryPopup");
  EXPECT_FALSE(By.Sees("collectionButton.badge"));
  By.Tap("collectionButton").Wait("LibraryPopup");
  EXPECT_FALSE(By.Sees("libCharacter.list.newTransform"));
  EXPECT_EQ(std::ranges::count(There.Asked, "library/read"), 2);
}

TEST_F(LibraryTest, ATitleIsWornOnceItIsEarned) {
  By.Tap("collectionButton").Wait("LibraryPopup").Tap("称号");
  EXPECT_EQ(By.Read("libAchievement.maskText"), "同称号");
  By.Tap("libAchievement.list[1]");
  EXPECT_EQ(By.Read("libAchievement.maskText"), "未取得");
  EXPECT_FALSE(By.Sees("changeButton"));
  By.Back().WaitGone("LibraryPopup");
  Player().Info.level = 10;
  By.Tap("collectionButton").Wait("LibraryPopup").Tap("称号").Tap("町の顔なじみ");
  By.Tap("changeButton").Wait("称号変更確認").Tap("ConfirmPopup.okButton").Wait("称号変更完了");
  EXPECT_EQ(Player().Info.AchievementId(), 2);
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->AchievementId(), 2);
  // A title that the player has not earned is refused.
  auto& manager = App::Get<LibraryCollectionManager>();
  manager.Run(manager.UpdateAchievementId(7));
  By.Settle();
  EXPECT_EQ(Player().Info.AchievementId(), 2);
}

TEST_F(LibraryTest, FullSetsRaiseWhatAPlayerGets) {
  ASSERT_TRUE(Update({{"m_library", R"([{"library_type": 1, "library_bonus_type": 1, "comp_count": 10, "value": 5},
                                        {"library_type": 4, "library_bonus_type": 4, "comp_count": 3, "value": 5}])"}}));
  UserLibraryModel library;
  EXPECT_EQ(DefineLibraryBonusValueBy(library, BonusType::CoinGainRateUp), 0);
  library.LibraryBonuses = {{.LibraryType = Type::Card, .BonusCount = 3},
                            {.LibraryType = Type::TagSkill, .BonusCount = 3}};
  EXPECT_EQ(DefineLibraryBonusValueBy(library, BonusType::CoinGainRateUp), 150);
  EXPECT_FLOAT_EQ(BonusRate(library, BonusType::CoinGainRateUp), 1.015f);
  EXPECT_EQ(DefineLibraryBonusValueBy(library, BonusType::PlayerExpGainRateUp), 0);
  EXPECT_EQ(CreditDecreaseRate(library), 5) << "by sets, not by steps";

  // The server adds cards to the collection when they are received.
  Account newcomer;
  for (int card = 1; card <= 29; ++card) Discover(newcomer, card);
  EXPECT_FALSE(Discover(newcomer, 1));
  const auto* bonus = FindBy(newcomer.Library.LibraryBonuses, &UserLibraryBonus::LibraryType, Type::Card);
  ASSERT_TRUE(bonus);
  EXPECT_EQ(bonus->BonusCount, 2);
  EXPECT_TRUE(HasUnread(newcomer.Library, Type::Bonus));
}

TEST_F(LibraryTest, ABattleAddsScenesAndTagSkills) {
  auto& manager = App::Get<LibraryCollectionManager>();
  const int hp = manager.SecretCardBonus()->Hp;
  manager.OnBattleEnd({3, 0, 3}, 1, 1001);
  EXPECT_EQ(manager.Library.LibraryTagSkills.size(), 2u);
  ASSERT_EQ(manager.Library.LibrarySecretCards.size(), 1u);
  EXPECT_TRUE(manager.Library.LibrarySecretCards.front().IsNew);
  EXPECT_EQ(manager.SecretCardBonus()->Hp, hp + 50);
  manager.OnBattleEnd({}, 2, -1);
  EXPECT_EQ(manager.Library.LibrarySecretCards.size(), 1u);
}

TEST_F(LibraryTest, TitlesAreEarnedByDeeds) {
  auto& world = There.Server->World;
  const auto has = [&](int title) {
    return FindBy(Player().Library.LibraryAchievements, &UserLibraryAchievement::AchievementId, title) != nullptr;
  };
  NoteBattle(world, Player(), true);
  AwardTitles(world, Player());
  EXPECT_FALSE(has(12));
  NoteBattle(world, Player(), false);
  NoteBattle(world, Player(), true);
  EXPECT_TRUE(AwardTitles(world, Player()));
  EXPECT_TRUE(has(12)) << "won after a loss";
  EXPECT_FALSE(AwardTitles(world, Player()));
}

TEST_F(LibraryTest, ANewTitleIsToldAtHome) {
  By.Tap("friendButton").Wait("FriendView");
  const auto card = Player().Characters.front();
  for (int panel = 1; panel <= 9; ++panel) card->LimitBreakPanels.push_back({1, panel, 99, 99});
  auto& cards = App::Get<CharacterManager>();
  cards.Run(cards.LimitBreakPanelCompleted(card->ObjectCd, 1));
  By.Settle().Back().Wait("NotifyTween");
  EXPECT_EQ(By.Read("NotifyTween.text"), "称号「九つめの灯り」で呼ばれるようになりました");
}

}  // namespace

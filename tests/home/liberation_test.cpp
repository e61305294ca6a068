// Notices about what a won quest has opened. Each appears once, one after another.
#include <gtest/gtest.h>

#include "game/home/liberation_controller.h"
#include "game/master/quest_rows.h"
#include "game/quest/quest_manager.h"
#include "tests/flow/client.h"

TEST(Liberation, IsToldOnceWhenAStoryIsWon) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  auto& liberation = App::Get<LiberationController>();
  std::vector<std::shared_ptr<UserQuestEpisode>> won;
  const auto heard = [&] {
    std::vector<std::string> notices;
    liberation.Run(liberation.TellAfterQuest(won.back()->QuestEpId, 0));
    for (float past = 0; past < 10; past += 0.5f) {
      client.By.Sleep(0.5f);
      if (!client.By.Sees("NotifyTween")) continue;
      const std::string text = client.By.Read("NotifyTween.text");
      if (notices.empty() || notices.back() != text) notices.push_back(text);
    }
    return notices;
  };
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (episode.QuestStoryId != 101) continue;
    if (!won.empty()) EXPECT_TRUE(heard().empty()) << "the story goes on";
    won.push_back(
        std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode.QuestEpId, .ClearCount = 1}));
    App::Get<QuestManager>().QuestEpisodes = won;
  }
  UpdateUserData({.Info = UserInfoModel{.level = 3}});  // the next story needs this level
  const auto notices = heard();
  ASSERT_EQ(notices.size(), 2u);
  EXPECT_TRUE(notices[0].starts_with("修行エリア「")) << notices[0];
  EXPECT_EQ(notices[1], "メインストーリー2話が解放されました。");
  EXPECT_TRUE(heard().empty()) << "once";
  UpdateUserData({.Info = UserInfoModel{.level = 10}});
  EXPECT_EQ(heard(), std::vector<std::string>{"ショップに商品が追加されました。"});
  for (const QuestEpModel* episode : EpisodesOf(102))
    won.push_back(
        std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
  App::Get<QuestManager>().QuestEpisodes = won;
  const auto more = heard();
  ASSERT_FALSE(more.empty());
  EXPECT_EQ(more.back(), "腕だめしが追加されました。");

  // Events can be won in any order. Free quests were already open.
  const std::pair<int, std::vector<std::string>> others[] = {
      {401, {"導火線の行列が解放されました。"}}, {301, {"酔わない錨が解放されました。"}}, {271, {}}};
  for (const auto& [story, news] : others) {
    for (const QuestEpModel* episode : EpisodesOf(story))
      won.push_back(
          std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
    App::Get<QuestManager>().QuestEpisodes = won;
    EXPECT_EQ(heard(), news) << story;
  }
}

TEST(Liberation, IsAnnouncedAtHomeWhenAllWindowsAreClosed) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  std::vector<std::shared_ptr<UserQuestEpisode>> won;
  for (const QuestEpModel* episode : EpisodesOf(101))
    won.push_back(
        std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
  App::Get<QuestManager>().QuestEpisodes = won;
  UpdateUserData({.Info = UserInfoModel{.level = 5}});
  client.By.Tap("questButton").Tap("storyQuestButton").Wait("QuestStoryView").Back();
  client.By.Wait("GlobalQuestSelectPopup").Sleep(3);  // the menu through which the player had left
  EXPECT_FALSE(client.By.Sees("機能解放"));
  client.By.Back().Wait("機能解放").Back().WaitGone("機能解放");
  client.By.Tap("profileButton").Wait("ProfileView").Back().Wait("userName").Sleep(5);
  EXPECT_FALSE(client.By.Sees("機能解放")) << "once";
}

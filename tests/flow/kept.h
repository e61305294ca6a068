// Compares what a client shows with what the server has stored.
#pragma once
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "game/character/training_manager.h"
#include "game/collection/exchange_manager.h"
#include "game/guild/guild_manager.h"
#include "game/player/customize_manager.h"
#include "game/player/library_collection_manager.h"
#include "game/player/notice_manager.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/rewards/mission_manager.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/guilds.h"
#include "server/library.h"
#include "tests/flow/client.h"

// One line for each entry, sorted by key.
template <class Entries, class Key>
std::string List(const Entries& entries, Key key) {
  std::map<std::decay_t<std::invoke_result_t<Key, decltype(*entries[0])>>, std::string> lines;
  for (const auto& entry : entries) lines[std::invoke(key, *entry)] = Dump(*entry) + "\n";
  std::string all;
  for (const auto& [id, line] : lines) all += line;
  return all;
}

// Checks that nothing was paid, received or lost on one side only.
inline void ExpectWhatTheServerKeeps(Client& client, int number) {
  const App::Scope scope(client.Game);
  const Account& account = client.Account(number);
  const UserModel& user = App::Get<UserManager>().GetUser();
  UserInfoModel info = *user.Info, kept = account.Info;
  const auto creditsOf = [&](const UserInfoModel& told) {  // both sides compute the recovered credits themselves
    Account player = account;
    player.Info = told;
    return CreditsNow(player);
  };
  info.UserCreditSet = creditsOf(info), kept.UserCreditSet = creditsOf(kept);
  EXPECT_EQ(Dump(info), Dump(kept));
  EXPECT_EQ(List(*user.Characters, &UserCharacterModel::ObjectCd),
            List(account.Characters, &UserCharacterModel::ObjectCd));
  EXPECT_EQ(List(*user.Items, &UserItemModel::ItemId), List(account.Items, &UserItemModel::ItemId));
  EXPECT_EQ(List(*App::Get<QuestManager>().QuestEpisodes, &UserQuestEpisode::QuestEpId),
            List(account.Quests, &UserQuestEpisode::QuestEpId));
  EXPECT_EQ(Dump(App::Get<TrainingManager>().Models()), Dump(account.Trainings));
  EXPECT_EQ(App::Get<NoticeManager>().Presents.Get(),
            std::ranges::count_if(account.Presents, [](const auto& present) { return IsWaiting(*present); }));
  auto teams = user.Decks;
  std::erase_if(teams, [](const auto& team) { return team->ObjectCd.empty(); });  // never saved
  EXPECT_EQ(List(teams, &UserDeckModel::DeckId), List(account.Decks, &UserDeckModel::DeckId));

  const UserLibraryModel library = LibraryOf(account);
  const UserLibraryModel& shown = App::Get<LibraryCollectionManager>().Library;
  EXPECT_EQ(Dump(shown.LibraryCharacters), Dump(library.LibraryCharacters));
  EXPECT_EQ(Dump(shown.LibrarySecretCards), Dump(library.LibrarySecretCards));
  EXPECT_EQ(Dump(shown.LibraryTagSkills), Dump(library.LibraryTagSkills));
  EXPECT_EQ(Dump(shown.LibraryAchievements), Dump(library.LibraryAchievements));
  EXPECT_EQ(Dump(shown.LibraryBonuses), Dump(library.LibraryBonuses));
  const auto idsOf = [](const auto& items) {  // whether the server knows that an item was seen does not matter
    std::set<int> ids;
    for (const auto& item : items) ids.insert(item->CustomizeItemId);
    return ids;
  };
  EXPECT_EQ(idsOf(*App::Get<CustomizeManager>().CustomizeItems), idsOf(account.CustomizeItems));
  auto stamps = *App::Get<LoginBonusManager>().UserLoginBonuses, given = account.LoginBonuses;
  for (auto* all : {&stamps, &given}) {  // a beginner's complete sheet is not shown any more
    std::erase_if(*all, [](const auto& one) {
      return LoginBonusMap.OrFirst(one->LoginBonusId).LoginBonusType == LoginBonusModel::BonusTypes::Beginner;
    });
  }
  EXPECT_EQ(List(stamps, &UserLoginBonusModel::LoginBonusId), List(given, &UserLoginBonusModel::LoginBonusId));
  EXPECT_EQ(Dump(App::Get<UserManager>().Config()), Dump(account.Config));
  // What the server would send now.
  const auto told = [&]<class T>(const char* call, T) {
    const App::Scope rules(client.Server->Rules());
    client.Server->World.Store();
    const std::map<std::string, std::string> form;
    CallContext context{*client.Server, client.Account(number), form};
    const auto answer = FromMessagePack<T>(PlayerEndpoints().at(call)(context));
    client.Server->World.Forget();
    return answer.value_or(T());
  };
  const auto taken = [](const std::vector<UserExchangeModel>& shops) {
    std::map<int, int> counts;
    for (const UserExchangeModel& shop : shops) {
      for (const auto& product : shop.Products) counts[product.ProductId] = GetExchangedCount(product);
    }
    return counts;
  };
  EXPECT_EQ(taken(App::Get<ExchangeManager>().GetUserExchangeModels()),
            taken(*told("exchange/getUserData", UserResponse()).Exchanges));
  const auto notices = *told("mission/getUserData", UserMissionModel()).UserNotice;
  int missions = 0;
  for (const auto& group : *notices.MissionNotices) missions += int(group.MissionIds.size());
  EXPECT_EQ(App::Get<NoticeManager>().Missions.Get(), missions);
  const auto guild = GuildOf(client.Server->World, account);
  EXPECT_EQ(App::Get<GuildManager>().MyGuildName(), guild ? guild->Facts.Name : "");
  if (guild) EXPECT_EQ(Dump(App::Get<GuildManager>().Members()), Dump(guild->Members));
}

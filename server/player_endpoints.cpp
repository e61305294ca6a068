// The login with all data of the player, the start of a new account, and the banners of the home screen.
#include <map>

#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/enums/tutorial_enums.h"
#include "game/master/player_rows.h"
#include "game/player/banner_manager.h"
#include "game/quest/quest_rules.h"
#include "server/calendar.h"
#include "server/circles.h"
#include "server/content.h"
#include "server/credits.h"
#include "server/endpoints.h"
#include "server/gacha.h"
#include "server/game_server.h"
#include "server/gifts.h"
#include "server/guild_counter.h"
#include "server/quests.h"

namespace {

template <class T>
Diff<T> Whole(const std::vector<std::shared_ptr<T>>& list) {
  return {.Updated = list};
}

// Sets up a new account from the file newcomer.json.
void Welcome(CallContext& context) {
  Account& player = context.Player;
  const auto newcomer = ReadContent<Account>("newcomer.json", &Account::Characters);
  player.Info = newcomer.Info;
  player.Config = newcomer.Config;
  player.Characters = newcomer.Characters;
  player.Items = newcomer.Items;
  player.Decks = newcomer.Decks;
  player.CustomizeItems = newcomer.CustomizeItems;
  player.Library = newcomer.Library;
  for (const auto& card : player.Characters) Discover(player, card->CharacterCardId);
  player.Info.userId = player.UserId;
  player.Info.displayId = "H" + player.UserId;
  player.Info.level = context.Server.Level;
  if (const auto* rank = FindBy(UserRankMasters, &UserRankModel::UserRank, context.Server.Level))
    player.Info.exp = rank->TotalRankExp;
  player.Info.TutorialStep = context.Server.TutorialStep;
  if (player.Info.TutorialStep == TutorialConst::FinishStep) player.Info.FunctionTutorialStep = TutorialConst::AllFlags;
  for (const QuestEpModel* episode : EpisodesOf(context.Server.WonStory)) {
    player.Quests.push_back(std::make_shared<UserQuestEpisode>(
        UserQuestEpisode{.QuestEpId = episode->QuestEpId, .PlayCount = 1, .ClearCount = 1}));
  }
  NoteTutorialEnd(player);
  for (const auto& gift : newcomer.Presents) SendPresent(player, ContentOf(*gift), gift->Message);
}

// Gives a new player's first cards ids of their own, since they all come from the same file. Otherwise a borrowed card
// could have the id of an own one. The first player of a world keeps the ids from the file.
void TellCardsApart(World& world, Account& player) {
  constexpr std::size_t lengthOfTheFirst = 4;
  std::map<std::string, std::string> codes;
  for (const auto& card : player.Characters) {
    if (card->ObjectCd.size() <= lengthOfTheFirst) codes[card->ObjectCd] = "c" + RandomUuid();
  }
  if (codes.empty() || world.Keys(Accounts, "1", player.UserId, 1).empty()) return;
  const auto rename = [&](std::string& code) {
    if (const auto found = codes.find(code); found != codes.end()) code = found->second;
  };
  for (const auto& card : player.Characters) rename(card->ObjectCd);
  for (const auto& deck : player.Decks) {
    for (UserDeckSlotModel& slot : deck->Slots) {
      rename(slot.CharacterCd);
      std::ranges::for_each(slot.linkCharacterCds, rename);
    }
  }
  if (player.Info.favoriteCharacterCd) rename(*player.Info.favoriteCharacterCd);
  for (UserTrainingModel& training : player.Trainings) rename(training.CharacterCd);
  std::ranges::for_each(player.Fighters, rename);
  if (const auto guild = GuildOf(world, player)) {
    for (Relief& relief : guild->Reliefs)
      if (relief.UserCd == player.UserId) rename(relief.CharacterCd);
  }
}

UserResponse Login(CallContext& context) {
  if (!context.Player.Info.userId) Welcome(context);
  TellCardsApart(context.World, context.Player);
  if (GuildIdOf(context.Player) != 0 && !GuildOf(context.World, context.Player)) context.Player.Info.GuildId = 0;
  BeginDay(context.Player);
  OpenEpisodes(context.Player);
  context.Player.LastLogin = ServerDate();
  Mingle(context);
  context.Player.Info.UserCreditSet = CreditsNow(context.Player);
  const Account& player = context.Player;
  UserResponse answer;
  answer.Info = player.Info;
  answer.Config = player.Config;
  answer.Characters = Whole(player.Characters);
  answer.Items = Whole(player.Items);
  answer.Quests = Whole(player.Quests);
  answer.Decks = player.Decks;
  answer.CustomizeItems = Whole(player.CustomizeItems);
  answer.LoginBonuses = Whole(player.LoginBonuses);
  answer.UserNotice.emplace();
  answer.UserNotice->NewsIds = UnreadNews(context);
  answer.UserNotice->GachaIds = NewGachas(context);
  answer.UserNotice->ShopIds = NewProducts(context);
  answer.UserNotice->FriendCds = FriendNotices(context.World, player.UserId);
  return answer;
}

// Returns a single member of it.
template <auto Member>
UserResponse Alone(CallContext& context) {
  UserResponse all = Login(context), one;
  one.*Member = std::move(all.*Member);
  return one;
}

// Subtracts what the player has already used. False when nothing is left.
bool IsFor(CallContext& context, BannerMixinModel& banner) {
  using enum TransitionEnums::TransitionTo;
  if (banner.Transition == Quest && banner.AllowableCount > 0)
    return (banner.AllowableCount -= Sum(context.Player.Quests, [](const auto& one) { return one->PlayCount; })) > 0;
  if (banner.Transition != Gacha || banner.TableAllowableSets.empty()) return true;
  for (TargetAllowableSet& ware : banner.TableAllowableSets) ware.AllowableCount = DrawsLeft(context, ware.TargetId);
  return std::ranges::any_of(banner.TableAllowableSets, [](const auto& ware) { return ware.AllowableCount != 0; });
}

// The banners from banners.json, without those for events that are not running.
BannerResultModel Banners(CallContext& context) {
  auto answer = ReadContent<BannerResultModel>("banners.json", &BannerResultModel::BannerModels);
  std::erase_if(answer.BannerModels, [&](BannerMixinModel& banner) {
    const bool isForEvent = banner.Transition == TransitionEnums::TransitionTo::EventQuest;
    return (isForEvent && !IsOnSchedule(QuestSeriesMap.OrFirst(banner.TransitionId))) || !IsFor(context, banner);
  });
  return answer;
}

}  // namespace

void AddPlayerEndpoints(Endpoints& endpoints) {
  endpoints["user/login"] = Answers<Login>();
  endpoints["character/getUserData"] = AtCounter<Alone<&UserResponse::Characters>, Comes::Elsewhere>();
  endpoints["item/getUserData"] = Answers<Alone<&UserResponse::Items>>();
  endpoints["deck/getUserData"] = Answers<Alone<&UserResponse::Decks>>();
  endpoints["customize/getUserData"] = Answers<Alone<&UserResponse::CustomizeItems>>();
  endpoints["banner/getUserData"] = Answers<Banners>();
}

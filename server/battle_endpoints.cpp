// Quest battles. Shared functions are declared in battles.h.
#include <map>

#include "engine/device/random.h"
#include "game/battle/data/battle_participant.h"
#include "game/battle/data/battle_result_model.h"
#include "game/core/collections.h"
#include "game/deck/formation_selection.h"
#include "game/enums/tutorial_enums.h"
#include "game/master/player_rows.h"
#include "game/master/reward_rows.h"
#include "game/master/skill_rows.h"
#include "game/player/library_rules.h"
#include "game/quest/quest_rules.h"
#include "game/rewards/campaigns.h"
#include "server/battles.h"
#include "server/circles.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/guild_points.h"
#include "server/library.h"
#include "server/quests.h"
#include "server/titles.h"

namespace {

constexpr std::size_t MostItems = 2;

using Card = std::shared_ptr<UserCharacterModel>;
using QuestEnums::BattleItemType;

// The card of another player that helps in this battle. Null when it may not.
Card HelperOf(CallContext& context, const Participant& helper) {
  if (helper.Reinforcement->PlayerCd == context.Player.UserId) return nullptr;
  const auto owner = context.World.Read(Accounts, helper.Reinforcement->PlayerCd);
  // Either it is still its owner's favourite, or it was offered to the player before the owner chose another one.
  const auto& offered = CircleOf(context.World, context.Player.UserId).Offered;
  const bool isLent = owner && (owner->Info.FavoriteCharacterCd() == helper.CharacterCd ||
                                std::ranges::count(offered, OfferOf(*owner, helper.CharacterCd)) > 0);
  return isLent ? FindBy(owner->Characters, &UserCharacterModel::ObjectCd, helper.CharacterCd) : nullptr;
}

struct Team {
  std::vector<std::string> Own;  // ids of the player's own cards
  std::string Lender;
  int LentCard = 0;
};

// Collects the fighters. Returns Success, or why they may not fight. The rules are those of the client's formation
// screen. Episodes with only a story have no rules.
int Muster(CallContext& context, const QuestEpModel& episode, Team& members) {
  const auto participants = FromJson<std::vector<Participant>>(context.Text("participants"));
  if (!participants || participants->empty()) return Status::NotMatchCondition;
  FormationSelection team(episode.QuestEpId);
  std::vector<Card> cards;
  for (const Participant& one : *participants) {
    const bool isLent = one.Reinforcement.has_value();
    const Card card = isLent ? HelperOf(context, one) : context.Card(one.CharacterCd);
    if (!card || (isLent && cards.size() > members.Own.size()))
      return isLent ? Status::NotFoundFriendData : Status::NotFoundUserData;
    if (!IsStoryOnly(episode) && team.WhyNot(card.get(), isLent)) return Status::NotMatchCondition;
    team.Add(card.get());
    cards.push_back(card);
    if (isLent)
      members.Lender = one.Reinforcement->PlayerCd, members.LentCard = card->CharacterCardId;
    else
      members.Own.push_back(one.CharacterCd);
  }
  if (members.Own.empty()) return Status::NotFoundCharacter;
  return IsStoryOnly(episode) || team.IsReady() ? Status::Success : Status::NotMatchCondition;
}

// Some items only help in battles for a limit break of one difficulty.
bool Helps(const ItemModel& item, int difficulty) {
  const int type = int(item.BattleItemType), marks = int(BattleItemType::LimitBreakClearCountAddedAtDifficulty1);
  return type >= 1 && (type < marks || type - marks + 1 == difficulty);
}

// Uses up the chosen items. Nothing when one of them is missing or not allowed.
std::optional<std::vector<int>> TakeItems(CallContext& context, int difficulty, UserResponse& answer) {
  std::vector<int> taken;
  for (const std::string& code : Split(context.Text("itemSets"), ',')) {
    if (code.empty()) continue;
    const auto item = FindBy(context.Player.Items, &UserItemModel::ObjectCd, code);
    const ItemModel* row = item ? ItemMap.Find(item->ItemId) : nullptr;
    if (!row || !Helps(*row, difficulty) || taken.size() == MostItems || std::ranges::count(taken, item->ItemId) > 0 ||
        !Pay(context, {ContentType::Item, item->ItemId, 1}, answer))
      return std::nullopt;
    taken.push_back(item->ItemId);
  }
  return taken;
}

// The value with the bonus of the items that were used.
int Raised(int value, const Account& player, BattleItemType by) {
  for (const int id : player.BattleItems) {
    const ItemModel* item = ItemMap.Find(id);
    if (item && item->BattleItemType == by) value = int(std::int64_t(value) * item->Value / 1000);
  }
  return value;
}

void Rise(Account& player, const QuestEpModel& episode, BattleResultModel& answer) {
  UserInfoModel& info = player.Info;
  const int before = info.Level();
  const Campaigns campaigns = CampaignsWith(player.BattleCampaigns);
  const auto withCollection = [&](int value, LibraryEnums::BonusType bonus) {
    return Raise(value, BonusRate(player.Library, bonus));
  };
  const int exp = withCollection(Raise(Raised(episode.PlayerExp, player, BattleItemType::PlayerExpUpAtClear),
                                       RateOf(campaigns, CampaignEnums::Type::QuestPlayerExpUp)),
                                 LibraryEnums::BonusType::PlayerExpGainRateUp);
  const int gold = withCollection(Raise(episode.Gold, RateOf(campaigns, CampaignEnums::Type::QuestMarcaUp)),
                                  LibraryEnums::BonusType::CoinGainRateUp);
  info.exp = Plus(info.Exp(), exp);
  LimitCountModel& limits = OrNew(info.LimitCount);
  for (const UserRankModel& rank : UserRankMasters) {
    if (rank.TotalRankExp > info.Exp() || rank.UserRank <= info.Level()) continue;
    info.level = rank.UserRank;
    limits.Friend += rank.AddCapableFriendsCount;
  }
  info.gold = Plus(info.Gold(), gold);
  answer.AddGold = gold, answer.AddUserExp = exp, answer.AddUserLevel = info.Level() - before;
  // A new level restores all credits.
  if (answer.AddUserLevel > 0) GiveBackCredits(player, CreditsNow(player).Used);
}

// The player's cards and the borrowed one. Only the player's own cards get experience, but all count for tag skills.
std::vector<Card> PartyOf(CallContext& context) {
  std::vector<Card> party;
  for (const std::string& code : context.Player.Fighters) {
    if (const Card card = context.Card(code)) party.push_back(card);
  }
  if (context.Player.LentCard == 0) return party;
  party.push_back(std::make_shared<UserCharacterModel>());
  party.back()->CharacterCardId = context.Player.LentCard;
  return party;
}

// Adds the tag skills that enough of the fighters have.
void TakeTagSkills(CallContext& context, BattleResultModel& answer) {
  auto& known = context.Player.Library.LibraryTagSkills;
  std::map<int, int> carriers;
  for (const Card& card : PartyOf(context)) {
    for (const TagModel* tag : card->TagModels()) ++carriers[tag->TagId];
  }
  for (const auto& [id, count] : carriers) {
    if (count < TagMap.OrFirst(id).TriggerTargetNum || FindBy(known, &UserLibraryTagSkill::TagSkillId, id)) continue;
    known.push_back({.TagSkillId = id, .RegisterDate = ServerDate()});
    NoteNew(context.Player, LibraryEnums::Type::TagSkill, id);
    answer.AddedTagIds.push_back(id);
  }
}

void Train(CallContext& context, const QuestEpModel& episode, BattleResultModel& answer) {
  const int base = Raised(episode.CharacterExp, context.Player, BattleItemType::CharacterExpUpAtClear);
  const Campaigns campaigns = CampaignsWith(context.Player.BattleCampaigns);
  answer.Characters = Diff<UserCharacterModel>{.Updated = std::vector<Card>()};
  for (const std::string& code : context.Player.Fighters) {
    const auto card = context.Card(code);
    if (!card) continue;
    const int exp = Raise(base, CardExpRate(campaigns, card->CharacterCardMaster()));
    const int level = card->GetTrainingNextLevel(exp);
    card->Exp += exp;
    card->Level = level;
    answer.Characters->Updated->push_back(card);
  }
}

// A fighter's overdrive may gain a level.
void Inspire(const CallContext& context, const QuestEpModel& episode, BattleResultModel& answer) {
  const float rate = RateOf(CampaignsWith(context.Player.BattleCampaigns), CampaignEnums::Type::QuestInspireRateUp);
  for (const Card& card : *answer.Characters->Updated) {
    int& level = card->overdriveAttackLevel;
    if (level < 1 || level >= MaxSkillLevel ||
        RandomInt(1, 1000) > Raise(episode.OverDriveInspireLotteryScaleFactor, rate))
      continue;
    ++level;
    answer.InspiredCharacterCds.push_back(card->ObjectCd);
  }
}

// Rewards go into the present box when there is no room for a card.
bool GiveOrSend(CallContext& context, const ContentContextModel& reward, BattleResultModel& answer) {
  if (Give(context, reward, answer)) return true;
  if (IsCard(reward.ContentType)) SendPresent(context.Player, reward, "クエスト報酬");
  return IsCard(reward.ContentType);
}

bool HasBeenFought(const Account& player, const QuestEpModel& episode) {
  const auto waves = IsStoryOnly(episode) ? 0 : QuestBattleMap.Find(episode.QuestBattleId).size();
  return player.BattleSince.empty() || TookItsTime(player.BattleSince, waves);
}

// Called for every battle, also for one that was never finished.
void ThankLender(CallContext& context, const QuestEpModel* episode) {
  const std::string lender = std::exchange(context.Player.Lender, "");
  if (!lender.empty() && episode && HasBeenFought(context.Player, *episode)) Thank(context, lender);
}

}  // namespace

bool TookItsTime(const std::string& since, std::size_t fights) {
  constexpr int Shortest = 2;  // seconds; even the shortest fight takes longer with its opening and its end
  return App::Get<ServerTimer>().GetElapsedTime(since) >= int(fights) * Shortest;
}

UserResponse BeginBattle(CallContext& context, const QuestEpModel& episode, int difficulty) {
  Account& player = context.Player;
  Team members;
  if (const int fault = Muster(context, episode, members); fault != Status::Success) return context.Refuse(fault);
  UserResponse answer;
  const auto items = TakeItems(context, difficulty, answer);
  if (!items) return context.Refuse(Status::NotFoundUserData);
  if (!StartQuestWithCredits(player, episode.CreditCount)) return context.Refuse(Status::NotEnoughCredit);
  ThankLender(context, QuestEpisodeMap.Find(player.Episode));
  player.Episode = episode.QuestEpId;
  player.Fighters = std::move(members.Own);
  player.BattleItems = *items;
  player.IsForfeited = false;
  player.BattleSince = ServerDate();
  player.BattleCampaigns = IdsOf(CampaignsOf(SeriesOf(episode.QuestEpId)));
  player.Lender = std::move(members.Lender);
  player.LentCard = members.LentCard;
  player.Panel = {};
  return answer;
}

std::optional<EndedBattle> TakeBattle(CallContext& context) {
  Account& player = context.Player;
  const EndedBattle ended{.Episode = QuestEpisodeMap.Find(std::exchange(player.Episode, 0)),
                          .Panel = std::exchange(player.Panel, {}),
                          .IsWon = context.Int("status") == int(BattleResultStatus::Win)};
  if (!ended.Episode) return std::nullopt;
  if (ended.IsWon && (player.IsForfeited || !HasBeenFought(player, *ended.Episode))) return std::nullopt;
  ThankLender(context, ended.Episode);
  return ended;
}

void TellNews(CallContext& context, bool isWon, BattleResultModel& answer) {
  Account& player = context.Player;
  World& world = context.World;
  NoteBattle(world, player, isWon);
  if (AwardTitles(world, player) || answer.SecretCharacterCardId > 0 || !answer.AddedTagIds.empty())
    answer.Libraries = LibraryOf(player);
  OrNew(answer.Quests).Added = OpenEpisodes(player);
  answer.UserNotice = NoticesOf(player);
  answer.UserNotice->ShopIds = NewProducts(context);  // a new level may unlock products
  Mingle(context);
  answer.UserNotice->FriendCds = FriendNotices(world, player.UserId);
}

void Grow(CallContext& context, const QuestEpModel& episode, BattleResultModel& answer) {
  Rise(context.Player, episode, answer);
  Train(context, episode, answer);
  Inspire(context, episode, answer);
  TakeTagSkills(context, answer);
}

void DrawRewards(CallContext& context, const QuestEpModel& episode, bool isFirst, BattleResultModel& answer) {
  const QuestSeriesModel& series = SeriesOf(episode.QuestEpId);
  const bool isChallenge = series.QuestCategory == QuestEnums::Category::Event_Challenge;
  const Campaigns campaigns = CampaignsWith(context.Player.BattleCampaigns);
  CardRows fighters;
  for (const Card& card : PartyOf(context)) fighters.push_back(&card->CharacterCardMaster());
  for (const QuestClearRewardGroupModel& row : QuestClearRewardMap.Find(episode.QuestClearRewardGroupId)) {
    int chance = row.QuestClearRewardLotteryScaleFactor;
    if (IsCard(row.ContentType)) chance = Raise(chance, RateOf(campaigns, CampaignEnums::Type::QuestCardDropRateUp));
    if (!isFirst && RandomInt(1, 1000) > chance) continue;
    ContentContextModel reward{row.ContentType, row.ContentId, row.Amount};
    if (row.ContentType == ContentType::Item)
      reward.Amount = Raise(reward.Amount, ItemRate(campaigns, row.ContentId, fighters));
    if (!GiveOrSend(context, reward, answer)) continue;
    const bool isForReaching = isChallenge && row.QuestClearRewardLotteryScaleFactor == 0;
    (isForReaching ? answer.AchievementRewards : answer.ClearRewards).push_back(reward);
  }
}

namespace {

UserResponse Start(CallContext& context) {
  Account& player = context.Player;
  const QuestEpModel* episode = QuestEpisodeMap.Find(context.Int("quest_ep_id"));
  if (!episode) return context.Refuse(Status::NotMatchCondition);
  const QuestRefusal refusal = RefusalOf(player.Quests, *episode, player.Info.Level());
  if (refusal != QuestRefusal::None)
    return context.Refuse(refusal == QuestRefusal::LimitReached ? Status::OverLimitCount
                                                                : Status::QuestControlNotPassed);
  return BeginBattle(context, *episode);
}

// The battle is lost unless the player pays to continue.
UserResponse Forfeit(CallContext& context) {
  if (context.Player.Episode == 0) return context.Refuse(Status::NotMatchCondition);
  context.Player.IsForfeited = true;
  return {};
}

UserResponse Continue(CallContext& context) {
  Account& player = context.Player;
  const int episode = context.Int("quest_ep_id");
  if (episode == 0 || player.Episode != episode || !player.IsForfeited || StoryOf(episode).IsContinue < 1)
    return context.Refuse(Status::QuestCannotContinue);
  if (!SpendCredits(player, 1)) return context.Refuse(Status::NotEnoughCredit);
  player.IsForfeited = false;
  return {};
}

// The client leaves out empty lists.
std::vector<int> Ids(const CallContext& context, const std::string& field) {
  return context.Ints(field).value_or(std::vector<int>());
}

// Completing all three missions of an episode gives a reward, once.
void TakeMissions(CallContext& context, const QuestEpModel& episode, UserQuestEpisode& progress,
                  BattleResultModel& answer) {
  const auto isCleared = [&](int id) {
    return std::ranges::count(progress.ClearedMissions, id, &UserQuestMissionModel::QuestMissionId) > 0;
  };
  const QuestMissionModel& missions = QuestMissionMap.OrFirst(episode.QuestMissionId);
  const int ids[] = {missions.MissionId1, missions.MissionId2, missions.MissionId3};
  const bool hadAll = std::ranges::all_of(ids, isCleared);
  for (const int id : Ids(context, "missionIds")) {
    if (std::ranges::count(ids, id) > 0 && !isCleared(id)) progress.ClearedMissions.push_back({id});
  }
  if (hadAll || !std::ranges::all_of(ids, isCleared)) return;
  for (const auto& reward : QuestMissionRewardMap.Find(missions.QuestMissionRewardGroupId)) {
    Give(context, {ContentType::Item, reward.ItemId, reward.Count}, answer);
    answer.MissionClearRewards.push_back({.ItemId = reward.ItemId, .Count = reward.Count});
  }
}

// A secret mission adds a memory to the collection.
void TakeSecretMission(CallContext& context, const QuestEpModel& episode, BattleResultModel& answer) {
  const QuestSecretMissionModel* secret = QuestSecretMissionMap.Find(episode.QuestSecretMissionId);
  if (!secret || std::ranges::count(Ids(context, "secretMissionIds"), secret->MissionId1) == 0) return;
  auto& known = context.Player.Library.LibrarySecretCards;
  if (FindBy(known, &UserLibrarySecretCard::SecretCardId, secret->SecretCardId)) return;
  known.push_back({.SecretCardId = secret->SecretCardId, .RegisterDate = ServerDate(), .QuestEpId = episode.QuestEpId});
  answer.SecretCharacterCardId = secret->SecretCardId;
  NoteNew(context.Player, LibraryEnums::Type::SecretCard, secret->SecretCardId);
}

void Win(CallContext& context, const QuestEpModel& episode, UserQuestEpisode& progress, BattleResultModel& answer) {
  Account& player = context.Player;
  const QuestSeriesModel& series = SeriesOf(episode.QuestEpId);
  const bool isFirst = progress.ClearCount == 0;
  // With a limit, wins count for the current term only.
  if (series.ClearLimit > 0) progress.ClearCount = ClearsInTerm(progress, series);
  ++progress.ClearCount;
  progress.UpdateDate = ServerDate();
  CountMissions(player, "battle/won");
  CountMissions(player, "event/won", series.QuestSeriesId);
  answer.AddGuildPoint = AddGuildPoints(context.World, player, PointsOfQuest);
  Grow(context, episode, answer);
  using namespace TutorialConst;
  const bool isStory = series.QuestCategory == QuestEnums::Category::MainStory;
  if (int& step = player.Info.TutorialStep; isStory && (step == TrainingEnd || step == FirstWin))
    step = step == TrainingEnd ? FirstWin : SecondWin;
  DrawRewards(context, episode, isFirst, answer);
  if (series.QuestCategory != QuestEnums::Category::Event_Challenge) TakeMissions(context, episode, progress, answer);
  TakeSecretMission(context, episode, answer);
  std::vector<int> cards;
  for (const Card& card : *answer.Characters->Updated) cards.push_back(card->CharacterCardId);
  CountWinners(context.World, episode.QuestEpId, cards);
}

BattleResultModel End(CallContext& context) {
  Account& player = context.Player;
  const auto battle = TakeBattle(context);
  const auto progress =
      battle ? FindBy(player.Quests, &UserQuestEpisode::QuestEpId, battle->Episode->QuestEpId) : nullptr;
  if (!progress || !battle->Panel.CharacterCd.empty()) return context.Refuse(Status::NotMatchCondition);
  BattleResultModel answer;
  ++progress->PlayCount;
  if (battle->IsWon) Win(context, *battle->Episode, *progress, answer);
  answer.Quests = Diff<UserQuestEpisode>{.Updated = {{progress}}};
  TellNews(context, battle->IsWon, answer);
  return answer;
}

}  // namespace

void AddBattleEndpoints(Endpoints& endpoints) {
  endpoints["battle/start"] = endpoints["battle/challengeBattleStart"] = Answers<Start>();
  endpoints["battle/end"] = endpoints["battle/challengeBattleEnd"] = Answers<End>();
  endpoints["battle/forfeit"] = Answers<Forfeit>();
  endpoints["battle/continue"] = Answers<Continue>();
}

// Quest battles: what they cost, and what they bring.
#include "engine/base/random.h"
#include "game/battle/data/battle_result_model.h"
#include "game/master/player_rows.h"
#include "game/master/quest_rows.h"
#include "game/quest/quest_rules.h"
#include "server/credits.h"
#include "server/endpoints.h"
#include "server/gifts.h"

namespace {

constexpr int CreditsMissing = 10022, EpisodeUnknown = 10013, EpisodeClosed = 20011;

using Card = std::shared_ptr<UserCharacterModel>;

struct Participant {
  RECORD((std::string, CharacterCd, "characterCd"), (int, Order, "order"))
};

UserResponse Start(Visit& visit) {
  const QuestEpModel* episode = QuestEpisodeMap.Find(visit.Int("quest_ep_id"));
  const auto participants = FromJson<std::vector<Participant>>(visit.Text("participants"));
  if (!episode || !participants || participants->empty()) return visit.Refuse(EpisodeUnknown);
  const auto isCleared = [&](int id) {
    return std::ranges::any_of(visit.Player.Quests,
                               [&](const auto& one) { return one->QuestEpId == id && one->ClearCount > 0; });
  };
  if (!IsEpisodeOpen(*episode, visit.Player.Info.Level(), isCleared)) return visit.Refuse(EpisodeClosed);
  std::vector<std::string> fighters;
  for (const Participant& participant : *participants) {
    if (!visit.Card(participant.CharacterCd)) return visit.Refuse(Status::NotFoundUserData);
    fighters.push_back(participant.CharacterCd);
  }
  if (!StartQuestWithCredits(visit.Player, episode->CreditCount)) return visit.Refuse(CreditsMissing);
  visit.Player.Episode = episode->QuestEpId;
  visit.Player.Fighters = std::move(fighters);
  UserResponse answer;
  answer.Info.emplace().UserCreditSet = visit.Player.Info.UserCreditSet;
  return answer;
}

void Grow(UserInfoModel& info, const QuestEpModel& episode, BattleResultModel& answer) {
  const int before = info.Level();
  info.exp = info.Exp() + episode.PlayerExp;
  for (const UserRankModel& rank : UserRankMasters) {
    if (rank.TotalRankExp <= info.Exp()) info.level = std::max(info.Level(), rank.UserRank);
  }
  info.gold = info.Gold() + episode.Gold;
  answer.AddGold = episode.Gold, answer.AddUserExp = episode.PlayerExp, answer.AddUserLevel = info.Level() - before;
  UserInfoModel& news = answer.Info.emplace();
  news.exp = info.exp, news.level = info.level, news.gold = info.gold;
}

// Each reward has its own chance. A card that finds no room waits in the present box.
void DrawRewards(Visit& visit, const QuestEpModel& episode, BattleResultModel& answer) {
  for (const QuestClearRewardGroupModel& row : QuestClearRewardMap.Find(episode.QuestClearRewardGroupId)) {
    if (RandomInt(1, 1000) > row.QuestClearRewardLotteryScaleFactor) continue;
    const ContentContextModel reward{row.ContentType, row.ContentId, row.Amount};
    if (!Give(visit, reward, answer)) {
      if (!IsCard(reward.ContentType)) continue;
      SendPresent(visit.Player, reward, "クエスト報酬");
    }
    answer.ClearRewards.push_back(reward);
  }
}

std::shared_ptr<UserQuestEpisode> ProgressIn(Account& player, int episode) {
  const auto found =
      std::ranges::find_if(player.Quests, [&](const auto& quest) { return quest->QuestEpId == episode; });
  if (found != player.Quests.end()) return *found;
  player.Quests.push_back(std::make_shared<UserQuestEpisode>());
  player.Quests.back()->QuestEpId = episode;
  return player.Quests.back();
}

// Once all three missions of an episode are fulfilled, there is a reward.
void TakeMissions(Visit& visit, const QuestEpModel& episode, UserQuestEpisode& progress, BattleResultModel& answer) {
  const auto isCleared = [&](int id) {
    return std::ranges::count(progress.ClearedMissions, id, &UserQuestMissionModel::QuestMissionId) > 0;
  };
  const QuestMissionModel& missions = QuestMissionMap.OrFirst(episode.QuestMissionId);
  const int ids[] = {missions.MissionId1, missions.MissionId2, missions.MissionId3};
  const bool hadAll = std::ranges::all_of(ids, isCleared);
  const auto told = FromJson<std::vector<int>>(visit.Text("missionIds")).value_or(std::vector<int>());
  for (const int id : told) {
    if (std::ranges::count(ids, id) > 0 && !isCleared(id)) progress.ClearedMissions.push_back({id});
  }
  if (hadAll || !std::ranges::all_of(ids, isCleared)) return;
  for (const auto& reward : QuestMissionRewardMap.Find(missions.QuestMissionRewardGroupId)) {
    Give(visit, {ContentType::Item, reward.ItemId, reward.Count}, answer);
    answer.MissionClearRewards.push_back({.ItemId = reward.ItemId, .Count = reward.Count});
  }
}

BattleResultModel End(Visit& visit) {
  Account& player = visit.Player;
  const QuestEpModel* episode = QuestEpisodeMap.Find(std::exchange(player.Episode, 0));
  if (!episode) return visit.Refuse<BattleResultModel>(Status::NotMatchCondition);
  BattleResultModel answer;
  const std::size_t known = player.Quests.size();
  const auto progress = ProgressIn(player, episode->QuestEpId);
  ++progress->PlayCount;
  progress->UpdateDate = ServerDate();
  const bool isNew = player.Quests.size() > known;
  answer.Quests = isNew ? Diff<UserQuestEpisode>{.Added = {progress}} : Diff<UserQuestEpisode>{.Updated = {{progress}}};
  if (visit.Int("status") != int(BattleResultStatus::Win)) return answer;
  ++progress->ClearCount;
  CountMissions(player, "battle/won");
  Grow(player.Info, *episode, answer);
  answer.Characters = Diff<UserCharacterModel>{.Updated = std::vector<Card>()};
  for (const std::string& code : player.Fighters) {
    const auto card = visit.Card(code);
    if (!card) continue;
    const int level = card->GetTrainingNextLevel(episode->CharacterExp);
    card->Exp += episode->CharacterExp;
    card->Level = level;
    answer.Characters->Updated->push_back(card);
  }
  DrawRewards(visit, *episode, answer);
  TakeMissions(visit, *episode, *progress, answer);
  answer.UserNotice = NoticesOf(player);
  return answer;
}

}  // namespace

void AddBattleEndpoints(Endpoints& endpoints) {
  endpoints["battle/start"] = Answers<Start>();
  endpoints["battle/end"] = Answers<End>();
}

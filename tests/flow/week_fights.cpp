// How the player of the week fights, and for what.
#include <algorithm>

#include "game/battle/build/pvp_battle.h"
#include "game/battle/data/battle_manager.h"
#include "game/character/character_manager.h"
#include "game/character/limit_break_rules.h"
#include "game/core/collections.h"
#include "game/deck/formation_selection.h"
#include "game/guild/guild_offer_model.h"
#include "game/master/consts.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/matching/matching_socket.h"
#include "game/pvp/npc_match.h"
#include "game/pvp/pvp_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"
#include "game/rewards/item_manager.h"
#include "game/social/friend_manager.h"
#include "tests/fight/play.h"
#include "tests/flow/week.h"

using MiscEnums::LeagueType;

namespace {

constexpr int BetweenFights = 60;  // seconds: choosing, loading, looking at what was won

UserModel& Me() { return App::Get<UserManager>().GetUser(); }
const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }
int LevelOf(const QuestEpModel& episode) {
  int level = 1;
  for (const QuestBattleModel& wave : QuestBattleMap.OrFirst(episode.QuestBattleId))
    level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  return level;
}

}  // namespace

unsigned Week::Luck() const {
  return _habits.Luck * 7919 + unsigned(_day * 1000 + _today.Fights * 10 + _today.Matches);
}

Week::Cards Week::FightersFor(const QuestEpModel& episode, const Card& companion) const {
  Cards all = *Me().Characters, chosen;
  std::ranges::stable_sort(all, std::greater(), [](const Card& card) { return card->GetDeckTotalPower(); });
  FormationSelection selection(episode.QuestEpId);
  if (companion && !selection.WhyNot(companion.get(), true)) {
    selection.Add(companion.get());
    chosen.push_back(companion);
  }
  for (const Card& card : all) {
    if (selection.IsReady()) break;
    if (card->IsTraining || selection.WhyNot(card.get())) continue;
    selection.Add(card.get());
    chosen.push_back(card);
  }
  return selection.IsReady() ? chosen : Cards();
}

// Whoever has none left uses what gives one back, and then waits for the next.
bool Week::HasLamp(const QuestEpModel& episode) {
  auto& credits = App::Get<CreditController>();
  const auto canPlay = [&] { return credits.CanYouPlayBattleBy(episode.CreditCount, true); };
  _there->By.Sleep(1.1f);
  if (canPlay()) return true;
  const auto item = FindBy(*Me().Items, &UserItemModel::ItemId, ItemConst::CreditRecovery);
  if (item && item->Count > 0 && Get(App::Get<UserManager>().RequestRecoveryCreditByItem(item->ItemId, 1))) return true;
  while (!canPlay() && _played < _end) {
    Pass(60);
    ++_today.Dark;
    _there->By.Sleep(1.1f);
  }
  return canPlay();
}

Week::Outcome Week::Fight(const QuestEpModel& episode, std::optional<LimitBreakContext> limitBreak,
                          const QuestFriendModel& companion) {
  const Cards fighters = FightersFor(episode, companion.FavoriteCharacter);
  if (fighters.empty() || !HasLamp(episode)) return Outcome::Stayed;
  auto& battles = App::Get<BattleManager>();
  BattleStartModel start{
      .EpisodeId = episode.QuestEpId, .DeckId = 1, .Characters = fighters, .LimitBreak = std::move(limitBreak)};
  if (companion.FavoriteCharacter == fighters.front()) {
    start.LentCharacter = companion.FavoriteCharacter;
    start.Lender = {companion.UserCd,
                    companion.IsFriend ? QuestEnums::PlayerStatus::Friend : QuestEnums::PlayerStatus::Guest};
  }
  if (!Get(battles.StartBattle(std::move(start)))) return Outcome::Stayed;
  const BuiltBattle built = BuildQuestBattle(episode.QuestEpId, fighters);
  for (FighterData& fighter : built.Start->Teams[0]) fighter.Ai = HandOf(_habits.Hand);
  const Played fight = ::Play(built.Start, Luck());
  const bool won = fight.Winner == 0;
  Pass(int(fight.Seconds) + BetweenFights);
  std::vector<int> medals;
  const QuestMissionModel& missions = QuestMissionMap.OrFirst(episode.QuestMissionId);
  if (won) medals = {missions.MissionId1, missions.MissionId2, missions.MissionId3};
  Get(battles.EndBattle(won ? BattleResultStatus::Win : BattleResultStatus::Lose, medals, {}));
  ++_today.Fights;
  _today.Lost += !won;
  if (std::exchange(_rank, Me().Info->Level()) != _rank) BeGlad();
  return won ? Outcome::Won : Outcome::Lost;
}

// Whoever has lost comes back stronger, or with somebody strong.
bool Week::GoOnWithTheStory() {
  const auto playable = PlayableEpisodes(Records(), LatestMainStory(Records()));
  if (playable.empty() || IsCleared(Records(), playable.front()->QuestEpId)) return false;
  const QuestEpModel& next = *playable.front();
  const auto beaten = _beatenAt.find(next.QuestEpId);
  QuestFriendModel companion;
  if (beaten != _beatenAt.end() && _power < beaten->second * 21 / 20) {
    if (!std::exchange(_mayAskFriend, false)) return false;
    const auto friends = Get(App::Get<FriendManager>().GetQuestFriendList());
    const auto best = std::ranges::max_element(
        friends, {}, [](const QuestFriendModel& one) { return one.FavoriteCharacter->GetViewDeckTotalPower(); });
    if (best == friends.end() || best->FavoriteCharacter->GetViewDeckTotalPower() < _power / int(_team.size()))
      return false;
    companion = *best;
    ++_today.Helped;
  }
  const Outcome outcome = Fight(next, {}, companion);
  if (outcome == Outcome::Lost) _beatenAt[next.QuestEpId] = _power;
  if (outcome == Outcome::Won) {
    Pass(35);  // its scenes
    BeGlad();
  }
  return outcome != Outcome::Stayed;
}

bool Week::BreakLimits() {
  for (const Card& card : Cards(_team)) {
    const int sheet = card->FindLimitBreakCapableSheet();
    if (!card->IsLevelMax() || card->IsLimitBreakMaxedOut()) continue;
    if (card->IsTargetLimitBreakPanelReadyToExecute(sheet)) {
      if (!Get(App::Get<CharacterManager>().LimitBreakPanelCompleted(card->ObjectCd, sheet))) return false;
      BeGlad();
      return true;
    }
    for (int number = 1; number <= PanelsOfSheet; ++number) {
      const LimitBreakModel* panel = card->GetLimitBreak(sheet, number);
      if (!panel || card->IsTargetEnemyFinishedForLimitBreak(sheet, number)) continue;
      const auto beaten = _beatenAt.find(panel->QuestEpId);
      if (beaten != _beatenAt.end() && _power < beaten->second * 21 / 20) break;
      const Outcome outcome =
          Fight(QuestEpisodeMap.OrFirst(panel->QuestEpId),
                LimitBreakContext{card->ObjectCd, panel->LimitBreakId, sheet, number, panel->QuestDifficulty});
      if (outcome == Outcome::Lost) _beatenAt[panel->QuestEpId] = _power;
      return outcome != Outcome::Stayed;
    }
  }
  return false;
}

// Each landing once.
bool Week::ClimbStairs() {
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (SeriesOf(episode.QuestEpId).QuestCategory != QuestEnums::Category::Event_Challenge ||
        IsCleared(Records(), episode.QuestEpId))
      continue;
    const auto beaten = _beatenAt.find(episode.QuestEpId);
    if (RefusalOf(Records(), episode, Me().Info->Level()) != QuestRefusal::None ||
        LevelOf(episode) > TeamLevel() + 10 || (beaten != _beatenAt.end() && _power < beaten->second * 21 / 20))
      return false;
    const Outcome outcome = Fight(episode);
    if (outcome == Outcome::Lost) _beatenAt[episode.QuestEpId] = _power;
    if (outcome == Outcome::Won) BeGlad();
    return outcome != Outcome::Stayed;
  }
  return false;
}

// The day's quests as often as they count, and three fights of the event: at the highest level that fits the team.
bool Week::VisitEvents() {
  for (const QuestSeriesModel& series : QuestSeriesMap) {
    const bool isEvent = series.QuestSeriesId / 1000 == 3 || series.QuestSeriesId / 1000 == 4;
    if (series.QuestCategory == QuestEnums::Category::MainStory || (series.ClearLimit < 1 && !isEvent) ||
        !IsOnSchedule(series) || IsClearLimitReached(Records(), series))
      continue;
    const QuestEpModel* best = nullptr;
    for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(series.QuestSeriesId)) {
      for (const QuestEpModel* episode : PlayableEpisodes(Records(), story.QuestStoryId)) {
        const bool isOpen = RefusalOf(Records(), *episode, Me().Info->Level()) == QuestRefusal::None;
        const auto beaten = _beatenAt.find(episode->QuestEpId);
        if (isOpen && LevelOf(*episode) <= TeamLevel() + 10 && beaten == _beatenAt.end() &&
            (!best || LevelOf(*episode) > LevelOf(*best)))
          best = episode;
      }
    }
    if (!best || (isEvent && _beatenAt[-series.QuestSeriesId] == _day * 10 + 3)) continue;
    if (isEvent) {
      int& count = _beatenAt[-series.QuestSeriesId];
      count = std::max(count, _day * 10) + 1;
    }
    const Outcome outcome = Fight(*best);
    if (outcome == Outcome::Lost) _beatenAt[best->QuestEpId] = _power;
    return outcome != Outcome::Stayed;
  }
  return false;
}

// Against a resident, for nobody else is there.
bool Week::FightInLeague() {
  const LeagueType league = IsReleased(LeagueType::SLeague) ? LeagueType::SLeague : LeagueType::ALeague;
  _there->By.Sleep(1.1f);
  if (_today.Matches >= _habits.Matches || !IsReleased(league) || IsCounting() ||
      !App::Get<CreditController>().CanYouPlayBattleBy(1, false))
    return false;
  const MatchingAnswer answer = Get(StartMatching(league));
  if (answer.Is != MatchingAnswer::Timeout) throw PlayerError("no resident wants to fight");
  auto match = Get(RequestNPCBattleStart(true, answer.Iv, answer.Transaction));
  if (!match) return false;
  match->Player.Setup(), match->Enemy.Setup();
  Cards own = match->Player.OrganizableCharacters;
  std::ranges::stable_sort(own, std::greater(), [](const Card& card) { return card->GetDeckTotalPower(); });
  own.resize(std::size(match->Enemy.SelectCharacterCds));
  const PvpBattleStartModel start{.UserCd = match->Player.UserCd,
                                  .LeagueType = league,
                                  .PvpBattleType = MiscEnums::PvpBattleType::Offline,
                                  .PvpMode = MiscEnums::PvpMode::League,
                                  .RoomId = match->RoomId,
                                  .PlayerCharacters = own,
                                  .OpponentCharacters = match->Enemy.Chosen(match->Enemy.SelectCharacterCds),
                                  .EnemyAILevelId = ConstOr("league_ai_level_id", 1)};
  const BuiltBattle built = BuildPvpBattle(start);
  if (league == LeagueType::SLeague) {  // elsewhere the cards fight by themselves
    for (FighterData& fighter : built.Start->Teams[0]) fighter.Ai = HandOf(_habits.Hand);
  }
  const Played fight = ::Play(built.Start, Luck());
  Pass(int(fight.Seconds) + BetweenFights);
  const bool won = fight.Winner == 0;
  Get(App::Get<PvpManager>().GetResult(start, std::vector<std::string>(own.size(), won ? start.UserCd : "npc")));
  ++_today.Matches;
  _today.MatchesWon += won;
  return true;
}

// With an opponent of somebody in the guild.
void Week::Help(const GuildOfferModel& offer) {
  const LimitBreakModel* panel = offer.UserCharacterModel->GetLimitBreak(offer.LimitBreakSheet, offer.EnemyPanelNum);
  if (!panel) return;
  const Outcome outcome =
      Fight(QuestEpisodeMap.OrFirst(panel->QuestEpId),
            LimitBreakContext{offer.TargetUserCharacterId, panel->LimitBreakId, offer.LimitBreakSheet,
                              offer.EnemyPanelNum, panel->QuestDifficulty, offer.TargetPlayerCd});
  _today.Answered += outcome == Outcome::Won;
}

// For experience only.
void Week::FightAgain() {
  const QuestEpModel* latest = nullptr;
  for (const auto& record : Records()) {
    const QuestEpModel& episode = QuestEpisodeMap.OrFirst(record->QuestEpId);
    if (record->ClearCount > 0 && SeriesOf(record->QuestEpId).QuestCategory == QuestEnums::Category::MainStory &&
        (!latest || LevelOf(episode) > LevelOf(*latest)))
      latest = &episode;
  }
  ++_today.Plain;
  if (!latest || Fight(*latest) == Outcome::Stayed) Pass(60);
}

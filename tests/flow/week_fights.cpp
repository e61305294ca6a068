// How the simulated player fights, and which fights it chooses.
#include <algorithm>

#include "game/battle/build/pvp_battle.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/card/limit_break_rules.h"
#include "game/character/character_manager.h"
#include "game/character/players_cards.h"
#include "game/core/collections.h"
#include "game/deck/deck_manager.h"
#include "game/deck/formation_selection.h"
#include "game/master/consts.h"
#include "game/player/credit_controller.h"
#include "game/player/item_manager.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/npc_match.h"
#include "game/pvp/online/matching_socket.h"
#include "game/pvp/pvp_manager.h"
#include "game/quest/guild_offer_model.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"
#include "game/social/friend_manager.h"
#include "tests/fight/play.h"
#include "tests/flow/week.h"

using MiscEnums::LeagueType;

namespace {

constexpr int BetweenFights = 60;  // seconds for choosing, loading, and reading the results

UserModel& Me() { return App::Get<UserManager>().GetUser(); }
const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }
int LevelOf(const QuestEpModel& episode) {
  int level = 1;
  for (const QuestBattleModel& wave : QuestBattleMap.OrFirst(episode.QuestBattleId))
    level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  return level;
}

Lineup Team() { return App::Get<DeckManager>().LineupOf(1); }

bool LacksMedals(const QuestEpModel& episode) {
  const UserQuestEpisode* record = RecordOf(Records(), episode.QuestEpId);
  return !record || record->ClearedMissions.size() < MissionsOf(episode.QuestEpId).size();
}
bool WantsFriend(const QuestEpModel& episode) {
  return LacksMedals(episode) && std::ranges::any_of(MissionsOf(episode.QuestEpId), [](const auto* mission) {
           return mission->QuestMissionType == MissionEnums::Type::UseFriend;
         });
}

}  // namespace

unsigned Week::Luck() const {
  return _habits.Luck * 7919 + unsigned(_day * 1000 + _today.Fights * 10 + _today.Matches);
}

Week::Cards Week::FightersFor(const QuestEpModel& episode, const Card& companion) const {
  Cards all = *Me().Characters, chosen;
  const auto powerOf = [team = Team()](const Card& card) { return team.At(card.get()).GetDeckTotalPower(); };
  std::ranges::stable_sort(all, std::greater(), powerOf);
  FormationSelection selection(episode.QuestEpId);
  if (companion && !selection.WhyNot(companion.get(), true)) {
    selection.Add(companion.get());
    chosen.push_back(companion);
  }
  for (const Card& card : all) {
    if (selection.IsReady()) break;
    if (IsTraining(*card) || selection.WhyNot(card.get())) continue;
    selection.Add(card.get());
    chosen.push_back(card);
  }
  std::ranges::stable_sort(chosen, std::greater(), powerOf);
  return selection.IsReady() ? chosen : Cards();
}

// Uses items that restore credits, then waits for the next credit.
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

// True when the last fight there was lost, and the team has hardly become stronger since.
bool Week::IsFeared(const QuestEpModel& episode) const {
  const auto last = _defeats.find(episode.QuestEpId);
  return last != _defeats.end() && _power < last->second.Power * 21 / 20;
}

// After a defeat the player does something easier, then tries once more with help, and then on another day.
bool Week::Dares(const QuestEpModel& episode, Mood mood) const {
  if (!IsFeared(episode)) return true;
  const Defeat& last = _defeats.at(episode.QuestEpId);
  return mood == Mood::Brave && !(last.Day == _day && last.WithHelp);
}

// Chooses the strongest card that others lend. None when the player's own cards are stronger, unless a medal requires a
// helper.
QuestFriendModel Week::AskFriend(bool mustCome) {
  const auto friends = Get(App::Get<FriendManager>().GetQuestFriendList());
  const auto powerOf = [](const QuestFriendModel& one) { return one.FavoriteCharacter->GetViewDeckTotalPower(); };
  const auto best = std::ranges::max_element(friends, {}, powerOf);
  const int own = _power / std::max(1, int(_team.size()));
  return best != friends.end() && (mustCome || powerOf(*best) > own) ? *best : QuestFriendModel();
}

// Takes a mark for the limit break sheet whenever there is one, and meals when they are needed.
std::vector<std::shared_ptr<UserItemModel>> Week::ItemsFor(const LimitBreakContext* limitBreak, bool needsHelp) const {
  constexpr std::size_t Most = 2;
  constexpr int FirstMark = 1007, Meals[] = {1004, 1005, 1006, 1001};
  std::vector<std::shared_ptr<UserItemModel>> items;
  const auto take = [&](int id) {
    const auto item = App::Get<ItemManager>().GetItemBy(id);
    if (item && item->Count > 0 && items.size() < Most) items.push_back(item);
  };
  if (limitBreak) take(FirstMark + limitBreak->Difficulty - 1);
  for (const int meal : Meals) {
    if (needsHelp) take(meal);
  }
  return items;
}

Week::Outcome Week::Fight(const QuestEpModel& episode, std::optional<LimitBreakContext> limitBreak) {
  const bool needsHelp = IsFeared(episode);
  const bool wantsFriend = WantsFriend(episode);
  const QuestFriendModel companion = needsHelp || wantsFriend ? AskFriend(wantsFriend) : QuestFriendModel();
  const Cards fighters = FightersFor(episode, companion.FavoriteCharacter);
  if (fighters.empty() || !HasLamp(episode)) return Outcome::Stayed;
  BattleStartModel start{.EpisodeId = episode.QuestEpId,
                         .DeckId = 1,
                         .Characters = fighters,
                         .UsedItems = ItemsFor(limitBreak ? &*limitBreak : nullptr, needsHelp),
                         .LimitBreak = std::move(limitBreak)};
  if (companion.FavoriteCharacter && std::ranges::count(fighters, companion.FavoriteCharacter) > 0) {
    start.LentCharacter = companion.FavoriteCharacter;
    start.Lender = {companion.UserCd,
                    companion.IsFriend ? QuestEnums::PlayerStatus::Friend : QuestEnums::PlayerStatus::Guest};
  }
  const bool hasFriend = start.LentCharacter != nullptr;
  _today.Helped += hasFriend || (needsHelp && !start.UsedItems.empty());
  Formation team{.Characters = Team().At(fighters), .QuestEpisodeId = episode.QuestEpId};
  for (const auto& item : start.UsedItems) team.Items.push_back(item.get());
  const BuiltBattle built = BuildQuestBattle(team);
  auto& battles = App::Get<BattleManager>();
  const auto started = Get(battles.StartBattle(std::move(start)));
  if (!started) return Outcome::Stayed;
  for (FighterData& fighter : built.Start->Teams[0]) fighter.Ai = HandOf(_habits.Hand);
  const Played fight = ::Play(built.Start, Luck(), true);
  const bool won = fight.Winner == 0;
  Pass(int(fight.Seconds) + BetweenFights);
  std::vector<int> medals;
  if (won) {
    const Battle battle = AtItsEnd(built.Start, fight.Inputs);
    medals = ClearedMissionIds(episode.QuestEpId, &battle, hasFriend);
  }
  Get(battles.EndBattle(*started, won ? BattleResultStatus::Win : BattleResultStatus::Lose, medals, {}));
  ++_today.Fights;
  _today.Lost += !won;
  if (won)
    _defeats.erase(episode.QuestEpId);
  else
    _defeats[episode.QuestEpId] = {.Power = _power, .Day = _day, .WithHelp = needsHelp};
  if (std::exchange(_rank, Me().Info->Level()) != _rank) BeGlad();
  return won ? Outcome::Won : Outcome::Lost;
}

bool Week::GoOnWithTheStory(Mood mood) {
  const auto playable = PlayableEpisodes(Records(), LatestMainStory(Records()));
  if (playable.empty() || IsCleared(Records(), playable.front()->QuestEpId) || !Dares(*playable.front(), mood))
    return false;
  const Outcome outcome = Fight(*playable.front());
  if (outcome == Outcome::Won) {
    Pass(35);  // the story's scenes
    BeGlad();
  }
  return outcome != Outcome::Stayed;
}

// Lowest sheets first, as their fights are the easiest.
bool Week::BreakLimits(Mood mood) {
  Cards cards = _pupils;
  std::ranges::stable_sort(cards, {}, [](const Card& card) { return card->FindLimitBreakCapableSheet(); });
  for (const Card& card : cards) {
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
      const QuestEpModel& episode = QuestEpisodeMap.OrFirst(panel->QuestEpId);
      if (!Dares(episode, mood)) continue;
      return Fight(episode, LimitBreakContext{card->ObjectCd, panel->LimitBreakId, sheet, number,
                                              panel->QuestDifficulty}) != Outcome::Stayed;
    }
  }
  return false;
}

// The next stage of the stairs, each of which is fought once. Null while the stairs are closed.
const QuestEpModel* Week::NextLanding() const {
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (SeriesOf(episode.QuestEpId).QuestCategory != QuestEnums::Category::Event_Challenge ||
        IsCleared(Records(), episode.QuestEpId))
      continue;
    return RefusalOf(Records(), episode, Me().Info->Level()) == QuestRefusal::None ? &episode : nullptr;
  }
  return nullptr;
}

bool Week::ClimbStairs() {
  const QuestEpModel* episode = NextLanding();
  if (!episode || !Dares(*episode, Mood::Brave)) return false;
  const Cards fighters = FightersFor(*episode);
  if (fighters.empty() || LevelOf(*episode) > MeanLevel(fighters) + 10) return false;
  const Outcome outcome = Fight(*episode);
  if (outcome == Outcome::Won) BeGlad();
  return outcome != Outcome::Stayed;
}

// Fights the quests of the day as often as they count, and three times in the event, at the highest level that suits
// the team.
bool Week::VisitEvents() {
  constexpr int Enough = 3;
  for (const QuestSeriesModel& series : QuestSeriesMap) {
    const bool isEvent = series.QuestSeriesId / 1000 == 3 || series.QuestSeriesId / 1000 == 4;
    if (series.QuestCategory == QuestEnums::Category::MainStory || (series.ClearLimit < 1 && !isEvent) ||
        !IsOnSchedule(series) || IsClearLimitReached(Records(), series))
      continue;
    const QuestEpModel* best = nullptr;
    for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(series.QuestSeriesId)) {
      for (const QuestEpModel* episode : PlayableEpisodes(Records(), story.QuestStoryId)) {
        const bool isOpen = RefusalOf(Records(), *episode, Me().Info->Level()) == QuestRefusal::None;
        if (isOpen && LevelOf(*episode) <= MeanLevel(_team) + 10 && !IsFeared(*episode) &&
            (!best || LevelOf(*episode) > LevelOf(*best)))
          best = episode;
      }
    }
    if (!best || (isEvent && _visits[series.QuestSeriesId]++ >= Enough)) continue;
    return Fight(*best) != Outcome::Stayed;
  }
  return false;
}

// The opponent is always a resident.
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
  std::ranges::stable_sort(own, std::greater(), [team = match->Player.Team()](const Card& card) {
    return team.At(card.get()).GetDeckTotalPower();
  });
  own.resize(std::size(match->Enemy.SelectCharacterCds));
  const PvpBattleStartModel start{.UserCd = match->Player.UserCd,
                                  .LeagueType = league,
                                  .PvpBattleType = MiscEnums::PvpBattleType::Offline,
                                  .PvpMode = MiscEnums::PvpMode::League,
                                  .RoomId = match->RoomId,
                                  .Player = match->Player,
                                  .Opponent = match->Enemy,
                                  .PlayerCharacters = own,
                                  .OpponentCharacters = match->Enemy.Chosen(match->Enemy.SelectCharacterCds),
                                  .EnemyAILevelId = ConstOr("league_ai_level_id", 1)};
  const BuiltBattle built = BuildPvpBattle(start);
  if (league == LeagueType::SLeague) {  // in the other league the cards fight by themselves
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

// Fights an opponent for which a guild member has called for help.
void Week::Help(const GuildOfferModel& offer) {
  const LimitBreakModel* panel = offer.UserCharacterModel->GetLimitBreak(offer.LimitBreakSheet, offer.EnemyPanelNum);
  if (!panel) return;
  const Outcome outcome =
      Fight(QuestEpisodeMap.OrFirst(panel->QuestEpId),
            LimitBreakContext{offer.TargetUserCharacterId, panel->LimitBreakId, offer.LimitBreakSheet,
                              offer.EnemyPanelNum, panel->QuestDifficulty, offer.TargetPlayerCd});
  _today.Answered += outcome == Outcome::Won;
}

// Chooses the easiest episode with a medal left, or the hardest one that was not lost recently.
void Week::FightAgain() {
  const QuestEpModel* chosen = nullptr;
  for (const auto& record : Records()) {
    const QuestEpModel& episode = QuestEpisodeMap.OrFirst(record->QuestEpId);
    if (record->ClearCount == 0 || SeriesOf(record->QuestEpId).QuestCategory != QuestEnums::Category::MainStory ||
        IsFeared(episode))
      continue;
    const auto worth = [this](const QuestEpModel& one) {
      return LacksMedals(one) && _visits[one.QuestEpId] == 0 ? 1000 - LevelOf(one) : LevelOf(one);
    };
    if (!chosen || worth(episode) > worth(*chosen)) chosen = &episode;
  }
  _today.Plain += !chosen || !LacksMedals(*chosen) || _visits[chosen->QuestEpId] > 0;
  if (chosen) ++_visits[chosen->QuestEpId];
  if (!chosen || Fight(*chosen) == Outcome::Stayed) Pass(60);
}

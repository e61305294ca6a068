#include "server/residents.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "game/art/pen.h"
#include "game/card/user_character_model.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "game/master/player_rows.h"
#include "game/pvp/league_rules.h"
#include "server/content.h"
#include "server/gifts.h"

namespace {

constexpr int TeamSize = 5, MostSupports = 2, FriendsOfResident = 50;
// The residents' levels in the leagues. A player with a few matches a day grows about as fast as the score.
constexpr int FirstLevelOfA = 44, FirstLevelOfS = 96, PointsOfLeague = 800;
constexpr Kind<std::string> Days{"day"};  // the last day for which the residents were updated

// Salts for Pick, so that a resident's properties are independent of each other.
enum Salt { Strength = 1, Way, Greeting, Title, Points, Minute, Sociable, Company, Team = 100 };

using Card = std::shared_ptr<UserCharacterModel>;

struct VillageFile {
  Village All = ReadContent<Village>("residents.json", &Village::Habits);
};

// Leagues count days from their closing time, some hours after midnight.
DateTime LeagueDay(DateTime date) { return date - std::chrono::hours(ConstOr("league_close_time", 0)); }

// The level of a resident's cards. Most are low, a few are high.
int StrengthOf(int number) { return 5 + int(std::pow(Share(number, Strength), 1.7f) * 110); }

bool Suits(const CharacterCardModel& card, int strength) {
  using enum CharacterEnums::Rarity;
  const auto [from, to] = strength < 20   ? std::pair(R, RPlus)
                          : strength < 45 ? std::pair(RPlus, SR)
                                          : std::pair(SR, SRPlus);
  return !card.ReleaseAt.empty() && (card.Rarity == from || card.Rarity == to);
}

Card Grown(const CharacterCardModel& row, int strength) {
  UserCharacterModel limits{.CharacterCardId = row.CharacterCardId};
  while (limits.UserMaxLevel() < std::min(strength, limits.MaxLevel())) ++limits.LimitBreak;
  const int skill = std::clamp(strength / 11, 1, 10);
  return MakeCard({.CharacterCardId = row.CharacterCardId,
                   .Level = std::min(strength, limits.UserMaxLevel()),
                   .Ability1Level = skill,
                   .Ability2Level = skill,
                   .Ability3Level = skill,
                   .SpecialAttackLevel = skill,
                   .OverdriveAttackLevel = skill,
                   .LimitBreakSheetClear = limits.LimitBreak});
}

// Five cards of different characters. The first one is a fighter.
std::vector<Card> TeamOf(int number, int strength) {
  std::map<int, std::vector<const CharacterCardModel*>> suitable;  // by character
  for (const CharacterCardModel& card : CharacterCardMap) {
    const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
    if (Suits(card, strength))
      suitable[CharacterSeriesMap.OrFirst(look.CharacterSeriesId).CharacterId].push_back(&card);
  }
  std::vector<Card> team;
  int supports = 0;
  for (int turn = 0; !suitable.empty() && team.size() < TeamSize; ++turn) {
    const auto person = std::next(suitable.begin(), Pick(number, Team + turn, int(suitable.size())));
    const CharacterCardModel& row =
        *person->second[std::size_t(Pick(number, Team + 100 + turn, int(person->second.size())))];
    const auto& look = CharacterSeriesAppearanceMap.OrFirst(row.CharacterAppearanceId);
    const bool isSupport = look.Style == CharacterEnums::Style::Support;
    if (isSupport && (team.empty() || supports == MostSupports)) continue;
    supports += isSupport;
    suitable.erase(person);
    team.push_back(Grown(row, strength));
    team.back()->ObjectCd = Format("r{0}-{1}", number, team.size());
  }
  return team;
}

// The resident's league records of this week.
void PlayLeagues(Account& resident, int day) {
  constexpr int FirstDay = 20000;  // in October 2024
  const int number = NumberOf(resident.UserId);
  const int wins = std::max(day - FirstDay, 0) * StrengthOf(number) / HighestLevel + Pick(number, Points, 20);
  const DateTime lastSeason = Now() - std::chrono::weeks(1);
  const auto record = [&](MiscEnums::LeagueType league) {
    const int score = LeagueScoreAt(resident, league, Now());
    return UserLeagueModel{.LeagueType = league,
                           .Score = score,
                           .PrevScore = LeagueScoreAt(resident, league, EndOfSeason(SeasonAt(lastSeason))),
                           .TotalMaxScore = score + 40,
                           .WinCount = wins,
                           .LoseCount = wins * 2 / 3,
                           .ConsecutiveWinCount = Pick(number, Points + day, 4),
                           .PerfectWinCount = wins / 4,
                           .MaxConsecutiveWinCount = 4 + Pick(number, Points, 9),
                           .LastPlayDate = LastSeen(resident)};
  };
  resident.Info.Leagues = {record(MiscEnums::LeagueType::ALeague)};
  if (StrengthOf(number) > FirstLevelOfS) resident.Info.Leagues->push_back(record(MiscEnums::LeagueType::SLeague));
}

// The resident's guild when the world begins; 0: none. The first guilds are the largest, with room for players in each.
int FirstGuildOf(int number, int guilds) {
  if (Share(number, Sociable) > 0.72f) return 0;
  return 1 + int(std::pow(Share(number, Company), 1.15f) * float(guilds));
}

Account Settle(int number, const Village& village) {
  const int strength = StrengthOf(number);
  const Habit& habit = village.Habits[std::size_t(Pick(number, Way, int(village.Habits.size())))];
  Account resident{.UserId = Format("{0:D6}", number), .Characters = TeamOf(number, strength), .Habit = habit.Name};
  UserInfoModel& info = resident.Info;
  info.userId = resident.UserId;
  info.displayId = Format("H{0}", 200000 + Pick(number, 0, 400) * 1000 + number);
  info.userName = village.Names[std::size_t(number - 1)];
  info.level = std::clamp(strength * 4 / 5, 2, 100);
  if (const auto* rank = FindBy(UserRankMasters, &UserRankModel::UserRank, *info.level)) info.exp = rank->TotalRankExp;
  info.achievementId = 1 + Pick(number, Title, std::clamp(strength / 12, 1, 7));
  info.message = habit.Greetings[std::size_t(Pick(number, Greeting, int(habit.Greetings.size())))];
  info.LimitCount = LimitCountModel{.Character = 100, .Deck = 10, .Friend = FriendsOfResident};
  info.Friend = FriendStatusModel{.EnabledAutoApproval = habit.Accepts == 100};
  if (const int guild = FirstGuildOf(number, int(village.Guilds.size()))) info.GuildId = guild;
  auto deck = std::make_shared<UserDeckModel>(UserDeckModel{
      .ObjectCd = "d1", .DeckId = 1, .DeckName = "いつもの顔ぶれ", .ForLeagueA = true, .ForLeagueS = true});
  for (const Card& card : resident.Characters) deck->Slots.push_back({.CharacterCd = card->ObjectCd});
  resident.Decks.push_back(std::move(deck));
  if (!resident.Characters.empty()) info.favoriteCharacterCd = resident.Characters.front()->ObjectCd;
  return resident;
}

}  // namespace

const Village& ResidentsFile() { return App::Get<VillageFile>().All; }

const Habit& HabitOf(const Account& resident) {
  const auto& habits = ResidentsFile().Habits;
  const auto found = std::ranges::find(habits, resident.Habit, &Habit::Name);
  return found == habits.end() ? habits.front() : *found;
}

int NumberOf(const std::string& userId) { return std::atoi(userId.c_str()); }

int StrengthOf(const Account& resident) { return StrengthOf(NumberOf(resident.UserId)); }

int Whim(const Account& resident, int salt) { return Pick(NumberOf(resident.UserId), salt, 100); }

int LeagueScoreAt(const Account& resident, MiscEnums::LeagueType league, DateTime when) {
  const int number = NumberOf(resident.UserId), strength = StrengthOf(number), day = DayNumber(LeagueDay(when));
  const int usual =
      league == MiscEnums::LeagueType::SLeague
          ? (strength - FirstLevelOfS) * PointsOfLeague / (HighestLevel - FirstLevelOfS)
          : (std::min(strength, FirstLevelOfS) - FirstLevelOfA) * PointsOfLeague / (FirstLevelOfS - FirstLevelOfA);
  const int sinceMonday = (WeekdayOf(LeagueDay(when)) + 6) % 7;
  return std::max(usual - 30, 0) + sinceMonday * 9 + Pick(number, Points + day, 25);
}

void WakeResidents(World& world) {
  const int day = DayNumber(LeagueDay(Now()));
  const std::string today = std::to_string(day);
  const auto lived = world.Read(Days, "residents");
  if (lived && *lived == today) return;
  const Village& village = ResidentsFile();
  for (int number = 1; number <= int(village.Names.size()); ++number) {
    const std::string id = Format("{0:D6}", number);
    auto resident = world.Edit(Accounts, id);
    if (!resident) {
      Account settled = Settle(number, village);
      PlayLeagues(settled, day);
      world.Add(Accounts, id, std::move(settled));
    } else {
      PlayLeagues(*resident, day);
    }
  }
  world.Add(Days, "residents", today);
}

// The time of a resident's last login. During their hours residents log in again and again.
std::string LastSeen(const Account& account) {
  if (!IsResident(account)) return account.LastLogin;
  constexpr int Between = 40;  // minutes
  const Habit& habit = HabitOf(account);
  const DateTime now = Now();
  for (DateTime day = DayOf(now);; day -= std::chrono::days(1)) {
    const int first = habit.Hours.at(0) * 60 + Pick(NumberOf(account.UserId), Minute + DayNumber(day), Between);
    const int passed =
        std::min(int(std::chrono::floor<std::chrono::minutes>(now - day).count()), habit.Hours.at(1) * 60);
    if (passed < first) continue;
    return FormatDate(day + std::chrono::minutes(passed - (passed - first) % Between), ServerDateFormat);
  }
}

UserCacheModel PublicRecordOf(const Account& account) {
  const UserInfoModel& info = account.Info;
  UserCacheModel seen{.Id = account.UserId,
                      .DisplayId = info.DisplayId(),
                      .UserName = info.UserName(),
                      .Level = info.Level(),
                      .LastLoginDate = LastSeen(account),
                      .FavoriteCharacterCd = info.FavoriteCharacterCd(),
                      .GuildId = info.GuildId};
  if (const auto card = FindBy(account.Characters, &UserCharacterModel::ObjectCd, seen.FavoriteCharacterCd)) {
    seen.Characters.push_back({.Id = card->ObjectCd,
                               .Level = card->Level,
                               .Exp = card->Exp,
                               .LimitBreak = card->LimitBreak,
                               .Ability1Level = card->AbilityLevel1,
                               .Ability2Level = card->AbilityLevel2,
                               .Ability3Level = card->AbilityLevel3,
                               .SpecialAttackLevel = card->SpecialAttackLevel,
                               .OverdriveAttackLevel = card->overdriveAttackLevel,
                               .ProtectFlag = card->ProtectFlag,
                               .UserCd = account.UserId,
                               .CharacterCardId = card->CharacterCardId,
                               .RegisterDate = card->RegisterDate});
  }
  return seen;
}

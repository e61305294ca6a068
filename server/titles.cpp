// Titles, and the conditions for earning them.
#include <algorithm>
#include <set>

#include "game/core/collections.h"
#include "game/player/league_ranks.h"
#include "game/quest/quest_rules.h"
#include "server/clock.h"
#include "server/library.h"
#include "server/titles.h"

namespace {

constexpr int RiceBall = 1004, Fuwari = 19, Isana = 13, Yoiyami = 24, Sea = 3;

int CharacterOf(int cardId) {
  const auto& card = CharacterCardMap.OrFirst(cardId);
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
  return CharacterSeriesMap.OrFirst(look.CharacterSeriesId).CharacterId;
}

// ---- conditions

using Ask = bool (*)(const Account& player, const Deeds& deeds, int number);

bool Always(const Account&, const Deeds&, int) { return true; }
bool HasLevel(const Account& player, const Deeds&, int level) { return player.Info.Level() >= level; }
bool HasKinds(const Account& player, const Deeds&, int kinds) {
  return std::ssize(player.Library.LibraryCharacters) >= kinds;
}
bool HasWon(const Account& player, const Deeds&, int story) {
  return StatusOf(player.Quests, story) >= QuestEnums::ClearStatus::Cleared;
}
bool HasWonSeries(const Account& player, const Deeds& deeds, int series) {
  const auto stories = QuestStoryGroupedMap.Find(series);
  return stories.begin() != stories.end() && std::ranges::all_of(stories, [&](const QuestStoryModel& story) {
           return HasWon(player, deeds, story.QuestStoryId);
         });
}
bool HasReadAll(const Account& player, const Deeds& deeds, int) {
  return std::ranges::all_of(QuestSeriesMap, [&](const QuestSeriesModel& series) {
    return series.QuestCategory != QuestEnums::Category::MainStory || HasWonSeries(player, deeds, series.QuestSeriesId);
  });
}
bool HasMet(const Account& player, const Deeds&, int series) {
  std::set<int> known;
  for (const auto& card : player.Library.LibraryCharacters) known.insert(CharacterOf(card.CharacterCardId));
  return std::ranges::all_of(CharacterSeriesMap, [&](const CharacterSeriesModel& row) {
    return row.SeriesId != series || known.contains(row.CharacterId);
  });
}
bool HasCardsOf(const Account& player, const Deeds&, int character) {
  const auto isOf = [=](const auto& card) { return CharacterOf(card->CharacterCardId) == character; };
  return std::ranges::count_if(player.Characters, isOf) >= (character == Fuwari ? 3 : 1);
}
bool HasBroken(const Account& player, const Deeds&, int sheets) {
  return std::ranges::any_of(player.Characters, [=](const auto& card) { return card->LimitBreak >= sheets; });
}
bool HasMastered(const Account& player, const Deeds&, int level) {
  return std::ranges::any_of(player.Characters, [=](const auto& card) {
    const int skills[] = {card->AbilityLevel1, card->AbilityLevel2, card->AbilityLevel3, card->SpecialAttackLevel};
    return std::ranges::count(skills, 0) < 4 &&
           std::ranges::all_of(skills, [=](int skill) { return skill == 0 || skill >= level; });
  });
}
bool HadRank(const Account& player, std::string_view name) {
  return std::ranges::any_of(LeagueRankMap.All(), [&](const LeagueRankModel& rank) {
    return rank.RankName == name && HasReached(player.Info.Leagues, rank);
  });
}
bool WasBonfire(const Account& player, const Deeds&, int) { return HadRank(player, "篝火"); }
bool WasShootingStar(const Account& player, const Deeds&, int) { return HadRank(player, "流星"); }
template <auto Deed>
bool HasDone(const Account&, const Deeds& deeds, int times) {
  return int(deeds.*Deed) >= times;
}

struct Title {
  int Id;
  Ask Earned;
  int Number = 1;
};
constexpr Title Titles[] = {{1, Always},
                            {2, HasLevel, 10},
                            {3, HasKinds, 40},
                            {4, WasBonfire},
                            {5, HasMet, Sea},
                            {6, HasWon, 103},
                            {7, HasReadAll},
                            {8, HasCardsOf, Fuwari},
                            {9, HasWon, 111},
                            {10, HasDone<&Deeds::Meals>, 50},
                            {11, HasDone<&Deeds::NightWins>, 10},
                            {12, HasDone<&Deeds::HasRisen>},
                            {13, HasDone<&Deeds::WhaleWins>, 100},
                            {14, HasWonSeries, 4001},
                            {15, HasWon, 134},
                            {16, HasWonSeries, 6001},
                            {17, HasWon, 143},
                            {18, HasBroken, 1},
                            {19, HasMastered, 10},
                            {20, HasKinds, 60},
                            {21, WasShootingStar},
                            {22, HasDone<&Deeds::ShipsLed>},
                            {23, HasDone<&Deeds::Wins>, 1000},
                            {24, HasCardsOf, Yoiyami}};

}  // namespace

void NoteShipLed(World& world, const Account& player) { ++world.EditOrAdd(DeedsOfPlayers, player.UserId)->ShipsLed; }

void NoteBattle(World& world, const Account& player, bool isWon) {
  const auto deeds = world.EditOrAdd(DeedsOfPlayers, player.UserId);
  deeds->Meals += int(std::ranges::count(player.BattleItems, RiceBall));
  deeds->HasRisen |= isWon && deeds->HasLost;
  deeds->HasLost = !isWon;
  if (!isWon) return;
  ++deeds->Wins;
  deeds->NightWins += FormatDate(Now(), "HHmmss") < "050000";
  const bool hasWhale = player.LentCard > 0 && CharacterOf(player.LentCard) == Isana;
  deeds->WhaleWins += hasWhale || std::ranges::any_of(player.Fighters, [&](const std::string& code) {
                        const auto card = FindBy(player.Characters, &UserCharacterModel::ObjectCd, code);
                        return card && CharacterOf(card->CharacterCardId) == Isana;
                      });
}

bool AwardTitles(World& world, Account& player) {
  const auto known = world.Read(DeedsOfPlayers, player.UserId);
  const Deeds deeds = known ? *known : Deeds();
  auto& titles = player.Library.LibraryAchievements;
  const std::size_t before = titles.size();
  for (const Title& title : Titles) {
    const bool isNew =
        AchievementMap.Find(title.Id) && !FindBy(titles, &UserLibraryAchievement::AchievementId, title.Id);
    if (!isNew || !title.Earned(player, deeds, title.Number)) continue;
    titles.push_back({.AchievementId = title.Id, .RegisterDate = ServerDate()});
    NoteNew(player, LibraryEnums::Type::Achievement, title.Id);
  }
  return titles.size() > before;
}

void AwardTitles(World& world, Account& player, UserResponse& answer) {
  if (AwardTitles(world, player)) answer.Libraries = LibraryOf(player);
}

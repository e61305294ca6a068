#pragma once

namespace TransitionEnums {

// The targets of banners, missions and shops. 0 or less: none.
enum class TransitionTo : int {
  Title = 1,
  Mypage = 2,
  Profile = 3,
  Quest = 4,
  LeagueS = 5,
  LeagueA = 6,
  Exhibition = 7,
  HellTournament = 8,
  Customize = 9,
  Gacha = 10,
  Deck = 11,
  Shop = 12,
  Exchange = 13,
  Guild = 14,
  Card = 15,
  PointExchange = 16,
  Training = 17,
  LibraryCard = 18,
  LibrarySecretCard = 19,
  LibraryAchievement = 20,
  LibraryTagSkill = 21,
  EventQuest = 22,
  FreeQuest = 23,
  LimitBreakBattle = 24,
};

}  // namespace TransitionEnums

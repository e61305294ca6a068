#pragma once

namespace QuestEnums {

enum class Category : int {
  None = -1,
  MainStory = 1,
  FreeQuest = 2,
  Event_Descendent = 3,
  Event_Medal = 4,
  LimitBreak = 5,
  Event_Challenge = 6,
};

// The kinds of quests that a screen lists.
enum class QuestPattern : int {
  None = -1,
  Main = 1,
  Free = 2,
  Descendent = 3,
  Event = 4,
  LimitBreak = 5,
  Challenge = 6,
};

enum class Difficulty : int { Easy = 1, Normal = 2, Hard = 3, Extreme = 4, Hell = 5, Daemon = 6 };

// The feature that an episode's battle belongs to.
enum class QuestBattleType : int { Quest = 0, LimitBreak = 1, GuildOffer = 2 };

// How far the player has come with an episode or a story.
enum class ClearStatus : int { New = 0, InProgress = 1, Cleared = 2, Completed = 3 };

// The owner of a fighter.
enum class PlayerStatus : int { None = -1, Me = 0, Friend = 1, Guest = 2 };

// When a scene is played.
enum class AdvType : int { BeforeInGame = 1, AfterInGame = 2, Prologue = 3, Epilogue = 4, Any = 100 };

// The numbers of fighters (hundreds) and supporters (ones) in a team.
enum class FormationCapacity : int {
  None = 0,
  OneZero = 100,
  TwoZero = 200,
  TwoOne = 201,
  ThreeZero = 300,
  ThreeOne = 301,
  ThreeTwo = 302,
  FourZero = 400,
  FourOne = 401,
  FourTwo = 402,
  FourThree = 403,
  FiveZero = 500,
  FiveOne = 501,
  FiveTwo = 502,
  FiveThree = 503,
  FiveFour = 504,
};

// The effects of items that are taken into a battle.
enum class BattleItemType : int {
  GaugeUpAtBeginning = 1,
  PlayerExpUpAtClear = 2,
  CharacterExpUpAtClear = 3,
  AllHpUp = 4,
  AllAtkUp = 5,
  AllDefUp = 6,
  LimitBreakClearCountAddedAtDifficulty1 = 7,
  LimitBreakClearCountAddedAtDifficulty2 = 8,
  LimitBreakClearCountAddedAtDifficulty3 = 9,
  LimitBreakClearCountAddedAtDifficulty4 = 10,
  LimitBreakClearCountAddedAtDifficulty5 = 11,
};

}  // namespace QuestEnums

#pragma once

namespace TutorialEnums {

// Functions with an explanation that is shown when they are first opened.
enum class FunctionType : int {
  None = 0,
  SkillFortify = 1,
  LimitBreak = 2,
  PointExchange = 3,
  Guild = 4,
  Training = 5,
  DeckFormation = 6,
  ALeague = 7,
  SLeague = 8,
  Exhibition = 9,
  LoginBonus = 10,
  Friend = 11,
  Customize = 12,
};

}  // namespace TutorialEnums

namespace TutorialConst {

// The steps of the tutorial that are saved.
inline constexpr int BattleEnd = 130, NameEdit = 140, Drawn = 170, Formed = 250, TrainingStart = 260, TrainingEnd = 270,
                     FirstWin = 330, SecondWin = 400, FinishStep = 440;

// The explanations that the player has already seen, one bit each.
enum class Flags : int {
  LimitBreak = 1,
  SkillFortify = 2,
  PointExchange = 4,
  LeagueA = 8,
  LeagueS = 16,
  Guild = 32,
  Customize = 64,
};
inline constexpr int AllFlags = 127;

}  // namespace TutorialConst

// Every screen of the game. The names are part of the master data's links.
#pragma once
#include <string_view>

enum class SceneNames {
  BattleShip = -1,
  Undefined = -2,
  Download = 0,
  Logbo,
  Customize,
  MiscQuests,
  LimitBreakQuest,
  Boot,
  Top,
  Mypage,
  QuestStory,
  QuestEpisode,
  InGame,
  InGameResult,
  QuestFormation,
  Friend,
  Shop,
  Guild,
  Adventure,
  InGameAdv,
  DeckFormation,
  Profile,
  CharacterList,
  CharacterStrength,
  CharacterSell,
  CharacterTraining,
  Gacha,
  League,
  CharacterDetail,
  Exhibition,
  EventQuest,
  WidgetPage = 1000,  // for those who build the game
  StagingPage,
};

std::string_view ToString(SceneNames scene);
// `Undefined` for a name that no screen has.
SceneNames SceneNamed(std::string_view name);

#pragma once

namespace MiscEnums {

enum class LeagueType : int { None = 0, ALeague = 1, SLeague = 2 };
enum class PvpMode : int { None = 0, Exhibition = 1, League = 2 };
enum class PvpBattleType : int { Offline = 0, Online = 1 };

enum class ItemType : int {
  Unknown = -1,
  BattleItem = 10,
  Gold = 20,
  Credit = 30,
  Medals = 40,
  TrainingTickets = 50,
  SkillFortifyItem = 60,
  GachaTicket = 70,
  FreeGem = 80,
  PaidGem = 90,
};

// The choices for the home screen.
enum class CustomizeType : int { NaviChara = 1, Costume = 2, Background = 3, BGM = 4 };

// The occasions on which the navigator speaks.
enum class NaviCharaVoiceType : int {
  Mypage = 1,
  CustomizeTop = 2,
  CustomizeChangeCharacter = 3,
  CustomizeChangeCostume = 4,
  EventQuest = 5,
  EventQuestCampaign = 6,
  FreeQuest = 7,
  FreeQuestCampaign = 8,
};

}  // namespace MiscEnums

// The kinds of sound. Their names are part of the cues.
#pragma once
#include <string>

enum class SeType {
  None,
  SELECT,
  CANCEL,
  TAB,
  SLIDE,
  GET,
  WINDOW,
  CLOSE,
  NEWS,
  OPEN,
  CHAT,
  LOGIN,
  CREDIT,
  VIDEO,
  TURN,
  RECORD,
  TITLE_1,
  POPUP,
  RESULT = 100,
  INSPIRATION,
  EXP,
  LEVEL,
  MISSION,
  REWARD,
  OTHER = 200,
  ADV = 300,
  ADV_TITLE,
};

enum class GachaSeType { None, PLAY, ATARI, HAZURE };

enum class BattleSeType {
  None,
  ATTACK,
  HIT,
  ATTACK_OVERDRIVE,
  MOVE_STEP,
  MOVE_BACK_STEP,
  GUARD,
  CHARGE,
  DOWN,
  KALTOR_MAX,
  KALTOR_BOOST,
  TIME_COUNT,
  BOSS,
  WIN,
  LOSE,
};

enum class VoiceType {
  None,
  BATTLE_ATTACK_1_1,
  BATTLE_ATTACK_1_2,
  BATTLE_ATTACK_1_3,
  BATTLE_ATTACK_2_1,
  BATTLE_ATTACK_2_2,
  BATTLE_ATTACK_2_3,
  BATTLE_ATTACK_3_1,
  BATTLE_ATTACK_3_2,
  BATTLE_ATTACK_3_3,
  BATTLE_HIT_1,
  BATTLE_HIT_2,
  BATTLE_HIT_3,
  BATTLE_START,
  BATTLE_WIN,
  BATTLE_LOSE,
  BATTLE_ATTACK_SKILL,
  BATTLE_CUTIN,
  QUEST_START,
  SPLASH,
  TITLE,
  GACHA_GET,
  MATCHING,
  TRAINING,
  GACHA,
  LOGIN,
};

// The names of cues.
std::string ToFileName(SeType type);
std::string ToFileName(GachaSeType type);
std::string ToFileName(BattleSeType type, const std::string& additional = "");
std::string ToFileName(VoiceType type, int characterId, int patternId);  // empty for none
// What most voices of a character are in; only some kinds have a sheet for each pattern.
std::string ToSheetName(VoiceType type, int characterId, int patternId);

// The types of sounds. Their names are part of the cues' names.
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

// The name of the cue for each type.
std::string ToFileName(SeType type);
std::string ToFileName(GachaSeType type);
std::string ToFileName(BattleSeType type, const std::string& additional = "");
std::string ToFileName(VoiceType type, int characterId, int patternId);  // empty when there is no such voice
// The sheet that contains the voice. Some types have a sheet for each voice pattern; all others of a character share
// one.
std::string ToSheetName(VoiceType type, int characterId, int patternId);

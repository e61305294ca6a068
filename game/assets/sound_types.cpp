#include "game/assets/sound_types.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "engine/base/format.h"

namespace {

struct CueName {
  int Type;
  const char* Name;
};
template <class Type>
std::string NameOf(Type type, std::span<const CueName> names) {
  const auto found = std::ranges::find(names, int(type), &CueName::Type);
  return found == names.end() ? std::to_string(int(type)) : found->Name;
}

constexpr CueName Common[] = {
    {0, "None"},     {1, "SELECT"},        {2, "CANCEL"},     {3, "TAB"},     {4, "SLIDE"},     {5, "GET"},
    {6, "WINDOW"},   {7, "CLOSE"},         {8, "NEWS"},       {9, "OPEN"},    {10, "CHAT"},     {11, "LOGIN"},
    {12, "CREDIT"},  {13, "VIDEO"},        {14, "TURN"},      {15, "RECORD"}, {16, "TITLE_1"},  {17, "POPUP"},
    {100, "RESULT"}, {101, "INSPIRATION"}, {102, "EXP"},      {103, "LEVEL"}, {104, "MISSION"}, {105, "REWARD"},
    {200, "OTHER"},  {300, "ADV"},         {301, "ADV_TITLE"}};
constexpr CueName Battle[] = {{0, "None"},      {1, "ATTACK"},         {2, "HIT"},           {3, "ATTACK_OVERDRIVE"},
                              {4, "MOVE_STEP"}, {5, "MOVE_BACK_STEP"}, {6, "GUARD"},         {7, "CHARGE"},
                              {8, "DOWN"},      {9, "KALTOR_MAX"},     {10, "KALTOR_BOOST"}, {11, "TIME_COUNT"},
                              {12, "BOSS"},     {13, "WIN"},           {14, "LOSE"}};

constexpr const char* Voices[] = {"",
                                  "VOX_BATTLE_ATTACK_{0}_1_1",
                                  "VOX_BATTLE_ATTACK_{0}_1_2",
                                  "VOX_BATTLE_ATTACK_{0}_1_3",
                                  "VOX_BATTLE_ATTACK_{0}_2_1",
                                  "VOX_BATTLE_ATTACK_{0}_2_2",
                                  "VOX_BATTLE_ATTACK_{0}_2_3",
                                  "VOX_BATTLE_ATTACK_{0}_3_1",
                                  "VOX_BATTLE_ATTACK_{0}_3_2",
                                  "VOX_BATTLE_ATTACK_{0}_3_3",
                                  "VOX_BATTLE_HIT_{0}_1",
                                  "VOX_BATTLE_HIT_{0}_2",
                                  "VOX_BATTLE_HIT_{0}_3",
                                  "VOX_BATTLE_START_{0}_{1}",
                                  "VOX_BATTLE_WIN_{0}_{1}",
                                  "VOX_BATTLE_LOSE_{0}_{1}",
                                  "VOX_BATTLE_ATTACK_{0}",
                                  "VOX_BATTLE_CUTIN_{0}",
                                  "VOX_QUEST_START{0}_{1}",
                                  "VOX_TITLE_{0}_01",
                                  "VOX_TITLE_{0}_02",
                                  "VOX_GACHA_GET_{0}_{1}",
                                  "VOX_MATCHING_{0}_{1}",
                                  "VOX_TRAINING_{0}_{1}",
                                  "VOX_GACHA_{0}_{1}",
                                  "VOX_LOGIN_{0}_{1}"};
static_assert(std::size(Voices) == std::size_t(VoiceType::LOGIN) + 1);

}  // namespace

std::string ToFileName(SeType type) {
  const int number = int(type);
  const char* group = number < 100 ? "SE_COM_" : number > 100 && number < 200 ? "SE_RESULT_" : "SE_";
  return group + NameOf(type, Common);
}

std::string ToFileName(GachaSeType type) {
  if (type == GachaSeType::PLAY) return "SE_GACHA";
  return type == GachaSeType::ATARI ? "SE_GACHA_ATARI" : "SE_GACHA_HAZURE";
}

std::string ToFileName(BattleSeType type, const std::string& additional) {
  const std::string name = "SE_BATTLE_" + NameOf(type, Battle);
  return type == BattleSeType::ATTACK || type == BattleSeType::HIT ? name + "_" + additional : name;
}

std::string ToFileName(VoiceType type, int characterId, int patternId) {
  const std::size_t number = std::size_t(type);
  return number < std::size(Voices) ? Format(Voices[number], characterId, patternId) : "";
}

std::string ToSheetName(VoiceType type, int characterId, int patternId) {
  const bool isCommon = type <= VoiceType::BATTLE_HIT_2 || type == VoiceType::SPLASH || type == VoiceType::TITLE;
  return Format("Voice_{0}_{1}", characterId, isCommon ? 0 : patternId);
}

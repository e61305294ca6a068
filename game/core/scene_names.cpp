#include "game/core/scene_names.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {
using enum SceneNames;
constexpr std::pair<SceneNames, std::string_view> Names[] = {
    {BattleShip, "BattleShip"},
    {Download, "Download"},
    {Logbo, "Logbo"},
    {Customize, "Customize"},
    {MiscQuests, "MiscQuests"},
    {LimitBreakQuest, "LimitBreakQuest"},
    {Boot, "Boot"},
    {Top, "Top"},
    {Mypage, "Mypage"},
    {QuestStory, "QuestStory"},
    {QuestEpisode, "QuestEpisode"},
    {InGame, "InGame"},
    {InGameResult, "InGameResult"},
    {QuestFormation, "QuestFormation"},
    {Friend, "Friend"},
    {Shop, "Shop"},
    {Guild, "Guild"},
    {Adventure, "Adventure"},
    {InGameAdv, "InGameAdv"},
    {DeckFormation, "DeckFormation"},
    {Profile, "Profile"},
    {CharacterList, "CharacterList"},
    {CharacterStrength, "CharacterStrength"},
    {CharacterSell, "CharacterSell"},
    {CharacterTraining, "CharacterTraining"},
    {Gacha, "Gacha"},
    {League, "League"},
    {CharacterDetail, "CharacterDetail"},
    {Exhibition, "Exhibition"},
    {EventQuest, "EventQuest"},
    {WidgetPage, "WidgetPage"},
    {StagingPage, "StagingPage"},
};
}  // namespace

std::string_view ToString(SceneNames scene) {
  const auto found = std::ranges::find(Names, scene, &std::pair<SceneNames, std::string_view>::first);
  return found == std::end(Names) ? "" : found->second;
}

SceneNames SceneNamed(std::string_view name) {
  const auto found = std::ranges::find(Names, name, &std::pair<SceneNames, std::string_view>::second);
  return found == std::end(Names) ? Undefined : found->first;
}

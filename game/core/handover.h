// One screen hands data to the next through named keys: `GachaId.Set(7)`, and there `auto id = GachaId.Take()`.
#pragma once
#include <any>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/app.h"
#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/master/quest_enums.h"

// What was handed over and not yet taken.
class DataManager : public Manager {
 public:
  void Set(const std::string& key, std::any value) { _values[key] = std::move(value); }
  std::any Get(const std::string& key) const { return GetOrDefault(_values, key); }
  bool Contains(const std::string& key) const { return _values.contains(key); }
  void Remove(const std::string& key) { _values.erase(key); }
  void Reset() override { _values.clear(); }

 private:
  std::map<std::string, std::any> _values;
};

template <class T>
struct Key {
  const char* Name;
  void Set(T value) const { App::Get<DataManager>().Set(Name, std::move(value)); }
  std::optional<T> Peek() const {
    const std::any value = App::Get<DataManager>().Get(Name);
    const T* held = std::any_cast<T>(&value);
    return held ? std::optional<T>(*held) : std::nullopt;
  }
  std::optional<T> Take() const {
    std::optional<T> value = Peek();
    Drop();
    return value;
  }
  void Drop() const { App::Get<DataManager>().Remove(Name); }
};

// Marks that a screen was entered from a menu of the home screen, which opens that menu again on the way back.
inline constexpr Key<int> QuestMenu{"QUEST_MENU"}, BattleMenu{"BATTLE_MENU"}, CharacterMenu{"CHARACTER_MENU"};
// Marks that such a menu was opened on another screen: it does not open again on the way back home.
inline constexpr Key<int> QuestFromMenu{"QUEST_FROM_MENU"}, BattleFromMenu{"BATTLE_FROM_MENU"};
inline constexpr Key<int> CharacterFromMenu{"CHARACTER_FROM_MENU"};
// The account is stopped.
inline constexpr Key<bool> BannedStatus{"BANNED_STATUS"};

// Links lead to these screens with something to show there.
inline constexpr Key<int> TransitionMainSeries{"TRANSITION_MAIN_SERIES"}, GachaId{"GACHA_ID"};
inline constexpr Key<int> TransitionFreeSeries{"TRANSITION_FREE_SERIES"},
    TransitionEventSeries{"TRANSITION_EVENT_SERIES"};
inline constexpr Key<std::vector<QuestEnums::QuestPattern>> QuestPatterns{"QUEST_PATTERN_KEY"};
inline constexpr Key<std::string> CharacterListSelected{"CHARACTER_LIST_SELECTED"};

// The episode for which the screen QuestFormation chooses the fighters; it also starts the battle.
struct FormationContext {
  int EpisodeId = 0;
  QuestEnums::QuestBattleType Type = QuestEnums::QuestBattleType::Quest;
};
inline constexpr Key<FormationContext> FormationFor{"FORMATION_CONTEXT"};
// The card whose limit a battle helps to break, and the panel of its sheet.
struct LimitBreakContext {
  std::string FortifyCharacterCd;
  int LimitBreakId = 0, LimitBreakSheet = 0, PanelNum = 0, Difficulty = 0;
  std::string GuildPlayerCd = {};  // whose card it is, when somebody of the guild has asked for help
  bool IsForMate() const { return !GuildPlayerCd.empty(); }
};
inline constexpr Key<LimitBreakContext> LimitBreakFor{"LIMIT_BREAK_TO_FORMATION"};
// Where a card grows, its sheets are shown first: once, and with the card that a battle was for.
inline constexpr Key<bool> ToLimitBreak{"LBQUEST_TO_LIMIT_BREAK"};
inline constexpr Key<std::string> FromLimitBreakBattle{"INGAME_TO_LIMIT_BREAK"};
inline constexpr Key<int> DeckIndex{"DECK_INDEX"};  // the team that its screens show first, from 0

// What to fetch on the download screen, and where it leads.
inline constexpr Key<bool> FullDownload{"FullDownload"}, SkipDownloadCheck{"SKIP_DOWNLOAD_CHECK"};
inline constexpr Key<SceneNames> DownloadTransition{"DOWNLOAD_TRANSITION"};

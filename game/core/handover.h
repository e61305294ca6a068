// What the session remembers between its screens: `DeckIndex.Set(2)`, and elsewhere `DeckIndex.Peek()`. What a screen
// is to show is given to it on the way there (game/core/screen.h).
#pragma once
#include <any>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/app.h"
#include "game/core/collections.h"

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

// The series of the main story that the player saw last.
inline constexpr Key<int> MainSeriesSeen{"TRANSITION_MAIN_SERIES"};
inline constexpr Key<int> DeckIndex{"DECK_INDEX"};  // the team that its screens show first, from 0

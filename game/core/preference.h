// The player's last choice in a control: `Preference<int>("sort", ForgetAtStart).Set(3)`.
#pragma once
#include <algorithm>
#include <concepts>
#include <string>

#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "engine/ui/toggle.h"

enum Remember { Always, ForgetAtStart };

template <class T>
  requires std::same_as<T, int> || std::same_as<T, std::string>
class Preference {
 public:
  explicit Preference(std::string key, Remember remember = Always) : _key(std::move(key)), _remember(remember) {}

  bool IsSet() const { return Values().Has(_key); }
  T Get(T otherwise = {}) const {
    if constexpr (std::same_as<T, int>) {
      return Values().GetInt(_key, otherwise);
    } else {
      return Values().GetText(_key, std::move(otherwise));
    }
  }
  void Set(T value) const {
    if constexpr (std::same_as<T, int>) {
      Values().SetInt(_key, value);
    } else {
      Values().SetText(_key, std::move(value));
    }
  }

 private:
  struct ThisRun : Store {};
  Store& Values() const {
    if (_remember == ForgetAtStart) return App::Get<ThisRun>();
    return App::Get<Preferences>();
  }
  std::string _key;
  Remember _remember;
};

// Selects the last choice again, and remembers new ones.
inline void RestoreAndKeep(Choice& choice, Preference<int> where, int atFirst = 0) {
  choice.Index = std::clamp(where.Get(atFirst), 0, std::max(choice.Count() - 1, 0));
  choice.Index.Listen(&choice, [where = std::move(where)](int index) { where.Set(index); });
}

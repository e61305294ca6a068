// One screen asks another for a choice:
//
//   const Asker asker = MakeAsker();
//   while (const auto code = co_await Choose(SceneNames::CharacterList, ChosenCharacter, asker))
//     if (co_await Accept(*code)) co_return Back();
//
// Only the task that asked last gets the answer, and only while it lives.
#pragma once
#include "game/core/handover.h"
#include "game/core/upward.h"

// Held only by the task that waits for the choice. True once it has asked.
using Asker = std::shared_ptr<bool>;
inline Asker MakeAsker() { return std::make_shared<bool>(false); }

inline constexpr Key<std::weak_ptr<bool>> LastAsker{"LAST_ASKER"};
inline Asker WhoAsks() { return LastAsker.Peek().value_or(std::weak_ptr<bool>()).lock(); }

// Goes to the screen at the first call, and returns what the player chooses there. Nothing once the player has left it
// or another task asks.
template <class T>
Task<std::optional<T>> Choose(Destination to, Key<T> chosen, Asker asker) {
  const SceneName from = to.Scene;
  if (!std::exchange(*asker, true)) {
    LastAsker.Set(asker);
    chosen.Drop();
    Go(std::move(to));
    co_await Until([from] { return FrontScene() == from; });
  }
  const auto isOver = [from, asker] { return !IsOpen(from) || WhoAsks() != asker; };
  co_await Until([=] { return chosen.Peek() || isOver(); });
  if (isOver()) co_return std::nullopt;
  co_return chosen.Take();
}

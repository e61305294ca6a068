// One screen asks another for a choice:
//
//   while (const auto code = co_await Choose(SceneNames::CharacterList, ChosenCharacter))
//     if (co_await Accept(*code)) co_return Back();
#pragma once
#include "game/core/handover.h"
#include "game/core/upward.h"

// Goes to the screen unless it is in front, and gives what the player chooses there; nothing once the player has left
// it.
template <class T>
Task<std::optional<T>> Choose(SceneNames from, Key<T> chosen) {
  if (FrontScene() != from) {
    chosen.Drop();
    Go(from);
    co_await Until([from] { return FrontScene() == from; });
  }
  co_await Until([=] { return chosen.Peek() || !IsOpen(from); });
  co_return chosen.Take();
}

// Other screens ask the player for a card of the list:
//
//   const CardQuestion question{DeckSet, [this](const auto& card) { return MarksFor(card); }};
//   while (const auto code = co_await ChooseCard(question)) if (co_await Accept(*code)) co_return Back();
#pragma once
#include "game/character/card_marks.h"
#include "game/core/choose.h"
#include "game/core/record_changes.h"

struct CardQuestion {
  CharacterEnums::Modes Mode = CharacterEnums::Modes::Normal;
  std::function<CardMarks(const UserCharacterModel&)> Marks = {};  // asked for each icon that is shown
  std::function<void(Node& below)> Footer = {};                    // adds nodes below the list
  std::string Advised = {};                                        // the card that the tutorial points at; empty: any
  std::function<void()> Rearranged = {};  // called when the player has changed the filter or the order
  Asker By = MakeAsker();
};
namespace SceneNames {
inline constexpr Screen<CardQuestion> CharacterList{"CharacterList"};
}
inline constexpr Key<std::string> ChosenCharacter{"CHARACTER_CHOSEN"};

// Returns the code of the card that the player taps. Nothing once the player has left the list, or another screen asks.
inline Task<std::optional<std::string>> ChooseCard(CardQuestion question) {
  const Asker asker = std::exchange(question.By, nullptr);  // the list must not keep the asker alive
  if (*asker) RecordChanged();                              // updates the marks in the list
  return Choose(SceneNames::CharacterList(std::move(question)), ChosenCharacter, asker);
}

// The titles that somebody has earned.
#pragma once
#include "server/account.h"

// What titles ask for and nobody else counts.
struct Deeds {
  RECORD((int, Wins, "wins"), (int, NightWins, "nightWins"), (int, WhaleWins, "whaleWins"), (int, Meals, "meals"),
         (bool, HasLost, "lost"), (bool, HasRisen, "risen"),  // the last fight was lost; a fight after it was won
         (int, ShipsLed, "shipsLed"))                         // first when they came in
};
inline constexpr Kind<Deeds> DeedsOfPlayers{"deeds"};  // by the player's id

void NoteBattle(World& world, const Account& player, bool isWon);  // before its fighters and items are forgotten
void NoteShipLed(World& world, const Account& player);
// True when the player has earned a new one.
bool AwardTitles(World& world, Account& player);
void AwardTitles(World& world, Account& player, UserResponse& answer);  // which tells of it

// The titles that players earn.
#pragma once
#include "server/account.h"

// Counters that only titles need.
struct Deeds {
  RECORD((int, Wins, "wins"), (int, NightWins, "nightWins"), (int, WhaleWins, "whaleWins"), (int, Meals, "meals"),
         (bool, HasLost, "lost"), (bool, HasRisen, "risen"),  // the last fight was lost; a fight after it was won
         (int, ShipsLed, "shipsLed"))                         // battleship events that ended in first place
};
inline constexpr Kind<Deeds> DeedsOfPlayers{"deeds"};  // by the player's id

void NoteBattle(World& world, const Account& player,
                bool isWon);  // call it before the fighters and items of the battle are cleared
void NoteShipLed(World& world, const Account& player);
// True when the player has earned a new one.
bool AwardTitles(World& world, Account& player);
void AwardTitles(World& world, Account& player, UserResponse& answer);  // adds it to the answer

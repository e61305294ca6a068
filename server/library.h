// What stands in a player's collection, and what of it is new. See library_endpoints.cpp.
#pragma once
#include "server/account.h"

// Marks something as new; each full set raises the collection's bonus.
void NoteNew(Account& player, LibraryEnums::Type type, int id);
// As it is told: with the items that are held now.
UserLibraryModel LibraryOf(const Account& player);

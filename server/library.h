// The player's collection. Defined in library_endpoints.cpp.
#pragma once
#include "server/account.h"

// Marks an entry as new. A complete set raises the collection's bonus.
void NoteNew(Account& player, LibraryEnums::Type type, int id);
// The record that is sent. It includes the player's items.
UserLibraryModel LibraryOf(const Account& player);

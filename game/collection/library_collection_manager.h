// The player's collection.
#pragma once
#include "engine/scene/app.h"
#include "game/collection/user_library_model.h"

class LibraryCollectionManager : public Manager {
 public:
  UserLibraryModel Library;
  void Reset() override { Library = {}; }
};

// How new the server's tables, recordings and movies are, as clients know it: a number for each. It rises when the
// content is another than before, whatever the times of files say: those may go back with a folder that was copied.
#pragma once
#include <filesystem>

#include "server/world.h"

// Tables begin with the present day, since clients may have theirs from another world.
int EditionOfTable(World& world, const std::string& name, std::string_view rows);
// A client holds a newer one, which this world has never given: it must fetch ours.
int EditionAbove(World& world, const std::string& name, int held);
// Recordings and movies are large: their size tells too whether a client has the right one.
int EditionOfFile(World& world, const std::filesystem::path& file);

// Version numbers of tables, sounds and movies, which tell clients what to download. A number rises when the content
// changes. File times are not used: copied folders may have old ones.
#pragma once
#include <filesystem>

#include "server/world.h"

// The first number of a table is the date, because clients may have tables from another server.
int EditionOfTable(World& world, const std::string& name, std::string_view rows);
// The client's number is higher than any this server has given. Returns a still higher one, so that the client
// downloads the table.
int EditionAbove(World& world, const std::string& name, int held);
// For sounds and movies. Clients also compare the size.
int EditionOfFile(World& world, const std::filesystem::path& file);

// What is done to JSON text as such. Records read and write it themselves (record.h).
#pragma once
#include <string>
#include <string_view>

std::string InAscii(std::string_view json);  // every letter outside ASCII becomes its number: \u706b

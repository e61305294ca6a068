// JSON as plain text. Records read and write it themselves (record.h).
#pragma once
#include <string>
#include <string_view>

std::string InAscii(std::string_view json);  // escapes everything outside ASCII: \u706b

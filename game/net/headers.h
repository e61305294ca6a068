// The headers by which the server knows the program.
#pragma once
#include <string>
#include <utility>
#include <vector>

std::vector<std::pair<std::string, std::string>> ClientHeaders(const std::string& masterVersion);
// What it runs on, for signed calls only.
std::string UserAgent();

// The HTTP headers that identify the program.
#pragma once
#include <string>
#include <utility>
#include <vector>

std::vector<std::pair<std::string, std::string>> ClientHeaders(const std::string& masterVersion);
// Describes the device. Only signed calls send it.
std::string UserAgent();

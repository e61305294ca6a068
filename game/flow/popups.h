// Opens popups by name, with sample data, to look at them and try them.
#pragma once
#include <string_view>
#include <vector>

// False when the name is unknown.
bool OpenPopup(std::string_view name);
std::vector<std::string_view> PopupNames();

// The popups that can be opened by their name, with sample data: to look at them and to try them.
#pragma once
#include <string_view>
#include <vector>

// False when there is none of this name.
bool OpenPopup(std::string_view name);
std::vector<std::string_view> PopupNames();

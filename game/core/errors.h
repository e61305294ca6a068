// The error messages for the player. Each feature has a table. A status that it lacks is looked up in the common table
// in errors.cpp.
#pragma once
#include <span>
#include <string>
#include <string_view>

struct ErrorRow {
  int Status;
  const char* Title;
  const char* Message;
  bool ToTitle = false;  // whether the game returns to the title after the dialog
};
using ErrorTable = std::span<const ErrorRow>;

struct ErrorText {
  std::string Title, Message;  // both empty: no dialog
  bool ToTitle = false;
};
// Looks in the feature's table, then in the common one. Otherwise returns the text of a system error.
ErrorText FindError(int status, ErrorTable feature = {});
// "バトル機能メンテナンス" and its message.
ErrorText PartialMaintenanceText(std::string_view feature);

// What the player reads when a call fails, by feature. A status that a feature does not list is looked up in the common
// table (errors.cpp).
#pragma once
#include <span>
#include <string>
#include <string_view>

struct ErrorRow {
  int Status;
  const char* Title;
  const char* Message;
  bool ToTitle = false;  // closing the dialog leads back to the title
};
using ErrorTable = std::span<const ErrorRow>;

struct ErrorText {
  std::string Title, Message;  // both empty: nothing is shown
  bool ToTitle = false;
};
// The feature's text for a status, else the common one, else that of a system error.
ErrorText FindError(int status, ErrorTable feature = {});
// "バトル機能メンテナンス" and its message.
ErrorText PartialMaintenanceText(std::string_view feature);

#include "game/gui/leave_guard.h"

#include "game/gui/dialogs.h"

Task<bool> LeaveGuards::MayLeave() {
  if (_held.empty()) co_return true;
  const LeaveGuard& guard = *_held.back();
  co_return co_await Ask(guard._title, guard._price, "やめる", guard._stay);
}

LeaveGuard::LeaveGuard(std::string title, std::string price, std::string stay)
    : _title(std::move(title)), _price(std::move(price)), _stay(std::move(stay)), _all(App::Get<LeaveGuards>()) {
  _all._held.push_back(this);
}

LeaveGuard::~LeaveGuard() { std::erase(_all._held, this); }

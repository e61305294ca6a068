#include "game/gui/stake.h"

#include "game/gui/dialogs.h"

Task<bool> Stakes::MayLeave() {
  if (_held.empty()) co_return true;
  const Stake& stake = *_held.back();
  co_return co_await Ask(stake._title, stake._price, "やめる", stake._stay);
}

Stake::Stake(std::string title, std::string price, std::string stay)
    : _title(std::move(title)), _price(std::move(price)), _stay(std::move(stay)), _all(App::Get<Stakes>()) {
  _all._held.push_back(this);
}

Stake::~Stake() { std::erase(_all._held, this); }

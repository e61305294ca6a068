#include "server/online/world_changes.h"

#include "engine/base/log.h"

bool TryChange(World& world, const std::function<void()>& change) {
  try {
    change();
    return world.Store();
  } catch (const std::exception& error) {
    world.Forget();
    Log::Error("A change of the world failed: {0}", error.what());
    return false;
  }
}

void WorldChanges::Add(std::function<void()> change) {
  if (!TryChange(_world, change)) _waiting.push_back(std::move(change));
}

void WorldChanges::Pass(float seconds) {
  if (_waiting.empty() || (_pause -= seconds) > 0) return;
  std::erase_if(_waiting, [this](const auto& change) { return TryChange(_world, change); });
  _pause = 1;
}

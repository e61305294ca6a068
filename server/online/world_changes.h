// Changes of the world that no call makes. The disk may be full, or the file unreadable for a moment.
#pragma once
#include <functional>
#include <vector>

#include "server/world.h"

// Makes a change and stores it. False when it threw or could not be stored; then nothing has changed.
bool TryChange(World& world, const std::function<void()>& change);

// Changes that must not be lost. Those that fail are tried again every second, in order.
class WorldChanges {
 public:
  explicit WorldChanges(World& world) : _world(world) {}
  void Add(std::function<void()> change);
  void Pass(float seconds);

 private:
  World& _world;
  std::vector<std::function<void()>> _waiting;
  float _pause = 0;  // seconds until the next attempt
};

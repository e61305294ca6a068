// Two players on one server.
#pragma once
#include "tests/flow/client.h"

// Their clocks go on together. With a folder, the server keeps its world there.
struct Two {
  explicit Two(const std::filesystem::path& world = {}) : A({}, world) {
    for (Client* one : {&A, &B}) one->ToHome();
  }
  bool Until(const std::function<bool()>& condition, float seconds = 20) {
    for (float past = 0; past < seconds && !condition(); past += 1 / 30.0f) Step();
    return condition();
  }
  void Step() {
    A.Game.Step(1 / 30.0f);
    B.Game.Step(1 / 30.0f);
  }
  void Sleep(float seconds) {
    Until([] { return false; }, seconds);
  }
  Client A, B{Client::OnServerOf{A}};
};

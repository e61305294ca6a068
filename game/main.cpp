#include <malloc.h>

#include <iostream>

#include "game/flow/script.h"
#include "game/flow/start.h"
#include "server/local.h"

int main(int count, char** arguments) {
  mallopt(M_MMAP_THRESHOLD, 256 << 10);  // what a picture leaves is free again at once, not a hole between small things
  try {
    StartOptions options = ReadOptions(count, arguments);
    options.OwnServer = [](const std::filesystem::path& world) {
      GameServer& server = StartInProcessServer(world);
      App::Get<InProcessServer>() = {.BeginAt = [&server](int step) { server.TutorialStep = step; },
                                     .BeginWithLevel = [&server](int level) { server.Level = level; },
                                     .BeginWithStory = [&server](int story) { server.WonStory = story; },
                                     .SetDate = [&server](const std::string& date) { server.SetDate(date); }};
    };
    return Play(options);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}

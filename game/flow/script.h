// Plays a script with one command a line. It stops at the first command that fails.
//   open NAME · tap PART · hold PART · type PART TEXT · drag PART DX DY · wait PART · gone PART · read PART [TEXT]
//   back · enter · shot FILE · film FILE SECONDS EVERY · sleep SECONDS
//   step NUMBER (the tutorial step of new players) · level NUMBER (their level) · won STORY (completes its episodes)
//   date yyyyMMddHHmmss (sets the server's date)
//   monkey SECONDS SEED (random input, then the way home)
//   patience SECONDS (how long to wait for a part) · try COMMAND (ignores a failure) · # a comment
// A film is one picture with a frame for every EVERY seconds.
#pragma once
#include <filesystem>
#include <functional>

#include "engine/ui/player.h"

// The server in this process. The functions do nothing when the server is another program.
struct InProcessServer {
  std::function<void(int)> BeginAt = [](int) {}, BeginWithLevel = BeginAt,
                           BeginWithStory = BeginAt;  // all for new players
  std::function<void(const std::string& date)> SetDate = [](const std::string&) {};
};

// Throws PlayerError: "FILE:LINE: why". Pictures are written into `shots`.
void PlayScript(App& app, const std::filesystem::path& file, const std::filesystem::path& shots);

// Waits until all pictures are drawn, then saves the frame as a PNG file.
void Shoot(App& app, const std::filesystem::path& file);

// Opens a screen or popup by name, with sample data if it needs some. False when the name is unknown.
bool OpenByName(const std::string& name);

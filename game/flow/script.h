// A scripted player: a command a line. The first one that cannot be done ends it.
//   open NAME · tap PART · hold PART · type PART TEXT · drag PART DX DY · wait PART · gone PART · read PART [TEXT]
//   back · enter · shot FILE · film FILE SECONDS EVERY · sleep SECONDS
//   step NUMBER (the tutorial step at which new players begin) · level NUMBER (theirs) · won STORY (all its episodes)
//   date yyyyMMddHHmmss (the day it is there from now on)
//   monkey SECONDS SEED (random hands, then the way home)
//   patience SECONDS (how long to wait for a part) · try COMMAND (if it can be done at once) · # a remark
// A film is one picture with a frame for every so many seconds, so that motion can be judged at a glance.
#pragma once
#include <filesystem>
#include <functional>

#include "engine/scene/player.h"

// The server within this process, if it is one.
struct ServerWithin {
  std::function<void(int)> BeginAt = [](int) {}, BeginWithLevel = BeginAt, BeginWithStory = BeginAt;  // new players
  std::function<void(const std::string& date)> SetDate = [](const std::string&) {};
};

// Throws PlayerError: "FILE:LINE: why". Pictures go into the folder `shots`.
void PlayScript(App& app, const std::filesystem::path& file, const std::filesystem::path& shots);

// Waits until all pictures are drawn, then writes the frame as PNG.
void Shoot(App& app, const std::filesystem::path& file);

// Opens a screen or popup by its name, with sample data where it needs some. False when there is none.
bool OpenByName(const std::string& name);

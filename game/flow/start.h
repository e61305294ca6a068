// How the program is started: with a window or without, by a player or by a script.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

class App;

struct StartOptions {
  bool Headless = false;
  std::string Open;                // a screen or popup to look at
  std::filesystem::path Shot;      // its picture
  std::filesystem::path Script;    // what a scripted player does
  std::filesystem::path Tour;      // all scripts of tests/tours, with pictures into this folder
  std::filesystem::path Data;      // what the program keeps
  int Width = 1334, Height = 750;  // of the window
  std::filesystem::path Settings;  // where those of the server lie
  // Gives the current App a server of its own, for a start without settings. Its world lies there; empty: nowhere.
  std::function<void(const std::filesystem::path& world)> OwnServer;
  bool Rate = false;
  bool Help = false;
};

// Throws std::invalid_argument with a clear message.
StartOptions ReadOptions(int count, char** arguments);
// The player has closed the window: for a moment it waits until the server knows what was chosen last.
void SaveAtEnd(App& app);
// The program from start to end; gives its exit status.
int Play(StartOptions options);

// The command line, and the start of the program.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

class App;

struct StartOptions {
  bool Headless = false;
  std::string Open;                // the name of a screen or popup
  std::filesystem::path Shot;      // the file for a picture of it
  std::filesystem::path Script;    // the script to play
  std::filesystem::path Tour;      // plays all scripts in tests/tours; the pictures go into this folder
  std::filesystem::path Data;      // where the account is stored
  int Width = 1334, Height = 750;  // of the window
  std::filesystem::path Settings;  // the folder with the server's settings
  // Starts a server in the current App, for a start without settings. It stores its world in this folder. Empty: it
  // stores nothing.
  std::function<void(const std::filesystem::path& world)> OwnServer;
  bool Rate = false;
  bool Help = false;
};

// Throws std::invalid_argument with a message for the user.
StartOptions ReadOptions(int count, char** arguments);
// The player has closed the window: for a moment it waits until the server knows what was chosen last.
void SaveAtEnd(App& app);
// Runs the program and returns its exit code.
int Play(StartOptions options);

// What a device offers beside its window. App::Get finds each service; a test or another system Provides its own. Where
// this one has nothing to offer, the log tells what would have happened.
#pragma once
#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/task.h"

// The programs of the desktop that the game starts.
class Desktop {
 public:
  bool Start(std::vector<std::string> command);

 private:
  std::vector<int> _started;  // until they have ended
};

// Web pages outside the game, the store's among them.
class Browser {
 public:
  virtual ~Browser() = default;
  // Addresses come from the server: all but http and https are refused. False when nothing opens.
  virtual bool Open(const std::string& url);
};

// Pictures that the player keeps: in an album of the user's own picture folder.
class Gallery {
 public:
  virtual ~Gallery() = default;
  // Where the picture may be written; the name is made safe. Nothing without such a folder.
  virtual std::optional<std::filesystem::path> PlaceFor(const std::string& album, const std::string& name);
  // The text lies in the clipboard, and the desktop opens the picture, from where it can go to anybody.
  virtual void Share(const std::string& text, const std::filesystem::path& picture);
};

// Reminders that the desktop shows while the game runs in the background.
class Notifications : public Manager {
 public:
  virtual void Schedule(const std::string& text, std::chrono::seconds fromNow);
  virtual void CancelAll();

 private:
  Task<> Remind(std::string text, float seconds);
};

// Messages from the game's makers.
class PushService {
 public:
  virtual ~PushService() = default;
  virtual std::string DeviceId(const std::string& app);  // empty: no message will come
};

// Counts what players do, for whoever advertises the game.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void Track(const std::string& event);
  virtual void TrackPurchase(const std::string& event, double amount, const std::string& currency,
                             const std::string& transaction);
};

// What is sent along when the program crashes.
class CrashLog {
 public:
  virtual ~CrashLog() = default;
  virtual void SetUser(const std::string& id);
  virtual void Add(const std::string& line);
};

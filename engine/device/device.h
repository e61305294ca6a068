// Services of the operating system besides the window. App::Get finds each one; tests replace them with App::Provide.
// What this system does not offer is only written to the log.
#pragma once
#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/task.h"

// Starts other programs of the desktop.
class Desktop {
 public:
  bool Start(std::vector<std::string> command);

 private:
  std::vector<int> _started;  // process ids of those that may still run
};

// Opens web pages in the player's browser.
class Browser {
 public:
  virtual ~Browser() = default;
  // Refuses all but http and https, since addresses come from the server. False when nothing was opened.
  virtual bool Open(const std::string& url);
};

// Saves pictures in an album inside the user's picture folder.
class Gallery {
 public:
  virtual ~Gallery() = default;
  // The path for a new picture, with unsafe characters removed from its name. Nothing when there is no picture folder.
  virtual std::optional<std::filesystem::path> PlaceFor(const std::string& album, const std::string& name);
  // Copies the text to the clipboard and opens the picture in the desktop's viewer.
  virtual void Share(const std::string& text, const std::filesystem::path& picture);
};

// Reminders that the desktop shows. They need the game to be running.
class Notifications : public Manager {
 public:
  virtual void Schedule(const std::string& text, std::chrono::seconds fromNow);
  virtual void CancelAll();

 private:
  Task<> Remind(std::string text, float seconds);
};

// Push messages of the operator.
class PushService {
 public:
  virtual ~PushService() = default;
  virtual std::string DeviceId(const std::string& app);  // empty: push messages are not available
};

// Reports events for advertising statistics.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void Track(const std::string& event);
  virtual void TrackPurchase(const std::string& event, double amount, const std::string& currency,
                             const std::string& transaction);
};

// Context for crash reports.
class CrashLog {
 public:
  virtual ~CrashLog() = default;
  virtual void SetUser(const std::string& id);
  virtual void Add(const std::string& line);
};

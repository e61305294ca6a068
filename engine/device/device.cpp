#include "engine/device/device.h"

#include <glib.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>

#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/scene/app.h"

namespace {

bool IsWebAddress(const std::string& url) {
  const std::string scheme = ToLower(url.substr(0, url.find("://")));
  return url.find("://") != url.npos && (scheme == "http" || scheme == "https");
}

// Percent-encodes everything that does not belong in a web address, so that xdg-open and the browser cannot misread it.
std::string Clean(const std::string& url) {
  std::string clean;
  for (const char c : url) {
    const bool plain = c > ' ' && c < 127 && std::string_view("\"'`<>\\^{|}").find(c) == std::string_view::npos;
    clean += plain ? std::string(1, c) : PercentEncode({&c, 1});
  }
  return clean;
}

}  // namespace

bool Desktop::Start(std::vector<std::string> command) {
  std::erase_if(_started, [](int program) { return waitpid(program, nullptr, WNOHANG) != 0; });
  std::vector<char*> arguments;
  for (std::string& argument : command) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // it goes on when the game's terminal is closed
  pid_t program = 0;
  const int error = posix_spawnp(&program, arguments[0], nullptr, &attributes, arguments.data(), environ);
  posix_spawnattr_destroy(&attributes);
  if (error == 0) {
    _started.push_back(program);
  } else {
    Log::Error("{0} does not start: {1}", command[0], std::string(strerror(error)));
  }
  return error == 0;
}

bool Browser::Open(const std::string& url) {
  if (!IsWebAddress(url)) {
    Log::Error("This is no web address: {0}", url);
    return false;
  }
  Log::Info("Opens {0}", url);
  if (!App::Current().Options().Windowed) return true;  // tests and scripts open no pages
  return App::Get<Desktop>().Start({"xdg-open", Clean(url)});
}

// Pictures taken by scripts go to the data folder, not among the user's own.
static std::filesystem::path PicturesFolder() {
  const AppOptions& options = App::Current().Options();
  if (!options.Windowed) return options.Data;
  if (const char* chosen = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES)) return chosen;  // its name is translated
  const char* home = std::getenv("HOME");
  return home ? std::filesystem::path(home) / "Pictures" : std::filesystem::path();
}

std::optional<std::filesystem::path> Gallery::PlaceFor(const std::string& album, const std::string& name) {
  const std::filesystem::path pictures = PicturesFolder();
  if (pictures.empty()) return std::nullopt;
  const auto folder = pictures / album;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  std::string safe;
  for (const char c : name) safe += std::uint8_t(c) < ' ' || c == '/' || c == '\\' ? '_' : c;
  if (safe.empty() || safe.front() == '.') safe.insert(0, "_");
  return error ? std::nullopt : std::optional(folder / safe);
}

void Gallery::Share(const std::string& text, const std::filesystem::path& picture) {
  Log::Info("Shares {0}", picture.string());
  if (!App::Current().Options().Windowed) return;
  if (Window* window = App::Current().GetWindow()) window->SetClipboard(text);
  if (!picture.empty()) App::Get<Desktop>().Start({"xdg-open", picture.string()});
}

void Notifications::Schedule(const std::string& text, std::chrono::seconds fromNow) {
  Log::Info("Reminder in {0} s: {1}", fromNow.count(), text);
  Run(Remind(text, float(fromNow.count())));
}

Task<> Notifications::Remind(std::string text, float seconds) {
  co_await Seconds(seconds, Clock::Real);
  const AppOptions& options = App::Current().Options();
  if (options.Windowed)
    App::Get<Desktop>().Start({"notify-send", "--app-name=" + options.Title, "--", options.Title, text});
}

void Notifications::CancelAll() {
  Log::Info("No more reminders");
  EndTasks();
}

std::string PushService::DeviceId(const std::string&) {
  Log::Info("No push messages on this device");
  return "";
}

void Attribution::Track(const std::string& event) { Log::Info("Event {0}", event); }
void Attribution::TrackPurchase(const std::string& event, double amount, const std::string& currency,
                                const std::string&) {
  Log::Info("Event {0}: {1} {2}", event, amount, currency);
}

void CrashLog::SetUser(const std::string& id) { Log::Info("Player {0}", id); }
void CrashLog::Add(const std::string& line) { Log::Info("{0}", line); }

#include "game/flow/start.h"

#include <algorithm>
#include <iostream>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/base/files.h"
#include "engine/device/random.h"
#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "game/art/game_pictures.h"
#include "game/assets/media_asset_manager.h"
#include "game/core/perf_hud.h"
#include "game/core/scene_names.h"
#include "game/core/settings.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/flow/script.h"
#include "game/flow/user_data.h"
#include "game/gui/loading.h"
#include "game/gui/tap_effect_control.h"
#include "game/master/master_data.h"
#include "game/player/outbox.h"

namespace {

constexpr const char* Help = R"(Usage: play [options]
  --headless          needs no display
  --open NAME         opens one screen or popup
  --shot FILE         writes its picture as PNG and ends
  --script FILE       lets a scripted player act
  --tour DIR          plays all tours and writes their pictures
  --size 1000x750     how large the window or the pictures are
  --data DIR          where the program keeps what it remembers
  --rate              shows frames a second, and memory
  --settings DIR      where the server's settings lie; without them the program is its own server
)";

constexpr const char* Title = "星影奇譚";

// A temporary folder for scripted players.
class TemporaryFolder {
 public:
  TemporaryFolder() = default;
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder() {
    std::error_code whatever;
    std::filesystem::remove_all(Path, whatever);
  }
  const std::filesystem::path Path = std::filesystem::temp_directory_path() / ("tour-" + RandomUuid());
};

// Where data is stored. A normal start keeps the account; a start for pictures or tours stores nothing.
std::filesystem::path KeptIn(const StartOptions& options) {
  if (!options.Tour.empty()) return {};
  const bool plays = !options.Headless && options.Open.empty() && options.Shot.empty() && options.Script.empty();
  if (!options.Data.empty() || !plays) return options.Data;
  return DataFolder(options.Settings.empty()
                        ? "hoshikage-alone"
                        : "hoshikage");  // accounts are known to one server only, so each has a folder
}

AppOptions OptionsOf(const StartOptions& options, const PictureSource& pictures) {
  return {.Source = &pictures,
          .Title = Title,
          .Content = ContentFolder(),
          .Data = KeptIn(options),
          .Windowed = !options.Headless && options.Shot.empty() && options.Tour.empty(),
          .Width = options.Width,
          .Height = options.Height,
          .ByHand = options.Headless || !options.Shot.empty() || !options.Tour.empty()};
}

// Uses the server from the settings, or starts one in this process. That one keeps its world beside the account.
void Connect(const StartOptions& options, const std::filesystem::path& kept = {}) {
  if (!options.Settings.empty()) return App::Get<UserBuildSettingConst>().Read(options.Settings);
  const std::filesystem::path world = kept.empty() ? kept : kept / "server";
  if (!world.empty()) std::filesystem::create_directories(world);
  options.OwnServer(world);
}

// Plays each tour with a new client. A failed one does not stop the others.
int PlayTours(const StartOptions& options, const PictureSource& pictures) {
  std::vector<std::filesystem::path> tours;
  for (const auto& entry : std::filesystem::directory_iterator(ContentFolder().parent_path() / "tests/tours"))
    tours.push_back(entry);
  std::ranges::sort(tours);
  int failed = 0;
  for (const auto& tour : tours) {
    const TemporaryFolder folder;
    AppOptions facts = OptionsOf(options, pictures);
    facts.Data = folder.Path;
    App app(std::move(facts));
    {
      App::Scope scope(app);
      Connect(options);
    }
    std::string result = "done";
    try {
      PlayScript(app, tour, options.Tour / tour.stem());
    } catch (const PlayerError& error) {
      result = error.what();
      ++failed;
      Shoot(app, options.Tour / tour.stem() / "failed.png");
    }
    std::cout << tour.stem().string() << ": " << result << std::endl;
  }
  return failed > 0;
}

void ReadSize(const std::string& text, StartOptions& options) {
  constexpr int Longest = 8192;
  char cross = 0;
  std::istringstream in(text);
  const bool read = bool(in >> options.Width >> cross >> options.Height) && cross == 'x' && in.peek() == EOF;
  if (!read || std::min(options.Width, options.Height) < 1 || std::max(options.Width, options.Height) > Longest)
    throw std::invalid_argument("a size looks like 1000x750, not " + text);
}

}  // namespace

StartOptions ReadOptions(int count, char** arguments) {
  StartOptions options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&]() -> std::string {
      if (i + 1 >= count) throw std::invalid_argument(name + " needs a value");
      return arguments[++i];
    };
    if (name == "--headless")
      options.Headless = true;
    else if (name == "--open")
      options.Open = value();
    else if (name == "--shot")
      options.Shot = value();
    else if (name == "--script")
      options.Script = value();
    else if (name == "--tour")
      options.Tour = value();
    else if (name == "--data")
      options.Data = std::filesystem::absolute(value());
    else if (name == "--size")
      ReadSize(value(), options);
    else if (name == "--settings")
      options.Settings = value();
    else if (name == "--rate")
      options.Rate = true;
    else if (name == "--help")
      options.Help = true;
    else
      throw std::invalid_argument("unknown option " + name + "; --help lists them");
  }
  if (!options.Shot.empty() && options.Open.empty()) throw std::invalid_argument("--shot needs --open");
  return options;
}

void SaveAtEnd(App& app) {
  constexpr double Longest = 3;
  EndUserTasks();  // an older value that has not gone yet would come after the newest
  TaskSlot saving;
  saving = Busy(App::Get<Outbox>().Flush());  // the window no longer takes input
  Player player(app);
  const double end = app.Now() + Longest;  // however fast the display is
  while (saving.Running() && app.Now() < end) player.Sleep(App::FrameByHand);
}

int Play(StartOptions options) {
  if (options.Help) {
    std::cout << Help;
    return 0;
  }
  GamePictures pictures;
  pictures.WhoWears = WearerOf;
  pictures.FileOf = [](std::string_view address) { return App::Get<AssetManager>().FileOf(address); };
  if (!options.Tour.empty()) return PlayTours(options, pictures);
  std::optional<TemporaryFolder> folder;
  if (!options.Script.empty() && options.Data.empty()) options.Data = folder.emplace().Path;
  const FolderClaim claim(KeptIn(options));
  if (!claim.Granted()) throw std::runtime_error("The game already runs with the folder " + KeptIn(options).string());
  App app(OptionsOf(options, pictures));
  App::Scope scope(app);
  App::Get<Preferences>(),
      App::Get<SaveStore>();  // throws now when the account's files cannot be read, before anything overwrites them
  Connect(options, folder ? std::filesystem::path() : KeptIn(options));
  App::Get<Stage>().Touches.Add<TapEffectControl>();
  if (options.Rate) App::Get<Stage>().Touches.Add<PerfHUD>();
  App::Get<MasterData>().LoadLocalMasters();
  if (!options.Open.empty() && !OpenByName(options.Open)) {
    std::cerr << "There is no screen or popup " << options.Open << ".\n";
    return 1;
  }
  if (!options.Shot.empty()) {
    Player player(app);
    if (!options.Settings.empty()) player.Haste = 1;  // the server is another process and needs real time
    player.Sleep(2.5f);                               // opening animations have ended
    Shoot(app, options.Shot);
    return 0;
  }
  if (!options.Script.empty()) {
    PlayScript(app, options.Script, ".");
    return 0;
  }
  Go(SceneNames::Top);
  app.Run();
  SaveAtEnd(app);
  return 0;
}

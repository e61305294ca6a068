#include "game/flow/script.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
#include <sstream>
#include <utility>

#include "engine/base/format.h"
#include "engine/draw/canvas.h"
#include "engine/net/http.h"
#include "game/battle/battle_screen.h"
#include "game/battle/show/staging/staging_page.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/flow/monkey.h"
#include "game/flow/popups.h"
#include "game/flow/scene_manager.h"
#include "game/player/user_manager.h"
#include "game/title/download_screen.h"

void Shoot(App& app, const std::filesystem::path& file) {
  if (!app.Options().Draws) return;  // tests run the tours without pictures
  std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
  app.Step(0);
  for (int round = 0; round < 4; ++round) {
    {
      App::Scope scope(app);
      App::Get<Pictures>().Finish();
    }
    app.Step(0);
  }
  if (!app.GetWindow() || !app.GetWindow()->Shot(file.string())) throw PlayerError("no picture " + file.string());
}

namespace {

// The frames of a film in one picture, each with its time.
class Sheet {
 public:
  explicit Sheet(int frames)
      : _canvas(std::min(frames, Columns) * Width, (frames + Columns - 1) / Columns * (Height + Line)) {
    _canvas.Box(0, 0, float(_canvas.Width()), float(_canvas.Height()), 0, Color{0, 0, 0});
  }

  void Add(const Canvas& frame, float seconds) {
    const auto x = float(_count % Columns * Width), y = float(_count / Columns * (Height + Line));
    const float scale = std::min(float(Width - Gap) / float(frame.Width()), float(Height) / float(frame.Height()));
    _canvas.Draw(frame, {x, y, float(frame.Width()) * scale, float(frame.Height()) * scale});
    _canvas.Text(Format("{0:0.00} s", seconds), x + 4, y + Height + Line / 2.0f, 14, {.Fill = Color{}});
    ++_count;
  }

  bool Write(const std::filesystem::path& file) const { return _canvas.WritePng(file.string()); }

 private:
  static constexpr int Columns = 5, Width = 384, Height = 216, Line = 22, Gap = 4;
  Canvas _canvas;
  int _count = 0;
};

void Film(App& app, Player& player, const std::filesystem::path& file, float seconds, float every) {
  constexpr int Rate = 30, MostFrames = 300;
  const int step = std::max(1, int(std::lround(every * Rate)));
  const int frames = int(std::lround(seconds * Rate)) / step + 1;
  if (!(seconds > 0 && every > 0))
    throw PlayerError("film needs a file, its seconds, and the seconds between pictures");
  if (frames > MostFrames) throw PlayerError(Format("a film has at most {0} pictures", MostFrames));
  if (!app.Options().Draws) {
    player.Sleep(seconds);
    return;
  }
  std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
  app.Step(0);
  Sheet sheet(frames);
  for (int i = 0; i < frames; ++i) {
    if (i > 0) player.Sleep(float(step) / Rate);
    const auto frame = app.GetWindow()->Shot(file.string()) ? Canvas::ReadPng(file.string()) : std::nullopt;
    if (!frame) throw PlayerError("no picture " + file.string());
    sheet.Add(*frame, float(i * step) / Rate);
  }
  if (!sheet.Write(file)) throw PlayerError("no picture " + file.string());
}

std::string Rest(std::istringstream& line) {
  std::string text;
  std::getline(line >> std::ws, text);
  return text;
}

// The player, and the folder for the pictures.
struct Scripted {
  App& Game;
  Player& By;
  const std::filesystem::path& Shots;
};

template <class T>
T Next(std::istringstream& line) {
  T value{};
  line >> value;
  return value;
}

void Open(const Scripted& at, std::istringstream& line) {
  App::Scope scope(at.Game);
  const std::string name = Next<std::string>(line);
  if (!OpenByName(name)) throw PlayerError("there is no screen or popup " + name);
  at.By.Sleep(0.6f);
}

void Read(const Scripted& at, std::istringstream& line) {
  const std::string part = Next<std::string>(line), wanted = Rest(line), read = at.By.Read(part);
  if (wanted.empty())
    std::cout << read << std::endl;  // flushed, since another program may be reading
  else if (read != wanted)
    throw PlayerError(part + " reads \"" + read + "\", not \"" + wanted + "\"");
}

template <auto Begin>  // sets the progress of new players on the in-process server
void BeginWith(const Scripted& at, std::istringstream& line) {
  App::Scope scope(at.Game);
  (App::Get<InProcessServer>().*Begin)(Next<int>(line));
}

void SetDate(const Scripted& at, std::istringstream& line) {
  const std::string date = Next<std::string>(line);
  App::Scope scope(at.Game);
  App::Get<InProcessServer>().SetDate(date);
  App::Get<ServerTimer>().SetServerTime(date);
}

void Do(const Scripted& at, const std::string& command, std::istringstream& line);

// "try tap closeButton": for parts that appear only sometimes.
void Try(const Scripted& at, std::istringstream& line) {
  const float patience = std::exchange(at.By.Patience, 0.1f);
  try {
    Do(at, Next<std::string>(line), line);
  } catch (const PlayerError&) {
  }
  at.By.Patience = patience;
}

using Line = std::istringstream;
constexpr std::pair<std::string_view, void (*)(const Scripted& at, Line& line)> Commands[] = {
    {"open", Open},
    {"tap", [](const Scripted& at, Line& line) { at.By.Tap(Rest(line)); }},
    {"hold", [](const Scripted& at, Line& line) { at.By.Hold(Rest(line)); }},
    {"wait", [](const Scripted& at, Line& line) { at.By.Wait(Rest(line)); }},
    {"gone", [](const Scripted& at, Line& line) { at.By.WaitGone(Rest(line)); }},
    {"back", [](const Scripted& at, Line&) { at.By.Back(); }},
    {"enter", [](const Scripted& at, Line&) { at.By.Enter(); }},
    {"type",
     [](const Scripted& at, Line& line) {
       const std::string part = Next<std::string>(line);
       at.By.Type(part, Rest(line));
     }},
    {"drag",
     [](const Scripted& at, Line& line) {
       const std::string part = Next<std::string>(line);
       const float x = Next<float>(line), y = Next<float>(line);
       at.By.Drag(part, {x, y});
     }},
    {"read", Read},
    {"shot", [](const Scripted& at, Line& line) { Shoot(at.Game, at.Shots / Rest(line)); }},
    {"film",
     [](const Scripted& at, Line& line) {
       const std::string file = Next<std::string>(line);
       const float seconds = Next<float>(line), every = Next<float>(line);
       Film(at.Game, at.By, at.Shots / file, seconds, every);
     }},
    {"step", BeginWith<&InProcessServer::BeginAt>},
    {"level", BeginWith<&InProcessServer::BeginWithLevel>},
    {"won", BeginWith<&InProcessServer::BeginWithStory>},
    {"date", SetDate},
    {"try", Try},
    {"monkey",
     [](const Scripted& at, Line& line) {
       const float seconds = Next<float>(line);
       Monkey(at.Game, Next<unsigned>(line)).Play(seconds);
     }},
    {"patience", [](const Scripted& at, Line& line) { line >> at.By.Patience; }},
    {"sleep", [](const Scripted& at, Line& line) { at.By.Sleep(Next<float>(line)); }},
};

void Do(const Scripted& at, const std::string& command, std::istringstream& line) {
  const auto* known = std::ranges::find(Commands, command, [](const auto& one) { return one.first; });
  if (known == std::end(Commands)) throw PlayerError("there is no command " + command);
  known->second(at, line);
}

}  // namespace

void PlayScript(App& app, const std::filesystem::path& file, const std::filesystem::path& shots) {
  std::ifstream script(file);
  if (!script) throw PlayerError("there is no script " + file.string());
  Player player(app);
  player.Rest = 0;  // pictures and films show what comes right after a tap
  {
    const App::Scope scope(app);
    if (!App::Get<InProcessHttp>().Ask) player.Haste = 10;  // the server is another process and needs real time
  }
  int number = 0;
  for (std::string text; std::getline(script, text);) {
    ++number;
    std::istringstream line(text);
    std::string command;
    if (!(line >> command) || command[0] == '#') continue;
    try {
      Do({app, player, shots}, command, line);
    } catch (const PlayerError& error) {
      throw PlayerError(Format("{0}:{1}: {2}", file.filename().string(), number, error.Why));
    }
  }
}

namespace {
// Most screens need a signed-in player.
Task<> SignInAndGo(Destination to) {
  auto& user = App::Get<UserManager>();
  if (!user.GetUser().Info && co_await user.Login()) {
    if (user.GetUser().UserName().empty())
      co_await user.RequestUpdateName("星見のハル");  // the title screen would have asked for it
    co_await LoadAllUserData();
  }
  Go(std::move(to));
}

// Two screens show an attack, whose id follows their name: "StagingPage:7040", "InGame:5040".
std::optional<Destination> DestinationNamed(const std::string& name) {
  const std::size_t colon = name.find(':');
  const ScreenFacts* facts = FactsOf({std::string_view(name).substr(0, colon)});
  if (!facts) return std::nullopt;
  if (colon == name.npos) return facts->Name;
  const int attack = std::atoi(name.c_str() + colon + 1);
  if (facts->Name == SceneNames::InGame) return SceneNames::InGame({.Attack = attack});
  if (facts->Name == SceneNames::StagingPage) return SceneNames::StagingPage({attack});
  return std::nullopt;
}
}  // namespace

bool OpenByName(const std::string& name) {
  if (OpenPopup(name)) return true;
  auto to = DestinationNamed(name);
  if (!to) return false;
  const SceneName scene = to->Scene;
  const bool isForPlayer = scene != SceneNames::Top && scene != SceneNames::Download && scene != SceneNames::WidgetPage;
  if (isForPlayer)
    App::Get<GameSceneManager>().Run(SignInAndGo(std::move(*to)));
  else
    Go(std::move(*to));
  return true;
}

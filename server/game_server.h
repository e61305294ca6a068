// The game's server, for one machine: it answers what the client asks, keeps the players between runs, and can
// misbehave on purpose.
//
//   GameServer server(settings, worldFolder);
//   HttpServer door(settings.PortHttp, [&](const ServerRequest& request) { return server.Answer(request); });
#pragma once
#include <filesystem>
#include <set>

#include "engine/scene/app.h"
#include "game/core/settings.h"
#include "game/net/status.h"
#include "server/account.h"
#include "server/http_server.h"

// What goes wrong with a call.
struct Mishap {
  int Code = 0;                     // the status in its header
  int Http = 200;                   // the status of the line
  std::optional<std::string> Body;  // in place of the answer
  float Delay = 0;
  bool Lost = false;  // carried out, but the answer never arrives
  int CutAfter = -1;
  int Times = 1000000;  // then all is well again

  // "code=5000,delay=2,times=3"; the other words are http, body, lost and cut.
  static Mishap From(std::string_view text);
};

class GameServer {
 public:
  // Without a folder the world is forgotten with the server.
  explicit GameServer(const EnvironmentSettings& settings, const std::filesystem::path& world = {});
  ~GameServer();

  ServerReply Answer(const ServerRequest& request);
  // The tokens of a new account, of a new session, or of a move to another device.
  std::string Renew(const std::string& userId, std::string Account::* token, std::string Account::* secret);
  const EnvironmentSettings& Settings() const { return _settings; }
  App& Rules() { return _app; }  // to be current for whoever works with the World
  // Whose request it is: nobody's yet, or nothing when it is not signed as it should be.
  std::optional<std::string> Signer(const ServerRequest& request);
  void Seed(unsigned seed);             // the same draws and drops again
  void SetDate(std::string_view date);  // as it is sent; time goes on from there

  std::map<std::string, Mishap> Mishaps;  // by what is asked, "user/login"; "*" is everything
  std::optional<MaintenanceModel> Maintenance;
  AppVersionResponseModel Version{.Major = 1};
  int TutorialStep = 440, Level = 1;  // where a new player begins
  int WonStory = 0;                   // that a new player has won already
  std::filesystem::path MediaFiles;   // sounds, movies and pictures, as the client fetches them

  ::World World;
  std::function<void(const std::string&)> Heard;  // each call, by what is asked

 private:
  ServerReply Carry(const std::string& name, const ServerRequest& request);
  ServerReply Login(const std::string& function, const ServerRequest& request);
  ServerReply Versions(const std::string& heldAsJson);
  ServerReply Media(const std::string& name);
  std::string TitleTables() const;
  ServerReply AnswerAnybody(const std::string& name, const ServerRequest& request);
  void ReadTables(const std::filesystem::path& folder);

  EnvironmentSettings _settings;
  App _app;                  // for the rules that the server shares with the client
  bool _hasOwnTime = false;  // not the computer's
  double _byHand = 0;        // how far a client has come whose clock is driven by hand: the server's goes along
  std::map<std::string, std::string> _tables;             // their rows as MessagePack
  std::map<std::int64_t, std::set<std::string>> _nonces;  // by the time of their requests
  std::string _key, _iv;                                  // of the master files
};

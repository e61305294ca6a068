// The game's server, for a single machine. It answers calls, stores the players and can simulate faults.
//
//   GameServer server(settings, worldFolder);
//   HttpServer door(settings.PortHttp, [&](const ServerRequest& request) { return server.Answer(request); });
#pragma once
#include <filesystem>
#include <set>

#include "engine/scene/app.h"
#include "game/core/settings.h"
#include "game/core/status.h"
#include "server/account.h"
#include "server/http_server.h"

// A simulated fault.
struct Mishap {
  int Code = 0;                     // the error code in the answer's header
  int Http = 200;                   // the HTTP status
  std::optional<std::string> Body;  // replaces the answer
  float Delay = 0;
  bool Lost = false;  // the call is carried out, but the answer is lost
  int CutAfter = -1;
  int Times = 1000000;  // how many calls it affects

  // "code=5000,delay=2,times=3". The other words are http, body, lost and cut.
  static Mishap From(std::string_view text);
};

class GameServer {
 public:
  // Without a folder nothing is stored.
  explicit GameServer(const EnvironmentSettings& settings, const std::filesystem::path& world = {});
  ~GameServer();

  ServerReply Answer(const ServerRequest& request);
  // Creates a new token and its secret.
  std::string Renew(const std::string& userId, std::string Account::* token, std::string Account::* secret);
  const EnvironmentSettings& Settings() const { return _settings; }
  App& Rules() { return _app; }  // make it the current App while you use World
  // The id of the player who signed the request. Empty: a signature without an account. Nothing: an invalid one.
  std::optional<std::string> Signer(const ServerRequest& request);
  // The same for a connection to the matches, which only a valid access token opens.
  std::optional<std::string> SignedInPlayer(const ServerRequest& request);
  void Seed(unsigned seed);             // makes draws and rewards repeatable
  void SetDate(std::string_view date);  // sets the clock, which runs on from there

  std::map<std::string, Mishap> Mishaps;  // by call, "user/login"; "*" stands for all
  std::optional<MaintenanceModel> Maintenance;
  AppVersionResponseModel Version{.Major = 1};
  int TutorialStep = 440, Level = 1;  // for new players
  int WonStory = 0;                   // a story that new players have completed
  std::filesystem::path MediaFiles;   // the folder with sounds, movies and pictures

  ::World World;
  std::function<void(const std::string&)> Heard;  // called with the name of each call

 private:
  void SetClock(std::string_view date);  // empty: to the computer's time
  ServerReply Carry(const std::string& name, const ServerRequest& request);
  ServerReply AnswerOpen(const std::string& name, const ServerRequest& request);
  ServerReply AnswerPlayer(const std::string& name, const ServerRequest& request);
  // Whether the player has signed a newer call of this name since `time`.
  bool IsOvertaken(const std::string& call, std::int64_t time);
  ServerReply Login(const std::string& function, const ServerRequest& request);
  ServerReply Versions(const std::string& heldAsJson);
  ServerReply Media(const std::string& name);
  ServerReply Share(const std::string& name, const std::function<std::optional<std::string>()>& make);
  std::string TitleTables() const;
  void ReadTables(const std::filesystem::path& folder);

  EnvironmentSettings _settings;
  App _app;                                    // the server shares the client's rules, which need an App
  bool _hasOwnTime = false;                    // the clock was set with SetDate or follows a client
  double _byHand = 0;                          // the time of a client with ByHand; the server's clock follows it
  std::map<std::string, std::string> _tables;  // as MessagePack
  std::map<std::string, std::weak_ptr<const std::string>> _shared;  // answers that are being sent, by name
  std::map<std::int64_t, std::set<std::string>> _nonces;            // by time, to refuse repeated requests
  std::map<std::string, std::int64_t> _newestCalls;                 // when each was signed, by player and name
  std::string _key, _iv;                                            // encrypt the master data
};

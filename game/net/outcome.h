// How a request to the server ended, and what happens then. Calls and the login go by the same table.
#pragma once
#include <optional>
#include <string>

#include "game/core/caller.h"
#include "game/core/status.h"
#include "game/net/base_data_model.h"

struct HttpReply;

enum class Outcome {
  Answered,   // by the game, maybe with a feature's own refusal
  Lost,       // on the way: no answer, or that of a proxy or of a network's sign-in page
  TimedOut,   // the server may still carry it out
  Refused,    // the signature: another device has signed in, or the account has moved there
  Dismissed,  // the account is stopped, or this program or its data are too old
  DiskFull,   // the server's: nothing has happened
  Failed,     // the server has a fault
  Paused,     // the game or a feature is closed; no notice says until when
  Closed,     // so is the whole server: a proxy may say it in its place
  Announced,  // closed, with a notice
  Outdated    // the program: only a new version helps
};

enum class Next {
  Return,  // to the caller
  Look,    // whether the server is there: then again, else the answer was lost
  Again,
  Ask,  // the player: again, or to the title
  Title
};

struct Reply {
  Outcome What = Outcome::Lost;
  int Status = Status::ConnectionFailed;
  std::string Body = {};
  std::optional<MaintenanceModel> Notice = {};
};

enum class Asked { Game, GameUnsigned, Login };
// What the asked server never answers came from a proxy, and counts as lost. The envelope is what every answer of the
// game has; null when it cannot be read.
Reply ReplyOf(const HttpReply& http, const std::optional<BaseDataModel>& envelope, Asked asked);
// isRepeated: the last try ended like this one.
Next After(Outcome what, Caller by, bool isRepeated);

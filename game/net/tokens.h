// OAuth tokens from the login: the request token is exchanged for an access token, which signs all calls.
#pragma once
#include "engine/base/record.h"

struct RequestToken {
  RECORD((std::string, UserId, "userId"), (std::string, Token, "token"), (std::string, Secret, "secret"))
};
struct AccessToken {
  RECORD((std::string, Token, "token"), (std::string, Secret, "secret"), (std::string, UserToken, "userToken"),
         (std::int64_t, Expires, "expires"), (int, MasterDataVersion, "masterDataVersion"))
};

// Signs requests as OAuth 1.0 does, with HMAC-SHA1.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game/net/call.h"

struct SigningKeys {
  std::string ConsumerKey, ConsumerSecret;
  std::string Token, TokenSecret;  // empty: not logged in yet
  std::string UserId;
};

// The header "Authorization" of a request. The form's fields are signed but not part of it.
std::string SignRequest(const SigningKeys& keys, std::string_view method, std::string_view url, const Params& form,
                        std::string_view nonce, std::int64_t time);

// The signature alone, as the server checks it: over all parameters that are signed.
std::string Signature(std::string_view consumerSecret, std::string_view tokenSecret, std::string_view method,
                      std::string_view url, const std::map<std::string, std::string>& parameters);

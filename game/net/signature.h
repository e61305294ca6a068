// Signs requests with OAuth 1.0 and HMAC-SHA1.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game/net/call.h"

struct SigningKeys {
  std::string ConsumerKey, ConsumerSecret;
  std::string Token, TokenSecret;  // empty before the login
  std::string UserId;
};

// The value of the "Authorization" header. It signs the form's fields but does not contain them.
std::string SignRequest(const SigningKeys& keys, std::string_view method, std::string_view url, const Params& form,
                        std::string_view nonce, std::int64_t time);

// The signature over all signed parameters. The server uses it to check requests.
std::string Signature(std::string_view consumerSecret, std::string_view tokenSecret, std::string_view method,
                      std::string_view url, const std::map<std::string, std::string>& parameters);

#include "game/net/signature.h"

#include "engine/base/crypto.h"

namespace {
// Returns "host:port", with the default port if the URL has none.
std::string HostOf(std::string_view url) {
  const std::size_t scheme = url.find("://");
  const bool safe = url.substr(0, scheme) == "https";
  if (scheme != url.npos) url.remove_prefix(scheme + 3);
  const std::string host(url.substr(0, url.find('/')));
  return host.find(':') == host.npos ? host + (safe ? ":443" : ":80") : host;
}
}  // namespace

std::string Signature(std::string_view consumerSecret, std::string_view tokenSecret, std::string_view method,
                      std::string_view url, const std::map<std::string, std::string>& parameters) {
  const std::string base = std::string(method) + "&" + PercentEncode(url) + "&" + PercentEncode(EncodeForm(parameters));
  return ToBase64(HmacSha1(PercentEncode(consumerSecret) + "&" + PercentEncode(tokenSecret), base));
}

std::string SignRequest(const SigningKeys& keys, std::string_view method, std::string_view url, const Params& form,
                        std::string_view nonce, std::int64_t time) {
  std::map<std::string, std::string> own = {
      {"oauth_version", "1.0"},
      {"oauth_nonce", std::string(nonce)},
      {"oauth_timestamp", std::to_string(time)},
      {"oauth_signature_method", "HMAC-SHA1"},
      {"oauth_consumer_key", keys.ConsumerKey},
      {"xoauth_requestor_id", keys.UserId.empty() ? "dummy" : keys.UserId},
  };
  if (!keys.Token.empty()) own["oauth_token"] = keys.Token;
  std::map<std::string, std::string> parameters = own;
  for (const Param& field : form) parameters.emplace(field.Key, field.Value);
  const std::string signature = Signature(keys.ConsumerSecret, keys.TokenSecret, method, url, parameters);
  own["xclient_host"] = HostOf(url);
  std::string header = "OAuth realm=\"Users\"";
  for (const auto& [name, value] : own) header += "," + PercentEncode(name) + "=\"" + PercentEncode(value) + "\"";
  return header + ",oauth_signature=\"" + PercentEncode(signature) + "\"";
}

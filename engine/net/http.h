// HTTP requests that never block a frame: `const HttpReply reply = co_await Fetch({.Url = url});`
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/task.h"

// Bytes transferred so far. May be read while the transfer runs.
struct HttpProgress {
  std::atomic<std::int64_t> Got = 0, Total = 0;
};

struct HttpRequest {
  std::string Url;  // http or https
  std::vector<std::pair<std::string, std::string>> Headers = {};
  std::vector<std::pair<std::string, std::string>> Form = {};  // with fields the request is a POST, else a GET
  float TotalSeconds = 45;                                     // 0: no limit
  float StallSeconds = 45;          // longest time without a byte, also before the answer begins
  std::filesystem::path File = {};  // gets the body instead of the reply; unchanged when the request fails
  std::shared_ptr<HttpProgress> Progress = {};
  std::int64_t Size = -1;   // expected size of the body; below 0: unknown
  bool IsSentOnce = false;  // never sent again by itself; always so for forms
};

struct HttpReply {
  int Status = 0;  // 0: no complete answer
  std::string Body;
  std::map<std::string, std::string> Headers;  // by names in lower case
  std::string Error;                           // why the answer is missing
  bool IsDiskFull = false;                     // the file could not be written
  bool HasOtherSize = false;                   // the body does not have the expected size
  bool IsTimedOut = false;                     // the server may still carry out the request
  bool Ok() const { return Status >= 200 && Status < 300; }
  std::string Header(const std::string& name) const {
    const auto found = Headers.find(name);
    return found == Headers.end() ? "" : found->second;
  }
};

// Sends a request and returns the answer. When the waiting task ends, the transfer is cancelled.
Task<HttpReply> Fetch(HttpRequest request);

// When set, answers all requests instead of the network: a server in the client's own process.
struct InProcessHttp {
  struct Answer : HttpReply {
    float Delay = 0;  // seconds of the client's clock
  };
  std::function<Answer(const HttpRequest&)> Ask;
};

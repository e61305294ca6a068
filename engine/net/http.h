// Requests over HTTP that never hold up a frame: `const HttpReply reply = co_await Fetch({.Url = url});`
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

// What a transfer has done so far; may be read while it runs.
struct HttpProgress {
  std::atomic<std::int64_t> Got = 0, Total = 0;
};

struct HttpRequest {
  std::string Url;  // http or https
  std::vector<std::pair<std::string, std::string>> Headers = {};
  std::vector<std::pair<std::string, std::string>> Form = {};  // with fields it is a POST, else a GET
  float TotalSeconds = 45;                                     // 0: as long as it takes
  float StallSeconds = 45;          // without a byte; a server may think as long before it answers
  std::filesystem::path File = {};  // takes the body in place of the reply; whole, or untouched
  std::shared_ptr<HttpProgress> Progress = {};
  std::int64_t Size = -1;   // that the body must have, when it is known
  bool IsSentOnce = false;  // as every form is: whoever asks decides whether to ask again
};

struct HttpReply {
  int Status = 0;  // 0: no answer, or not a whole one
  std::string Body;
  std::map<std::string, std::string> Headers;  // names in small letters
  std::string Error;                           // why there is no answer
  bool IsDiskFull = false;                     // or refuses the file for another reason
  bool HasOtherSize = false;                   // than was asked for
  bool IsTimedOut = false;                     // the request may still be carried out
  bool Ok() const { return Status >= 200 && Status < 300; }
  std::string Header(const std::string& name) const {
    const auto found = Headers.find(name);
    return found == Headers.end() ? "" : found->second;
  }
};

// The answer to a request. The transfer ends with the task that waits for it.
Task<HttpReply> Fetch(HttpRequest request);

// Answers requests in place of the network when it has a function: a server in the client's own process.
struct InProcessHttp {
  struct Answer : HttpReply {
    float Delay = 0;  // seconds of the client's clock
  };
  std::function<Answer(const HttpRequest&)> Ask;
};

#include "engine/net/http.h"

#include <curl/curl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <thread>

#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/scene/app.h"

namespace {

constexpr int ConnectSeconds = 10;
constexpr std::size_t MostInMemory = 64 << 20;
constexpr std::chrono::minutes IdleLifetime{2};  // how long curl keeps unused connections open

HttpReply Unwritten() { return {.Error = "the file cannot be written", .IsDiskFull = true}; }
HttpReply Unexpected() { return {.Error = "the file has another size", .HasOtherSize = true}; }

struct Transfer {
  HttpRequest Request;
  HttpReply Reply;
  std::function<void(HttpReply)> Done;
  std::atomic<bool> Cancelled = false;
  std::string Form;
  bool IsSent = false;
  std::FILE* File = nullptr;
  std::int64_t Written = 0;
  bool IsRefused = false;  // by the disk
  std::filesystem::path Partial;
  curl_slist* Headers = nullptr;
  CURL* Handle = nullptr;

  bool IsTooLong() const { return Request.Size >= 0 && Written > Request.Size; }
  // Called on the transfer thread, which also opens these files. Deleted later, this could delete the file of the next
  // download.
  void DropPartial() {
    if (File) std::fclose(std::exchange(File, nullptr));
    if (!Partial.empty()) std::remove(Partial.c_str());
    Partial.clear();
  }
  ~Transfer() {
    DropPartial();
    curl_slist_free_all(Headers);
    curl_easy_cleanup(Handle);
  }
};

std::size_t TakeBody(char* data, std::size_t size, std::size_t count, void* user) {
  auto& transfer = *static_cast<Transfer*>(user);
  if (transfer.File) {
    transfer.Written += std::int64_t(size * count);
    if (transfer.IsTooLong()) return 0;
    const std::size_t stored = std::fwrite(data, size, count, transfer.File);
    transfer.IsRefused = stored < count;
    return stored;
  }
  if (transfer.Reply.Body.size() + size * count > MostInMemory) return 0;
  transfer.Reply.Body.append(data, size * count);
  return size * count;
}

std::size_t TakeHeader(char* data, std::size_t size, std::size_t count, void* user) {
  std::string_view line(data, size * count);
  const std::size_t colon = line.find(':');
  if (colon != line.npos) {
    const std::string name = ToLower(std::string(line.substr(0, colon)));
    line.remove_prefix(colon + 1);
    const std::size_t from = line.find_first_not_of(" \t"), to = line.find_last_not_of(" \t\r\n");
    static_cast<Transfer*>(user)->Reply.Headers[name] = from == line.npos ? "" : line.substr(from, to - from + 1);
  }
  return size * count;
}

// Aborts the second try: when a reused connection breaks, curl would silently send the request again.
int SendOnce(void* user, char*, char*, int, int) {
  return std::exchange(static_cast<Transfer*>(user)->IsSent, true) ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
}

// Hosts that are asked without the proxy: this machine and those in no_proxy. With CURLOPT_NOPROXY set, curl ignores
// no_proxy itself.
std::string HostsWithoutProxy() {
  const char* named = std::getenv("no_proxy");
  if (!named) named = std::getenv("NO_PROXY");
  if (!named) named = "";
  return std::string_view(named) == "*" ? named : std::string("127.0.0.1,localhost,") + named;
}

int TellProgress(void* user, curl_off_t total, curl_off_t got, curl_off_t, curl_off_t) {
  auto& transfer = *static_cast<Transfer*>(user);
  if (transfer.Request.Progress) {
    transfer.Request.Progress->Total = total;
    transfer.Request.Progress->Got = got;
  }
  return transfer.Cancelled ? 1 : 0;
}

void Prepare(Transfer& transfer) {
  const HttpRequest& request = transfer.Request;
  CURL* handle = transfer.Handle = curl_easy_init();
  curl_easy_setopt(handle, CURLOPT_URL, request.Url.c_str());
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
  curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, long(ConnectSeconds));
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(request.TotalSeconds * 1000));
  curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, long(request.StallSeconds));
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
  curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, TellProgress);
  curl_easy_setopt(handle, CURLOPT_XFERINFODATA, &transfer);
  curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
  for (const auto& [name, value] : request.Headers) {
    transfer.Headers = curl_slist_append(transfer.Headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
  }
  if (!request.Form.empty()) {
    transfer.Form = EncodeForm(request.Form);
    transfer.Headers = curl_slist_append(transfer.Headers, "Expect:");
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(transfer.Form.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.Form.c_str());
  }
  if (request.IsSentOnce || !request.Form.empty()) {
    curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, SendOnce);
    curl_easy_setopt(handle, CURLOPT_PREREQDATA, &transfer);
  }
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.Headers);
}

// Opens the temporary file of a download. Two downloads of the same file get different ones.
bool OpenPartial(Transfer& transfer, const std::vector<std::shared_ptr<Transfer>>& others) {
  if (transfer.Request.File.empty()) return true;
  std::error_code error;
  std::filesystem::create_directories(transfer.Request.File.parent_path(), error);
  std::filesystem::path partial = transfer.Request.File;
  do {
    partial += HalfWritten;
  } while (std::ranges::find(others, partial, [](const auto& other) { return other->Partial; }) != others.end());
  transfer.File = std::fopen(partial.c_str(), "wbe");
  if (transfer.File) transfer.Partial = partial;
  return transfer.File;
}

void Finish(Transfer& transfer, CURLcode result) {
  HttpReply& reply = transfer.Reply;
  long status = 0;
  curl_easy_getinfo(transfer.Handle, CURLINFO_RESPONSE_CODE, &status);
  reply.Status = result == CURLE_OK ? int(status) : 0;
  if (result != CURLE_OK) reply.Error = curl_easy_strerror(result);
  reply.IsTimedOut = result == CURLE_OPERATION_TIMEDOUT;
  if (!transfer.File) return;
  if (transfer.IsTooLong()) reply = Unexpected();
  if (transfer.IsRefused) reply = Unwritten();
  if (!reply.Ok()) return;
  if (transfer.Request.Size >= 0 && transfer.Written != transfer.Request.Size) {
    reply = Unexpected();
    return;
  }
  const bool synced = std::fflush(transfer.File) == 0 && fsync(fileno(transfer.File)) == 0;
  const bool closed = std::fclose(std::exchange(transfer.File, nullptr)) == 0;
  if (synced && closed && std::rename(transfer.Partial.c_str(), transfer.Request.File.c_str()) == 0) {
    transfer.Partial.clear();
  } else {
    reply = Unwritten();
  }
}

// Seconds that the computer has slept since it was started.
double SecondsAsleep() {
  timespec all{}, awake{};
  clock_gettime(CLOCK_BOOTTIME, &all);
  clock_gettime(CLOCK_MONOTONIC, &awake);
  return double(all.tv_sec - awake.tv_sec) + double(all.tv_nsec - awake.tv_nsec) / 1e9;
}

// All transfers of one App, on one worker thread.
class Transfers {
 public:
  Transfers() : _app(App::Current()), _multi(curl_multi_init()), _thread([this] { Work(); }) {}
  ~Transfers() {
    _over = true;
    curl_multi_wakeup(_multi);
    _thread.join();
    curl_multi_cleanup(_multi);
  }
  void Start(std::shared_ptr<Transfer> transfer) {
    {
      const std::lock_guard guard(_lock);
      _new.push_back(std::move(transfer));
    }
    curl_multi_wakeup(_multi);
  }
  void Wake() { curl_multi_wakeup(_multi); }

 private:
  void Work() {
    while (!_over) {
      TakeNew();
      int running = 0;
      curl_multi_perform(_multi, &running);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      }
      curl_multi_poll(_multi, nullptr, 0, running ? 100 : 1000, nullptr);
    }
    for (const auto& transfer : _running) curl_multi_remove_handle(_multi, transfer->Handle);
    _running.clear();
  }

  void TakeNew() {
    std::vector<std::shared_ptr<Transfer>> fresh;
    {
      const std::lock_guard guard(_lock);
      fresh.swap(_new);
    }
    const auto now = std::chrono::steady_clock::now();
    const double asleep = SecondsAsleep();
    if (asleep > std::exchange(_asleep, asleep) + 1) _reconnectsUntil = now + IdleLifetime;
    for (auto& transfer : fresh) {
      Prepare(*transfer);
      if (now < _reconnectsUntil) curl_easy_setopt(transfer->Handle, CURLOPT_FRESH_CONNECT, 1L);
      if (!OpenPartial(*transfer, _running)) {
        transfer->Reply = Unwritten();
        Tell(transfer);
        continue;
      }
      curl_multi_add_handle(_multi, transfer->Handle);
      _running.push_back(std::move(transfer));
    }
  }

  void End(CURL* handle, CURLcode result) {
    const auto found = std::ranges::find(_running, handle, [](const auto& transfer) { return transfer->Handle; });
    const auto transfer = *found;
    _running.erase(found);
    curl_multi_remove_handle(_multi, handle);
    Finish(*transfer, result);
    transfer->DropPartial();
    Tell(transfer);
  }

  void Tell(const std::shared_ptr<Transfer>& transfer) {
    _app.Post([transfer] {
      if (!transfer->Cancelled) transfer->Done(std::move(transfer->Reply));
    });
  }

  App& _app;
  CURLM* _multi;
  std::mutex _lock;
  std::vector<std::shared_ptr<Transfer>> _new, _running;
  // After the computer has slept, old connections may be dead without an error, and a request on them would wait in
  // vain.
  double _asleep = SecondsAsleep();
  std::chrono::steady_clock::time_point _reconnectsUntil{};
  std::atomic<bool> _over = false;
  std::thread _thread;
};

// Waits for a transfer. Its destructor cancels the transfer.
struct Waiting : Awaitable<Waiting> {
  explicit Waiting(HttpRequest request) : _transfer(std::make_shared<Transfer>()) {
    _transfer->Request = std::move(request);
    _transfer->Done = [this](HttpReply reply) {
      _reply = std::move(reply);
      Wake();
    };
    App::Get<Transfers>().Start(_transfer);
  }
  ~Waiting() override {
    _transfer->Cancelled = true;
    if (_reply.Status == 0 && _reply.Error.empty()) App::Get<Transfers>().Wake();
  }
  HttpReply await_resume() { return std::move(_reply); }

 private:
  std::shared_ptr<Transfer> _transfer;
  HttpReply _reply;
};

HttpReply Deliver(const HttpRequest& request, HttpReply reply) {
  if (request.Progress) request.Progress->Got = request.Progress->Total = std::int64_t(reply.Body.size());
  if (request.File.empty() || !reply.Ok()) return reply;
  if (request.Size >= 0 && std::int64_t(reply.Body.size()) != request.Size) return Unexpected();
  if (!WriteFile(request.File, reply.Body)) return Unwritten();
  reply.Body.clear();
  return reply;
}

}  // namespace

Task<HttpReply> Fetch(HttpRequest request) {
  if (const auto& ask = App::Get<InProcessHttp>().Ask) {
    InProcessHttp::Answer answer = ask(request);
    const float most = request.TotalSeconds > 0 ? request.TotalSeconds : answer.Delay;
    co_await Frames(1);  // an answer never comes in the frame of its request
    if (answer.Delay > 0) co_await Seconds(std::min(answer.Delay, most), Clock::Real);
    if (answer.Delay > most) co_return HttpReply{.Error = "the time is up", .IsTimedOut = true};
    co_return Deliver(request, std::move(answer));
  }
  co_return co_await Waiting(std::move(request));
}

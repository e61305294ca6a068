#include "engine/net/http.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/scene/app.h"
#include "server/in_process_transport.h"
#include "tests/folder.h"
#include "tests/full_disk.h"

namespace {

struct Asker : Manager {
  int Answers = 0;
  HttpReply Last;
  Task<> Ask(HttpRequest request) {
    Last = co_await Fetch(std::move(request));
    ++Answers;
  }
  // Sends the next request in the same frame, which then takes longer.
  Task<> AskAgainAtOnce(HttpRequest request, std::string otherUrl) {
    co_await Fetch(request);
    request.Url = std::move(otherUrl);
    auto again = Fetch(std::move(request));
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    Last = co_await std::move(again);
    ++Answers;
  }
};

// All tests run twice: over real sockets, and with the server called directly.
class HttpTest : public testing::TestWithParam<bool> {
 protected:
  HttpTest() {
    if (GetParam()) App::Get<InProcessHttp>().Ask = TransportTo(handler);
  }
  std::string At(const std::string& path) { return "http://127.0.0.1:" + std::to_string(server.Port()) + path; }
  HttpReply Ask(HttpRequest request) {
    request.Url = At(request.Url);
    return Answered(asker.Ask(std::move(request)));
  }
  HttpReply Answered(Task<> task) {
    const int before = asker.Answers;
    asker.Run(std::move(task));
    for (int i = 0; i < 500 && asker.Answers == before; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      app.Step(0.01f);
    }
    return asker.Last;
  }
  static ServerReply Answer(const ServerRequest& request) {
    if (request.Path == "/echo") {
      return {.Body = request.Method + request.Form.at("a b") + request.Headers.at("x-own")};
    }
    if (request.Path == "/down") return {503, "sorry", {{"X-Code", "10021"}}};
    if (request.Path == "/cut") return {.Body = std::string(100000, 'x'), .CutAfter = 50000};
    if (request.Path == "/big") return {.Body = std::string(1000000, 'x')};
    if (request.Path == "/stall") return {.Body = "half", .StallAfter = 2};
    if (request.Path == "/lost") return ++lost, ServerReply{.Lost = true};
    if (request.Path == "/slow") return {.Delay = 3};
    return {.Body = request.Path == "/else" ? "else" : "file"};
  }
  static inline std::atomic<int> lost = 0;  // number of answers that were lost
  const Handler handler = Answer;
  HttpServer server{0, handler};
  App app{{.Draws = false}};
  App::Scope scope{app};
  Asker asker;
};

TEST_P(HttpTest, AnswersAndTheirFailures) {
  EXPECT_EQ(Ask({.Url = "/echo", .Headers = {{"X-Own", "!"}}, .Form = {{"a b", "1&2"}}}).Body, "POST1&2!");
  EXPECT_EQ(Ask({.Url = "/echo?a%20b=3", .Headers = {{"X-Own", "?"}}}).Body, "GET3?");
  const HttpReply down = Ask({.Url = "/down"});
  EXPECT_EQ(down.Status, 503);
  EXPECT_EQ(down.Body + down.Header("x-code"), "sorry10021");
  for (const char* path : {"/cut", "/lost", "/stall", "/slow"}) {
    const HttpReply reply = Ask({.Url = path, .TotalSeconds = 0.3f});
    EXPECT_EQ(reply.Status, 0) << path;
    EXPECT_NE(reply.Error, "") << path;
  }
}

// The server may have carried out the call, so only the caller can decide whether to repeat it.
TEST_P(HttpTest, FormsAreSentOnlyOnce) {
  for (const HttpRequest& request : {HttpRequest{.Url = "/lost", .Form = {{"a", "b"}}, .TotalSeconds = 0.3f},
                                     HttpRequest{.Url = "/lost", .TotalSeconds = 0.3f, .IsSentOnce = true}}) {
    EXPECT_TRUE(Ask({.Url = "/file", .Form = {{"a", "b"}}}).Ok());  // opens a connection to reuse
    lost = 0;
    EXPECT_EQ(Ask(request).Status, 0);
    EXPECT_EQ(lost, 1);
  }
}

// In offices and schools, the server may be in the local network, where no proxy is needed.
TEST_P(HttpTest, NoProxyIsUsedForHostsInTheSettings) {
  const HttpServer open(0, handler, nullptr, "0.0.0.0");
  const std::string url = "http://127.0.0.2:" + std::to_string(open.Port()) + "/file";
  setenv("http_proxy", "http://127.0.0.1:9", 1);
  for (const char* direct : {"example.com,127.0.0.2", "*"}) {
    setenv("no_proxy", direct, 1);
    EXPECT_TRUE(Answered(asker.Ask({.Url = url})).Ok()) << direct;
  }
  unsetenv("http_proxy");
  unsetenv("no_proxy");
}

TEST_P(HttpTest, AFileIsWholeOrUntouched) {
  Folder folder;
  const auto file = folder.Path / "deep" / "a.bin";
  const auto progress = std::make_shared<HttpProgress>();
  EXPECT_TRUE(Ask({.Url = "/file", .File = file, .Progress = progress}).Ok());
  EXPECT_EQ(progress->Got, 4);
  EXPECT_EQ(progress->Total, 4);
  EXPECT_FALSE(Ask({.Url = "/cut", .File = file}).Ok());
  EXPECT_FALSE(Ask({.Url = "/down", .File = file}).Ok());
  for (const int size : {3, 5}) EXPECT_TRUE(Ask({.Url = "/else", .File = file, .Size = size}).HasOtherSize) << size;
  EXPECT_TRUE(Ask({.Url = "/file", .File = file / "below a file"}).IsDiskFull);
  for (const char* path : {"/file", "/big"}) {
    const FullDisk full;
    EXPECT_TRUE(Ask({.Url = path, .File = file}).IsDiskFull) << path;
  }
  EXPECT_EQ(ReadFile(file), "file");
  EXPECT_TRUE(Answered(asker.AskAgainAtOnce({.Url = At("/cut"), .File = file}, At("/else"))).Ok());
  EXPECT_TRUE(ReadFile(file) == "else");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);
}

TEST_P(HttpTest, ManyRequestsRunAtTheSameTime) {
  for (int i = 0; i < 200; ++i) {
    asker.Run(asker.Ask({.Url = At("/x")}));
  }
  for (int i = 0; i < 500 && asker.Answers < 200; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    app.Step(0.01f);
  }
  EXPECT_EQ(asker.Answers, 200);
  asker.Run(asker.Ask({.Url = At("/slow")}));
  asker.EndTasks();
  app.Step(0);
}

// A plain TCP connection, for requests that curl would not send.
struct Connection {
  explicit Connection(int port, int machine = 1) : Id(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in place{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {.s_addr = htonl(0x7f000000u + machine)}, .sin_zero = {}};
    bind(Id, reinterpret_cast<const sockaddr*>(&place), sizeof place);
    place.sin_port = htons(std::uint16_t(port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const timeval patience{.tv_sec = 5, .tv_usec = 0};
    setsockopt(Id, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    IsOpen = connect(Id, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
  }
  Connection(const Connection&) = delete;
  ~Connection() { close(Id); }
  std::string Ask(std::string_view request) {
    std::string answer(1000, '\0');
    const ssize_t sent = send(Id, request.data(), request.size(), MSG_NOSIGNAL);
    const ssize_t got = sent < 0 ? 0 : recv(Id, answer.data(), answer.size(), 0);
    return answer.substr(0, std::size_t(std::max<ssize_t>(got, 0)));
  }
  int Id;
  bool IsOpen;
};

TEST(HttpServerSafety, SilentConnectionsDoNotBlockOthers) {
  const HttpServer server(0, [](const ServerRequest&) { return ServerReply{.Body = "here"}; });
  constexpr std::size_t Many = 250;
  const auto known = std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
  rlimit before{};
  getrlimit(RLIMIT_NOFILE, &before);
  const rlimit few{.rlim_cur = rlim_t(known) + 2 * Many - 20, .rlim_max = before.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  const char* request = "GET / HTTP/1.1\r\nHost: a\r\n\r\n";
  std::string answer, later;
  {
    Connection patient(server.Port(), 2);
    patient.Ask(request);
    std::vector<std::unique_ptr<Connection>> silent;
    while (silent.size() < Many) silent.push_back(std::make_unique<Connection>(server.Port()));
    answer = Connection(server.Port()).Ask(request);
    later = patient.Ask(request);
  }
  setrlimit(RLIMIT_NOFILE, &before);
  EXPECT_TRUE(answer.ends_with("here")) << answer;
  EXPECT_TRUE(later.ends_with("here")) << "one machine's connections close none of another's";
}

// Clients sign the address with its port, but do not send the usual one.
TEST(HttpServer, KnowsTheWholeAddressOfARequest) {
  const HttpServer server(0, [](const ServerRequest& request) { return ServerReply{.Body = request.Url}; });
  for (const auto& [host, url] : {std::pair("a", "http://a:80/b"), std::pair("a:81", "http://a:81/b")}) {
    const std::string answer = Connection(server.Port()).Ask(Format("GET /b?c=d HTTP/1.1\r\nHost: {0}\r\n\r\n", host));
    EXPECT_TRUE(answer.ends_with(url)) << answer;
  }
}

INSTANTIATE_TEST_SUITE_P(Safety, HttpTest, testing::Bool(),
                         [](const auto& road) { return road.param ? "Door" : "Sockets"; });

}  // namespace

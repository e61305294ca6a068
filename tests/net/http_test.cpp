#include "engine/net/http.h"

#include <gtest/gtest.h>

#include <atomic>

#include "engine/base/files.h"
#include "engine/scene/app.h"
#include "server/door.h"
#include "tests/folder.h"

namespace {

struct Asker : Manager {
  int Answers = 0;
  HttpReply Last;
  Task<> Ask(HttpRequest request) {
    Last = co_await Fetch(std::move(request));
    ++Answers;
  }
  // In the same frame, which then takes its time.
  Task<> AskAgainAtOnce(HttpRequest request, std::string otherUrl) {
    co_await Fetch(request);
    request.Url = std::move(otherUrl);
    auto again = Fetch(std::move(request));
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    Last = co_await std::move(again);
    ++Answers;
  }
};

// Every test runs twice: through real sockets, and with the server called in place of them.
class HttpTest : public testing::TestWithParam<bool> {
 protected:
  HttpTest() {
    if (GetParam()) App::Get<HttpDoor>().Ask = DoorTo(handler);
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
    if (request.Path == "/stall") return {.Body = "half", .StallAfter = 2};
    if (request.Path == "/lost") return ++lost, ServerReply{.Lost = true};
    if (request.Path == "/slow") return {.Delay = 3};
    return {.Body = request.Path == "/else" ? "else" : "file"};
  }
  static inline std::atomic<int> lost = 0;  // answers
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

// Whoever asked decides whether to ask again: the server may have done it.
TEST_P(HttpTest, AFormIsSentOnce) {
  EXPECT_TRUE(Ask({.Url = "/file", .Form = {{"a", "b"}}}).Ok());  // its line is used again
  lost = 0;
  EXPECT_EQ(Ask({.Url = "/lost", .Form = {{"a", "b"}}, .TotalSeconds = 0.3f}).Status, 0);
  EXPECT_EQ(lost, 1);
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
  EXPECT_EQ(ReadFile(file), "file");
  EXPECT_TRUE(Answered(asker.AskAgainAtOnce({.Url = At("/cut"), .File = file}, At("/else"))).Ok());
  EXPECT_TRUE(ReadFile(file) == "else");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);
}

TEST_P(HttpTest, ManyAtOnceAndNobodyWaiting) {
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

INSTANTIATE_TEST_SUITE_P(Safety, HttpTest, testing::Bool(),
                         [](const auto& road) { return road.param ? "Door" : "Sockets"; });

}  // namespace

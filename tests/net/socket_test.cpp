// Events over a socket.io connection, compared byte by byte, and input that is not an event.
#include <gtest/gtest.h>

#include "engine/net/socket_client.h"
#include "engine/scene/app.h"
#include "server/http_server.h"

namespace {

std::string Told(const SocketMessage& message) {
  if (message.Is != SocketMessage::Event) return "";
  std::string text = message.Payload.Name;
  for (const std::string& argument : message.Payload.Arguments) text += " " + argument;
  return text + (message.Payload.Bytes ? " + " + *message.Payload.Bytes : "");
}

TEST(Socket, EventsTravelAsSocketIoHasThem) {
  const auto texts = Write({"join", {R"({"roomId":"r1"})", "7"}});
  ASSERT_EQ(texts.size(), 1);
  EXPECT_EQ(texts[0].Data, R"(42["join",{"roomId":"r1"},7])");
  const auto frames = Write(WithBytes("timeout", std::string("\0\x01\xFF", 3), "ticket"));
  ASSERT_EQ(frames.size(), 2);
  EXPECT_EQ(frames[0].Data, R"(451-["timeout",{"_placeholder":true,"num":0},"ticket"])");
  EXPECT_TRUE(frames[1].IsBinary && frames[1].Data == std::string("\0\x01\xFF", 3));

  SocketReader reader;
  EXPECT_EQ(reader.Read({R"(0{"sid":"abc","pingInterval":25000})"}).Id, "abc");
  EXPECT_EQ(reader.Read({R"(40{"sid":"abc"})"}).Is, SocketMessage::Joined);
  EXPECT_EQ(Told(reader.Read({R"(4217["load",7200])"})), "load 7200") << "with a number for an answer";
  EXPECT_EQ(reader.Read(frames[0]).Is, SocketMessage::None) << "its bytes are still to come";
  const SocketMessage whole = reader.Read(frames[1]);
  EXPECT_EQ(whole.Payload.Bytes, frames[1].Data);
  EXPECT_EQ(whole.Payload.Text(1), "ticket");
}

TEST(SocketSafety, DamagedAndForeignFramesTellNothing) {
  SocketReader reader;
  std::string deep = "42[\"a\"," + std::string(100000, '[');
  for (const std::string& text :
       {std::string(), std::string("4"), std::string("42"), std::string("42["), std::string("42[]"),
        std::string("42[7]"), std::string("42{\"a\":1}"), std::string("42/other,[\"a\"]"), std::string("45[\"a\"]"),
        std::string("459999999999-[\"a\"]"), std::string("45-1-[\"a\"]"), std::string("450-[\"a\"]"),
        std::string("44{\"message\":\"no\"}"), std::string("9"), std::string("\xFF\xFE\x00", 3), deep}) {
    EXPECT_EQ(reader.Read({text}).Is, SocketMessage::None) << text.substr(0, 30);
    EXPECT_EQ(reader.Read({text, true}).Is, SocketMessage::None) << "bytes that nobody has announced";
  }
  EXPECT_EQ(reader.Read({"452-[\"a\",{\"_placeholder\":true,\"num\":0}]"}).Is, SocketMessage::None);
  EXPECT_EQ(Told(reader.Read({"42[\"b\"]"})), "b") << "what never became whole is forgotten";
  EXPECT_EQ(reader.Read({"x", true}).Is, SocketMessage::None);
}

// A server that sends every event back, together with all events so far.
struct Echo : SocketHost {
  SocketLine Open(const ServerRequest& request, SocketLine to) override {
    Asked = request.Path + " " + request.Headers.at("authorization");
    to.Send({R"(0{"sid":"one"})"});
    return {.Send =
                [this, to, guest = std::make_shared<int>(1)](SocketFrame frame) {
                  if (frame.Data == "40") return to.Send({R"(40{"sid":"one"})"});
                  if (!frame.Data.contains("bye")) return to.Send(std::move(frame));
                  to.Close();
                  Dismissed += *guest;  // the event stays valid during this call
                },
            .Close = [this] { ++Left; }};
  }
  void Pass(float) override {}
  std::string Asked;
  std::atomic<int> Left = 0, Dismissed = 0;
};

TEST(SocketSafety, AClientAndAServerTalkOverTheNetwork) {
  Echo echo;
  HttpServer server(0, [](const ServerRequest&) { return ServerReply{.Body = "page"}; }, &echo);
  App app({});
  const App::Scope scope(app);
  const std::string address = "http://localhost:" + std::to_string(server.Port());
  std::string heard, ends;
  const auto wait = [&](auto condition) {
    for (int i = 0; i < 500 && !condition(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      app.Step(0.01f);
    }
    return condition();
  };
  auto client = std::make_unique<SocketClient>(address, SocketClient::Headers{{"Authorization", "me"}});
  client->OnConnected = [&] { client->Send(WithBytes("action", "\x01\x02", "and")); };
  client->OnDisconnected = [&] { ends += "over "; };
  client->RegisterEvent("action", [&](const SocketEvent& event) { heard = *event.Bytes + *event.Text(1); });
  EXPECT_FALSE(client->IsConnected());
  client->Connect();
  EXPECT_FALSE(client->IsConnected()) << "it is only on its way";
  EXPECT_TRUE(wait([&] {
    return heard ==
           "\x01\x02"
           "and";
  })) << heard;
  EXPECT_EQ(client->SocketId(), "one");
  EXPECT_EQ(echo.Asked, "/socket.io/ me");
  client->Send({"bye"});
  EXPECT_TRUE(wait([&] { return ends == "over "; })) << "closed by the server";
  EXPECT_EQ(echo.Dismissed, 1);
  client->Connect();
  EXPECT_TRUE(wait([&] { return client->IsConnected(); }));
  const int left = echo.Left;
  client.reset();
  EXPECT_TRUE(wait([&] { return echo.Left > left; })) << "the server hears that somebody has left";

  SocketClient lost("http://localhost:1");
  lost.OnDisconnected = [&] { ends += "nobody"; };
  lost.Connect();
  EXPECT_TRUE(wait([&] { return ends == "over nobody"; }));
}

}  // namespace

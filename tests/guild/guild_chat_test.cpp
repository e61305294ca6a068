// What is said in a guild: by residents, by players, and by the guild itself.
#include <gtest/gtest.h>

#include "game/guild/chat_lines.h"
#include "game/guild/guild_manager.h"
#include "server/guilds.h"
#include "tests/flow/client.h"

namespace {

struct GuildChatTest : testing::Test {
  GuildChatTest() {
    First.Server->Level = 10;
    First.ToHome();
  }
  static Player& ToGuild(Client& client) { return client.By.Tap("guildButton").Wait("GuildView").Sleep(1); }
  // Into a residents' guild that lets everybody in.
  static void Join(Client& client) {
    ToGuild(client).Tap("GuildInitialMenuPopup.guildSearchButton").Wait("GuildSearchPopup").Sleep(0.5f);
    client.By.Tap("autoApprovalRadioButton.option[0]").Tap("searchButton").Wait("GuildSearchResultPopup").Sleep(0.5f);
    client.By.Tap("GuildSearchResultPopup.list[0].draftRequestButton").Sleep(1);
  }
  static void Say(Client& client, const std::string& text) {
    client.By.Type("inputField", text).Tap("sendButton").Sleep(0.5f);
  }
  static const GuildChatModel& Last(Client& client) {
    return client.The<GuildManager>().Chats().rbegin()->second;
  }

  Client First;
};

TEST_F(GuildChatTest, ResidentsGreetAndAnswer) {
  Join(First);
  First.By.Sleep(90);
  for (auto& [s, c] : First.The<GuildManager>().Chats()) printf("%d %d %s %s %s\n", s, int(c.Type), c.UserCd.c_str(), c.PostDate.c_str(), c.Value.c_str());
  Say(First, "おはよう");
  First.By.Sleep(90);
  for (auto& [s, c] : First.The<GuildManager>().Chats()) printf("%d %d %s %s %s\n", s, int(c.Type), c.UserCd.c_str(), c.PostDate.c_str(), c.Value.c_str());
  for (auto& c : First.Server->World.Read(::Guilds, KeyOf(1))->Coming) printf("coming %s %s\n", c.PostDate.c_str(), c.Value.c_str());
}

}  // namespace

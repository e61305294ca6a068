// Calls that no client sends, but that any player could send with the credentials of an account.
#include <gtest/gtest.h>
#include <time.h>

#include "engine/device/random.h"
#include "game/character/training_manager.h"
#include "game/core/collections.h"
#include "game/deck/lineup.h"
#include "game/master/quest_rows.h"
#include "game/master/shop_rows.h"
#include "game/player/item_manager.h"
#include "game/shop/store_receipt.h"
#include "server/circles.h"
#include "server/guilds.h"
#include "tests/flow/client.h"

namespace {

using Form = std::map<std::string, std::string>;

double ProcessorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

struct OddCallsSafety : testing::Test {
  OddCallsSafety() {
    There.ToHome();
    Player().Info.level = 50;
    There.Server->World.Store();
  }
  Account& Player() { return There.Account(0); }
  std::string Resident() { return There.Server->World.Keys(Accounts).front(); }

  // Sends a call that takes effect, and returns its status.
  int Ask(const std::string& call, const Form& form, const std::string& from = "") {
    CallContext context{*There.Server, Player(), form, Status::Success, from};
    const bool isOpen = OpenEndpoints().contains(call);
    (isOpen ? OpenEndpoints() : PlayerEndpoints()).at(call)(context);
    context.Status == Status::Success ? void(There.Server->World.Store()) : There.Server->World.Forget();
    return context.Status;
  }

  // Five fighters for the first episode. One of them may belong to another player.
  std::string Participants(const std::string& lender = "", const std::string& lent = "") {
    std::string list;
    for (int i = 1; i <= 5; ++i) {
      const bool isLent = i == 5 && !lender.empty();
      list += (i > 1 ? "," : "") + std::string("{\"order\":") + std::to_string(i) + ",\"characterCd\":\"" +
              (isLent ? lent : Player().Characters.at(std::size_t(i))->ObjectCd) + "\"" +
              (isLent ? ",\"reinforcement\":{\"playerCd\":\"" + lender + "\",\"isFriend\":2}" : "") + "}";
    }
    return "[" + list + "]";
  }
  // The usual values of all fields. # is replaced by a number.
  Form Usual() {
    const std::string card = Player().Characters.front()->ObjectCd, other = Player().Characters.back()->ObjectCd;
    return {{"characterCd", card},
            {"baseCharacterCd", card},
            {"fortifyCharacterCd", card},
            {"favoriteCharacterCd", card},
            {"characterCds", other},
            {"targetCharacterCds", other},
            {"participants", Participants()},
            {"itemSet", R"({"item_id":#,"count":#})"},
            {"presentIds", Player().Presents.empty() ? "" : Player().Presents.front()->Id},
            {"userCds", Resident()},
            {"targetUserCd", Resident()},
            {"guildPlayerCd", Resident()},
            {"userName", "ツキ"},
            {"name", "月見の会"},
            {"message", "こんばんは"},
            {"password", "tomoshibi999"},
            {"deckJson", R"({"#":{"deckId":"#","deckName":"a","slots":[],"forLeagueA":"false","forLeagueS":"false"}})"},
            {"purchases", R"([{"shopId":"#","receipt":"a"}])"},
            {"battleResults", R"(["","",""])"},
            {"subject", "a"},
            {"email_address", "a@example.com"},
            {"text", "a"}};
  }

  Client There;
};

// All fields of all calls get absurd numbers and endless lists and texts. Each call is refused or carried out as far as
// possible, quickly, and no player ends up with a debt. New calls are included automatically.
TEST_F(OddCallsSafety, NoNumberIsTooMuchForTheServer) {
  const App::Scope scope(There.Server->Rules());
  World& world = There.Server->World;
  std::string list = "1";
  for (int i = 2; i < 20000; ++i) list += "," + std::to_string(i);
  const std::string odd[] = {"-2147483648", "-1", "0", "2147483647", "9999999999999999999", list, "[" + list + "]"};
  int count = 0;
  const auto attack = [&](const std::string& call, Endpoint endpoint, Form form, const std::string& field,
                          const std::string& value) {
    for (auto& [name, text] : form) text = Replace(text, "#", field == "#" ? value : "1");
    if (field != "#") form[field] = value;
    SCOPED_TRACE(call + " with " + field + "=" + value.substr(0, 20));
    Account& player = Player();
    player.Episode = QuestEpisodeMap.OrFirst(0).QuestEpId;  // a battle is running
    const double since = ProcessorSeconds();
    std::set<std::string> fields;
    CallContext context{*There.Server, player, form, Status::Success, "", &fields};
    EXPECT_NO_THROW(endpoint(context));
    EXPECT_LT(ProcessorSeconds() - since, 2);  // with the sanitizers on a busy machine
    EXPECT_GE(player.Info.Gold(), 0);
    EXPECT_GE(std::min(player.Info.FreeGem(), player.Info.PaidGem()), 0);
    for (const auto& item : player.Items) EXPECT_GE(item->Count, 0) << item->ItemId;
    world.Forget();
    ++count;
    return fields;
  };
  // Once without a guild, once as the leader of one.
  for (const bool isLeader : {false, true}) {
    if (isLeader) ASSERT_EQ(Ask("guild/create", {{"name", "夜回り"}, {"guild_policy_id", "1"}}), Status::Success);
    const Form usual = Usual();
    for (const Endpoints* endpoints : {&PlayerEndpoints(), &OpenEndpoints()}) {
      for (const auto& [call, endpoint] : *endpoints) {
        std::set<std::string> fields = attack(call, endpoint, usual, "#", "1"), known;
        fields.insert("#");
        while (!fields.empty()) {  // a call that gets further reads more fields
          const std::string field = *fields.begin();
          known.insert(field);
          for (const std::string& value : odd) fields.merge(attack(call, endpoint, usual, field, value));
          std::erase_if(fields, [&](const std::string& one) { return known.contains(one); });
        }
      }
    }
  }
  RecordProperty("calls", count);
  EXPECT_EQ(Ask("user/message/update", {{"message", "ただいま"}}), Status::Success);
}

// A win needs some time, and helpers are thanked only for real fights.
TEST_F(OddCallsSafety, AFightTakesItsTime) {
  const App::Scope scope(There.Server->Rules());
  const Form won = {{"status", "1"}}, lost = {{"status", "2"}};
  const auto lender = There.Server->World.Add(Accounts, "199999", Player());
  lender->UserId = "199999";
  There.Server->World.Store();
  const std::string lent = lender->Info.FavoriteCharacterCd();
  const auto coins = [&] { return lender->Info.Friend.value_or(FriendStatusModel()).Coin.DepositAmount; };
  const auto start = [&](const std::string& card) {
    return Ask("battle/start", {{"quest_ep_id", std::to_string(QuestEpisodeMap.OrFirst(0).QuestEpId)},
                                {"participants", Participants("199999", card)}});
  };
  EXPECT_NE(start(Player().Characters.back()->ObjectCd), Status::Success) << "nobody lends that one";
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(start(lent), Status::Success);
    EXPECT_NE(Ask("battle/end", won), Status::Success);
  }
  EXPECT_EQ(Ask("battle/end", lost), Status::Success);
  EXPECT_EQ(coins(), 0);
  EXPECT_EQ(start(lent), Status::Success);
  App::Get<ServerTimer>().MoveOn(10);
  Player().Info.gold = std::numeric_limits<int>::max();
  EXPECT_EQ(Ask("battle/end", won), Status::Success);
  EXPECT_GT(coins(), 0);
  EXPECT_EQ(Player().Info.Gold(), std::numeric_limits<int>::max()) << "too much is not less than nothing";

  EXPECT_EQ(start(lent), Status::Success);
  const std::string since = ServerDate();
  App::Get<ServerTimer>().MoveOn(60);
  There.Server->SetDate(since);
  EXPECT_EQ(Ask("battle/end", won), Status::Success) << "the clock was set back by as long as the fight took";
}

// Guessing passwords blocks the one who guesses, not the owner who knows the password.
TEST_F(OddCallsSafety, NobodyLocksTheOwnerOut) {
  const App::Scope scope(There.Server->Rules());
  const std::string password = "tomoshibi999";
  ASSERT_EQ(Ask("accountTransfer/phoneToPhone/prepare", {{"password", password}}), Status::Success);
  ASSERT_EQ(Ask("passport/signIn", {{"name", "hoshi"}, {"password", password}, {"isNew", "1"}}), Status::Success);
  const std::string id = There.Server->World.Keys(Kind<std::string>{"transfer"}).front();
  const std::pair<const char*, Form> locks[] = {{"accountTransfer/phoneToPhone/preview", {{"id", id}}},
                                                {"passport/signIn", {{"name", "hoshi"}, {"isNew", "0"}}}};
  for (const auto& [call, whose] : locks) {
    SCOPED_TRACE(call);
    const auto opens = [&](const std::string& typed, const char* from) {
      Form form = whose;
      form["password"] = typed;
      return Ask(call, form, from) == Status::Success;
    };
    for (int i = 0; i < 20; ++i) EXPECT_FALSE(opens("guess", "thief"));
    EXPECT_FALSE(opens(password, "thief"));
    EXPECT_TRUE(opens(password, "owner"));
  }
  int made = 0;
  const auto signUp = [&] {
    return Ask("passport/signIn", {{"name", Format("n{0}", made)}, {"password", password}, {"isNew", "1"}}, "stranger");
  };
  while (made < 100 && signUp() == Status::Success) ++made;
  EXPECT_EQ(made, 20) << "each takes the server as long as a hundred other calls";
}

// The last seat is taken only once, regardless of who accepts whom.
TEST_F(OddCallsSafety, AFullGuildLetsNobodyIn) {
  const App::Scope scope(There.Server->Rules());
  World& world = There.Server->World;
  const std::string guest = "199999";
  const auto keys = world.Keys(Guilds);
  auto key = keys.begin();
  for (const char* door : {"guild/draft/request/send", "guild/draft/invite/approval", "guild/draft/request/approval"}) {
    for (const bool isFull : {true, false}) {
      SCOPED_TRACE(std::string(door) + (isFull ? ", full" : ", with a seat"));
      const auto guild = world.Edit(Guilds, *key);
      const int id = guild->Facts.Id;
      while (!IsFull(*guild)) guild->Members.push_back(guild->Members.back());
      if (!isFull) guild->Members.pop_back();
      guild->Facts.IsAutoApproval = true;
      guild->Invites = {{.GuildId = id, .UserCd = Player().UserId, .UpdateDate = ServerDate()}};
      guild->Requests = {{.UserCd = guest, .GuildId = id, .UpdateDate = ServerDate()}};
      Player().Info.GuildId.reset();
      world.Remove(Accounts, guest);
      world.Add(Accounts, guest, Player())->UserId = guest;
      if (std::string_view(door).ends_with("request/approval")) {
        guild->Members.front().UserCd = Player().UserId;
        guild->Members.front().GuildMemberRoleId = GuildMemberModel::LEADER_ROLE_ID;
        Player().Info.GuildId = id;
      }
      world.Store();
      const int status = Ask(door, {{"targetGuildId", std::to_string(id)}, {"targetUserCd", guest}});
      EXPECT_EQ(status == Status::Success, !isFull);
      EXPECT_EQ(world.Read(Guilds, *key)->Members.size(), std::size_t(GuildMemberLimit));
      ++key;
    }
  }
}

TEST_F(OddCallsSafety, WhoHasNoRoomGetsNoFriend) {
  const App::Scope scope(There.Server->Rules());
  World& world = There.Server->World;
  const std::string me = Player().UserId;
  int number = 199900;
  for (const char* call : {"friend/apply", "friend/approve"}) {
    for (const char* full : {"nobody", "who is asked", "who has asked"}) {
      SCOPED_TRACE(std::string(call) + ": " + full);
      const std::string other = std::to_string(++number);
      const auto asker = world.Add(Accounts, other, Player());
      asker->UserId = other;
      Bind(world, me, other, FriendStatus::Pending);
      const auto seats = [&](const std::string& who, bool isFull) {
        return CircleOf(world, who).Count(FriendStatus::Approved) + !isFull;
      };
      Player().Info.LimitCount->Friend = seats(me, std::string_view(full) == "who is asked");
      asker->Info.LimitCount->Friend = seats(other, std::string_view(full) == "who has asked");
      world.Store();
      const bool hasRoom = std::string_view(full) == "nobody";
      EXPECT_EQ(Ask(call, {{"userCds", other}}) == Status::Success, hasRoom);
      EXPECT_EQ(CircleOf(world, other).Count(FriendStatus::Approved), hasRoom);
    }
  }
}

TEST_F(OddCallsSafety, ATrainingIsSkippedAsOftenAsTheDayAllows) {
  const App::Scope scope(There.Server->Rules());
  Player().Info.freeGem = 100000;
  const std::string later = FormatDate(Now() + std::chrono::hours(3), ServerDateFormat);
  int skipped = 0;
  for (int i = 0; i < TrainingSkipMaxCount() + 3; ++i) {
    Player().Trainings = {{1, Player().Characters.back()->ObjectCd, later}};
    There.Server->World.Store();
    const std::string gems = std::to_string(ItemConst::FreeGemId);
    skipped += Ask("character/training/end", {{"training_area_id", "1"}, {"skipCostId", gems}}) == Status::Success;
  }
  EXPECT_EQ(skipped, TrainingSkipMaxCount());
}

// Full-width and half-width letters mean the same name, also on the next machine.
TEST_F(OddCallsSafety, APassportHasOneName) {
  const App::Scope scope(There.Server->Rules());
  const auto signIn = [&](const char* name, const char* isNew) {
    return Ask("passport/signIn", {{"name", name}, {"password", "tomoshibi999"}, {"isNew", isNew}});
  };
  ASSERT_EQ(signIn("Ｈｏｓｈｉ２", "1"), Status::Success);
  EXPECT_EQ(signIn("Hoshi2", "0"), Status::Success);
  EXPECT_NE(signIn("Hoshi2", "1"), Status::Success) << "it is taken";
  EXPECT_NE(signIn("Hoshi3", "0"), Status::Success);
}

TEST_F(OddCallsSafety, ATeamHasANameThatCanBeSeen) {
  const App::Scope scope(There.Server->Rules());
  std::string slots;
  for (std::size_t i = 0; i < DeckMaxSlots; ++i)
    slots +=
        (i == 0 ? "{\"characterCd\":\"" + Player().Characters.front()->ObjectCd + "\"" : ",{\"characterCd\":null") +
        std::string(",\"linkCharacterCds\":[null,null]}");
  const auto name = [&](const std::string& text) {
    return Ask("deck/update", {{"deckJson", R"({"1":{"deckId":"1","deckName":")" + text + R"(","slots":[)" + slots +
                                                R"(],"forLeagueA":"false","forLeagueS":"false"}})"}});
  };
  EXPECT_EQ(name("灯り"), Status::Success);
  for (const char* blank : {"", " ", "　", " 　"}) EXPECT_NE(name(blank), Status::Success);
}

// A character followed by broken bytes counts as one character, but would be sent to everybody.
TEST_F(OddCallsSafety, NobodyHasANameWithoutEnd) {
  const App::Scope scope(There.Server->Rules());
  const std::string endless = "あ" + std::string(100000, '\x80');
  Ask("user/name/update", {{"userName", endless}});
  Ask("user/message/update", {{"message", endless}});
  EXPECT_LT(Player().Info.UserName().size() + Player().Info.Message().size(), 100u);
  EXPECT_NE(Ask("guild/create", {{"name", endless}, {"guild_policy_id", "1"}}), Status::Success);
  ASSERT_EQ(Ask("guild/create", {{"name", "夜回り"}, {"guild_policy_id", "1"}}), Status::Success);
  EXPECT_NE(Ask("guild/chat/post", {{"message", endless}}), Status::Success);
}

TEST_F(OddCallsSafety, LettersAndReceiptsHaveTheirLimits) {
  const App::Scope scope(There.Server->Rules());
  const auto write = [&](const std::string& subject, const std::string& address, const char* from = "here") {
    const Form letter = {{"subject", subject}, {"email_address", address}, {"text", "灯りが消えました。"}};
    return Ask("title/sendEmail", letter, from);
  };
  EXPECT_NE(write(std::string(100000, 'a'), "a@example.com"), Status::Success);
  EXPECT_NE(write("a", std::string(100000, 'a') + "@example.com"), Status::Success);
  int letters = 0;
  while (letters < 1000 && write("a", "a@example.com") == Status::Success) ++letters;
  EXPECT_EQ(letters, 100) << "a day";
  EXPECT_EQ(write("a", "a@example.com", "elsewhere"), Status::Success);
  App::Get<ServerTimer>().MoveOn(24 * 60 * 60);
  EXPECT_EQ(write("a", "a@example.com"), Status::Success);

  There.Server->SetDate("20260401190000");
  const auto later = std::ranges::find_if(ShopMap, [](const ShopModel& shop) { return shop.ReleaseAt > "2027"; });
  ASSERT_NE(later, std::ranges::end(ShopMap));
  const std::string receipt = SignReceipt({.TransactionId = "t1", .ProductId = std::to_string(later->ShopId)},
                                          There.Server->Settings().StoreSecret);
  EXPECT_EQ(Ask("shop/purchase", {{"shopId", std::to_string(later->ShopId)}, {"receipt", receipt}}),
            Status::InvalidReceipt)
      << "nobody can have paid for it yet";
}

}  // namespace

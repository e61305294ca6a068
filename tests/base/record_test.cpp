#include "engine/base/record.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/base/log.h"

namespace {

enum class Rarity { N = 100, R = 200 };

struct Answer {
  RECORD((std::string, SystemDate, "systemDate"), (int, Status, "status"))
};
struct Card {
  RECORD((int, Id, "id"), (std::string, Name, "name"), (Rarity, Rank, "rank"))
  int Level = 7;  // not sent
};
struct Cards : Answer {
  RECORD_OF(Answer, (std::vector<std::shared_ptr<Card>>, Added, "add"),
            (std::optional<std::vector<Card>>, Updated, "upd"), (std::optional<int>, Gold, "gold"),
            (float, Rate, "rate"), (bool, Free, "free"), (std::shared_ptr<Card>, Best, "best"))
};

std::string Bytes(std::initializer_list<const char*> parts) {
  std::string bytes;
  for (const char* part : parts) bytes += part;
  return bytes;
}

const std::string FireCard = Bytes({"\x83\xa2", "id\xcd\x04\x4d\xa4", "name\xa3", "火\xa4", "rank\x64"});

TEST(Record, IsWrittenByteForByte) {
  EXPECT_EQ(ToMessagePack(Card{1101, "火", Rarity::N}), FireCard);
  Cards cards;
  cards.SystemDate = "2026";
  cards.Status = -200;
  cards.Gold = 70000;
  cards.Updated.emplace();
  cards.Free = true;
  EXPECT_EQ(ToMessagePack(cards),
            Bytes({"\x88\xa3", "add\x90\xa3", "upd\x90\xa4", "gold\xce"}) + std::string("\0\x01\x11\x70", 4) +
                Bytes({"\xa4", "rate\xca"}) + std::string(4, '\0') +
                Bytes({"\xa4", "free\xc3\xa4", "best\xc0\xaa", "systemDate\xa4", "2026\xa6", "status\xd1\xff\x38"}));
}

TEST(Record, ComesBackInAnyOrderWithUnknownAndMissingKeys) {
  const auto cards = FromJson<Cards>(
      R"({"status":3,"new":[{"a":[1.5,null]}],"best":null,"add":[{"name":null,"id":5,"rank":150},null],"rate":2})");
  ASSERT_TRUE(cards);
  EXPECT_EQ(cards->Status, 3);
  EXPECT_EQ(cards->Added.at(0)->Id, 5);
  EXPECT_EQ(cards->Added[0]->Rank, static_cast<Rarity>(150));  // kept, though unknown
  EXPECT_EQ(cards->Added.size(), 1);                           // nil entries are skipped
  EXPECT_FALSE(cards->Updated);
  EXPECT_FALSE(cards->Gold);
  EXPECT_EQ(cards->Rate, 2);
  EXPECT_EQ(FromMessagePack<Cards>(ToMessagePack(*cards)), cards);
  EXPECT_EQ(FromJson<Cards>(ToJson(*cards)), cards);
  EXPECT_EQ(Dump(*cards), R"({"add":[{"id":5,"rank":150}],"rate":2.0,"status":3})");
}

TEST(Record, ReadsNamedValuesThatAreDecodedLater) {
  const auto tables = FromJson<std::map<std::string, wire::RawValue>>(R"({"cards":[{"id":5},{"id":6}],"date":"2026"})");
  ASSERT_TRUE(tables);
  EXPECT_EQ(FromMessagePack<std::vector<Card>>(tables->at("cards").MessagePack)->at(1).Id, 6);
  EXPECT_EQ(ToJson(*tables), R"({"cards":[{"id":5},{"id":6}],"date":"2026"})");
}

TEST(Record, NumbersKeepTheirValue) {
  std::vector<std::int64_t> numbers;
  for (int bits = 0; bits < 64; ++bits) {
    for (const std::int64_t near : {-1, 0, 1}) {
      numbers.push_back(static_cast<std::int64_t>(1ull << bits) + near);
      numbers.push_back(-numbers.back());
    }
  }
  EXPECT_EQ(FromMessagePack<std::vector<std::int64_t>>(ToMessagePack(numbers)), numbers);
  EXPECT_EQ(FromMessagePack<std::vector<double>>(ToMessagePack(std::vector{0.1, -3e300})), (std::vector{0.1, -3e300}));
  EXPECT_FALSE(FromMessagePack<int>(ToMessagePack(std::int64_t{1} << 31)));
}

TEST(Record, MergesWhatIsPresentIntoTheHeldObjects) {
  Cards held;
  held.Gold = 5;
  held.Status = 9;
  held.Best = std::make_shared<Card>(Card{1, "old"});
  const auto known = held.Best;
  Cards news;
  news.Updated = {Card{2}};
  news.Best = std::make_shared<Card>(Card{3, "new"});
  Merge(held, news);
  EXPECT_EQ(held.Gold, 5);
  EXPECT_EQ(held.Status, 9);
  EXPECT_EQ(held.Updated->at(0).Id, 2);
  EXPECT_EQ(known->Name, "new");
}

TEST(Record, ReadsWhatServersSendLoosely) {
  EXPECT_EQ(FromMessagePack<Card>("\x81\xa2id\xa2"
                                  "42")
                ->Id,
            42);  // a number as text
  EXPECT_TRUE(FromMessagePack<Cards>("\x81\xa4"
                                     "free\x01")
                  ->Free);                                            // a number instead of a bool
  EXPECT_EQ(FromMessagePack<Card>("\x82\xc0\x07\xa2id\x05")->Id, 5);  // a value whose key is nil
  EXPECT_EQ(FromMessagePack<Card>(FireCard + "\n")->Id, 1101);        // extra bytes after the value
}

TEST(Record, DoesNotReadWhatDoesNotFit) {
  const Log::Capture log;
  const std::string deep(100, '\x91');
  const auto huge = std::string("\xdd\x00\xff\xff\xff", 5) + std::string(0xffffff, '\xc0');
  EXPECT_FALSE(FromMessagePack<Card>("\x81\xa2id\xa1x"));                   // a text instead of a number
  EXPECT_FALSE(FromMessagePack<std::vector<int>>("\xdd\x7f\xff\xff\xff"));  // longer than the message
  EXPECT_FALSE(FromMessagePack<Card>("\x81\xa1x" + deep + "\xc0"));
  EXPECT_FALSE(FromMessagePack<std::vector<Cards>>(huge));  // 16 MB that would need gigabytes
  EXPECT_EQ(log.Lines().size(), 4);
  EXPECT_FALSE(FromJson<Card>(R"({"id":5)"));
  EXPECT_FALSE(FromJson<Card>(R"({"x":)" + std::string(1 << 20, '[')));
  EXPECT_FALSE(FromJson<Card>(R"({"x":)" + std::string(100, '[') + std::string(100, ']') + "}"));
}

// Each damaged input gives either nothing or a record that can be written and read again.
TEST(RecordSafety, DamagedMessagesDoNoHarm) {
  Cards cards;
  cards.SystemDate = std::string(300, 'x');
  cards.Added = {std::make_shared<Card>(Card{70000, "火", Rarity::R})};
  cards.Updated = std::vector<Card>(20);
  cards.Best = cards.Added[0];
  const std::string sound = ToMessagePack(cards);
  std::minstd_rand chance(1);
  int read = 0;
  const Log::Capture log;
  for (int i = 0; i < 20'000; ++i) {
    std::string bytes = i % 4 ? sound : std::string(chance() % 200, '\0');
    if (i % 4 == 0) std::ranges::generate(bytes, [&] { return static_cast<char>(chance() >> 8); });
    for (auto changes = chance() % 8; changes > 0 && !bytes.empty(); --changes) {
      bytes[chance() % bytes.size()] = static_cast<char>(chance() >> 8);
    }
    if (i % 4 == 1) bytes.resize(chance() % sound.size());
    const auto value = FromMessagePack<Cards>(bytes);
    if (!value) continue;
    ++read;
    ASSERT_TRUE(FromMessagePack<Cards>(ToMessagePack(*value)));
  }
  EXPECT_GT(read, 2'000);
}

}  // namespace

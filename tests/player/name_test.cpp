#include <gtest/gtest.h>

#include "game/player/ng_words.h"

namespace {

TEST(Names, ShowSomethingAndTurnNothingRound) {
  for (const char* name : {"ホシ", "👨‍👩‍👧", "か\u3099", "a b"}) EXPECT_TRUE(IsName(name)) << name;
  for (const char* name :
       {"", "　", "\u3164", "\u200B", "\u00A0", "\u2800", "\u202Eabcほし", "ほ\nし", "\xFF", "ほ\x80"})
    EXPECT_FALSE(IsName(name)) << name;
}

}  // namespace

#include "engine/draw/shelves.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/draw/geometry.h"

// Simulates hours of play: boxes come and go, never overlap, and leave the page empty at the end.
TEST(Shelves, BoxesComeAndGo) {
  Shelves shelves(512, 512);
  std::mt19937 chance(1);
  std::vector<Rect> taken;
  int refused = 0;
  const auto give = [&](std::size_t i) {
    shelves.Give({int(taken[i].X), int(taken[i].Y)}, int(taken[i].W));
    taken.erase(taken.begin() + std::ptrdiff_t(i));
  };
  for (int round = 0; round < 5000; ++round) {
    if (!taken.empty() && chance() % 2 == 0) give(chance() % taken.size());
    const int width = 1 + int(chance() % 90), height = 1 + int(chance() % 90);
    const auto place = shelves.Take(width, height);
    refused += !place;
    if (!place) continue;
    const Rect box{float(place->X), float(place->Y), float(width), float(height)};
    EXPECT_TRUE(box.X >= 0 && box.Y >= 0 && box.Right() <= 512 && box.Bottom() <= 512);
    for (const Rect& other : taken) ASSERT_FALSE(box.Touches(other)) << "round " << round;
    taken.push_back(box);
  }
  EXPECT_GT(refused, 0) << "the page was never full";
  EXPECT_GT(taken.size(), 40u) << "the page was full too soon";
  while (!taken.empty()) give(0);
  EXPECT_TRUE(shelves.Take(512, 512));
}

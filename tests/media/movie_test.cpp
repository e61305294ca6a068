#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/media/movie_image.h"
#include "engine/scene/app.h"
#include "game/art/game_pictures.h"
#include "tests/folder.h"
#include "tests/media/samples.h"

namespace {

class MovieSafety : public testing::Test {
 protected:
  std::filesystem::path Save(const std::string& name, const std::string& bytes) {
    WriteFile(folder.Path / name, bytes);
    return folder.Path / name;
  }
  Folder folder;
  Log::Capture quiet;
};
using MovieTest = MovieSafety;

TEST_F(MovieTest, ShowsEachPictureAtItsTimeAndGoesOnWithTheNextFile) {
  const auto first = Save("first.usm", MovieOf(5)), second = Save("second.usm", MovieOf(10));
  Movie movie({first, second}, {.Loop = true, .Sound = true, .Patient = true});
  const auto light = [&](double seconds) { return std::lround(movie.At(seconds)->Pixels[1] / 20.0); };
  EXPECT_EQ(light(0), 1);
  EXPECT_EQ(light(0.25), 3);
  EXPECT_EQ(light(0.45), 5);
  EXPECT_EQ(light(0.55), 1);  // from the second file
  EXPECT_EQ(light(1.45), 10);
  EXPECT_EQ(light(1.55), 1);  // repeated
  EXPECT_EQ(light(30.65), 2);
  EXPECT_FALSE(movie.IsOver(31));
  std::vector<std::int16_t> sound(9600);
  movie.TakeSound(sound.data(), 4800);
  EXPECT_GT(*std::ranges::max_element(sound), 8000);
}

TEST_F(MovieTest, AScreenWaitsForItsEnd) {
  struct Screen : MovieImage {
    Task<> Watch(std::filesystem::path file) {
      std::vector<std::filesystem::path> files{std::move(file)};
      Seen = co_await Open(std::move(files));
      co_await Play();
      Ended = true;
    }
    bool Seen = false, Ended = false;
  };
  const GamePictures pictures;
  App app{{.Source = &pictures, .ByHand = true}};
  App::Scope scope(app);
  auto& whole = app.Root().Add<Screen>();
  auto& missing = app.Root().Add<Screen>();
  whole.Hide();  // a hidden movie continues
  whole.Run(whole.Watch(Save("movie.usm", MovieOf(10))));
  missing.Run(missing.Watch(folder.Path / "none.usm"));
  app.StepUntil([&] { return missing.Ended; });
  EXPECT_FALSE(missing.Seen);
  EXPECT_LT(app.Now(), 0.2);
  EXPECT_TRUE(whole.IsPlaying());
  app.Minimised().Raise(true);
  app.StepUntil([] { return false; }, 2);
  app.Minimised().Raise(false);
  app.StepUntil([&] { return whole.Ended; });
  EXPECT_TRUE(whole.Seen);
  EXPECT_NEAR(app.Now(), 3, 0.1);
}

TEST_F(MovieSafety, DamagedFilesEnd) {
  const std::string whole = MovieOf(10);
  for (unsigned i = 0; i < 60; ++i) {
    std::string damaged = whole.substr(0, i % 3 ? whole.size() : whole.size() * i / 60);
    for (unsigned n = 0; n < 1 + i % 7 && !damaged.empty(); ++n)
      damaged[(i * 7919 + n * 104729) % damaged.size()] ^= char(1 << (n + i) % 8);
    Movie movie({Save("damaged.usm", damaged)}, {.Sound = true, .Patient = true});
    double seconds = 0;
    for (; seconds < 20 && !movie.IsOver(seconds); seconds += 0.5) movie.At(seconds);
    EXPECT_LT(seconds, 20) << i;
  }
}

}  // namespace

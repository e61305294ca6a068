// All pictures that the game asks for exist, are not cut off, and are always the same.
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <future>

#include "game/art/doll.h"
#include "game/art/game_pictures.h"
#include "game/art/sheets.h"
#include "tests/folder.h"
#include "tests/full_disk.h"
#include "tests/picture.h"

namespace {

// Draws a picture as the engine does, with its bleed around the box.
Canvas Baked(const GamePictures& pictures, std::string_view address) {
  const PictureFacts facts = pictures.Find(address).value_or(PictureFacts{{1, 1}});
  const float bleed = facts.Bleed;
  Canvas canvas(int(std::ceil(facts.Size.X + 2 * bleed)), int(std::ceil(facts.Size.Y + 2 * bleed)));
  canvas.Push(bleed, bleed);
  pictures.Draw(address, canvas, facts.Size);
  canvas.Pop();
  return canvas;
}

int Opacity(const Canvas& canvas, int x, int y) { return canvas.Pixels()[y * canvas.Pitch() + x * 4 + 3]; }

// The highest opacity on the outer edge. Above one half, something has been cut off.
int EdgeOpacity(const Canvas& canvas) {
  int most = 0;
  for (int x = 0; x < canvas.Width(); ++x)
    most = std::max({most, Opacity(canvas, x, 0), Opacity(canvas, x, canvas.Height() - 1)});
  for (int y = 0; y < canvas.Height(); ++y)
    most = std::max({most, Opacity(canvas, 0, y), Opacity(canvas, canvas.Width() - 1, y)});
  return most;
}

// Light has colour but no opacity, so all bytes are checked.
bool Empty(const Canvas& canvas) {
  const std::uint8_t* pixels = canvas.Pixels();
  return std::all_of(pixels, pixels + canvas.Pitch() * canvas.Height(), [](std::uint8_t value) { return value == 0; });
}

constexpr Point Screen{1334, 750};

TEST(Pictures, AllExistAndAreNotCutOff) {
  const GamePictures pictures;
  std::vector<std::string> addresses = {"1101_Icon/icon_chara_n_1101",
                                        "1101_Icon/icon_chara_sr+_1101",
                                        "1101_Icon/icon_chara_sr_1101_mask",
                                        "1101_Card/card_sr_1101",
                                        "1101_Card/card_sr+_1101_mask",
                                        "1101_CutIn/cut-in_sr_1101",
                                        "1101_SD/sd_1101",
                                        "card_back_Power_SR",
                                        "card_batch_RPlus",
                                        "icon_chara_batch_SRPlus",
                                        "secret_card_12",
                                        "12001",
                                        "thum_item_0001",
                                        "thum_item_3001",
                                        "thum_item_6001",
                                        "thum_campaign_8",
                                        "customize_2",
                                        "customize_3",
                                        "customize_4",
                                        "icon_attribute_70",
                                        "icon_attitude_evil",
                                        "banner_quest_3",
                                        "logo_quest_3/炎舞の宴",
                                        "logo_loginbonus_s_1/炎舞の宴",
                                        "image_gacha_3",
                                        "tab_gacha_3",
                                        "image_training_1",
                                        "icon/gift",
                                        "icon/filter/ffe9a0",
                                        "attribute/10",
                                        "card_batch_SRPlus",
                                        "frame/SR",
                                        "medal/2",
                                        "grade/S",
                                        "figure/1101/win",
                                        "hud/portrait/1101",
                                        "hud/life/frame",
                                        "hud/timer",
                                        "hud/button/attack",
                                        "effect/star/30",
                                        "effect/rise/30",
                                        "effect/puff",
                                        "effect/facet/30/0"};
  for (int part = 0; part <= int(DollPart::FrontGear); ++part)
    addresses.push_back("doll/5013/" + std::to_string(part) + "/margin");
  for (const auto sheets : {WidgetSheets(), ScreenSheets(), TitleSheets()}) {
    for (const Sheet& sheet : sheets) addresses.emplace_back(sheet.Address);
  }
  for (const std::string& address : addresses) {
    const auto facts = pictures.Find(address);
    ASSERT_TRUE(facts) << address;
    const bool screen = facts->Size == Screen;
    EXPECT_EQ(screen, address.ends_with("/scene") || address == "ui/curtain" || address == "ui/rays" ||
                          address == "ui/confetti" || address == "title/attention")
        << address << " is taken for a landscape";
    const Canvas canvas = Baked(pictures, address);
    if (!address.starts_with("doll/")) EXPECT_FALSE(Empty(canvas)) << address;
    const bool hangsOnTheScreensEdge = address == "ui/header" || address == "hud/timer";
    if (facts->Bleed > 0 && !screen && !hangsOnTheScreensEdge) EXPECT_LT(EdgeOpacity(canvas), 128) << address;
  }
}

TEST(Pictures, UnknownAddressesOfTheProgramHaveNoPicture) {
  const GamePictures pictures;
  for (const char* address : {"", "icon/nonsense", "ui/nonsense", "hud/nonsense", "effect/nonsense"})
    EXPECT_FALSE(pictures.Find(address)) << address;
  EXPECT_EQ(pictures.Find("bg_ing_bt_00101")->Size, Screen);  // an unknown name gives a landscape
}

TEST(Pictures, ShowTheCharacterFromTheMasterData) {
  const auto differs = [](std::string_view address) {
    const GamePictures alone;
    GamePictures knowing;
    knowing.WhoWears = [](int appearance) { return Person{.Id = 4050, .Appearance = appearance, .Name = "オモカゲ"}; };
    const Canvas a = Baked(alone, address), b = Baked(knowing, address);
    return std::memcmp(a.Pixels(), b.Pixels(), std::size_t(a.Pitch() * a.Height())) != 0;
  };
  for (const char* address : {"1101_Card/card_sr_1101", "1101_Icon/icon_chara_sr_1101", "figure/1101"})
    EXPECT_TRUE(differs(address)) << address;
}

// Worker threads draw at the same time. Each picture must look as if it were drawn alone.
TEST(PicturesSafety, ManyAreDrawnAtOnce) {
  const GamePictures pictures;
  const auto draw = [&](int id) {
    return Baked(pictures, std::to_string(id) + "_Icon/icon_chara_sr_" + std::to_string(id));
  };
  std::vector<std::future<Canvas>> drawing;
  for (int id = 1101; id < 1109; ++id) drawing.push_back(std::async(std::launch::async, draw, id));
  for (int id = 1101; id < 1109; ++id) {
    const Canvas one = drawing[std::size_t(id - 1101)].get(), again = draw(id);
    EXPECT_EQ(std::memcmp(one.Pixels(), again.Pixels(), std::size_t(one.Pitch() * one.Height())), 0) << id;
  }
}

// An animated fighter is composed of separate pictures.
TEST(Dolls, LookTheSameInPiecesAndAsAWhole) {
  const GamePictures pictures;
  for (const int id : {1101, 5013, 4050, 2010}) {
    Doll doll(StrangerNumbered(id));
    doll.Play(MoveNamed("skill"));
    for (int frame = 0; frame < 42; ++frame) doll.Advance(1 / 60.0f);
    Canvas pieces(500, 500), whole(500, 500);
    for (Canvas* canvas : {&pieces, &whole}) {
      canvas->Box(0, 0, 500, 500, 0, Rgb(0x808080));
      canvas->Push(250, 450);
    }
    for (const char* layer : {"/margin", "/grin"}) {
      for (const DollPiece& piece : doll.Pieces()) {
        const std::string address = "doll/" + std::to_string(id) + "/" + std::to_string(int(piece.Part)) + layer;
        pieces.Push(piece.At);
        pieces.Draw(Baked(pictures, address), RoomOf(piece.Part));
        pieces.Pop();
      }
    }
    Pen pen{whole};
    FigureLook look = LookOf(StrangerNumbered(id));
    look.Attitude = 3;
    DrawFigure(pen, look, PoseAt(MoveNamed("skill"), 0.7f), 5);
    const auto file = Shots() / ("doll-" + std::to_string(id) + ".png");
    ASSERT_TRUE(pieces.WritePng(file.string()));
    const Difference difference = Compare(whole, file);
    EXPECT_LT(difference.Average, 2.5) << id;
    EXPECT_LT(difference.FarOff, 0.025) << id;
  }
}

TEST(Pictures, AFullDiskLeavesTheOneThatWasKept) {
  const Folder album;
  const std::string file = album.Path / "card.png";
  const Canvas canvas(20, 20);
  ASSERT_TRUE(canvas.WritePng(file));
  {
    const FullDisk full;
    EXPECT_FALSE(canvas.WritePng(file));
  }
  EXPECT_TRUE(Canvas::ReadPng(file));
}

// Else the coat of who sits looks like a second pair of legs. Who lies on the ground keeps its length.
TEST(Dolls, OnlyWhoSitsHasTheCoatOnTheGround) {
  FigureLook look = LookOf({});
  for (look.Coat = 0; look.Coat < 3; ++look.Coat) {
    for (const char* pose : {"stand", "land", "down", "dive", "sit"}) {
      const auto pieces = PiecesOf(look, PoseNamed(pose));
      const Matrix at = std::ranges::find(pieces, DollPart::Skirt, &DollPiece::Part)->At;
      EXPECT_EQ(std::hypot(at.C, at.D) < 0.9f, std::string_view(pose) == "sit") << pose << look.Coat;
    }
  }
}

}  // namespace

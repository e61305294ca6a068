#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/puppet.h"
#include "game/art/scene.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF);

// The character on a card, with the rarity that its address names.
Person Rated(const Request& r) {
  Person person = r.Who;
  person.Rarity = std::max(person.Rarity, RarityIn(r.Address));
  return person;
}

void CardIcon(const Request& r) {
  const float w = r.Size.X;
  if (r.Address.Has("mask")) return r.To.Box(0, 0, w, w, w * 0.1f, White);
  DrawCardIcon(r.To, Rated(r), 0, 0, w, {.Signs = IconStyle::Attribute});
}

// The signs on a small card in a list, large enough to be readable.
void SmallSigns(const Request& r, const Person& person) {
  const float w = r.Size.X, k = w / 300;
  const Lettering letters{.Weight = 900, .Anchor = 'c', .Line = Ink, .Width = 2.6f, .Max = w - 46 * k};
  r.To.Text(person.Name, w / 2, 368 * k, std::max(17.0f, 32 * k), letters);
  DrawRarity(r.To, person.Rarity, 18 * k, 38 * k, std::max(22.0f, 44 * k));
  DrawAttributeBadge(r.To, person.Attribute, w - 32 * k, 36 * k, std::max(12.0f, 20 * k));
}

void Card(const Request& r) {
  if (r.Address.Has("mask")) return r.To.Box(0, 0, r.Size.X, r.Size.Y, r.Size.X * 16 / 300, White);
  const Person person = Rated(r);
  const bool isSmall = r.Address.Has("small");
  DrawCard(r.To, person, 0, 0, r.Size.X, {.Bare = isSmall || r.Address.Has("bare")});
  if (isSmall) SmallSigns(r, person);
}

void CardBack(const Request& r) { DrawCardBack(r.To, AttributeIn(r.Address), RarityIn(r.Address), r.Size.X); }

// An opponent of whom only a number is known.
void EnemyIcon(const Request& r) {
  DrawCardIcon(r.To, StrangerNumbered(r.Address.Number(0)), 0, 0, r.Size.X, {.Signs = IconStyle::Attribute});
}

// sheet/won/1041: an opponent in a panel of a card's limit break sheet.
void SheetPanel(const Request& r) {
  const bool isWon = r.Address.At(1) == "won";
  const float w = r.Size.X, h = r.Size.Y;
  r.To.Box(0, 0, w, h, 12, isWon ? Down(Rgb(0xFFF3CC), Rgb(0xFFD98A)) : Down(Rgb(0x243474), Rgb(0x16204D)));
  const FigureLook look = LookOf(r.Who);
  const Pose& pose = PoseNamed("stand");
  r.To.Push();
  r.To.Clip(2, 2, w - 4, h - 4, 11);
  r.To.Push(62, 74 + HeadHeight(look, pose) * 0.86f, 0, 0.86f);
  DrawFigure(r.To, look, pose, 4);
  r.To.Pop();
  r.To.Pop();
  r.To.Box(0, 0, w, h, 12, {}, {.Line = isWon ? Rgb(0xF0B03A) : Rgb(0x4A5FB0), .Width = 3});
}

void Figure(const Request& r) {
  const std::string_view pose = r.Address.All.front() == "figure" ? r.Address.At(2) : "wait";
  r.To.Push(r.Size.X / 2, r.Size.Y * 0.98f, 0, r.Size.Y / 430);
  DrawFigure(r.To, r.Who, PoseNamed(pose.empty() ? "stand" : pose));
  r.To.Pop();
}

DollPart PartIn(const Words& address) { return DollPart(std::clamp(address.Number(2), 0, int(DollPart::FrontGear))); }

Point PieceSize(const Words& address) {
  const Rect room = RoomOf(PartIn(address));
  return {room.W, room.H};
}

// A piece of an animated doll, or its cream margin.
void DollPiecePicture(const Request& r) {
  const DollPart part = PartIn(r.Address);
  const Rect room = RoomOf(part);
  FigureLook look = LookOf(r.Who);
  TakeFace(look, r.Address.At(3));
  const float scale = r.Size.X / room.W;
  r.To.Push(-room.X * scale, -room.Y * scale, 0, scale);
  if (r.Address.Has("margin")) r.To.Margin = {Paper, 5};
  DrawPart(r.To, look, part, DollWind);
  r.To.Margin.reset();
  r.To.Pop();
}

// A slanted band with streaks, the doll and its name.
void CutIn(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Who.Attribute);
  const float k = r.Size.Y / 220, w = r.Size.X / k, h = 220;
  r.To.Push(0, 0, 0, k);
  const std::vector<Point> band = {{0, 26}, {w, 0}, {w, h - 26}, {0, h}};
  r.To.To.Clip(band);
  r.To.Box(0, 0, w, h, 0, Across(tone.Deep, tone.Main));
  for (int i = 0; i < 26; ++i) {
    const float y = Share(r.Who.Id, 40 + i) * h, l = w * (0.15f + 0.4f * Share(r.Who.Id, 90 + i)),
                x = Share(r.Who.Id, 70 + i) * w * 1.2f - l / 2, t = 1 + 6 * Share(r.Who.Id, 110 + i);
    r.To.Poly({{x, y}, {x + l, y - l * 0.02f - t / 2}, {x + l, y - l * 0.02f + t / 2}}, tone.Light, {.Alpha = 0.5f});
  }
  r.To.Push(w * 0.68f, 110, 8, 1.6f);
  Crest(r.To, r.Who.Id, Rgb(0xFFF3C4), true, {.Alpha = 0.3f});
  r.To.Pop();
  const FigureLook look = LookOf(r.Who);
  const Pose& pose = PoseNamed("lunge");
  r.To.Push(w * 0.64f, 104 + HeadHeight(look, pose) * 1.9f, 0, 1.9f);
  DrawFigure(r.To, look, pose, 5);
  r.To.Pop();
  r.To.Box(0, 0, w * 0.5f, h, 0, Across(Fade(Ink, 0.5f), Fade(Ink, 0)));
  const Lettering small{.Weight = 800, .Fill = Rgb(0xFFE9A0), .Line = Ink, .Width = 2.5f, .Max = w * 0.4f};
  r.To.Text(r.Who.Nickname, 50, 84, 24, small);
  r.To.Text(
      r.Who.Name, 46, 132, 62,
      {.Weight = 900, .Fill = Down(White, Rgb(0xFFE27A)), .Line = Ink, .Width = 6, .Shadow = Ink, .Max = w * 0.42f});
  r.To.Pop();
  for (const float side : Numbers{0, 1}) {
    const float y = side * (h - 26);
    r.To.Poly({{0, y + 26}, {w, y}}, {}, {.Line = Ink, .Width = 9, .Open = true});
    r.To.Poly({{0, y + 26}, {w, y}}, {}, {.Line = Rgb(0xFFE9A0), .Width = 4, .Open = true});
  }
  r.To.Pop();
}

// A scene from the lives of two characters, and what they share. Each is told by the card's description.
struct Memory {
  SceneLook Scene;
  float Size;  // children are smaller
  std::string_view Poses[2], Faces[2];
  void (*Thing)(Pen&);  // stands between the two
  bool IsAtSea = false;
};

void FirstLantern(Pen& pen) {
  pen.Push(0, -128, 4);
  DrawLantern(pen, 2.5f, true);
  pen.Pop();
}

// Two empty bowls beside the one who pays, one beside the guest.
void Bowls(Pen& pen) {
  for (const Point at : {Point{-34, -9}, {-30, -25}, {30, -9}}) {
    pen.Poly({{at.X - 22, at.Y - 12}, {at.X + 22, at.Y - 12}, {at.X + 11, at.Y + 8}, {at.X - 11, at.Y + 8}},
             Down(Rgb(0xF2604A), Rgb(0xA81F38)), {.Line = Ink, .Width = 3});
    pen.Oval(at.X, at.Y - 12, 22, 5, Rgb(0xFFF3CF), {.Line = Ink, .Width = 3});
  }
}

void RiceBalls(Pen& pen) {
  for (const float x : Numbers{-24, 24}) DrawIcon(pen, "rice", x, -24, 58);
}

const Memory Memories[] = {
    {{Hour::Dusk, Place::Town, 21, 0.6f}, 0.62f, {"stand", "stand"}, {"glad", "smile"}, FirstLantern},
    {{Hour::Night, Place::Cliffs, 18, 0.6f}, 0.8f, {"sit", "sit"}, {"gasp", "grin"}, Bowls},
    {{Hour::Dawn, Place::Hills, 9, 0.9f, 0.5f}, 0.8f, {"sit", "sit"}, {"blink", "smile"}, RiceBalls, true},
    {{Hour::Night, Place::Town, 12, 0.6f}, 0.8f, {"sit", "stand"}, {"sleep", "smile"}, nullptr},
};

// The deck of a ship, on a calm sea.
void Deck(Pen& pen, float width) {
  pen.Box(0, 168, width, 90, 0, Down(Rgb(0xF2B6D0), Rgb(0x7C8FD8), Rgb(0x3F5AA8)));
  for (const float x : Numbers{0.1f, 0.42f, 0.7f}) DrawMistBand(pen, x * width, 180 + 36 * x, 90, 16, Paper, 0.35f);
  DrawBoards(pen, {0, 232, width, 68}, 9);
}

// secret_card_1_1011_1021
void SecretCard(const Request& r) {
  const int id = r.Address.Number(2);
  const Memory& memory = Memories[std::size_t(std::max(id, 1) - 1) % std::size(Memories)];
  const float k = r.Size.Y / 300, w = r.Size.X / k;
  r.To.Push(0, 0, 0, k);
  r.To.Clip(0, 0, w, 300, 12);
  DrawScene(r.To, memory.Scene, w, 300);
  if (memory.IsAtSea) Deck(r.To, w);
  DrawLanterns(r.To, {-20, 10}, {w + 20, 10}, 7, 22, 0.8f);
  DrawPetals(r.To, id, w, 300, 14, Rgb(0xFFF3C4));
  for (const int i : {0, 1}) {
    FigureLook look = LookOf(i ? r.Friend : r.Who);
    TakeFace(look, memory.Faces[i]);
    look.EmptyHanded = true;
    r.To.Push(w * (i ? 0.74f : 0.26f), 276, 0, i ? -memory.Size : memory.Size, memory.Size);
    DrawFigure(r.To, look, PoseNamed(memory.Poses[i]), 5);
    r.To.Pop();
  }
  if (memory.Thing) {
    r.To.Push(w / 2, 280);
    memory.Thing(r.To);
    r.To.Pop();
  }
  r.To.Pop();
  r.To.Pop();
}

// An attitude, as a face without hair.
void Attitude(const Request& r) {
  constexpr std::pair<std::string_view, Color> attitudes[] = {{"none", Rgb(0xDFE6F2)},
                                                              {"full", Rgb(0xFFD86A)},
                                                              {"passionate", Rgb(0xFF9A7A)},
                                                              {"cool", Rgb(0x9FD4FF)},
                                                              {"evil", Rgb(0xC0A0F0)}};
  for (int i = 0; i < 5; ++i) {
    const auto& [name, color] = attitudes[i];
    if (!r.Address.Has(name)) continue;
    r.To.Push(r.Size.X / 2, r.Size.Y / 2, 0, r.Size.X / 100);
    r.To.Oval(0, 0, 46, 46, Down(White, color), {.Line = Ink, .Width = 5});
    r.To.Push(-7, -14, 0, 0.92f);
    Face(r.To, LookOf({.Id = 1, .Attribute = 60, .Attitude = i + 1}), 4);
    r.To.Pop();
    r.To.Pop();
  }
}

constexpr PictureFacts IconFacts{{140, 140}, 8};

constexpr Family Families[] = {
    Worn(1, {"figure/", "", {{500, 430}}, Figure}),
    Worn(1, {"doll/", "", {}, DollPiecePicture, PieceSize}),
    Worn(2, {"sheet/", "", {{236, 138}, 2}, SheetPanel}),
    {"card_back", "", {{300, 400}, 4}, CardBack},
    WornByTwo(3, {"secret_card", "", {{400, 300}, 2}, SecretCard}),
    {"icon_attitude", "", {{50, 50}, 2}, Attitude},
    Worn(0, {"", "Icon", IconFacts, CardIcon}),
    Worn(0, {"", "bare", {{300, 400}, 60}, Card}),  // large, with ears that reach beyond the frame
    Worn(0, {"", "Card", {{300, 400}, 40}, Card}),
    Worn(0, {"", "CutIn", {{1334, 220}, 6}, CutIn}),
    Worn(0, {"", "SD", {{500, 430}}, Figure}),
    {"", "#", IconFacts, EnemyIcon},
};

}  // namespace

std::span<const Family> PeoplePictures() { return Families; }

#include <algorithm>
#include <charconv>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/logo.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF);

void Icon(const Request& r) {
  std::uint32_t rgb = 0;
  const std::string_view tint = r.Address.At(2);
  std::from_chars(tint.data(), tint.data() + tint.size(), rgb, 16);
  DrawIcon(r.To, r.Address.At(1), r.Size.X / 2, r.Size.Y / 2, std::min(r.Size.X, r.Size.Y),
           tint.empty() ? std::nullopt : std::optional(Rgb(rgb)));
}

void Rarity(const Request& r) {
  DrawRarity(r.To, RarityIn(r.Address), r.Size.X / 2, r.Size.Y / 2, r.Size.Y * 0.8f, 'c');
}

// Left-aligned, so that the badges in the corners of icons all begin at the same place.
void RarityBadge(const Request& r) {
  DrawRarity(r.To, RarityIn(r.Address), r.Size.Y * 0.1f, r.Size.Y / 2, r.Size.Y * 0.8f);
}

// A metal frame around a picture.
void Frame(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  r.To.Box(5, 5, w - 10, h - 10, 11, {}, {.Line = Ink, .Width = 13});
  r.To.Box(5, 5, w - 10, h - 10, 11, {}, {.Line = Metal(Paint::Diagonal, RarityIn(r.Address)), .Width = 9});
}

void Attribute(const Request& r) {
  DrawAttributeBadge(r.To, r.Address.LastNumber(), r.Size.X / 2, r.Size.Y / 2, r.Size.Y * 0.4f);
}

// The thousands and hundreds of an item's number say what kind it is.
struct ItemLook {
  int Kind;
  std::string_view Icon;
  bool Tinted = false;  // colours distinguish items of this kind
};
constexpr ItemLook Items[] = {{10, "heart", true},  {20, "gold"},         {30, "lamp"},
                              {40, "medal"},        {50, "ticket", true}, {60, "stone", true},
                              {70, "ticket", true}, {80, "gem"},          {90, "gem"}};

void Item(const Request& r) { DrawItem(r.To, r.Address.LastNumber(), r.Size.X / 2, r.Size.Y / 2, r.Size.X); }

// Clothes, a landscape or music for the home screen. A landscape's name may follow an "@".
void Customize(const Request& r) {
  const float w = r.Size.X;
  const int kind = r.Address.Number(1);
  if (kind != 3) return DrawIcon(r.To, kind == 4 ? "note" : "dress", w / 2, w / 2, w * 0.92f);
  const std::size_t end = r.Address.Whole.find('@');
  const bool isNamed = end != std::string_view::npos;
  r.To.Push(w * 0.06f, w * 0.14f, 0, w / 100);
  r.To.Clip(0, 0, 88, 72, 8);
  DrawScene(r.To, isNamed ? LandscapeNamed(r.Address.Whole.substr(end + 1)) : SceneLook{Hour::Dusk, Place::Hills, 4},
            88, 72);
  r.To.Pop();
  r.To.Box(0, 0, 88, 72, 8, {}, {.Line = Ink, .Width = 5});
  r.To.Pop();
}

// The sign of a campaign: what it gives more of.
void Campaign(const Request& r) {
  constexpr std::string_view icons[] = {"gold", "grow", "friend", "gift", "gacha", "heart", "battle", "mission"};
  const float w = r.Size.X;
  DrawIcon(r.To, icons[std::clamp(r.Address.LastNumber(), 1, 8) - 1], w * 0.46f, w * 0.42f, w * 0.8f);
  DrawIcon(r.To, "camp", w * 0.66f, w * 0.78f, w * 0.56f);
}

void Medal(const Request& r) {
  constexpr Color metals[3][2] = {
      {Rgb(0xFFF0A8), Rgb(0xF5A52A)}, {Rgb(0xFFFFFF), Rgb(0xA9B3C6)}, {Rgb(0xFFD9B8), Rgb(0xB86A3A)}};
  const int rank = std::clamp(r.Address.Number(1), 1, 3);
  const float c = r.Size.X / 2;
  r.To.Push(c, c, 0, c / 50);
  for (const float side : Numbers{-1, 1}) {
    r.To.Poly({{side * 30, -48}, {side * 4, -8}, {side * 18, 6}, {side * 44, -38}},
              side < 0 ? Rgb(0x2C8FE0) : Rgb(0xEE4A34), {.Line = Ink, .Width = 4});
  }
  r.To.Oval(0, 12, 34, 34, Down(metals[rank - 1][0], metals[rank - 1][1]), {.Line = Ink, .Width = 5});
  r.To.Oval(0, 12, 26, 26, {}, {.Line = Fade(White, 0.7f), .Width = 2.5f});
  r.To.Text(std::to_string(rank), 0, 12, 40, {.Weight = 900, .Anchor = 'c', .Line = Ink, .Width = 4});
  r.To.Pop();
}

// The shield of a league: A is blue, S is red.
void Grade(const Request& r) {
  const std::string_view grade = r.Address.Whole.substr(r.Address.At(0).size() + 1);
  r.To.Push(r.Size.X / 2, r.Size.Y / 2 - r.Size.X * 0.02f, 0, r.Size.X / 44);
  r.To.Poly({{-18, -20}, {18, -20}, {18, 8}, {0, 20}, {-18, 8}}, Down(Rgb(0xFFF0A8), Rgb(0xF5A52A)),
            {.Line = Ink, .Width = 2});
  r.To.Poly({{-13, -16}, {13, -16}, {13, 6}, {0, 14}, {-13, 6}},
            grade.starts_with('S') ? Rgb(0xD8432F) : Rgb(0x2C8FE0));
  r.To.Text(grade, 0, -2, 20, {.Weight = 900, .Anchor = 'c', .Max = 25});
  r.To.Pop();
}

void Logo(const Request& r) {
  const std::size_t slash = std::min(r.Address.Whole.find('/'), r.Address.Whole.size() - 1);
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  DrawTitle(r.To, r.Address.Whole.substr(slash + 1), r.Address.LastNumber(), r.Size);
  r.To.Pop();
}

// A banner's landscape, characters and colours, chosen by its address. Characters that it does not name are chosen at
// random, always the same ones.
struct Show {
  explicit Show(const Request& r)
      : Scene(LandscapeNamed(r.Address.Whole)),
        Seed(Scene.Seed * 8 + int(Scene.At)),
        Star(r.Who.Appearance > 0 ? r.Who : StrangerNumbered(1000 + Pick(Seed, 71, 9000))),
        Friend(r.Friend.Appearance > 0 ? r.Friend : StrangerNumbered(1000 + Pick(Seed, 72, 9000))) {
    Scene.Horizon = 0.62f;
  }
  SceneLook Scene;
  int Seed;
  Person Star, Friend;
};

// A strip of landscape with one or two dolls. Its left third is dark for the title.
void Banner(const Request& r) {
  const Show show(r);
  const float k = r.Size.Y / 196, w = r.Size.X / k, h = 196;
  const Color night = ToneOf(show.Star.Attribute).Ground;
  r.To.Push(0, 0, 0, k);
  r.To.Soft(0, 8, w, h, 18, 16, Ink, 0.6f);
  r.To.Box(-4, -4, w + 8, h + 8, 20, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)), {.Line = Ink, .Width = 2.5f});
  r.To.Clip(0, 0, w, h, 16);
  DrawScene(r.To, show.Scene, w, h);
  r.To.Push(w * 0.76f, 100, 10, 1.2f);
  Crest(r.To, show.Star.Id, Rgb(0xFFD98A), true, {.Alpha = 0.35f});
  r.To.Pop();
  if (w > 330) {
    r.To.Push(w - 226, 374, 0, 0.95f);
    DrawFigure(r.To, show.Friend, PoseNamed("stand"), 5);
    r.To.Pop();
  }
  r.To.Push(w - 96, 366, 0, 1.02f);
  DrawFigure(r.To, show.Star, PoseNamed("raise"), 5);
  r.To.Pop();
  r.To.Box(0, 0, w * 0.62f, h, 0, Across(Fade(night, 0.92f), Fade(night, 0)));
  // The characters and texts may follow the picture's name: banner_3_1112_1131/title/second line/tag
  std::string_view lines[4] = {r.Address.Whole};
  for (int i = 0; i < 3 && lines[i].contains('/'); ++i) {
    const std::size_t end = lines[i].find('/');
    lines[i + 1] = lines[i].substr(end + 1);
    lines[i] = lines[i].substr(0, end);
  }
  const float room = w * 0.56f;
  if (!lines[3].empty()) {
    r.To.Box(18, 18, 120, 28, 14, Colors::Red);
    r.To.Text(lines[3], 78, 32, 17, {.Weight = 900, .Anchor = 'c', .Max = 104});
  }
  r.To.Text(
      lines[1], 20, lines[2].empty() ? h / 2 : 86, 50,
      {.Weight = 900, .Fill = Down(Rgb(0xFFFBE0), Rgb(0xFFC23A)), .Line = Ink, .Width = 5, .Shadow = Ink, .Max = room});
  r.To.Text(lines[2], 21, 140, 22, {.Weight = 900, .Line = Ink, .Width = 3, .Max = room});
  r.To.Pop();
  r.To.Pop();
}

// An entry in the list of gachas, with its host: tab_gacha_101@1072
void GachaTab(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Who.Attribute);
  const float k = r.Size.Y / 104, w = r.Size.X / k, h = 104;
  r.To.Push(0, 0, 0, k);
  r.To.Soft(2, 6, w, h, 14, 12, Ink, 0.6f);
  r.To.Box(0, 0, w, h, 14, Down(Rgb(0x8FA6E8), Rgb(0x3F50A0)), {.Line = Ink, .Width = 2.5f});
  r.To.Clip(4, 4, w - 8, h - 8, 11);
  r.To.Push(4, 4);
  r.To.Box(0, 0, w, h, 0, Down(tone.Ground, tone.Main, tone.Light));
  DrawPattern(r.To, tone.Attribute, w, h * 2, r.Who.Id, 0.8f);
  const FigureLook look = LookOf(r.Who);
  const Pose& pose = PoseNamed("stand");
  r.To.Push(w - 62, 58 + HeadHeight(look, pose) * 0.66f, 0, 0.66f);
  DrawFigure(r.To, look, pose, 6);
  r.To.Pop();
  r.To.Box(0, 0, w, h, 0, Across(Fade(Ink, 0.75f), Fade(Ink, 0)));
  r.To.Pop();
  r.To.Pop();
  r.To.Pop();
}

constexpr PictureFacts Strip{{520, 196}, 22}, Sign{{96, 48}, 4}, Mark{{50, 50}, 2}, Thing{{96, 96}, 2};

// A skill's icon with its level as a ring of ten parts: ui/skill/active/7
void SkillRing(const Request& r) {
  const bool isActive = r.Address.Has("active");
  const int level = r.Address.LastNumber();
  r.To.Push(r.Size.X / 2, r.Size.Y / 2, 0, r.Size.X / 100);
  r.To.Oval(0, 0, 48, 48, Ink);
  for (int i = 0; i < 10; ++i) {
    const float from = -Pi / 2 + float(i) * Pi / 5 + 0.05f;
    const Color color = i < level ? Rgb(i & 1 ? 0xFFC23A : 0xFFD86A) : Rgb(0x3A3560);
    r.To.Poly(Wedge(0, 0, 45, from, from + Pi / 5 - 0.1f), color);
  }
  r.To.Oval(0, 0, 34, 34, Ink);
  r.To.Oval(0, 0, 31, 31, isActive ? Down(Rgb(0xFF8A6A), Rgb(0xD8322F)) : Down(Rgb(0x6AC4FF), Rgb(0x1F6FD0)));
  DrawIcon(r.To, isActive ? "sword" : "shield", 0, 0, 42, Rgb(0xFFFFFF));
  r.To.Pop();
}

// A page that explains a function, with a character who shows it: light/APPEARANCE/POSE/ICON/title/line/line
void LightTutorial(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y, left = w * 0.42f;
  r.To.Clip(0, 0, w, h, 16);
  r.To.Push();
  r.To.Clip(0, 0, left, h);
  DrawScene(r.To, {Hour(r.Who.Id % 3), Place(r.Who.Id % 6), r.Who.Id}, left, h);
  r.To.Push(left / 2, h * 1.02f, 0, h / 455);
  DrawFigure(r.To, r.Who, PoseNamed(r.Address.At(2)), 6);
  r.To.Pop();
  r.To.Pop();
  r.To.Pop();
  r.To.Box(left, 0, w - left, h, 0, Down(Colors::Paper0, Colors::Paper1));
  r.To.Box(left - 2, 0, 4, h, 0, Ink);
  r.To.Oval(left, 84, 56, 56, Down(Rgb(0xFFE27A), Rgb(0xF0902A)), {.Line = Ink, .Width = 4});
  DrawIcon(r.To, r.Address.At(3), left, 84, 84);
  r.To.Text(r.Address.At(4), left + 76, 84, 40, {.Weight = 900, .Fill = Rgb(0xD8432F), .Max = w - left - 100});
  for (std::size_t line = 5; line < r.Address.All.size(); ++line)
    r.To.Text(r.Address.At(line), left + 40, 190 + 54 * float(line - 5), 28,
              {.Weight = 800, .Fill = Rgb(0x2A2450), .Max = w - left - 70});
  r.To.Pop();
}

constexpr Family Families[] = {
    Worn(1, {"light/", "", {{900, 470}}, LightTutorial}),
    {"icon/", "", {{100, 100}}, Icon},
    {"attribute/", "", Mark, Attribute},
    {"icon_attribute", "", Mark, Attribute},
    {"frame/", "", {{300, 400}, 3}, Frame},
    {"icon_chara_batch", "", Sign, RarityBadge},
    {"card_batch", "", Sign, Rarity},
    {"medal/", "", {{56, 56}, 2}, Medal},
    {"ui/skill/", "", {{100, 100}, 2}, SkillRing},
    {"grade/", "", {{44, 44}, 2}, Grade},
    {"thum_item", "", Thing, Item},
    {"thum_campaign", "", Thing, Campaign},
    {"customize", "", Thing, Customize},
    {"logo", "", {{400, 150}, 8}, Logo},
    Worn(3, {"tab_gacha", "", {{246, 104}, 14}, GachaTab}),
    {"image_gacha", "", Strip, Banner},
    {"image_training", "", Strip, Banner},
    WornByTwo(2, {"banner", "", Strip, Banner}),
};

}  // namespace

// Items with an icon of their own. The others of a kind differ in colour.
constexpr struct {
  int Id;
  std::string_view Icon;
  std::optional<Color> Tint = {};
} KnownItems[] = {{1001, "ember"},
                  {1002, "scroll"},
                  {1003, "book", Rgb(0x2FAE6A)},
                  {1004, "rice"},
                  {1005, "dango"},
                  {1006, "cracker"},
                  {1007, "seal", Rgb(0x2FAE6A)},
                  {1008, "seal", Rgb(0x2C8FE0)},
                  {1009, "seal", Rgb(0x8C5AE0)},
                  {1010, "seal", Rgb(0xE8402A)},
                  {1011, "seal", Rgb(0x3A3560)},
                  {3002, "ticket", Rgb(0xFF9F40)},
                  {4001, "medal"},
                  {4002, "medal", Rgb(0xFF7FA8)},
                  {4003, "medal", Rgb(0x5AA8F0)},
                  {4004, "stone"},
                  {4005, "friend"},
                  {4006, "ticket", Rgb(0xC79BFF)},
                  {5002, "hourglass"},
                  {6001, "book", Rgb(0x8A9A6A)},
                  {6002, "book", Rgb(0xB5744A)},
                  {6003, "book", Rgb(0x8FA6C8)},
                  {6004, "book", Rgb(0xF5B92E)},
                  {6005, "book", Rgb(0x8C5AE0)}};

void DrawItem(Pen& pen, int id, float x, float y, float size) {
  for (const auto& item : KnownItems) {
    if (item.Id == id) return DrawIcon(pen, item.Icon, x, y, size * 0.92f, item.Tint);
  }
  const int kind = std::max(id, 0) / 1000 % 10 * 10;
  const auto found = std::ranges::find(Items, kind, &ItemLook::Kind);
  const ItemLook look = found == std::end(Items) ? ItemLook{0, "gift"} : *found;
  if (look.Icon == "lamp") return DrawLamp(pen, x, y, size * 0.34f, 2, 1.45f);
  // Consecutive numbers get consecutive colours, so that neighbours never look the same.
  constexpr int tones[] = {50, 30, 40, 70, 10, 20, 60};
  const Color tint = ToneOf(tones[(std::max(id, 0) % 100 + kind / 10) % 7]).Main;
  DrawIcon(pen, look.Icon, x, y, size * 0.92f, look.Tinted ? std::optional(tint) : std::nullopt);
}

std::span<const Family> FeaturePictures() { return Families; }

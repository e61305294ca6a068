#include "game/art/game_pictures.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "game/art/card.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

// An address taken apart: its numbers, and the words between "_" and "/".
struct Words {
  explicit Words(std::string_view address) : Whole(address) {
    while (!address.empty()) {
      const std::size_t end = std::min(address.find_first_of("_/"), address.size());
      All.push_back(address.substr(0, end));
      address.remove_prefix(std::min(end + 1, address.size()));
    }
  }
  int Number(std::size_t index) const {
    int number = 0;
    if (index < All.size()) std::from_chars(All[index].data(), All[index].data() + All[index].size(), number);
    return number;
  }
  bool Has(std::string_view word) const { return std::ranges::find(All, word) != All.end(); }
  std::string_view Last() const { return All.empty() ? "" : All.back(); }
  std::string_view Whole;
  std::vector<std::string_view> All;
};

int RarityIn(const Words& words) {
  constexpr std::pair<std::string_view, int> names[] = {{"n", 100},     {"sr", 300},    {"sr+", 310}, {"N", 100},
                                                        {"R", 200},     {"R+", 210},    {"SR", 300},  {"SR+", 310},
                                                        {"RPlus", 210}, {"SRPlus", 310}};
  for (const auto& [name, rarity] : names) {
    if (words.Has(name)) return rarity;
  }
  return 100;
}

int AttributeIn(const Words& words) {
  constexpr std::string_view names[] = {"Power", "Hard", "Speed", "Soul", "Technique", "None", "Support"};
  for (int i = 0; i < 7; ++i) {
    if (words.Has(names[i])) return (i + 1) * 10;
  }
  return 60;
}

template <class T, std::size_t N>
T Named(std::string_view name, const std::string_view (&names)[N]) {
  const auto found = std::ranges::find(names, name);
  return found == std::end(names) ? T(0) : T(found - std::begin(names));
}

// The sign that suits an item's number: its kind stands in the thousands and hundreds.
std::string_view ItemIcon(int id) {
  constexpr std::pair<int, std::string_view> kinds[] = {{10, "battle"}, {20, "gold"},   {30, "ticket"},
                                                        {40, "medal"},  {50, "ticket"}, {60, "stone"},
                                                        {70, "ticket"}, {80, "gem"},    {90, "gem"}};
  const int kind = id / 1000 * 10 + id / 100 % 10;
  const auto found = std::ranges::find(kinds, kind / 10 * 10, &std::pair<int, std::string_view>::first);
  return found == std::end(kinds) ? "gift" : found->second;
}

struct Request {
  Pen& To;
  const Words& Address;
  const Person& Who;  // when the address names an appearance
  Point Size;
};

void Icon(const Request& r) {
  DrawIcon(r.To, r.Address.All[1], r.Size.X / 2, r.Size.Y / 2, std::min(r.Size.X, r.Size.Y));
}

void Scene(const Request& r) {
  constexpr std::string_view hours[] = {"dawn", "day", "dusk", "night", "mist", "fire", "snow", "void"};
  constexpr std::string_view places[] = {"hills", "town", "shrine", "grove", "cliffs", "ruins"};
  const auto& words = r.Address.All;
  const SceneLook look{Named<Hour>(words.size() > 1 ? words[1] : "", hours),
                       Named<Place>(words.size() > 2 ? words[2] : "", places), std::max(1, r.Address.Number(3))};
  DrawScene(r.To, look, r.Size.X, r.Size.Y);
}

void Landscape(const Request& r) { DrawScene(r.To, LandscapeNamed(r.Address.Whole), r.Size.X, r.Size.Y); }

void CardIcon(const Request& r) {
  Person person = r.Who;
  person.Rarity = std::max(person.Rarity, RarityIn(r.Address));
  DrawCardIcon(r.To, person, 0, 0, r.Size.X, {.Signs = false});
}

void Card(const Request& r) {
  Person person = r.Who;
  person.Rarity = std::max(person.Rarity, RarityIn(r.Address));
  DrawCard(r.To, person, 0, 0, r.Size.X);
}

void Figure(const Request& r) {
  const auto& words = r.Address.All;
  r.To.Push(r.Size.X / 2, r.Size.Y * 0.97f, 0, r.Size.Y / 330);
  DrawFigure(r.To, r.Who, PoseNamed(words.size() > 2 ? words[2] : "stand"));
  r.To.Pop();
}

// A piece of a moving doll, or its cream margin. Its own origin lies in the middle of the picture.
void DollPiecePicture(const Request& r) {
  const auto part = DollPart(r.Address.Number(2));
  FigureLook look = LookOf(r.Who);
  look.Hurt = r.Address.Has("hurt");
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  if (r.Address.Has("margin")) r.To.Margin = {Paper, 5};
  DrawPart(r.To, look, part, DollWind);
  r.To.Pop();
}

void CutIn(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Who.Attribute);
  const float w = r.Size.X, h = r.Size.Y;
  const std::vector<Point> band = {{0, h * 0.12f}, {w, 0}, {w, h * 0.88f}, {0, h}};
  r.To.To.Clip(band);
  r.To.Box(0, 0, w, h, 0, Across(tone.Deep, tone.Main));
  DrawPattern(r.To, 30, w, h, r.Who.Id);
  r.To.Push(w * 0.42f, h * 2.3f, 0, h / 150);
  DrawFigure(r.To, r.Who, PoseNamed("lunge"));
  r.To.Pop();
  r.To.Pop();
  r.To.Poly(band, {}, {.Line = Rgb(0xFFE9A0), .Width = 4});
}

void CardBack(const Request& r) { DrawCardBack(r.To, AttributeIn(r.Address), RarityIn(r.Address), r.Size.X); }

void Rarity(const Request& r) {
  DrawRarity(r.To, RarityIn(r.Address), r.Size.X / 2, r.Size.Y / 2, r.Size.Y * 0.8f, 'c');
}

void Attribute(const Request& r) {
  DrawAttributeBadge(r.To, r.Address.Number(1), r.Size.X / 2, r.Size.Y / 2, r.Size.Y * 0.4f);
}

void Item(const Request& r) {
  const int id = r.Address.Number(2);
  const std::string_view icon = ItemIcon(id);
  const bool stone = icon == "stone";
  if (stone) r.To.Push(r.Size.X / 2, r.Size.Y / 2, float(Pick(id, 1, 5)) * 14 - 28);
  DrawIcon(r.To, icon, stone ? 0 : r.Size.X / 2, stone ? 0 : r.Size.Y / 2, r.Size.X * 0.92f);
  if (stone) r.To.Pop();
}

void Logo(const Request& r) {
  const std::size_t slash = r.Address.Whole.find('/');
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  DrawLogo(r.To, r.Address.Whole.substr(slash + 1), r.Size.Y * 0.62f);
  r.To.Pop();
}

void Medal(const Request& r) {
  constexpr Color metals[3][2] = {
      {Rgb(0xFFF0A8), Rgb(0xF5A52A)}, {Rgb(0xFFFFFF), Rgb(0xA9B3C6)}, {Rgb(0xFFD9B8), Rgb(0xB86A3A)}};
  const int rank = std::clamp(r.Address.Number(1), 1, 3);
  const float c = r.Size.X / 2;
  r.To.Oval(c, c, c - 3, c - 3, Down(metals[rank - 1][0], metals[rank - 1][1]), {.Line = Ink, .Width = 3});
  r.To.Text(std::to_string(rank), c, c, r.Size.X * 0.6f, {.Weight = 900, .Anchor = 'c', .Line = Ink, .Width = 2.5f});
}

struct Family {
  std::string_view Start, Holds;  // an address of this family starts so and has this word
  PictureFacts Facts;
  void (*Draw)(const Request&);
  int Wearer = -1;  // which word is an appearance
};
constexpr Family Families[] = {
    {"icon/", "", {{100, 100}}, Icon},
    {"scene/", "", {{1334, 750}}, Scene},
    {"figure/", "", {{360, 340}}, Figure, 1},
    {"doll/", "", {{400, 400}}, DollPiecePicture, 1},
    {"logo/", "", {{760, 260}, 8}, Logo},
    {"attribute/", "", {{50, 50}, 2}, Attribute},
    {"rarity/", "", {{96, 48}, 4}, Rarity},
    {"medal/", "", {{56, 56}, 2}, Medal},
    {"icon_chara_batch", "", {{96, 48}, 4}, Rarity},
    {"card_batch", "", {{96, 48}, 4}, Rarity},
    {"card_back", "", {{300, 400}, 4}, CardBack},
    {"thum_item", "", {{96, 96}, 2}, Item},
    {"", "Icon", {{140, 140}, 8}, CardIcon, 0},
    {"", "Card", {{300, 400}, 24}, Card, 0},
    {"", "CutIn", {{900, 220}, 4}, CutIn, 0},
    {"", "", {{1334, 750}}, Landscape},
};

const Family& FamilyOf(const Words& words) {
  return *std::ranges::find_if(Families, [&](const Family& family) {
    return words.Whole.starts_with(family.Start) && (family.Holds.empty() || words.Has(family.Holds));
  });
}

}  // namespace

// Who wears this, remembered, since the workers may not look into the master data.
Person GamePictures::Wearer(int appearance) const {
  const std::lock_guard guard(_lock);
  const auto known = _wearers.find(appearance);
  if (known != _wearers.end()) return known->second;
  return {.Id = appearance,
          .Race = 1 + Pick(appearance, 51, 2),
          .Attribute = 10 + 10 * Pick(appearance, 52, 7),
          .Attitude = 1 + Pick(appearance, 53, 5),
          .Appearance = appearance};
}

std::optional<PictureFacts> GamePictures::Find(std::string_view address) const {
  if (address.empty()) return std::nullopt;
  if (const Sheet* sheet = FindSheet(address)) return sheet->Facts;
  if (address.starts_with("ui/") || address.starts_with("title/")) return std::nullopt;
  const Words words(address);
  if (address.starts_with("icon/") && !IsIcon(words.Last())) return std::nullopt;
  const Family& family = FamilyOf(words);
  if (family.Wearer >= 0 && WhoWears) {
    const int appearance = words.Number(std::size_t(family.Wearer));
    if (const auto person = WhoWears(appearance)) {
      const std::lock_guard guard(_lock);
      _wearers[appearance] = *person;
    }
  }
  return family.Facts;
}

void GamePictures::Draw(std::string_view address, Canvas& canvas, Point size) const {
  Pen pen{canvas};
  if (const Sheet* sheet = FindSheet(address)) return sheet->Draw(pen, size);
  const Words words(address);
  const Family& family = FamilyOf(words);
  const Person who = family.Wearer >= 0 ? Wearer(words.Number(std::size_t(family.Wearer))) : Person{};
  family.Draw({pen, words, who, size});
}

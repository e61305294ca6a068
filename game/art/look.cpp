#include "game/art/figure.h"
#include "game/art/puppet.h"

namespace {

const Tones Hairs[] = {{Rgb(0x3B3A63), Rgb(0x1D1A3D)}, {Rgb(0xF4F0FF), Rgb(0xA9A6D6)}, {Rgb(0xFFD66B), Rgb(0xC9762A)},
                       {Rgb(0x8A4A35), Rgb(0x4A2030)}, {Rgb(0xE2402F), Rgb(0x7D1433)}, {Rgb(0xFF9A4A), Rgb(0xC2432E)},
                       {Rgb(0xF7A8C8), Rgb(0xB04F8C)}, {Rgb(0xB99CF0), Rgb(0x5F46A8)}, {Rgb(0x4FC3C0), Rgb(0x1A6480)},
                       {Rgb(0x7ED08A), Rgb(0x23705E)}, {Rgb(0x8FD0FF), Rgb(0x3A6FC0)}, {Rgb(0xD8DFE8), Rgb(0x7A86A8)},
                       {Rgb(0x6A4FA0), Rgb(0x2F2260)}, {Rgb(0xC9A07A), Rgb(0x7A4A48)}};
const Tones Skins[] = {{Rgb(0xFFE6D2), Rgb(0xF2B7A0)}, {Rgb(0xFFDCC0), Rgb(0xE5A184)}, {Rgb(0xF2C39C), Rgb(0xC98568)},
                       {Rgb(0xFFF0E6), Rgb(0xE9BFC0)}, {Rgb(0xE2D7FF), Rgb(0xA99AD8)}, {Rgb(0xCFEEE2), Rgb(0x86BFB4)},
                       {Rgb(0xFFC9B0), Rgb(0xD97A6C)}, {Rgb(0xD9E6F7), Rgb(0x93A9CF)}};
const Tones Cloths[] = {{Rgb(0x2F4A8F), Rgb(0x182455)}, {Rgb(0x9C2F3F), Rgb(0x501430)}, {Rgb(0x2C6E68), Rgb(0x113A48)},
                        {Rgb(0x5B3F8C), Rgb(0x2A1C55)}, {Rgb(0xF3EAD8), Rgb(0xB8A7A4)}, {Rgb(0x3A3F55), Rgb(0x1B1D35)},
                        {Rgb(0xC4652A), Rgb(0x702A2A)}, {Rgb(0x4A7A35), Rgb(0x1F4238)}, {Rgb(0xA8437A), Rgb(0x551C50)},
                        {Rgb(0xE0A93A), Rgb(0x96552A)}};
// Small, slender and sturdy.
const Build Builds[] = {
    {1.04f, 0.92f, 0.92f, 0.92f, 1.04f, 0, {0, 2, 3, 5, 7, 8}, {}},
    {0.95f, 1, 0.96f, 1.12f, 0.96f, 1, {0, 1, 2, 4, 5, 6, 7, 8}, {}},
    {0.8f, 1.5f, 1.5f, 1.12f, 0.74f, 9, {0, 1, 4, 6}, {3, 4, 5, 6}},
};
constexpr int BuildOf[] = {0, 1, 1, 2, 0, 1};
constexpr int YokaiSkins[] = {0, 1, 2, 4, 5, 6, 7}, SpiritSkins[] = {0, 1, 3, 2};
constexpr Color Eyes[] = {Rgb(0xFF5A3C), Rgb(0xFFB020), Rgb(0x2FB4FF), Rgb(0xA06BFF),
                          Rgb(0x24C98A), Rgb(0xFF6FAE), Rgb(0x7D8FB5)};

template <class List>
const auto& PickFrom(const List& list, int id, int salt) {
  return list[std::size_t(Pick(id, salt, int(std::size(list))))];
}

}  // namespace

Person StrangerNumbered(int number) {
  return {.Id = number,
          .Race = 1 + Pick(number, 51, 2),
          .Attribute = 10 + 10 * Pick(number, 52, 7),
          .Attitude = 1 + Pick(number, 53, 5),
          .Appearance = number};
}

FigureLook LookOf(const Person& person) {
  const int id = person.Id, clothes = person.Appearance ? person.Appearance : id * 7 + 1;
  const bool yokai = person.Race == 1;
  const Build& build = Builds[PickFrom(BuildOf, id, 0)];
  const AttributeTone& tone = ToneOf(person.Attribute);
  const Tones& under = PickFrom(Cloths, clothes, 9);
  return {
      .Id = id,
      .Build = build,
      .Tone = tone,
      .Hair = PickFrom(Hairs, id, 1),
      .Skin = yokai ? Skins[PickFrom(YokaiSkins, id, 4)] : Skins[PickFrom(SpiritSkins, id, 4)],
      .Cloth = PickFrom(Cloths, clothes, 8),
      .Under = under,
      .Glove = {tone.Light, tone.Main},
      .Boot = {Mix(under[1], Rgb(0xFFFFFF), 0.12f), Mix(under[1], Ink, 0.3f)},
      .Eye = PickFrom(Eyes, id, 13),
      .Trim = tone.Main,
      .Back = PickFrom(build.Backs, id, 2),
      .Fringe = build.Fringes.empty() ? Pick(id, 3, FringeCount) : PickFrom(build.Fringes, id, 3),
      .Gear = yokai ? Pick(id, 5, 6) : 6 + Pick(id, 5, 7),
      .Mark = Pick(id, 6, yokai ? 5 : 9),
      .Extra = Pick(id, 7, 9),
      .Tool = Pick(id, 12, 8),
      .Coat = Pick(clothes, 10, 3),
      .Sleeve = Pick(clothes, 11, 3),
      .Scarf = Pick(clothes, 14, 3),
      .Attitude = person.Attitude ? person.Attitude : 1,
      .Masked = yokai && Pick(id, 15, 7) == 0,
  };
}

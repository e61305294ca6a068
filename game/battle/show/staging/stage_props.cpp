#include "game/battle/show/staging/stage_props.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"

namespace {

using enum PropPlace;

// How a piece behaves. By default it floats where it is put, in front of the dolls, and disappears when it hits one.
struct Conduct {
  std::string_view Name;
  PropPlace Place = Front;
  bool Stands = false;      // its place is that of its foot, not of its middle
  bool Stays = false;       // follows the doll that it has reached
  bool Falls = false;       // comes from above
  bool IsHeld = false;      // lies in the doll's hand
  bool HasLetters = false;  // or a face; such pieces are never mirrored
  Point At{-1, 230};        // its place if the cue has none; x below 0: at the attacker's hand
};
constexpr Conduct Conducts[] = {
    {.Name = "room", .Place = Back},
    {.Name = "house", .Place = Back},
    {.Name = "stripes", .Place = Back},
    {.Name = "mirror", .Place = Back},
    {.Name = "frost", .Place = Over},
    {.Name = "fuse", .Place = Over},
    {.Name = "jaws", .Place = Over},
    {.Name = "noren", .Place = Over, .HasLetters = true},
    {.Name = "mask", .HasLetters = true},
    {.Name = "sign", .HasLetters = true},
    {.Name = "night", .Place = Over},
    {.Name = "moon", .Place = Behind},
    {.Name = "fold", .Place = Behind, .At = {800, 225}},
    {.Name = "pocket", .Place = Front, .At = {800, 225}},
    {.Name = "lampring", .Place = Behind, .At = {667, 330}},
    {.Name = "whale", .Place = Behind, .At = {667, 250}},
    {.Name = "giant", .Place = Behind, .Stays = true, .Falls = true, .At = {700, 300}},
    {.Name = "starfigure", .Place = Behind, .Stays = true, .At = {780, 330}},
    {.Name = "mountain", .Place = Behind, .Stands = true, .At = {667, 40}},
    {.Name = "book", .Place = Behind, .At = {667, 200}},
    {.Name = "plan", .Place = Behind, .At = {667, 340}},
    {.Name = "door", .Place = Behind, .Stands = true, .At = {667, -40}},
    {.Name = "tub", .Place = Front, .Stands = true, .At = {667, -60}},
    {.Name = "roll", .Place = Behind, .At = {850, 330}},
    {.Name = "bite", .Place = Behind},
    {.Name = "tiger", .Place = Front, .Stays = true},
    {.Name = "rail", .Place = Behind},
    {.Name = "wheel", .Place = Behind},
    {.Name = "stormeye", .Place = Behind},
    {.Name = "burst", .Place = Behind, .Stays = true},
    {.Name = "bloom", .Place = Behind},
    {.Name = "score", .Place = Behind},
    {.Name = "pile", .Place = Behind, .Stands = true, .At = {520, 0}},
    {.Name = "check", .Place = Behind, .At = {1120, 360}},
    {.Name = "cauldron", .Place = Front, .Stands = true, .At = {330, 0}},
    {.Name = "mortar", .Place = Behind, .Stands = true, .At = {560, 0}},
    {.Name = "boat", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "crystal", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "iceblock", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "snow", .Place = Front, .Stands = true, .At = {300, 0}},
    {.Name = "nest", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "shadow", .Place = Behind, .Stands = true, .Stays = true},
    {.Name = "rockshadow", .Place = Behind, .Stands = true, .Stays = true},
    {.Name = "crack", .Place = Behind, .Stands = true},
    {.Name = "pawprint", .Place = Front, .Stays = true},
    {.Name = "swell", .Place = Front, .At = {667, -150}},
    {.Name = "blanket", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "towel", .Place = Front, .Stays = true},
    {.Name = "needle", .Place = Front, .Stands = true, .Stays = true, .Falls = true},
    {.Name = "shoe", .Place = Front, .Stands = true, .Stays = true},
    {.Name = "ring", .Place = Front, .Stays = true},
    {.Name = "umbrella", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "candle", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "toothbrush", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "tachi", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "broom", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "cracker", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "steamdragon", .Place = Front, .Stays = true},
    {.Name = "kitten", .Place = Front, .Stays = true, .Falls = true},
    {.Name = "cloud", .Place = Front, .Stays = true},
    {.Name = "smoke", .Place = Front, .Stays = true},
    {.Name = "crane", .Place = Front, .Stays = true},
    {.Name = "wisp", .Place = Front},
    {.Name = "stone", .Place = Front, .Falls = true},
    {.Name = "pail", .Place = Front, .Falls = true},
    {.Name = "coin", .Place = Front, .Falls = true},
    {.Name = "upstar", .Place = Front, .Falls = true},
    {.Name = "oldstar", .Place = Front, .Falls = true},
    {.Name = "anchor", .Place = Front, .Stays = true, .Falls = true},
    {.Name = "thunderhand", .Place = Front, .At = {960, 700}},
    {.Name = "parade", .Place = Front, .Stands = true},
    {.Name = "breath", .Place = Front, .Stays = true, .IsHeld = true},
    {.Name = "drop", .Place = Front},
};

const Conduct& ConductOf(std::string_view name) {
  static constexpr Conduct usual{};
  const auto found = std::ranges::find(Conducts, name, &Conduct::Name);
  return found == std::end(Conducts) ? usual : *found;
}

constexpr Point Above{0, 640};
constexpr float LeaveSteps = 5;

std::string_view FaceOfMask(std::string_view mark) {
  constexpr std::pair<std::string_view, std::string_view> faces[] = {
      {"laugh", "grin"}, {"cry", "hurt"},  {"sleep", "sleep"}, {"rage", "firm"},
      {"sing", "sing"},  {"pout", "blow"}, {"look", "gasp"}};
  for (const auto& [name, face] : faces)
    if (name == mark) return face;
  return "";
}

}  // namespace

PicturePtr StagePropPlayer::Load(const std::string& address) const {
  PicturePtr& picture = _pictures[address];
  if (picture) return picture;
  picture = App::Get<Pictures>().Load(address);
  // Pictures that fill the screen have few details, so half the resolution is enough.
  if (picture && picture->Facts.Size.X > 1000) picture = App::Get<Pictures>().Load(address, picture->Facts.Size * 0.5f);
  return picture;
}

std::string StagePropPlayer::AddressOf(const Group& group, std::size_t index, const Marks& marks) const {
  const int state = int(group.State);
  if (group.Name == "mask")
    return Format("stage/mask/{0}/{1}/{2}", (int(index) + state) % 6, marks.Foe.Appearance, group.Face);
  if (group.Name == "starfigure") return Format("stage/starfigure/{0}/{1}", group.Face, marks.Me.Appearance);
  if (group.Name == "parade") return Format("stage/parade/0/{0}", 1011 + 10 * int(index % 9));
  const bool varies = group.Name == "crane" || group.Name == "bloom" || group.Name == "door" || group.Name == "bite";
  return Format("stage/{0}/{1}", group.Name, varies ? int(index) + state : state);
}

void StagePropPlayer::Prepare(const StagedMove& move, const Marks& marks) {
  for (const StageCue& cue : move.Cues) {
    if (cue.Word == StageWord::Put && !cue.Has("away")) Take(cue, float(cue.At), marks);
    for (const Group& group : _groups)
      for (std::size_t i = 0; i < std::min<std::size_t>(group.Props.size(), 9); ++i) Load(AddressOf(group, i, marks));
  }
  _groups.clear();
}

StagePropPlayer::Group* StagePropPlayer::Find(const std::string& name, float step) {
  const auto found = std::find_if(_groups.rbegin(), _groups.rend(), [&](const Group& group) {
    return group.Name == name && group.Form != "river" &&
           std::ranges::any_of(group.Props, [&](const Prop& prop) { return prop.Gone > step; });
  });
  return found == _groups.rend() ? nullptr : &*found;
}

StagePropPlayer::Group& StagePropPlayer::Make(const StageCue& cue, float step, const Marks& marks) {
  const Conduct& conduct = ConductOf(cue.Names[0]);
  Group& group = _groups.emplace_back();
  group.Name = cue.Names[0];
  for (const char* form : {"ring", "river", "chain", "row", "nest"})
    if (std::ranges::count(cue.Names.begin() + 1, cue.Names.end(), form)) group.Form = form;
  const std::size_t count = std::size_t(std::max(1, cue.Count));
  for (std::size_t i = 0; i < count; ++i) {
    Prop prop{.Since = step};
    Point at = conduct.At.X < 0 ? marks.Me.Hand : conduct.At;
    if (count > 1 && conduct.At.X >= 0 && !cue.X && group.Form != "nest")
      at.X = 1334 * (float(i) + 0.5f) / float(count);
    if (conduct.Falls && (cue.Has("foe") || cue.Has("me"))) at = (cue.Has("foe") ? marks.Foe : marks.Me).Feet + Above;
    prop.X = at.X, prop.Y = at.Y;
    group.Props.push_back(prop);
  }
  return group;
}

void StagePropPlayer::Change(Group& group, Prop& prop, const StageCue& cue, float step, bool isNew) {
  const Conduct& conduct = ConductOf(group.Name);
  const float steps = isNew && !cue.In ? 0 : float(cue.In.value_or(3));
  const bool toFoe = cue.Has("foe"), toMe = cue.Has("me");
  if (isNew && !group.Form.empty() && group.Form != "nest") {
    // The group keeps its form until a later cue names it.
  } else if (toFoe || toMe) {
    prop.To = toFoe ? &Marks::Foe : &Marks::Me;
    prop.Near = Way(0);
    prop.Near.Go(1, step, steps);
    if (!conduct.Stays && cue.In && toFoe) prop.Gone = step + steps + LeaveSteps;
  } else if (cue.X || cue.Y) {
    prop.To = nullptr;
  }
  const auto go = [&](Way& way, const std::optional<StageValue>& value, float first) {
    if (!value) return;
    if (isNew && value->Adds) way = first;
    way.Go(value->After(way.To), step, steps);
  };
  go(prop.X, cue.X, 0), go(prop.Y, cue.Y, 0), go(prop.Size, cue.Size, 0.5f), go(prop.Turn, cue.Turn, 0);
  if (isNew && cue.In && !toFoe && !toMe) {  // it grows to its size
    const float size = prop.Size.To;
    prop.Size = Way(0.05f);
    prop.Size.Go(size, step, steps);
  }
}

// Reads everything from a cue except places.
void StagePropPlayer::Read(Group& group, const StageCue& cue) {
  if (!cue.Numbers.empty()) group.State = cue.Numbers[0].After(group.State);
  for (std::size_t i = 1; i < cue.Names.size(); ++i) {
    const std::string_view face = FaceOfMask(cue.Names[i]);
    if (!face.empty()) group.Face = face;
    if (group.Name == "starfigure" && cue.Names[i] != "foe") group.Face = cue.Names[i];
    if (group.Name == "bloom") group.Word = cue.Names[i];
    if (cue.Names[i] == "still") group.IsStill = true;
  }
}

void StagePropPlayer::Take(const StageCue& cue, float step, const Marks& marks) {
  if (cue.Names.empty()) return;
  if (cue.Has("away")) {
    for (Group& group : _groups)
      if (group.Name == cue.Names[0])
        for (Prop& prop : group.Props) prop.Gone = std::min(prop.Gone, step + float(cue.In.value_or(4)));
    return;
  }
  if (cue.Has("all")) {
    for (Group& group : _groups) {
      if (group.Name != cue.Names[0]) continue;
      Read(group, cue);
      for (Prop& prop : group.Props)
        if (prop.Gone > step) Change(group, prop, cue, step, false);
    }
    return;
  }
  const bool flies = cue.OfHit || cue.Has("next") || cue.Has("foe");
  Group* known = cue.Count > 0 ? nullptr : Find(cue.Names[0], step);
  const bool isNew = !known || (cue.OfHit && cue.Names[0] == "bloom") || (cue.OfHit && cue.Names[0] == "bite");
  const std::size_t before = std::size_t(std::ranges::count(_groups, cue.Names[0], &Group::Name));
  Group& group = isNew ? Make(cue, step, marks) : *known;
  if (isNew && cue.OfHit) group.State = float(before + 1);
  Read(group, cue);
  if (isNew || !flies || group.Props.size() == 1 || group.Form == "nest") {
    for (Prop& prop : group.Props) Change(group, prop, cue, step, isNew);
    return;
  }
  Change(group, group.Props[group.Next++ % group.Props.size()], cue, step, false);
}

void StagePropPlayer::Leave(float step) {
  for (Group& group : _groups)
    for (Prop& prop : group.Props) prop.Gone = std::min(prop.Gone, step + LeaveSteps);
}

// From the left, and above the boards.
Point StagePropPlayer::PlaceOf(const Group& group, std::size_t index, float step, const Marks& marks) const {
  const Conduct& conduct = ConductOf(group.Name);
  const Prop& prop = group.Props[index];
  const float count = float(group.Props.size()), i = float(index), clock = group.IsStill ? 0 : step;
  Point at{prop.X.At(step), prop.Y.At(step)};
  if (group.Form == "ring") {
    const Point middle = marks.Foe.Chest;
    const float angle = i / count * 2 * 3.14159f + clock * 0.03f;
    const float wide = 0.75f + 0.13f * std::fmod(group.State, 4.0f);
    at = middle + Point{330 * wide * std::cos(angle + group.State), 190 * wide * std::sin(angle + group.State) + 30};
  } else if (group.Form == "river") {
    const float along = std::fmod(i / count + clock * 0.002f, 1.0f);
    at = {1500 * along - 80, 60 + 330 * along * along + 26 * std::sin(i * 2.4f) + 5 * std::sin(clock * 0.15f + i)};
  } else if (group.Form == "chain") {
    const float angle = i / count * 2 * 3.14159f + group.State * 0.9f + clock * 0.12f;
    at = marks.Me.Chest + Point{430 * std::cos(angle), 60 * std::sin(angle)};
  } else if (group.Form == "row") {
    at = at - Point{118 * i, 0};
  } else if (count > 1 && conduct.At.X < 0) {
    at = at + Point{34 * (i - (count - 1) / 2), 16 * std::sin(i * 2.1f + clock * 0.1f)};
  }
  if (!prop.To) return at;
  const Marks::Who& who = marks.*prop.To;
  const Point goal = conduct.IsHeld ? who.Hand : conduct.Stands ? who.Feet : who.Chest;
  const Point spread = count > 1 && conduct.Stays ? Point{70 * std::sin(i * 2.4f), 90 * std::cos(i * 1.7f)} : Point{};
  const float share = prop.Near.At(step);
  return at + (goal + spread - at) * share;
}

void StagePropPlayer::Draw(Painter& painter, PropPlace place, float step, const Marks& marks, float facing,
                           Color light) const {
  for (const Group& group : _groups) {
    const Conduct& conduct = ConductOf(group.Name);
    if (conduct.Place != place) continue;
    for (std::size_t i = 0; i < group.Props.size(); ++i) {
      const Prop& prop = group.Props[i];
      if (step < prop.Since || step >= prop.Gone) continue;
      const PicturePtr picture = Load(AddressOf(group, i, marks));
      if (!picture) continue;
      const float leaves = std::min(1.0f, (prop.Gone - step) / LeaveSteps),
                  comes = std::min(1.0f, (step - prop.Since + 1) / 2);
      const Point natural = App::Get<Pictures>().Load(AddressOf(group, i, marks))->Facts.Size;
      const bool fills = place == Back || place == Over;
      const Point at = fills ? Point{0, 0} : PlaceOf(group, i, step, marks);
      // One within the other, each of them turning against the next.
      const bool nests = group.Form == "nest";
      const float nested = nests ? 0.3f + 0.42f * float(i) : 1, spin = nests ? (i % 2 ? -1.6f : 1.6f) * step : 0;
      const float size = prop.Size.At(step) * nested * (fills ? 1 : std::lerp(0.6f, 1.0f, comes));
      const float sway = group.Name == "mask" && !group.IsStill ? 8 * std::sin(step * 0.16f + float(i) * 1.7f) : 0;
      painter.Push(Matrix::Move(fills ? 0 : (at.X - 667) * facing, fills ? 0 : -at.Y) *
                       Matrix::Scale(size * (conduct.HasLetters ? 1 : facing), size) *
                       Matrix::Turn(prop.Turn.At(step) * (spin < 0 ? -1 : 1) + spin + sway),
                   leaves * comes);
      painter.Draw(*picture, {-natural.X / 2, conduct.Stands ? -natural.Y : -natural.Y / 2, natural.X, natural.Y},
                   place == Over ? Color{} : light);
      painter.Pop();
      if (group.Word.empty()) continue;
      const TextStyle style{.Size = 84 * size,
                            .Weight = 900,
                            .Fill = {Color::Hex(0xFFFFFF), Color::Hex(0xFFF3B8)},
                            .Outline = Color::Hex(0x1A1433),
                            .OutlineWidth = 7 * size};
      if (const PicturePtr word = App::Get<Pictures>().Write(group.Word, style)) {
        constexpr float edge = 80;  // a long name is written smaller
        const float room = 2 * (std::min(at.X, 1334 - at.X) - edge);
        const Point box = word->Facts.Size * std::clamp(room / word->Facts.Size.X, 0.2f, 1.0f);
        painter.Draw(*word, {(at.X - 667) * facing - box.X / 2, -at.Y - box.Y / 2, box.X, box.Y});
      }
    }
  }
}

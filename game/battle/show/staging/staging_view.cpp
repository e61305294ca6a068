#include "game/battle/show/staging/staging_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/core/upward.h"

namespace {

constexpr float MeX = 390, FoeX = 940, DollSize = 1.15f;
constexpr float HomeSteps = 8, SkillHomeSteps = 3;  // the way home at the end of an overdrive, and of a skill
constexpr float StillSteps = 6;                     // the pause after the last hit

// The largest size at which a doll will be shown. Its pictures are drawn once, for this size.
float Largest(const StagedMove& move, StageWord who) {
  float largest = DollSize;
  for (const StageCue& cue : move.Cues)
    if (cue.Word == who && cue.Size) largest = std::max(largest, cue.Size->Is);
  return std::min(largest, 2.2f);
}

// `shuffle 18 40 62`: three beats begin at these steps, each as long as the first. Their cues change places at random.
std::vector<StageCue> Shuffled(const StagedMove& move) {
  std::vector<StageCue> cues = move.Cues;
  const auto shuffle = std::ranges::find(move.Cues, StageWord::Shuffle, &StageCue::Word);
  if (shuffle == move.Cues.end() || shuffle->Numbers.size() < 2) return cues;
  std::vector<int> beats, order;
  for (const StageValue& beat : shuffle->Numbers) beats.push_back(int(beat.Is));
  order = beats;
  for (std::size_t i = order.size() - 1; i > 0; --i) std::swap(order[i], order[std::size_t(RandomInt(0, int(i)))]);
  const int length = beats[1] - beats[0];
  for (StageCue& cue : cues) {
    if (cue.OfHit) continue;
    const auto beat = std::ranges::find_if(beats, [&](int from) { return cue.At >= from && cue.At < from + length; });
    if (beat != beats.end()) cue.At += order[std::size_t(beat - beats.begin())] - *beat;
  }
  std::ranges::stable_sort(cues, {}, &StageCue::At);
  return cues;
}

}  // namespace

std::string SkyOf(const StageCue& cue) {
  constexpr std::string_view places[] = {"hills", "town", "shrine", "grove", "cliffs", "ruins"};
  std::string hour = "night", place = "hills";
  for (const std::string& name : cue.Names) {
    const bool isPlace = std::ranges::count(places, name) > 0;
    if (isPlace) place = name;
    if (!isPlace && name != "moon" && name != "none") hour = name;
  }
  return Format("scene/{0}/{1}/{2}/50/50", hour, place, int(cue.Number(0, 1)));
}

StagingView::Actor ActorOf(int appearance) {
  const Person who = WearerOf(appearance).value_or(StrangerNumbered(appearance));
  return {.Appearance = appearance, .Attribute = who.Attribute, .Name = who.Name};
}

void StagingView::Prepare(Scene scene) {
  _scene = std::move(scene);
  _home.reset();
  const StagedMove& move = *_scene.Move;
  _step = -CutInSteps - 1, _next = _nextHit = 0;
  _cues = Shuffled(move);
  _shades.clear(), _words.clear(), _notes.clear(), _effects.Clear(), _nextShade = 0;
  _damage = _hits = 0, _hasNumbers = true, _isHushed = false, _sumPlace = SumPlace;
  _light = 100, _turn = 0, _depth = 1, _held = _flash = _black = 0, _lamps = 1, _beam = Beam::None, _sheet.clear(),
  _floor.clear();
  _middle = 0;
  _me.Y = _foe.Y = 0, _me.Turn = _foe.Turn = 0;
  if (_scene.Fight) {
    JoinFight();
  } else {
    _me.Load(_scene.Me.Appearance, Largest(move, StageWord::Me), "wait");
    _foe.Load(_scene.Foe.Appearance, Largest(move, StageWord::Foe), "wait");
    _me.X = MeX, _foe.X = FoeX, _me.Size = _foe.Size = DollSize;
  }
  _effects.Prepare(_scene.Me.Attribute);
  _props = {};
  _props.Prepare(move, MarksNow());
  _pictures.clear();
  for (const StageCue& cue : move.Cues)
    if (cue.Word == StageWord::Shades)
      for (const std::string& name : cue.Names)
        if (HasPose(name)) Load(Format("shade/{0}/{1}", _scene.Me.Appearance, name));
  if (!_scene.Fight) SetStage();
}

void StagingView::Load(const std::string& address, float sharpness) {
  _pictures[address] = LoadPicture(address, sharpness);
}

// Loads the stage of a scene that covers the whole screen.
void StagingView::SetStage() {
  const StagedMove& move = *_scene.Move;
  const Point room{Box().W > 0 ? Box().W : 1334, Box().H > 0 ? Box().H : 750};
  _camera = {}, _shot = {.X = 0, .Zoom = 1};
  _camera.Hold(_shot);
  _sky = _scene.Background;
  _stages.clear();  // each holds a large landscape, and those of earlier overdrives are rarely needed again
  _stages[_sky].Load(_sky, room);
  Load("arena/beam"), Load("effect/shadow"), Load("stage/strip");
  Load(Format("stage/call/{0}", _scene.Me.Attribute), 0.5f);
  Load(Format("stage/crest/{0}", _scene.Me.Appearance), 0.5f);
  for (const StageCue& cue : move.Cues) {
    if (cue.Word == StageWord::Sky && !cue.Has("none") && !cue.Has("home")) _stages[SkyOf(cue)].Load(SkyOf(cue), room);
    if (cue.Word == StageWord::Sheet && !cue.Has("none")) Load("stage/ground/" + cue.Names[0], 0.5f);
    if (cue.Word == StageWord::Floor && cue.Has("sea")) Load("stage/swell/0", 0.7f), Load("stage/swell/1", 0.7f);
    if (cue.Word == StageWord::Floor && cue.Has("drum")) Load("stage/drumhead/0", 0.7f);
    if (cue.Word == StageWord::Floor && cue.Has("roof")) Load("stage/roof/0", 0.7f);
    if (cue.Word == StageWord::Call) {
      Load(Format("stage/portrait/{0}/{1}", cue.Names.size() > 1 ? cue.Names[1] : "cool", _scene.Me.Appearance));
      if (!cue.Has("nothing")) Load(Format("stage/{0}/0", cue.Names[0]));
    }
  }
  _title.clear();
  for (const std::string_view letter : LettersOf(move.Name))
    _title.push_back(letter == "　" ? PaperWord() : PaperWord(letter, "red"));
}

Marks StagingView::MarksNow() const {
  const auto marks = [&](const StagedDoll& doll, float facing) -> Marks::Who {
    const Point down{0, _scene.Fight ? 0 : -Nearness(doll.Size.At(_step))};
    return {doll.Feet(_step) + down, doll.Chest(_step) + down, doll.Hand(_step, facing) + down, doll.Appearance()};
  };
  return {marks(_me, 1), marks(_foe, -1)};
}

// ---- Time

void StagingView::Play(float step) {
  if (!_scene.Move) return;
  const float before = std::exchange(_step, step), last = float(_scene.Move->Hits.back());
  if (before < last && step >= last) WriteSum();
  while (_next < _cues.size() && float(_cues[_next].At) <= step) Take(_cues[_next++]);
  while (_nextHit < _scene.Move->Hits.size() && float(_scene.Move->Hits[_nextHit]) <= step) Hit(_nextHit++);
  std::erase_if(_notes, [&](const Note& note) {
    if (note.At <= step) App::Get<SoundManager>().PlayNote(note.Instrument, note.Name);
    return note.At <= step;
  });
  if (before < 0 && step >= 0 && _scene.Move->Cues.front().Word == StageWord::Call && !_scene.IsSilent)
    App::Get<SoundManager>().PlayOverdriveSe(_scene.Move->Attack);
  const float home = float(_scene.Move->Length) - (_scene.Fight ? SkillHomeSteps : HomeSteps);
  if (before < home && step >= home) _scene.Fight ? ReturnToFight() : GoHome();
  Advance(std::clamp(step - before, 0.0f, 3.0f) / StepsASecond);
}

void StagingView::Advance(float seconds) {
  const float steps = seconds * StepsASecond;
  _flash = std::max(0.0f, _flash - steps), _black = std::max(0.0f, _black - steps);
  if (_scene.Fight) return _effects.Advance(seconds);
  _camera.Follow(-3, 3, seconds);
  ArenaStage& stage = _stages[_sky];
  stage.Dim(1 - std::min(1.0f, Light() / 100) * _lamps);
  if (_held > 0) {
    _held -= steps;
    return;  // everything but the camera stands still
  }
  stage.Advance(seconds);
  _me.Advance(seconds), _foe.Advance(seconds), _effects.Advance(seconds);
}

// Returns everything to the state of the fight.
void StagingView::GoHome() {
  const float begin = _step - 1;  // one step early, because the camera starts to move at once
  const auto home = [&](StagedDoll& doll, float x) {
    doll.Go({InScene(x * 100), 0}, ArenaView::FigureSize, begin, HomeSteps);
    doll.StandUp(begin, HomeSteps);
  };
  _shot = {.X = 0, .Zoom = 1};
  if (_home) {
    home(_me, _home->Me), home(_foe, _home->Foe);
    _me.Return("wait");
    if (!_foe.IsShown()) _foe.Return("down");
    _depth.Go(0, begin, HomeSteps);
    _shot = _home->Seen;
  }
  _sky = _scene.Background, _sheet.clear(), _floor.clear();
  _props.Leave(_step);
  Stage().HasCrowd(true);
  _light.Go(100, _step, HomeSteps);
  _lamps = 1;
  _camera.Hold(_shot, HomeSteps);
  _beam = Beam::None;
}

void StagingView::Hit(std::size_t index) {
  if (_scene.Fight) return;  // the fight shows the blows itself
  const bool isLast = index + 1 == _scene.Move->Hits.size();
  if (isLast) _held = std::max(_held, StillSteps);
  if (!_hasNumbers) return;
  const Point chest = OnStage(MarksNow().Foe.Chest);
  _effects.PlayFlash(chest, ToneOf(_scene.Me.Attribute).Light, isLast ? 420 : 240, isLast ? 14 : 7);
  _camera.Shake(isLast ? 12 : 5, isLast ? 8 : 3);
  _stages[_sky].Shock(chest.X / 100, isLast ? 30 : 8);
}

// A place for a small number that hides no face.
Point StagingView::FreePlace(Point room) const {
  constexpr Point places[] = {{330, 110}, {1010, 110}, {1110, 560}, {230, 580},
                              {667, 90},  {1170, 330}, {160, 330},  {667, 640}};
  const auto headOf = [&](const StagedDoll& doll) {
    const Point at = doll.Head(_step, &doll == &_me ? 1.0f : -1.0f);
    return Point{667 + (at.X - 667) * Facing(), 608 + Nearness(doll.Size.At(_step)) - at.Y};
  };
  for (std::size_t i = 0; i < std::size(places); ++i) {
    const Point place = places[(std::size_t(_hits) + i) % std::size(places)];
    const auto hides = [&](const StagedDoll& doll) {
      const Point away = place - headOf(doll);
      return doll.IsShown() && std::hypot(away.X * 0.8f, away.Y) < 130 * doll.Size.At(_step);
    };
    if (!hides(_me) && !hides(_foe) && !IsWritten({place.X - room.X / 2, place.Y - room.Y / 2, room.X, room.Y}))
      return place;
  }
  return places[0];
}

// The sum of all damage. It is also shown when the last hit misses because an earlier one has felled the opponent.
void StagingView::WriteSum() {
  if (_damage <= 0) return;
  std::erase_if(_words, [](const Words& words) { return words.IsSum; });
  Words sum{.Letters = PaperWord(ToCurrencyString(_damage), "number"),
            .At = {_scene.FromRight ? 1334 - _sumPlace.X : _sumPlace.X, _sumPlace.Y},
            .Size = 130,
            .Since = _step + StillSteps,
            .IsSum = true};
  const float half = std::min(1334.0f, sum.Letters.Width(sum.Size) + 40) / 2;  // keeps all digits on the screen
  sum.At.X = std::clamp(sum.At.X, half, 1334 - half);
  Write(std::move(sum));
}

void StagingView::Strike(int damage) {
  if (!_scene.Move || damage <= 0) return;
  _damage += damage, ++_hits;
  const float last = float(_scene.Move->Hits.back());
  if (_step >= last) {
    WriteSum();
  } else if (_hasNumbers && _step + 2 < last) {
    Words number{
        .Letters = PaperWord(ToCurrencyString(damage), "number"), .Size = 66, .Since = _step, .Until = _step + 20};
    const Rect box = number.Box();
    number.At = FreePlace({box.W, box.H});
    Write(std::move(number));
  }
}

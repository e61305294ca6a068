// Composes music. A song has sections with one bass note for each bar, and its form gives their order. Each section has
// one melody, which is played with small variations each time:
//   - two bars are a question, two bars an answer, and then the question returns;
//   - notes on the beats belong to the bar's chord, and between them the melody moves along the scale;
//   - a section ends with a long note.
// All random choices depend on the song's seed.
#include <algorithm>
#include <array>
#include <cmath>

#include "tools/sound_maker/score.h"

namespace {

// Turns the XML description of a song into a finished track. PlaySong reads it into a Song, adds
// up the length of the form, and lets one Part after another play the whole form into the same
// Track; room, warmth and level are applied to the sum. Parts share the Song but have their own
// dice and melodies. Pitches are counted in semitones, twelve to an octave; time is counted in
// eighths inside a bar and in seconds on the track.
constexpr int Eighths = 8;  // in a bar

using Ladder = std::vector<float>;  // the notes of the scale, from low to high

struct Bar {
  float Bass;    // pitch in the lowest octave
  Ladder Chord;  // notes that fit it, from low to high
};

struct TuneNote {
  // Bar counts from the section's start and At from the bar's. Notes stay inside their bar,
  // because every rhythm adds up to eight.
  int Bar, At, Length;  // eighths
  int Step;             // index in the scale
};

struct Song {
  float Beat;  // seconds
  Ladder Scale;
  std::map<char, std::vector<Bar>> Sections;
  std::string Form;
  // Delay of every second eighth, as a fraction of an eighth.
  float Swing;
};

// Intervals are semitones above the key. Key 62 starts at 62 % 12 = 2 and goes on with 14, 26 and
// so on. Nearest notes and melody steps rely on the order, so the intervals should rise and stay
// within an octave.
Ladder LadderOf(float key, std::string_view intervals) {
  Ladder ladder;
  for (float octave = std::fmod(key, 12.f); octave < 108; octave += 12) {
    for (const std::string_view one : Words(intervals)) ladder.push_back(octave + std::stof(std::string(one)));
  }
  return ladder;
}

Ladder ChordOn(float bass, const Ladder& scale) {
  Ladder chord;
  for (const float key : scale) {
    // Keeps the bass note, the minor or major third and the fifth, in all octaves, as far as the
    // scale has them. Adding 120 keeps the remainder positive below the bass: key 33 over bass 38
    // gives 115 % 12 = 7, a fifth.
    const int above = int(key - bass + 120) % 12;
    if (above == 0 || above == 3 || above == 4 || above == 7) chord.push_back(key);
  }
  return chord;
}

// Returns an index, not a pitch. Of two equally near notes the lower wins. For an empty ladder it
// is 0, which names no note, so callers need a filled one.
int Nearest(const Ladder& ladder, float key) {
  const auto distance = [&](float one) { return std::abs(one - key); };
  return int(std::ranges::min_element(ladder, {}, distance) - ladder.begin());
}

Song ReadSong(const pugi::xml_node& described) {
  Song song;
  song.Beat = 60 / described.attribute("tempo").as_float(80);
  song.Form = described.attribute("form").value();
  song.Swing = described.attribute("swing").as_float();
  song.Scale = LadderOf(KeyNamed(described.attribute("key").value()), described.attribute("scale").value());
  // An attribute's first letter names the section, and each word of its value is the bass note of
  // one bar.
  for (const pugi::xml_attribute& section : described.child("bass").attributes()) {
    for (const std::string_view note : Words(section.value())) {
      const float bass = KeyNamed(std::string(note) + "2");
      song.Sections[section.name()[0]].push_back({bass, ChordOn(bass, song.Scale)});
    }
  }
  return song;
}

// ---- the tune

// The possible rhythms of a bar, from calm to busy.
std::vector<int> Rhythm(Dice& dice, float busy) {
  static const std::vector<std::vector<int>> rhythms{
      {8},          {6, 2},       {4, 4},       {3, 5},          {4, 2, 2},          {3, 1, 4},         {2, 2, 4},
      {3, 1, 2, 2}, {2, 1, 1, 4}, {2, 2, 2, 2}, {1, 1, 2, 2, 2}, {2, 1, 1, 2, 1, 1}, {1, 1, 1, 1, 2, 2}};
  // busy picks a place in the list and the noise shifts it, so the list's order matters. Of the 13
  // rhythms, 0.5 points at index 6, {2, 2, 4}; results beyond either end are clamped.
  const float place = busy * float(rhythms.size() - 1) + dice.Noise() * 2.2f;
  return rhythms[std::size_t(std::clamp(int(std::lround(place)), 0, int(rhythms.size()) - 1))];
}

// A random walk along the scale around the note nearest to centre, pulled onto the chord at
// important places. bars must not be empty. The draws from dice follow a fixed order, so one more
// draw changes the rest of the tune.
std::vector<TuneNote> MakeTune(const Song& song, const std::vector<Bar>& bars, float centre, float busy, Dice& dice) {
  const int middle = Nearest(song.Scale, centre);
  // From a step in the scale to the nearest chord note and back to a step. The way back is exact,
  // since chords are made from notes of the scale.
  const auto onChord = [&](int step, const Bar& bar) {
    return Nearest(song.Scale, bar.Chord[std::size_t(Nearest(bar.Chord, song.Scale[std::size_t(step)]))]);
  };
  std::vector<TuneNote> tune;
  std::vector<std::vector<int>> rhythms;
  std::vector<int> moves;  // the question's steps, for its return
  int step = middle + dice.Below(3);
  std::size_t move = 0;
  const int count = int(bars.size());
  for (int number = 0; number < count; ++number) {
    const Bar& bar = bars[std::size_t(number)];
    // True for the third bar of each four, unless it is the last of the section, which needs its
    // closing note.
    const bool again = number % 4 >= 2 && number % 4 < 3 && number + 1 < count;  // the third bar of four
    if (number % 4 == 0) moves.clear();
    rhythms.push_back(again ? rhythms[std::size_t(number - 2)] : Rhythm(dice, busy));
    std::vector<int> rhythm = rhythms.back();
    // Odd bars close a question or an answer and must not stop on a single eighth: {2, 1, 1, 2, 1,
    // 1} becomes {2, 2, 4}. The section's last bar gets a long final note instead.
    const bool ends = number + 1 == count, rests = number % 2 == 1;
    if (ends)
      rhythm = dice.Happens(0.5f) ? std::vector{2, 6} : std::vector{8};
    else if (rests && rhythm.back() < 2)
      rhythm = {2, 2, 4};
    // The question returns as movements, not as pitches: the same ups and downs from wherever the
    // melody now stands, bent to the new bar's chord.
    if (again) move = 0;
    int at = 0;
    for (const int length : rhythm) {
      int by;
      if (again && move < moves.size()) {
        by = moves[move++];
      } else {
        // Eight of the twelve choices are single steps; leaps are rare.
        static constexpr std::array<int, 12> usual{-2, -1, -1, -1, -1, 0, 1, 1, 1, 1, 2, 3};
        by = usual[std::size_t(dice.Below(int(usual.size())))];
        // More than four steps from the middle, the melody turns back. With middle 30 and step 34,
        // a move of 1 becomes -1. It is stored after this correction, so the return repeats what
        // was really played.
        if (std::abs(step + by - middle) > 4) by = step > middle ? -1 : 1;
        if (number % 4 == 0) moves.push_back(by);
      }
      // A wider limit than the one above, because repeated moves and the pull to the chord can
      // lead further out.
      step = std::clamp(step + by, middle - 6, middle + 7);
      const bool strong = at % 4 == 0 && length >= 2;
      // Notes of at least a quarter on the first or third beat, and the last note of each bar, go
      // to the chord. The rest may be passing notes.
      if (strong || at + length == Eighths) step = onChord(step, bar);
      tune.push_back({number, at, length, step});
      at += length;
    }
  }
  // Ends on the bass note.
  const float home = bars.back().Bass;
  int best = tune.back().Step;
  // Looks up to three steps to either side for the bass note in some octave. If two fit, the
  // higher one wins; if none does, the last note stays.
  for (int i = -3; i <= 3; ++i) {
    const int candidate = tune.back().Step + i;
    if (int(song.Scale[std::size_t(candidate)] - home + 120) % 12 == 0) best = candidate;
  }
  tune.back().Step = best;
  return tune;
}

// ---- the players

struct Place {
  float From;      // seconds
  int Round;       // how often this section was played before
  float Strength;  // dynamics
};

// One player, described by one element of the song. It holds references, so the element, song,
// instrument and track must outlive it. Dice and tunes carry over from one Play to the next, so
// sections must be played in the order of the form.
class Part {
 public:
  Part(const pugi::xml_node& described, const Song& song, const Instrument& instrument, Track& take, unsigned seed)
      : _part(described),
        _song(song),
        _instrument(instrument),
        _take(take),
        _dice(seed),
        _loud(described.attribute("loud").as_float(0.6f)),
        _pan(described.attribute("pan").as_float()) {}

  void Play(char section, const Place& place) {
    // Without "in" the part plays in every section; in="AB" limits it to A and B.
    const std::string_view in = _part.attribute("in").value();
    if (!in.empty() && in.find(section) == in.npos) return;
    if (place.Round < _part.attribute("after").as_int()) return;  // joins at a later repetition
    const std::string_view plays = _part.attribute("plays").value();
    const std::vector<Bar>& bars = _song.Sections.at(section);
    if (plays == "tune") return PlayTune(section, bars, place);
    for (std::size_t i = 0; i < bars.size(); ++i) {
      const float from = place.From + float(i) * 4 * _song.Beat;
      if (plays == "figure") PlayFigure(bars[i], from, place);
      if (plays == "beat") PlayBeat(from, i + 1 == bars.size(), place);
      if (plays == "hold") PlayHeld(bars[i], from, place);
      if (plays == "stars") PlayStars(bars[i], from, place);
    }
  }

 private:
  // The first pitch of an octave: 4 gives 60. The part's own attribute replaces the usual value.
  float Octave(float usual) const { return 12 * (_part.attribute("octave").as_float(usual) + 1); }

  void Sound(float key, float at, float held, float loud) {
    const float late = 0.006f * _dice.Noise();  // small deviations, as a human player has them
    loud *= 1 + 0.12f * _dice.Noise();
    const Note note{.Key = key, .Seconds = held, .Loud = std::min(1.f, loud), .Seed = _dice.Next()};
    // The fixed 0.006 balances the earliest deviation when noise lies between -1 and 1, so a note
    // at 0 does not start before the track.
    _take.Add(_instrument.Play(note), at + late + 0.006f, _loud, _pan);
  }

  float TimeOf(float from, int eighth) const {
    // Only odd eighths are delayed. With a beat of 0.75 s and a swing of 0.3, eighth 1 sounds at
    // 0.4875 s instead of 0.375, and eighth 2 stays at 0.75.
    return from + (float(eighth) + (eighth % 2 ? _song.Swing : 0)) * _song.Beat / 2;
  }

  void PlayTune(char section, const std::vector<Bar>& bars, const Place& place) {
    auto& tune = _tunes[section];
    // Composed at the section's first turn and kept, so later rounds vary the same melody.
    if (tune.empty()) tune = MakeTune(_song, bars, Octave(5) + 4, _part.attribute("busy").as_float(0.5f), _dice);
    for (std::size_t i = 0; i < tune.size(); ++i) {
      const TuneNote& note = tune[i];
      const float at = TimeOf(place.From + float(note.Bar) * 4 * _song.Beat, note.At);
      const float held = float(note.Length) * _song.Beat / 2 * 0.94f;
      const float key = _song.Scale[std::size_t(note.Step)];
      const float loud = place.Strength * (note.At == 0 ? 1 : note.At % 4 == 0 ? 0.9f : 0.75f);
      // The first round is played plainly. From the second on, some notes are ornamented and about
      // a fifth of the single eighths are left out.
      const bool ornate = place.Round > 0 && _dice.Happens(0.22f);
      if (place.Round > 0 && note.Length == 1 && _dice.Happens(0.2f)) continue;
      if (ornate && note.Length >= 4) {  // struck twice, first an octave lower or a step beside it
        Sound(_song.Scale[std::size_t(note.Step - (_dice.Happens(0.5f) ? 1 : 0))], at, held * 0.4f, loud);
        Sound(key, at + held * 0.5f, held * 0.5f, loud * 0.7f);
      } else {
        // A short grace note one step above, just before the main note. It can reach back 0.07 s
        // because it occurs only in later rounds.
        if (ornate) Sound(_song.Scale[std::size_t(note.Step + 1)], at - 0.07f, 0.06f, loud * 0.45f);
        Sound(key, at, held, loud);
      }
    }
  }

  // steps="1.3.2.3.": notes of the chord, counted from the lowest, evenly spread over the bar.
  void PlayFigure(const Bar& bar, float from, const Place& place) {
    const std::string_view steps = _part.attribute("steps").value();
    // Bass notes are read in octave 2, which begins at 36, so this moves the bass to the part's
    // octave: 38 becomes 50 with the usual 3.
    const int low = Nearest(bar.Chord, bar.Bass + Octave(3) - 36);
    const float each = 4 * _song.Beat / float(steps.size());
    for (std::size_t i = 0; i < steps.size(); ++i) {
      // The bar's first step is exempt from random rests, so the bass or its chord note stays
      // clear there.
      if (steps[i] < '1' || steps[i] > '9' || (i && _dice.Happens(_part.attribute("rests").as_float(0.08f)))) continue;
      const std::size_t step = std::min(bar.Chord.size() - 1, std::size_t(low + steps[i] - '1'));
      // A note lasts through the dots behind it: in "1.3.2.3." each covers two of the eight steps.
      std::size_t next = i + 1;
      while (next < steps.size() && steps[next] == '.') ++next;
      // Swing applies only when the steps are eighths.
      const float swing = steps.size() == 8 && i % 2 ? _song.Swing * each : 0;
      Sound(bar.Chord[step], from + float(i) * each + swing, float(next - i) * each,
            place.Strength * (i ? 0.7f + 0.1f * _dice.Noise() : 0.9f));
    }
  }

  // steps="X..x..x.": loud and soft strokes.
  void PlayBeat(float from, bool last, const Place& place) {
    const std::string_view steps = _part.attribute("steps").value();
    const float each = 4 * _song.Beat / float(steps.size());
    const float key = KeyNamed(_part.attribute("note").as_string("C3"));
    for (std::size_t i = 0; i < steps.size(); ++i) {
      // Fills are soft strokes on empty places in the second half of a section's last bar. In
      // "X..x..x." these are places 4, 5 and 7, counted from 0.
      const bool fills =
          last && i >= steps.size() / 2 && steps[i] == '.' && _dice.Happens(_part.attribute("fills").as_float());
      if (steps[i] == '.' && !fills) continue;
      const float loud = steps[i] == 'X' ? 1 : steps[i] == 'x' ? 0.6f : 0.35f;
      Sound(key, from + float(i) * each, each, loud * place.Strength);
    }
  }

  void PlayHeld(const Bar& bar, float from, const Place& place) {
    // Three neighbouring chord notes, from the bass note upwards, sound for the whole bar.
    const int low = Nearest(bar.Chord, bar.Bass + Octave(4) - 36);
    for (int i = 0; i < 3; ++i) Sound(bar.Chord[std::size_t(low + i)], from, 4 * _song.Beat, place.Strength * 0.8f);
  }

  // Random high bells.
  void PlayStars(const Bar& bar, float from, const Place& place) {
    for (int eighth = 0; eighth < Eighths; ++eighth) {
      if (!_dice.Happens(_part.attribute("often").as_float(0.1f))) continue;
      const int low = Nearest(bar.Chord, Octave(6));
      // One of four chord notes, starting with the one nearest to the part's octave.
      Sound(bar.Chord[std::size_t(low + _dice.Below(4))], TimeOf(from, eighth), 0.5f,
            place.Strength * (0.4f + 0.5f * _dice.Share()));
    }
  }

  const pugi::xml_node& _part;
  const Song& _song;
  const Instrument& _instrument;
  Track& _take;
  Dice _dice;
  const float _loud, _pan;
  std::map<char, std::vector<TuneNote>> _tunes;
};

}  // namespace

Track PlaySong(const pugi::xml_node& described, const Band& band) {
  const Song song = ReadSong(described);
  float length = 0;
  std::vector<float> sections;
  for (const char section : song.Form) {
    sections.push_back(length);
    // The same sum as from below, so the stored section starts match the places where the parts
    // play. A letter of the form without bass notes throws here.
    length += float(song.Sections.at(section).size()) * 4 * song.Beat;
  }
  Track take(length, true);
  take.Sections = std::move(sections);
  unsigned seed = described.attribute("seed").as_uint(1);
  for (const pugi::xml_node& line : described.children()) {
    // The bass element holds the chords and is not a player.
    if (std::string_view(line.name()) == "bass") continue;
    // Each player gets its own seed: a song seed of 1 gives 2 * 7919, then 3 * 7919. Inserting a
    // player therefore changes the random choices of those after it.
    Part part(line, song, Find(band, line.name()), take, ++seed * 7919);
    std::map<char, int> rounds;
    float from = 0;
    for (std::size_t i = 0; i < song.Form.size(); ++i) {
      const char section = song.Form[i];
      // Half a sine wave over the form: strength starts at 0.8, reaches 1 in the middle and falls
      // again. With eight sections the last has 0.88.
      const float wave = std::sin(float(i) / float(song.Form.size()) * std::numbers::pi_v<float>);
      part.Play(section, {from, rounds[section]++, 0.8f + 0.2f * wave});
      from += float(song.Sections.at(section).size()) * 4 * song.Beat;
    }
  }
  // Applied once to the sum, so that all players stand in the same room. Level comes last, since
  // the steps before it change the loudness.
  AddRoom(take, described.attribute("room").as_float(0.3f), described.attribute("ring").as_float(2.2f));
  Warm(take);
  Level(take, described.attribute("level").as_float(-21));
  return take;
}

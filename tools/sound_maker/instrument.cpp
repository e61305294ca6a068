/*
 * Turns one note into mono samples by calculation, without recordings. The constructor looks up a
 * function for the instrument's kind, and Play runs it and scales the result. These functions read
 * their parameters back from the instrument through Number and Numbers, which supply a default for
 * a missing name. Noise comes from a Dice seeded by the note, so the same note sounds the same
 * each time. The constructor plays a test note to find the gain, so the parameters and the
 * function must be in place before that.
 */
#include "tools/sound_maker/instrument.h"

#include <algorithm>
#include <array>
#include <stdexcept>
#include <utility>

namespace {

// Twelve keys double the frequency: key 69 gives 440 Hz, 81 gives 880 and 57 gives 220. Fractions
// of a key work too, which Breeze needs for its glide.
float Pitch(float key) { return 440 * std::exp2((key - 69) / 12); }
// Converts seconds to a number of samples, rounded down: 0.5 s gives 24000. The lower limit
// matters because a negative float must not be converted to an unsigned size.
std::size_t Count(float seconds) { return std::size_t(std::max(0.f, seconds) * Rate); }
float Smooth(float share) {
  share = std::clamp(share, 0.f, 1.f);
  return share * share * (3 - 2 * share);
}
// Volume over time: rises, stays while the note is held, and fades.
float Envelope(float second, float held, float attack, float release) {
  // Multiplying the two fades lets a note end before its attack is complete without a jump. The
  // result reaches 0 at held + release, which is the length that the callers reserve. With held
  // 0.3 and release 0.2, the second factor is 0.5 at 0.4 s.
  return Smooth(second / attack) * (1 - Smooth((second - held) / release));
}

// A band-pass filter around a pitch.
struct Band {
  // The filter's memory. Each signal needs its own Band, and samples must arrive in order.
  float Low = 0, Middle = 0;
  float operator()(float in, float pitch, float width) {
    // The limit of a quarter of Rate, 12000 Hz, keeps step at or below 1.41. This kind of filter
    // becomes unstable when the step gets too large.
    const float step = 2 * std::sin(std::min(0.25f, pitch / Rate) * Turn / 2);
    Low += step * Middle;
    const float high = in - Low - width * Middle;
    Middle += step * high;
    // At the middle of the band Low and high cancel out, which leaves Middle = in / width. The
    // factor therefore keeps the peak near 1 for different widths.
    return Middle * width;
  }
};

// A plucked string: a pulse travels back and forth and becomes softer.
Samples String(const Instrument& of, const Note& note) {
  // High strings fade sooner. At 220 Hz ring is the parameter itself; an octave higher it is
  // multiplied by 0.5 ^ 0.4, so 3 s become about 2.27 s.
  const float pitch = Pitch(note.Key), ring = of.Number("ring", 3) * std::pow(220 / pitch, 0.4f);
  // The share of the previous sample in the averaging below, from 0.08 (bright) to 0.5 (dull). A
  // louder note is brighter.
  const float dull = 0.5f - 0.42f * std::clamp(of.Number("bright", 0.6f) * (0.6f + 0.4f * note.Loud), 0.f, 1.f);
  // One trip along the string must last Rate / pitch samples in total. The averaging itself delays
  // by about `dull` samples, so the rest of the loop has to be shorter by that much, or the note
  // would be flat.
  const float period = Rate / pitch - dull;
  std::size_t length = std::size_t(period);
  float rest = period - float(length);
  // The array can only delay by whole samples; an all-pass filter adds the fraction. Keeping that
  // between 0.2 and 1.2 keeps its coefficient small: a period of 109.1 becomes 108 samples and a
  // rest of 1.1.
  if (rest < 0.2f) --length, rest += 1;
  // `keep` is the loss for each trip. After ring * pitch trips, which take `ring` seconds, the
  // amplitude has fallen to a thousandth.
  const float pass = (1 - rest) / (1 + rest), keep = std::pow(10.f, -3 / (ring * pitch));

  // The string's initial shape: plucked at one place, with some noise of the plectrum.
  Dice dice(note.Seed);
  Samples string(length);
  const float place = of.Number("place", 0.13f) * float(length), rough = of.Number("rough", 0.25f);
  float soft = 0, mean = 0;
  for (std::size_t i = 0; i < length; ++i) {
    const float x = float(i);
    soft += 0.4f * (dice.Noise() - soft);
    string[i] = (x < place ? x / place : (float(length) - x) / (float(length) - place)) + rough * soft;
    mean += string[i] / float(length);
  }
  // A constant offset would pass through the averaging without loss and circulate along with the
  // tone, so it is removed first.
  for (float& one : string) one -= mean;

  // Ends when the string has nearly faded or some time after the note, whichever comes first. With
  // the defaults, a 0.3 s note at 440 Hz stops at about 2.05 s, not at 2.3 s.
  Samples out(Count(std::min(ring * 0.9f, note.Seconds + of.Number("after", 2))));
  const float edge = 0.4f + 0.5f * of.Number("bright", 0.6f);
  const float damp = of.Number("damp", 0);  // 1: the string is stopped at the end of the note
  float before = 0, passIn = 0, passOut = 0, last = 0;
  for (std::size_t i = 0, at = 0; i < out.size(); ++i) {
    const float now = string[at];
    // Damping takes up to 2% at each trip, not at once, so the string is silenced without a click.
    const float held = damp > 0 && float(i) > note.Seconds * Rate ? 1 - 0.02f * damp : 1;
    const float lost = keep * held * ((1 - dull) * now + dull * before);
    before = now;
    // The all-pass filter: it delays by about `rest` samples and leaves the loudness of all
    // frequencies alone, so it tunes the string without changing its decay.
    passOut = pass * (lost - passOut) + passIn;
    passIn = lost;
    string[at] = passOut;
    at = at + 1 == length ? 0 : at + 1;
    out[i] = now - edge * std::exchange(last, now);  // an instrument's body carries high tones better
  }
  // Limited to the sound's length, so that the loops stay inside a very short sound.
  const std::size_t fade = std::min(out.size(), Count(0.08f)), rise = std::min(out.size(), Count(0.0015f));
  for (std::size_t i = 0; i < fade; ++i) out[out.size() - 1 - i] *= Smooth(float(i) / float(fade));
  for (std::size_t i = 0; i < rise; ++i) out[i] *= float(i) / float(rise);
  return out;
}

// A flute: a soft tone with breath noise, and vibrato on long notes.
Samples Pipe(const Instrument& of, const Note& note) {
  const float release = of.Number("release", 0.16f), attack = of.Number("attack", 0.07f);
  const float breath = of.Number("breath", 0.12f), tremble = of.Number("tremble", 5);
  const auto tones = of.Numbers("tones", {1, 0.22f, 0.09f, 0.03f});
  const float pitch = Pitch(note.Key);
  Samples out(Count(note.Seconds + release));
  Dice dice(note.Seed);
  Band air;
  float phase = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    const float t = float(i) / Rate, late = Smooth((t - 0.25f) / 0.5f);
    const float wave = std::sin(Turn * tremble * t) * late;
    // The tone starts 35 cents flat and slides up within a few hundredths of a second. Vibrato of
    // 14 cents sets in from 0.25 s and is complete at 0.75 s.
    const float cents = 14 * wave - 35 * std::exp(-t / 0.04f);
    // Adds up a step per sample instead of multiplying pitch by time, because a changing pitch
    // would otherwise make the phase jump.
    phase += pitch * std::exp2(cents / 1200) / Rate;
    // The phase counts whole turns. Dropping them keeps the float precise and changes nothing for
    // the overtones, which are whole multiples.
    phase -= std::floor(phase);
    float tone = 0;
    for (std::size_t n = 0; n < tones.size(); ++n) tone += tones[n] * std::sin(Turn * float(n + 1) * phase);
    // The breath is four times as strong at the first moment and soon settles to its normal share.
    const float blown = air(dice.Noise(), pitch * 1.5f, 0.6f) * breath * (1 + 3 * std::exp(-t / 0.03f));
    out[i] = (tone * (1 + 0.12f * wave) + blown) * Envelope(t, note.Seconds, attack, release);
  }
  return out;
}

// Bells, wooden clappers and singing bowls: a few sine tones with different decay times.
Samples Bar(const Instrument& of, const Note& note) {
  // The three lists belong together by index: frequency ratio, loudness and decay time of one
  // partial. `parts` and `rings` need at least as many entries as `tones`.
  const auto tones = of.Numbers("tones", {1, 2.76f, 5.4f}), parts = of.Numbers("parts", {1, 0.35f, 0.12f});
  const auto rings = of.Numbers("rings", {1.4f, 0.5f, 0.2f});
  Samples out(Count(*std::ranges::max_element(rings)));
  for (std::size_t n = 0; n < tones.size(); ++n) {
    const float pitch = Pitch(note.Key) * tones[n];
    // Leaves out partials that are too high. At key 105, 3520 Hz, the ratio 5.4 would give 19008
    // Hz.
    if (pitch > 14000) continue;
    // Each sine value follows from the two before it: sin(x + step) = 2 * cos(step) * sin(x) -
    // sin(x - step). This needs no call of std::sin per sample, but the start values must be
    // sin(-step) and sin(0).
    const float step = Turn * pitch / Rate, turn = 2 * std::cos(step), keep = std::pow(10.f, -3 / (rings[n] * Rate));
    // A soft stroke weakens the upper partials but not the first one, so it sounds duller as well
    // as quieter.
    float before = -std::sin(step), now = 0, size = parts[n] * (n ? 0.5f + 0.5f * note.Loud : 1);
    for (std::size_t i = 0; i < out.size() && size > 1e-5f; ++i, size *= keep) {
      out[i] += now * size;
      const float next = turn * now - before;
      before = now;
      now = next;
    }
  }
  const std::size_t rise = Count(of.Number("attack", 0.002f)), fade = Count(0.02f);
  for (std::size_t i = 0; i < rise; ++i) out[i] *= Smooth(float(i) / float(rise));
  for (std::size_t i = 0; i < fade; ++i) out[out.size() - 1 - i] *= float(i) / float(fade);
  return out;
}

// Drums: the pitch falls after the stroke, and the stick is audible for a moment.
Samples Skin(const Instrument& of, const Note& note) {
  const float ring = of.Number("ring", 0.7f), drop = of.Number("drop", 0.7f), stick = of.Number("stick", 0.3f);
  const float pitch = Pitch(note.Key), tight = of.Number("tight", 0.035f);
  Samples out(Count(ring));
  Dice dice(note.Seed);
  Band skin;
  float phase = 0, second = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    // With the defaults and full loudness the pitch starts at 1.7 times its final value and is
    // down to about 1.26 times after 35 ms. Softer strokes fall less.
    const float t = float(i) / Rate, now = pitch * (1 + drop * note.Loud * std::exp(-t / tight));
    phase += now / Rate;
    second += now * 1.593f / Rate;
    // The second tone is quieter and decays twice as fast, so the end of the sound is nearly the
    // pure lower tone.
    const float body =
        std::sin(Turn * phase) * std::exp(-5.5f * t / ring) + 0.4f * std::sin(Turn * second) * std::exp(-11 * t / ring);
    const float hit = skin(dice.Noise(), of.Number("stickPitch", 900), 0.9f) * std::exp(-t / 0.012f) * stick;
    // The last factor fades over the final 30% of the ring and reaches 0 at the end. The decay
    // alone would leave a small step there.
    out[i] = (body + hit * (0.4f + 0.6f * note.Loud)) * Smooth(t / 0.002f) * Smooth((ring - t) / (0.3f * ring));
  }
  return out;
}

// Moving air: paper, a swing, wind. It starts at the key's pitch and changes by `bend` half tones.
Samples Breeze(const Instrument& of, const Note& note) {
  const float release = of.Number("release", 0.12f), attack = of.Number("attack", 0.05f);
  const float bend = of.Number("bend", 12), width = of.Number("width", 0.5f), length = note.Seconds + release;
  Samples out(Count(length));
  Dice dice(note.Seed);
  Band first, again;
  for (std::size_t i = 0; i < out.size(); ++i) {
    // The glide spans the note and its release. With a bend of 12 it ends one octave above the
    // key.
    const float t = float(i) / Rate, pitch = Pitch(note.Key + bend * Smooth(t / length));
    // Two filters in a row suppress the noise outside the band more strongly than one, which makes
    // the pitch audible.
    out[i] = again(first(dice.Noise(), pitch, width), pitch, width) * Envelope(t, note.Seconds, attack, release);
  }
  return out;
}

// A soft organ as background. Two rows of reeds are slightly out of tune with each other.
Samples Reed(const Instrument& of, const Note& note) {
  const float release = of.Number("release", 0.9f), attack = of.Number("attack", 0.6f);
  const auto tones = of.Numbers("tones", {1, 0.5f, 0.28f, 0.12f, 0.06f, 0.03f});
  Samples out(Count(note.Seconds + release));
  // In cents. The 7 cents between the rows make them beat slowly, about 1.8 times a second at 440
  // Hz.
  for (const float apart : {-3.f, 4.f}) {
    // Different starting phases, 0.7 and 0.4, keep the rows from starting in step.
    float phase = apart / 10 - std::floor(apart / 10);
    const float step = Pitch(note.Key) * std::exp2(apart / 1200) / Rate;
    for (std::size_t i = 0; i < out.size(); ++i, phase += step) {
      phase -= std::floor(phase);
      // Computes the overtones by angle addition, which is faster than a sine for each.
      const float sine = std::sin(Turn * phase), twice = 2 * std::cos(Turn * phase);
      // sin(0) and sin(x) start the series; each round then moves on to the next multiple of x.
      // The order of `tones` is therefore the order of the overtones.
      float before = 0, now = sine;
      for (const float tone : tones) {
        out[i] += tone * now;
        before = std::exchange(now, twice * now - before);
      }
    }
  }
  for (std::size_t i = 0; i < out.size(); ++i) out[i] *= Envelope(float(i) / Rate, note.Seconds, attack, release);
  return out;
}

// ---- voices

struct Formants {
  // Frequencies in Hz and relative loudness, paired by index.
  std::array<float, 3> At, Loud;
};
// The vowel 'a' is the default case, so an unknown letter also sounds like it.
Formants Vowel(char letter) {
  switch (letter) {
    case 'i':
      return {{290, 2250, 2900}, {1, 0.30f, 0.22f}};
    case 'u':
      return {{330, 1250, 2300}, {1, 0.22f, 0.08f}};
    case 'e':
      return {{480, 1900, 2550}, {1, 0.40f, 0.20f}};
    case 'o':
      return {{480, 850, 2500}, {1, 0.55f, 0.07f}};
    default:
      return {{780, 1250, 2600}, {1, 0.60f, 0.15f}};
  }
}
struct Syllable {
  std::string_view Consonant;
  char Vowel;
};
// Splits after each vowel: "ho shi" becomes "h" + 'o' and "sh" + 'i'. Letters after the last vowel
// are dropped. The consonants are views into `says`, so its text must outlive the result.
std::vector<Syllable> Syllables(std::string_view says) {
  std::vector<Syllable> syllables;
  while (!says.empty()) {
    const std::size_t vowel = says.find_first_of("aiueo");
    if (vowel == says.npos) break;
    syllables.push_back({says.substr(0, vowel), says[vowel]});
    says.remove_prefix(vowel + 1);
    while (says.starts_with(' ')) says.remove_prefix(1);
  }
  // Voice divides by the number of syllables and reads the first one, so the list must not be
  // empty.
  if (syllables.empty()) syllables.push_back({"", 'a'});
  return syllables;
}

// One singer of a choir: overtones, as loud as the formants of the vowel let them through.
Samples Voice(const Instrument& of, const Note& note) {
  const float release = of.Number("release", 0.2f), attack = of.Number("attack", 0.05f);
  const float size = of.Number("size", 1);  // of the mouth: smaller for children
  const auto syllables = Syllables(note.Says);
  const float each = note.Seconds / float(syllables.size());
  Samples out(Count(note.Seconds + release));
  Dice dice(note.Seed);
  Band hiss;
  std::vector<float> louds(40);
  Formants mouth = Vowel(syllables[0].Vowel);
  // A random start keeps singers with different seeds from sounding like one.
  float phase = dice.Share();
  for (std::size_t i = 0; i < out.size(); ++i) {
    const float t = float(i) / Rate;
    // The last syllable continues through the release, where t / each would lead past the end of
    // the list.
    const std::size_t number = std::min(syllables.size() - 1, std::size_t(t / each));
    const float within = t - float(number) * each;
    const Syllable& syllable = syllables[number];
    const float tremble = Smooth((t - 0.3f) / 0.6f) * std::sin(Turn * 5.2f * t + float(note.Seed));
    const float pitch = Pitch(note.Key) * std::exp2((16 * tremble - 60 * std::exp(-within / 0.05f)) / 1200);
    // The overtones' loudness is costly and changes slowly, so it is updated every 64 samples, or
    // 1.3 ms. Each update moves the mouth 3.5% of the remaining way, so vowels blend into each
    // other.
    if (i % 64 == 0) {
      const Formants goal = Vowel(syllable.Vowel);
      for (std::size_t k = 0; k < 3; ++k) {
        mouth.At[k] += 0.035f * (goal.At[k] - mouth.At[k]);
        mouth.Loud[k] += 0.035f * (goal.Loud[k] - mouth.Loud[k]);
      }
      for (std::size_t n = 0; n < louds.size(); ++n) {
        const float tone = pitch * float(n + 1);
        louds[n] = 0;
        // The limit leaves ten overtones at 440 Hz.
        if (tone > 4500) continue;
        for (std::size_t k = 0; k < 3; ++k) {
          // Distance from the formant in units of its width: at 1 the contribution is halved. A
          // smaller mouth moves the formants up.
          const float away = (tone - mouth.At[k] / size) / (70 + 0.07f * mouth.At[k]);
          louds[n] += mouth.Loud[k] / (1 + away * away);
        }
        louds[n] *= 1 / (1 + 0.25f * float(n));
      }
    }
    phase += pitch / Rate;
    phase -= std::floor(phase);
    const float sine = std::sin(Turn * phase), twice = 2 * std::cos(Turn * phase);
    float before = 0, now = sine, tone = 0;
    for (const float loud : louds) {
      tone += loud * now;
      before = std::exchange(now, twice * now - before);
    }
    // Consonants delay the opening of the vowel.
    const bool sharp = syllable.Consonant.starts_with("s"), stop = syllable.Consonant.find_first_of("kgtdbp") == 0;
    const float opening = syllable.Consonant.empty() ? 0.01f : sharp ? 0.11f : stop ? 0.05f : 0.07f;
    // A syllable without a consonant continues the previous vowel, so the voice must not close and
    // open again. Only the first one always opens.
    const float open = number == 0 || !syllable.Consonant.empty() ? Smooth((within - opening * 0.6f) / 0.05f) : 1;
    const float closing =
        number + 1 < syllables.size() && !syllables[number + 1].Consonant.empty() ? Smooth((each - within) / 0.05f) : 1;
    // A stop is silent for 25 ms and then bursts; other consonants swell and fade as the vowel
    // opens.
    const float puff = syllable.Consonant.empty() ? 0
                       : stop                     ? (within > 0.025f ? std::exp(-(within - 0.025f) / 0.01f) : 0)
                              : Smooth(within / 0.02f) * (1 - Smooth((within - opening * 0.7f) / 0.05f));
    const float air = hiss(dice.Noise(), sharp ? 3800 : stop ? 1800 : 1200, 0.7f) * puff * (sharp ? 0.35f : 0.25f);
    out[i] = (tone * open * closing + air) * Envelope(t, note.Seconds, attack, release);
  }
  return out;
}

}  // namespace

Instrument::Instrument(std::string_view kind, std::map<std::string, std::vector<float>, std::less<>> numbers)
    : _numbers(std::move(numbers)) {
  static const std::map<std::string_view, Player> players{{"string", String}, {"pipe", Pipe},     {"bar", Bar},
                                                          {"skin", Skin},     {"breeze", Breeze}, {"reed", Reed},
                                                          {"voice", Voice}};
  const auto found = players.find(kind);
  if (found == players.end()) throw std::runtime_error("no instrument sounds by " + std::string(kind));
  _player = found->second;
  // _gain is still 1 here, so this measures the unscaled sound. A result of -14 dB gives a gain of
  // about 0.5 to reach -20.
  const Samples usual = Play({.Key = Number("usual", 69), .Seconds = 0.5f});
  _gain = std::pow(10.f, (-20 - Loudness(usual, usual, 0.2f)) / 20);
}

Samples Instrument::Play(const Note& note) const {
  Samples out = _player(*this, note);
  for (float& sample : out) sample *= _gain * note.Loud;
  return out;
}

// Takes the first value of a list. A name that is present with an empty list throws instead of
// giving the default.
float Instrument::Number(std::string_view name, float usual) const {
  const auto found = _numbers.find(name);
  return found == _numbers.end() ? usual : found->second.at(0);
}

// A list that is present replaces the default entirely; missing entries are not filled in.
std::vector<float> Instrument::Numbers(std::string_view name, std::vector<float> usual) const {
  const auto found = _numbers.find(name);
  return found == _numbers.end() ? std::move(usual) : found->second;
}

float KeyNamed(std::string_view name) {
  // The position of a letter is its distance from C in half tones, and the spaces stand for the
  // black keys.
  static constexpr std::string_view letters = "C D EF G A B";
  const std::size_t letter = name.empty() ? letters.npos : letters.find(name[0]);
  if (letter == letters.npos || name.size() < 2) throw std::runtime_error("no note " + std::string(name));
  // The last character is the octave, a single digit. "A4" gives 9 + 12 * 5 = 69, and "F#5" gives
  // 5 + 1 + 72 = 78.
  return float(letter) + (name[1] == '#' ? 1 : 0) + 12 * float(name.back() - '0' + 1);
}

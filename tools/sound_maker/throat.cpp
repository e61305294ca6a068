/*
 * Turns text in Latin letters into samples in three stages. Read splits the words into sentences
 * of syllables, Perform turns a sentence into a row of mouth positions with lengths and pitches,
 * and Mouth glides through these positions while it computes one sample after another. Speak joins
 * the stages and adds the rests. One Mouth serves all sentences of a call, so its vibration and
 * its random numbers run on from one sentence to the next. Letters without a sound end in a
 * runtime_error.
 */
#include "tools/sound_maker/throat.h"

#include <algorithm>
#include <array>
#include <stdexcept>
#include <string>

namespace {

enum class Mood { Calm, Shout, Ask };

// The state of the mouth for one sound. Frequencies are those of a man.
struct Sound {
  float Seconds;
  std::array<float, 3> Formants;
  float Voice = 1, Breath = 0;                   // of the vocal cords
  float Hiss = 0, HissAt = 0, HissWidth = 0.5f;  // noise at teeth and lips
  bool Nasal = false;
  float Melody = 0;  // pitch as a share of the range
};

std::array<float, 3> VowelAt(char letter) {
  switch (letter) {
    case 'i':
      return {300, 2250, 3000};
    case 'u':
      return {350, 1250, 2300};
    case 'e':
      return {490, 1900, 2550};
    case 'o':
      return {490, 850, 2500};
    default:
      return {790, 1250, 2600};
  }
}

struct Syllable {
  std::string Consonant;  // "ky", "sh"; "n" without a vowel, "q" for a glottal stop
  char Vowel = 0;
  // 1 for a short vowel; a doubled letter, "ou" or "~" adds 1 each time.
  int Length = 1;
  bool Falls = false;
};
struct Sentence {
  std::vector<Syllable> Syllables;
  Mood How = Mood::Calm;
  // Seconds of silence after the sentence, at a Pace of 1.
  float Rest = 0;
};

bool IsVowel(char letter) { return std::string_view("aiueo").find(letter) != std::string_view::npos; }

// "sentou manka!" becomes one shouted sentence of six syllables: se, n, to with Length 2, ma, n,
// ka.
std::vector<Sentence> Read(std::string_view words) {
  std::vector<Sentence> sentences(1);
  for (std::size_t i = 0; i < words.size();) {
    auto& syllables = sentences.back().Syllables;
    const char letter = words[i];
    if (letter == ' ') {
      ++i;
    } else if (std::string_view(".,!?").find(letter) != std::string_view::npos) {
      Sentence& ended = sentences.back();
      ended.How = letter == '!' ? Mood::Shout : letter == '?' ? Mood::Ask : Mood::Calm;
      ended.Rest += letter == ',' ? 0.07f : 0.16f;
      // A new sentence opens only when more text follows and this one has syllables, so a closing
      // mark leaves no empty sentence behind. emplace_back may move the sentences, which is why
      // each turn of the loop fetches its references again.
      if (++i < words.size() && !ended.Syllables.empty()) sentences.emplace_back();
    } else if (letter == '~' && !syllables.empty()) {
      ++syllables.back().Length, ++i;
    } else if (letter == '\'' && !syllables.empty()) {
      syllables.back().Falls = true, ++i;
    } else if (IsVowel(letter)) {
      const char before = i > 0 ? words[i - 1] : ' ';
      // The letter directly before decides: "aa" and "ou" hold one vowel, while "a a" gives two
      // syllables.
      const bool isLong = before == letter || (before == 'o' && letter == 'u');
      isLong ? void(++syllables.back().Length) : syllables.push_back({"", letter});
      ++i;
    } else {
      std::size_t end = i;
      while (end < words.size() && words[end] >= 'a' && words[end] <= 'z' && !IsVowel(words[end])) ++end;
      std::string consonant(words.substr(i, end - i));
      if (consonant.empty()) throw std::runtime_error("there is no sound for " + std::string(words));
      // "nn", "nk" and "n " contain an n that is a syllable of its own. "kk" and "tt" contain a stop.
      if (consonant[0] == 'n' && consonant != "n" && consonant != "ny") {
        // Consumes one letter, so that the rest is read as the next consonant: "nka" gives n, then
        // ka. In the same way "tcha" gives a stop, then cha.
        syllables.push_back({"n"}), ++i;
        continue;
      }
      if (consonant.size() > 1 && (consonant[0] == consonant[1] || consonant.starts_with("tch"))) {
        syllables.push_back({"q"}), ++i;
        continue;
      }
      const bool hasVowel = end < words.size() && IsVowel(words[end]);
      // A Vowel of 0 marks a consonant that stands alone, such as the n at the end of a word.
      // Perform tells the two cases apart by it.
      syllables.push_back({consonant, hasVowel ? words[end] : '\0'});
      i = end + hasVowel;
    }
  }
  return sentences;
}

// The sounds before a vowel.
std::vector<Sound> Consonant(std::string_view letters, const std::array<float, 3>& vowel) {
  // The second formant shows where the tongue is: i (2250) and e (1900) lie above the limit, a, o
  // and u below it.
  const float front = vowel[1] > 1600 ? 2700 : 1500;  // the tongue's position for a k depends on the next vowel
  if (letters.empty()) return {};
  const bool soft = letters.size() > 1 && letters.back() == 'y';
  std::vector<Sound> sounds;
  const auto closes = [&](float seconds, float voice, std::array<float, 3> at) {
    sounds.push_back({seconds, at, voice});
  };
  const auto hisses = [&](float seconds, float loud, float at, float width, std::array<float, 3> formants,
                          float voice) { sounds.push_back({seconds, formants, voice, 0, loud, at, width}); };
  switch (letters[0]) {
    // A stop is a closed mouth, a short burst and, for k, p and a plain t, a breath that already
    // has the shape of the vowel. g, d and b keep a voice of 0.25 while closed, which sets them
    // apart from k, t and p.
    case 'k':
      closes(0.05f, 0, {300, front, 2600});
      hisses(0.014f, 0.9f, front, 0.4f, {300, front, 2600}, 0);
      sounds.push_back({0.022f, vowel, 0, 0.7f});
      break;
    case 'g':
      closes(0.035f, 0.25f, {250, front, 2400});
      hisses(0.01f, 0.4f, front, 0.4f, {300, front, 2400}, 0.4f);
      break;
    case 't':
      closes(0.05f, 0, {300, 1750, 2700});
      if (letters == "ts")
        hisses(0.06f, 0.5f, 6000, 0.5f, {300, 1600, 2700}, 0);
      else
        hisses(0.012f, 0.9f, 4200, 0.7f, {300, 1750, 2700}, 0), sounds.push_back({0.018f, vowel, 0, 0.6f});
      break;
    case 'c':  // ch
      closes(0.045f, 0, {300, 2000, 2800});
      hisses(0.06f, 0.6f, 3300, 0.5f, {300, 2100, 2900}, 0);
      break;
    case 'd':
      closes(0.035f, 0.25f, {250, 1700, 2600});
      hisses(0.008f, 0.4f, 4000, 0.7f, {300, 1700, 2600}, 0.4f);
      break;
    case 'p':
      closes(0.055f, 0, {300, 800, 2200});
      hisses(0.01f, 0.7f, 900, 1, {350, 850, 2200}, 0);
      sounds.push_back({0.016f, vowel, 0, 0.5f});
      break;
    case 'b':
      closes(0.04f, 0.25f, {250, 800, 2200});
      hisses(0.008f, 0.3f, 900, 1, {350, 850, 2200}, 0.5f);
      break;
    case 's':
      if (letters.starts_with("sh"))
        hisses(0.095f, 0.6f, 3200, 0.5f, {300, 2000, 2800}, 0);
      else
        hisses(0.09f, 0.5f, 6200, 0.45f, {300, 1600, 2600}, 0);
      break;
    case 'z':
      hisses(0.065f, 0.25f, 5800, 0.5f, {280, 1600, 2600}, 0.45f);
      break;
    case 'j':
      closes(0.02f, 0.25f, {250, 2000, 2700});
      hisses(0.05f, 0.3f, 3200, 0.5f, {280, 2050, 2800}, 0.45f);
      break;
    case 'h':
      sounds.push_back({0.065f, vowel, 0.05f, 1});
      break;
    case 'f':
      sounds.push_back({0.07f, {350, 1000, 2300}, 0, 0.8f, 0.15f, 1500, 1});
      break;
    case 'm':
      sounds.push_back({0.06f, {260, 1050, 2200}, 0.5f, 0, 0, 0, 0.5f, true});
      break;
    case 'n':
      sounds.push_back({0.055f, {270, 1600, 2500}, 0.5f, 0, 0, 0, 0.5f, true});
      break;
    case 'r':
      sounds.push_back({0.022f, {360, 1500, 2100}, 0.35f});
      break;
    case 'w':
      sounds.push_back({0.045f, {330, 750, 2250}, 0.7f});
      break;
    case 'y':
      sounds.push_back({0.05f, {290, 2200, 3000}, 0.7f});
      break;
    default:
      throw std::runtime_error("no sound for " + std::string(letters));
  }
  // The y of "ky" or "ny" is a short glide through a position close to i. A lone "y" has its own
  // case above.
  if (soft) sounds.push_back({0.035f, {290, 2150, 2900}, 0.7f});
  return sounds;
}

// The pitch begins low, rises at the second syllable, and falls after the marked syllable or at the end.
std::vector<Sound> Perform(const Sentence& sentence) {
  std::vector<Sound> sounds;
  const std::size_t count = sentence.Syllables.size();
  const bool shouts = sentence.How == Mood::Shout;
  bool fell = false;
  for (std::size_t i = 0; i < count; ++i) {
    const Syllable& syllable = sentence.Syllables[i];
    const bool last = i + 1 == count;
    // The pitch sinks slowly over the sentence. Dividing by at least 4 keeps short ones from
    // sinking too fast: the second of two syllables loses 0.09, not 0.18.
    const float sinks = 0.35f * float(i) / float(std::max<std::size_t>(count, 4));
    float melody = (i == 0 && count > 1 && !syllable.Falls ? 0.1f : fell ? 0.05f : 0.75f) - sinks;
    if (shouts) melody += 0.3f;
    const std::size_t from = sounds.size();
    if (syllable.Vowel == 0) {
      if (syllable.Consonant == "q")
        sounds.push_back({last ? 0.04f : 0.08f, {500, 1400, 2500}, 0});
      else if (syllable.Consonant == "n")
        sounds.push_back({0.1f, {280, 1350, 2400}, 0.6f, 0, 0, 0, 0.5f, true});
      else
        sounds = Consonant(syllable.Consonant, VowelAt('u'));
    } else {
      const auto vowel = VowelAt(syllable.Vowel);
      std::ranges::copy(Consonant(syllable.Consonant, vowel), std::back_inserter(sounds));
      // A vowel of Length 2 lasts 0.185 s. The last syllable is held longer, and a lone syllable
      // longer still.
      float seconds = 0.085f + 0.1f * float(syllable.Length - 1);
      if (last) seconds += shouts ? 0.09f : 0.05f;
      if (count == 1) seconds += 0.05f;
      sounds.push_back({seconds, vowel});
    }
    // All sounds of a syllable share its pitch, consonants included.
    for (std::size_t n = from; n < sounds.size(); ++n) sounds[n].Melody = melody;
    // Set after the melody was chosen, so the marked syllable itself stays high and the next one
    // drops.
    fell = fell || syllable.Falls;
    if (last) {  // questions rise at the end, calm sentences fall, shouts break off
      // The ending repeats the last sound with another pitch. A shout takes 40 % of that sound for
      // it and keeps its length, while other moods add 0.08 s.
      Sound end = sounds.back();
      end.Seconds = shouts ? 0.4f * end.Seconds : 0.08f;
      if (shouts) sounds.back().Seconds -= end.Seconds;
      end.Melody = sentence.How == Mood::Ask ? 1.3f : shouts ? melody - 0.8f : std::min(melody, -0.15f);
      sounds.push_back(end);
    }
  }
  return sounds;
}

// One resonance (formant) of the mouth.
struct Resonance {
  // A, B and C are the filter's factors, Last and Before its two latest outputs.
  float A = 1, B = 0, C = 0, Last = 0, Before = 0;
  void Tune(float pitch, float width) {
    // A greater width makes r smaller, so the ringing dies sooner. With a positive width r stays
    // below 1, without which the feedback would grow.
    const float r = std::exp(-std::numbers::pi_v<float> * width / Rate);
    C = -r * r;
    B = 2 * r * std::cos(Turn * pitch / Rate);
    // Gives a constant input a gain of 1, so that seven resonances in a row don't change the level
    // of the lowest frequencies.
    A = 1 - B - C;
  }
  float operator()(float in) {
    const float out = A * in + B * Last + C * Before;
    Before = Last;
    return Last = out;
  }
};
// A band-pass filter for noise. A smaller width lets a narrower band through.
struct Hiss {
  float Low = 0, Middle = 0;
  float operator()(float in, float pitch, float width) {
    // The limit of a quarter of Rate keeps the filter stable when a small mouth raises the pitch
    // of the hiss.
    const float step = 2 * std::sin(std::min(0.25f, pitch / Rate) * Turn / 2);
    Low += step * Middle;
    Middle += step * (in - Low - width * Middle);
    // The resonance amplifies its centre by about 1 / width; multiplying by width evens that out.
    return Middle * width;
  }
};

class Mouth {
 public:
  Mouth(const Throat& throat, unsigned seed) : _throat(throat), _dice(seed) {}

  // `sounds` must not be empty. Speak skips sentences without syllables, and every syllable yields
  // at least one sound.
  void Say(const std::vector<Sound>& sounds, Mood how, Samples& out) {
    const float effort = how == Mood::Shout ? 1 : 0.35f;
    _at = {.Formants = sounds.front().Formants,
           .Melody = sounds.front().Melody - 0.6f * effort};  // the mouth opens before the sound begins
    _at.Voice = 0;
    for (Resonance& one : _mouth) one.Last = one.Before = 0;
    std::size_t left = 0;
    // Has to round each length exactly as the loop below does, so that `left` runs out with the
    // last sample and the fade ends near zero.
    for (const Sound& sound : sounds) left += std::size_t(sound.Seconds / _throat.Pace * Rate);
    const float whole = float(left);
    for (const Sound& sound : sounds) {
      const std::size_t length = std::size_t(sound.Seconds / _throat.Pace * Rate);
      for (std::size_t i = 0; i < length; ++i, --left) {
        // Retuning needs costly functions, so it happens once in 32 samples. As i restarts at 0,
        // each sound begins with a step towards its own position.
        if (i % 32 == 0) Follow(sound, effort);
        const float fade = std::min(1.f, float(left) / (0.07f * Rate));  // fades out
        // Besides the fade, the loudness declines evenly to 75 % over the sentence.
        out.push_back(Next(effort) * fade * (1 - 0.25f * (1 - float(left) / whole)));
      }
    }
  }

 private:
  // Moves gradually to the next position, as the tongue does.
  void Follow(const Sound& goal, float effort) {
    // Each step covers a share of the remaining distance. At 0.055 half of it is left after about
    // 12 steps, so short sounds never quite reach their formants and blend into their neighbours.
    // Hiss moves fastest, melody slowest.
    const auto near = [](float& value, float to, float share) { value += share * (to - value); };
    for (std::size_t i = 0; i < 3; ++i) near(_at.Formants[i], goal.Formants[i], 0.055f);
    near(_at.Melody, goal.Melody, 0.02f);
    near(_at.Voice, goal.Voice, 0.16f);
    near(_at.Breath, goal.Breath, 0.16f);
    near(_at.Hiss, goal.Hiss, 0.3f);
    near(_nose, goal.Nasal ? 1 : 0, 0.12f);
    // Place and width jump instead of gliding, but stay as they were when the next sound has no
    // hiss. The fading rest of an s thus keeps its colour.
    if (goal.Hiss > 0) _at.HissAt = goal.HissAt, _at.HissWidth = goal.HissWidth;
    const float open = 1 + 0.1f * effort;  // the mouth opens wider for shouts
    const std::array<float, 7> pitches{
        _at.Formants[0] * open, _at.Formants[1], _at.Formants[2], 3500, 4500, 5600, 6800};
    // An open nose widens the lower three resonances, which dulls them.
    const std::array<float, 7> widths{70 + 90 * _nose, 95 + 120 * _nose, 150 + 150 * _nose, 230, 300, 400, 500};
    // Dividing by Size moves all resonances together: 0.8 raises them by a quarter.
    for (std::size_t i = 0; i < pitches.size(); ++i)
      _mouth[i].Tune(pitches[i] / _throat.Size, widths[i] / _throat.Size);
  }

  float Next(float effort) {
    // In half tones: a calm voice with the default Throat and a melody of 0.75 speaks at 55 + 3.75
    // + 1.4 = 60.15.
    const float key = _throat.Key + _throat.Range * _at.Melody + 4 * effort;
    // The share of a vibration that passes in one sample. Key 69 is 440 Hz, and 12 half tones
    // double it.
    const float step = 440 * std::exp2((key - 69) / 12) * _uneven / Rate;
    _phase += step;
    if (_phase >= 1) {  // small variations of each vibration
      _phase -= 1;
      _even = !_even;
      // Chosen once per vibration, at the moment when the flow is zero, so the change makes no
      // jump. With a rough throat every second vibration is also weaker.
      _uneven = 1 + (0.006f + 0.035f * _throat.Rough) * _dice.Noise();
      _loud = 1 - _throat.Rough * (0.25f * _dice.Share() + (_even ? 0.3f : 0));
    }
    // The vocal cords are open for a part of each vibration. Integrating the steps avoids aliasing.
    const float open = 0.68f - 0.2f * effort, x = _phase / open;
    // Zero at both ends of the open part, with its peak of 1 at x = 2/3. The slow rise and quick
    // fall give the buzz its overtones.
    const float flow = x < 1 ? 6.75f * x * x * (1 - x) * _loud : 0;
    // The change of the flow per sample grows with the pitch; dividing by step makes high and low
    // voices equally strong.
    const float push = (flow - _flow) / (step * 12);
    _flow = flow;
    // A smoothing factor: effort raises it and lets more high overtones through, breath lowers it
    // again.
    const float bright = 0.16f + 0.5f * effort * (1 - 0.6f * _throat.Breath);
    _soft += bright * (push - _soft);
    const float noise = _dice.Noise(),
                air = noise * (_throat.Breath * _at.Voice * (x < 1 ? 1 : 0.35f) + 0.55f * _at.Breath);
    float sound = _soft * _at.Voice * (1 - 0.45f * _throat.Breath) * (1 - 0.35f * _nose) + 0.22f * air;
    for (Resonance& one : _mouth) sound = one(sound);
    const float place = _at.HissAt / _throat.Size;
    // The hiss bypasses the resonances, as it arises at the front of the mouth. Two equal filters
    // in a row cut off its sides more steeply.
    return sound + _at.Hiss * _teeth(_lips(noise, place, _at.HissWidth), place, _at.HissWidth);
  }

  // Only a reference, so the Throat has to outlive the Mouth.
  const Throat& _throat;
  Dice _dice;
  Sound _at{};
  bool _even = false;
  float _nose = 0, _phase = 0, _flow = 0, _soft = 0, _uneven = 1, _loud = 1;
  std::array<Resonance, 7> _mouth;
  Hiss _lips, _teeth;
};

}  // namespace

Samples Speak(const Throat& throat, std::string_view words, unsigned seed) {
  Samples out;
  Mouth mouth(throat, seed);
  for (const Sentence& sentence : Read(words)) {
    if (sentence.Syllables.empty()) continue;
    mouth.Say(Perform(sentence), sentence.How, out);
    // Appends the rest as zeros; a higher Pace shortens it like the speech.
    out.resize(out.size() + std::size_t(sentence.Rest / throat.Pace * Rate));
  }
  return out;
}

/*
 * Mixes mono sounds into a stereo track and finishes the result with reverb, filtering, loudness
 * and trimming. Track::Add places a sound, and the other functions change the whole track in
 * place. AddRoom and Warm run through a shared helper that lets loops continue without a seam.
 * Level relies on Loudness, which measures both channels through an ear-like filter.
 */
#include "tools/sound_maker/recording.h"

#include <algorithm>
#include <array>
#include <tuple>
#include <utility>

namespace {

constexpr float PeakLimit = 0.84f;  // -1.5 dB: compression may raise the peaks a little

// The lower limit turns silence into -120 dB instead of minus infinity.
float Decibels(double power) { return float(10 * std::log10(std::max(power, 1e-12))); }

// X and Y carry the state from sample to sample, so each channel needs a filter of its own.
struct Filter {  // second order
  double B0, B1, B2, A1, A2, X = 0, Y = 0;
  double operator()(double in) {
    const double out = B0 * in + X;
    X = B1 * in - A1 * out + Y;
    Y = B2 * in - A2 * out;
    return out;
  }
};
// Weights frequencies as the ear does: high tones sound louder, very low ones softer (the K-weighting of broadcasting,
// for 48000 samples a second).
struct Ear {
  Filter Head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
  // The first three factors add up to 0, so a constant offset has no effect on the loudness.
  Filter Lows{1, -2, 1, -1.99004745483398, 0.99007225036621};
  double operator()(double in) { return Lows(Head(in)); }
};

// Processes a loop twice, so that its start contains the reverb of its end.
template <class Change>
void Around(Track& take, Change change) {
  const std::size_t size = take.Left.size(), lead = take.Loops ? std::min<std::size_t>(size, 5 * Rate) : 0;
  // The first pass over the last five seconds, at most, only fills the memory of `change`; its
  // results are dropped. `change` must therefore keep its state between calls.
  for (std::size_t i = size - lead; i < size; ++i) change(take.Left[i], take.Right[i]);
  for (std::size_t i = 0; i < size; ++i) std::tie(take.Left[i], take.Right[i]) = change(take.Left[i], take.Right[i]);
}

}  // namespace

void Track::Add(const Samples& sound, float seconds, float loud, float pan) {
  // The squares of both factors add up to loud * loud, so a sound keeps its power wherever it is
  // placed. In the centre each side gets 0.707.
  const float left = loud * std::sqrt((1 - pan) / 2), right = loud * std::sqrt((1 + pan) / 2);
  std::size_t at = std::size_t(std::max(0.f, seconds) * Rate);
  for (const float sample : sound) {
    if (at >= Left.size()) {
      if (!Loops) return;
      // Also handles a start time beyond the end: second 10 of an 8 second loop is second 2.
      at %= Left.size();
    }
    Left[at] += sample * left;
    Right[at++] += sample * right;
  }
}

// Eight delay lines that feed each other.
void AddRoom(Track& take, float wet, float seconds) {
  if (wet <= 0) return;
  // In samples, about 30 to 80 ms. The lengths have no common factor, so the echoes rarely
  // coincide and no pitch stands out.
  constexpr std::array<int, 8> lengths{1447, 1733, 2029, 2293, 2671, 3079, 3361, 3823};
  std::array<Samples, 8> lines;
  std::array<float, 8> gains, dull{};
  std::array<std::size_t, 8> at{};
  for (std::size_t i = 0; i < 8; ++i) {
    lines[i].resize(std::size_t(lengths[i]));
    // Chosen so that the echo falls by 60 dB in `seconds`. Longer lines lose more at each pass, so
    // all decay equally fast: for 1 s, the shortest keeps 0.81 and the longest 0.58.
    gains[i] = std::pow(10.f, -3 * float(lengths[i]) / (seconds * Rate));
  }
  Samples before(std::size_t(Rate / 60));  // the delay before the first echo
  std::size_t now = 0;
  Around(take, [&](float left, float right) {
    // Reads the oldest sample and puts the new one in its place, so the delay is the length of the
    // buffer.
    const float in = std::exchange(before[now], (left + right) * 0.35f);
    now = (now + 1) % before.size();
    std::array<float, 8> out;
    float sum = 0;
    for (std::size_t i = 0; i < 8; ++i) {
      // Softens the echo at each pass, so high tones die away sooner, as in a real room.
      dull[i] += 0.45f * (lines[i][at[i]] - dull[i]);
      out[i] = dull[i] * gains[i];
      sum += out[i];
    }
    for (std::size_t i = 0; i < 8; ++i) {
      // Subtracting a quarter of the sum mixes the eight lines without changing their total
      // energy. The decay then depends only on the gains and the softening; another divisor could
      // make the reverb grow.
      lines[i][at[i]] = in + out[i] - sum / 4;
      at[i] = (at[i] + 1) % lines[i].size();
    }
    // Each side hears different lines, which makes the reverb wide.
    return std::pair(left + wet * (out[0] + out[2] - out[4] + out[6]),
                     right + wet * (out[1] - out[3] + out[5] + out[7]));
  });
}

void Warm(Track& take) {
  std::array<float, 2> slow{}, soft{};
  Around(take, [&](float left, float right) {
    std::array<float, 2> out{left, right};
    for (std::size_t i = 0; i < 2; ++i) {
      slow[i] += 0.005f * (out[i] - slow[i]);  // below 38 Hz
      soft[i] += 0.5f * (out[i] - soft[i]);    // above 5 kHz
      // The shares 0.6 and 0.4 add up to 1, so middle tones stay nearly as they are while high
      // ones lose the part missing in `soft`.
      out[i] = 0.6f * out[i] + 0.4f * soft[i] - slow[i];
    }
    return std::pair(out[0], out[1]);
  });
}

float Loudness(std::span<const float> left, std::span<const float> right, float seconds) {
  Ear ears[2];
  // A quarter of the window, so that windows can overlap: 0.4 s gives pieces of 4800 samples.
  const std::size_t piece = seconds > 0 ? std::size_t(seconds * Rate / 4) : left.size();
  std::vector<double> powers;
  double power = 0;
  for (std::size_t i = 0; i < left.size(); ++i) {
    const double a = ears[0](left[i]), b = ears[1](right[i]);
    power += a * a + b * b;
    if ((i + 1) % piece == 0 || i + 1 == left.size()) powers.push_back(std::exchange(power, 0));
  }
  if (seconds <= 0) return Decibels(powers[0] / double(piece)) - 0.7f;
  double most = 0;
  // A sound shorter than a window is filled up with silence, so it counts as quieter than a long
  // one of the same strength.
  powers.resize(std::max<std::size_t>(powers.size(), 4));
  for (std::size_t i = 3; i < powers.size(); ++i)
    most = std::max(most, powers[i] + powers[i - 1] + powers[i - 2] + powers[i - 3]);
  return Decibels(most / double(4 * piece)) - 0.7f;
}

void Level(Track& take, float loudness, float seconds) {
  // Measured once, before the loop changes any samples.
  float gain = std::pow(10.f, (loudness - Loudness(take.Left, take.Right, seconds)) / 20);
  for (Samples* side : {&take.Left, &take.Right}) {
    // Rounds off single peaks above the limit. Everything else stays unchanged.
    for (float& sample : *side) {
      const float size = std::abs(sample * gain), knee = PeakLimit * 0.7f;
      const float over = (size - knee) / (PeakLimit - knee);
      // The curve leaves the knee at 0.588 with the same slope and approaches 0.84 without passing
      // it: a size of 1 becomes about 0.82.
      sample = std::copysign(size <= knee ? size : knee + (PeakLimit - knee) * std::tanh(over), sample);
    }
  }
}

void CutSilence(Track& take) {
  constexpr float silence = 0.0012f;
  // One audible channel is enough, so both are cut at the same place and stay aligned.
  const auto isHeard = [&](std::size_t i) {
    return std::abs(take.Left[i]) >= silence || std::abs(take.Right[i]) >= silence;
  };
  std::size_t from = 0, end = take.Left.size();
  while (end > 1 && !isHeard(end - 1)) --end;
  while (from + 1 < end && !isHeard(from)) ++from;
  // Keeps up to 2 ms before the first audible sample, so the 0.5 ms rise does not blunt the
  // attack. The minimum keeps the unsigned index from wrapping below 0.
  from -= std::min(from, std::size_t(Rate / 500));
  const std::size_t fade = std::min(end - from, std::size_t(Rate / 20)),
                    rise = std::min(fade, std::size_t(Rate / 2000));
  for (Samples* side : {&take.Left, &take.Right}) {
    *side = Samples(side->begin() + std::ptrdiff_t(from), side->begin() + std::ptrdiff_t(end));
    // Counts from the end, where the factor is 0, so the cut does not click.
    for (std::size_t i = 0; i < fade; ++i) (*side)[side->size() - 1 - i] *= float(i) / float(fade);
    for (std::size_t i = 0; i < rise; ++i) (*side)[i] *= float(i) / float(rise);
  }
}

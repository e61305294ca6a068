/*
 * Turns XML descriptions into instruments and renders effect cues with them. ReadInstruments keys
 * the Band by element name, and PlayEffect looks up each child element of a cue under the same
 * name, so the instruments have to be read first. Unreadable files and unknown instruments end in
 * a runtime_error.
 */
#include "tools/sound_maker/score.h"

#include <algorithm>
#include <stdexcept>

// The views point into `text`, whose characters have to outlive the result. Runs of spaces yield
// no empty words.
std::vector<std::string_view> Words(std::string_view text) {
  std::vector<std::string_view> words;
  for (std::size_t from = text.find_first_not_of(' '); from != text.npos; from = text.find_first_not_of(' ', from)) {
    const std::size_t end = std::min(text.find(' ', from), text.size());
    words.push_back(text.substr(from, end - from));
    from = end;
  }
  return words;
}

pugi::xml_document ReadXml(const std::filesystem::path& file) {
  pugi::xml_document document;
  const auto result = document.load_file(file.c_str());
  if (!result) throw std::runtime_error(file.string() + ": " + result.description());
  return document;
}

Band ReadInstruments(const pugi::xml_node& described) {
  Band band;
  for (const pugi::xml_node& one : described.children()) {
    std::map<std::string, std::vector<float>, std::less<>> numbers;
    for (const pugi::xml_attribute& attribute : one.attributes()) {
      if (std::string_view(attribute.name()) == "is") continue;
      // A word that starts with a capital A to G goes through KeyNamed, others through stof, which
      // throws for text that is no number.
      for (const std::string_view word : Words(attribute.value()))
        numbers[attribute.name()].push_back(word.find_first_of("CDEFGAB") == 0 ? KeyNamed(word)
                                                                               : std::stof(std::string(word)));
    }
    // Of two elements with the same name, emplace keeps the first.
    band.emplace(one.name(), Instrument(one.attribute("is").value(), std::move(numbers)));
  }
  return band;
}

const Instrument& Find(const Band& band, std::string_view name) {
  const auto found = band.find(name);
  if (found == band.end()) throw std::runtime_error("no instrument " + std::string(name));
  return found->second;
}

Track PlayEffect(const pugi::xml_node& cue, const Band& band, float seconds) {
  constexpr float longest = 8;
  Track take(seconds > 0 ? seconds : longest, cue.attribute("loops").as_bool());
  unsigned seed = 1;
  for (const pugi::xml_node& line : cue.children()) {
    const Instrument& instrument = Find(band, line.name());
    float at = line.attribute("at").as_float();
    for (const std::string_view key : Words(line.attribute("notes").as_string("A4"))) {
      const Note note{.Key = KeyNamed(key),
                      .Seconds = line.attribute("held").as_float(0.2f),
                      .Loud = line.attribute("loud").as_float(1),
                      .Seed = ++seed,
                      .Says = line.attribute("says").value()};
      take.Add(instrument.Play(note), at, 1, line.attribute("pan").as_float());
      // With notes="D5 A5" and step="0.05" the notes start at 0 and 0.05 s. Every line counts from
      // its own `at`, so lines can overlap.
      at += line.attribute("step").as_float(0.06f);
    }
  }
  AddRoom(take, cue.attribute("room").as_float(0.12f), cue.attribute("ring").as_float(0.9f));
  Warm(take);
  Level(take, cue.attribute("level").as_float(-20), 0.2f);
  // Without a given length the take was created with 8 s.
  if (seconds <= 0) CutSilence(take);
  return take;
}

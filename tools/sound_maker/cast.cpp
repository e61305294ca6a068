/*
 * Turns the description of the characters' voices into a list of lines, and single lines into
 * sound. ReadLines builds one Throat for a character and then adds a Line for each blow and voice
 * pattern of every moment, followed by the titles and the names of attacks. SpeakLine needs
 * nothing but such a Line, so lines can be spoken in any order.
 */
#include "tools/sound_maker/cast.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/format.h"
#include "game/assets/sound_types.h"
#include "tools/sound_maker/instrument.h"

namespace {

constexpr float Loud = -17;

// A moment in which characters speak. Texts between "|" are alternatives: one for each blow of a series, or one for
// each voice pattern.
struct Moment {
  const char* Name;
  VoiceType Type;
  // How many consecutive VoiceType values belong to the moment. ReadLines adds 0 to Count - 1 to
  // Type, so those enumerators must follow each other.
  int Count = 1;
};
constexpr Moment Moments[] = {{"light", VoiceType::BATTLE_ATTACK_1_1, 3},
                              {"heavy", VoiceType::BATTLE_ATTACK_2_1, 3},
                              {"charged", VoiceType::BATTLE_ATTACK_3_1, 3},
                              {"hurt", VoiceType::BATTLE_HIT_1},
                              {"falls", VoiceType::BATTLE_HIT_2},
                              {"start", VoiceType::BATTLE_START},
                              {"win", VoiceType::BATTLE_WIN},
                              {"lose", VoiceType::BATTLE_LOSE},
                              {"quest", VoiceType::QUEST_START},
                              {"match", VoiceType::MATCHING},
                              {"joins", VoiceType::GACHA_GET},
                              {"training", VoiceType::TRAINING}};

std::vector<std::string> Choices(const pugi::xml_node& line) {
  std::vector<std::string> choices = Split(line.child_value(), '|');
  // A single alternative that is empty or only spaces is enough to throw; the message names the
  // character and the moment.
  if (std::ranges::any_of(choices, [](const std::string& words) { return words.find_first_not_of(' ') == words.npos; }))
    throw std::runtime_error(Format("{0} has nothing to say when it is {1}", line.parent().name(), line.name()));
  return choices;
}

}  // namespace

std::vector<Line> ReadLines(const pugi::xml_node& voices) {
  std::vector<Line> lines;
  for (const pugi::xml_node& one : voices.children()) {
    const Throat who{.Key = KeyNamed(one.attribute("key").value()),
                     .Size = one.attribute("size").as_float(1),
                     .Breath = one.attribute("breath").as_float(),
                     .Rough = one.attribute("rough").as_float(),
                     .Pace = one.attribute("pace").as_float(1),
                     .Range = one.attribute("range").as_float(5)};
    const int id = one.attribute("character").as_int();
    const auto say = [&](VoiceType type, int pattern, const std::string& words) {
      lines.push_back({ToSheetName(type, id, pattern), ToFileName(type, id, pattern), who, words});
    };
    // The number of alternatives for "start" decides how many voice patterns the character has in
    // all moments.
    const std::size_t patterns = Choices(one.child("start")).size();
    for (const Moment& moment : Moments) {
      const std::vector<std::string> choices = Choices(one.child(moment.Name));
      for (std::size_t i = 0; i < std::size_t(moment.Count); ++i) {
        const VoiceType type = VoiceType(int(moment.Type) + int(i));
        // If patterns 0 and 1 share a sheet name, the type is not divided by pattern. Then it is
        // spoken once, as further patterns would only repeat it.
        const bool isCommon = ToSheetName(type, id, 1) == ToSheetName(type, id, 0);
        // Alternatives rotate: with three of them, pattern 0 says 0, 1, 2 for the three blows and
        // pattern 1 says 1, 2, 0. With fewer alternatives the remainder starts over.
        for (std::size_t pattern = 0; pattern < (isCommon ? 1 : patterns); ++pattern)
          say(type, int(pattern), choices[(i + pattern) % choices.size()]);
      }
    }
    say(VoiceType::SPLASH, 0, "hoshikage!");
    say(VoiceType::TITLE, 0, "hoshikage, ki'tan!");
    Throat caller = who;  // names of attacks are called before the blow lands
    // Raises slow voices only: 0.9 becomes 1.05, while 1.2 stays.
    caller.Pace = std::max(1.05f, who.Pace);
    // Unlike say, this names the sheet and cue by the attack's number, not by the character's.
    const auto call = [&](VoiceType type, int attack, const std::string& words) {
      lines.push_back({Format("Voice_{0}", attack), ToFileName(type, attack, 0), caller, words});
    };
    for (const pugi::xml_node& skill : one.children("skill"))
      call(VoiceType::BATTLE_ATTACK_SKILL, skill.attribute("attack").as_int(), skill.child_value());
    // An overdrive gives two lines in one sheet: its name for the cut-in and its shout for the
    // blow.
    for (const pugi::xml_node& overdrive : one.children("overdrive")) {
      const int attack = overdrive.attribute("attack").as_int();
      call(VoiceType::BATTLE_CUTIN, attack, overdrive.child_value());
      call(VoiceType::BATTLE_ATTACK_SKILL, attack, overdrive.attribute("shout").value());
    }
  }
  return lines;
}

Track SpeakLine(const Line& line) {
  constexpr float room = 0.5f;
  // The seed is computed from the cue's name, so a line keeps it when others are added or moved.
  // For "ab" it is (31 + 97) * 31 + 98 = 4066; long names simply wrap around.
  unsigned seed = 1;
  for (const char letter : line.Cue) seed = seed * 31 + unsigned(letter);
  const Samples spoken = Speak(line.Who, line.Words, seed);
  // The extra half second leaves space for the room's echo. Level follows AddRoom and Warm because
  // both alter the sound it measures, and CutSilence then trims the finished take.
  Track take(float(spoken.size()) / Rate + room, false);
  take.Add(spoken, 0, 0.2f, 0);
  AddRoom(take, 0.09f, room);
  Warm(take);
  Level(take, Loud, 0.2f);
  CutSilence(take);
  return take;
}

#include "game/battle/build/staged_move.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/art/moves.h"
#include "game/art/stage_pieces.h"

namespace {

using Parts = std::vector<std::string_view>;

enum class Needs { Nothing, Name, Number };

struct WordFacts {
  std::string_view Name;
  StageWord Is;
  std::string_view Takes;          // names that may follow; "pose" and "piece" stand for all of them, "*" for any
  ::Needs Needs = Needs::Nothing;  // the least that must follow
  bool HasText = false;
};
constexpr std::string_view Looks = "pose me foe off back black white grey blank behind turned";
constexpr WordFacts Words[] = {
    {"me", StageWord::Me, Looks},
    {"foe", StageWord::Foe, Looks},
    {"shades", StageWord::Shades, "pose ring row trail next away foe"},
    {"put", StageWord::Put,
     "piece pose foe me away next all nest ring river chain row edge still look sparkle laugh cry sleep rage sing pout "
     "A",
     Needs::Name},
    {"show", StageWord::Show, "star tear cut slash scraps dust rings speed flames foe me gold white A", Needs::Name},
    {"camera", StageWord::Camera, ""},
    {"shake", StageWord::Shake, ""},
    {"light", StageWord::Light, "", Needs::Number},
    {"beam", StageWord::Beam, "foe me none"},
    {"lamps", StageWord::Lamps, "off on gold violet"},
    {"sky", StageWord::Sky,
     "none home dawn day dusk night mist fire snow void moon hills town shrine grove cliffs ruins"},
    {"sheet", StageWord::Sheet, "none lamps night gold green fire cream stars blueprint bath", Needs::Name},
    {"floor", StageWord::Floor, "wood sea drum roof", Needs::Name},
    {"crowd", StageWord::Crowd, "still hop sway none"},
    {"sound", StageWord::Sound, "*", Needs::Name},
    {"hush", StageWord::Hush, ""},
    {"music", StageWord::Music, ""},
    {"voice", StageWord::Voice, ""},
    {"slip", StageWord::Slip, "", Needs::Nothing, true},
    {"say", StageWord::Say, "", Needs::Nothing, true},
    {"shout", StageWord::Shout, "", Needs::Nothing, true},
    {"hold", StageWord::Hold, ""},
    {"flash", StageWord::Flash, ""},
    {"black", StageWord::Black, ""},
    {"shuffle", StageWord::Shuffle, ""},
    {"call", StageWord::Call, "piece face nothing", Needs::Name},
    {"numbers", StageWord::Numbers, "off on"},
};
constexpr std::string_view Faces[] = {"firm",  "glad", "cool", "sly",  "hurt", "gasp",
                                      "sleep", "sing", "blow", "bite", "smile"};

[[noreturn]] void Fail(std::string_view what, std::string_view word) {
  throw std::runtime_error(Format("{0} \"{1}\"", what, word));
}

Parts Split(std::string_view text, char at) {
  Parts parts;
  for (std::size_t from = 0; from <= text.size();) {
    const std::size_t end = std::min(text.find(at, from), text.size());
    if (end > from) parts.push_back(text.substr(from, end - from));
    from = end + 1;
  }
  return parts;
}

template <class T>
std::optional<T> NumberIn(std::string_view text) {
  if (text.starts_with('+')) text.remove_prefix(1);
  const std::string whole = (text.starts_with('.') ? "0" : "") + std::string(text);
  T number = 0;
  return ReadNumber(whole, number) ? std::optional(number) : std::nullopt;
}

StageValue ValueIn(std::string_view text) {
  const auto number = NumberIn<float>(text);
  if (!number) Fail("no number:", text);
  return {*number, text.starts_with('+')};
}

bool IsFace(std::string_view name) { return std::ranges::find(Faces, name) != std::end(Faces); }

// The values that have a name of their own.
bool TakeValue(StageCue& cue, std::string_view name, std::string_view value) {
  constexpr std::pair<std::string_view, std::optional<StageValue> StageCue::*> values[] = {
      {"x", &StageCue::X},       {"y", &StageCue::Y},       {"size", &StageCue::Size},
      {"turn", &StageCue::Turn}, {"zoom", &StageCue::Zoom}, {"tilt", &StageCue::Tilt}};
  for (const auto& [known, member] : values)
    if (known == name) return cue.*member = ValueIn(value), true;
  if (name == "in") return cue.In = int(ValueIn(value).Is), true;
  if (name != "face") return false;
  if (!IsFace(value)) Fail("there is no face", value);
  return cue.Face = value, true;
}

bool IsValueName(std::string_view name) {
  constexpr std::string_view names[] = {"x", "y", "size", "turn", "zoom", "tilt", "in", "face"};
  return std::ranges::find(names, name) != std::end(names);
}

void CheckName(const WordFacts& word, const StageCue& cue, std::string_view name) {
  if (word.Takes == "*" || cue.Has("bloom")) return;  // a firework opens round any word
  for (const std::string_view known : Split(word.Takes, ' ')) {
    if (known == name || (known == "pose" && HasPose(name)) || (known == "piece" && IsStagePiece(name)) ||
        (known == "face" && IsFace(name)))
      return;
  }
  Fail(Format("\"{0}\" knows no", word.Name), name);
}

StageCue ReadCue(const Parts& parts) {
  const auto word = std::ranges::find(Words, parts[0], &WordFacts::Name);
  if (word == std::end(Words)) Fail("there is no word", parts[0]);
  StageCue cue{.Word = word->Is};
  for (std::size_t i = 1; i < parts.size(); ++i) {
    if (IsValueName(parts[i])) {
      if (i + 1 == parts.size()) Fail("there is no value for", parts[i]);
      TakeValue(cue, parts[i], parts[i + 1]);
      ++i;
    } else if (word->HasText) {
      cue.Text += (cue.Text.empty() ? "" : " ") + std::string(parts[i]);
    } else if (const auto count = NumberIn<int>(parts[i]); count && cue.Word == StageWord::Put && cue.Names.empty()) {
      cue.Count = *count;
    } else if (const auto number = NumberIn<float>(parts[i])) {
      cue.Numbers.push_back({*number, parts[i].starts_with('+')});
    } else {
      CheckName(*word, cue, parts[i]);
      cue.Names.emplace_back(parts[i]);
    }
  }
  const bool isComplete = word->Needs == Needs::Name     ? !cue.Names.empty()
                          : word->Needs == Needs::Number ? !cue.Numbers.empty()
                                                         : true;
  if (!isComplete) Fail("there is no value for", parts[0]);
  return cue;
}

// "D4 +" plays one note higher at every hit.
std::string Raised(std::string_view note, std::size_t steps) {
  constexpr std::string_view scale = "DEGAB";
  const std::size_t place = scale.find(note[0]) + steps;
  return Format("{0}{1}", std::string(1, scale[place % scale.size()]), note[1] - '0' + int(place / scale.size()));
}

// The cue of one hit, in which "a/b/c" has become the one whose turn it is.
StageCue ReadCueOfHit(Parts parts, std::size_t hit) {
  for (std::string_view& part : parts) {
    const Parts choices = Split(part, '/');
    if (!choices.empty()) part = choices[hit % choices.size()];
  }
  StageCue cue = ReadCue(parts);
  cue.OfHit = true;
  if (cue.Word == StageWord::Sound && cue.Has("+")) {
    if (cue.Names.size() < 3) Fail("there is no note for", cue.Names[0]);
    cue.Names = {cue.Names[0], Raised(cue.Names[1], hit)};
  }
  return cue;
}

// A piece that flies at a doll starts earlier, so that it arrives at the step of its cue.
void Add(StagedMove& move, StageCue cue, int at) {
  const bool arrives = cue.Word == StageWord::Put && cue.In && (cue.Has("foe") || cue.Has("me"));
  cue.At = arrives ? at - *cue.In : at;
  move.Cues.push_back(std::move(cue));
}

// "7040 九つの鈴影  length 96  hits 18 24 30"
void ReadHead(StagedMove& move, std::string_view line) {
  const std::size_t length = line.find(" length "), hits = line.find(" hits "), name = line.find(' ');
  if (length == line.npos || hits == line.npos || hits < length) Fail("length and hits are missing:", line);
  move.Attack = int(ValueIn(line.substr(0, name)).Is);
  move.Name = line.substr(name + 1, length - name - 1);
  while (move.Name.ends_with(' ')) move.Name.pop_back();
  const Parts lengths = Split(line.substr(length + 8, hits - length - 8), ' ');
  if (lengths.size() != 1) Fail("one length is needed:", line);
  move.Length = int(ValueIn(lengths[0]).Is);
  for (const std::string_view hit : Split(line.substr(hits + 6), ' ')) move.Hits.push_back(int(ValueIn(hit).Is));
  if (move.Hits.empty() || !std::ranges::is_sorted(move.Hits) || move.Hits.back() >= move.Length)
    Fail("hits must follow each other and lie within the length:", line);
}

void ReadLine(StagedMove& move, std::string_view line, int& step) {
  for (const std::string_view text : Split(line, ';')) {
    Parts parts = Split(text, ' ');
    if (parts.empty()) continue;
    if (const auto number = NumberIn<int>(parts[0])) {
      step = *number;
      parts.erase(parts.begin());
      if (parts.empty()) continue;
    }
    if (step < -CutInSteps || step > move.Length) Fail("outside of the scene:", text);
    if (parts[0] != "each") {
      Add(move, ReadCue(parts), step);
      continue;
    }
    parts.erase(parts.begin());
    if (parts.empty()) Fail("nothing happens at", text);
    const std::size_t each = std::min<std::size_t>(7, move.Hits.size());
    for (std::size_t hit = 0; hit < each; ++hit) Add(move, ReadCueOfHit(parts, hit), move.Hits[hit]);
  }
}

std::map<int, StagedMove> ReadAll() {
  std::map<int, StagedMove> all;
  for (const char* folder : {"overdrives", "skills"}) {
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() / folder, missing)) {
      const auto text = entry.path().extension() == ".txt" ? ReadFile(entry.path()) : std::nullopt;
      if (!text) continue;
      try {
        StagedMove move = ReadStagedMove(*text, entry.path().filename().string());
        all[move.Attack] = std::move(move);
      } catch (const std::runtime_error& error) {
        Log::Error("{0}", error.what());
      }
    }
  }
  return all;
}

}  // namespace

bool StageCue::Has(std::string_view name) const { return std::ranges::find(Names, name) != Names.end(); }

StagedMove ReadStagedMove(std::string_view text, const std::string& file) {
  StagedMove move;
  int number = 0, step = 0;
  while (!text.empty()) {
    ++number;
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view whole = text.substr(0, end), line = whole.substr(0, whole.find('#'));
    text.remove_prefix(std::min(end + 1, text.size()));
    try {
      if (move.Length > 0)
        ReadLine(move, line, step);
      else if (line.find_first_not_of(' ') != line.npos)
        ReadHead(move, line);
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(Format("{0}:{1}: {2}", file, number, error.what()));
    }
  }
  if (move.Length == 0) throw std::runtime_error(file + " is empty");
  std::ranges::stable_sort(move.Cues, {}, &StageCue::At);
  return move;
}

const StagedMove* StagingOf(int attackId) {
  static const std::map<int, StagedMove> all = ReadAll();
  const auto found = all.find(attackId);
  return found == all.end() ? nullptr : &found->second;
}

#include "game/quest/scene_text.h"

#include <algorithm>

#include "engine/base/format.h"

namespace {

constexpr std::string_view Faces[] = {"plain", "firm", "glad", "cool", "sly", "gasp", "hurt", "sleep"};
constexpr std::string_view Wings[] = {"left", "middle", "right"};

bool IsOneOf(auto& known, std::string_view word) { return std::ranges::find(known, word) != std::end(known); }

using Words = std::vector<std::string>;
Words WordsOf(std::string_view text) {
  Words words;
  for (const std::string& word : Split(text, ' ')) {
    if (!word.empty()) words.push_back(word);
  }
  return words;
}

std::string Trim(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
  return first == text.npos ? "" : std::string(text.substr(first, last - first + 1));
}

// Reads the arguments of a direction. False when they are wrong.
using Reader = bool (*)(SceneCue& cue, const Words& words);
struct Direction {
  std::string_view Word;
  SceneCue::Kind What;
  std::size_t Fewest, Most;  // number of arguments
  Reader Read;
};

constexpr Direction Directions[] = {
    {"title", SceneCue::Title, 1, 99,
     [](SceneCue& cue, const Words& words) {
       cue.Text = Join(Words(words.begin() + 1, words.end()), " ");
       return true;
     }},
    {"place", SceneCue::Place, 3, 3,
     [](SceneCue& cue, const Words& words) {
       cue.Text = Format("scene/{0}/{1}/{2}", words[1], words[2], words[3]);
       return ReadNumber(words[3], cue.Number);
     }},
    {"lamps", SceneCue::Lamps, 1, 1,
     [](SceneCue& cue, const Words& words) {
       return ReadNumber(words[1], cue.Number) && cue.Number >= 0 && cue.Number <= 9;
     }},
    {"music", SceneCue::Music, 1, 1, [](SceneCue& cue, const Words& words) { return cue.Text = words[1], true; }},
    {"sound", SceneCue::Sound, 1, 1, [](SceneCue& cue, const Words& words) { return cue.Text = words[1], true; }},
    {"enter", SceneCue::Enter, 2, 3,
     [](SceneCue& cue, const Words& words) {
       cue.Who = words[1], cue.Look = words[2];
       return IsOneOf(Wings, cue.Look) && (words.size() == 3 || ReadNumber(words[3], cue.Number));
     }},
    {"leave", SceneCue::Leave, 1, 1, [](SceneCue& cue, const Words& words) { return cue.Who = words[1], true; }},
    {"move", SceneCue::Move, 2, 2,
     [](SceneCue& cue, const Words& words) {
       cue.Who = words[1], cue.Text = words[2];
       return true;
     }},
    {"face", SceneCue::Face, 2, 2,
     [](SceneCue& cue, const Words& words) {
       cue.Who = words[1], cue.Look = words[2];
       return IsOneOf(Faces, cue.Look);
     }},
    {"pause", SceneCue::Pause, 1, 1,
     [](SceneCue& cue, const Words& words) {
       char* end = nullptr;
       cue.Seconds = std::strtof(words[1].c_str(), &end);
       return *end == '\0' && cue.Seconds > 0 && cue.Seconds <= 10;
     }},
};

class SceneReader {
 public:
  explicit SceneReader(const std::string& name) : _name(name) {}

  std::vector<SceneCue> Read(std::string_view text) {
    for (const std::string& whole : Split(text, '\n')) {
      ++_line;
      // Full-width colons and blanks are accepted, too.
      const std::string line = Replace(Replace(whole, "：", ":"), "　", " ");
      const std::string trimmed = Trim(line);
      if (trimmed.empty() || trimmed[0] == '#') continue;
      const bool isIndented = line[0] == ' ' || line[0] == '\t';
      const bool isDirection = (trimmed[0] | 0x20) >= 'a' && (trimmed[0] | 0x20) <= 'z';
      if (isIndented)
        GoOn(Trim(whole));
      else if (isDirection)
        for (const std::string& one : Split(trimmed, ';')) Direct(Trim(one));
      else
        Speak(line, whole);
    }
    return std::move(_cues);
  }

 private:
  [[noreturn]] void Fail(const std::string& what) const {
    throw SceneFault(Format("{0}:{1}: {2}", _name, _line, what));
  }

  void GoOn(const std::string& text) {
    if (_cues.empty() || _cues.back().What != SceneCue::Say) Fail("an indented line needs words before it");
    _cues.back().Text += "\n" + Replace(text, "　", " ");
  }

  void Direct(const std::string& text) {
    if (text.empty() || text[0] == '#') return;
    const Words words = WordsOf(text);
    const auto known = std::ranges::find(Directions, words[0], &Direction::Word);
    if (known == std::end(Directions)) Fail("there is no word " + words[0]);
    SceneCue cue{known->What, _line};
    const std::size_t count = words.size() - 1;
    if (count < known->Fewest || count > known->Most || !known->Read(cue, words)) Fail("cannot be done: " + text);
    _cues.push_back(std::move(cue));
  }

  void Speak(const std::string& line, const std::string& whole) {
    const std::size_t colon = line.find(':');
    if (colon == line.npos) Fail("who says \"" + line + "\"?");
    const Words who = WordsOf(line.substr(0, colon));
    if (who.empty() || who.size() > 2 || (who.size() == 2 && !IsOneOf(Faces, who[1])))
      Fail("who says \"" + line + "\"?");
    // Full-width blanks within the speech are kept.
    const std::size_t start = std::min(whole.find(':'), whole.find("："));
    const std::string said = whole.substr(start + (whole[start] == ':' ? 1 : std::string_view("：").size()));
    _cues.push_back({SceneCue::Say, _line, who[0], Trim(said), who.size() == 2 ? who[1] : ""});
  }

  const std::string& _name;
  std::vector<SceneCue> _cues;
  int _line = 0;
};

}  // namespace

std::vector<SceneCue> ReadScene(std::string_view text, const std::string& name) { return SceneReader(name).Read(text); }

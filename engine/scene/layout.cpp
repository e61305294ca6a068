#include "engine/scene/layout.h"

#include <algorithm>
#include <cctype>
#include <pugixml.hpp>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/scene/node.h"

namespace {
constexpr int MaxDepth = 64;

int LineAt(std::string_view text, std::ptrdiff_t offset) {
  const auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
  return 1 + int(std::count(text.begin(), end, '\n'));
}

LayoutTag Convert(const pugi::xml_node& from, std::string_view text, const std::string& file, int depth) {
  LayoutTag tag{from.name(), LineAt(text, from.offset_debug()), {}, {}};
  if (depth > MaxDepth) throw LayoutError(file + ":" + std::to_string(tag.Line) + ": tags lie too deep in each other");
  for (const auto& attribute : from.attributes()) tag.Attributes.emplace_back(attribute.name(), attribute.value());
  for (const auto& child : from.children()) {
    if (child.type() == pugi::node_element) tag.Children.push_back(Convert(child, text, file, depth + 1));
  }
  return tag;
}

bool IsCapital(std::string_view name) { return !name.empty() && std::isupper(static_cast<unsigned char>(name[0])); }

// Tags are written "Row", attribute values "row".
std::string LowerFirst(std::string_view name) {
  return name.empty() ? "" : char(std::tolower(static_cast<unsigned char>(name[0]))) + std::string(name.substr(1));
}

bool SetSize(BoxRules& rules, std::string_view value) {
  const auto words = Split(value, ' ');
  if (words.empty() || words.size() > 2 || !ReadLength(words[0], rules.Width)) return false;
  return words.size() == 1 || ReadLength(words[1], rules.Height);
}

bool SetPlace(BoxRules& rules, std::string_view value) {
  const auto words = Split(value, ' ');
  if (words.size() != 2) return false;
  if (rules.AlignX == Side::None) rules.AlignX = Side::Start;
  if (rules.AlignY == Side::None) rules.AlignY = Side::Start;
  return ReadLength(words[0], rules.AtX) && ReadLength(words[1], rules.AtY);
}

bool SetAlign(BoxRules& rules, std::string_view value) {
  if (value == "fill") {
    rules.AlignX = rules.AlignY = Side::None;
    return true;
  }
  // "left" alone means left and vertically centred.
  rules.AlignX = rules.AlignY = Side::Center;
  for (const std::string& word : Split(value, ' ')) {
    if (word == "left")
      rules.AlignX = Side::Start;
    else if (word == "right")
      rules.AlignX = Side::End;
    else if (word == "top")
      rules.AlignY = Side::Start;
    else if (word == "bottom")
      rules.AlignY = Side::End;
    else if (word != "center")
      return false;
  }
  return true;
}

bool SetPack(BoxRules& rules, std::string_view value) {
  if (value == "start")
    rules.Pack = Side::Start;
  else if (value == "center")
    rules.Pack = Side::Center;
  else if (value == "end")
    rules.Pack = Side::End;
  else
    return false;
  return true;
}

// Like padding in CSS: one number for all sides, two for horizontal and vertical. Four start at the left: left, top,
// right, bottom.
bool SetPad(BoxRules& rules, std::string_view value) {
  std::vector<float> numbers;
  for (const std::string& word : Split(value, ' ')) {
    if (!ReadNumber(word, numbers.emplace_back())) return false;
  }
  if (numbers.size() == 1)
    rules.Pad = {numbers[0], numbers[0], numbers[0], numbers[0]};
  else if (numbers.size() == 2)
    rules.Pad = {numbers[0], numbers[1], numbers[0], numbers[1]};
  else if (numbers.size() == 4)
    rules.Pad = {numbers[0], numbers[1], numbers[2], numbers[3]};
  else
    return false;
  return true;
}

bool SetFlow(BoxRules& rules, std::string_view value) {
  constexpr std::pair<std::string_view, Flow> flows[] = {
      {"stack", Flow::Stack}, {"row", Flow::Row}, {"column", Flow::Column}, {"grid", Flow::Grid}};
  for (const auto& [name, flow] : flows) {
    if (name == value) return rules.Children = flow, true;
  }
  return false;
}

template <auto Member>
bool SetNumber(BoxRules& rules, std::string_view value) {
  float number = 0;
  if (!ReadNumber(value, number)) return false;
  rules.*Member = static_cast<std::remove_cvref_t<decltype(rules.*Member)>>(number);
  return true;
}

struct BoxAttribute {
  std::string_view Name;
  bool (*Set)(BoxRules&, std::string_view);
};
constexpr BoxAttribute BoxAttributes[] = {
    {"size", SetSize},
    {"at", SetPlace},
    {"align", SetAlign},
    {"pack", SetPack},
    {"pad", SetPad},
    {"flow", SetFlow},
    {"grow", SetNumber<&BoxRules::Grow>},
    {"gap", SetNumber<&BoxRules::Gap>},
    {"columns", SetNumber<&BoxRules::Columns>},
    {"float", SetNumber<&BoxRules::Floats>},
};
}  // namespace

bool ReadLength(std::string_view text, Length& length) {
  if (text == "-") {
    length = {};
    return true;
  }
  const bool share = text.ends_with('%');
  if (share) text.remove_suffix(1);
  float number = 0;
  if (!ReadNumber(text, number)) return false;
  length = {share ? Length::Share : Length::Units, number};
  return true;
}

LayoutTag ReadLayout(std::string_view text, const std::string& file) {
  pugi::xml_document document;
  const auto result = document.load_buffer(text.data(), text.size());
  if (!result) {
    throw LayoutError(file + ":" + std::to_string(LineAt(text, result.offset)) + ": " + result.description());
  }
  return Convert(document.document_element(), text, file, 0);
}

Layouts::Layouts() = default;

void Layouts::ReadFolder(const std::filesystem::path& content) {
  std::error_code none;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(content / "layouts", none)) {
    if (entry.path().extension() == ".xml") _paths.insert_or_assign(entry.path().stem().string(), entry.path());
  }
  const auto styles = content / "styles.xml";
  if (std::filesystem::exists(styles, none)) AddStyles(ReadFile(styles).value_or(""), "styles.xml");
}

void Layouts::Add(std::string name, std::string_view text) {
  const std::string file = name + ".xml";
  _files[std::move(name)] = std::make_unique<File>(file, ReadLayout(text, file));
}

void Layouts::AddStyles(std::string_view text, const std::string& file) {
  try {
    for (LayoutTag& style : ReadLayout(text, file).Children) {
      auto name = std::ranges::find(style.Attributes, "name", &std::pair<std::string, std::string>::first);
      if (name == style.Attributes.end()) {
        _faults.push_back(file + ":" + std::to_string(style.Line) + ": a style needs a name");
        continue;
      }
      std::string key = name->second;
      style.Attributes.erase(name);
      _styles.insert_or_assign(std::move(key), std::move(style));
    }
  } catch (const LayoutError& error) {
    Log::Error("{0}", error.what());
    _faults.push_back(error.what());
  }
}

const Layouts::File* Layouts::Find(std::string_view kind) {
  if (const auto known = _files.find(kind); known != _files.end()) return known->second.get();
  const auto path = _paths.find(kind);
  if (path == _paths.end()) return nullptr;
  std::unique_ptr<File>& file = _files[std::string(kind)];
  const std::string name = path->second.filename().string();
  try {
    file = std::make_unique<File>(name, ReadLayout(ReadFile(path->second).value_or(""), name));
  } catch (const LayoutError& error) {
    Log::Error("{0}", error.what());
    _faults.push_back(error.what());
  }
  return file.get();
}

const LayoutTag* Layouts::Style(std::string_view name) const {
  const auto found = _styles.find(name);
  return found == _styles.end() ? nullptr : &found->second;
}

void Layouts::Fault(const File& file, int line, std::string what) {
  _faults.push_back(file.Path + ":" + std::to_string(line) + ": " + std::move(what));
  Log::Error("{0}", _faults.back());
}

bool Layouts::SetAttribute(Node& node, std::string_view name, std::string_view value) {
  if (name == "style") {
    const bool known = Style(value) != nullptr;
    Apply(node, value);
    return known;
  }
  if (node.SetAttribute(name, value)) return true;
  if (name == "hidden") {
    node._hides = value == "1";
    node.Show(!node._hides);
    return true;
  }
  if (name == "clip") {
    node._clips = value == "1";
    return true;
  }
  if (name == "mark") return ReadNumber(value, node._mark);
  if (name == "back") {
    node.Back(std::string(value));
    return true;
  }
  if (name == "scale" || name == "turn" || name == "alpha") {
    float number = 0;
    if (!ReadNumber(value, number)) return false;
    if (name == "scale") node.Motion.Scale = node._rest.Scale = {number, number};
    if (name == "turn") node.Motion.Turn = node._rest.Turn = number;
    if (name == "alpha") node.Motion.Alpha = node._rest.Alpha = number;
    return true;
  }
  for (const BoxAttribute& attribute : BoxAttributes) {
    if (attribute.Name != name) continue;
    if (!attribute.Set(node.Rules, value)) return false;
    node.Relayout();
    return true;
  }
  return false;
}

void Layouts::Apply(Node& node, std::string_view style) {
  const LayoutTag* tag = Style(style);
  if (!tag) return;
  static const File styles{"styles.xml", {}};
  SetAll(node, *tag, styles);
}

void Layouts::SetAll(Node& node, const LayoutTag& tag, const File& file) {
  for (const auto& [name, value] : tag.Attributes) {
    if (!SetAttribute(node, name, value)) {
      Fault(file, tag.Line, "<" + tag.Name + "> cannot have " + name + "=\"" + value + "\"");
    }
  }
}

void Layouts::Build(Node& node) {
  if (std::exchange(node._built, true)) return;
  Apply(node, node._kind);
  const File* file = Find(node._kind);
  // A class without a layout file uses the one of the class that declared its last parts: usually its base.
  for (auto part = node._parts.rbegin(); !file && part != node._parts.rend(); ++part) file = Find((*part)->_declaredBy);
  if (file) {
    Apply(node, file->Root.Name);
    SetFlow(node.Rules, LowerFirst(file->Root.Name));
    Fill(node, file->Root, node, *file);
    // The root tag may have a layout too: Window.xml adds the closing mark to every <Window>.
    if (const File* common = Find(file->Root.Name)) Fill(node, common->Root, node, *common);
  }
  for (Node* part : node._parts) {
    if (part->_placed) continue;
    Build(*part);
    if (part->_needed && file) Fault(*file, file->Root.Line, "no tag for the part " + part->Name());
  }
  node.Created();
}

void Layouts::Fill(Node& node, const LayoutTag& tag, Node& owner, const File& file) {
  SetAll(node, tag, file);
  for (const LayoutTag& child : tag.Children) {
    Node* placed = Place(child, node.Inside(), owner, file);
    if (!placed) continue;
    Apply(*placed, tag.Name + " *");
    Apply(*placed, tag.Name + " " + child.Name);
    if (&node == &owner) Apply(*placed, std::string(owner._kind) + " " + child.Name);
    Fill(*placed, child, owner, file);
  }
}

Node* Layouts::Place(const LayoutTag& tag, Node& parent, Node& owner, const File& file) {
  if (IsCapital(tag.Name)) {
    std::unique_ptr<Node> widget = MakeWidget(tag.Name);
    if (!widget) {
      widget = std::make_unique<Node>();
      widget->_name = tag.Name;
      if (!SetFlow(widget->Rules, LowerFirst(tag.Name)) && !Style(tag.Name)) {
        Fault(file, tag.Line, "there is no widget <" + tag.Name + ">");
        return nullptr;
      }
    }
    Node& placed = *widget;
    parent._owned.push_back(std::move(widget));
    parent.Attach(placed);
    Build(placed);
    if (placed._kind.empty()) Apply(placed, tag.Name);
    return &placed;
  }
  const auto part = std::ranges::find(owner._parts, tag.Name, &Node::_name);
  if (part == owner._parts.end()) {
    Fault(file, tag.Line, std::string(owner._kind) + " has no part " + tag.Name);
    return nullptr;
  }
  Node* placed = (*part)->MakeOne();
  if (placed) {
    (*part)->_placed = (*part)->_built = true;  // the part itself is only a template for its copies
  } else if (std::exchange((*part)->_placed, true)) {
    Fault(file, tag.Line, "the part " + tag.Name + " stands twice");
    return nullptr;
  } else {
    placed = *part;
  }
  parent.Attach(*placed);
  Build(*placed);
  return placed;
}

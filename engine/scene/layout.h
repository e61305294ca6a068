// Layout files: which parts of a class lie where. One file a class, content/layouts/ClassName.xml.
#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Node;

struct LayoutTag {
  std::string Name;
  int Line = 0;
  std::vector<std::pair<std::string, std::string>> Attributes;
  std::vector<LayoutTag> Children;
};

// What is wrong, with file and line.
struct LayoutError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Reads one layout. Throws LayoutError.
LayoutTag ReadLayout(std::string_view text, const std::string& file);

// Builds nodes from their layouts. A tag with a capital letter is a widget or a group of the engine, any other a part
// of the class. Styles (content/styles.xml) are attributes with a name; they apply in this order, later ones winning:
// the class's name; the tag around it with "*" or the part's name ("Buttons *", "Window title"); the class whose part
// it is, with its name ("Choice option"); then `style="..."`.
class Layouts {
 public:
  Layouts();
  void ReadFolder(const std::filesystem::path& content);
  void Add(std::string name, std::string_view text);  // a layout that no file has
  void AddStyles(std::string_view text, const std::string& file);

  // Attaches the node's parts as its layout says, and theirs, and calls Created, parts first.
  void Build(Node& node);
  void Apply(Node& node, std::string_view style);
  // Sets one attribute; false when neither the node nor its class knows it.
  bool SetAttribute(Node& node, std::string_view name, std::string_view value);

  std::vector<std::string> Names() const;
  // Every fault found so far, as "file:line: what".
  const std::vector<std::string>& Faults() const { return _faults; }

 private:
  struct File {
    std::string Path;
    LayoutTag Root;
  };
  const File* Find(std::string_view kind);
  void Fill(Node& node, const LayoutTag& tag, Node& owner, const File& file);
  void SetAll(Node& node, const LayoutTag& tag, const File& file);
  Node* Place(const LayoutTag& tag, Node& parent, Node& owner, const File& file);
  void Fault(const File& file, int line, std::string what);
  const LayoutTag* Style(std::string_view name) const;

  std::map<std::string, std::filesystem::path, std::less<>> _paths;
  std::map<std::string, std::unique_ptr<File>, std::less<>> _files;
  std::map<std::string, LayoutTag, std::less<>> _styles;
  std::vector<std::string> _faults;
};

// Makes the engine's widget for a tag with a capital letter; null when there is none (then it is a plain group).
std::unique_ptr<Node> MakeWidget(std::string_view tag);

// Reads layout files, which place the parts of a class. Each class has one: content/layouts/ClassName.xml.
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

// What is wrong in a layout, with file and line.
struct LayoutError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Parses one layout. Throws LayoutError.
LayoutTag ReadLayout(std::string_view text, const std::string& file);

// Builds nodes from their layouts. A tag with a capital letter is a widget or group of the engine, any other tag is a
// part of the class.
//
// A style (content/styles.xml) is a named set of attributes. Later ones win in this order: the class's name; the
// surrounding tag with "*" or with the part's name ("Buttons *", "Window title"); the class that declares the part,
// with its name ("Choice option"); then `style="..."`.
class Layouts {
 public:
  Layouts();
  void ReadFolder(const std::filesystem::path& content);
  void Add(std::string name, std::string_view text);  // a layout without a file
  void AddStyles(std::string_view text, const std::string& file);

  // Builds the node's parts as its layout says, then calls Created, for the parts first.
  void Build(Node& node);
  void Apply(Node& node, std::string_view style);
  // False when neither Node nor the node's class knows the attribute.
  bool SetAttribute(Node& node, std::string_view name, std::string_view value);

  // All faults found so far, as "file:line: what".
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

// Makes the widget for a tag with a capital letter. Null when the tag is only a group.
std::unique_ptr<Node> MakeWidget(std::string_view tag);

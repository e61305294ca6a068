// PARTS(Text, title, description) declares members that the class's layout places. The declared kind makes the node.
#pragma once
#include <memory>
#include <vector>

#include "engine/base/each.h"
#include "engine/scene/node.h"

// A part that no layout places takes every call and does nothing; the log names it once.
#define PARTS(kind, ...) EACH(PARTS_NEEDED, kind, __VA_ARGS__)
// These may be left out silently.
#define OPTIONAL_PARTS(kind, ...) EACH(PARTS_OPTIONAL, kind, __VA_ARGS__)

#define PARTS_NEEDED(kind, name) kind name = Node::Make<decltype(name)>(this, #name, true);
#define PARTS_OPTIONAL(kind, name) kind name = Node::Make<decltype(name)>(this, #name, false);

// All tags of one name, in the order of the layout: PARTS(Many<CardView>, cards).
template <class T>
class Many : public Node {
 public:
  std::size_t size() const { return _all.size(); }
  T& operator[](std::size_t index) { return *_all[index]; }
  // One more beside the last one, in a style.
  T& Grow(std::string_view style) {
    Node& beside = *_all.back()->Parent();
    return static_cast<T&>(MakeOne()->JoinParts(beside, style));
  }
  auto begin() { return Iterator{_all.data()}; }
  auto end() { return Iterator{_all.data() + _all.size()}; }

 private:
  struct Iterator {
    std::unique_ptr<T>* At;
    T& operator*() const { return **At; }
    Iterator& operator++() {
      ++At;
      return *this;
    }
    bool operator==(const Iterator&) const = default;
  };
  Node* MakeOne() override {
    return _all.emplace_back(new T(Node::Make<T>(static_cast<Node*>(nullptr), Name(), true))).get();
  }
  std::vector<std::unique_ptr<T>> _all;
};

// PARTS(Text, title, description) declares members that are nodes. The class's layout places them.
#pragma once
#include <memory>
#include <vector>

#include "engine/base/each.h"
#include "engine/scene/node.h"

// If the layout lacks a part, the log says so once. The part then ignores all calls.
#define PARTS(kind, ...) EACH(PARTS_NEEDED, kind, __VA_ARGS__)
// The same for parts that a layout may leave out.
#define OPTIONAL_PARTS(kind, ...) EACH(PARTS_OPTIONAL, kind, __VA_ARGS__)

#define PARTS_NEEDED(kind, name) kind name = Node::Make<decltype(name)>(this, #name, true);
#define PARTS_OPTIONAL(kind, name) kind name = Node::Make<decltype(name)>(this, #name, false);

// A part that appears several times, in the order of the layout: PARTS(Many<CardView>, cards).
template <class T>
class Many : public Node {
 public:
  std::size_t size() const { return _all.size(); }
  T& operator[](std::size_t index) { return *_all[index]; }
  // Adds one after the last, with a style.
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

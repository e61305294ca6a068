// PARTS(Text, title, description) declares members that the class's layout places. The declared kind makes the node.
#pragma once
#include <memory>
#include <vector>

#include "engine/scene/node.h"

#define PARTS_NONE ()
#define PARTS_ALL(...) PARTS_3(PARTS_3(PARTS_3(PARTS_3(__VA_ARGS__))))
#define PARTS_3(...) PARTS_2(PARTS_2(PARTS_2(PARTS_2(__VA_ARGS__))))
#define PARTS_2(...) PARTS_1(PARTS_1(PARTS_1(PARTS_1(__VA_ARGS__))))
#define PARTS_1(...) __VA_ARGS__
#define PARTS_EACH(kind, needed, name, ...)                    \
  kind name = Node::Make<decltype(name)>(this, #name, needed); \
  __VA_OPT__(PARTS_NEXT PARTS_NONE(kind, needed, __VA_ARGS__))
#define PARTS_NEXT() PARTS_EACH

// A part that no layout places takes every call and does nothing; the log names it once.
#define PARTS(kind, ...) PARTS_ALL(PARTS_EACH(kind, true, __VA_ARGS__))
// These may be left out silently.
#define OPTIONAL_PARTS(kind, ...) PARTS_ALL(PARTS_EACH(kind, false, __VA_ARGS__))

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

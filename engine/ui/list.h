// A list that creates only as many cells as fit in its view, and reuses them while it scrolls.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"

enum class Reader { Top, Keep, Bottom };  // which place is in view after the items have changed

template <class Item>
struct ListOptions {
  Reader From = Reader::Top;
  std::function<std::string(const Item&)> Layout = {};  // the cell's layout, when the class has several
  std::function<std::int64_t(const Item&)> Key = {};    // keeps a row in view when others come before it
  std::function<float(const Item&)> Length = {};        // of a cell, when cells of one layout differ
};

class List : public ScrollView {
  template <class Function>
  struct CellOf;
  template <class Function, class Cell, class Item>
  struct CellOf<void (Function::*)(Cell&, Item) const> {
    using type = Cell;
  };

 public:
  using Node::Show;
  // Shows one cell for each item. `fill` is called each time a cell gets another item, long after this call has
  // returned: capture values and `this`, never references. Its first parameter determines the cell's class.
  template <class Item, class Fill>
  void Show(std::vector<Item> items, Fill fill, ListOptions<Item> options = {}) {
    using Cell = typename CellOf<decltype(&Fill::operator())>::type;
    std::vector<Row> rows;
    rows.reserve(items.size());
    for (const Item& item : items) {
      rows.push_back({options.Layout ? options.Layout(item) : std::string(KindName<Cell>()),
                      options.Key ? options.Key(item) : std::int64_t(rows.size()),
                      options.Length ? options.Length(item) : 0});
    }
    _make = [this](const std::string& layout) -> Node& { return Content().template AddWith<Cell>(layout); };
    _fill = [items = std::move(items), fill = std::move(fill)](Node& cell, std::size_t row) {
      fill(static_cast<Cell&>(cell), items[row]);
    };
    Replace(std::move(rows), options.From);
  }
  void Refill();                  // fills the visible cells again
  Node* CellAt(std::size_t row);  // null while the row is not in view
  std::size_t Count() const { return _rows.size(); }
  void ShowRow(std::size_t row, float seconds = 0);
  int Page() const;  // the row at the start of the view

  Signal<> PulledPastStart, PulledPastEnd;  // raised once when the player pulls the list beyond its end

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void ArrangeChildren() override;
  void LateFrame() override;
  void DragBegan(const Touch& touch) override;
  void DragEnded(const Touch& touch) override;
  bool Snaps() const override { return _snaps; }
  float SnapTo(float offset) override;

 private:
  struct Row {
    std::string Layout;
    std::int64_t Key;
    float Own;  // its own length; 0: that of its layout
    float Start = 0, Length = 0;
  };
  void Replace(std::vector<Row> rows, Reader from);
  void Measure();
  void Update();
  void Idle(std::size_t row);
  Node& Take(const std::string& layout);
  Rect BoxOf(std::size_t row) const;

  std::function<Node&(const std::string&)> _make;
  std::function<void(Node&, std::size_t)> _fill;
  std::vector<Row> _rows;
  std::map<std::size_t, Node*> _shown;
  std::map<std::string, std::vector<Node*>> _idle;  // by layout
  std::map<std::string, float> _lengths;            // length of a cell, by layout
  float _breadth = 0;
  float _most = 0;  // above 0: the list is as high as its rows, up to this
  int _columns = 1;
  Reader _from = Reader::Top;
  bool _snaps = false;
  std::optional<int> _grabbed;  // the page at which a drag began
};

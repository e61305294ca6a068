// A list that loads page by page from the server while the player scrolls. It also shows that it is loading or empty.
//
//   Pages<PresentPtr> _pages{*this, list, message, "表示するプレゼントはありません"};
//   _pages.Load([this](int held) { return Presents().RequestList(_filter, held); }, &PresentListResponse::Presents,
//               [this](Reader from) { ShowPresents(from); });
#pragma once
#include <algorithm>

#include "engine/ui/list.h"
#include "game/gui/loading.h"
#include "game/net/call.h"

template <class Item>
class Pages {
 public:
  using Items = std::vector<Item>;
  Items All;  // loaded so far

  Pages(Node& owner, List& list, Text& message, std::string empty)
      : _owner(owner), _message(message), _empty(std::move(empty)) {
    list.Moved.Listen(&owner, [this, &list](float offset) {
      // Only the player's scrolling loads more, not a change of the content.
      const bool isAtEnd = offset > 0 && offset >= list.Reach() && list.IsMoving();
      if (isAtEnd && !_isComplete && !_loading.Running()) _loading = Next(_owner, this);
    });
  }

  // Loads from the start. `ask` gets the number of loaded entries and requests the next ones. `show` displays all.
  template <class Ask, class Response>
  void Load(Ask ask, Items Response::* items, std::function<void(Reader)> show) {
    _ask = [this, ask = std::move(ask), items] { return Take(_owner, ask(int(All.size())), items); };
    _show = std::move(show);
    Reload();
  }
  void Reload() {
    All.clear();
    _isComplete = false;
    _show(Reader::Top);
    _loading = Next(_owner, this);
  }

 private:
  template <class Response>
  static Task<std::optional<Items>> Take(Node& /*owner*/, Task<Answer<Response>> task, Items Response::* items) {
    const Answer<Response> answer = co_await Busy(std::move(task));
    co_return answer ? std::optional<Items>((*answer).*items) : std::nullopt;
  }
  static Task<> Next(Node& /*owner*/, Pages* self) {
    self->_message.Set(self->All.empty() ? "取得中..." : "");
    const std::optional<Items> page = co_await self->_ask();
    self->_message.Set("");
    if (!page) co_return;
    const std::size_t before = self->All.size();
    // New entries on the server shift the pages, so some arrive twice.
    for (const Item& item : *page) {
      if (std::ranges::none_of(self->All, [&](const Item& one) { return IsSame(one, item); }))
        self->All.push_back(item);
    }
    self->_isComplete = self->All.size() == before;
    if (self->All.empty()) self->_message.Set(self->_empty);
    self->_show(before == 0 ? Reader::Top : Reader::Keep);
  }
  static bool IsSame(const Item& a, const Item& b) {
    if constexpr (requires { a->Id; })
      return a->Id == b->Id;
    else if constexpr (requires { a.Id; })
      return a.Id == b.Id;
    else
      return false;
  }

  Node& _owner;
  Text& _message;
  std::string _empty;
  std::function<Task<std::optional<Items>>()> _ask;
  std::function<void(Reader)> _show;
  bool _isComplete = false;
  TaskSlot _loading;
};

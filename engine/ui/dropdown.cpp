#include "engine/ui/dropdown.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/keyboard.h"
#include "engine/ui/list.h"
#include "engine/ui/switched.h"

// One option of an open dropdown.
class DropdownOption : public Button {};

// The list of an open dropdown, above everything. A tap beside it or a key closes only the list, not the window below.
class DropdownList : public Node, public KeyboardTarget {
  PARTS(Node, panel)
  PARTS(List, options)

 public:
  void Open(const std::vector<std::string>& texts, int index, Rect below, std::function<void(int)> choose) {
    constexpr float Longest = 360, Pad = 8;
    _since = App::Get<InputGuards>().Next();
    _screen = App::Current().Root().Box();
    const float over = below.Y - Pad, under = _screen.H - below.Bottom() - Pad;
    const float row = std::max(below.H, 48.0f), wish = std::min(row * float(texts.size()) + 2 * Pad, Longest);
    const bool isUnder = wish <= under || under >= over;
    const float height = std::min(wish, isUnder ? under : over);
    panel.Rules.AlignX = panel.Rules.AlignY = Side::Start;
    panel.Rules.Width = {Length::Units, below.W};
    panel.Rules.Height = {Length::Units, height};
    panel.Rules.AtX = {Length::Units, below.X};
    panel.Rules.AtY = {Length::Units, isUnder ? below.Bottom() : below.Y - height};
    Relayout();
    App::Get<Keyboard>().Focus(this, this);
    std::vector<int> numbers(texts.size());
    for (std::size_t i = 0; i < numbers.size(); ++i) numbers[i] = int(i);
    const auto fill = [this, texts, index, choose](DropdownOption& option, int number) {
      option.SetText(texts[std::size_t(number)]);
      option.Style(number == index ? "option chosen" : "option");
      option.OnClick([this, choose, number] {
        App::Get<Switched>().Raise(false);
        choose(number);
        Destroy();
      });
    };
    options.Show(numbers, fill, {.Length = [row](int) { return row; }});
    Put(*this, _screen);
    options.ShowRow(std::size_t(index));
  }

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch&, bool tapped) override {
    if (tapped) Destroy();
  }
  // Closes when another window opens over the dropdown, and when the screen's size changes, which moves the dropdown.
  void Frame(float) override {
    if (App::Get<InputGuards>().IsBehindWindow(_since) || App::Current().Root().Box() != _screen) Destroy();
  }
  void Hidden() override {
    if (App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().Focus(nullptr);
  }
  void Type(const TypedText&) override {}
  bool Press(const KeyEvent& key) override {
    if (key.What == KeyEvent::Back || key.What == KeyEvent::Enter) Destroy();
    return true;
  }
  std::string FinishComposing() override { return {}; }
  Rect OnScreen() const override { return {}; }

 private:
  Rect _screen;
  int _since = 0;  // InputGuards number, to compare with windows that open later
};

void Dropdown::Created() {
  Index.Listen(this, [this](int index) {
    if (std::size_t(index) < _texts.size()) SetText(_texts[std::size_t(index)]);
    const bool isChosen = index > 0;  // the first option stands for "all"
    Style(isChosen ? "dropdown chosen" : "dropdown");
    arrow.Load(isChosen ? "ui/dropdown/chosen" : "ui/dropdown");
  });
}

void Dropdown::SetTexts(std::vector<std::string> texts) {
  _texts = std::move(texts);
  const int index = std::clamp(Index.Get(), 0, std::max(0, int(_texts.size()) - 1));
  Index = index;
  if (!_texts.empty()) SetText(_texts[std::size_t(index)]);
}

bool Dropdown::SetAttribute(std::string_view name, std::string_view value) {
  if (name != "texts") return Button::SetAttribute(name, value);
  SetTexts(Split(value, ','));
  return true;
}

void Dropdown::Close() {
  if (_open) _open->Destroy();
}

void Dropdown::Hidden() {
  Button::Hidden();
  Close();
}

void Dropdown::Click() {
  App::Get<Switched>().Raise(false);
  Button::Click();
  Close();  // two fingers could open two lists
  DropdownList& list = App::Current().Root().Add<DropdownList>();
  _open = list;
  list.Open(_texts, Index, BoxOnScreen(), [self = Ref<Dropdown>(this)](int index) {
    if (self) self->Index = index;
  });
}

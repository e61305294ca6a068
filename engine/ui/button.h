// A button: a face, a label or an icon, and one action.
#pragma once
#include <memory>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

class Button : public Node {
  OPTIONAL_PARTS(Image, face, icon)
  OPTIONAL_PARTS(Text, label)

 public:
  // Sets the action; a later call replaces it. While a task that it returns runs, further taps are ignored.
  template <class Function>
  void OnClick(Function function) {
    _running.reset();
    if constexpr (std::is_void_v<std::invoke_result_t<Function&>>) {
      _click = std::move(function);
    } else {
      _click = [this, function = std::move(function)]() mutable { Watch(function()); };
    }
  }
  void Push() {  // a key was pressed that stands for this button
    if (IsVisible()) Tap();
  }
  bool HasClick() const { return bool(_click); }
  void Tap();        // the same as a tap by a finger
  Signal<> Clicked;  // for observers; the action is set by OnClick

  void Enable(bool on = true);
  bool IsEnabled() const { return _enabled; }
  void SetText(std::string text) { label.Set(std::move(text)); }
  void SetIcon(std::string address);
  Text& Label() { return label; }
  Image& Face() { return face; }
  std::string Reads() const override { return label.Get(); }

 protected:
  bool TakesTouch() const override { return true; }
  void Pressed(const Touch& touch) override;
  void Released(const Touch& touch, bool tapped) override;
  void DragBegan(const Touch& touch) override;
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Hidden() override { Motion.Scale = {1, 1}; }
  // Called for each tap that is not ignored.
  virtual void Click();

 private:
  // The task belongs to its own object, so it continues when the button is destroyed or reused for another row.
  template <class T>
  void Watch(Task<T> task) {
    Owner* owner = task.BelongsTo();
    if (task.await_ready()) return;
    auto token = std::make_shared<char>();
    _running = token;
    (owner ? *owner : static_cast<Owner&>(*this)).Run(Hold(std::move(task), std::move(token)));
  }
  template <class T>
  static Task<> Hold(Task<T> task, std::shared_ptr<char> /*token*/) {
    co_await task;
  }
  std::function<void()> _click;
  std::weak_ptr<char> _running;
  TaskSlot _press;
  bool _enabled = true;
};

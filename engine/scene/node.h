// One tree of typed nodes. A node has a box that its parent's layout gives it, and hooks for what happens to it.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/base/signal.h"
#include "engine/draw/geometry.h"
#include "engine/draw/steady_picture.h"
#include "engine/scene/box.h"
#include "engine/scene/ease.h"
#include "engine/scene/kind.h"
#include "engine/scene/ref.h"

class Painter;
class Picture;
struct LayoutTag;

// A finger or the mouse, while it touches. Places are canvas units of the whole frame.
struct Touch {
  Point At, Start, Delta;
  float Held = 0;         // seconds since it came down
  bool Dragging = false;  // it has moved away from where it came down
};

class Node : public Owner {
 public:
  Node();
  ~Node() override;

  // ---- the tree
  const std::string& Name() const { return _name; }  // as a part or in the layout; else its class
  std::string_view ClassName() const { return _kind; }
  Node* Parent() const { return _parent; }
  const std::vector<Node*>& Children() const { return _children; }
  // Makes a node of this class, with its layout, as the last child.
  template <class T>
  T& Add(std::string name = {}) {
    return AddWith<T>(KindName<T>(), std::move(name));
  }
  // The same with the layout of another name; a class may have several.
  template <class T>
  T& AddWith(std::string_view layout, std::string name = {}) {
    return static_cast<T&>(Adopt(std::unique_ptr<Node>(new T(Born<T>({nullptr, std::move(name), layout, {}, true})))));
  }
  // Counts at once: references read null and nothing of the subtree starts again. The memory goes at the end of the
  // frame.
  void Destroy();
  bool IsDestroyed() const { return Alive().Over(); }
  void ToFront();
  void ToBack();

  // ---- showing
  void Show(bool on = true);
  void Hide() { Show(false); }
  bool IsShown() const { return _shown; }  // by itself
  bool IsVisible() const;                  // with all that it lies in
  // What moves a node without asking its layout.
  struct Moved {
    Point Offset, Scale{1, 1};
    float Turn = 0, Alpha = 1;
    Point Pivot{0.5f, 0.5f};  // in shares of the box
  } Motion;
  // Changes something from 0 to 1 (or between the given values) over time. Ends with the node.
  Task<> Tween(float seconds, Ease ease, std::function<void(float)> change, Clock clock = Clock::Game);
  Task<> FadeTo(float alpha, float seconds, Clock clock = Clock::Game);
  Task<> ScaleTo(float scale, float seconds, Ease ease, Clock clock = Clock::Game);
  // Slows, speeds or stops the game clock of the whole subtree.
  void Pace(float pace) { _pace = pace; }
  float PaceHere() const override;

  // ---- the box
  const Rect& Box() const { return _box; }  // in the parent's units
  Rect BoxOnScreen() const;
  Matrix ToScreen() const;
  BoxRules Rules;  // how the layout places it; call Relayout after changing it
  void Relayout();
  // One attribute of a layout or a style, set from code: node.Set("style", "primary").
  void Set(std::string_view attribute, std::string_view value);
  void Style(std::string_view name) { Set("style", name); }
  // The picture behind the node's content, stretched to its box.
  void Back(std::string address);
  int Mark() const { return _mark; }

  // What a player reads here; what a test finds.
  virtual std::string Reads() const { return {}; }

 protected:
  // ---- hooks
  virtual void Created() {}  // once, when all parts are there, shown or not
  virtual void FirstShown() { Shown(); }
  virtual void Shown() {}  // every later time it becomes visible
  virtual void Hidden() {}
  virtual void Frame(float) {}  // each frame while visible; seconds of its game clock
  virtual void LateFrame() {}
  virtual void Draw(Painter&) {}      // below the children
  virtual void DrawOver(Painter&) {}  // above them
  virtual void Destroyed() {}         // before its memory goes, children first

  // ---- touches: they go to the nearest node that takes them
  virtual bool TakesTouch() const { return false; }
  virtual bool TakesDrag(Point) const { return false; }  // a drag in this direction
  // A finger has come down on it, or on something in it. True: that has halted it, and is no tap.
  virtual bool Halts() { return false; }
  virtual void Pressed(const Touch&) {}
  virtual void Released(const Touch&, bool) {}  // true: a tap
  virtual void DragBegan(const Touch&) {}       // also told to the pressed node, whoever takes the drag
  virtual void Dragged(const Touch&) {}
  virtual void DragEnded(const Touch&) {}
  virtual bool Wheel(float) { return false; }    // true: taken
  virtual bool Clips() const { return _clips; }  // nothing shows or is touched outside its box

  // ---- for widgets
  virtual bool SetAttribute(std::string_view, std::string_view) { return false; }
  // The size of what the node draws itself, when it may be `room` wide.
  virtual Point ContentSize(Point /*room*/) { return {}; }
  // Gives the children their boxes; containers of their own kind replace it.
  virtual void ArrangeChildren();
  static Point SizeOf(Node& child, Point room);  // what a child asks for when it may be as large as `room`
  static void Put(Node& child, Rect box) { child.Arrange(box); }
  virtual Node& Inside() { return *this; }     // where a layout puts what lies in this node
  virtual Node* MakeOne() { return nullptr; }  // of a part that may stand several times
  virtual void Recycled() {}                   // it will stand for something else: forget what was shown

  // How a node is born: classes of nodes have no constructors that could take its name and owner. So these are laid
  // down just before it is made, and Node(), which runs first, takes them up.
  template <class T, class Declarer>
  static T Make(Declarer* owner, std::string name, bool needed) {
    return Born<T>({owner, std::move(name), KindName<T>(), KindName<Declarer>(), needed});
  }
  Node& Adopt(std::unique_ptr<Node> child);  // attaches it and reads its layout
  void Hold(Node& member);                   // attaches a member that is no part
  void Reset();                              // a recycled node: ends what it runs, and undoes its motion

 private:
  struct Birth {
    Node* Owner = nullptr;
    std::string Name;
    std::string_view Kind, DeclaredBy;
    bool Needed = true;
  };
  template <class T>
  static T Born(Birth birth) {  // lays them down and makes the node
    Announce(std::move(birth));
    return T();
  }
  friend class App;
  friend class Layouts;
  friend class Arranger;
  friend class List;
  friend class TouchRouter;
  template <class T>
  friend class Many;
  static std::optional<Birth>& Announced();  // what lies ready for the next Node()
  static void Announce(Birth birth);
  void Attach(Node& child);
  Node& JoinParts(Node& parent, std::string_view style);  // a part that no layout places
  void Detach();
  void UpdateVisible();
  void EndSubtree();
  void CallFrame(float seconds, bool late);
  void CallDestroyed();
  void Render(Painter& painter);
  void Arrange(Rect box);
  Matrix ToParent() const;

  std::string _name;
  std::string_view _kind, _declaredBy;
  Node* _parent = nullptr;
  std::vector<Node*> _children;               // in drawing order
  std::vector<std::unique_ptr<Node>> _owned;  // those that no class declares as a part
  std::vector<Node*> _parts;                  // those that this class declares, placed or not
  Rect _box;
  std::string _back;
  SteadyPicture _backPicture;
  Point _backSize;  // for which it was loaded
  float _pace = 1;
  int _mark = 0;
  bool _shown = true, _visible = false, _wasVisible = false;
  bool _needed = true, _placed = false, _built = false;
  bool _hides = false, _clips = false;  // in its layout
  Moved _rest;                          // as its layout turns, scales and fades it
  bool _dirty = true;                   // its children must be arranged
};

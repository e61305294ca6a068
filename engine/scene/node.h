// The node tree: everything on the screen is a node. A node has a box, which its parent's layout sets, and hooks for
// its events.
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

// A finger or the mouse while it is down. Positions are canvas units of the whole frame.
struct Touch {
  Point At, Start, Delta;
  float Held = 0;         // seconds since it went down
  bool Dragging = false;  // it has left the place where it went down
};

class Node : public Owner {
 public:
  Node();
  ~Node() override;

  // ---- the tree
  const std::string& Name() const { return _name; }  // the part's name, or the class's
  std::string_view ClassName() const { return _kind; }
  Node* Parent() const { return _parent; }
  const std::vector<Node*>& Children() const { return _children; }
  // Adds a node of this class, with its layout, as the last child.
  template <class T>
  T& Add(std::string name = {}) {
    return AddWith<T>(KindName<T>(), std::move(name));
  }
  // The same with another layout: a class may have several.
  template <class T>
  T& AddWith(std::string_view layout, std::string name = {}) {
    return static_cast<T&>(
        Adopt(std::unique_ptr<Node>(new T(Construct<T>({nullptr, std::move(name), layout, {}, true})))));
  }
  // Takes effect at once: references become null, and no hook, timer or task of the subtree runs again. The memory is
  // freed at the end of the frame.
  void Destroy();
  bool IsDestroyed() const { return Alive().Over(); }
  void ToFront();
  void ToBack();

  // ---- showing
  void Show(bool on = true);
  void Hide() { Show(false); }
  bool IsShown() const { return _shown; }  // ignores its parents
  bool IsVisible() const;                  // it and all its parents are shown
  // Moves the node on the screen without a new layout.
  struct Moved {
    Point Offset, Scale{1, 1};
    float Turn = 0, Alpha = 1;
    Point Pivot{0.5f, 0.5f};  // relative to the box: 0 to 1
  } Motion;
  // Calls `change` each frame with a value from 0 to 1 along the curve. Ends with the node.
  Task<> Tween(float seconds, Ease ease, std::function<void(float)> change, Clock clock = Clock::Game);
  Task<> FadeTo(float alpha, float seconds, Clock clock = Clock::Game);
  Task<> ScaleTo(float scale, float seconds, Ease ease, Clock clock = Clock::Game);
  // The speed of the game clock in this subtree: 0 stops it, 1 is normal.
  void SetTimeScale(float scale) { _timeScale = scale; }
  float TimeScale() const override;

  // ---- the box
  const Rect& Box() const { return _box; }  // relative to the parent
  Rect BoxOnScreen() const;
  Matrix ToScreen() const;
  BoxRules Rules;  // call Relayout after a change
  void Relayout();
  // Sets an attribute as a layout or style does: node.Set("style", "primary").
  void Set(std::string_view attribute, std::string_view value);
  void Style(std::string_view name) { Set("style", name); }
  // Sets the background picture, stretched to the box.
  void Back(std::string address);
  int Mark() const { return _mark; }

  // The text that a player sees on it. Tests and scripts find nodes by it.
  virtual std::string Reads() const { return {}; }

 protected:
  // ---- hooks
  virtual void Created() {}  // once, when all parts exist; the node may still be hidden
  virtual void FirstShown() { Shown(); }
  virtual void Shown() {}  // each time it becomes visible again
  virtual void Hidden() {}
  virtual void Frame(float) {}  // each frame while visible, with the seconds of its game clock
  virtual void LateFrame() {}
  virtual void Draw(Painter&) {}      // below the children
  virtual void DrawOver(Painter&) {}  // above them
  virtual void Destroyed() {}         // before the memory is freed, children first

  // ---- touches: they go to the node under the finger, or to the nearest parent that accepts them
  virtual bool TakesTouch() const { return false; }
  virtual bool TakesDrag(Point) const { return false; }  // whether it accepts a drag in this direction
  // A finger went down on the node or inside it. True when the touch only stopped a movement, such as that of a
  // scrolling list, and does not count as a tap.
  virtual bool StopsMotion() { return false; }
  virtual void Pressed(const Touch&) {}
  virtual void Released(const Touch&, bool) {}  // true: it was a tap
  virtual void DragBegan(const Touch&) {}       // the pressed node gets this too when a parent takes the drag
  virtual void Dragged(const Touch&) {}
  virtual void DragEnded(const Touch&) {}
  virtual bool Wheel(float) { return false; }    // true: it used the wheel, so its parents do not get it
  virtual bool Clips() const { return _clips; }  // whether its content is cut off at its box

  // ---- for widgets
  virtual bool SetAttribute(std::string_view, std::string_view) { return false; }
  // The size of what the node itself draws, such as a text, when `room` is available.
  virtual Point ContentSize(Point /*room*/) { return {}; }
  // Sets the boxes of the children. Containers with a layout of their own override it.
  virtual void ArrangeChildren();
  static Point SizeOf(Node& child, Point room);  // the size that a child needs in this space
  static void Put(Node& child, Rect box) { child.Arrange(box); }
  virtual Node& Inside() { return *this; }     // where the layout puts this node's content
  virtual Node* MakeOne() { return nullptr; }  // makes a copy of a part that may appear several times
  virtual void Recycled() {}  // a list reuses the node for another item: reset what the item has changed

  // Passes constructor arguments to Node(). Node classes declare no constructors, so the arguments are stored just
  // before the object is created, and Node() reads them.
  template <class T, class Declarer>
  static T Make(Declarer* owner, std::string name, bool needed) {
    return Construct<T>({owner, std::move(name), KindName<T>(), KindName<Declarer>(), needed});
  }
  Node& Adopt(std::unique_ptr<Node> child);  // attaches it and reads its layout
  void Hold(Node& member);                   // attaches a member that was not declared with PARTS
  void Reset();                              // before a list reuses the node: ends its tasks and resets its motion

 private:
  struct NodeArguments {
    Node* Owner = nullptr;
    std::string Name;
    std::string_view Kind, DeclaredBy;
    bool Needed = true;
  };
  template <class T>
  static T Construct(NodeArguments arguments) {  // stores the arguments, then creates the node
    Announce(std::move(arguments));
    return T();
  }
  friend class App;
  friend class Layouts;
  friend class Arranger;
  friend class List;
  friend class TouchRouter;
  template <class T>
  friend class Many;
  static std::optional<NodeArguments>& Announced();  // the arguments for the next Node()
  static void Announce(NodeArguments arguments);
  void Attach(Node& child);
  Node& JoinParts(Node& parent, std::string_view style);  // attaches a part that the layout does not place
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
  std::vector<std::unique_ptr<Node>> _owned;  // added while running
  std::vector<Node*> _parts;                  // declared with PARTS, whether the layout places them or not
  Rect _box;
  std::string _back;
  SteadyPicture _backPicture;
  Point _backSize;  // size for which _backPicture was loaded
  float _timeScale = 1;
  int _mark = 0;
  bool _shown = true, _visible = false, _wasVisible = false;
  bool _needed = true, _placed = false, _built = false;
  bool _hides = false, _clips = false;  // set by its layout
  Moved _rest;                          // its initial motion, set by the layout
  bool _dirty = true;                   // its children need new boxes
};

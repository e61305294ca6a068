// A view of content that is longer than itself. It scrolls by drags, flicks, the mouse wheel and its scroll bar.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/parts.h"
#include "engine/ui/drag_speed.h"

// A setting for all views: whether they stop at their ends instead of springing back.
struct ScrollEnds {
  bool AreHard = false;
};

class ScrollView : public Node {
 public:
  ScrollView();
  enum class Edge { Free, Elastic, Clamped };
  void Enable(bool on = true) { _enabled = on; }
  float Offset() const { return _offset; }                           // how far it has moved from its start
  float Goal() const { return _glide.Running() ? _goal : _offset; }  // where the current animation ends
  float Reach() const;                                               // the largest offset
  float Share() const;                                               // 0 at the start, 1 at the end
  void MoveTo(float offset, float seconds = 0);
  bool IsMoving() const { return _dragged || _speed != 0 || _glide.Running(); }

  Signal<float> Moved;

 protected:
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point way) const override;
  bool StopsMotion() override;
  void DragBegan(const Touch& touch) override;
  void Dragged(const Touch& touch) override;
  void DragEnded(const Touch& touch) override;
  bool Wheel(float turn) override;
  bool Clips() const override { return true; }
  void Frame(float seconds) override;
  void Hidden() override { _speed = 0; }
  void DrawOver(Painter& painter) override;
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void ArrangeChildren() override;
  Node& Inside() override { return _content; }

  Node& Content() { return _content; }
  const Node& Content() const { return _content; }
  bool Sideways() const { return _sideways; }
  float Along(Point p) const { return _sideways ? p.X : p.Y; }
  void SetLength(float length);  // of the content
  void Place(float offset);
  virtual bool Snaps() const { return false; }
  virtual float SnapTo(float offset) { return offset; }  // where the content comes to rest

 private:
  Edge Ends() const;
  float BarLength() const;
  float BarStart() const;
  bool IsOnBar(Point place) const;
  Task<> Glide(float from, float to, float seconds);
  Node _content;
  Edge _edge = Edge::Elastic;
  TaskSlot _glide;
  DragSpeed _hand;
  PicturePtr _bar;
  float _offset = 0, _speed = 0, _length = 0;
  float _goal = 0;  // where the last animation ends
  bool _sideways = false, _dragged = false, _holdsBar = false, _enabled = true, _showsBar = true;
};

// Finds places for boxes on an atlas page (shelf packing): each row, a "shelf", holds boxes of about the same height.
#pragma once
#include <optional>
#include <vector>

class Shelves {
 public:
  struct Place {
    int X, Y;
  };
  Shelves(int width, int height) : _width(width), _shelves{{0, height, {{0, width}}}} {}
  // Nothing when the page is full.
  std::optional<Place> Take(int width, int height);
  void Give(Place place, int width);

 private:
  struct Gap {
    int X, Width;
  };
  struct Shelf {
    int Y, Height;
    std::vector<Gap> Gaps;  // from left to right
  };
  bool IsEmpty(const Shelf& shelf) const { return !shelf.Gaps.empty() && shelf.Gaps[0].Width == _width; }
  int _width;
  std::vector<Shelf> _shelves;  // from top to bottom, without space between them
};

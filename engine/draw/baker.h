// Draws pictures on worker threads and keeps them in video memory. Only for engine/draw/*.cpp.
#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <thread>

#include "engine/draw/atlas.h"
#include "engine/draw/canvas.h"
#include "engine/draw/picture.h"

// A picture of ours, and how to draw it.
struct Baked : Picture {
  bool Ready() const override { return Place != nullptr; }
  std::function<void(Canvas&)> Paint;
  std::unique_ptr<Spot> Place;
  int Width = 0, Height = 0;  // pixels with its bleed
  float Scale = 0;            // pixels to a unit when it was drawn
  bool Flipped = false;       // drawn by the painter itself
};

class Baker : public Pictures {
 public:
  // Without an atlas pictures are only measured.
  Baker(const PictureSource& source, Atlas* atlas);
  ~Baker() override;
  PicturePtr Load(std::string_view address, std::optional<Point> size = {}) override;
  PicturePtr Write(std::string_view text, const TextStyle& style, float width = 0) override;
  PicturePtr Moving(int width, int height) override;
  void Update(Picture& moving, const void* pixels, int pitch) override;
  void Finish() override;
  bool Busy() const override;
  // Brings what the workers finished into video memory; draws everything anew when the scale has changed.
  void Upload(float scale);

 private:
  using Job = std::pair<std::shared_ptr<Baked>, std::unique_ptr<Canvas>>;
  PicturePtr Keep(std::string key, std::shared_ptr<Baked> picture);
  void Start(std::shared_ptr<Baked> picture);
  void Work();

  const PictureSource& _source;
  Atlas* _atlas;
  std::map<std::string, std::weak_ptr<Baked>, std::less<>> _known;
  std::list<PicturePtr> _recent;  // what was used lately stays a while
  float _scale = 1;
  mutable std::mutex _lock;
  std::condition_variable _news, _idle;
  std::deque<std::pair<std::shared_ptr<Baked>, float>> _queue;
  std::vector<Job> _done;
  int _working = 0;
  bool _over = false;
  std::vector<std::thread> _workers;
};

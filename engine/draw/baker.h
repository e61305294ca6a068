// Draws pictures on worker threads and keeps them in video memory. Only for engine/draw/*.cpp.
#pragma once
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/draw/atlas.h"
#include "engine/draw/canvas.h"
#include "engine/draw/picture.h"

// A picture of ours. Only the window's thread touches it; workers get copies of what they need.
struct Baked : Picture, std::enable_shared_from_this<Baked> {
  bool Ready() const override { return Place || IsOnlyMeasured; }
  std::function<void(Canvas&)> Paint;
  std::unique_ptr<Spot> Place;
  float Scale = 1;         // pixels to a unit in its place
  std::uint64_t Used = 0;  // when it was last asked for
  int Round = 0;           // in which a drawing of it was last begun
  bool IsText = false;
  bool IsOnlyMeasured = false;  // it will never be drawn: nobody waits for it
  bool Shown = false;           // somebody tried to show it before it was ready
};

class Baker : public Pictures {
 public:
  // Without an atlas pictures are only measured.
  Baker(const PictureSource& source, Atlas* atlas, float scale = 1);
  ~Baker() override;
  PicturePtr Load(std::string_view address, std::optional<Point> size = {}) override;
  PicturePtr Write(std::string_view text, const TextStyle& style, float width = 0) override;
  PicturePtr Moving(int width, int height) override;
  void Update(Picture& moving, const void* pixels, int pitch) override;
  void Finish() override;
  bool Busy() const override;

  // At the start of a frame: brings what the workers finished into video memory, all of it or, while somebody looks,
  // as much as the frame has time for. False when some is left.
  bool Upload(bool inTime);
  // A text that is new in this frame is drawn at once while there is time, so that numbers may change in every frame.
  void Hurry(Baked& picture);
  // At its end: gives the workers what was asked for in it. What nobody kept or showed is not drawn.
  void Start();
  // Draws everything anew, with so many pixels to a unit. What is ready stays in view until then.
  void Renew(float scale);
  // Video memory was lost.
  void Forget();

 private:
  struct Job {
    std::weak_ptr<Baked> For;
    std::function<void(Canvas&)> Paint;
    PictureFacts Facts;
    float Scale;
    int Round;
    std::uint64_t Number;  // in the order in which they were asked for
    std::unique_ptr<Canvas> Result = nullptr;
    Filled Content{};
    void Perform();
  };
  std::shared_ptr<Baked> Known(const std::string& key);
  PicturePtr Keep(std::string key, std::shared_ptr<Baked> picture);
  void Trim();
  void Work();
  Job Begin(const std::shared_ptr<Baked>& picture);
  void Place(Baked& picture, const Job& job);

  const PictureSource& _source;
  Atlas* _atlas;
  float _scale;
  int _round = 1;  // what was drawn in an earlier one is out of date
  std::unordered_map<std::string, std::shared_ptr<Baked>> _known;
  std::vector<std::string> _asked;  // keys of what was asked for in this frame and is not drawn yet
  std::uint64_t _uses = 0, _jobs = 0;
  std::size_t _grown = 0;                          // bytes since we last looked for pictures to give up
  std::chrono::steady_clock::duration _hurried{};  // in this frame
  bool _inTime = false;                            // somebody looks at it

  mutable std::mutex _lock;
  std::condition_variable _news, _idle;
  std::deque<Job> _queue;
  std::vector<Job> _done;
  int _working = 0;
  bool _over = false;
  std::vector<std::thread> _workers;
};

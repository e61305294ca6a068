// Draws pictures on worker threads and uploads them to video memory. Include this only in engine/draw/*.cpp.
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

// The Picture that the Baker creates. Used only on the window's thread; workers get copies of what they need.
struct Baked : Picture, std::enable_shared_from_this<Baked> {
  bool Ready() const override { return Place || IsOnlyMeasured; }
  std::function<void(Canvas&)> Paint;
  std::unique_ptr<AtlasRegion> Place;
  float Scale = 1;         // pixels for each canvas unit in `Place`
  std::uint64_t Used = 0;  // counter value of the last request
  int Round = 0;           // the Baker's round in which it was last drawn
  bool IsText = false;
  bool IsOnlyMeasured = false;  // without an atlas: it has Facts, but is never drawn
  bool Shown = false;           // it was missing on the screen
};

class Baker : public Pictures {
 public:
  // Without an atlas, pictures are measured but never drawn.
  Baker(const PictureSource& source, Atlas* atlas, float scale = 1);
  ~Baker() override;
  PicturePtr Load(std::string_view address, std::optional<Point> size = {}) override;
  PicturePtr Write(std::string_view text, const TextStyle& style, float width = 0) override;
  PicturePtr Moving(int width, int height) override;
  void Update(Picture& moving, const void* pixels, int pitch) override;
  void Finish() override;
  bool Busy() const override;

  // At the start of a frame: uploads what the workers have finished. With `inTime` it stops when the frame's time is
  // used up. False when something is left.
  bool Upload(bool inTime);
  // Draws a new text at once if the frame has time for it, so that numbers can change in every frame without a gap.
  void DrawNow(Baked& picture);
  // At the end of a frame: passes the new requests to the workers. Pictures that are neither held nor visible are
  // skipped.
  void Start();
  // Draws everything again at another resolution. The old pictures stay visible until then.
  void Renew(float scale);
  // The graphics chip has lost its memory.
  void Forget();

 private:
  struct Job {
    std::weak_ptr<Baked> For;
    std::function<void(Canvas&)> Paint;
    PictureFacts Facts;
    float Scale;
    int Round;
    std::uint64_t Number;  // the order of the requests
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
  int _round = 1;  // increases when all pictures must be drawn again
  std::unordered_map<std::string, std::shared_ptr<Baked>> _known;
  std::vector<std::string> _requested;  // keys of the pictures that were requested in this frame and must be drawn
  std::uint64_t _uses = 0, _jobs = 0;
  std::size_t _grown = 0;                           // new bytes since the cache was last checked
  std::chrono::steady_clock::duration _drawnNow{};  // CPU time that DrawNow has used in this frame
  bool _inTime = false;                             // the window is visible, so frames must be on time

  mutable std::mutex _lock;
  std::condition_variable _hasWork, _idle;
  std::deque<Job> _queue;
  std::vector<Job> _done;
  int _working = 0;
  bool _over = false;
  std::vector<std::thread> _workers;
};

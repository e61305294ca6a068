#include "engine/draw/baker.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <utility>

#include "engine/base/log.h"
#include "engine/draw/text_block.h"

namespace {

// Limits for the cache of unused pictures, in bytes. It shrinks while the screen uses many pictures.
constexpr std::size_t MostSpare = 64 << 20, LeastSpare = 16 << 20, HeldAndSpare = 128 << 20;
constexpr std::size_t Growth = 16 << 20;                    // the cache is checked after so many new bytes
constexpr std::size_t EntrySize = 1 << 10;                  // estimated bytes of a picture besides its pixels
constexpr auto MostDrawNow = std::chrono::milliseconds(4);  // for DrawNow, in each frame
constexpr float LargestDrawNow = 200'000;                   // pixels; larger texts take longer than a frame
constexpr auto MostUpload = std::chrono::milliseconds(12);
constexpr unsigned FewestWorkers = 2, MostWorkers = 8;

template <class... Values>
void Append(std::string& key, const Values&... values) {
  (key.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

std::string KeyOf(std::string_view text, const TextStyle& style, float width) {
  std::string key = "text:";
  key.reserve(text.size() + 80);
  Append(key, style.Size, style.Weight, style.Outline, style.OutlineWidth, style.Shadow, style.ShadowDrop,
         style.Spacing, style.LineHeight, style.Lines, style.Markup, style.MaxWidth, width, style.Fill.size());
  for (const Color& color : style.Fill) Append(key, color);
  return key += text;
}

std::size_t BytesOf(const Baked& picture) {
  const SDL_Rect box = picture.Place ? picture.Place->Box() : SDL_Rect{};
  return std::size_t(box.w) * std::size_t(box.h) * 4 + EntrySize;
}

// CPU time of this thread. Unlike wall time it leaves out waiting for the graphics chip.
std::chrono::nanoseconds CpuTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

}  // namespace

void Baker::Job::Perform() {
  const auto pixels = [&](float length) { return int(std::ceil((length + 2 * Facts.Bleed) * Scale - 0.01f)); };
  auto canvas = std::make_unique<Canvas>(pixels(Facts.Size.X), pixels(Facts.Size.Y), Scale);
  try {
    canvas->Push(Facts.Bleed, Facts.Bleed);
    Paint(*canvas);
    canvas->Pop();
  } catch (const std::exception& error) {
    Log::Error("A picture was not drawn: {0}", error.what());
  }
  Content = FilledOf(*canvas);
  Result = std::move(canvas);
}

Baker::Baker(const PictureSource& source, Atlas* atlas, float scale) : _source(source), _atlas(atlas), _scale(scale) {
  if (!atlas) return;
  const unsigned count = std::clamp(std::thread::hardware_concurrency() - 1, FewestWorkers, MostWorkers);
  for (unsigned i = 0; i < count; ++i) _workers.emplace_back([this] { Work(); });
}

Baker::~Baker() {
  {
    const std::lock_guard guard(_lock);
    _over = true;
  }
  _hasWork.notify_all();
  for (std::thread& worker : _workers) worker.join();
}

void Baker::Work() {
  std::unique_lock lock(_lock);
  for (;;) {
    _hasWork.wait(lock, [this] { return _over || !_queue.empty(); });
    if (_over) return;
    Job job = std::move(_queue.front());
    _queue.pop_front();
    ++_working;
    lock.unlock();
    if (!job.For.expired()) job.Perform();
    lock.lock();
    if (job.Result) _done.push_back(std::move(job));
    if (--_working == 0 && _queue.empty()) _idle.notify_all();
  }
}

std::shared_ptr<Baked> Baker::Known(const std::string& key) {
  const auto known = _known.find(key);
  if (known == _known.end()) return nullptr;
  known->second->Used = ++_uses;
  if (_atlas && known->second->Round != _round)
    _requested.push_back(key);  // until now only its Facts were needed, so it was not drawn
  return known->second;
}

PicturePtr Baker::Keep(std::string key, std::shared_ptr<Baked> picture) {
  _grown += EntrySize;
  if (!_atlas) Trim();
  picture->Used = ++_uses;
  picture->IsOnlyMeasured = !_atlas;
  if (_atlas) _requested.push_back(key);
  _known[std::move(key)] = picture;
  return picture;
}

// Frees unused pictures, the least recently used first. With an atlas it may only run between frames:
// the freed space can be overwritten at once.
void Baker::Trim() {
  if (_grown < Growth) return;
  _grown = 0;
  std::vector<decltype(_known)::iterator> unheld;
  std::size_t held = 0;
  for (auto known = _known.begin(); known != _known.end(); ++known) {
    if (known->second.use_count() == 1)
      unheld.push_back(known);
    else
      held += BytesOf(*known->second);
  }
  const std::size_t spare = std::clamp(HeldAndSpare - std::min(held, HeldAndSpare), LeastSpare, MostSpare);
  std::ranges::sort(unheld, std::greater(), [](const auto& known) { return known->second->Used; });
  std::size_t kept = 0;
  for (const auto& known : unheld) {
    kept += BytesOf(*known->second);
    if (kept > spare) _known.erase(known);
  }
}

PicturePtr Baker::Load(std::string_view address, std::optional<Point> size) {
  std::string key(address);
  if (size) Append(key += '\n', *size);
  if (auto known = Known(key)) return known;
  const auto facts = _source.Find(address);
  if (!facts) return nullptr;
  auto picture = std::make_shared<Baked>();
  picture->Facts = *facts;
  if (size) picture->Facts.Size = *size;
  picture->Paint = [this, address = std::string(address), drawn = picture->Facts.Size](Canvas& canvas) {
    _source.Draw(address, canvas, drawn);
  };
  return Keep(std::move(key), std::move(picture));
}

PicturePtr Baker::Write(std::string_view text, const TextStyle& style, float width) {
  std::string key = KeyOf(text, style, width);
  if (auto known = Known(key)) return known;
  const TextBlock block(text, style, width);
  auto picture = std::make_shared<Baked>();
  picture->Facts = {block.Size(), block.Bleed(), 0};
  picture->IsText = true;
  picture->Paint = [text = std::string(text), style, width](Canvas& canvas) {
    TextBlock(text, style, width).Draw(canvas);
  };
  return Keep(std::move(key), std::move(picture));
}

PicturePtr Baker::Moving(int width, int height) {
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = {float(width), float(height)};
  return picture;
}

void Baker::Update(Picture& moving, const void* pixels, int pitch) {
  auto& picture = static_cast<Baked&>(moving);
  if (picture.Place)
    picture.Place->Update(pixels, pitch);
  else if (_atlas)
    picture.Place = _atlas->Put(pixels, pitch, int(picture.Facts.Size.X), int(picture.Facts.Size.Y));
}

bool Baker::Busy() const {
  if (!_requested.empty()) return true;
  const std::lock_guard guard(_lock);
  return _working > 0 || !_queue.empty() || !_done.empty();
}

void Baker::Finish() {
  Start();
  std::unique_lock lock(_lock);
  _idle.wait(lock, [this] { return _working == 0 && _queue.empty(); });
}

Baker::Job Baker::Begin(const std::shared_ptr<Baked>& picture) {
  picture->Round = _round;
  // Pictures larger than the largest texture are drawn at a lower resolution.
  const float longest = std::max(picture->Facts.Size.X, picture->Facts.Size.Y) + 2 * picture->Facts.Bleed;
  const float scale = std::min(_scale, float(_atlas->LongestSide()) / std::max(longest, 1.0f));
  return {picture, picture->Paint, picture->Facts, scale, _round, ++_jobs};
}

void Baker::Place(Baked& picture, const Job& job) {
  const Canvas& canvas = *job.Result;
  const SDL_Rect whole{0, 0, canvas.Width(), canvas.Height()}, &seen = job.Content.Seen;
  SDL_Rect kept = whole;
  if (picture.Facts.Group > 0) {  // leaves out empty edges, so that all parts of a figure fit on one page
    const SDL_Rect smooth{seen.x - 1, seen.y - 1, seen.w + 2, seen.h + 2};
    SDL_IntersectRect(&whole, &smooth, &kept);
  }
  const std::uint8_t* start = canvas.Pixels() + std::ptrdiff_t(kept.y) * canvas.Pitch() + kept.x * 4;
  picture.Place = _atlas->Put(start, canvas.Pitch(), kept.w, kept.h, picture.Facts.Group);
  picture.Place->Whole = {whole.w, whole.h};
  picture.Place->Start = {kept.x, kept.y};
  picture.Place->Content = job.Content;
  picture.Scale = job.Scale;
  _grown += BytesOf(picture);
}

void Baker::DrawNow(Baked& picture) {
  picture.Shown = true;
  if (!picture.IsText || picture.Round == _round) return;
  const bool isLarge = picture.Facts.Size.X * picture.Facts.Size.Y * _scale * _scale > LargestDrawNow;
  if (_inTime && (_drawnNow > MostDrawNow || isLarge)) return;
  Job job = Begin(picture.shared_from_this());
  const auto begin = CpuTime();
  job.Perform();
  _drawnNow += CpuTime() - begin;
  Place(picture, job);  // not measured: it may wait for the graphics chip
}

void Baker::Start() {
  std::vector<Job> jobs;
  for (const std::string& key : std::exchange(_requested, {})) {
    const auto known = _known.find(key);
    if (known == _known.end() || known->second->Round == _round) continue;
    if (known->second.use_count() > 1 || known->second->Shown) jobs.push_back(Begin(known->second));
  }
  if (jobs.empty()) return;
  {
    // The newest requests come first: they are for what the player sees now.
    const std::lock_guard guard(_lock);
    _queue.insert(_queue.begin(), std::make_move_iterator(jobs.begin()), std::make_move_iterator(jobs.end()));
  }
  _hasWork.notify_all();
}

bool Baker::Upload(bool inTime) {
  _drawnNow = {};
  _inTime = inTime;
  Trim();
  std::vector<Job> done;
  {
    const std::lock_guard guard(_lock);
    done.swap(_done);
  }
  // Uploads what is visible and missing first, then what will be needed soon. Pictures that only get sharper after a
  // change of size come last. Within a group the order of the requests counts, so that what is shown together lies on
  // one page.
  std::ranges::sort(done, {}, [](const Job& one) {
    const auto picture = one.For.lock();
    return std::pair(!picture || picture->Place ? 2 : picture->Shown ? 0 : 1, one.Number);
  });
  auto job = done.begin();
  const auto begin = CpuTime();
  for (; job != done.end() && !(inTime && CpuTime() - begin > MostUpload); ++job) {
    const auto picture = job->For.lock();
    if (picture && (job->Round == _round || !picture->Place))
      Place(*picture, *job);  // an outdated drawing is better than none
    job->Result = nullptr;    // frees each canvas at once: a new screen brings many
    Trim();
  }
  if (job == done.end()) return true;
  const std::lock_guard guard(_lock);
  _done.insert(_done.end(), std::make_move_iterator(job), std::make_move_iterator(done.end()));
  return false;
}

void Baker::Renew(float scale) {
  _scale = scale;
  ++_round;
  {
    const std::lock_guard guard(_lock);
    _queue.clear();
    // While the window's edge is dragged, sizes change faster than pictures are uploaded. Outdated ones must not pile
    // up.
    std::erase_if(_done, [](const Job& job) {
      const auto picture = job.For.lock();
      return !picture || picture->Place;
    });
  }
  std::erase_if(_known, [](const auto& known) { return known.second.use_count() == 1; });
  _requested.clear();
  for (const bool isThere : {false, true}) {  // pictures that have nothing to show come first
    for (const auto& [key, picture] : _known) {
      if (bool(picture->Place) == isThere) _requested.push_back(key);
    }
  }
  Start();
}

void Baker::Forget() {
  for (const auto& [key, picture] : _known) picture->Place = nullptr;
  Renew(_scale);
}

std::unique_ptr<Pictures> MeasureOnly(const PictureSource& source) { return std::make_unique<Baker>(source, nullptr); }

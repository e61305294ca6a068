#include "engine/draw/baker.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/text_block.h"

namespace {

constexpr std::size_t RecentPictures = 400;

std::string KeyOf(std::string_view text, const TextStyle& style, float width) {
  std::string key = "text:" + std::string(text) + '\0';
  const auto add = [&key](const auto& value) { key.append(reinterpret_cast<const char*>(&value), sizeof value); };
  add(style.Size), add(style.Weight), add(style.Outline), add(style.OutlineWidth), add(style.Shadow),
      add(style.ShadowDrop);
  add(style.Spacing), add(style.LineHeight), add(style.Lines), add(style.Markup), add(style.MaxWidth), add(width);
  for (const Color& color : style.Fill) add(color);
  return key;
}

}  // namespace

Baker::Baker(const PictureSource& source, Atlas* atlas) : _source(source), _atlas(atlas) {
  if (!atlas) return;
  const unsigned count = std::max(2u, std::thread::hardware_concurrency()) - 1;
  for (unsigned i = 0; i < std::min(count, 8u); ++i) _workers.emplace_back([this] { Work(); });
}

Baker::~Baker() {
  {
    const std::lock_guard guard(_lock);
    _over = true;
  }
  _news.notify_all();
  for (std::thread& worker : _workers) worker.join();
}

void Baker::Work() {
  std::unique_lock lock(_lock);
  for (;;) {
    _news.wait(lock, [this] { return _over || !_queue.empty(); });
    if (_over) return;
    const auto [picture, scale] = std::move(_queue.front());
    _queue.pop_front();
    ++_working;
    lock.unlock();
    std::unique_ptr<Canvas> canvas;
    if (picture.use_count() > 1) {  // else nobody wants it any more
      const PictureFacts& facts = picture->Facts;
      const auto pixels = [&](float length) { return int(std::ceil((length + 2 * facts.Bleed) * scale - 0.01f)); };
      canvas = std::make_unique<Canvas>(pixels(facts.Size.X), pixels(facts.Size.Y), scale);
      canvas->Push(facts.Bleed, facts.Bleed);
      picture->Paint(*canvas);
      canvas->Pop();
      picture->Scale = scale;
    }
    lock.lock();
    if (canvas) _done.emplace_back(picture, std::move(canvas));
    if (--_working == 0 && _queue.empty()) _idle.notify_all();
  }
}

void Baker::Start(std::shared_ptr<Baked> picture) {
  if (!_atlas) return;
  {
    const std::lock_guard guard(_lock);
    _queue.emplace_back(std::move(picture), _scale);
  }
  _news.notify_one();
}

PicturePtr Baker::Keep(std::string key, std::shared_ptr<Baked> picture) {
  _known[std::move(key)] = picture;
  _recent.push_front(picture);
  if (_recent.size() > RecentPictures) _recent.pop_back();
  Start(picture);
  return picture;
}

PicturePtr Baker::Load(std::string_view address, std::optional<Point> size) {
  std::string key(address);
  if (size) key += "\n" + std::to_string(int(size->X)) + "x" + std::to_string(int(size->Y));
  if (const auto known = _known.find(key); known != _known.end()) {
    if (auto picture = known->second.lock()) return picture;
  }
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
  if (const auto known = _known.find(key); known != _known.end()) {
    if (auto picture = known->second.lock()) return picture;
  }
  const TextBlock block(text, style, width);
  auto picture = std::make_shared<Baked>();
  picture->Facts = {block.Size(), block.Bleed(), 0};
  picture->Paint = [text = std::string(text), style, width](Canvas& canvas) {
    TextBlock(text, style, width).Draw(canvas);
  };
  return Keep(std::move(key), std::move(picture));
}

PicturePtr Baker::Moving(int width, int height) {
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = {float(width), float(height)};
  picture->Width = width;
  picture->Height = height;
  picture->Scale = 1;
  return picture;
}

void Baker::Update(Picture& moving, const void* pixels, int pitch) {
  auto& picture = static_cast<Baked&>(moving);
  if (picture.Place)
    picture.Place->Update(pixels, pitch);
  else if (_atlas)
    picture.Place = _atlas->Put(pixels, pitch, picture.Width, picture.Height);
}

bool Baker::Busy() const {
  const std::lock_guard guard(_lock);
  return _working > 0 || !_queue.empty() || !_done.empty();
}

void Baker::Finish() {
  std::unique_lock lock(_lock);
  _idle.wait(lock, [this] { return _working == 0 && _queue.empty(); });
}

void Baker::Upload(float scale) {
  std::vector<Job> done;
  {
    const std::lock_guard guard(_lock);
    done.swap(_done);
  }
  for (const auto& [picture, canvas] : done) {
    if (picture.use_count() == 1 || picture->Scale != _scale) continue;
    picture->Width = canvas->Width();
    picture->Height = canvas->Height();
    picture->Place = _atlas->Put(canvas->Pixels(), canvas->Pitch(), canvas->Width(), canvas->Height());
  }
  std::erase_if(_known, [](const auto& known) { return known.second.expired(); });
  if (scale == _scale) return;
  _scale = scale;
  for (const auto& [key, known] : _known) {
    if (auto picture = known.lock()) Start(std::move(picture));
  }
}

std::unique_ptr<Pictures> MeasureOnly(const PictureSource& source) { return std::make_unique<Baker>(source, nullptr); }

#include "engine/media/movie_image.h"

#include <algorithm>

#include "engine/base/files.h"
#include "engine/draw/painter.h"
#include "engine/media/sound.h"
#include "engine/scene/app.h"

void MovieImage::Created() {
  App::Current().Minimised().Listen(this, [this](bool on) {
    _rests = on;
    if (_movie) _movie->Pause(on);
  });
}

Task<bool> MovieImage::Open(std::vector<std::filesystem::path> files, bool loop) {
  if (!App::Current().Options().Draws) co_return false;  // tests without pictures
  Stop();
  _damaged = false;
  _name = files.empty() ? "" : files.front().stem().string();
  for (auto& file : files) file = MediaFolder() / file;
  // A clock that is driven by hand waits for each frame.
  const bool patient = App::Current().Options().ByHand;
  const auto movie = std::make_shared<Movie>(
      std::move(files), Movie::Options{.Loop = loop, .Sound = App::Get<SoundDevice>().IsHeard(), .Patient = patient});
  _movie = movie;
  co_await Until([movie] { return movie->At(0) || movie->IsOver(0); });
  if (_movie != movie) co_return false;
  ShowFrame(movie->At(0));
  co_return _picture != nullptr;
}

Task<> MovieImage::Play() {
  const auto movie = _movie;
  if (!movie) co_return;
  const auto sound = App::Get<SoundDevice>().Open(
      [movie](std::int16_t* samples, std::size_t count) { movie->TakeSound(samples, count); });
  _playing = true;
  double seconds = 0, last = App::Current().Now();
  while (_movie == movie && !movie->IsOver(seconds)) {
    ShowFrame(movie->At(seconds));
    co_await Frames(1);
    const double now = App::Current().Now();
    if (!_rests) seconds += now - last;
    last = now;
  }
  if (_movie == movie) Stop();
}

void MovieImage::Stop() {
  _damaged = IsDamaged();
  _movie = nullptr;
  _playing = false;
  _shownAt = -1;
}

// The last frame stays after the end, so that nothing flashes before the next picture.
void MovieImage::ShowFrame(const Movie::Frame* frame) {
  if (!frame || frame->At == _shownAt) return;
  auto& pictures = App::Get<Pictures>();
  const Point size{float(frame->Width), float(frame->Height)};
  if (!_picture || !(_picture->Facts.Size == size)) _picture = pictures.Moving(frame->Width, frame->Height);
  pictures.Update(*_picture, frame->Pixels.data(), frame->Pitch);
  _shownAt = frame->At;
}

bool MovieImage::SetAttribute(std::string_view name, std::string_view value) {
  return name == "fit" && (_covers = value == "cover");  // cover: fills the box in its own shape
}

void MovieImage::Draw(Painter& painter) {
  if (!_picture) return;
  const Point room{Box().W, Box().H}, shape = _picture->Facts.Size;
  const Point size = _covers ? shape * std::max(room.X / shape.X, room.Y / shape.Y) : room;
  painter.PushClip({0, 0, room.X, room.Y});
  painter.Draw(*_picture, {(room.X - size.X) / 2, (room.Y - size.Y) / 2, size.X, size.Y});
  painter.Pop();
}

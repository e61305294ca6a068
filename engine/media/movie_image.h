// Shows a movie, stretched to the box of the node, or with fit="cover" in its own shape. It plays on while it is
// hidden, and rests while the window is minimised.
//
//   if (co_await movie.Open({"opening.usm"})) co_await movie.Play();
#pragma once
#include "engine/draw/picture.h"
#include "engine/media/movie.h"
#include "engine/scene/parts.h"

class MovieImage : public Node {
 public:
  // Gets the files ready: they play one after another, and with `loop` the last one repeats for ever. A relative path
  // names a movie that came with the program. True when the first picture is there; false when there is nothing to see.
  Task<bool> Open(std::vector<std::filesystem::path> files, bool loop = false);
  // Plays to the end, which is at once when nothing is open.
  Task<> Play();
  void Stop();  // whoever waits for the end goes on
  bool IsPlaying() const { return _playing; }
  bool IsDamaged() const { return _movie ? _movie->IsDamaged() : _damaged; }  // one of the files that were last opened
  std::string Reads() const override { return _name; }

 protected:
  void Created() override;
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Draw(Painter& painter) override;

 private:
  void ShowFrame(const Movie::Frame* frame);
  std::shared_ptr<Movie> _movie;
  PicturePtr _picture;
  std::string _name;
  double _shownAt = -1;
  bool _playing = false, _rests = false, _covers = false, _damaged = false;
};

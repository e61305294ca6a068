// Shows a movie, stretched to the node's box, or filling it in the movie's own shape with fit="cover". It keeps playing
// while hidden, and pauses while the window is minimised.
//
//   if (co_await movie.Open({"opening.usm"})) co_await movie.Play();
#pragma once
#include "engine/draw/picture.h"
#include "engine/media/movie.h"
#include "engine/scene/parts.h"

class MovieImage : public Node {
 public:
  // Opens the files, which play one after another; with `loop` the last one repeats without end. Relative paths name
  // movies that came with the program. True when the first frame is ready, false when there is nothing to show.
  Task<bool> Open(std::vector<std::filesystem::path> files, bool loop = false);
  // Returns at the end of the movie, or at once when none is open.
  Task<> Play();
  void Stop();  // Play returns
  bool IsPlaying() const { return _playing; }
  bool IsDamaged() const { return _movie ? _movie->IsDamaged() : _damaged; }  // one of the files opened last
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

// Writes movies (VP9 and Vorbis in WebM) and sounds (Vorbis in Ogg) into memory.
#pragma once
#include <memory>
#include <span>
#include <string>

class Canvas;

class MediaWriter {
 public:
  struct Options {
    int Width = 0, Height = 0;  // 0: only sound
    int FramesPerSecond = 30;
    bool Sound = true;
    float SoundQuality = 2;  // of Vorbis, from -1 to 10
  };
  explicit MediaWriter(const Options& options);
  ~MediaWriter();
  void AddPicture(const Canvas& canvas);  // opaque, with the size in the options
  // 48000 samples a second. Can be called once with the whole sound.
  void AddSound(std::span<const float> left, std::span<const float> right);
  std::string Finish();

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};

#include "engine/media/movie.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <utility>

#include "engine/base/log.h"
#include "engine/media/sound.h"

namespace {

constexpr std::size_t FramesAhead = 5;
constexpr int SoundRate = SoundDevice::Rate;
constexpr std::size_t MostSound = 4 * SoundRate * 2;  // decoded ahead of playing
constexpr std::int64_t MostPixels = 4096 * 2304;
constexpr double LongestGap = 0.5;  // seconds between frames; damaged files may claim more

template <auto Free>
struct With {
  template <class T>
  void operator()(T* object) const {
    Free(&object);
  }
};
using Codec = std::unique_ptr<AVCodecContext, With<avcodec_free_context>>;
using FramePtr = std::unique_ptr<AVFrame, With<av_frame_free>>;
using PacketPtr = std::unique_ptr<AVPacket, With<av_packet_free>>;

}  // namespace

// Reads and decodes one file, and passes its pictures and sound to the movie.
class Movie::File {
 public:
  File(Movie& movie, const std::filesystem::path& path, double start) : _movie(movie), _start(start), _end(start) {
    AVDictionary* options = nullptr;
    // Movies come from downloads. They must not make the library open other files or addresses.
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    av_dict_set(&options, "format_whitelist", "matroska,webm,ogg,mov,avi,mpeg", 0);
    AVFormatContext* format = nullptr;
    const int result = avformat_open_input(&format, ("file:" + path.string()).c_str(), nullptr, &options);
    av_dict_free(&options);
    _format.reset(format);
    if (result != 0 || avformat_find_stream_info(format, nullptr) < 0) {
      _format = nullptr;
      return;
    }
    _pictures = Open(AVMEDIA_TYPE_VIDEO, _pictureStream);
    if (_pictures && movie._options.Sound) _sounds = Open(AVMEDIA_TYPE_AUDIO, _soundStream);
  }
  ~File() {
    sws_freeContext(_toColour);
    swr_free(&_toSamples);
  }

  // Returns the time at which the file ends.
  double Decode() {
    if (!_format || !_pictures) return _start;
    const PacketPtr packet(av_packet_alloc());
    while (!_movie._closed && av_read_frame(_format.get(), packet.get()) == 0) {
      Feed(packet.get());
      av_packet_unref(packet.get());
    }
    Decode(_pictures.get(), nullptr);
    if (_sounds) Decode(_sounds.get(), nullptr);
    return _end;
  }

 private:
  Codec Open(AVMediaType type, int& stream) {
    const AVCodec* decoder = nullptr;
    stream = av_find_best_stream(_format.get(), type, -1, -1, &decoder, 0);
    if (stream < 0 || !decoder) return nullptr;
    Codec codec(avcodec_alloc_context3(decoder));
    avcodec_parameters_to_context(codec.get(), _format->streams[stream]->codecpar);
    codec->thread_count = 4;
    codec->max_pixels = MostPixels;
    codec->pkt_timebase = _format->streams[stream]->time_base;
    return avcodec_open2(codec.get(), decoder, nullptr) == 0 ? std::move(codec) : nullptr;
  }

  void Feed(const AVPacket* packet) {
    if (packet->stream_index == _pictureStream) Decode(_pictures.get(), packet);
    if (_sounds && packet->stream_index == _soundStream) Decode(_sounds.get(), packet);
  }

  // Damaged packets give no frames. Decoding continues with the next packet.
  void Decode(AVCodecContext* codec, const AVPacket* packet) {
    avcodec_send_packet(codec, packet);
    while (!_movie._closed && avcodec_receive_frame(codec, _frame.get()) == 0) {
      codec == _pictures.get() ? AddPicture(*_frame) : AddSound(*_frame);
    }
  }

  void AddPicture(AVFrame& frame) {
    const AVStream& stream = *_format->streams[_pictureStream];
    const double rate = av_q2d(av_guess_frame_rate(_format.get(), _format->streams[_pictureStream], nullptr));
    const double length = rate > 0 ? std::clamp(1 / rate, 0.001, LongestGap) : 1.0 / 30;
    double at = _end;
    if (frame.best_effort_timestamp != AV_NOPTS_VALUE) {
      const double told = double(frame.best_effort_timestamp) * av_q2d(stream.time_base);
      if (std::isnan(_first)) _first = told;
      at = std::clamp(_start + told - _first, _end - length / 2, _end + LongestGap);
    }
    _toColour = sws_getCachedContext(_toColour, frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                                     frame.height, AV_PIX_FMT_BGRA, SWS_POINT, nullptr, nullptr, nullptr);
    if (!_toColour) return;
    const int* matrix = sws_getCoefficients(frame.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_DEFAULT);
    sws_setColorspaceDetails(_toColour, matrix, frame.color_range == AVCOL_RANGE_JPEG, matrix, 1, 0, 1 << 16, 1 << 16);
    Frame picture = _movie.Spare();
    picture.At = at;
    picture.Width = frame.width;
    picture.Height = frame.height;
    picture.Pitch = (frame.width * 4 + 127) / 64 * 64;  // the conversion may write past the end of a row
    picture.Pixels.resize(std::size_t(picture.Pitch) * std::size_t(frame.height));
    std::uint8_t* const rows[] = {picture.Pixels.data()};
    sws_scale(_toColour, frame.data, frame.linesize, 0, frame.height, rows, &picture.Pitch);
    _end = at + length;
    _movie.Add(std::move(picture));
  }

  void AddSound(AVFrame& frame) {
    const SoundKind kind{frame.format, frame.sample_rate, frame.ch_layout.nb_channels};
    if (!_toSamples || kind != _kind) {
      if (!_toSamples) _movie.StartSound(_start);
      _kind = kind;
      AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
      swr_free(&_toSamples);
      swr_alloc_set_opts2(&_toSamples, &stereo, AV_SAMPLE_FMT_S16, SoundRate, &frame.ch_layout,
                          AVSampleFormat(frame.format), frame.sample_rate, 0, nullptr);
      if (!_toSamples || swr_init(_toSamples) < 0) return swr_free(&_toSamples);
    }
    _samples.resize(std::size_t(std::max(0, swr_get_out_samples(_toSamples, frame.nb_samples))) * 2);
    auto* out = reinterpret_cast<std::uint8_t*>(_samples.data());
    const int count = swr_convert(_toSamples, &out, int(_samples.size() / 2),
                                  const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
    if (count > 0) _movie.AddSound(_samples.data(), std::size_t(count) * 2);
  }

  Movie& _movie;
  const double _start;
  double _end, _first = NAN;
  std::unique_ptr<AVFormatContext, With<avformat_close_input>> _format;
  Codec _pictures, _sounds;
  int _pictureStream = -1, _soundStream = -1;
  const FramePtr _frame{av_frame_alloc()};
  SwsContext* _toColour = nullptr;
  SwrContext* _toSamples = nullptr;
  using SoundKind = std::array<int, 3>;
  SoundKind _kind{};
  std::vector<std::int16_t> _samples;
};

Movie::Movie(std::vector<std::filesystem::path> files, Options options)
    : _options(options), _worker([this, files = std::move(files)] { Decode(files); }) {}

Movie::~Movie() {
  {
    const std::lock_guard guard(_lock);
    _closed = true;
  }
  _changed.notify_all();
  _worker.join();
}

void Movie::Decode(const std::vector<std::filesystem::path>& files) {
  av_log_set_level(AV_LOG_QUIET);  // errors are reported once per file, below
  double end = 0;
  for (std::size_t i = 0; i < files.size() && !_closed;) {
    const double start = std::exchange(end, File(*this, files[i], end).Decode());
    const bool empty = end <= start && !_closed;
    if (empty) Log::Warn("no movie {0}", files[i].string());
    if (empty) _damaged = true;
    const bool again = _options.Loop && i + 1 == files.size() && !empty;
    if (!again) ++i;
  }
  const std::lock_guard guard(_lock);
  _end = end;
  _decoded = true;
  _changed.notify_all();
}

Movie::Frame Movie::Spare() {
  const std::lock_guard guard(_lock);
  if (_used.empty()) return {};
  Frame frame = std::move(_used.back());
  _used.pop_back();
  return frame;
}

void Movie::Add(Frame frame) {
  std::unique_lock lock(_lock);
  _changed.wait(lock, [this] { return _closed || _frames.size() < FramesAhead; });
  _frames.push_back(std::move(frame));
  _changed.notify_all();
}

const Movie::Frame* Movie::At(double seconds) {
  std::unique_lock lock(_lock);
  for (;;) {
    while (_frames.size() > 1 && _frames[1].At <= seconds) {
      _used.push_back(std::move(_frames.front()));
      _frames.pop_front();
      _changed.notify_all();
    }
    if (_frames.size() > 1 || _decoded || !_options.Patient) break;
    _changed.wait(lock);
  }
  return _frames.empty() ? nullptr : &_frames.front();
}

bool Movie::IsOver(double seconds) {
  const std::lock_guard guard(_lock);
  return _decoded && seconds >= _end;
}

// The sound of each file starts together with its pictures, also when the sound of the file before was longer or
// shorter than its pictures.
void Movie::StartSound(double seconds) {
  const std::lock_guard guard(_lock);
  const auto due = std::int64_t(std::llround(seconds * SoundRate)) * 2;
  for (; _soundCount < due && _sound.size() < MostSound; ++_soundCount) _sound.push_back(0);
  _soundSurplus = std::max<std::int64_t>(0, _soundCount - due);
  _soundCount = due;
}

void Movie::AddSound(const std::int16_t* samples, std::size_t count) {
  const std::lock_guard guard(_lock);
  _soundCount += std::int64_t(count);
  const auto skipped = std::min(_soundSurplus, std::int64_t(count));
  _soundSurplus -= skipped;
  if (_sound.size() + count <= MostSound) _sound.insert(_sound.end(), samples + skipped, samples + count);
}

void Movie::TakeSound(std::int16_t* samples, std::size_t count) {
  const std::lock_guard guard(_lock);
  const std::size_t ready = _paused ? 0 : std::min(count * 2, _sound.size());
  const auto end = _sound.begin() + std::ptrdiff_t(ready);
  std::fill(std::copy(_sound.begin(), end, samples), samples + count * 2, std::int16_t(0));
  _sound.erase(_sound.begin(), end);
}

void Movie::Pause(bool on) {
  const std::lock_guard guard(_lock);
  _paused = on;
}

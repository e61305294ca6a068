#include "tools/media_writer.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/draw/canvas.h"
#include "engine/media/sound.h"

namespace {

constexpr int SoundRate = SoundDevice::Rate;

void Check(bool fine, const char* what) {
  if (!fine) throw std::runtime_error(std::string("cannot write media: ") + what);
}

}  // namespace

struct MediaWriter::Inside {
  struct Track {
    AVCodecContext* Codec = nullptr;
    AVStream* Stream = nullptr;
    AVFrame* Frame = av_frame_alloc();
    std::int64_t Next = 0;
    ~Track() {
      avcodec_free_context(&Codec);
      av_frame_free(&Frame);
    }
  };

  void Begin(Track& track, const char* encoder, AVDictionary* settings) {
    if (Format->oformat->flags & AVFMT_GLOBALHEADER) track.Codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    track.Codec->flags |= AV_CODEC_FLAG_BITEXACT;  // the same source gives the same bytes
    const int opened = avcodec_open2(track.Codec, nullptr, &settings);
    av_dict_free(&settings);
    Check(opened == 0, encoder);
    track.Stream = avformat_new_stream(Format, nullptr);
    track.Stream->time_base = track.Codec->time_base;
    avcodec_parameters_from_context(track.Stream->codecpar, track.Codec);
  }

  static AVCodecContext* CodecNamed(const char* encoder) {
    const AVCodec* codec = avcodec_find_encoder_by_name(encoder);
    Check(codec, encoder);
    return avcodec_alloc_context3(codec);
  }

  void Encode(Track& track, AVFrame* frame) {
    Check(avcodec_send_frame(track.Codec, frame) == 0, "encoder");
    while (avcodec_receive_packet(track.Codec, Packet) == 0) {
      Packet->stream_index = track.Stream->index;
      av_packet_rescale_ts(Packet, track.Codec->time_base, track.Stream->time_base);
      Check(av_interleaved_write_frame(Format, Packet) == 0, "file");
    }
  }

  ~Inside() {
    sws_freeContext(FromColour);
    av_packet_free(&Packet);
    if (Format) avformat_free_context(Format);
  }

  AVFormatContext* Format = nullptr;
  AVPacket* Packet = av_packet_alloc();
  SwsContext* FromColour = nullptr;
  std::unique_ptr<Track> Pictures, Sound;
};

MediaWriter::MediaWriter(const Options& options) : _inside(std::make_unique<Inside>()) {
  av_log_set_level(AV_LOG_ERROR);
  Inside& in = *_inside;
  avformat_alloc_output_context2(&in.Format, nullptr, options.Width ? "webm" : "ogg", nullptr);
  Check(in.Format, "container");
  in.Format->flags |= AVFMT_FLAG_BITEXACT;
  if (options.Width) {
    in.Pictures = std::make_unique<Inside::Track>();
    AVCodecContext& codec = *(in.Pictures->Codec = Inside::CodecNamed("libvpx-vp9"));
    codec.width = options.Width;
    codec.height = options.Height;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    codec.time_base = {1, options.FramesPerSecond};
    codec.framerate = {options.FramesPerSecond, 1};
    codec.gop_size = options.FramesPerSecond * 4;
    codec.thread_count = 8;
    AVDictionary* settings = nullptr;
    for (const auto& [name, value] : {std::pair{"crf", "33"},
                                      {"b", "0"},
                                      {"deadline", "realtime"},
                                      {"cpu-used", "7"},
                                      {"row-mt", "1"},
                                      {"tile-columns", "2"},
                                      {"lag-in-frames", "0"}})
      av_dict_set(&settings, name, value, 0);
    in.Begin(*in.Pictures, "libvpx-vp9", settings);
    AVFrame& frame = *in.Pictures->Frame;
    frame.format = codec.pix_fmt;
    frame.width = codec.width;
    frame.height = codec.height;
    av_frame_get_buffer(&frame, 0);
    in.FromColour = sws_getContext(codec.width, codec.height, AV_PIX_FMT_BGRA, codec.width, codec.height, codec.pix_fmt,
                                   SWS_BILINEAR | SWS_ACCURATE_RND, nullptr, nullptr, nullptr);
  }
  if (options.Sound) {
    in.Sound = std::make_unique<Inside::Track>();
    AVCodecContext& codec = *(in.Sound->Codec = Inside::CodecNamed("libvorbis"));
    codec.sample_rate = SoundRate;
    codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
    codec.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    codec.time_base = {1, SoundRate};
    codec.flags |= AV_CODEC_FLAG_QSCALE;
    codec.global_quality = int(options.SoundQuality * FF_QP2LAMBDA);
    in.Begin(*in.Sound, "libvorbis", nullptr);
    AVFrame& frame = *in.Sound->Frame;
    frame.format = codec.sample_fmt;
    frame.ch_layout = codec.ch_layout;
    frame.sample_rate = SoundRate;
    frame.nb_samples = codec.frame_size;
    av_frame_get_buffer(&frame, 0);
  }
  Check(avio_open_dyn_buf(&in.Format->pb) == 0, "memory");
  Check(avformat_write_header(in.Format, nullptr) >= 0, "header");
}

MediaWriter::~MediaWriter() = default;

void MediaWriter::AddPicture(const Canvas& canvas) {
  Inside::Track& track = *_inside->Pictures;
  av_frame_make_writable(track.Frame);
  const std::uint8_t* const rows[] = {canvas.Pixels()};
  const int pitch[] = {canvas.Pitch()};
  sws_scale(_inside->FromColour, rows, pitch, 0, canvas.Height(), track.Frame->data, track.Frame->linesize);
  track.Frame->pts = track.Next++;
  _inside->Encode(track, track.Frame);
}

void MediaWriter::AddSound(std::span<const float> left, std::span<const float> right) {
  Inside::Track& track = *_inside->Sound;
  const std::size_t most = std::size_t(track.Codec->frame_size);
  for (std::size_t at = 0; at < left.size(); at += most) {
    const std::size_t count = std::min(most, left.size() - at);
    av_frame_make_writable(track.Frame);
    std::ranges::copy(left.subspan(at, count), reinterpret_cast<float*>(track.Frame->data[0]));
    std::ranges::copy(right.subspan(at, count), reinterpret_cast<float*>(track.Frame->data[1]));
    track.Frame->nb_samples = int(count);
    track.Frame->pts = track.Next;
    track.Next += std::int64_t(count);
    _inside->Encode(track, track.Frame);
  }
}

std::string MediaWriter::Finish() {
  for (auto* track : {_inside->Pictures.get(), _inside->Sound.get()}) {
    if (track) _inside->Encode(*track, nullptr);
  }
  Check(av_write_trailer(_inside->Format) == 0, "trailer");
  std::uint8_t* bytes = nullptr;
  const int size = avio_close_dyn_buf(std::exchange(_inside->Format->pb, nullptr), &bytes);
  std::string file(reinterpret_cast<char*>(bytes), std::size_t(size));
  av_free(bytes);
  return file;
}

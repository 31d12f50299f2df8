#include "lime/media/VideoFile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/pixdesc.h>
#include <libswresample/swresample.h>
}
#include <dlfcn.h>

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <numbers>
#include <thread>
#include <utility>
#include <vector>

namespace lime::media {
namespace {

// How far the threads decode ahead. Most files store sound and pictures of the same time close together; the larger
// limits (kMost…) are for files that store them far apart.
constexpr size_t kPictures = 6;
constexpr size_t kPackets = 60, kMostPacketBytes = 64 << 20;
constexpr int64_t kSound = VideoFile::kSoundRate * 3 / 2, kMostSound = VideoFile::kSoundRate * 60;
constexpr int64_t kKeptSound = VideoFile::kSoundRate * 2;  // sample frames kept after they were read, for seekSound()
constexpr double kLate = 100;

// FFmpeg depends on a hundred libraries, and loading them would take a good part of the game's start time. So FFmpeg is
// loaded lazily, for the first video. These function pointers have the names of FFmpeg's functions.
// clang-format off
#define FUNCTIONS(use) \
  use(av_dict_free) use(av_dict_set) use(av_find_best_stream) use(av_frame_alloc) use(av_frame_free) \
  use(av_guess_frame_rate) use(av_log_set_level) use(av_packet_alloc) use(av_packet_free) \
  use(av_packet_unref) use(av_pix_fmt_desc_get) use(av_read_frame) use(av_read_image_line2) \
  use(av_strerror) \
  use(avcodec_alloc_context3) use(avcodec_free_context) use(avcodec_open2) \
  use(avcodec_parameters_to_context) use(avcodec_receive_frame) use(avcodec_send_packet) \
  use(avformat_close_input) use(avformat_find_stream_info) use(avformat_open_input) use(swr_alloc_set_opts2) \
  use(swr_convert) use(swr_free) use(swr_get_out_samples) use(swr_init)
// clang-format on
#define DECLARE(name) decltype(&::name) name = nullptr;
FUNCTIONS(DECLARE)

constexpr const char* kDecoders = "libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR);

bool loadDecoders() {
  static const bool loaded = [] {
    void* const library = dlopen(kDecoders, RTLD_LAZY);  // also loads the libraries that it needs
    if (!library) return false;
    const auto find = [&](auto& function, const char* name) {
      function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(dlsym(library, name));
      return function != nullptr;
    };
#define FIND(name) find(name, #name)&&
    return FUNCTIONS(FIND) true;
  }();
  return loaded;
}

template <auto& release>
struct Release {
  template <class T>
  void operator()(T* one) const {
    release(&one);
  }
};
using Format = std::unique_ptr<AVFormatContext, Release<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Release<avcodec_free_context>>;
using Packet = std::unique_ptr<AVPacket, Release<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Release<av_frame_free>>;
using Resampler = std::unique_ptr<SwrContext, Release<swr_free>>;
using Picture = VideoFile::Picture;

std::string textOf(int error) {
  char text[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(error, text, sizeof text);
  return text;
}

// Opens the best stream of this kind for decoding. Returns null if there is none that can be decoded.
Codec openStream(AVFormatContext* format, AVMediaType kind, int threads, int& stream) {
  const AVCodec* decoder = nullptr;
  stream = av_find_best_stream(format, kind, -1, -1, &decoder, 0);
  if (stream < 0) return nullptr;
  Codec codec(avcodec_alloc_context3(decoder));
  codec->thread_count = threads;
  codec->pkt_timebase = format->streams[stream]->time_base;
  const bool opened = avcodec_parameters_to_context(codec.get(), format->streams[stream]->codecpar) >= 0 &&
                      avcodec_open2(codec.get(), decoder, nullptr) >= 0;
  if (!opened) stream = -1;
  return opened ? std::move(codec) : nullptr;
}

// Rotation for display, in quarter turns clockwise. The file stores it as a matrix.
int turnsOf(const AVStream* stream) {
#if LIBAVCODEC_VERSION_MAJOR < 61
  const AVPacketSideData* const first = stream->side_data;
  const int count = stream->nb_side_data;
#else
  const AVPacketSideData* const first = stream->codecpar->coded_side_data;
  const int count = stream->codecpar->nb_coded_side_data;
#endif
  int32_t matrix[9];
  const auto found = std::find_if(first, first + count, [](const AVPacketSideData& data) {
    return data.type == AV_PKT_DATA_DISPLAYMATRIX && data.size >= sizeof matrix;
  });
  if (found == first + count) return 0;
  std::memcpy(matrix, found->data, sizeof matrix);
  return static_cast<int>(std::lround(std::atan2(matrix[1], matrix[0]) * 2 / std::numbers::pi)) & 3;
}

void describeColors(Picture& picture, const AVFrame& frame, const AVPixFmtDescriptor& format) {
  if (format.flags & AV_PIX_FMT_FLAG_RGB) {
    picture.colors = {1, 0, 0, 0, 1, 0, 0, 0, 1};
    picture.black = {};
    return;
  }
  double red = 0.299, blue = 0.114;
  const bool unknown = frame.colorspace == AVCOL_SPC_UNSPECIFIED;
  if (frame.colorspace == AVCOL_SPC_BT709 || (unknown && frame.height >= 720)) {
    red = 0.2126;
    blue = 0.0722;
  } else if (frame.colorspace == AVCOL_SPC_BT2020_NCL || frame.colorspace == AVCOL_SPC_BT2020_CL) {
    red = 0.2627;
    blue = 0.0593;
  }
  const bool full = frame.color_range == AVCOL_RANGE_JPEG || std::string_view(format.name).starts_with("yuvj");
  const double light = full ? 1 : 255.0 / 219, color = full ? 1 : 255.0 / 224, green = 1 - red - blue;
  picture.colors = {light,
                    light,
                    light,
                    0,
                    -2 * blue * (1 - blue) / green * color,
                    2 * (1 - blue) * color,
                    2 * (1 - red) * color,
                    -2 * red * (1 - red) / green * color,
                    0};
  picture.black = {full ? 0 : 16.0 / 255, 128.0 / 255, 128.0 / 255};
}

// Converts a decoded frame. Returns null if the CPU can't read its format as planes (hardware, palette, bitstream).
std::shared_ptr<Picture> pictureOf(Frame frame) {
  const AVPixFmtDescriptor* const format = av_pix_fmt_desc_get(static_cast<AVPixelFormat>(frame->format));
  constexpr uint64_t kOpaque = AV_PIX_FMT_FLAG_HWACCEL | AV_PIX_FMT_FLAG_PAL | AV_PIX_FMT_FLAG_BITSTREAM;
  if (!format || format->flags & kOpaque || frame->width <= 0 || frame->height <= 0) return nullptr;
  auto picture = std::make_shared<Picture>();
  describeColors(*picture, *frame, *format);
  const double pixel = frame->sample_aspect_ratio.num > 0 ? av_q2d(frame->sample_aspect_ratio) : 1;
  picture->aspect = pixel * frame->width / frame->height;

  bool ready = format->nb_components >= 3;  // the decoder's planes can be used without a copy
  for (int i = 0; i < 3; ++i) {
    const bool colored = i > 0 && !(format->flags & AV_PIX_FMT_FLAG_RGB);
    VideoFile::Plane& plane = picture->planes[i];
    plane.width = colored ? AV_CEIL_RSHIFT(frame->width, format->log2_chroma_w) : frame->width;
    plane.height = colored ? AV_CEIL_RSHIFT(frame->height, format->log2_chroma_h) : frame->height;
    const AVComponentDescriptor& part = format->comp[i];
    if (!ready) continue;
    plane.data = frame->data[part.plane];
    plane.stride = frame->linesize[part.plane];
    ready = part.step == 1 && part.depth == 8 && plane.stride >= plane.width;
  }
  if (ready) {
    picture->memory = std::shared_ptr<AVFrame>(std::move(frame));
    return picture;
  }
  size_t size = 0;
  for (const VideoFile::Plane& plane : picture->planes) size += static_cast<size_t>(plane.width) * plane.height;
  auto bytes = std::make_shared<std::vector<uint8_t>>(size, 128);  // neutral colour, for greyscale pictures
  std::vector<uint16_t> line(frame->width);
  uint8_t* to = bytes->data();
  for (int i = 0; i < 3; ++i) {
    VideoFile::Plane& plane = picture->planes[i];
    plane.data = to;
    plane.stride = plane.width;
    const bool grey = format->nb_components < 3;
    for (int y = 0; y < plane.height; ++y, to += plane.width) {
      if (grey && i > 0) continue;
      av_read_image_line2(line.data(), const_cast<const uint8_t**>(frame->data), frame->linesize, format, 0, y, i,
                          plane.width, 0, sizeof line[0]);
      const int depth = format->comp[i].depth;
      for (int x = 0; x < plane.width; ++x)
        to[x] = static_cast<uint8_t>(depth > 8 ? line[x] >> (depth - 8) : line[x] << (8 - depth));
    }
  }
  picture->memory = std::move(bytes);
  return picture;
}

}  // namespace

struct VideoFile::Work {
  Format format;
  Codec pictureCodec, soundCodec;
  int pictureStream = -1, soundStream = -1;
  double start = 0;            // timestamp at which the file begins, in seconds
  double length = 0;           // in milliseconds; 0: unknown
  double pictureInterval = 0;  // milliseconds from one picture to the next
  int turns = 0;

  std::mutex mutex;  // guards the members from here to "damage"
  std::condition_variable_any changed;
  std::deque<Packet> packets;
  size_t packetBytes = 0;
  std::deque<std::shared_ptr<Picture>> pictures;
  double now = 0, picturesEnd = 0;
  std::deque<uint32_t> sound;  // sample frames: both channels in one number
  int64_t soundBegin = 0;      // position of sound[0], in sample frames
  int64_t soundNext = 0;       // position of the next readSound(), in sample frames
  bool allRead = false, allPicturesDecoded = false;
  std::string damage;

  int64_t soundEnd() const { return soundBegin + static_cast<int64_t>(sound.size()); }

  bool hasEnough() const {
    const int64_t ahead = soundEnd() - soundNext;
    return packetBytes > kMostPacketBytes || ahead > kMostSound ||
           (packets.size() >= kPackets && (soundStream < 0 || ahead >= kSound));
  }

  void read(std::stop_token stop);
  void decodeSound(const AVPacket* packet, AVFrame* frame);
  void addSound(AVFrame& frame);
  void appendSound(double time, const uint32_t* from, int64_t count);
  void decodePictures(std::stop_token stop);

  // The next fields are used only by the reader thread.
  Resampler resampler;
  int resampledRate = 0, resampledFormat = -1, resampledChannels = 0;
  std::vector<uint32_t> resampled;

  std::jthread reader, pictureDecoder;  // last, so that they end before the members that they use are destroyed
};

void VideoFile::Work::read(std::stop_token stop) {
  Packet packet(av_packet_alloc());
  Frame frame(av_frame_alloc());
  int result = 0;
  while (true) {
    {
      std::unique_lock lock(mutex);
      if (!changed.wait(lock, stop, [&] { return !hasEnough(); })) return;
    }
    if (stop.stop_requested()) return;
    result = av_read_frame(format.get(), packet.get());
    if (result < 0) break;
    if (packet->stream_index == soundStream) {
      decodeSound(packet.get(), frame.get());
      av_packet_unref(packet.get());
    } else if (packet->stream_index == pictureStream) {
      std::scoped_lock lock(mutex);
      packetBytes += packet->size;
      packets.push_back(std::exchange(packet, Packet(av_packet_alloc())));
      changed.notify_all();
    } else {
      av_packet_unref(packet.get());
    }
  }
  decodeSound(nullptr, frame.get());  // null flushes the decoder
  std::scoped_lock lock(mutex);
  allRead = true;
  if (result != AVERROR_EOF) damage = textOf(result);
  changed.notify_all();
}

void VideoFile::Work::decodeSound(const AVPacket* packet, AVFrame* frame) {
  if (!soundCodec) return;
  avcodec_send_packet(soundCodec.get(), packet);
  while (avcodec_receive_frame(soundCodec.get(), frame) >= 0) addSound(*frame);
}

void VideoFile::Work::addSound(AVFrame& frame) {
  // The sound's format may change within a file, which needs a new resampler.
  if (frame.sample_rate != resampledRate || frame.format != resampledFormat ||
      frame.ch_layout.nb_channels != resampledChannels) {
    resampledRate = frame.sample_rate;
    resampledFormat = frame.format;
    resampledChannels = frame.ch_layout.nb_channels;
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
    SwrContext* made = nullptr;
    swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, kSoundRate, &frame.ch_layout,
                        static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
    resampler.reset(made);
    if (made && swr_init(made) < 0) resampler.reset();
  }
  if (!resampler) return;
  const int room = swr_get_out_samples(resampler.get(), frame.nb_samples);
  if (room <= 0) return;
  resampled.resize(room);
  auto* to = reinterpret_cast<uint8_t*>(resampled.data());
  const int count =
      swr_convert(resampler.get(), &to, room, const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
  if (count <= 0) return;
  const AVStream& stream = *format->streams[soundStream];
  const int64_t stamp = frame.best_effort_timestamp;
  appendSound(stamp != AV_NOPTS_VALUE ? stamp * av_q2d(stream.time_base) - start : NAN, resampled.data(), count);
}

// Appends decoded sound at its timestamp, so that it stays in sync with the pictures: fills gaps with silence and drops
// overlaps. Ignores timestamps that are far off, because only damaged files have them.
void VideoFile::Work::appendSound(double time, const uint32_t* from, int64_t count) {
  constexpr double kSmall = kSoundRate / 50, kWild = kMostSound;
  std::scoped_lock lock(mutex);
  const double shift = time * kSoundRate - static_cast<double>(soundEnd());
  if (std::abs(shift) > kSmall && std::abs(shift) < kWild) {
    if (shift > 0) {
      sound.resize(sound.size() + static_cast<size_t>(shift));
    } else {
      const int64_t known = std::min(static_cast<int64_t>(-shift), count);
      from += known;
      count -= known;
    }
  }
  sound.insert(sound.end(), from, from + count);
}

void VideoFile::Work::decodePictures(std::stop_token stop) {
  const AVStream& stream = *format->streams[pictureStream];
  double time = 0;
  for (bool more = true; more;) {
    Packet packet;  // null flushes the decoder
    {
      std::unique_lock lock(mutex);
      if (!changed.wait(lock, stop, [&] { return !packets.empty() || allRead; })) return;
      more = !packets.empty();
      if (more) {
        packet = std::move(packets.front());
        packets.pop_front();
        packetBytes -= packet->size;
        changed.notify_all();
      }
      // If decoding is late, skips pictures that no other picture depends on.
      pictureCodec->skip_frame = time < now - kLate ? AVDISCARD_NONREF : AVDISCARD_DEFAULT;
    }
    if (stop.stop_requested()) return;
    avcodec_send_packet(pictureCodec.get(), packet.get());
    for (Frame frame(av_frame_alloc()); avcodec_receive_frame(pictureCodec.get(), frame.get()) >= 0;
         frame.reset(av_frame_alloc())) {
      const int64_t stamp = frame->best_effort_timestamp;
      const double next =
          stamp != AV_NOPTS_VALUE ? (stamp * av_q2d(stream.time_base) - start) * 1000 : time + pictureInterval;
      time = std::max(time, length > 0 ? std::min(next, length) : next);
      std::shared_ptr<Picture> picture = pictureOf(std::move(frame));
      if (!picture) continue;
      picture->time = time;
      picture->turns = turns;
      if (turns % 2) picture->aspect = 1 / picture->aspect;
      std::unique_lock lock(mutex);
      if (!changed.wait(lock, stop, [&] { return pictures.size() < kPictures; })) return;
      pictures.push_back(std::move(picture));
      picturesEnd = time + pictureInterval;
    }
  }
  std::scoped_lock lock(mutex);
  allPicturesDecoded = true;
}

std::shared_ptr<VideoFile> VideoFile::open(const std::string& path, std::string& error) {
  if (!loadDecoders()) {
    error = std::string(kDecoders) + " is missing";
    return nullptr;
  }
  av_log_set_level(AV_LOG_QUIET);  // a damaged file can cause thousands of equal messages
  // Allows only local files, because some formats contain network addresses to load from.
  AVDictionary* options = nullptr;
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  AVFormatContext* opened = nullptr;
  int result = avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, &options);
  av_dict_free(&options);
  auto work = std::make_unique<Work>();
  work->format.reset(opened);
  if (result >= 0) result = avformat_find_stream_info(opened, nullptr);
  if (result < 0) {
    error = textOf(result);
    return nullptr;
  }
  const int threads = std::clamp<int>(static_cast<int>(std::thread::hardware_concurrency()) / 2, 1, 4);
  work->pictureCodec = openStream(opened, AVMEDIA_TYPE_VIDEO, threads, work->pictureStream);
  if (!work->pictureCodec) {
    error = "there are no pictures in it that can be decoded";
    return nullptr;
  }
  work->soundCodec = openStream(opened, AVMEDIA_TYPE_AUDIO, 1, work->soundStream);
  if (opened->start_time != AV_NOPTS_VALUE) work->start = opened->start_time / double(AV_TIME_BASE);
  if (opened->duration > 0) work->length = opened->duration * 1000.0 / AV_TIME_BASE;
  work->turns = turnsOf(opened->streams[work->pictureStream]);
  const AVRational rate = av_guess_frame_rate(opened, opened->streams[work->pictureStream], nullptr);
  work->pictureInterval = rate.num > 0 && rate.den > 0 ? 1000 / av_q2d(rate) : 40;
  return std::shared_ptr<VideoFile>(new VideoFile(std::move(work)));
}

VideoFile::VideoFile(std::unique_ptr<Work> work) : work_(std::move(work)) {
  work_->reader = std::jthread([w = work_.get()](std::stop_token stop) { w->read(stop); });
  work_->pictureDecoder = std::jthread([w = work_.get()](std::stop_token stop) { w->decodePictures(stop); });
}

VideoFile::~VideoFile() = default;

bool VideoFile::isReady() {
  std::scoped_lock lock(work_->mutex);
  const int64_t ahead = work_->soundEnd() - work_->soundNext;
  const bool seen = !work_->pictures.empty() || ahead > kMostSound;
  const bool heard = work_->soundStream < 0 || ahead >= kSound || work_->allRead || work_->hasEnough();
  return work_->allPicturesDecoded || (seen && heard);
}

std::shared_ptr<const VideoFile::Picture> VideoFile::pictureAt(double time) {
  std::scoped_lock lock(work_->mutex);
  work_->now = time;
  std::shared_ptr<const Picture> found;
  while (!work_->pictures.empty() && work_->pictures.front()->time <= time) {
    found = std::move(work_->pictures.front());
    work_->pictures.pop_front();
  }
  if (found) work_->changed.notify_all();
  return found;
}

bool VideoFile::isOver(double time) {
  std::scoped_lock lock(work_->mutex);
  const double soundEnd = static_cast<double>(work_->soundEnd()) / kSoundRate * 1000;
  return work_->allRead && work_->allPicturesDecoded && work_->pictures.empty() &&
         time >= std::max(work_->picturesEnd, soundEnd);
}

std::string VideoFile::damage() {
  std::scoped_lock lock(work_->mutex);
  return work_->damage;
}

int VideoFile::readSound(uint8_t* to, int size) {
  std::scoped_lock lock(work_->mutex);
  Work& w = *work_;
  const int wanted = size / kSoundFrame;
  const int count = static_cast<int>(std::clamp<int64_t>(w.soundEnd() - w.soundNext, 0, wanted));
  const auto from = w.sound.begin() + (count ? w.soundNext - w.soundBegin : 0);
  for (int i = 0; i < count; ++i) std::memcpy(to + i * kSoundFrame, &from[i], kSoundFrame);
  // The decoder is late only if it may still find sound for this time. If the reader thread is far ahead and has found
  // no sound, the file has none here: returns silence, because the video's clock follows the sound and would otherwise
  // stop.
  const bool late = w.soundStream >= 0 && !w.allRead && !w.hasEnough() && w.packets.size() < kPackets;
  const int filled = late ? count : wanted;
  std::memset(to + count * kSoundFrame, 0, static_cast<size_t>(filled - count) * kSoundFrame);
  w.soundNext += filled;
  if (const int64_t old = std::min(w.soundNext - kKeptSound, w.soundEnd()) - w.soundBegin; old > 0) {
    w.sound.erase(w.sound.begin(), w.sound.begin() + old);
    w.soundBegin += old;
  }
  w.changed.notify_all();
  return filled * kSoundFrame;
}

double VideoFile::soundTime() {
  std::scoped_lock lock(work_->mutex);
  return static_cast<double>(work_->soundNext) / kSoundRate * 1000;
}

void VideoFile::seekSound(double time) {
  std::scoped_lock lock(work_->mutex);
  const auto place = static_cast<int64_t>(time / 1000 * kSoundRate);
  work_->soundNext = std::clamp(place, work_->soundBegin, std::max(work_->soundNext, work_->soundBegin));
}

}  // namespace lime::media

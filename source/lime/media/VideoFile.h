// A video file, decoded ahead on threads of its own: one reads the file and decodes its sound, the other its
// pictures. Each stops when enough is waiting.
//
// Plain data, without objects. Times are milliseconds from the video's beginning. Pictures stay as they are stored:
// one plane for brightness, two for colour, which are often smaller.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace lime::media {

class VideoFile {
 public:
  struct Plane {
    const uint8_t* data = nullptr;  // a byte a sample
    int width = 0, height = 0, stride = 0;
  };
  struct Picture {
    double time = 0;
    double aspect = 1;  // width to height as it is to be seen
    int turns = 0;      // quarters, clockwise: whoever films upright turns the camera
    std::array<Plane, 3> planes;
    // rgb = colors * (planes - black), all of them 0 to 1; the matrix column by column.
    std::array<double, 9> colors;
    std::array<double, 3> black;
    std::shared_ptr<const void> memory;
  };

  // Null, with the reason, when there is nothing that can be played.
  static std::shared_ptr<VideoFile> open(const std::string& path, std::string& error);
  ~VideoFile();  // waits for the threads
  VideoFile(const VideoFile&) = delete;

  // Enough has been decoded to begin without a hitch.
  bool isReady();
  // The picture for that moment; null when it is the one that was given last.
  std::shared_ptr<const Picture> pictureAt(double time);
  // Pictures and sound have ended by then.
  bool isOver(double time);
  // What ended the video too early, or nothing.
  std::string damage();

  // Stereo, signed 16 bit little endian. Silence goes on for ever behind the end.
  static constexpr int kSoundRate = 48000;
  static constexpr int kSoundFrame = 4;  // bytes
  int readSound(uint8_t* to, int size);  // less than asked for when the decoder is late
  double soundTime();                    // of what is read next
  void seekSound(double time);           // back by a second or two: the sound's player may begin again

 private:
  struct Work;
  explicit VideoFile(std::unique_ptr<Work> work);
  std::unique_ptr<Work> work_;
};

}  // namespace lime::media

// A video file, decoded ahead on threads of its own: one reads the file and decodes the sound, the other decodes the
// pictures (video frames). Each thread pauses when it is far enough ahead.
//
// Uses only plain data, so it doesn't need the global lock. Times are in milliseconds from the video's beginning.
// Pictures keep the file's colour format, usually YUV: one plane for brightness (luma) and two for colour (chroma),
// which are often smaller (subsampled).
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace lime::media {

class VideoFile {
 public:
  struct Plane {
    const uint8_t* data = nullptr;  // one byte per sample
    int width = 0, height = 0, stride = 0;
  };
  struct Picture {
    double time = 0;
    double aspect = 1;  // width / height on the screen, after the rotation
    int turns = 0;      // quarter turns clockwise to show it upright: phones store upright videos rotated
    std::array<Plane, 3> planes;
    // Conversion to RGB: rgb = colors * (planes - black), with values from 0 to 1. "colors" is a 3x3 matrix in
    // column-major order.
    std::array<double, 9> colors;
    std::array<double, 3> black;
    std::shared_ptr<const void> memory;
  };

  // Returns null and sets "error" if the file can't be played.
  static std::shared_ptr<VideoFile> open(const std::string& path, std::string& error);
  ~VideoFile();  // waits for the threads
  VideoFile(const VideoFile&) = delete;

  // Whether enough is decoded to start playing without interruptions.
  bool isReady();
  // The picture to show at this time; null if there is no new picture since the last call.
  std::shared_ptr<const Picture> pictureAt(double time);
  // Whether both pictures and sound have ended at this time.
  bool isOver(double time);
  // The error that ended the video too early; empty if there was none.
  std::string damage();

  // ---- Sound: stereo, 16-bit PCM, little endian, followed by endless silence
  static constexpr int kSoundRate = 48000;
  static constexpr int kSoundFrame = 4;  // bytes per sample frame (both channels)
  int readSound(uint8_t* to, int size);  // returns the bytes read: less than "size" if the decoder is late
  double soundTime();                    // position of the next readSound()
  void seekSound(double time);           // only back, by 2 s at most: after a pause, unheard sound is read again

 private:
  struct Work;
  explicit VideoFile(std::unique_ptr<Work> work);
  std::unique_ptr<Work> work_;
};

}  // namespace lime::media

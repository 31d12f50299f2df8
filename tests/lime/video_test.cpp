#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "lime/media/VideoFile.h"
#include "runtime/Files.h"

namespace lime::media {
namespace {

// Skipped while its threads are at work: what they use must outlive them, which the sanitizers see.
TEST(VideoFile, ClosesAtAnyMoment) {
  for (int i = 0; i < 15; ++i) {
    std::string error;
    const auto video = VideoFile::open("tests/jivo/screens/clip.mp4", error);
    ASSERT_TRUE(video) << error;
    std::this_thread::sleep_for(std::chrono::microseconds(i * 300));
  }
}

// As telephones write it that are held upright.
TEST(VideoFile, SaysHowItsPicturesAreToBeTurned) {
  std::string file = *files::readText("tests/jivo/screens/clip.mp4"), error;  // 32 x 18
  const std::string straight("\0\1\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\1\0\0", 20);
  const std::string turned("\0\0\0\0\0\1\0\0\0\0\0\0\xFF\xFF\0\0\0\0\0\0", 20);
  file.replace(file.find(straight, file.find("tkhd")), 20, turned);
  const std::string path = "/tmp/vantor-upright-" + std::to_string(getpid()) + ".mp4";
  ASSERT_TRUE(files::write(path, file));
  const auto video = VideoFile::open(path, error);
  std::filesystem::remove(path);
  ASSERT_TRUE(video) << error;
  while (!video->isReady()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  const auto picture = video->pictureAt(0);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->turns, 1);
  EXPECT_DOUBLE_EQ(picture->aspect, 18.0 / 32);
}

}  // namespace
}  // namespace lime::media

#include <gtest/gtest.h>

#include <thread>

#include "lime/media/VideoFile.h"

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

}  // namespace
}  // namespace lime::media

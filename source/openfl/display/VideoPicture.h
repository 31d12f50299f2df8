// The current frame of a video. Its planes (usually YUV: brightness and colour) are uploaded to the GPU as they were
// decoded, and a shader converts them to RGB.
#pragma once

#include "lime/media/VideoFile.h"
#include "openfl/display/Canvas.h"

namespace openfl::display {

class GraphicsShader;

class VideoPicture {
 public:
  VideoPicture();
  ~VideoPicture();
  void show(const lime::media::VideoFile::Picture& picture);
  // Fits the frame into the area (letterboxing: black bars if the aspect ratios differ). Draws nothing before the first
  // frame.
  void draw(Canvas& canvas, const RenderTransform& at, double width, double height);

 private:
  Ref<GraphicsShader> shader_;
  Ref<BitmapData> planes_[3];
  std::array<double, 9> colors_{};
  double aspect_ = 1;
  int turns_ = 0;
};

}  // namespace openfl::display

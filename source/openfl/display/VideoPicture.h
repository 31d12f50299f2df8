// What a video shows just now. Its planes go to the graphics card as they come from the file, and a shader makes the
// colours.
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
  // Fills the area, with black at the sides where the shapes differ. Nothing before the first picture.
  void draw(Canvas& canvas, const RenderTransform& at, double width, double height);

 private:
  Ref<GraphicsShader> shader_;
  Ref<BitmapData> planes_[3];
  std::array<double, 9> colors_{};
  double aspect_ = 1;
  int turns_ = 0;
};

}  // namespace openfl::display

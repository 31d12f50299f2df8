// What a video shows just now, on the graphics card. The planes go there as they come from the file, and a shader
// makes an ordinary picture of them.
#pragma once

#include "lime/media/VideoFile.h"
#include "openfl/renderer/Program.h"
#include "openfl/renderer/Texture.h"
#include "runtime/runtime.h"

namespace openfl::display {

class BitmapData;

class VideoPicture {
 public:
  VideoPicture();
  ~VideoPicture();
  void show(const lime::media::VideoFile::Picture& picture);
  // Null before the first one, and without a graphics card.
  const Ref<BitmapData>& bitmap() const { return bitmap_; }

 private:
  renderer::Program program_;
  renderer::Texture planes_[3];
  Ref<BitmapData> bitmap_;
};

}  // namespace openfl::display

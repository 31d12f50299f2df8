#include "jivo/backend/system/OptimizedBitmapData.h"

#include "lime/app/MainThread.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"

namespace jivo::backend::system {

void OptimizedBitmapData::__fromImage(const Ref<lime::graphics::Image>& image) {
  BitmapData::__fromImage(image);
  Ref<openfl::display::Stage> stage = openfl::Lib::current->stage;
  if (!image || !stage || !stage->context3D) return;
  if (lime::app::isMainThread()) return disposeImage();
  // A script is preloading the bitmap on another thread, which has no graphics context and may still read the pixels.
  // So the main thread uploads the texture, and the pixels are kept.
  lime::app::onMainThread([loaded = Ref(this)] { loaded->getTexture(); });
}

}  // namespace jivo::backend::system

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
  // Scripts load ahead on other threads, which don't reach the graphics card and may still read the pixels.
  lime::app::onMainThread([loaded = Ref(this)] { loaded->getTexture(); });
}

}  // namespace jivo::backend::system

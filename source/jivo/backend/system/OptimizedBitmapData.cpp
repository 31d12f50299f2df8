#include "jivo/backend/system/OptimizedBitmapData.h"

#include "lime/app/MainThread.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"

namespace jivo::backend::system {

void OptimizedBitmapData::__fromImage(const Ref<lime::graphics::Image>& image) {
  BitmapData::__fromImage(image);
  Ref<openfl::display::Stage> stage = openfl::Lib::current->stage;
  if (!image || !stage || !stage->context3D) return;
  // Only the main thread reaches the graphics card. Scripts load ahead on others.
  if (lime::app::isMainThread()) return disposeImage();
  lime::app::onMainThread([loaded = Ref(this)] { loaded->disposeImage(); });
}

}  // namespace jivo::backend::system

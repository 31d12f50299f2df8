#include "jivo/backend/system/OptimizedBitmapData.h"

#include "lime/graphics/Image.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "openfl/display3D/Context3D.h"

namespace jivo::backend::system {

void OptimizedBitmapData::__fromImage(const Ref<lime::graphics::Image>& image) {
  BitmapData::__fromImage(image);
  Ref<openfl::display::Stage> stage = openfl::Lib::current->stage;
  if (!image || !stage || !stage->context3D) return;
  getTexture(stage->context3D);
  disposeImage();
}

}  // namespace jivo::backend::system

#include "jivo/backend/system/Notice.h"

#include <algorithm>

#include "jivo/backend/system/Main.h"
#include "openfl/display/Stage.h"

namespace jivo::backend::system {

using namespace openfl::text;

// Shows a notice. If the previous notice is still visible, replaces it by one that contains both texts.
void Notice::show(const String& text) {
  static Ref<Notice> latest;
  String all = text;
  if (latest && latest->parent) {
    const String before = latest->text;
    all = before.indexOf(text) < 0 ? before + "\n\n"_s + text : before;
    latest->parent->removeChild(latest);
  }
  Main::instance->addChild(latest = make<Notice>(all));
}

void Notice::construct(const String& text, int milliseconds) {
  TextField::construct();
  auto format = make<TextFormat>("assets/fonts/vcr.ttf"_s, 16, 0xffffff);
  format->align = TextFormatAlign::CENTER;
  defaultTextFormat = format;
  multiline = wordWrap = background = true;
  backgroundColor = 0xa02020;
  selectable = mouseEnabled = false;
  autoSize = TextFieldAutoSize::LEFT;
  this->text = text;
  remaining_ = milliseconds;
  place();
}

void Notice::__enterFrame(int deltaTime) {
  remaining_ -= std::min(deltaTime, 100);  // a long frame, in which a screen opens, must not use up the notice's time
  if (remaining_ <= 0) {
    parent->removeChild(this);
    return;
  }
  place();
}

void Notice::place() {
  const auto& stage = Main::instance->stage;
  width = std::min(stage->stageWidth, 900);
  x = (stage->stageWidth - width) / 2;
  y = stage->stageHeight - height;
}

}  // namespace jivo::backend::system

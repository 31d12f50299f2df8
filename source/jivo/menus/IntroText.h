// What the title screen's intro shows at one beat, in place of what stood there before.
#pragma once

#include "runtime/runtime.h"

namespace jivo::menus {

class IntroText : public Object {
 public:
  using Self = IntroText;
  void construct(const Array<Value>& lines = nullptr) { this->lines = lines; }

  // Texts, in which {introText1}, {introText2} … are the parts of the intro's random line, and pictures: records of
  // path, scale, flipX, flipY.
  OPTIONAL Array<Value> lines = Array<Value>::make();

  virtual void show();  // on the title screen that is open
};

}  // namespace jivo::menus

// Text and pictures that the title screen's intro shows from a certain beat on. They replace the previous text and
// pictures.
#pragma once

#include "runtime/runtime.h"

namespace jivo::menus {

class IntroText : public Object {
 public:
  using Self = IntroText;
  void construct(const Array<Value>& lines = nullptr) { this->lines = lines; }

  // Strings, and a record for each picture: path, scale, flipX, flipY. In the strings, {introText1}, {introText2} …
  // stand for the parts of the intro's random line.
  OPTIONAL Array<Value> lines = Array<Value>::make();

  virtual void show();  // throws if the title screen isn't open
};

}  // namespace jivo::menus

// Notification (toast) at the bottom of the window. It stays visible when the screen changes, and disappears after some
// seconds.
#pragma once

#include "openfl/text/TextField.h"

namespace jivo::backend::system {

class Notice : public openfl::text::TextField {
 public:
  HIDDEN static void show(const String& text);

  void construct(const String& text, int milliseconds = 12000);
  void __enterFrame(int deltaTime) override;

 private:
  void place();
  int remaining_ = 0;  // time until the notice disappears, in milliseconds
};

}  // namespace jivo::backend::system

// The player's input in one frame.
#pragma once

#include "runtime/runtime.h"

namespace flixel::system::replay {

class CodeValuePair : public Object {
 public:
  void construct(int code = 0, int value = 0) {
    this->code = code;
    this->value = value;
  }
  int code = 0;   // key code
  int value = 0;  // FlxInputState of the key
};

class MouseRecord : public Object {
 public:
  void construct(int x = 0, int y = 0, int button = 0, int wheel = 0) {
    this->x = x;
    this->y = y;
    this->button = button;
    this->wheel = wheel;
  }
  int x = 0, y = 0;  // mouse position in game pixels, independent of cameras
  int button = 0;    // FlxInputState of the left mouse button
  int wheel = 0;
};

class FrameRecord : public Object {
 public:
  int frame = 0;
  Array<Ref<CodeValuePair>> keys;  // null: none
  Ref<MouseRecord> mouse;          // null: unchanged

  Ref<FrameRecord> create(int frame, const Array<Ref<CodeValuePair>>& keys = {}, const Ref<MouseRecord>& mouse = {});
  // Returns one line of text: frame, keys (code:state) and mouse (x, y, button, wheel), such as
  // "12k65:1,66:2m100,50,0,0".
  virtual String save();
  virtual Ref<FrameRecord> load(const String& data);
  void destroy() {
    keys = nullptr;
    mouse = nullptr;
  }
};

}  // namespace flixel::system::replay

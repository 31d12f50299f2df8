// Somebody who uses the chat client.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::backend::utils {

class DUser : public Object {
 public:
  String handle;  // the name, with the number that old accounts have: ann#42
  String userId;
  String username;
  int discriminator = 0;
  String avatar;
  String globalName;  // the one to show
  bool bot = false;
  int flags = 0;
  int premiumType = 0;

  void construct() {}
  static Ref<DUser> init(const Record& user);  // as the chat client tells of somebody
  // Waits for it: ask from a thread.
  Ref<openfl::display::BitmapData> getAvatar(int size = 256);
};

}  // namespace jivo::backend::utils

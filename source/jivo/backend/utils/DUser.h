// User of the chat client.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::backend::utils {

class DUser : public Object {
 public:
  String handle;  // username, with the discriminator of old accounts: ann#42
  String userId;
  String username;
  int discriminator = 0;
  String avatar;
  String globalName;  // display name
  bool bot = false;
  int flags = 0;
  int premiumType = 0;

  void construct() {}
  static Ref<DUser> init(const Record& user);  // "user": record from the chat client
  // Downloads the user's picture. Blocks during the download: don't call it on the main thread.
  Ref<openfl::display::BitmapData> getAvatar(int size = 256);
};

}  // namespace jivo::backend::utils

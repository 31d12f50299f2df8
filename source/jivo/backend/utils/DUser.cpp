/*
 * Turns a user record from the chat client into an object with a display handle, and fetches the
 * user's picture as a bitmap.
 */
#include "jivo/backend/utils/DUser.h"

#include "jivo/backend/utils/HttpUtil.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Std.h"

namespace jivo::backend::utils {

Ref<DUser> DUser::init(const Record& user) {
  Ref<DUser> made = make<DUser>();
  // Without a record the result is an object with default values, not null.
  if (!user) return made;
  made->userId = user.get<String>("id");
  made->username = user.get<String>("username");
  made->avatar = user.get<String>("avatar");
  made->globalName = user.get<String>("global_name");
  made->discriminator = Std::readInt(user.get<String>("discriminator").view()).value_or(0);
  made->bot = user.get<bool>("bot");
  made->flags = user.get<int>("flags");
  made->premiumType = user.get<int>("premium_type");
  // With the discriminator "1234" the handle is ann#1234; if it is "0", missing or unreadable, it
  // is just ann.
  made->handle = made->username;
  if (made->discriminator != 0) made->handle += "#"_s + Value(made->discriminator).toString();
  return made;
}

// Needs userId and avatar, which init() fills only if it was given a record.
Ref<openfl::display::BitmapData> DUser::getAvatar(int size) {
  return openfl::display::BitmapData::fromBytes(HttpUtil::requestBytes(
      "https://cdn.discordapp.com/avatars/"_s + userId + "/"_s + avatar + ".png?size="_s + Value(size).toString()));
}

}  // namespace jivo::backend::utils

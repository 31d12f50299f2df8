#pragma once

#include "openfl/net/SharedObject.h"

namespace flixel::util {

// Saved data of the framework, in a folder of its own, so that it is separate from the saved data of mods.
class FlxSharedObject : public openfl::net::SharedObject {
 public:
  static Ref<openfl::net::SharedObject> getLocal(const String& name, const String& localPath = nullptr,
                                                 bool secure = false) {
    return SharedObject::getLocal(name, localPath ? "flixel/" + localPath : "flixel"_s, secure);
  }
};

}  // namespace flixel::util

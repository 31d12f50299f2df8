/*
 * Holds a version as three numbers and joins them with dots; omitted parts are 0, so construct(1,
 * 2) gives "1.2.0".
 */
#pragma once

#include "runtime/runtime.h"

namespace flixel::system {

class FlxVersion : public Object {
 public:
  void construct(int major = 0, int minor = 0, int patch = 0) {
    this->major = major;
    this->minor = minor;
    this->patch = patch;
  }
  int major = 0, minor = 0, patch = 0;
  String toString() override {
    return std::to_string(major) + "." + std::to_string(minor) + "." + std::to_string(patch);
  }
};

}  // namespace flixel::system

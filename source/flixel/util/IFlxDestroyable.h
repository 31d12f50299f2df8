#pragma once

namespace flixel::util {

// What has to be told when it is no longer needed.
class IFlxDestroyable {
 public:
  virtual ~IFlxDestroyable() = default;
  virtual void destroy() = 0;
};

}  // namespace flixel::util

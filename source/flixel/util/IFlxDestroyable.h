#pragma once

namespace flixel::util {

// An object that must be destroyed explicitly when it is no longer needed.
class IFlxDestroyable {
 public:
  virtual ~IFlxDestroyable() = default;
  virtual void destroy() = 0;
};

}  // namespace flixel::util

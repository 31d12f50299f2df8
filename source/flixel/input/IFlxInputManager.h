// An input device, which is updated once per frame, before plugins and states.
#pragma once

namespace flixel::input {

class IFlxInputManager {
 public:
  virtual ~IFlxInputManager() = default;
  virtual void reset() = 0;
  virtual void update() = 0;
  virtual void onFocus() = 0;
  virtual void onFocusLost() = 0;
  virtual void destroy() = 0;
};

}  // namespace flixel::input

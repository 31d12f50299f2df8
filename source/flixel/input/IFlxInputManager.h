// A device whose state is brought up to date once a frame, before anything else sees it.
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

// Gives the mouse to one extended sprite at a time.
#pragma once

#include "flixel/addons/display/FlxExtendedSprite.h"

namespace flixel::addons::plugin {

class FlxMouseControl : public FlxBasic {
 public:
  using FlxExtendedSprite = display::FlxExtendedSprite;
  static inline bool isDragging = false;
  static inline Ref<display::FlxExtendedSprite> dragTarget, clickTarget;  // while it is held
  static inline Ref<FlxRect> mouseZone;         // outside of it the mouse lets go of everything
  static inline double speedX = 0, speedY = 0;  // of the mouse, in pixels a second

  static void addToStack(const Ref<display::FlxExtendedSprite>& sprite);
  static void removeFromStack(const Ref<display::FlxExtendedSprite>& sprite);
  static void clear();
  void update(double elapsed) override;
  void destroy() override;

 private:
  static void letGo();
  static inline std::vector<Ref<FlxExtendedSprite>> stack_;
};

}  // namespace flixel::addons::plugin

// Plugin that passes the mouse's clicks and drags to one FlxExtendedSprite at a time.
#pragma once

#include "flixel/addons/display/FlxExtendedSprite.h"

namespace flixel::addons::plugin {

class FlxMouseControl : public FlxBasic {
 public:
  using FlxExtendedSprite = display::FlxExtendedSprite;
  static inline bool isDragging = false;
  static inline Ref<display::FlxExtendedSprite> dragTarget, clickTarget;  // null while no sprite is dragged or pressed
  static inline Ref<FlxRect> mouseZone;         // if the mouse leaves it, the held sprite is released; null: no limit
  static inline double speedX = 0, speedY = 0;  // of the mouse, in pixels per second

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

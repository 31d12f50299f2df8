/*
 * Finds the sprite under a mouse press and tells it about the press and the later release.
 * addToStack() registers the plugin, and update() lets go of the old target, searches the list and
 * then checks for a drag. Targets and list are static, so one sprite at most is held in the whole
 * game.
 */
#include "flixel/addons/plugin/FlxMouseControl.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"

namespace flixel::addons::plugin {

void FlxMouseControl::addToStack(const Ref<FlxExtendedSprite>& sprite) {
  if (!FlxG::plugins->get(classOf<FlxMouseControl>())) FlxG::plugins->add(make<FlxMouseControl>());
  if (std::find(stack_.begin(), stack_.end(), sprite) == stack_.end()) stack_.push_back(sprite);
}

void FlxMouseControl::removeFromStack(const Ref<FlxExtendedSprite>& sprite) {
  if (clickTarget == sprite) clickTarget = dragTarget = nullptr;
  isDragging = static_cast<bool>(dragTarget);
  std::erase(stack_, sprite);
}

void FlxMouseControl::clear() {
  stack_.clear();
  clickTarget = dragTarget = nullptr;
  isDragging = false;
}

void FlxMouseControl::destroy() {
  clear();
  FlxBasic::destroy();
}

void FlxMouseControl::letGo() {
  // Both targets are cleared before mouseReleased() runs, so code called from it already finds no
  // held sprite.
  Ref<FlxExtendedSprite> held = std::exchange(clickTarget, nullptr);
  dragTarget = nullptr;
  isDragging = false;
  if (held) held->mouseReleased();
}

void FlxMouseControl::update(double elapsed) {
  if (!FlxG::mouse) return;
  if (elapsed > 0) {
    speedX = FlxG::mouse->get_deltaScreenX() / elapsed;
    speedY = FlxG::mouse->get_deltaScreenY() / elapsed;
  }
  if (mouseZone && !mouseZone->containsXY(FlxG::mouse->x, FlxG::mouse->y)) return letGo();
  if (FlxG::mouse->get_justReleased()) letGo();
  if (!FlxG::mouse->get_justPressed()) return;
  letGo();
  // On equal priority the later entry wins: of hit sprites with 2, 5 and 5, the third is chosen.
  for (const Ref<FlxExtendedSprite>& sprite : stack_)
    if (sprite->hit() && (!clickTarget || sprite->priorityID >= clickTarget->priorityID)) clickTarget = sprite;
  // The local reference keeps the sprite alive even if mousePressed() leads to its removal, which
  // is why clickTarget is tested again below.
  if (Ref<FlxExtendedSprite> target = clickTarget) target->mousePressed();
  if (clickTarget && clickTarget->isDragged) dragTarget = clickTarget;
  isDragging = static_cast<bool>(dragTarget);
}

}  // namespace flixel::addons::plugin

/*
 * Lets the mouse select and change objects of the running state through a set of tools. In each
 * frame update() first drops objects that no longer exist, then runs the Pointer, then the active
 * tool, so a tool works on the selection as the latest click left it. The tools share that
 * selection through their reference to the Interaction, and draw() outlines it on the cameras of
 * each object.
 */
#include "flixel/system/debug/interaction/Interaction.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "openfl/display/DrawList.h"

namespace flixel::system::debug::interaction {

using input::keyboard::FlxKey;

void Interaction::construct() {
  FlxBasic::construct();
  addTool(make<tools::Pointer>());
  addTool(make<tools::Mover>());
  addTool(make<tools::Eraser>());
  addTool(make<tools::Transform>());
}

// init() gives the tool its reference back to this object; without it, the built-in tools do
// nothing. destroy() cuts the link again.
void Interaction::addTool(const Ref<tools::Tool>& tool) { tools.push(tool->init(this)); }

// The old tool is switched off before the new one is switched on. Null leaves no tool active.
// Passing the active tool again runs both steps, so a tool that acts in activate(), such as the
// Eraser, acts once more.
void Interaction::setActiveTool(const Ref<tools::Tool>& tool) {
  if (activeTool) activeTool->deactivate();
  activeTool = tool;
  if (tool) tool->activate();
}

Ref<tools::Tool> Interaction::getTool(const String& name) {
  for (const Ref<tools::Tool>& tool : tools)
    if (tool->name == name) return tool;
  return nullptr;
}

Ref<FlxObject> Interaction::findItemAt(double x, double y, const Ref<group::FlxTypedGroup>& group) {
  const Ref<group::FlxTypedGroup> in = group ? group : FlxG::get_state().as<group::FlxTypedGroup>();
  // Runs from the last member to the first, because later members are drawn on top. A nested group
  // is searched in place of being tested itself; if nothing in it matches, the search goes on with
  // the member below it.
  for (int i = in ? in->length.get() : 0; i-- > 0;) {
    const Ref<FlxBasic> member = in->members[i];
    if (!member || !member->exists || !member->visible) continue;
    if (Ref<group::FlxTypedGroup> inner = group::groupOf(member)) {
      if (Ref<FlxObject> found = findItemAt(x, y, inner)) return found;
    } else if (auto object = member.as<FlxObject>(); object && object->overlapsPoint(FlxPoint::weak(x, y))) {
      return object;
    }
  }
  return nullptr;
}

void Interaction::update(double) {
  // Walks a copy, since remove() changes the array during the loop.
  for (const Ref<FlxObject>& item : selectedItems.copy())
    if (!item || !item->exists) selectedItems.remove(item);
  // The comparison with the active tool keeps the Pointer from running twice in a frame when it is
  // the active one.
  if (Ref<tools::Tool> pointer = getTool("Pointer"); pointer && pointer != activeTool) pointer->update();
  if (Ref<tools::Tool> tool = activeTool) tool->update();
}

void Interaction::draw() {
  static const Ref<math::FlxMatrix> place = make<math::FlxMatrix>();
  for (const Ref<FlxObject>& item : selectedItems)
    for (const Ref<FlxCamera>& camera : item->get_cameras()) {
      // Each camera needs its own position, as the same object can appear at different places on
      // different cameras.
      const Ref<FlxBasePoint> at = item->getScreenPosition(nullptr, camera);
      const double wide = item->width, high = item->height;
      // Four filled bars, one pixel thick, form the outline inside the object's bounds. For an
      // object of 32 by 16, the bottom bar is at y = 15 and the right bar at x = 31.
      for (const auto& [x, y, w, h] : {std::array{0.0, 0.0, wide, 1.0},
                                       {0.0, high - 1, wide, 1.0},
                                       {0.0, 0.0, 1.0, high},
                                       {wide - 1, 0.0, 1.0, high}})
        camera->list().fillRect(*place, at->x + x, at->y + y, w, h, 0xff40c0ff);
      at->put();
    }
}

void Interaction::destroy() {
  for (const Ref<tools::Tool>& tool : tools) tool->destroy();
  tools.clear();
  activeTool = nullptr;
  clearSelection();
  FlxBasic::destroy();
}

namespace tools {

static bool shift() { return FlxG::keys && FlxG::keys->checkStatus(FlxKey::SHIFT, input::FlxInputState::PRESSED); }

Ref<Tool> Tool::init(const Ref<Interaction>& owner) {
  brain = owner;
  return this;
}

void Pointer::update() {
  if (!brain || !FlxG::mouse || !FlxG::mouse->justPressed) return;
  const Ref<FlxObject> found = brain->findItemAt(FlxG::mouse->x, FlxG::mouse->y);
  // A click on an object that is already selected keeps the whole selection, so that several
  // objects can be dragged together. Without Shift, a click elsewhere starts a new selection, or
  // an empty one if nothing was hit.
  if (!shift() && !(found && brain->selectedItems.contains(found))) brain->clearSelection();
  if (found && !brain->selectedItems.contains(found)) brain->selectedItems.push(found);
}

void Mover::update() {
  // Skips the frame of the press itself, so that mouse movement from before the press doesn't
  // shift the objects.
  if (!brain || !FlxG::mouse || !FlxG::mouse->pressed || FlxG::mouse->justPressed) return;
  for (const Ref<FlxObject>& item : brain->selectedItems)
    item->setPosition(item->x + FlxG::mouse->deltaX, item->y + FlxG::mouse->deltaY);
}

// Works once, at activation, instead of in each frame, and leaves the selection empty.
void Eraser::activate() {
  if (!brain) return;
  for (const Ref<FlxObject>& item : brain->selectedItems.copy()) {
    item->kill();
    if (shift() && FlxG::state) FlxG::state->remove(item, true);
  }
  brain->clearSelection();
}

void Transform::update() {
  if (!brain || !FlxG::mouse || !FlxG::mouse->pressed || FlxG::mouse->justPressed) return;
  // One pixel to the right turns an object by one degree, or adds 0.01 to both scales with Shift:
  // 25 pixels add 0.25. Objects that aren't sprites have no scale, so Shift leaves them unchanged.
  const double way = FlxG::mouse->deltaX;
  for (const Ref<FlxObject>& item : brain->selectedItems) {
    const auto sprite = item.as<FlxSprite>();
    if (!shift())
      item->angle += way;
    else if (sprite)
      sprite->scale->set(sprite->scale->x + way / 100, sprite->scale->y + way / 100);
  }
}

}  // namespace tools

}  // namespace flixel::system::debug::interaction

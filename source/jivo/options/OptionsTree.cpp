/*
 * Keeps the open screens as a stack in which the last member gets the input. Adding or closing a
 * screen changes the stack first and then calls the handlers, so they see the new last screen. A
 * closed screen leaves the members and waits in lastMenu until the next change destroys it.
 */
#include "jivo/options/OptionsTree.h"

#include "jivo/options/OptionsScreen.h"
#include "jivo/options/TreeMenu.h"

namespace jivo::options {

using flixel::FlxBasic;

Ref<OptionsScreen> OptionsTree::top() {
  return members && !members.isEmpty() ? members.last().as<OptionsScreen>() : nullptr;
}

// The player couldn't close a null or destroyed screen, so it must not stay open.
static bool isUnusable(const Ref<FlxBasic>& screen) { return !screen || screen->destroyed; }

Ref<FlxBasic> OptionsTree::add(const Ref<FlxBasic>& screen) {
  FlxTypedGroup::add(screen);
  if (isUnusable(screen)) return remove(screen, true);
  setup(screen.as<OptionsScreen>());
  // Must follow setup(): if the closing screen is the one being reopened, its destroy() has to
  // find it open.
  clearLastMenu();
  onMenuChange();
  return screen;
}

Ref<FlxBasic> OptionsTree::insert(int position, const Ref<FlxBasic>& screen) {
  const Ref<OptionsScreen> before = top();
  FlxTypedGroup::insert(position, screen);
  if (isUnusable(screen)) return remove(screen, true);
  setup(screen.as<OptionsScreen>());
  if (top() != before) onMenuChange();
  return screen;
}

void OptionsTree::setup(const Ref<OptionsScreen>& screen) {
  screen->onClose = Function(this, &OptionsTree::__subMenuClose);
  screen->id = members.indexOf(screen);
  screen->parent = this;
  screen->__firstFrame = true;
  screen->update(0);  // moves the options to their positions before the first frame
}

void OptionsTree::__subMenuClose(const Ref<OptionsScreen>& screen) {
  clearLastMenu();
  lastMenu = screen;
  remove(screen, true);
  onMenuChange();
  onMenuClose(screen);
}

void OptionsTree::clearLastMenu() {
  // The field is cleared before destroy() runs, so it never refers to a destroyed screen.
  if (Ref<OptionsScreen> closed = std::exchange(lastMenu, nullptr)) closed->destroy();
}

void OptionsTree::update(double elapsed) {
  if (Ref<OptionsScreen> open = top()) open->update(elapsed);
}

void OptionsTree::draw() {
  FlxTypedGroup::draw();
  if (Ref<OptionsScreen> closed = lastMenu) closed->draw();
}

void OptionsTree::destroy() {
  FlxTypedGroup::destroy();
  // The closed screen is no longer a member, so the base class doesn't destroy it.
  clearLastMenu();
}

}  // namespace jivo::options

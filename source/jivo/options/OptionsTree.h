// The open screens of a tree menu, from left to right. Only the last screen is updated. A closed screen is still drawn
// while the camera moves away from it.
#pragma once

#include "flixel/group/FlxTypedGroup.h"

namespace jivo::options {

class OptionsScreen;
class TreeMenu;

class OptionsTree : public flixel::FlxTypedGroup {
 public:
  using Self = OptionsTree;

  Ref<OptionsScreen> lastMenu;
  Ref<TreeMenu> treeParent;
  Function onMenuChange = [] {};               // called when another screen becomes the last screen
  Function onMenuClose = [](const Value&) {};  // called with the closed screen

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  Ref<flixel::FlxBasic> add(const Ref<flixel::FlxBasic>& screen) override;
  Ref<flixel::FlxBasic> insert(int position, const Ref<flixel::FlxBasic>& screen) override;
  virtual void setup(const Ref<OptionsScreen>& screen);
  virtual void __subMenuClose(const Ref<OptionsScreen>& screen);
  virtual void clearLastMenu();

  HIDDEN Ref<OptionsScreen> top();  // the last open screen; null if none is open
};

}  // namespace jivo::options

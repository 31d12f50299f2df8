// What the mouse does to the objects of a running game. A tool works on what is selected.
#pragma once

#include "flixel/FlxObject.h"

namespace flixel::system::debug::interaction {
class Interaction;
}

namespace flixel::system::debug::interaction::tools {

class Tool : public Object {
 public:
  using Self = Tool;
  void construct() {}
  virtual Ref<Tool> init(const Ref<Interaction>& brain);
  String name = "";
  Ref<Interaction> brain;
  bool active = false;
  virtual void activate() { active = true; }
  virtual void deactivate() { active = false; }
  virtual void update() {}  // in each frame while it is active
  virtual void destroy() { brain = nullptr; }
};

// Selects what is clicked; with Shift more and more.
class Pointer : public Tool {
 public:
  void construct() { name = "Pointer"; }
  void update() override;
};

// Drags it.
class Mover : public Tool {
 public:
  void construct() { name = "Mover"; }
  void update() override;
};

// Kills it, or with Shift also takes it out of its group.
class Eraser : public Tool {
 public:
  void construct() { name = "Eraser"; }
  void activate() override;
};

// Turns it, or with Shift scales it, by moving the mouse sideways.
class Transform : public Tool {
 public:
  void construct() { name = "Transform"; }
  void update() override;
};

}  // namespace flixel::system::debug::interaction::tools

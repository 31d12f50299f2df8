// Mouse tools for the objects of a running game. Each tool changes the selected objects.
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
  virtual void update() {}  // called in each frame while the tool is active
  virtual void destroy() { brain = nullptr; }
};

// Selects the clicked object. With Shift, adds it to the selection.
class Pointer : public Tool {
 public:
  void construct() { name = "Pointer"; }
  void update() override;
};

// Drags the selected objects.
class Mover : public Tool {
 public:
  void construct() { name = "Mover"; }
  void update() override;
};

// Kills the selected objects. With Shift, also removes them from the state.
class Eraser : public Tool {
 public:
  void construct() { name = "Eraser"; }
  void activate() override;
};

// Rotates the selected objects, or scales them with Shift, while the mouse is dragged sideways.
class Transform : public Tool {
 public:
  void construct() { name = "Transform"; }
  void update() override;
};

}  // namespace flixel::system::debug::interaction::tools

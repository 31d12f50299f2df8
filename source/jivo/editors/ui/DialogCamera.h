// Cameras of the editors' dialogs, for the .cpp files of dialogs only: everything below a dialog is blurred, and the
// dialog pops up on a camera of its own.
#pragma once

#include "flixel/FlxCamera.h"
#include "jivo/backend/shaders/CustomShader.h"

namespace jivo::editors::ui::dialog {

using Cameras = Array<Ref<flixel::FlxCamera>>;

// The strong or the fast blur, depending on the player's settings.
Ref<backend::shaders::CustomShader> makeBlur();
// Blurs all cameras except those that a dialog below has blurred already, and adds them to "blurred". Returns a new
// camera for the dialog, with the animation that makes it pop up.
Ref<flixel::FlxCamera> open(Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
void close(const Ref<flixel::FlxCamera>& own, const Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
// Places "camera" at the world position (x, y) of "view", and copies the zoom and alpha of "view", which change while a
// dialog pops up.
void alignCamera(const Ref<flixel::FlxCamera>& camera, const Ref<flixel::FlxCamera>& view, double x, double y);

}  // namespace jivo::editors::ui::dialog

// Cameras of the editors' dialogs: everything below a dialog is blurred, and the dialog pops up on a camera of its own.
// Include this file only in the .cpp files of dialogs.
#pragma once

#include "flixel/FlxCamera.h"
#include "jivo/backend/shaders/CustomShader.h"

namespace jivo::editors::ui::dialog {

using Cameras = Array<Ref<flixel::FlxCamera>>;

// Returns the strong or the fast blur shader, depending on the player's settings.
Ref<backend::shaders::CustomShader> makeBlur();
// Blurs all cameras that no dialog below has blurred already, and adds these cameras to "blurred". Returns a new camera
// for the dialog, with the animation that makes it pop up.
Ref<flixel::FlxCamera> open(Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
void close(const Ref<flixel::FlxCamera>& own, const Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
// Places "camera" at the world position (x, y) of "view", and copies the zoom and alpha of "view", which change while a
// dialog pops up.
void alignCamera(const Ref<flixel::FlxCamera>& camera, const Ref<flixel::FlxCamera>& view, double x, double y);

}  // namespace jivo::editors::ui::dialog

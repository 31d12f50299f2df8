// What a dialog of the editors does with cameras, for the .cpp files of dialogs alone: everything below is blurred,
// and the dialog pops up on a camera of its own.
#pragma once

#include "flixel/FlxCamera.h"
#include "jivo/backend/shaders/CustomShader.h"

namespace jivo::editors::ui::dialog {

using Cameras = Array<Ref<flixel::FlxCamera>>;

// As the player's settings have it.
Ref<backend::shaders::CustomShader> makeBlur();
// Lists the cameras that were clear (a dialog over a dialog blurs only the latter), and returns its own, which pops up.
Ref<flixel::FlxCamera> open(Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
void close(const Ref<flixel::FlxCamera>& own, const Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);
// Puts a camera over this place of the one that shows its frame, which is smaller while it pops up.
void lay(const Ref<flixel::FlxCamera>& camera, const Ref<flixel::FlxCamera>& view, double x, double y);

}  // namespace jivo::editors::ui::dialog

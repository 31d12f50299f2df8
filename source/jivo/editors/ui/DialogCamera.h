// What a dialog of the editors does with cameras, for the .cpp files of dialogs alone: everything below is blurred,
// and the dialog pops up on a camera of its own.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"
#include "jivo/backend/shaders/CustomShader.h"

namespace jivo::editors::ui::dialog {

using Cameras = Array<Ref<flixel::FlxCamera>>;

// As the player's settings have it.
Ref<backend::shaders::CustomShader> makeBlur();
// Those that were clear. A dialog over a dialog blurs only the latter.
Cameras blurCameras(const Ref<backend::shaders::CustomShader>& blur);
void clearCameras(const Cameras& blurred, const Ref<backend::shaders::CustomShader>& blur);

Ref<flixel::FlxCamera> addCamera(backend::MusicBeatSubstate* dialog);
void popUp(const Ref<flixel::FlxCamera>& camera);
// Puts a camera over this place of the one that shows its frame, which is smaller while it pops up.
void lay(const Ref<flixel::FlxCamera>& camera, const Ref<flixel::FlxCamera>& view, double x, double y);
void removeCamera(const Ref<flixel::FlxCamera>& camera);

}  // namespace jivo::editors::ui::dialog

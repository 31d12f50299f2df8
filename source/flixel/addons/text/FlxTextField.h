/*
 * Runs the base constructor first and then assigns the camera if one was passed; a null camera
 * leaves the setting from the base class untouched.
 */
#pragma once

#include "flixel/text/FlxText.h"

namespace flixel::addons::text {

// Text whose constructor also sets its camera.
class FlxTextField : public flixel::text::FlxText {
 public:
  void construct(double x = 0, double y = 0, double width = 0, const String& text = nullptr, int size = 8,
                 bool embeddedFont = true, const Ref<FlxCamera>& camera = {}) {
    FlxText::construct(x, y, width, text, size, embeddedFont);
    if (camera) this->camera = camera;
  }
};

}  // namespace flixel::addons::text

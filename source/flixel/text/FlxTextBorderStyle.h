/*
 * Lists the choices for how a FlxText draws its border.
 */
#pragma once

namespace flixel::text {

enum class FlxTextBorderStyle { NONE, SHADOW, OUTLINE, OUTLINE_FAST };

}  // namespace flixel::text

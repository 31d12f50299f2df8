/*
 * Places the game at an edge or in the middle of the window.
 */
#pragma once

namespace flixel::system::scaleModes {

enum class FlxHorizontalAlign { LEFT, CENTER, RIGHT };
enum class FlxVerticalAlign { TOP, CENTER, BOTTOM };

}  // namespace flixel::system::scaleModes

#pragma once

namespace flixel::graphics::frames {

enum class FlxFrameType { REGULAR, EMPTY, GLYPH };

}  // namespace flixel::graphics::frames

#pragma once

namespace flixel {

// How far a followed object may stray from the middle before the camera moves.
enum class FlxCameraFollowStyle { LOCKON, PLATFORMER, TOPDOWN, TOPDOWN_TIGHT, SCREEN_BY_SCREEN, NO_DEAD_ZONE };

}  // namespace flixel

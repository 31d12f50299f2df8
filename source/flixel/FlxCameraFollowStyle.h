#pragma once

namespace flixel {

// How far the followed object may move from the centre before the camera moves (dead zone).
enum class FlxCameraFollowStyle { LOCKON, PLATFORMER, TOPDOWN, TOPDOWN_TIGHT, SCREEN_BY_SCREEN, NO_DEAD_ZONE };

}  // namespace flixel

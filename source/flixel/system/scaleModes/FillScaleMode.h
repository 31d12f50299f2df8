// Stretches the game to fill the window, without keeping its aspect ratio.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class FillScaleMode : public BaseScaleMode {};

}  // namespace flixel::system::scaleModes

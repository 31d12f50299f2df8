// Fills the window, whatever becomes of the proportions.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class FillScaleMode : public BaseScaleMode {};

}  // namespace flixel::system::scaleModes

/*
 * Hands out slots by a counter alone; the holder gives one back by decreasing numProxySlotsUsed
 * itself.
 */
#include "away3d/core/managers/Stage3DManager.h"

#include "openfl/display/Stage.h"
#include "openfl/display/Stage3D.h"

namespace away3d::core::managers {

bool Stage3DManager::reserveSlot(openfl::display::Stage* stage) {
  if (numProxySlotsUsed >= stage->stage3Ds.length()) return false;
  ++numProxySlotsUsed;
  return true;
}

}  // namespace away3d::core::managers

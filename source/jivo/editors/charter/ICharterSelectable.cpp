/*
 * Shifts a selected marker's colours towards a light blue and resets them when it is deselected.
 */
#include "jivo/editors/charter/ICharterSelectable.h"

#include "openfl/geom/ColorTransform.h"

namespace jivo::editors::charter {

void ICharterSelectable::tint(flixel::FlxSprite* sprite, bool selected) {
  // Returns before any write, so deselecting leaves a shared transform alone.
  if (!selected && sprite->colorTransform.isShared()) return;
  openfl::geom::ColorTransform& colors = *sprite->colorTransform;
  colors.redMultiplier = colors.greenMultiplier = colors.blueMultiplier = selected ? 0.75 : 1;
  colors.redOffset = colors.greenOffset = selected ? 96 : 0;
  colors.blueOffset = selected ? 168 : 0;
}

}  // namespace jivo::editors::charter

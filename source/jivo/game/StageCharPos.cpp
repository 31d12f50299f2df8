/*
 * Keeps an invisible, inactive marker for a place on the stage, and applies its settings to the
 * characters that are put there.
 */
#include "jivo/game/StageCharPos.h"

#include "jivo/game/Character.h"

namespace jivo::game {

void StageCharPos::construct() {
  FlxObject::construct();
  scale.value = one();
  active = visible = false;
}

void StageCharPos::destroy() {
  releasePoint(scale);
  FlxObject::destroy();
}

void StageCharPos::prepareCharacter(const Ref<Character>& character, double id) {
  // With x = 100 and the default spacing of 20, the character with id 2 stands at 140.
  character->setPosition(x + id * charSpacingX, y + id * charSpacingY);
  character->scrollFactor->copyFrom(scrollFactor);
  // The values build on the character's current ones, so a second call would apply them twice.
  character->scale->set(character->scale->x * scale->x, character->scale->y * scale->y);
  character->cameraOffset->set(character->cameraOffset->x + camxoffset, character->cameraOffset->y + camyoffset);
  character->skew->set(character->skew->x + skewX, character->skew->y + skewY);
  character->alpha *= alpha;
}

}  // namespace jivo::game

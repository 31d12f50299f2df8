/*
 * Shows the cell of a face picture that fits the health. setIcon() loads the cells as one
 * animation, and update() picks its frame through healthSteps. setIcon() resets healthSteps when
 * it loads a picture, so custom steps must be set after it.
 */
#include "jivo/game/HealthIcon.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "openfl/utils/Assets.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::utils::CoolUtil;

static Map<int, int> defaultSteps() {
  auto steps = Map<int, int>::make();
  steps.set(0, 1);
  steps.set(20, 0);
  return steps;
}

void HealthIcon::construct(const String& character, bool isPlayer) {
  FlxSprite::construct();
  health = 0.5;
  this->isPlayer = isPlayer;
  setIcon(character);
  scrollFactor->set(0, 0);
}

void HealthIcon::setIcon(const String& character, int width, int height) {
  if (character == curCharacter && this->width == width && this->height == height) return;
  curCharacter = character;
  String path = Paths::image("icons/"_s + character);
  if (!openfl::utils::Assets::exists(path)) path = Paths::image("icons/face");
  loadGraphic(path, true, width, height);
  // Frame rate 0: only update() changes the cell.
  animation->add(character, CoolUtil::numberArray(numFrames), 0, false, isPlayer);
  antialiasing = true;
  animation->play(character);
  healthSteps = defaultSteps();
  if (numFrames >= 3) healthSteps.set(80, 2);
}

void HealthIcon::setHealthSteps(const Array<Array<int>>& steps) {
  if (!steps) return;
  healthSteps = Map<int, int>::make();
  // Steps with fewer than two numbers are skipped; for equal percentages the last one counts.
  for (const Array<int>& step : steps)
    if (step && step.length() >= 2) healthSteps.set(step[0], step[1]);
  if (healthSteps.length() == 0) healthSteps = defaultSteps();
}

void HealthIcon::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (sprTracker) setPosition(sprTracker->x + sprTracker->width + 10, sprTracker->y - 30);
  if (!animation || !healthSteps) return;
  Ref<flixel::animation::FlxAnimation> faces = animation->curAnim;
  if (!faces) return;
  int best = -1, cell = -1;
  // Finds the highest step reached, whatever the map's order: with steps 0, 20 and 80, health 0.5
  // selects 20.
  for (const auto& [percent, face] : healthSteps) {
    if (percent <= best || !(100 * health >= percent)) continue;
    best = percent;
    cell = face;
  }
  // If the picture lacks that cell, the previous one stays.
  if (cell >= 0 && cell < faces->numFrames) faces->curFrame = cell;
}

}  // namespace jivo::game

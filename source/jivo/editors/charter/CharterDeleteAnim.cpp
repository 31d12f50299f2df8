/*
 * Paints all fading notes with one reused note sprite, and shows a bin and a circle at the mouse
 * during deletion with the right button. The update counts down the entries of deleteNotes and
 * drops expired ones. Drawing turns the remaining time into opacity and shaking, and overwrites
 * this sprite's position, angle and hold for each entry, so none of these last beyond one entry.
 */
#include "jivo/editors/charter/CharterDeleteAnim.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/tweens/FlxEase.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/charter/Charter.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using flixel::FlxG;
using flixel::FlxSprite;

static double tremble(double reach) { return FlxG::random->float_(-reach, reach); }

void CharterDeleteAnim::construct() {
  __mousePos = flixel::math::FlxPoint::get();
  CharterNote::construct();
  Ref<flixel::FlxCamera> screen = Charter::instance->uiCamera;
  auto red = [&](const char* image) {
    auto sprite = make<FlxSprite>(0, 0, Paths::image(image));
    sprite->color = 0xff880000;
    sprite->camera = screen;
    return sprite;
  };
  garbageIcon = red("editors/deleter");
  garbageCircle = red("editors/deleter circle");
  garbageIcon->alpha = garbageCircle->alpha = 0;
  showLane(3);
  sustainSpr->color = 0xff630000;
  color = 0xff605a5a;
  selectable = snappedToStrumline = false;
}

void CharterDeleteAnim::destroy() {
  CharterNote::destroy();
  // The fields are emptied before the objects are destroyed, so a second call finds nothing to
  // destroy.
  for (Ref<FlxSprite>* sprite : {&garbageIcon, &garbageCircle})
    if (*sprite) std::exchange(*sprite, nullptr)->destroy();
  if (__mousePos) std::exchange(__mousePos, nullptr)->put();
}

void CharterDeleteAnim::update(double elapsed) {
  // Runs backwards, because removing an entry shifts those after it, which have already been
  // handled.
  for (int i = deleteNotes.length() - 1; i >= 0; --i) {
    const double left = deleteNotes[i].get<double>("time"_s) - elapsed;
    deleteNotes[i].set("time"_s, left);
    if (left < 0) deleteNotes.removeAt(i);
  }
  // The button must be held for 0.1 seconds before the bin appears, so a short click doesn't show
  // it.
  if (FlxG::mouse->justPressedRight) __deletionTimer = 0.1;
  __deletionTimer -= elapsed;
  const bool sweeping = FlxG::mouse->pressedRight && __deletionTimer <= 0;
  // Each update covers a tenth of the remaining distance: 0, 0.1, 0.19, 0.271 and so on.
  __garbageAlpha += ((sweeping ? 1 : 0) - __garbageAlpha) * 0.1;
  FlxG::mouse->getWorldPosition(garbageIcon->camera, __mousePos);
  // The position changes only while sweeping, so the bin fades out where it was last.
  if (sweeping) {
    const double mouseX = __mousePos->x, mouseY = __mousePos->y;
    garbageIcon->setPosition(mouseX + garbageIcon->width / 2 + tremble(0.65) + 2,
                             mouseY - garbageIcon->height + tremble(0.65) - 8);
    garbageCircle->setPosition(mouseX - garbageCircle->width / 2, mouseY - garbageCircle->height / 2 + 2);
  }
  garbageIcon->alpha = __garbageAlpha;
  garbageCircle->alpha = 0.6 * __garbageAlpha;
}

// Draws this one sprite at the position of each deleted note.
void CharterDeleteAnim::draw() {
  for (const Record& deleted : deleteNotes) {
    const Ref<CharterNote> note = deleted.get<Ref<CharterNote>>("note"_s);
    if (!note) continue;
    // The fraction of time left. With 0.3 of 0.4 seconds it is 0.75, so the note shakes by up to
    // 0.825 pixels and has an opacity of 0.875. From 0.5 downwards it no longer shakes.
    const double left = deleted.get<double>("time"_s) / deleteTime;
    const double shake = left > 0.5 ? 1.1 * left : 0;
    setPosition(note->x + tremble(shake), note->y + tremble(shake));
    angle = note->angle;
    const double shown = flixel::tweens::FlxEase::quadInOut(left);
    alpha = shown;
    sustainSpr->alpha = 0.8 * shown;
    showHold(lengthOf(note->susLength));
    drawWith(note->typeText, 0.4 * shown);
  }
  if (garbageIcon->alpha > 0) garbageIcon->draw();
  if (garbageCircle->alpha > 0) garbageCircle->draw();
}

}  // namespace jivo::editors::charter

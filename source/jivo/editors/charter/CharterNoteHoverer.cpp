/*
 * Draws translucent preview notes on the grid. While no action is running, update() puts one note
 * under the mouse and draw() shows it. While notes are dragged, update() just turns drawing on,
 * and draw() moves the same object from one dragged note to the next. Both methods need
 * Charter::instance.
 */
#include "jivo/editors/charter/CharterNoteHoverer.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"

namespace jivo::editors::charter {

using flixel::FlxG;

static bool isSnapOff() { return FlxG::keys->pressed->SHIFT; }

void CharterNoteHoverer::construct() {
  __mousePos = flixel::math::FlxPoint::get();
  CharterNote::construct();
  selectable = snappedToStrumline = false;
  visible = false;
  sustainSpr->visible = false;
  // Stays at this value, because update() here doesn't call CharterNote::update(), which would set
  // alpha from the strum line.
  alpha = 0.4;
}

void CharterNoteHoverer::destroy() {
  CharterNote::destroy();
  if (__mousePos) std::exchange(__mousePos, nullptr)->put();
}

void CharterNoteHoverer::update(double) {
  FlxG::mouse->getWorldPosition(FlxG::camera, __mousePos);
  Ref<Charter> editor = Charter::instance;
  const bool dragged = editor->gridActionType == CharterGridActionType::NOTE_DRAG;
  visible = sustainSpr->visible = dragged;
  if (dragged || editor->gridActionType != CharterGridActionType::NONE || !showHoverer) return;
  const double mouseX = __mousePos->x, mouseY = __mousePos->y;
  if (mouseY <= 0 || mouseY >= kSquare * editor->__endStep) return;
  if (mouseX <= 0 || mouseX >= kLineWidth * editor->gridBackdrops->strumlinesAmount) return;
  // With the snap off, half a square is subtracted to centre the note on the mouse: 3.5 squares
  // down gives step 3.
  step = isSnapOff() ? (mouseY - kSquare / 2) / kSquare : editor->quantStep(mouseY / kSquare);
  step = std::max(std::min(step, editor->__endStep - 1), 0.0);
  // Counted across the strum lines, unlike the id of a placed note. showLane() and angleOf()
  // reduce it, so 6 looks like lane 2.
  id = static_cast<int>(mouseX / kSquare);
  setPosition(kSquare * id, kSquare * step);
  showLane(id);
  angle = angleOf(id);
  visible = true;
}

// During a drag this one object is drawn once for each dragged note.
void CharterNoteHoverer::draw() {
  Ref<Charter> editor = Charter::instance;
  if (editor->gridActionType == CharterGridActionType::NONE) return drawWith(nullptr);
  if (editor->gridActionType != CharterGridActionType::NOTE_DRAG) return;
  const Charter::DragDistance way = editor->dragDistance();
  const int lanes = 4 * editor->strumLines->length;
  for (const Ref<ui::UISprite>& marker : Charter::selection) {
    const Ref<CharterNote> note = marker.as<CharterNote>();
    if (!note || !note->draggable) continue;
    // With 8 lanes, a note on lane 6 that is moved by 3 stops at 7.
    id = std::max(std::min(note->fullID + way.lanes, lanes - 1), 0);
    setPosition(kSquare * id, kSquare * editor->droppedStep(note->step, way.rows));
    // The arrow keeps the look of the lane it comes from, not of the one it would drop on.
    showLane(note->id);
    angle = angleOf(note->id);
    showHold(lengthOf(note->susLength));
    sustainSpr->alpha = alpha;
    drawWith(note->typeText);
  }
}

}  // namespace jivo::editors::charter

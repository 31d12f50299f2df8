/*
 * Keeps a grid column for each strum line, matched by index, and distributes the notes among the
 * columns again in each update. First the missing columns are created, then shared positions,
 * flags and cameras are passed on before each column's updateSprites, and finally the seen notes
 * are sorted in. Drawing relies on these lists. Surplus columns are hidden and kept for reuse.
 */
#include "jivo/editors/charter/CharterBackdropGroup.h"

#include "flixel/FlxCamera.h"
#include "flixel/graphics/FlxGraphic.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/editors/charter/CharterNoteGroup.h"
#include "jivo/editors/charter/CharterStrumLineGroup.h"
#include "jivo/options/Options.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Rectangle.h"

namespace jivo::editors::charter {

using flixel::graphics::FlxGraphic;
using openfl::geom::Rectangle;

void CharterBackdropGroup::construct(const Ref<CharterStrumLineGroup>& lines) {
  FlxTypedGroup::construct();
  strumLineGroup = lines;
  sectionsVisible = options::Options::charterShowSections;
  beatsVisible = options::Options::charterShowBeats;

  __gridGraphic = FlxGraphic::fromRectangle(kLineWidth, kLineWidth, 0xFF272727, true);
  const Ref<openfl::display::BitmapData> tile = __gridGraphic->bitmap;
  // Odd rows start one square further right, which gives a checkerboard: columns 0 and 2, then 1
  // and 3.
  for (int row = 0; row < 4; ++row)
    for (int column = row % 2; column < 4; column += 2)
      tile->fillRect(make<Rectangle>(column * kSquare, row * kSquare, kSquare, kSquare), 0xFF545454);
  for (const double edge : {0.0, kLineWidth - 1}) tile->fillRect(make<Rectangle>(edge, 0, 1, kLineWidth), 0xFFDDDDDD);
}

void CharterBackdropGroup::createGrids(int amount) {
  for (int i = 0; i < amount; ++i) {
    auto column = make<CharterBackdrop>(__gridGraphic);
    column->visible = column->active = false;
    add(column);
  }
}

void CharterBackdropGroup::update(double) {
  const int lines = strumLineGroup->members.length();
  // The amount is negative if lines were removed; the loop in createGrids then does nothing.
  createGrids(lines - members.length());
  const Array<Ref<CharterBackdrop>> columns = members.as<Ref<CharterBackdrop>>();
  for (int i = 0; i < columns.length(); ++i) {
    const Ref<CharterBackdrop> column = columns[i];
    const Ref<CharterStrumline> head = i < lines ? strumLineGroup->at(i) : nullptr;
    column->visible = column->active = head != nullptr;
    // Cleared before the check for a strum line, so that hidden columns don't hold on to old
    // notes.
    column->notesGroup->members.clear();
    if (!head) continue;
    column->cameras = get_cameras();
    column->strumLine = head;
    column->conductorFollowerSpr->y = conductorSprY;
    column->bottomLimit->y = bottomLimitY;
    column->bottomSeparator->y = bottomLimitY - 2;
    column->sectionSeparator->visible = sectionsVisible;
    column->beatSeparator->visible = beatsVisible;
    column->waveformSprite->shader = head->waveformShader;
    column->updateSprites();
  }
  // Without lines, the upper bound of the clamp below would be -1, less than its lower bound,
  // which std::clamp doesn't allow.
  if (!notesGroup || !lines) return;
  notesGroup->visitSeen([&](CharterNote* note) {
    if (!note->exists || !note->visible) return;
    // A note that isn't snapped belongs to the column under its right edge: an edge at 2.5 column
    // widths gives column 2. Positions outside the grid go to the first or last column.
    const int place = note->snappedToStrumline
                          ? note->strumLineID.get()
                          : static_cast<int>(std::clamp((note->x + note->width) / kLineWidth, 0.0, lines - 1.0));
    if (place >= 0 && place < lines) columns[place]->notesGroup->members.push(note);
  });
}

void CharterBackdropGroup::draw() {
  const Array<Ref<CharterBackdrop>> columns = members.as<Ref<CharterBackdrop>>();
  draggingObj = nullptr;
  if (const Ref<CharterStrumline>& dragged = strumLineGroup->draggingObj)
    for (const Ref<CharterBackdrop>& column : columns)
      if (column->visible && column->strumLine == dragged) draggingObj = column;
  flixel::DefaultCameras own(cameras.value);
  for (const Ref<CharterBackdrop>& column : columns)
    if (column != draggingObj && column->exists && column->visible) column->draw();
  // Drawn last, so that the dragged column covers the ones it passes over.
  if (draggingObj) draggingObj->draw();
}

}  // namespace jivo::editors::charter

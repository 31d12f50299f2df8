/*
 * Draws the scrolling event lane and, on top of it, its separators along the right edge. Section
 * and beat marks are backdrops that repeat vertically, while the top and bottom marks are single
 * sprites. The separators are not added to any group here: draw() places them and draws them
 * itself.
 */
#include "jivo/editors/charter/EventBackdrop.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/Grid.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::system::Conductor;
using flixel::FlxSprite;
using flixel::addons::display::FlxAxes;
using flixel::addons::display::FlxBackdrop;
using options::Options;

static void mark(const Ref<FlxSprite>& sprite, int width, int height) {
  sprite->makeSolid(width, height);
  sprite->alpha = 0.5;
  sprite->color = 0xffffd884;
  // Centres the mark on y = 0: a height of 4 gives -2.
  sprite->y = -height / 2;
}

void EventBackdrop::construct() {
  FlxBackdrop::construct(backend::assets::Paths::image("editors/charter/events-grid", nullptr, true), FlxAxes::Y);
  alpha = 0.9;
  eventSecSeparator = make<FlxBackdrop>(Value(), FlxAxes::Y);
  eventBeatSeparator = make<FlxBackdrop>(Value(), FlxAxes::Y);
  topSeparator = make<FlxSprite>();
  bottomSeparator = make<FlxSprite>();
  mark(eventBeatSeparator, 10, 2);
  for (const Ref<FlxSprite>& sprite : {Ref<FlxSprite>(eventSecSeparator), topSeparator, bottomSeparator})
    mark(sprite, 20, 4);
  eventSecSeparator->visible = Options::charterShowSections;
  eventBeatSeparator->visible = Options::charterShowBeats;
}

void EventBackdrop::draw() {
  FlxBackdrop::draw();
  // "spacing" is in unscaled pixels. The marks' bitmaps are 1 pixel high and scaled to 4 and 2 pixels, so the distances
  // are divided by 4 and 2.
  eventSecSeparator->spacing->y = kSquare / 4 * Conductor::beatsPerMeasure * Conductor::stepsPerBeat - 1;
  // The 1 taken off is the bitmap's own height. With 4 steps per beat this gives 20 * 4 - 1 = 79,
  // and (79 + 1) * 2 = 160 pixels, which is four rows of 40.
  eventBeatSeparator->spacing->y = kSquare / 2 * Conductor::stepsPerBeat - 1;
  const auto show = [&](const Ref<FlxSprite>& sprite, bool shown) {
    sprite->x = x + width - sprite->width;
    sprite->cameras = get_cameras();
    if (shown) sprite->draw();
  };
  show(eventSecSeparator, eventSecSeparator->visible);
  show(eventBeatSeparator, eventBeatSeparator->visible);
  // Stands in for the section marks while they are hidden.
  show(topSeparator, !eventSecSeparator->visible);
  show(bottomSeparator, true);
}

}  // namespace jivo::editors::charter

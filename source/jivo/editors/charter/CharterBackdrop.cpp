/*
 * Builds one grid column from a repeating square graphic, solid bars and a waveform rectangle, and
 * fits it to the camera again on each call of updateSprites. Construction fixes colors, bar
 * heights and drawing order. The layout then follows the strum line's x and the camera's zoom and
 * scroll. The owner must set the y of the playhead and of the bottom limit before that call,
 * because the waveform is cut off at the limit and its shader receives the playhead's position.
 * The notes in notesGroup are only borrowed for drawing.
 */
#include "jivo/editors/charter/CharterBackdrop.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/Grid.h"
#include "jivo/options/Options.h"
#include "openfl/display/BlendMode.h"
#include "openfl/geom/ColorTransform.h"

namespace jivo::editors::charter {

using backend::system::Conductor;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::addons::display::FlxAxes;
using flixel::addons::display::FlxBackdrop;
using options::Options;

static void setUniform(const Ref<backend::shaders::CustomShader>& shader, const String& name,
                       std::initializer_list<double> values) {
  const auto uniform = shader->data->get<Ref<openfl::display::ShaderParameter>>(name);
  if (!uniform) return;  // a mod's shader may lack this uniform
  // A uniform without a value gets an array here. Later calls write to the same indexes, so the
  // values are replaced, not appended.
  if (!uniform->value) uniform->value = Array<Value>::make();
  int i = 0;
  for (const double value : values) uniform->value.set(i++, value);
}

void CharterBackdrop::construct(const Value& gridGraphic) {
  FlxTypedGroup::construct();
  notesGroup = make<FlxTypedGroup>();
  const auto bar = [](const Ref<FlxSprite>& sprite, int height, int color = -1) {
    sprite->makeSolid(kLineWidth, height, color);
    return sprite;
  };
  gridBackDrop = make<FlxBackdrop>(gridGraphic, FlxAxes::Y);
  waveformSprite = bar(make<FlxSprite>(), 1, 0xFF000000);
  sectionSeparator = make<FlxBackdrop>(Value(), FlxAxes::Y);
  beatSeparator = make<FlxBackdrop>(Value(), FlxAxes::Y);
  // Each bar starts half its height above the line it marks, so that its middle lies on y = 0.
  bar(sectionSeparator, 4)->y = -2;
  bar(beatSeparator, 2)->y = -1;
  sectionSeparator->visible = Options::charterShowSections;
  beatSeparator->visible = Options::charterShowBeats;
  bottomSeparator = bar(make<FlxSprite>(0, -2), 4);
  topSeparator = bar(make<FlxSprite>(0, -2), 4);
  topLimit = make<FlxSprite>();
  bottomLimit = make<FlxSprite>();
  for (const Ref<FlxSprite>& limit : {topLimit, bottomLimit}) {
    limit->makeGraphic(1, 1);
    limit->color = 0xff888888;
    limit->blend = openfl::display::BlendMode::MULTIPLY;
  }
  conductorFollowerSpr = bar(make<FlxSprite>(), 4);
  // Lowers the contrast of the squares, so that notes stand out.
  gridBackDrop->color = 0xff4a888e;
  gridBackDrop->colorTransform->redOffset = 13;
  gridBackDrop->colorTransform->greenOffset = 35;
  gridBackDrop->colorTransform->blueOffset = 48;
  for (const Ref<FlxSprite>& line : {Ref<FlxSprite>(sectionSeparator), topSeparator, bottomSeparator})
    line->color = 0xffffd884;
  beatSeparator->color = 0xff9b8f5e;
  conductorFollowerSpr->color = 0xffff4b5c;
  // The order of adding is the drawing order, from back to front. The limits come after the notes
  // and so darken notes outside the song too; the playhead comes last and stays on top.
  for (const Ref<flixel::FlxBasic>& part : std::initializer_list<Ref<flixel::FlxBasic>>{
           gridBackDrop, waveformSprite, beatSeparator, sectionSeparator, notesGroup, bottomSeparator, topSeparator,
           topLimit, bottomLimit, conductorFollowerSpr})
    add(part);
}

// Removes the notes from the group first, so that they aren't destroyed: they belong to the editor.
void CharterBackdrop::destroy() {
  if (notesGroup) notesGroup->members.clear();
  FlxTypedGroup::destroy();
}

void CharterBackdrop::updateSprites() {
  const Ref<flixel::FlxCamera> view = get_camera();
  const double seen = FlxG::height / view->zoom.get();
  const double left = strumLine ? strumLine->x.get() : 0;
  const double shown = !strumLine || strumLine->strumLine.visible() ? 0.9 : 0.4;
  for (const Ref<FlxSprite>& sprite :
       std::initializer_list<Ref<FlxSprite>>{gridBackDrop, sectionSeparator, beatSeparator, topLimit, bottomLimit,
                                             topSeparator, bottomSeparator, conductorFollowerSpr, waveformSprite}) {
    sprite->x = left;
    if (sprite != waveformSprite) sprite->alpha = shown;
    sprite->cameras = get_cameras();
  }
  // "spacing" is in unscaled pixels. The separators' bitmaps are 1 pixel high and scaled to 4 and 2 pixels, so the
  // distances are divided by 4 and 2.
  sectionSeparator->spacing->y = kSquare / 4 * Conductor::beatsPerMeasure * Conductor::stepsPerBeat - 1;
  // The 1 stands for the bitmap's own row, which is part of the distance between repetitions. With
  // 4 steps per beat, that distance is (2 * kSquare - 1 + 1) * 2, which is 4 squares.
  beatSeparator->spacing->y = kSquare / 2 * Conductor::stepsPerBeat - 1;
  for (const Ref<FlxSprite>& limit : {topLimit, bottomLimit}) {
    // Each limit is as high as the visible area. The hitbox must be updated before topLimit is
    // placed, since its y is taken from the new height.
    limit->scale->set(kLineWidth, std::ceil(seen));
    limit->updateHitbox();
  }
  topLimit->y = -topLimit->height;

  const auto waveform = waveformSprite->shader.get().as<backend::shaders::CustomShader>();
  waveformSprite->visible = waveform != nullptr;
  if (!waveform) return;
  // The camera zooms around its center, so the middle doesn't depend on the zoom. With a height of
  // 720, a scroll of 100 and a zoom of 2, the middle is 460 and the view reaches from 280 to 640.
  const double middle = FlxG::height / 2.0 + view->scroll->y;
  const double top = std::max(middle - seen / 2, 0.0);
  // The outer maximum gives a height of 0 if the song ends above the view.
  const double height = std::max(std::min(middle + seen / 2, bottomLimit->y.get()) - top, 0.0);
  waveformSprite->y = top;
  waveformSprite->scale->set(kLineWidth, height);
  waveformSprite->updateHitbox();
  setUniform(waveform, "pixelOffset"_s, {top});
  setUniform(waveform, "textureRes"_s, {kLineWidth, height});
  setUniform(waveform, "playerPosition"_s, {conductorFollowerSpr->y});
}

}  // namespace jivo::editors::charter

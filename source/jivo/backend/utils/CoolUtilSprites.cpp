/*
 * Helpers that load, reset, scale and place sprites, and that give parts of a text their own
 * format. Sizes are reached through the sprite's scale, not by changing its graphic. For texts,
 * autoSetFormat() works out the character range of each part, and formatOf() turns the part's
 * string fields into a format, with the text's own values for much of what is missing.
 */
#include "flixel/FlxCamera.h"
#include "flixel/animation/FlxAnimation.h"
#include "flixel/animation/FlxAnimationController.h"
#include "flixel/graphics/frames/FlxFramesCollection.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/util/FlxAxes.h"
#include "flixel/util/FlxColor.h"
#include "flxanimate/Atlas.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/text/TextFormat.h"
#include "openfl/utils/Assets.h"
#include "runtime/Std.h"

namespace jivo::backend::utils {

using assets::Paths;
using flixel::text::FlxText;
using flixel::text::FlxTextFormat;
using flixel::util::FlxAxes;
using flixel::util::FlxColor;

// Plays all frames as one loop at 24 frames per second. If no frames were found, the sprite is
// returned without the animation.
Ref<FlxSprite> CoolUtil::loadAnimatedGraphic(const Ref<FlxSprite>& sprite, const String& path) {
  sprite->frames = Paths::getFrames(path, true);
  if (sprite->frames && sprite->frames->frames) {
    sprite->animation->add("idle"_s, numberArray(sprite->frames->frames.length()), 24, true);
    sprite->animation->play("idle"_s);
  }
  return sprite;
}

// Loads the character's data and images ahead of use; the results are dropped, as the loading
// itself is the purpose. Without spriteName, the images are looked up under the character's name.
void CoolUtil::preloadCharacter(const String& name, const String& spriteName) {
  if (name.isNull()) return;
  openfl::utils::Assets::getText(Paths::xml("characters/"_s + name));
  const String sprite = "characters/"_s + (spriteName ? spriteName : name),
               folder = Paths::getPath("images/"_s + sprite);
  // An Animation.json in the image folder marks a texture atlas, which has a loader of its own.
  if (openfl::utils::Assets::exists(folder + "/Animation.json"_s))
    flxanimate::Atlas::preload(folder);
  else
    Paths::getFrames(sprite);
}

// Makes a used sprite ready for reuse. Scale, angle and colour aren't set here, so a caller that
// changed them has to reset them.
void CoolUtil::resetSprite(const Ref<FlxSprite>& sprite, double x, double y) {
  sprite->reset(x, y);
  sprite->alpha = 1;
  sprite->visible = true;
  sprite->active = true;
  for (const auto& point : {sprite->acceleration, sprite->velocity, sprite->drag, sprite->frameOffset})
    point->set(0, 0);
  sprite->antialiasing = FlxSprite::defaultAntialiasing;
  // A tween still running on the sprite would overwrite the values set above.
  flixel::tweens::FlxTween::cancelTweensOf(sprite);
}

// The scale refers to the unscaled frame: a frame of 200x100 brought to 400x300 gets the scales 2
// and 3. The frame must be loaded already, since its width and height are divisors.
void CoolUtil::setSpriteSize(const Ref<FlxSprite>& sprite, double width, double height) {
  sprite->scale->set(width / sprite->frameWidth, height / sprite->frameHeight);
  sprite->updateHitbox();
}

void CoolUtil::setUnstretchedGraphicSize(const Ref<FlxSprite>& sprite, int width, int height, bool fill,
                                         double maxScale) {
  // This stretches the sprite only to learn both scales. For a 200x100 frame and a 400x400 area
  // they are 2 and 4: with "fill" 4 is used, which covers the area with 800x400; otherwise 2,
  // which fits inside with 400x200.
  sprite->setGraphicSize(width, height);
  sprite->updateHitbox();
  double x = sprite->scale->x, y = sprite->scale->y, scale = fill ? std::max(x, y) : std::min(x, y);
  // A maxScale of 0 or less means no limit.
  if (maxScale > 0) scale = std::min(scale, maxScale);
  sprite->scale->set(scale, scale);
}

// "axes" is a bit mask; an axis that isn't in it keeps its position. An object 200 wide in a
// camera 1280 wide gets x = 540. The camera's scroll isn't added.
void CoolUtil::cameraCenter(const Ref<flixel::FlxObject>& object, const Ref<flixel::FlxCamera>& camera, int axes) {
  double x = object->x, y = object->y, width = object->width, height = object->height;
  object->setPosition(axes & FlxAxes::X ? (camera->width - width) * 0.5 : x,
                      axes & FlxAxes::Y ? (camera->height - height) * 0.5 : y);
}

// Only the frame lists change places; the animations keep their names and other settings. Nothing
// happens if either is null.
void CoolUtil::switchAnimFrames(const Ref<flixel::animation::FlxAnimation>& a,
                                const Ref<flixel::animation::FlxAnimation>& b) {
  if (a && b) std::swap(a->frames, b->frames);
}

void CoolUtil::copyColorTransform(openfl::geom::ColorTransform* to, openfl::geom::ColorTransform* from) {
  to->copyFrom(from);
}

// The values in "wanted" are read as strings. A flag is true only for the exact text "true";
// "True" or "1" give false.
static Ref<FlxTextFormat> formatOf(const Ref<FlxText>& text, const Record& wanted) {
  auto value = [&](const char* key) { return wanted.get<String>(key); };
  auto flag = [&](const char* key) { return value(key) == "true"_s; };
  auto integer = [&](const char* key) { return Std::parseInt(value(key)); };
  Ref<FlxTextFormat> made = make<FlxTextFormat>();
  const auto &format = made->format, &normal = text->_defaultFormat;
  format->color = wanted.has("color"_s) ? FlxColor::fromString(value("color")) : Null<int>(text->color);
  format->font = wanted.has("font"_s) ? Paths::getFontName(Paths::font(value("font"))) : String(text->font);
  format->size = wanted.has("size"_s) ? integer("size") : normal->size;
  format->italic = wanted.has("italic"_s) ? flag("italic") : normal->italic;
  format->bold = wanted.has("bold"_s) ? flag("bold") : normal->bold;
  format->align = wanted.has("align"_s) ? openfl::text::TextFormatAlign::fromString(value("align")) : normal->align;
  // A border colour that can't be read becomes 0.
  made->borderColor = wanted.has("borderColor"_s) ? FlxColor::fromString(value("borderColor")).value_or(0)
                                                  : static_cast<int>(text->borderColor);
  // The following properties stay null if they aren't given: then the text's own values apply.
  if (wanted.has("kerning"_s)) format->kerning = flag("kerning");
  if (wanted.has("bullet"_s)) format->bullet = flag("bullet");
  if (wanted.has("underline"_s)) format->underline = flag("underline");
  // These five need no has() check, because parsing a missing value gives null.
  format->leading = integer("leading");
  format->blockIndent = integer("blockIndent");
  format->indent = integer("indent");
  format->leftMargin = integer("leftMargin");
  format->rightMargin = integer("rightMargin");
  if (wanted.has("letterSpacing"_s)) format->letterSpacing = Std::parseFloat(value("letterSpacing"));
  if (wanted.has("tabStops"_s)) {
    format->tabStops = Array<int>::make();
    // An entry that isn't a number becomes 0, so that the later stops keep their place: "10,x,30"
    // gives 10, 0, 30.
    for (const String& stop : value("tabStops").split(","_s)) format->tabStops.push(Std::parseInt(stop).value_or(0));
  }
  return made;
}

// Only adds formats and doesn't set the text, so the text must already consist of the parts joined
// in this order. The parts "Hello " and "world" get the ranges 0 to 6 and 6 to 11, the end being
// exclusive.
Ref<FlxText> CoolUtil::autoSetFormat(const Ref<FlxText>& text, const Array<Record>& parts) {
  int end = 0;
  for (const Record& part : parts) {
    int start = end;
    end += part.get<String>("text"_s, ""_s).length();
    Record format = part.get<Record>("format"_s);
    // A part without a format still moves "end" on, or the later ranges would slip.
    if (format && !format.fields().isEmpty()) text->addFormat(formatOf(text, format), start, end);
  }
  return text;
}

}  // namespace jivo::backend::utils

/*
 * Moves a line of text leftwards through the bitmap of a sprite that the caller adds to the game.
 * add() registers the plugin and stores an entry in a static list; the other calls find that entry
 * by its sprite. In each update(), the entries that are due move their text and are redrawn by
 * show().
 */
#include "flixel/addons/plugin/FlxScrollingText.h"

#include "flixel/FlxG.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"

namespace flixel::addons::plugin {

Ref<FlxSprite> FlxScrollingText::add(const Ref<graphics::frames::FlxBitmapFont>& font, const Ref<FlxRect>& region,
                                     int pixels, int steps, const String& text, bool onlyScrollOnScreen,
                                     bool loopOnWrap) {
  if (!FlxG::plugins->get(classOf<FlxScrollingText>())) FlxG::plugins->add(make<FlxScrollingText>());
  auto data = make<ScrollingTextData>();
  data->pixels = pixels;
  data->maxStep = steps;
  data->onScreenScroller = onlyScrollOnScreen;
  data->wrap = loopOnWrap;
  data->text = make<text::FlxBitmapText>(0.0, 0.0, text, font);
  data->text->multiLine = false;
  data->sprite = make<FlxSprite>(region->x, region->y);
  // The last argument asks for a bitmap of its own. With a shared one, two tickers of the same
  // size would draw over each other.
  data->sprite->makeGraphic(std::clamp<int>(region->width, 1, 8192), std::clamp<int>(region->height, 1, 8192), 0, true);
  data->x = data->sprite->frameWidth;  // the text starts outside of the sprite, at the right edge
  all_.push_back(data);
  return data->sprite;
}

ScrollingTextData* FlxScrollingText::find(const Ref<FlxSprite>& source) {
  for (const Ref<ScrollingTextData>& data : all_)
    if (data->sprite == source) return data;
  return nullptr;
}

void FlxScrollingText::addText(const Ref<FlxSprite>& source, const String& text) {
  // The position stays as it is, so the added text follows at the right end while the scrolling
  // goes on.
  if (ScrollingTextData* data = find(source)) data->text->text = data->text->text.value + text;
}

void FlxScrollingText::setScrolling(const Ref<FlxSprite>& source, bool on) {
  for (const Ref<ScrollingTextData>& data : all_)
    if (!source || data->sprite == source) data->scrolling = on;
}

bool FlxScrollingText::isScrolling(const Ref<FlxSprite>& source) {
  ScrollingTextData* data = find(source);
  return data && data->scrolling;
}

void FlxScrollingText::remove(const Ref<FlxSprite>& source) {
  std::erase_if(all_, [&](const Ref<ScrollingTextData>& data) { return data->sprite == source; });
}

void FlxScrollingText::show(ScrollingTextData& data) {
  Ref<openfl::display::BitmapData> picture = data.sprite->pixels, line = data.text->pixels;
  if (!picture || !line) return;
  // Wipes the whole picture first, or the pixels of the previous position would remain as a trail.
  picture->fillRect(picture->rect, 0);
  picture->copyPixels(line, line->rect, make<openfl::geom::Point>(data.x, 0));
}

void FlxScrollingText::update(double) {
  // Removes the texts of destroyed sprites, which have no scrollFactor.
  std::erase_if(all_, [](const Ref<ScrollingTextData>& data) { return !data->sprite->scrollFactor; });
  for (const Ref<ScrollingTextData>& data : all_) {
    if (!data->scrolling || (data->onScreenScroller && !data->sprite->isOnScreen())) continue;
    // The counter is compared before it grows, so maxStep 2 skips two frames and moves in the
    // third, and 0 moves in every frame.
    if (data->step++ < data->maxStep) continue;
    data->step = 0;
    data->x -= data->pixels;
    // With a width of 40 and steps of 1 pixel, the text restarts at x = -41. Without wrap it also
    // stops there, parked beyond the right edge, so the sprite is blank and startScrolling()
    // begins a fresh pass.
    if (data->x < -data->text->width) {
      data->x = data->sprite->frameWidth;
      data->scrolling = data->wrap;
    }
    show(*data);
  }
}

}  // namespace flixel::addons::plugin

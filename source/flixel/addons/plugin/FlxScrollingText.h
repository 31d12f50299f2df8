// Text that scrolls through a rectangle, like a news ticker.
//
//   add(FlxScrollingText::add(font, make<FlxRect>(0, 0, 300, 16), 1, 0, "Hello"));
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/graphics/frames/FlxBitmapFont.h"
#include "flixel/text/FlxBitmapText.h"

namespace flixel::addons::plugin {

class ScrollingTextData : public Object {
 public:
  Ref<FlxSprite> sprite;
  Ref<text::FlxBitmapText> text;
  bool scrolling = true;
  bool wrap = true;              // start again at the right when the text has passed
  bool onScreenScroller = true;  // pause while the sprite is outside of the camera's view
  int maxStep = 0;               // frames between two steps
  int step = 0;
  int pixels = 1;  // distance that the text moves in one step
  int x = 0;       // left end of the text, relative to the sprite
};

class FlxScrollingText : public FlxBasic {
 public:
  static Ref<FlxSprite> add(const Ref<graphics::frames::FlxBitmapFont>& font, const Ref<FlxRect>& region,
                            int pixels = 1, int steps = 0, const String& text = "Hello!",
                            bool onlyScrollOnScreen = true, bool loopOnWrap = true);
  // Appends "text" to the text that scrolls in this sprite.
  static void addText(const Ref<FlxSprite>& source, const String& text);
  static void startScrolling(const Ref<FlxSprite>& source = {}) { setScrolling(source, true); }  // null: all texts
  static void stopScrolling(const Ref<FlxSprite>& source = {}) { setScrolling(source, false); }
  static bool isScrolling(const Ref<FlxSprite>& source);
  static void remove(const Ref<FlxSprite>& source);
  static void clear() { all_.clear(); }
  void update(double elapsed) override;

 private:
  static void setScrolling(const Ref<FlxSprite>& source, bool on);
  static ScrollingTextData* find(const Ref<FlxSprite>& source);
  static void show(ScrollingTextData& data);
  static inline std::vector<Ref<ScrollingTextData>> all_;
};

}  // namespace flixel::addons::plugin

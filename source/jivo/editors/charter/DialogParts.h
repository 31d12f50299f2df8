// What the dialogs of the chart and the character editor have in common, for their .cpp files.
#pragma once

#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIButtonList;
class UINumericStepper;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter::dialog {

using ui::UIButton;
using ui::UISprite;
using ui::UIText;

void pausePlayback();

Ref<UIText> addHeading(ui::UISubstateWindow* window, const String& text);
// Above a widget, and shown with it. What stands between two "$" is red.
Ref<UIText> caption(UISprite* widget, const String& text);
void write(const Ref<UIText>& caption, const String& text);

struct Ending {
  Ref<UIButton> save, close;
};
// At the bottom: one button saves and closes the window, the other only closes it.
Ending addEnding(ui::UISubstateWindow* window, const Function& save, const String& dismissal = "Close",
                 int bottom = 16);

// Down to these, for a list.
int roomBelow(ui::UISubstateWindow* window, double y);

// A frame without a title.
void frame(const Ref<ui::UIButtonList>& list);
// Red, with a cross, on a widget.
Ref<UIButton> addDelete(UISprite* widget, Ref<flixel::FlxSprite>& icon, const Function& callback, int width = 32,
                        int height = 32);
// What was typed counts without Return, too.
double entered(const Ref<ui::UINumericStepper>& field);
// A character's face, the first cell of its icon.
void showFace(const Ref<flixel::FlxSprite>& sprite, const String& icon);

// Of the mods, or of the game where they have none.
template <class Thing>
Array<String> names() {
  const Array<String> ofMods = Thing::getList(true);
  return ofMods.isEmpty() ? Thing::getList(false) : ofMods;
}

}  // namespace jivo::editors::charter::dialog

// What the editors' dialogs have in common, for their .cpp files.
#pragma once

#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {

class UIButtonList;
class UINumericStepper;
class UITextBox;

namespace dialog {

// A message with an "Ok" that closes it.
void tell(const Ref<flixel::FlxState>& screen, const String& title, const String& message,
          const Function& onOk = nullptr);

// Returns where it ends.
double addHeading(const Ref<flixel::group::FlxTypedGroup>& page, const String& text, double y = 46);
// Above a widget, and shown with it. What stands between two "$" is red.
Ref<UIText> caption(UISprite* widget, const String& text);
void write(const Ref<UIText>& caption, const String& text);

// Functions that save return nothing: scripts take their place, and what a script's function returns is whatever its
// last line gives. One that can't save shows why instead, and is counted.
void refuse(const Ref<flixel::FlxState>& screen, const String& title, const String& message);
inline int refusals = 0;
// Whether the work is saved after that. A script that has failed meanwhile hasn't saved it.
bool trySave(const Function& save);
// At the bottom: one button saves and closes the window, unless "save" refuses; the other only closes it.
std::pair<Ref<UIButton>, Ref<UIButton>> addEnding(UISubstateWindow* window, const Function& save,
                                                  const String& dismissal = "Close", int bottom = 16);

// Down to these, for a list.
int roomBelow(UISubstateWindow* window, double y);

// A frame without a title.
void frame(const Ref<UIButtonList>& list);
// Red, with a cross, on a widget.
Ref<UIButton> addDelete(UISprite* widget, Ref<flixel::FlxSprite>& icon, const Function& callback, int width = 32,
                        int height = 32);
// What was typed counts without Return, too.
double commitInput(const Ref<UINumericStepper>& field);
// A character's face, the first cell of its icon, beside the box for the icon's name.
void showIcon(const Ref<flixel::group::FlxTypedGroup>& page, Ref<flixel::FlxSprite>& face, const Ref<UITextBox>& box,
              const String& icon);

// Of the mods, or of the game where they have none.
template <class Thing>
Array<String> names() {
  const Array<String> ofMods = Thing::getList(true);
  return ofMods.isEmpty() ? Thing::getList(false) : ofMods;
}

}  // namespace dialog
}  // namespace jivo::editors::ui

namespace jivo::editors {
namespace dialog = ui::dialog;
}

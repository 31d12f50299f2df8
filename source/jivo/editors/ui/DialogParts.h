// Building blocks of the editors' dialogs, for .cpp files only.
#pragma once

#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {

class UIButtonList;
class UINumericStepper;
class UITextBox;

namespace dialog {

// Opens a message dialog with an "Ok" button, which closes it.
void showMessage(const Ref<flixel::FlxState>& screen, const String& title, const String& message,
                 const Function& onOk = nullptr);

// Adds a heading and returns the y position below it.
double addHeading(const Ref<flixel::group::FlxTypedGroup>& page, const String& text, double y = 46);
// Adds a text above a widget, as a part of the widget. Text between two "$" is red.
Ref<UIText> caption(UISprite* widget, const String& text);
void setCaption(const Ref<UIText>& caption, const String& text);

// Shows why something wasn't saved, and increments "refusals". Functions that save must call this if they fail, because
// their return value is ignored: scripts may replace them, and a script's function returns the value of its last line.
void refuse(const Ref<flixel::FlxState>& screen, const String& title, const String& message);
inline int refusals = 0;
// Calls "save" and returns whether saving succeeded: false if "save" called refuse(), or if a script failed meanwhile.
// Works without an open dialog, too.
bool trySave(const Function& save);
// Adds two buttons at the bottom: one saves, and closes the window unless "save" calls refuse(); the other only closes.
std::pair<Ref<UIButton>, Ref<UIButton>> addEnding(UISubstateWindow* window, const Function& save,
                                                  const String& dismissal = "Close", int bottom = 16);

// Height between "y" and the buttons of addEnding(), for a list.
int roomBelow(UISubstateWindow* window, double y);

// Gives the list a frame without a title.
void setPlainFrame(const Ref<UIButtonList>& list);
// Adds a red delete button to a widget, and sets "icon" to the cross on it.
Ref<UIButton> addDelete(UISprite* widget, Ref<flixel::FlxSprite>& icon, const Function& callback, int width = 32,
                        int height = 32);
// Applies the field's text even if the player didn't confirm it with Return, and returns the value.
double commitInput(const Ref<UINumericStepper>& field);
// Shows the first frame of a character's icon beside the text box with the icon's name.
void showIcon(const Ref<flixel::group::FlxTypedGroup>& page, Ref<flixel::FlxSprite>& face, const Ref<UITextBox>& box,
              const String& icon);

// The names that Thing::getList() finds in the mods, or in the game if the mods contain none.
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

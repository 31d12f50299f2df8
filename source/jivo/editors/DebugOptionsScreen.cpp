/*
 * Fills an options screen with debug and editor settings as it is constructed. The first entry
 * runs a function; the others are tied to a setting by the name in their last argument. That name
 * is a plain string, so the compiler can't notice a misspelled or renamed setting.
 */
#include "jivo/editors/DebugOptionsScreen.h"

#include "jivo/backend/utils/NativeAPI.h"
#include "jivo/options/type/Checkbox.h"
#include "jivo/options/type/NumOption.h"

namespace jivo::editors {

using options::type::Checkbox;
using options::type::NumOption;

void DebugOptionsScreen::construct() {
  OptionsScreen::construct("Debug Options", "Use this menu to change debug options.");
  add(make<options::type::TextOption>(
      "Show Console", "Select this to show the debug console, which contains log information about the game.",
      Function(&backend::utils::NativeAPI::allocConsole)));
  add(make<Checkbox>("Editor SFXs",
                     "If checked, will play sound effects when working on editors (ex: will play sfxs when checking "
                     "checkboxes...)",
                     "editorSFX"));
  add(make<Checkbox>("Pretty Print",
                     "If checked, the saved files from the editor will be formatted to be easily viewable (does not "
                     "apply to xmls...)",
                     "editorPrettyPrint"));
  add(make<Checkbox>("Intensive Blur", "If checked, will use more intensive blur that may be laggier but look better.",
                     "intensiveBlur"));
  add(make<Checkbox>("Editor Autosaves",
                     "If checked, this will autosave your files in the editor, with the settings listed below.",
                     "charterAutoSaves"));
  // The numbers are minimum, maximum and step: from one to ten minutes in steps of half a minute.
  add(make<NumOption>("Autosaving Time", "This controls how often the editor will autosave your file (in seconds...)",
                      60, 600, 30, "charterAutoSaveTime"));
  // The minimum is 0 here because 0 turns the warning off.
  add(make<NumOption>("Save Warning Time",
                      "This controls how long the editor will warn you before it autosaves (in seconds..., 0 to "
                      "disable)",
                      0, 15, 1, "charterAutoSaveWarningTime"));
  // The key is spelled "Seperate"; changing the spelling here alone would cut the checkbox off
  // from its setting.
  add(make<Checkbox>("Autosaves Folder",
                     "If checked, this will autosave your file in a seperate folder with a time stamp instead of "
                     "overriding your current file. (song/autosaves/)",
                     "charterAutoSavesSeperateFolder"));
}

}  // namespace jivo::editors

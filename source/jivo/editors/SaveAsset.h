// Functions with which the editors save assets, such as "data/characters/bf.xml", and autosaves. The files are written
// to the current mod, or to the game's own folder if no mod is loaded. reportSaveError() shows why something wasn't
// saved.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

// Returns why the game would ignore a file that is saved for this asset: the mod is a zip file, or an add-on contains
// the same asset. Returns null if the game would read the file.
String whyIgnored(const String& asset);
// Returns the path that "Save As" proposes: "own" (the asset's path in the mod) or, if an add-on contains the same
// asset, the path of the add-on's file. Returns only the file name if the mod or the add-on is a zip file.
String proposedFile(const String& asset, const String& own);

// Returns the folder for autosaves: "mod" + "below" + "/autosaves/". For a zipped mod it is in the game's own folder,
// because a folder beside the zip file would look like a second mod.
String autosaveFolder(const String& mod, const String& below = ""_s);
// Returns a new name for an autosave: "hard" becomes "hard12-26_14-05" (date and time), or "hard12-26_14-05_2" if that
// file exists.
String unusedAutosaveName(const String& folder, const String& name, const String& extension);
// Writes an autosave. Returns an error message, or null. Changes "name" if another instance of the game has just
// created that file.
String writeAutosave(const String& folder, String& name, const String& extension, const String& text);
// Notifies the player if there is an autosave that is newer than "file". This happens if the last session ended before
// its changes were saved.
void notifyNewerAutosave(const String& folder, const String& name, const String& file);

// Logs the error and shows it in a dialog over the screen.
void reportSaveError(flixel::FlxState* screen, const String& error);

}  // namespace jivo::editors

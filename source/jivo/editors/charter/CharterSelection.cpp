/*
 * Builds a menu tree for picking a song and then a difficulty, and extends it as new songs and
 * charts are saved. Choosing a song stores it in curSong and adds a screen of its difficulties;
 * choosing one of those switches to the Charter state. The creation dialogs call back into the
 * save functions, which change the lists only when SongFiles returned no error text.
 */
#include "jivo/editors/charter/CharterSelection.h"

#include "flixel/FlxG.h"
#include "flixel/addons/display/FlxBackdrop.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/editors/charter/ChartCreationScreen.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/SongCreationScreen.h"
#include "jivo/editors/charter/SongFiles.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/menus/FreeplaySonglist.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/type/EditorIconOption.h"
#include "jivo/options/type/NewOption.h"
#include "openfl/geom/ColorTransform.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using backend::chart::ChartMetaData;
using flixel::FlxG;
using flixel::util::whileAlive;
using options::OptionsScreen;
using options::type::EditorIconOption;
using options::type::NewOption;
using options::type::OptionType;

void CharterSelection::create() {
  bgType = "charter";
  EditorTreeMenu::create();
  freeplayList = menus::FreeplaySonglist::get(false);
  auto songs = Array<Ref<OptionType>>::make();
  songs.push(make<NewOption>("New Song", "New Song", whileAlive(this, [this] {
                               openSubState(make<SongCreationScreen>(Function(this, &CharterSelection::saveSong)));
                             })));
  // "New Song" holds index 0, so the songs start at option 1, where saveSong inserts.
  for (const ChartMetaData& song : freeplayList->songs) songs.push(songOption(song));
  main = make<OptionsScreen>("Chart Editor", "Select a song to modify the charts from.", songs);
  backend::utils::DiscordUtil::call("onEditorTreeLoaded", {"Chart Editor"});
}

void CharterSelection::createPost() {
  EditorTreeMenu::createPost();
  main->changeSelection(1);
}

Ref<OptionType> CharterSelection::songOption(const ChartMetaData& song) {
  // The callback captures the song by value because the reference may be gone by the time the
  // option is chosen. A song without parsedColor gets -1, whose red, green and blue bytes are all
  // 255: white.
  return make<EditorIconOption>(song.name(), "Press ACCEPT to choose a difficulty to edit.", song.icon(),
                                whileAlive(this, [this, song] { openSong(song); }), song.get("parsedColor"_s, -1));
}

Ref<OptionType> CharterSelection::difficultyOption(const String& name) {
  // curSong is read when the option is chosen, not when it is built, so it must still be the song
  // this screen belongs to.
  auto edit = [this, name] { FlxG::switchState(make<Charter>(curSong.name(), name)); };
  return make<options::type::TextOption>(name, "Press ACCEPT to edit the chart for the selected difficulty",
                                         whileAlive(this, edit));
}

void CharterSelection::openSong(const ChartMetaData& song) {
  curSong = song;
  // Also lists charts that exist but aren't in the song's list of difficulties.
  Array<String> known = curSong.difficulties().copy();
  for (const String& name : backend::chart::Chart::findDifficulties(song.name()))
    if (!SongFiles::isNamed(known, name)) known.push(name);
  // Storing the merged list lets saveChart tell which names are listed already.
  curSong.set("difficulties"_s, known);
  auto difficulties = Array<Ref<OptionType>>::make();
  for (const String& name : known)
    if (name && !name.isEmpty()) difficulties.push(difficultyOption(name));
  difficulties.push(make<NewOption>("New Difficulty", "New Difficulty", whileAlive(this, [this] {
                                      openSubState(
                                          make<ChartCreationScreen>(Function(this, &CharterSelection::saveChart)));
                                    })));
  optionsTree->add(make<OptionsScreen>(song.name(), "Select a difficulty to continue.", difficulties));
}

// Shows the error over the creation dialog, which stays open with the player's input.
void CharterSelection::showError(const String& title, const String& message) {
  dialog::refuse(subState ? Ref<flixel::FlxState>(subState) : this, title, message);
}

// A null why means that nothing has failed so far. Names are compared trimmed and in lower case,
// so " Test " clashes with "test". A clash skips createSong, and an error leaves both lists
// unchanged.
void CharterSelection::saveSong(const SongCreationRecord& creation) {
  ChartMetaData meta = creation.meta();
  meta.set("name"_s, StringTools::trim(meta.name()));
  String why;
  for (const ChartMetaData& song : freeplayList->songs)
    if (song.name().toLowerCase() == meta.name().toLowerCase()) why = SongFiles::kSongExists;
  if (!why) why = SongFiles::createSong(creation);
  if (why) return showError("Creating Song: Error!", why);
  freeplayList->songs.unshift(meta);
  main->insert(1, songOption(meta));
}

void CharterSelection::saveChart(const String& typed, const ChartData& data) {
  const String name = StringTools::trim(typed);
  if (const String why = SongFiles::createChart(curSong, name, data)) return showError("Creating Chart: Error!", why);
  Array<String> difficulties = curSong.difficulties();
  if (SongFiles::isNamed(difficulties, name)) return;  // the difficulty was listed already, only its chart was missing
  curSong.set("difficulties"_s, difficulties);
  difficulties.push(name);
  Ref<OptionsScreen> screen = optionsTree->top();
  // Keeps "New Difficulty" last: with two difficulties the length is 3, so the new entry goes in
  // at 2 and "New Difficulty" moves to 3.
  screen->insert(screen->length - 1, difficultyOption(name));
  screen->updateMenuDesc();  // the selected index now belongs to the new entry
}

void CharterSelection::onMenuChange() {
  EditorTreeMenu::onMenuChange();
  // There is no tint until a song's screen has joined the main one on the tree.
  if (!main || optionsTree->members.length() < 2) return;
  auto song = main->members[main->curSelected].as<EditorIconOption>();
  if (!song) return;
  // Tints the background with 25 % of the song's colour.
  auto channel = [&](int shift) { return song->flashColor >> shift & 0xff; };
  // For a channel of 128 the multiplier is 1 + (0.502 - 1) * 0.25, about 0.875, and the offset is
  // 32. Alpha keeps its current values.
  auto share = [&](int shift) { return 1 + (channel(shift) / 255.0 - 1) * 0.25; };
  bg->setColorTransform(share(16), share(8), share(0), bg->colorTransform->alphaMultiplier, channel(16) * 0.25,
                        channel(8) * 0.25, channel(0) * 0.25, bg->colorTransform->alphaOffset);
}

void CharterSelection::update(double elapsed) {
  EditorTreeMenu::update(elapsed);
  // Eases the tint from onMenuChange back to the neutral transform, with offsets at 0 and
  // multipliers at 1, by changing the background's own transform in place.
  openfl::geom::ColorTransform& colors = *bg->colorTransform;
  for (double* offset : {&colors.redOffset, &colors.greenOffset, &colors.blueOffset})
    *offset = lerp(*offset, 0, 0.0625);
  for (double* multiplier : {&colors.redMultiplier, &colors.greenMultiplier, &colors.blueMultiplier})
    *multiplier = lerp(*multiplier, 1, 0.0625);
}

}  // namespace jivo::editors::charter

// Reads the files of the story menu: weeks and their characters.
#include "flixel/math/FlxPoint.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/menus/UniqueNames.h"
#include "runtime/StringTools.h"

namespace jivo::menus {
namespace {

using backend::assets::AssetSource;
using backend::assets::Paths;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using backend::utils::XMLUtil;

// Logs a problem that costs the menu a song or a week but doesn't stop the loading.
void warn(const String& text) { Logs::trace("Story Menu: "_s + text, Level::WARNING); }

// Reads an XML file in a folder of "data/weeks". If that fails, logs "complaint" and returns null.
Ref<Xml> read(const String& folder, const String& name, const String& complaint) {
  try {
    return DataFile::readXml(Paths::xml("weeks/"_s + folder + "/"_s + name));
  } catch (...) {
    Logs::trace(complaint + " \""_s + name + ".xml\": "_s + currentErrorText() + "`"_s, Level::ERROR);
    return nullptr;
  }
}

// Collects a week's songs in file order. A song that can't be used is skipped with a warning, so
// one bad node doesn't cost the whole week.
Array<StoryWeekSong> readSongs(const Ref<Xml>& week, const String& name) {
  auto songs = Array<StoryWeekSong>::make();
  const Array<Ref<Xml>> nodes = Access::nodes(week, "song");
  for (int i = 0; i < nodes.length(); ++i) {
    const String place = "Song at index "_s + Value(i).toString() + " in week "_s + name;
    String song;
    // Caught inside the loop, so that an error skips this song and the next one is still read.
    try {
      song = StringTools::trim(Access::innerData(nodes[i]));
    } catch (...) {
      warn(place + " cannot contain any other XML nodes in its name."_s);
      continue;
    }
    // The name is tested after trimming, so a node with nothing but spaces counts as nameless. A
    // song is hidden only if the attribute is exactly "true".
    if (song.isEmpty())
      warn(place + " has no name. Skipping..."_s);
    else
      songs.push(Record{{"name", song}, {"hide", nodes[i]->get("hide") == "true"_s}});
  }
  return songs;
}

Array<String> readDifficulties(const Ref<Xml>& week) {
  auto names = Array<String>::make();
  for (const Ref<Xml>& node : Access::nodes(week, "difficulty"))
    if (const String name = node->get("name"); name && !StringTools::trim(name).isEmpty()) names.push(name);
  // A week that names no usable difficulty gets these three.
  return names.isEmpty() ? Array<String>{"easy", "normal", "hard"} : names;
}

}  // namespace

void StoryMenuState::loadXMLs() {
  auto ids = Array<String>::make();
  // The ids of the game's own weeks are added only when the first call returns true, which means
  // that the mods have none.
  if (getWeeksFromSource(ids, AssetSource::MODS)) getWeeksFromSource(ids, AssetSource::SOURCE);
  // The index passed on is the place in ids, which readWeek() uses in its warning. The place in
  // weeks can be lower: if the second of three ids can't be read, the third week ends up at index
  // 1.
  for (int i = 0; i < ids.length(); ++i)
    if (const StoryWeek week = readWeek(ids[i], i)) weeks.push(week);
}

// "weeks" is the caller's list of ids here and hides the member of that name. The array is shared
// with the caller, so what is pushed below arrives in loadXMLs().
bool StoryMenuState::getWeeksFromSource(Array<String> weeks, Null<bool> source) {
  const String list = Paths::txt("weeks/weeks");
  auto found = Array<String>::make();
  if (Paths::assetsTree->existsSpecific(list, "TEXT", source)) {
    found = CoolUtil::coolTextFile(list);
  } else {
    // The extension is compared in lower case, so "a.XML" counts too.
    for (const String& file : Paths::getFolderContent("data/weeks/weeks/", false, source))
      if (file.toLowerCase().view().ends_with(".xml")) found.push(CoolUtil::getFilename(file));
    found = uniqueNames(found);
  }
  for (const String& id : found) weeks.push(id);
  return found.isEmpty();
}

// Reads the file of a week. Returns null if it can't be read, or if the week has no name or no songs.
StoryWeek StoryMenuState::readWeek(const String& id, int place) {
  Ref<Xml> file = read("weeks", id, "Cannot parse week");
  if (!file) return {};
  const String name = file->get("name");
  // The comma operator logs the warning first and then returns a null week, which loadXMLs()
  // leaves out.
  if (!name) return warn("Week at index "_s + Value(place).toString() + " has no name. Skipping..."_s), StoryWeek();

  // One entry for each position on the screen, null where nobody stands. For example, "a,,b" fills
  // the first and third and leaves the middle one null.
  Array<String> people{String(), String(), String()};
  if (const String chars = file->get("chars")) {
    Array<String> names = chars.split(",");
    for (int i = 0; i < names.length(); ++i) {
      const String character = StringTools::trim(names[i]);
      const bool isEmpty = character.isEmpty() || names[i] == "none"_s || names[i] == "null"_s;
      people.set(i, isEmpty ? String() : character);
      // Loads the character's data now, so that changeWeek() finds it in the map by name.
      if (!isEmpty) addCharacter(character);
    }
  }
  const String sprite = file->get("sprite");
  StoryWeek week = Record{{"name", name},
                          {"id", id},
                          {"sprite", sprite ? sprite : id},
                          {"chars", people},
                          {"songs", readSongs(file, name)},
                          {"difficulties", readDifficulties(file)}};
  // Tested last, so the characters of a week that is rejected here are loaded already and stay in
  // the map.
  if (!week.songs().isEmpty()) return week;
  return warn("Week "_s + name + " has no songs. Skipping..."_s), StoryWeek();
}

void StoryMenuState::addCharacter(const String& charName) {
  Ref<Xml> file = read("characters", charName, "Story Menu: Cannot parse character");
  // The first entry for a name stays. Leaving before the record is built also avoids taking a
  // second point from the pool for the same character.
  if (!file || characters.exists(charName)) return;
  const String sprite = file->get("sprite");
  // The offset is taken from the pool of FlxPoint, and destroy() puts it back. A sprite named in
  // the file is used as the whole image path, while the default is built from the character's
  // name.
  characters.set(
      charName,
      Record{{"spritePath", Paths::image(sprite ? sprite : "menus/storymenu/characters/"_s + charName)},
             {"xml", file},
             {"offset", flixel::math::FlxPoint::get(XMLUtil::number(file, "x", 0), XMLUtil::number(file, "y", 0))},
             {"scale", XMLUtil::number(file, "scale", 1)}});
}

}  // namespace jivo::menus

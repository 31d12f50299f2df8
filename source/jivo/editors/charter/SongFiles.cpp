#include "jivo/editors/charter/SongFiles.h"

#include <filesystem>

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartData;
using backend::chart::ChartMetaData;
using backend::utils::CoolUtil;
using backend::utils::saveFile;

const String kNoName = "No file can have this name.";

// Why a new song or chart can't have this name, or null. Existing songs and charts with a colon in their name can still
// be read and saved.
String whyInvalidName(const String& name) {
  if (!SongFiles::isFileName(name)) return kNoName;
  return name.indexOf(":") < 0 ? nullptr : "Please choose a name without a colon: not every system can store it.";
}

bool isThere(const String& path) { return !files::find(path.view()).empty(); }

void removeAll(const String& path) {
  std::error_code ignored;
  if (const std::string found = files::find(path.view()); !found.empty()) std::filesystem::remove_all(found, ignored);
  files::invalidateCache();
}

// Temporary folder outside of "songs/". If the game is killed before this folder is removed, creating the next song
// removes it.
struct TempSongFolder {
  String path = Paths::getAssetsRoot() + "/.new song"_s;
  TempSongFolder() { removeAll(path); }
  ~TempSongFolder() { removeAll(path); }
};

String moveFolder(const String& from, const String& to) {
  std::error_code error;
  std::filesystem::rename(files::find(from.view()), files::resolveForWriting(to.view()), error);
  files::invalidateCache();
  return error ? to + ": "_s + String(error.message()) : String();
}

// The song list with the new name added; null if there is no list, or if it contains the name already.
String listWith(const String& name, const std::optional<std::string>& list) {
  if (!list) return nullptr;
  for (const String& line : String(*list).split("\n"))
    if (StringTools::trim(line).toLowerCase() == name.toLowerCase()) return nullptr;
  return String(*list + (list->empty() || list->ends_with('\n') ? "" : "\n") + name.str() + "\n");
}

}  // namespace

bool SongFiles::isFileName(const String& name) {
  if (!name || name.isEmpty() || name == "."_s || name == ".."_s) return false;
  for (const char c : name.view())
    if (c == '/' || c == '\\' || static_cast<unsigned char>(c) < ' ' || c == 127) return false;
  return true;
}

bool SongFiles::isNamed(const Array<String>& difficulties, const String& name) {
  for (const String& other : difficulties)
    if (other && other.toLowerCase() == name.toLowerCase()) return true;
  return false;
}

String SongFiles::createSong(const SongCreationRecord& song) {
  const String name = song.meta().name(), songs = Paths::getAssetsRoot() + "/songs/"_s;
  if (const String why = whyInvalidName(name)) return why;
  if (const String why = whyIgnored("assets/songs/"_s + name.toLowerCase() + "/meta.json"_s)) return why;
  if (!files::list((songs + name).view()).empty()) return kSongExists;

  const TempSongFolder draft;
  const auto sound = [&](const char* track, const Ref<Bytes>& content) {
    return content ? saveFile(draft.path + "/song/"_s + track + "."_s + Paths::SOUND_EXT, content) : String();
  };
  if (const String why = sound("Inst", song.instBytes())) return why;
  if (const String why = sound("Voices", song.voicesBytes())) return why;
  if (const String why = saveFile(draft.path + "/meta.json"_s, Json::stringify(song.meta(), {}, "\t"_s))) return why;
  for (const String& folder : {draft.path + "/song"_s, draft.path + "/charts"_s, songs})
    files::makeFolder(folder.view());

  // Write the song list first: after a crash between the two steps, a listed song without a folder can be created
  // again. In the other order, the song would have a folder without appearing in the menus, and couldn't be created
  // again.
  const String listFile = Paths::getAssetsRoot() + "/data/freeplaySonglist.txt"_s;
  const std::optional<std::string> list = files::readText(listFile.view());
  const String longer = listWith(name, list);
  if (longer)
    if (const String why = saveFile(listFile, longer)) return why;
  const String why = moveFolder(draft.path, songs + name);
  if (why && longer) saveFile(listFile, String(*list));
  return why;
}

String SongFiles::metaName(const String& song, const String& difficulty) {
  const String own = "meta-"_s + difficulty.toLowerCase(), file = song.toLowerCase() + "/"_s + own + ".json"_s;
  return Paths::assetsTree->existsSpecific("assets/songs/"_s + file, "TEXT"_s) ? own : "meta"_s;
}

String SongFiles::metaWithDifficulty(const String& metaFile, const ChartMetaData& song, const String& difficulty) {
  if (const std::optional<std::string> old = files::readText(metaFile.view())) {
    const auto meta = backend::utils::DataFile::attempt(
        "Could not read "_s + metaFile, [&] { return CoolUtil::parseJsonString(*old).to<ChartMetaData>(); });
    // If the file has no list, the song has all difficulties for which there is a chart.
    const Array<String> listed = meta ? Chart::withoutEmptyNames(meta.difficulties()) : Array<String>::make();
    if (listed.isEmpty() || isNamed(listed, difficulty)) return nullptr;
    ChartMetaData(meta).set("difficulties"_s, listed.concat({difficulty}));
    return Json::stringify(meta);
  }
  if (isThere(metaFile)) return nullptr;
  ChartMetaData meta = song.copy();
  meta.remove("parsedColor"_s);  // not saved, because it is computed from "color" when the file is read
  const Array<String> known = Chart::withoutEmptyNames(song.difficulties());
  meta.set("difficulties"_s, isNamed(known, difficulty) ? known : known.concat({difficulty}));
  return Json::stringify(meta, {}, "\t"_s);
}

String SongFiles::createChart(const ChartMetaData& song, const String& difficulty, const ChartData& chart) {
  if (!isFileName(song.name())) return kNoName;
  if (const String why = whyInvalidName(difficulty)) return why;
  const String folder = Paths::getAssetsRoot() + "/songs/"_s + song.name();
  const String file = folder + "/charts/"_s + difficulty + ".json"_s;
  const String metaFile = folder + "/"_s + metaName(song.name()) + ".json"_s;
  if (const String why = whyIgnored("assets/songs/"_s + song.name().toLowerCase() + "/meta.json"_s)) return why;
  if (isThere(file) || openfl::utils::Assets::exists(Paths::chart(song.name(), difficulty))) return kChartExists;

  const std::optional<std::string> old = files::readText(metaFile.view());
  const String named = metaWithDifficulty(metaFile, song, difficulty);

  // Write the list of difficulties first, for the same reason as in createSong().
  const bool isNew = !isThere(folder);
  String why = named ? saveFile(metaFile, named) : String();
  if (!why) why = saveFile(file, Json::stringify(chart, {}, "\t"_s));
  if (!why) return nullptr;
  if (isNew)
    removeAll(folder);
  else if (named && old)
    saveFile(metaFile, String(*old));
  else if (named)
    removeAll(metaFile);
  return why;
}

}  // namespace jivo::editors::charter

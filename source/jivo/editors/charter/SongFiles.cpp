#include "jivo/editors/charter/SongFiles.h"

#include <filesystem>
#include <vector>

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/editors/SaveAsset.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::chart::ChartData;
using backend::chart::ChartMetaData;
using backend::utils::CoolUtil;

const String kFailed = "The files could not be written, so nothing was created. The log says why.",
             kNoName = "No file can have this name.";

bool isThere(const String& path) { return !files::find(path.view()).empty(); }

// What was written, which goes again unless all of it worked.
class Draft {
 public:
  ~Draft() {
    for (auto path = made_.rbegin(); path != made_.rend(); ++path) {
      std::error_code ignored;
      std::filesystem::remove(files::find(*path), ignored);
      files::changed();
    }
  }
  bool folder(const String& path) {
    if (isThere(path)) return true;
    const size_t end = path.view().rfind('/');
    if (end != std::string_view::npos && !folder(path.view().substr(0, end))) return false;
    made_.push_back(path.str());
    return files::makeFolder(path.view());
  }
  bool file(const String& path, const Value& content) {
    made_.push_back(path.str());
    return CoolUtil::safeSaveFile(path, content, false);
  }
  String keep() {
    made_.clear();
    return nullptr;
  }

 private:
  std::vector<std::string> made_;
};

// Where a list names the songs to choose from, the new one would be missing.
void enlist(const String& name) {
  const String file = Paths::getAssetsRoot() + "/data/freeplaySonglist.txt"_s;
  const std::optional<std::string> list = files::readText(file.view());
  if (!list) return;
  for (const String& line : String(*list).split("\n"))
    if (StringTools::trim(line).toLowerCase() == name.toLowerCase()) return;
  const char* gap = list->empty() || list->ends_with('\n') ? "" : "\n";
  CoolUtil::safeSaveFile(file, String(*list + gap + name.str() + "\n"), false);
}

}  // namespace

bool SongFiles::isFileName(const String& name) {
  if (!name || name.isEmpty() || name == "."_s || name == ".."_s) return false;
  for (const char c : name.view())
    if (c == '/' || c == '\\' || static_cast<unsigned char>(c) < ' ' || c == 127) return false;
  return true;
}

String SongFiles::createSong(const SongCreationRecord& song) {
  const String name = song.meta().name();
  if (!isFileName(name)) return kNoName;
  const String folder = Paths::getAssetsRoot() + "/songs/"_s + name;
  if (const String why = whyHidden("assets/songs/"_s + name.toLowerCase() + "/meta.json"_s)) return why;
  const String meta = folder + "/meta.json"_s, sounds = folder + "/song/"_s, end = "."_s + Paths::SOUND_EXT;
  const String inst = sounds + "Inst"_s + end, voices = sounds + "Voices"_s + end;
  for (const String& file : {meta, inst, voices})
    if (isThere(file)) return kSongExists;

  Draft draft;
  if (!draft.folder(folder + "/song"_s) || !draft.folder(folder + "/charts"_s) ||
      (song.instBytes() && !draft.file(inst, song.instBytes())) ||
      (song.voicesBytes() && !draft.file(voices, song.voicesBytes())) ||
      !draft.file(meta, Json::stringify(song.meta(), {}, "\t"_s)))
    return kFailed;
  enlist(name);
  return draft.keep();
}

String SongFiles::createChart(const ChartMetaData& song, const String& difficulty, const ChartData& chart) {
  if (!isFileName(song.name()) || !isFileName(difficulty)) return kNoName;
  const String folder = Paths::getAssetsRoot() + "/songs/"_s + song.name();
  const String file = folder + "/charts/"_s + difficulty + ".json"_s, metaFile = folder + "/meta.json"_s;
  if (const String why = whyHidden("assets/songs/"_s + song.name().toLowerCase() + "/meta.json"_s)) return why;
  if (isThere(file) || openfl::utils::Assets::exists(Paths::chart(song.name(), difficulty)))
    return kChartExists;

  Draft draft;
  if (!draft.folder(folder + "/charts"_s) || !draft.file(file, Json::stringify(chart, {}, "\t"_s))) return kFailed;
  const std::optional<std::string> text = files::readText(metaFile.view());
  if (!text) {
    if (isThere(metaFile)) return draft.keep();
    ChartMetaData meta = song.copy();
    meta.remove("parsedColor"_s);  // which the loader makes of the colour
    meta.set("difficulties"_s, song.difficulties().concat({difficulty}));
    return draft.file(metaFile, Json::stringify(meta, {}, "\t"_s)) ? draft.keep() : kFailed;
  }
  const auto meta = backend::utils::DataFile::attempt("Could not read "_s + metaFile,
                                                      [&] { return CoolUtil::parseJsonString(*text).to<ChartMetaData>(); });
  // Without names there the charts themselves tell which difficulties there are.
  const Array<String> listed = meta ? meta.difficulties() : Array<String>::make();
  if (listed.isEmpty() || listed.contains(difficulty)) return draft.keep();
  ChartMetaData(meta).set("difficulties"_s, listed.concat({difficulty}));
  return CoolUtil::safeSaveFile(metaFile, Json::stringify(meta), false) ? draft.keep() : kFailed;
}

}  // namespace jivo::editors::charter

#include "jivo/editors/charter/ChartFiles.h"

#include <filesystem>

#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/charter/SongFiles.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Path.h"

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartData;
using backend::chart::ChartEvent;
using backend::chart::ChartMetaData;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using options::Options;

const String kShared = "ofAllDifficulties";  // field that marks shared events while the chart is open; never saved
const Array<String> kTempo{"bpm", "stepsPerBeat"};

// Copies of the chart's current events, separated by the file that stores them: "own" for the chart's file, "shared"
// for events.json. To detect unsaved shared events, compare sharedText() with saved_.events.
struct SavedEvents {
  explicit SavedEvents(OwnEvents where) {
    for (const ChartEvent& event : ChartFiles::chart().events()) {
      if (!event) continue;
      Array<ChartEvent>& list = where == OwnEvents::SHARED || event.get<bool>(kShared) ? shared : own;
      list.push(event.copy());
      list.last().remove(kShared);
    }
    shared.sort([](const ChartEvent& a, const ChartEvent& b) { return a.time() < b.time(); });
  }
  String sharedText() const { return ChartFiles::text(Record{{"events", shared}}); }

  Array<ChartEvent> own = Array<ChartEvent>::make(), shared = Array<ChartEvent>::make();
};

// The content of a chart file with these metadata fields and events. If "events" is null, that field is left out.
ChartData forFile(const Record& meta, const Array<ChartEvent>& events) {
  ChartData chart = ChartFiles::chart().copy();
  chart.set("meta"_s, meta.fields().isEmpty() ? Record() : meta);
  chart.set("events"_s, events);
  return Chart::filterChartForSaving(chart, true, true);
}

Record joined(const Record& meta, const Record& more) {
  Record all = meta ? meta.copy() : Record::make();
  for (const String& key : more.fields()) all.set(key, more[key]);
  return all;
}

Record only(const Array<String>& keys, const Record& meta) {
  auto some = Record::make();
  for (const String& key : keys)
    if (meta.has(key)) some.set(key, meta[key]);
  return some;
}

bool isSameValue(const Value& one, const Value& other) { return Json::stringify(one) == Json::stringify(other); }

bool isValidOrMissing(const String& path) {
  const std::optional<std::string> text = files::readText(path.view());
  try {
    return !text || CoolUtil::parseJsonString(*text).to<Record>();
  } catch (...) {
    return false;
  }
}

bool hasAsset(const String& asset) { return Paths::assetsTree->existsSpecific(asset, "TEXT"_s); }

}  // namespace

void ChartFiles::onChartOpened(const String& song, const String& difficulty) {
  const backend::chart::ChartRead& read = Chart::lastRead;
  open_ = {game::PlayState::SONG,
           Paths::getAssetsRoot(),
           song,
           difficulty ? difficulty : "normal"_s,
           read.damaged,
           false,
           read.meta ? read.meta : Record::make(),
           Record::make()};
  open_.hadFolder = files::isFolder(folder().view());
  if (const String file = assetOf(metaName()); hasAsset(file))
    if (const Record meta = DataFile::json(file, "Cannot read what the song is"_s).to<Record>())
      for (const String& key : open_.chartMeta.fields())
        if (const Value& own = open_.chartMeta[key]; !own.isNull() && !isSameValue(own, meta[key]))
          open_.others.set(key, meta[key]);

  const Array<ChartEvent> events = chart().events();
  const int own = events.length() - read.sharedEvents;
  for (int i = 0; i < events.length(); ++i)
    if (ChartEvent event = events[i]) i < own ? (void)event.remove(kShared) : event.set(kShared, true);
  saved_ = {songMeta(), read.sharedUnsaved ? String() : SavedEvents(OwnEvents::KEPT).sharedText(), false};

  known = {};
  known.recordContent(chartFile());
  for (const String& name : {"meta"_s, ownMetaName(), "events"_s}) {
    const String path = folder() + "/"_s + name + ".json"_s;
    known.recordContent(path);
    if (!isValidOrMissing(path))
      known.guard(path, nullptr, "There is a damaged file in its place: ");  // the player may want to repair it
  }
}

bool ChartFiles::isOpen(const String& song, const String& difficulty) {
  return open_.song && song && open_.song.toLowerCase() == song.toLowerCase() &&
         open_.difficulty.toLowerCase() == difficulty.toLowerCase();
}

// ---- Paths

String ChartFiles::assetOf(const String& name) {
  return "assets/songs/"_s + (song() ? song().toLowerCase() : ""_s) + "/"_s + name + ".json"_s;
}

String ChartFiles::folder() { return open_.root ? open_.root + "/songs/"_s + song().toLowerCase() : ""_s; }
String ChartFiles::chartFile() { return folder() + "/charts/"_s + difficulty().toLowerCase() + ".json"_s; }
String ChartFiles::ownMetaName() { return "meta-"_s + difficulty().toLowerCase(); }
String ChartFiles::metaName() { return SongFiles::metaName(song(), difficulty()); }

String ChartFiles::readFolder() {
  const String file = openfl::utils::Assets::getPath(Paths::chart(song(), difficulty()));
  return file ? Path::directory(Path::directory(file)) : ""_s;
}

// Whether the path is in the song's folder. The game reads events.json with every chart there, so a chart that is saved
// there must not contain the same events.
bool ChartFiles::isInSong(const String& path) {
  for (const String& folder : {ChartFiles::folder(), readFolder()}) {
    std::error_code ignored;
    const std::string song = files::resolveForWriting(folder.view());  // the folder may not exist yet
    const std::filesystem::path way = std::filesystem::relative(path.str(), song, ignored);
    if (!song.empty() && !way.empty() && *way.begin() != "..") return true;
  }
  return false;
}

String ChartFiles::proposal(const String& file) {
  const String chart = proposedFile(Paths::chart(song(), difficulty()), chartFile());
  const String song = Path::directory(Path::directory(chart)), path = song + "/"_s + file;
  if (song.isEmpty()) return Path::withoutDirectory(file);
  // An export must not create the song's folder: if a mod has song folders, the menus no longer list the game's songs.
  const bool isRead = files::isFolder(song.view()) || path == chartFile() || path == metaFile();
  return isRead ? path : open_.root + "/"_s + file;
}

// ---- Content of the files

Record ChartFiles::songMeta() {
  Record meta = chart() ? Record(chart().meta()).copy() : Record::make();
  meta.remove("parsedColor"_s);
  return meta;
}

Record ChartFiles::changedMeta() {
  const Record now = songMeta();
  auto changed = Record::make();
  for (const String& key : now.fields())
    if (!saved_.meta || !isSameValue(now[key], saved_.meta[key])) changed.set(key, now[key]);
  return changed;
}

Record ChartFiles::ownMeta() { return only(open_.chartMeta.fields(), songMeta()); }

bool ChartFiles::isMetaInChart() {
  for (const String& key : changedMeta().fields())
    if (kTempo.contains(key) || open_.chartMeta.has(key)) return true;
  return false;
}

String ChartFiles::metaFileText() {
  Record meta = joined(songMeta(), open_.others);
  for (const String& key : open_.others.fields())
    if (open_.others[key].isNull()) meta.remove(key);
  return Json::stringify(meta, {}, "\t"_s);
}

String ChartFiles::chartText(OwnEvents own) {
  return text(forFile(ownMeta(), own == OwnEvents::LEFT_OUT ? nullptr : SavedEvents(own).own));
}

// Returns the text of a chart file that also contains the unsaved shared events. Chart::parse uses these events as long
// as events.json still contains the old events. If another program has changed events.json, the unsaved shared events
// are left out, because then the content of events.json counts.
String ChartFiles::wholeText(const Record& meta, OwnEvents own) {
  const SavedEvents events(own);
  ChartData chart = forFile(meta, events.own);
  if (events.sharedText() != saved_.events && !known.whyConfirm(eventsFile()))
    Chart::announceEvents(chart, song(), events.shared);
  return text(chart);
}

// Content of a chart file for "Save as". It includes a changed tempo, because the times of the notes depend on it.
String ChartFiles::saveAsText(OwnEvents own, bool inSong) {
  const Record meta = joined(ownMeta(), only(kTempo, changedMeta()));
  if (own == OwnEvents::LEFT_OUT) return text(forFile(meta, nullptr));
  return inSong ? wholeText(meta, own) : text(forFile(meta, SavedEvents(OwnEvents::SHARED).shared));
}

bool ChartFiles::includesAllEvents(OwnEvents own) {
  const SavedEvents events(own);
  return own != OwnEvents::LEFT_OUT || (events.own.isEmpty() && events.sharedText() == saved_.events);
}

String ChartFiles::eventsText() { return SavedEvents(OwnEvents::SHARED).sharedText(); }

String ChartFiles::metaText() { return Json::stringify(songMeta(), {}, "\t"_s); }

String ChartFiles::text(const Value& data) {
  return Json::stringify(data, {}, Options::editorPrettyPrint ? "\t"_s : String());
}

// ---- Saving

ChartFiles::Work ChartFiles::chartWork(OwnEvents own, bool withMeta) {
  Work work{{}, saved_};
  auto& [drafts, saved] = work;
  // If the folder has no meta.json yet, copy the meta.json that the game reads now. All difficulties use this file, so
  // it must not contain metadata of this chart alone.
  if (const String path = folder() + "/meta.json"_s, asset = assetOf("meta"_s); files::find(path.view()).empty())
    drafts.push_back({path, hasAsset(asset) ? openfl::utils::Assets::getText(asset) : metaText()});
  // If the tempo has changed, save the metadata, too: the notes' new times belong to the new tempo, and would be off
  // the grid with the old tempo.
  if (withMeta || !only(kTempo, changedMeta()).fields().isEmpty()) {
    drafts.push_back({metaFile(), metaFileText()});
    saved.meta = songMeta();
  }
  const SavedEvents events(own);
  const String shared = events.sharedText();
  const bool isNew = own == OwnEvents::KEPT && shared != saved.events;
  if (isNew || own == OwnEvents::SHARED || !saved.events) {
    drafts.push_back({eventsFile(), shared});
    saved.events = shared;
  }

  const Draft chart{chartFile(), chartText(own)};
  // A guarded file isn't overwritten only to remove its empty list of events.
  const bool removesNone = own == OwnEvents::LEFT_OUT && events.own.isEmpty();
  if (!known.needsWrite(removesNone ? Draft{chartFile(), chartText(OwnEvents::KEPT)} : chart)) return work;
  // First write the chart's file with the changes of all files, like an autosave: then a crash before the other files
  // are written loses nothing.
  if (!drafts.empty()) drafts.insert(drafts.begin(), {chart.path, wholeText(joined(ownMeta(), changedMeta()), own)});
  drafts.push_back(chart);
  saved.meta = joined(saved.meta, ownMeta());
  saved.lacksEvents = own == OwnEvents::LEFT_OUT && !(events.own.isEmpty() && shared == saved.events);
  return work;
}

Refusal ChartFiles::save(const Work& work) {
  const int before = known.writes;
  const Refusal refusal = known.save(work.drafts);
  if (known.writes != before) saved_ = refusal ? Saved() : work.saved;
  return refusal;
}

String ChartFiles::whyNotSavable() {
  if (isDamaged()) return "Not all of the chart could be read. Its file stays as it is.";
  if (!SongFiles::isFileName(song()) || !SongFiles::isFileName(difficulty()))
    return "No file can be called like this song or difficulty.";
  if (open_.hadFolder && !files::isFolder(folder().view())) return folder() + " isn't there any more."_s;
  return whyIgnored(Paths::chart(song(), difficulty()));
}

Refusal ChartFiles::saveChart(OwnEvents own) {
  if (const String why = whyNotSavable()) return {why};
  const Refusal refusal = save(chartWork(own));
  if (!refusal && own == OwnEvents::SHARED)
    for (ChartEvent event : chart().events())
      if (event) event.set(kShared, true);
  return refusal;
}

Refusal ChartFiles::saveMeta() {
  if (const String why = whyNotSavable()) return {why};
  if (isMetaInChart()) return save(chartWork(OwnEvents::KEPT, true));
  return save({{{metaFile(), metaFileText()}}, {songMeta(), saved_.events, saved_.lacksEvents}});
}

Refusal ChartFiles::saveInto(const String& songFolder, OwnEvents own) {
  std::vector<Draft> drafts{
      {songFolder + "/charts/"_s + difficulty().toLowerCase() + ".json"_s, saveAsText(own, false)}};
  if (const String path = songFolder + "/meta.json"_s; files::find(path.view()).empty())
    drafts.push_back({path, metaText()});
  return known.save(drafts);
}

void ChartFiles::onSavedAs(const String& path, bool wasSaved) {
  known.recordContent(path);
  known.guard(chartFile(), wasSaved ? chartText(OwnEvents::KEPT) : String());
}

bool ChartFiles::areSongFilesOutdated() {
  const bool isShared = SavedEvents(OwnEvents::KEPT).sharedText() == saved_.events;
  return !isShared || known.needsWrite({chartFile(), chartText(OwnEvents::KEPT)});
}

Refusal ChartFiles::nameDifficulty(const String& chartFile) {
  const String name = Path::withoutExtension(Path::withoutDirectory(chartFile));
  const auto withDifficulty = [&](const Record& meta) {
    const Array<String> names = Chart::withoutEmptyNames(ChartMetaData(meta).difficulties());
    return joined(meta, Record{{"difficulties", SongFiles::isNamed(names, name) ? names : names.concat({name})}});
  };
  for (const String& song : {folder(), readFolder()}) {
    if (!KnownFiles::isSame(chartFile, song + "/charts/"_s + name + ".json"_s)) continue;
    const String file = SongFiles::metaName(ChartFiles::song()), path = song + "/"_s + file + ".json"_s;
    // If the song has no metadata file, the chart's own file contains the metadata.
    const Record read = hasAsset(assetOf(file)) ? Chart::loadChartMeta(ChartFiles::song())
                        : saved_.meta           ? saved_.meta
                                                : songMeta();
    if (const String text = SongFiles::metaWithDifficulty(path, read, name))
      if (const Refusal refusal = known.save({{path, text}})) return refusal;
    // Adds the name in memory, too, or the next save would remove it from the file. Other changes of the metadata stay
    // unsaved.
    if (saved_.meta) saved_.meta = withDifficulty(saved_.meta);
    ChartData(chart()).set("meta"_s, withDifficulty(chart().meta()));
    return {};
  }
  return {};
}

void ChartFiles::makeOwn(ChartEvent event) { event.remove(kShared); }

// ---- Autosaves

// Returns the folder for autosaves, which is in the song's folder if that folder exists. The song's folder isn't
// created for an autosave: if a mod has song folders, the menus no longer list the game's songs.
String ChartFiles::autosaveFolder() {
  return editors::autosaveFolder(files::isFolder(folder().view()) ? folder() : open_.root);
}

String ChartFiles::autosaveBaseName() {
  const String name = difficulty().toLowerCase();
  return files::isFolder(folder().view()) ? name : String(files::safeName((song() + "-"_s + name).view()));
}

String ChartFiles::newAutosaveName() { return unusedAutosaveName(autosaveFolder(), autosaveBaseName(), ".json"_s); }

void ChartFiles::notifyNewerAutosave() {
  editors::notifyNewerAutosave(autosaveFolder(), autosaveBaseName(), chartFile());
}

String ChartFiles::autosavePath(const String& name) { return autosaveFolder() + name + ".json"_s; }

// Writes the changed metadata into the autosave, too. Fields in a chart's file override the fields of meta.json, so the
// autosave alone is enough to restore everything.
String ChartFiles::writeAutosave(String& name) {
  if (open_.damaged) return whyNotSavable();
  return editors::writeAutosave(autosaveFolder(), name, ".json"_s,
                                wholeText(joined(ownMeta(), changedMeta()), OwnEvents::KEPT));
}

}  // namespace jivo::editors::charter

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

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartData;
using backend::chart::ChartEvent;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using game::PlayState;
using options::Options;

const String kShared = "ofAllDifficulties";

// It is left to whoever can mend it.
String whyKept(const String& path) {
  const std::optional<std::string> text = files::readText(path.view());
  const auto read = [&] { return CoolUtil::parseJsonString(*text).to<Record>(); };
  if (!text || DataFile::attempt("Cannot read "_s + path, read)) return nullptr;
  return "There is a damaged file in its place: "_s + path;
}

Array<ChartEvent> eventsOf(bool shared) {
  auto found = Array<ChartEvent>::make();
  for (const ChartEvent& event : ChartFiles::chart().events()) {
    if (!event || event.get<bool>(kShared) != shared) continue;
    found.push(event.copy());
    found.last().remove(kShared);
  }
  return found;
}

Array<ChartEvent> sharedEvents() {
  Array<ChartEvent> events = eventsOf(true);
  events.sort([](const ChartEvent& a, const ChartEvent& b) { return a.time() < b.time(); });
  return events;
}

bool isThere(const String& asset) { return Paths::assetsTree->existsSpecific(asset, "TEXT"_s); }

String sharedText() { return ChartFiles::text(Record{{"events", sharedEvents()}}); }

Record songMeta() {
  Record meta = ChartFiles::chart() ? Record(ChartFiles::chart().meta()).copy() : Record::make();
  meta.remove("parsedColor"_s);
  return meta;
}

String tempo() {
  const auto meta = ChartFiles::chart().meta();
  return Value(meta.bpm()).toString() + " "_s + Value(meta.stepsPerBeat()).toString();
}

}  // namespace

void ChartFiles::opened(const String& song, const String& difficulty) {
  chart_ = PlayState::SONG;
  song_ = song;
  root_ = Paths::getAssetsRoot();
  difficulty_ = difficulty ? difficulty : "normal"_s;
  damaged_ = Chart::lastRead.damaged;
  chartMeta_ = Chart::lastRead.meta;
  const Array<ChartEvent> events = chart_.events();
  const int own = events.length() - Chart::lastRead.sharedEvents;
  for (int i = 0; i < events.length(); ++i)
    if (ChartEvent event = events[i]) i < own ? (void)event.remove(kShared) : event.set(kShared, true);
  songMeta_ = nullptr;
  if (const String file = assetOf(metaName()); isThere(file))
    songMeta_ = DataFile::json(file, "Cannot read what the song is"_s).to<Record>();
  savedEvents_ = Chart::lastRead.sharedUnsaved ? String() : sharedText();
  savedMeta_ = Json::stringify(songMeta());
  savedTempo_ = tempo();
  seenMeta_ = chart_.get<Record>("meta"_s);
  metaChanged_ = isToStay = false;
  hadFolder_ = files::isFolder(folder().view());
  known = {};
  for (const String& name : {"meta"_s, ownMetaName(), "events"_s}) known.know(folder() + "/"_s + name + ".json"_s);
  known.know(chartFile());
}

bool ChartFiles::isOpen(const String& song, const String& difficulty) {
  return song_ && song && song_.toLowerCase() == song.toLowerCase() &&
         difficulty_.toLowerCase() == difficulty.toLowerCase();
}

String ChartFiles::assetOf(const String& name) {
  return "assets/songs/"_s + (song_ ? song_.toLowerCase() : ""_s) + "/"_s + name + ".json"_s;
}

String ChartFiles::folder() { return root_ ? root_ + "/songs/"_s + song_.toLowerCase() : ""_s; }
String ChartFiles::chartPath(const String& songFolder) {
  return songFolder + "/charts/"_s + difficulty_.toLowerCase() + ".json"_s;
}
String ChartFiles::ownMetaName() { return "meta-"_s + difficulty_.toLowerCase(); }
String ChartFiles::metaName() { return isThere(assetOf(ownMetaName())) ? ownMetaName() : "meta"_s; }
String ChartFiles::metaPath(const String& songFolder) { return songFolder + "/"_s + metaName() + ".json"_s; }

String ChartFiles::refusal() {
  if (isDamaged()) return "Not all of the chart could be read. Its file stays as it is.";
  if (!SongFiles::isFileName(song_) || !SongFiles::isFileName(difficulty_))
    return "No file can be called like this song or difficulty.";
  if (hadFolder_ && !files::isFolder(folder().view())) return folder() + " isn't there any more."_s;
  return whyHidden(Paths::chart(song_, difficulty_));
}

// Other difficulties read that file, too: where this chart has words of its own, it keeps what it said.
String ChartFiles::songText() {
  Record meta = songMeta();
  if (!songMeta_ || !chartMeta_) return metaText();
  for (const String& key : chartMeta_.fields()) {
    const Value& own = chartMeta_[key];
    if (own.isNull() || Json::stringify(own) == Json::stringify(songMeta_[key])) continue;
    if (songMeta_.has(key))
      meta.set(key, songMeta_[key]);
    else
      meta.remove(key);
  }
  return Json::stringify(meta, {}, "\t"_s);
}

// What the chart's file says, as it is now.
Record ChartFiles::ownMeta() {
  if (!chartMeta_) return nullptr;
  const Record now = songMeta();
  auto own = Record::make();
  for (const String& key : chartMeta_.fields())
    if (now.has(key)) own.set(key, now[key]);
  return own;
}

static ChartData forFile(const Record& meta) {
  ChartData chart = ChartFiles::chart().copy();
  chart.set("events"_s, eventsOf(false));
  if (meta) chart.set("meta"_s, meta);
  return chart;
}

String ChartFiles::saveChart(const String& songFolder, bool events) {
  if (const String why = refusal()) return why;
  if (isToStay && isWhole(false, false)) events = true;  // an empty list, as the file may have it already
  // The notes go where the new tempo has them: with the old one they would stand beside the grid. And the chart tells
  // of the shared events before they are in their file. So both others are looked at before anything is written.
  const String shared = sharedText(), sharedFile = songFolder + "/events.json"_s;
  const bool tempoToo = isTempoChanged(), sharedToo = shared != savedEvents_ && (events || !savedEvents_);
  if (tempoToo) {
    const String path = metaPath(songFolder), damage = whyKept(path);
    if (const String why = damage ? damage : known.refusal(path)) return why;
  }
  if (sharedToo)
    if (const String why = known.check(sharedFile)) return why;
  const Record meta = ownMeta();
  const auto write = [&](const ChartData& chart) {
    return known.write(chartPath(songFolder), text(Chart::filterChartForSaving(chart, meta != nullptr, events)));
  };
  ChartData chart = forFile(meta);
  if (sharedToo) Chart::announceEvents(chart, song_, sharedEvents());
  if (const String why = write(chart)) return why;
  hadFolder_ = true;
  isToStay = known.isSpared(chartFile());  // where nothing was changed since, nothing was written
  if (meta) {                              // with it went the chart's own words
    Record saved = Json::parse(savedMeta_).to<Record>();
    for (const String& key : meta.fields()) saved.set(key, meta[key]);
    savedMeta_ = Json::stringify(saved);
    seenMeta_ = nullptr;
  }

  // Other difficulties read it, too: what is true of this one alone doesn't belong there.
  if (const String path = songFolder + "/meta.json"_s; files::find(path.view()).empty()) {
    const String asset = assetOf("meta"_s);
    if (const String why = known.write(path, isThere(asset) ? openfl::utils::Assets::getText(asset) : metaText()))
      return why;
  }
  if (tempoToo) {
    const String before = std::exchange(savedTempo_, tempo());  // that may save the chart once more
    if (const String why = saveMeta(songFolder)) {
      savedTempo_ = before;
      return why;
    }
  }

  if (!sharedToo) return nullptr;
  if (const String why = known.write(sharedFile, shared)) return why;
  savedEvents_ = shared;
  return write(forFile(meta));
}

String ChartFiles::saveEvents(const String& songFolder) {
  if (const String why = refusal()) return why;
  if (const String why = whyKept(songFolder + "/events.json"_s)) return why;
  auto moved = Array<ChartEvent>::make();
  for (ChartEvent event : chart_.events())
    if (event && !event.get<bool>(kShared)) {
      event.set(kShared, true);
      moved.push(event);
    }
  const String before = savedEvents_;
  if (!isToStay || !moved.isEmpty()) savedEvents_ = nullptr;  // their file is written in any case
  const String why = saveChart(songFolder);
  if (!why) return nullptr;
  for (const ChartEvent& event : moved) makeOwn(event);
  savedEvents_ = before;
  return why;
}

String ChartFiles::saveMeta(const String& songFolder) {
  if (const String why = refusal()) return why;
  const String path = metaPath(songFolder);
  if (const String why = whyKept(path)) return why;
  const Record own = isMetaChanged() ? ownMeta() : nullptr;  // else the chart's file has it
  if (own)
    if (const String why = known.refusal(chartPath(songFolder))) return why;
  if (const String why = known.write(path, songText())) return why;
  // The chart's own word counts more than that file's.
  if (own) {
    Record chart = DataFile::json(Paths::chart(song_, difficulty_), "Cannot read the chart"_s).to<Record>();
    if (!chart || !chart.has("meta"_s)) {
      if (const String why = saveChart(songFolder)) return why;
    } else {
      chart.set("meta"_s, own);
      if (const String why = known.write(chartPath(songFolder), text(chart))) return why;
    }
  }
  savedMeta_ = Json::stringify(songMeta());
  savedTempo_ = tempo();
  metaChanged_ = false;
  return nullptr;
}

void ChartFiles::savedAs(const String& path, bool wasSaved) {
  known.know(path);
  known.spare(chartFile(), wasSaved ? chartText(true, false) : String());
  isToStay = true;
}

bool ChartFiles::isInSong(const String& path) {
  std::error_code ignored;
  const std::string song = files::find(folder().view());
  const std::filesystem::path way = std::filesystem::relative(path.str(), song, ignored);
  return !song.empty() && !way.empty() && *way.begin() != "..";
}

// As words of the chart's own: they count more than the song's.
Record ChartFiles::unsavedMeta() {
  Record meta = ownMeta();
  if (!isMetaChanged()) return meta;
  if (!meta) meta = Record::make();
  const Record now = songMeta(), saved = Json::parse(savedMeta_).to<Record>();
  for (const String& key : now.fields())
    if (Json::stringify(now[key]) != Json::stringify(saved[key])) meta.set(key, now[key]);
  return meta;
}

// A mod with a folder for a song, and nothing else in it, would hide the game's songs.
String ChartFiles::copyFolder() { return editors::copyFolder(files::isFolder(folder().view()) ? folder() : root_); }

String ChartFiles::copiedAs() {
  const String name = difficulty_.toLowerCase();
  return files::isFolder(folder().view()) ? name : String(files::safeName((song_ + "-"_s + name).view()));
}

String ChartFiles::newCopy() { return copyName(copyFolder(), copiedAs(), ".json"_s); }

void ChartFiles::tellOfCopy() { editors::tellOfCopy(copyFolder(), copiedAs(), chartFile()); }

String ChartFiles::copyPath(const String& name) { return copyFolder() + name + ".json"_s; }

String ChartFiles::saveCopy(String& name) {
  if (damaged_) return refusal();
  const Record meta = unsavedMeta();
  ChartData chart = forFile(meta);
  // What another program has made of them since counts more.
  if (sharedText() != savedEvents_ && !known.check(eventsFile())) Chart::announceEvents(chart, song_, sharedEvents());
  return editors::saveCopy(copyFolder(), name, ".json"_s,
                           text(Chart::filterChartForSaving(chart, meta != nullptr, true)));
}

void ChartFiles::makeOwn(ChartEvent event) { event.remove(kShared); }

// The dialog puts a new record in the old one's place.
bool ChartFiles::isMetaChanged() {
  const Record meta = chart_ ? chart_.get<Record>("meta"_s) : Record();
  if (meta == seenMeta_) return metaChanged_;
  seenMeta_ = meta;
  return metaChanged_ = Json::stringify(songMeta()) != savedMeta_;
}

bool ChartFiles::isTempoChanged() { return tempo() != savedTempo_; }

String ChartFiles::text(const Value& data) {
  return Json::stringify(data, {}, Options::editorPrettyPrint ? "\t"_s : String());
}

String ChartFiles::chartText(bool events, bool shared) {
  const Record meta = ownMeta();
  ChartData chart = forFile(meta);
  if (shared) chart.set("events"_s, chart.events().concat(sharedEvents()));
  return text(Chart::filterChartForSaving(chart, meta != nullptr, events));
}

bool ChartFiles::isWhole(bool events, bool shared) {
  return (events || eventsOf(false).isEmpty()) && ((events && shared) || sharedText() == savedEvents_);
}

String ChartFiles::eventsText() {
  auto all = Array<ChartEvent>::make();
  for (const ChartEvent& event : chart_.events()) {
    if (!event) continue;
    all.push(event.copy());
    all.last().remove(kShared);
  }
  return text(Record{{"events", all}});
}

String ChartFiles::metaText() { return Json::stringify(songMeta(), {}, "\t"_s); }

}  // namespace jivo::editors::charter

#include "jivo/editors/charter/ChartFiles.h"

#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/SaveFile.h"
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
using backend::utils::saveFile;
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
  for (const ChartEvent& event : PlayState::SONG.events()) {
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

String sharedText() { return ChartFiles::text(Record{{"events", sharedEvents()}}); }

Record songMeta() {
  Record meta = PlayState::SONG ? Record(PlayState::SONG.meta()).copy() : Record::make();
  meta.remove("parsedColor"_s);
  return meta;
}

String tempo() {
  const auto meta = PlayState::SONG.meta();
  return Value(meta.bpm()).toString() + " "_s + Value(meta.stepsPerBeat()).toString();
}

}  // namespace

void ChartFiles::opened(const String& song, const String& difficulty) {
  song_ = song;
  difficulty_ = difficulty ? difficulty : "normal"_s;
  damaged_ = Chart::lastRead.damaged;
  chartMeta_ = Chart::lastRead.meta;
  const Array<ChartEvent> events = PlayState::SONG.events();
  const int own = events.length() - Chart::lastRead.sharedEvents;
  for (int i = 0; i < events.length(); ++i)
    if (ChartEvent event = events[i]) i < own ? (void)event.remove(kShared) : event.set(kShared, true);
  songMeta_ = nullptr;
  metaFile_ = "meta"_s;
  for (const String& name : {"meta-"_s + difficulty_.toLowerCase(), metaFile_}) {
    const String file = assetOf(name);
    if (!Paths::assetsTree->existsSpecific(file, "TEXT"_s)) continue;
    metaFile_ = name;
    songMeta_ = DataFile::json(file, "Cannot read what the song is"_s).to<Record>();
    break;
  }
  savedEvents_ = Chart::lastRead.sharedUnsaved ? String() : sharedText();
  savedMeta_ = Json::stringify(songMeta());
  savedTempo_ = tempo();
  seenMeta_ = PlayState::SONG.get<Record>("meta"_s);
  metaChanged_ = false;
}

String ChartFiles::assetOf(const String& name) {
  return "assets/songs/"_s + (song_ ? song_.toLowerCase() : ""_s) + "/"_s + name + ".json"_s;
}

String ChartFiles::folder() { return Paths::getAssetsRoot() + "/songs/"_s + (song_ ? song_.toLowerCase() : ""_s); }

String ChartFiles::refusal() {
  if (isDamaged()) return "Not all of the chart could be read. Its file stays as it is.";
  if (!SongFiles::isFileName(song_) || !SongFiles::isFileName(difficulty_))
    return "No file can be called like this song or difficulty.";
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
  ChartData chart = PlayState::SONG.copy();
  chart.set("events"_s, eventsOf(false));
  if (meta) chart.set("meta"_s, meta);
  return chart;
}

String ChartFiles::saveChart(const String& songFolder, const Place& place) {
  if (const String why = refusal()) return why;
  const Record meta = ownMeta();
  // The writer would put there what is true of this difficulty alone.
  if (const String path = songFolder + "/meta.json"_s; files::find(path.view()).empty()) {
    const String known = assetOf("meta"_s);
    const bool isKnown = Paths::assetsTree->existsSpecific(known, "TEXT"_s);
    if (const String why = saveFile(path, isKnown ? openfl::utils::Assets::getText(known) : metaText())) return why;
  }
  const String name = place.name ? place.name : difficulty_.toLowerCase();
  const String folder = place.folder ? place.folder : "charts"_s;
  const String events = sharedText();
  const bool eventsToo = events != savedEvents_ && (place.events || !savedEvents_);
  ChartData chart = forFile(meta);
  const auto write = [&] {
    ChartData written;
    return Chart::save(songFolder, chart, name,
                       {{"saveMetaInChart", meta != nullptr},
                        {"saveEventsInChart", place.events},
                        {"prettyPrint", Options::editorPrettyPrint},
                        {"folder", folder}},
                       written);
  };
  if (eventsToo && !place.folder) Chart::announceEvents(chart, song_, sharedEvents());
  if (const String why = write()) return why;

  // The notes were written where this tempo has them: with the old one they would stand beside the grid.
  if (!place.folder && tempo() != savedTempo_) {
    const String before = std::exchange(savedTempo_, tempo());  // that may save the chart once more
    if (const String why = saveMeta(songFolder)) {
      savedTempo_ = before;
      return why;
    }
  }

  if (!eventsToo) return nullptr;
  if (place.folder) return saveFile(songFolder + "/"_s + folder + "/"_s + name + "-events.json"_s, events);
  if (const String why = saveFile(songFolder + "/events.json"_s, events)) return why;
  savedEvents_ = events;
  chart = forFile(meta);
  return write();
}

String ChartFiles::saveEvents(const String& songFolder) {
  if (const String why = refusal()) return why;
  if (const String why = whyKept(songFolder + "/events.json"_s)) return why;
  auto moved = Array<ChartEvent>::make();
  for (ChartEvent event : PlayState::SONG.events())
    if (event && !event.get<bool>(kShared)) {
      event.set(kShared, true);
      moved.push(event);
    }
  const String before = std::exchange(savedEvents_, nullptr);
  const String why = saveChart(songFolder, {});
  if (!why) return nullptr;
  for (const ChartEvent& event : moved) makeOwn(event);
  savedEvents_ = before;
  return why;
}

String ChartFiles::saveMeta(const String& songFolder) {
  if (const String why = refusal()) return why;
  const String path = songFolder + "/"_s + metaFile_ + ".json"_s;
  if (const String why = whyKept(path)) return why;
  if (const String why = saveFile(path, songText())) return why;
  // The chart's own word counts more than that file's.
  if (const Record own = ownMeta()) {
    Record chart = DataFile::json(Paths::chart(song_, difficulty_), "Cannot read the chart"_s).to<Record>();
    if (!chart || !chart.has("meta"_s)) {
      if (const String why = saveChart(songFolder, {})) return why;
    } else {
      chart.set("meta"_s, own);
      const String chartPath = songFolder + "/charts/"_s + difficulty_.toLowerCase() + ".json"_s;
      if (const String why = saveFile(chartPath, text(chart))) return why;
    }
  }
  savedMeta_ = Json::stringify(songMeta());
  savedTempo_ = tempo();
  metaChanged_ = false;
  return nullptr;
}

void ChartFiles::makeOwn(ChartEvent event) { event.remove(kShared); }

// The dialog puts a new record in the old one's place.
bool ChartFiles::isMetaChanged() {
  const Record meta = PlayState::SONG ? PlayState::SONG.get<Record>("meta"_s) : Record();
  if (meta == seenMeta_) return metaChanged_;
  seenMeta_ = meta;
  return metaChanged_ = Json::stringify(songMeta()) != savedMeta_;
}

String ChartFiles::text(const Value& data) {
  return Json::stringify(data, {}, Options::editorPrettyPrint ? "\t"_s : String());
}

String ChartFiles::chartText(bool events) {
  const Record meta = ownMeta();
  return text(Chart::filterChartForSaving(forFile(meta), meta != nullptr, events));
}

String ChartFiles::eventsText() {
  auto all = Array<ChartEvent>::make();
  for (const ChartEvent& event : PlayState::SONG.events()) {
    if (!event) continue;
    all.push(event.copy());
    all.last().remove(kShared);
  }
  return text(Record{{"events", all}});
}

String ChartFiles::metaText() { return Json::stringify(songMeta(), {}, "\t"_s); }

}  // namespace jivo::editors::charter

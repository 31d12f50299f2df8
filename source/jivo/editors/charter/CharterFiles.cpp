// Saving, exporting and leaving. Work counts as saved only when it stands in the chart's own file.
#include "flixel/util/Alive.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/chart/HalvernParser.h"
#include "jivo/backend/chart/JVOLegacyParser.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/SaveSubstate.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterAutoSaveUI.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"
#include "runtime/DateTools.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using backend::utils::logUnsaved;
using flixel::util::whileAlive;
using game::PlayState;
using options::Options;

bool Charter::saveTo(const String& path, bool separateEvents) {
  buildChart();
  return isSaved(this, ChartFiles::saveChart(path, {.events = !separateEvents, .name = {}, .folder = {}}));
}

void Charter::_file_save(const Value&) {
  if (saveTo(ChartFiles::folder())) undos->save();
}
void Charter::_file_save_no_events(const Value&) {
  if (saveTo(ChartFiles::folder(), true)) undos->save();
}

// With it goes what was changed of the song.
bool Charter::saveAll() {
  _file_save();
  if (undos->unsaved) return false;
  return !ChartFiles::isMetaChanged() || isSaved(this, ChartFiles::saveMeta(ChartFiles::folder()));
}

void Charter::_file_meta_save(const Value&) { isSaved(this, ChartFiles::saveMeta(ChartFiles::folder())); }

void Charter::_file_events_save(const Value&) {
  buildChart();
  if (isSaved(this, ChartFiles::saveEvents(ChartFiles::folder()))) undos->save();
}

void Charter::saveAs(const String& text, const String& file, bool isChart) {
  auto dialog = make<SaveSubstate>(text, SaveSubstateOptions{{"defaultSaveFile", file}});
  if (isChart) dialog->onSaved = whileAlive(this, [this] { undos->save(); });
  openSubState(dialog);
}

static String chartFile() { return PlayState::difficulty.toLowerCase() + ".json"_s; }

void Charter::_file_saveas(const Value&) {
  buildChart();
  saveAs(ChartFiles::chartText(true), chartFile(), true);
}
void Charter::_file_saveas_no_events(const Value&) {
  buildChart();
  saveAs(ChartFiles::chartText(false), chartFile(), true);
}
void Charter::_file_events_saveas(const Value&) {
  buildChart();
  saveAs(ChartFiles::eventsText(), "events.json"_s);
}
void Charter::_file_meta_saveas(const Value&) { saveAs(ChartFiles::metaText(), "meta.json"_s); }

void Charter::exportAs(Record (*encode)(const ChartData&)) {
  buildChart();
  backend::system::Conductor::mapBPMChanges(chart);  // those layouts count four steps a beat
  const Record data = encode(chart);
  setClock();
  String name = StringTools::replace(__song.toLowerCase(), " "_s, "-"_s);
  if (const String difficulty = __diff.toLowerCase(); difficulty != "normal"_s) name = name + "-"_s + difficulty;
  saveAs(ChartFiles::text(data), name + ".json"_s);
}
void Charter::_file_saveas_jvolegacy(const Value&) { exportAs(&backend::chart::JVOLegacyParser::encode); }
void Charter::_file_saveas_halvern(const Value&) { exportAs(&backend::chart::HalvernParser::encode); }

// Until the next screen is there this one goes on, with all that it needs.
void Charter::_file_exit(const Value&) {
  if (isUnsaved()) return SaveWarning::triggerWarning();
  SaveWarning::leave(false);
  leaving_ = backend::MusicBeatTransition::isLeaving();
  if (leaving_) PlayState::resetSongInfos();
}

void Charter::updateAutoSaving(double elapsed) {
  if (!Options::charterAutoSaves || ChartFiles::isDamaged()) return;
  autoSaveTimer -= elapsed;
  const bool separate = Options::charterAutoSavesSeperateFolder;
  if (autoSaveTimer < std::max(Options::charterAutoSaveWarningTime, 0.0) && !autoSaveNotif->cancelled &&
      !autoSaveNotif->showedAnimation) {
    if (separate) nameAutoSave();
    autoSaveNotif->startAutoSave(
        std::max(autoSaveTimer, 0.0),
        "Saved chart at "_s + (separate ? __autoSaveLocation : __diff.toLowerCase()) + ".json!"_s);
  }
  // Events name strum lines by places that a drag leaves open.
  if (autoSaveTimer > 0 || strumLines->draggingObj) return;
  autoSaveTimer = std::max(Options::charterAutoSaveTime, 1.0);
  if (!autoSaveNotif->cancelled) autoSave();
  autoSaveNotif->cancelled = false;
}

void Charter::nameAutoSave() {
  __autoSaveLocation = __diff.toLowerCase() + DateTools::format(Date::now(), "%m-%d_%H-%M"_s);
}

void Charter::autoSave() {
  const bool separate = Options::charterAutoSavesSeperateFolder;
  if (separate && !__autoSaveLocation) nameAutoSave();
  buildChart();
  const ChartFiles::Place place =
      separate ? ChartFiles::Place{.events = true, .name = __autoSaveLocation, .folder = "autosaves"}
               : ChartFiles::Place{};
  const String failure = ChartFiles::saveChart(ChartFiles::folder(), place);
  if (failure) {
    logUnsaved(failure, false);
    autoSaveNotif->fail(failure);
  } else if (!separate) {
    undos->save();
  }
}

bool Charter::isUnsaved() { return (undos && undos->unsaved) || ChartFiles::isMetaChanged(); }

bool Charter::savePlaytest() {
  String failure = ChartFiles::saveChart(ChartFiles::folder(), {});
  if (!failure) {
    undos->save();
    if (ChartFiles::isMetaChanged()) failure = ChartFiles::saveMeta(ChartFiles::folder());
  }
  if (!failure) return true;
  logUnsaved(failure, true);
  return false;
}

}  // namespace jivo::editors::charter

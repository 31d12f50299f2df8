// Commands of the File menu, and automatic saves. Every save first calls buildChart(), which writes the grid into the
// chart; then another class, ChartFiles, writes the files. Changes that are only in the folder "autosaves" count as
// unsaved.
#include "flixel/FlxG.h"
#include "flixel/util/Alive.h"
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
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/options/Options.h"
#include "runtime/Path.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using backend::utils::logUnsaved;
using flixel::util::whileAlive;
using options::Options;

void Charter::resolveRefusal(const Refusal& refusal, Command retry) {
  ChartFiles::known.resolveRefusal(this, refusal, whileAlive(this, [this, retry] { (this->*retry)({}); }));
}

// Saves the chart and changed metadata without asking the player. The chart is saved even if the metadata can't be.
Refusal Charter::saveUnasked() {
  if (const Refusal refusal = ChartFiles::saveChart()) return refusal;
  undos->save();
  return ChartFiles::isMetaChanged() ? ChartFiles::saveMeta() : Refusal();
}

void Charter::saveTo(const String& path, bool separateEvents) {
  buildChart();
  const OwnEvents own = separateEvents ? OwnEvents::LEFT_OUT : OwnEvents::KEPT;
  if (KnownFiles::isSame(path, ChartFiles::folder())) {
    if (const Refusal refusal = ChartFiles::saveChart(own))
      resolveRefusal(refusal, separateEvents ? &Charter::_file_save_no_events : &Charter::_file_save);
  } else if (const Refusal refusal = ChartFiles::saveInto(path, own)) {
    const auto retry = [=, this] { saveTo(path, separateEvents); };
    ChartFiles::known.resolveRefusal(this, refusal, whileAlive(this, retry));
  }
}

void Charter::_file_save(const Value&) {
  if (dialog::trySave([this] { saveTo(ChartFiles::folder()); })) undos->save();
}

// Saves the chart's file without events. Events that were left out then count as unsaved changes.
void Charter::_file_save_no_events(const Value&) {
  if (!dialog::trySave([this] { saveTo(ChartFiles::folder(), true); })) return;
  ChartFiles::includesAllEvents(OwnEvents::LEFT_OUT) ? undos->save() : undos->unsave();
}

// Saves the chart and changed metadata.
void Charter::saveAll() {
  if (dialog::trySave([this] { _file_save(); }) && ChartFiles::isMetaChanged()) _file_meta_save();
}

void Charter::_file_meta_save(const Value&) {
  const bool withChart = ChartFiles::isMetaInChart();
  buildChart();
  if (const Refusal refusal = ChartFiles::saveMeta()) return resolveRefusal(refusal, &Charter::_file_meta_save);
  if (withChart) undos->save();
}

void Charter::_file_events_save(const Value&) {
  buildChart();
  if (const Refusal refusal = ChartFiles::saveChart(OwnEvents::SHARED))
    return resolveRefusal(refusal, &Charter::_file_events_save);
  undos->save();
}

// Opens the "Save as" dialog. "save" is the same command without "As...", and "own" lists the files that "save" writes:
// if the player chooses one of these files, "save" runs instead.
Ref<SaveSubstate> Charter::saveAs(const String& text, const String& file, const std::vector<String>& own,
                                  Command save) {
  auto dialog = make<SaveSubstate>(text, SaveSubstateOptions{{"defaultSaveFile", ChartFiles::proposal(file)}});
  dialog->saveInstead = whileAlive(this, [=, this](const String& path) {
    for (const String& one : own) {
      if (!KnownFiles::isSame(path, one)) continue;
      ChartFiles::known.recordContent(path);  // so that "save" doesn't ask again whether to overwrite the file
      (this->*save)({});
      return true;
    }
    return false;
  });
  dialog->onSaved = Function([](const String& path) { ChartFiles::known.recordContent(path); });
  openSubState(dialog);
  return dialog;
}

void Charter::saveChartAs(OwnEvents own) {
  buildChart();
  const Ref<SaveSubstate> dialog =
      saveAs(ChartFiles::saveAsText(own, false), "charts/"_s + ChartFiles::difficulty().toLowerCase() + ".json"_s,
             {ChartFiles::chartFile()}, own == OwnEvents::KEPT ? &Charter::_file_save : &Charter::_file_save_no_events);
  dialog->dataFor = Function([elsewhere = dialog->data, here = ChartFiles::saveAsText(own, true)](const String& path) {
    return ChartFiles::isInSong(path) ? here : elsewhere;
  });
  dialog->onSaved = whileAlive(this, [this, own](const String& path) {
    ChartFiles::onSavedAs(path, !isUnsaved());
    if (ChartFiles::includesAllEvents(own))
      undos->save();
    else if (ChartFiles::areSongFilesOutdated())  // the overwritten file may have been the only file with the events
      undos->unsave();
    nameDifficulty(path);
  });
}

void Charter::nameDifficulty(const String& path) {
  const auto retry = [this, path] { nameDifficulty(path); };
  if (const Refusal refusal = ChartFiles::nameDifficulty(path))
    ChartFiles::known.resolveRefusal(this, refusal, whileAlive(this, retry));
}

void Charter::_file_saveas(const Value&) { saveChartAs(OwnEvents::KEPT); }
void Charter::_file_saveas_no_events(const Value&) { saveChartAs(OwnEvents::LEFT_OUT); }
void Charter::_file_events_saveas(const Value&) {
  buildChart();
  // The proposed name isn't "events.json": the game would read that file with each chart, whose own events would then
  // happen twice.
  saveAs(ChartFiles::eventsText(), "events-"_s + ChartFiles::difficulty().toLowerCase() + ".json"_s,
         {ChartFiles::eventsFile(), ChartFiles::readFolder() + "/events.json"_s}, &Charter::_file_events_save);
}
void Charter::_file_meta_saveas(const Value&) {
  const String own = ChartFiles::metaFile();  // meta.json, or the file of this difficulty alone
  const Ref<SaveSubstate> dialog =
      saveAs(ChartFiles::metaText(), Path::withoutDirectory(own), {own}, &Charter::_file_meta_save);
  dialog->onSaved = whileAlive(this, [this](const String& path) {
    ChartFiles::known.recordContent(path);
    // A new meta-DIFFICULTY.json replaces meta.json for this chart. Save it with the normal command, too, so that the
    // metadata count as saved.
    if (KnownFiles::isSame(path, ChartFiles::metaFile())) _file_meta_save();
  });
}

void Charter::exportAs(Record (*encode)(const ChartData&)) {
  buildChart();
  backend::system::Conductor::mapBPMChanges(chart);  // uses four steps per beat, like the exported formats
  const Record data = encode(chart);
  setClock();
  String name = StringTools::replace(__song.toLowerCase(), " "_s, "-"_s);
  if (const String difficulty = __diff.toLowerCase(); difficulty != "normal"_s) name = name + "-"_s + difficulty;
  saveAs(ChartFiles::text(data), name + ".json"_s);
}
void Charter::_file_saveas_jvolegacy(const Value&) { exportAs(&backend::chart::JVOLegacyParser::encode); }
void Charter::_file_saveas_halvern(const Value&) { exportAs(&backend::chart::HalvernParser::encode); }

void Charter::_file_exit(const Value&) { isUnsaved() ? SaveWarning::triggerWarning() : SaveWarning::leave(false); }

bool Charter::isUnsaved() { return undos && (undos->unsaved || ChartFiles::isMetaChanged()); }

// Periodically saves unsaved changes to the chart's own file. Writes an autosave instead if the player has chosen this
// in the settings, or if overwriting the chart's file needs the player's consent.
void Charter::updateAutoSaving(double elapsed) {
  if (!Options::charterAutoSaves || ChartFiles::isDamaged()) return;
  autoSaveTimer -= elapsed;
  const bool isDue = isUnsaved() && autosaved_ != snapshot();
  const bool isNear = autoSaveTimer < std::max(Options::charterAutoSaveWarningTime, 0.0);
  if (isNear && !isDue) autoSaveNotif->withdraw();
  if (isNear && isDue && !autoSaveNotif->cancelled && !autoSaveNotif->showedAnimation) {
    const bool apart = Options::charterAutoSavesSeperateFolder || ChartFiles::isOverwriteBlocked();
    __autoSaveLocation = apart ? ChartFiles::newAutosaveName() : String();
    autoSaveNotif->startAutoSave(
        std::max(autoSaveTimer, 0.0),
        "Saved chart at "_s + (apart ? "autosaves/"_s + __autoSaveLocation : __diff.toLowerCase()) + ".json!"_s);
  }
  // Events refer to strum lines by index, which isn't final while a strum line is being dragged.
  if (autoSaveTimer > 0 || strumLines->draggingObj) return;
  autoSaveTimer = std::max(Options::charterAutoSaveTime, 1.0);
  if (isDue && !autoSaveNotif->cancelled) autoSave();
  autoSaveNotif->cancelled = false;
}

void Charter::autoSave() {
  buildChart();
  String why;
  if (!__autoSaveLocation) {
    why = saveUnasked().why;
    if (!why) return;
    __autoSaveLocation = ChartFiles::newAutosaveName();
  }
  const String whyNoCopy = writeAutosave(__autoSaveLocation);
  if (!why && !whyNoCopy) return;
  why = !why ? whyNoCopy : whyNoCopy ? why : why + " (kept in autosaves/"_s + __autoSaveLocation + ".json)"_s;
  logUnsaved(why, false);
  autoSaveNotif->fail(why);
}

// Identifies the current state of the chart: an autosave is due only if the state has changed since the last autosave.
// The state includes the number of written files: after the chart's file was written, a new autosave is needed, because
// the player is notified only of autosaves that are newer than that file.
Charter::Snapshot Charter::snapshot() {
  return {undos, undos->newest(), ChartFiles::chart().get<Record>("meta"_s), ChartFiles::known.writes};
}

String Charter::writeAutosave(String& name) {
  const String why = ChartFiles::writeAutosave(name);
  if (!why) autosaved_ = snapshot();
  return why;
}

String Charter::rescue() {
  if (!isUnsaved() || autosaved_ == snapshot()) return nullptr;
  if (const Ref<Charter> editor = instance; editor && ChartFiles::isFullyLoaded) editor->finishEdits();
  String name = ChartFiles::newAutosaveName();
  const String why = writeAutosave(name);
  const String changes = "What wasn't saved of "_s + ChartFiles::song() + " ("_s + ChartFiles::difficulty() + ") is "_s;
  return why ? changes + "lost: "_s + why : changes + "in "_s + ChartFiles::autosavePath(name);
}

// Saves the chart from a playtest. If another program has changed the file, only the editor can ask whether to
// overwrite it: then this function opens the editor again, which repeats "Save & Exit".
void Charter::savePlaytest() {
  const Refusal refusal = saveUnasked();
  if (!refusal) return;
  ++dialog::refusals;
  if (!refusal.file) return logUnsaved(refusal.why, true);
  const Ref<Charter> editor = makeResumedEditor();
  editor->afterTransition_ = SaveWarning::retrySave;
  flixel::FlxG::switchState(editor);
}

}  // namespace jivo::editors::charter

// Converts the chart, whose times are in milliseconds, to notes and events on the grid, in steps, and back.
//
// Notes and events on the grid refer to the chart's records, and write only changed fields to them. So an unedited
// chart is saved exactly as it was read, and notes keep the fields that scripts add.
#include <cmath>
#include <unordered_map>

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"
#include "jivo/editors/charter/EventBackdrop.h"
#include "jivo/editors/ui/UIScrollBar.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartEvent;
using backend::system::Conductor;
using flixel::FlxBasic;
using flixel::FlxG;
using flixel::sound::FlxSound;
using game::PlayState;

namespace {

// Writes a time or a length to a record of the chart. Converting milliseconds to steps and back isn't exact: if "value"
// is almost equal to "read" (the number in the file), the exact number from the file is kept.
void write(Record record, const String& field, double value, double read) {
  const double digits = std::abs(read - value) < TempoMap::kSameTime ? read : std::round(value * 1000) / 1000;
  if (const Value& old = record[field]; !old.isNumber() || old.toFloat() != digits) record.set(field, digits);
}

void write(Record record, const String& field, int value) {
  if (record[field] != Value(value)) record.set(field, value);
}

// Maps records of the chart to the notes or events that showed them on the grid before a playtest.
template <class Marker>
using Known = std::unordered_map<const Object*, Ref<Marker>>;

}  // namespace

void Charter::loadSong() {
  if (!__reload && undos && ChartFiles::isOpen(__song, __diff)) {  // SONG is still the playtest's copy of the chart
    PlayState::SONG = ChartFiles::chart();
  } else {
    Rescue::autosave();
    if (__song) {
      backend::chart::EventsData::reloadEvents();
      PlayState::loadSong(__song, __diff);
      ChartFiles::onChartOpened(__song, __diff);
      ChartFiles::notifyNewerAutosave();
    }
    __resetStatics();
  }
  const ChartData song = chart;
  Conductor::setupSong(song);
  tempo = TempoMap::of(song);
  setClock();
  noteTypes = song.noteTypes();

  backend::utils::CoolUtil::setMusic(FlxG::sound, FlxG::sound->load(Paths::inst(__song, __diff)));
  vocals = FlxG::sound->load(Chart::sharedVoices(song, __song, __diff));
  vocals->group = FlxG::sound->defaultMusicGroup;

  const auto waiting = std::exchange(playtestMarkers_, nullptr);
  Known<CharterNote> knownNotes;
  Known<CharterEvent> knownEvents;
  if (waiting)
    for (const Ref<FlxBasic>& marker : waiting) {
      if (const Ref<CharterNote> note = marker.as<CharterNote>()) knownNotes[note->note.object().get()] = note;
      const Ref<CharterEvent> event = marker.as<CharterEvent>();
      if (!event) continue;
      for (const ChartEvent& one : event->events) knownEvents[one.object().get()] = event;
      event->events = Array<ChartEvent>::make();
    }

  const Array<ChartStrumLine> lines = song.strumLines();
  gridBackdrops->createGrids(lines.length());
  int count = 0;
  for (const ChartStrumLine& line : lines) {
    if (!line) continue;
    createStrumline(strumLines->length, line, false, false);
    count += line.notes().length();
  }
  notesGroup->autoSort = false;
  notesGroup->preallocate(count);
  int next = 0;
  for (const Ref<CharterStrumline>& head : strumLines->members.as<Ref<CharterStrumline>>())
    for (const ChartNote& note : head->strumLine.notes()) {
      const auto known = knownNotes.find(note.object().get());
      const Ref<CharterNote> marker = known == knownNotes.end() ? make<CharterNote>() : known->second;
      if (!marker->exists) marker->revive();
      place(marker, note, head);
      notesGroup->members.set(next++, marker);
    }
  notesGroup->sortNotes();
  notesGroup->autoSort = true;

  eventsGroup->autoSort = false;
  Ref<CharterEvent> last;
  double time = 0;
  for (const ChartEvent& event : song.events()) {
    if (!event) continue;
    const auto known = knownEvents.find(event.object().get());
    if (known != knownEvents.end()) {
      last = known->second;
      if (last->events.isEmpty()) {
        last->revive();
        eventsGroup->members.push(last);
      }
    } else if (!last || event.time() != time) {
      last = make<CharterEvent>(tempo.stepAt(event.time()));
      last->readTime = event.time();
      eventsGroup->members.push(last);
    }
    last->events.push(event);
    time = event.time();
  }
  eventsGroup->sortEvents();
  eventsGroup->autoSort = true;
  for (const Ref<CharterEvent>& event : eventsGroup->members.as<Ref<CharterEvent>>()) event->refreshEventIcons();

  buildNoteTypesUI();
  refreshBPMSensitive();
  __relinkUndos();
  __applyPlaytestInfo();
}

// Sets up a note on the grid from its record in the chart. After a playtest, the note keeps its exact step: the step
// computed from the chart's rounded time differs slightly.
void Charter::place(const Ref<CharterNote>& marker, const ChartNote& note, const Ref<CharterStrumline>& line) {
  const auto keep = [](double old, double now) { return std::abs(old - now) < 1e-4 ? old : now; };
  const double step = tempo.stepAt(note.time()), end = tempo.stepAt(note.time() + note.sLen());
  const double hold = std::round((end - step) * 1e9) / 1e9;  // or rounding errors would give every note a tiny tail
  if (marker->note != note) {
    marker->note = note;
    marker->readTime = note.time();
    marker->readHold = note.sLen();
  }
  marker->updatePos(keep(marker->step, step), note.id(), keep(marker->susLength, std::max(hold, 0.0)), note.type(),
                    line);
}

double Charter::songLength() const {
  const auto& music = FlxG::sound->music;
  return music && music->length > 0 ? music->length : vocals ? vocals->length : 0;
}

// Gives the song clock the editor's tempo map, which uses the chart's steps per beat.
void Charter::setClock() {
  Conductor::bpmChangeMap = Array<Record>::make();
  for (const TempoMap::Tempo& part : tempo.tempos())
    Conductor::bpmChangeMap.push({{"stepTime", part.step}, {"songTime", part.time}, {"bpm", part.bpm}});
  Conductor::changeBPM(tempo.tempos()[0].bpm);
}

// Sets the chart's time signature again, because the song clock resets it to 4/4 at each tempo change.
void Charter::restoreTimeSignature() {
  const double beats = chart->meta().beatsPerMeasure();
  Conductor::beatsPerMeasure = beats > 0 ? beats : 4;
  Conductor::stepsPerBeat = tempo.stepsPerBeat();
  Conductor::stepCrochet = Conductor::crochet / Conductor::stepsPerBeat;
}

void Charter::refreshBPMSensitive() {
  __endStep = std::max(tempo.stepAt(songLength()), 0.0);
  scrollBar->length = __endStep;
  gridBackdrops->bottomLimitY = __endStep * kSquare;
  eventsBackdrop->bottomSeparator->y = gridBackdrops->bottomLimitY - 2;
  updateWaveforms();
}

// To be called after a tempo change: notes and events keep their steps, but the times of the steps change.
void Charter::updateBPMEvents() {
  eventsGroup->sortEvents();
  tempo = TempoMap(chart->meta());
  for (const Ref<CharterEvent>& marker : eventsGroup->members.as<Ref<CharterEvent>>())
    for (const ChartEvent& event : marker->events)
      if (event.name() == "BPM Change"_s) tempo.change(marker->step, event.newTempo());
  buildEvents();
  setClock();
  refreshBPMSensitive();
}

void Charter::buildChart() {
  // First ends the drag of a strum line and a deletion by dragging, so that undo can revert them. finishDrag() also
  // updates the events, which refer to strum lines by index. Notes, tails and events that are being dragged are saved
  // as they were before the drag.
  if (strumLines->draggingObj) strumLines->finishDrag();
  endDeleting();
  ChartData song = chart;
  auto lines = Array<ChartStrumLine>::make();
  std::vector<Array<Record>> notes;
  for (const Ref<CharterStrumline>& head : strumLines->members.as<Ref<CharterStrumline>>()) {
    notes.push_back(Array<Record>::make());
    head->strumLine.set("notes"_s, notes.back());
    lines.push(head->strumLine);
  }
  song.set("strumLines"_s, lines);
  song.set("noteTypes"_s, noteTypes);
  notesGroup->sortNotes();
  for (const Ref<CharterNote>& note : notesGroup->members.as<Ref<CharterNote>>()) {
    const int line = note->strumLineID;
    if (line >= 0 && line < lines.length()) notes[line].push(buildNote(note));
  }
  buildEvents();
}

Record Charter::buildNote(const Ref<CharterNote>& marker) {
  if (!marker->note) marker->note = Record::make();
  const double time = tempo.timeAt(marker->step);
  write(marker->note, "time"_s, time, marker->readTime);
  write(marker->note, "id"_s, marker->id);
  write(marker->note, "type"_s, marker->type);
  write(marker->note, "sLen"_s, tempo.timeAt(marker->step + marker->susLength) - time, marker->readHold);
  return marker->note;
}

void Charter::buildEvents() {
  auto events = Array<ChartEvent>::make();
  eventsGroup->sortEvents();
  for (const Ref<CharterEvent>& marker : eventsGroup->members.as<Ref<CharterEvent>>()) {
    const double time = tempo.timeAt(marker->step);
    for (const ChartEvent& event : marker->events) {
      write(event, "time"_s, time, marker->readTime);
      events.push(event);
    }
  }
  ChartData(chart).set("events"_s, events);
}

bool Charter::isSoundLoaded(const Ref<FlxSound>& sound) { return sound && sound->_sound && sound->length > 0; }

void Charter::updateWaveforms() {
  struct Wanted {
    String name;
    Ref<FlxSound> sound;
  };
  std::vector<Wanted> wanted;
  if (isSoundLoaded(FlxG::sound->music)) wanted.push_back({"Inst.ogg", FlxG::sound->music});
  if (chart->meta().needsVoices() && isSoundLoaded(vocals)) wanted.push_back({"Voices.ogg", vocals});
  const auto heads = strumLines->members.as<Ref<CharterStrumline>>();
  for (const Ref<CharterStrumline>& head : heads)
    if (const String suffix = head->strumLine.vocalsSuffix(); !suffix.isEmpty() && isSoundLoaded(head->vocals))
      wanted.push_back({"Voices"_s + suffix + ".ogg"_s, head->vocals});

  const Ref<CharterWaveformHandler> waveforms = waveformHandler;
  const Array<String> old = waveforms->waveformList.copy();
  auto names = Array<String>::make();
  for (const Wanted& one : wanted) names.push(one.name);
  const double rows = kSquare * __endStep;
  if (waveforms->ampsNeeded != rows) {
    waveforms->clearWaveforms();
    waveforms->ampsNeeded = rows;
    for (const Wanted& one : wanted) waveforms->generateShader(one.name, one.sound);
  } else {
    for (const String& name : old)
      if (!names.contains(name)) waveforms->clearWaveform(name);
    for (const Wanted& one : wanted)
      if (!old.contains(one.name)) waveforms->generateShader(one.name, one.sound);
  }
  waveforms->waveformList = names;
  for (const Ref<CharterStrumline>& head : heads)
    if (head->selectedWaveform != -1) {
      const String name = old[head->selectedWaveform];
      head->selectedWaveform = name ? names.indexOf(name) : -1;
    }
}

void Charter::__resetStatics() {
  __clearStatics();
  selection = Selected::make();
  undos = make<UndoList>();
  clipboard = Array<Ref<CharterCopyboardObject>>::make();
  waveformHandler = make<CharterWaveformHandler>();
  autoSaveTimer = options::Options::charterAutoSaveTime;
}

void Charter::__clearStatics() {
  selection = nullptr;
  undos = nullptr;
  clipboard = nullptr;
  playtestInfo = nullptr;
  if (waveformHandler) std::exchange(waveformHandler, nullptr)->destroy();
  autoSaveTimer = 0;
  removedLines_.clear();
  playtestMarkers_ = nullptr;
}

}  // namespace jivo::editors::charter

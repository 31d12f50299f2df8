// Playtests: the game plays a copy of the chart, with its unsaved changes. The chart itself and the editor's state are
// kept for the next editor screen.
#include <unordered_map>

#include "flixel/FlxG.h"
#include "flixel/sound/FlxSound.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/ChartDataScreen.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterMetaDataScreen.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::system::Conductor;
using game::PlayState;

namespace {

// Deep copy of a chart. Scripts can store anything in a chart, so it may contain cycles.
class Copier {
 public:
  Value of(const Value& value) {
    const Record record = value.to<Record>();
    const Array<Value> list = record ? nullptr : value.to<Array<Value>>();
    if (!record && !list) return value;
    Value& known = copies_[value.object()];
    if (!known.isNull()) return known;
    if (record) {
      Record copy = record.copy();
      known = copy;
      for (const String& field : record.fields()) copy.set(field, of(record[field]));
      return copy;
    }
    Array<Value> copy = list.copy();
    known = copy;
    for (int i = 0; i < list.length(); ++i) copy.set(i, of(list[i]));
    return copy;
  }

 private:
  std::unordered_map<const Object*, Value> copies_;
};

}  // namespace

void Charter::_chart_playtest(const Value&) { playtestChart(0, false, false); }
void Charter::_chart_playtest_here(const Value&) { playtestChart(Conductor::songPosition.get(), false, true); }
void Charter::_chart_playtest_opponent(const Value&) { playtestChart(0, true, false); }
void Charter::_chart_playtest_opponent_here(const Value&) { playtestChart(Conductor::songPosition.get(), true, true); }

void Charter::playtestChart(const Value& time, bool opponentMode, bool here) {
  if (time.isBool()) return playtestChart(0, time.rawBool(), opponentMode);
  finishEdits();
  startHere = here;
  startTime = Conductor::songPosition;
  PlayState::opponentMode = opponentMode;
  PlayState::chartingMode = true;
  flixel::FlxG::switchState(make<PlayState>());
}

// Cancels the current drag and writes the grid to the chart.
void Charter::finishEdits() {
  cancelGesture();
  buildChart();
}

// Called when the editor closes. Gives the game a copy of the chart, because the song's scripts may change the chart
// that is played. The editor couldn't restore its own chart then, because the grid no longer exists.
void Charter::detachPlayedChart() {
  finishEdits();
  if (PlayState::SONG == ChartFiles::chart()) PlayState::SONG = Copier().of(PlayState::SONG).to<ChartData>();
}

Ref<Charter> Charter::makeResumedEditor() {
  const bool isOpen = undos && ChartFiles::song();
  return isOpen ? make<Charter>(ChartFiles::song(), ChartFiles::difficulty(), false)
                : make<Charter>(PlayState::SONG.meta().name(), PlayState::difficulty, false);
}

void Charter::_chart_enablescripts(const UIContextMenuOption& option) {
  toggleSetting(options::Options::charterEnablePlaytestScripts, option);
}

void Charter::chart_edit_data(const Value&) { openSubState(make<ChartDataScreen>(chart)); }
void Charter::chart_edit_metadata(const Value&) { openSubState(make<CharterMetaDataScreen>(chart->meta())); }

void Charter::__updatePlaytestInfo() {
  auto hitSounds = Array<bool>::make(), mutedVocals = Array<bool>::make();
  auto waveforms = Array<int>::make();
  for (const Ref<CharterStrumline>& head : strumLines->members.as<Ref<CharterStrumline>>()) {
    hitSounds.push(head->hitsounds);
    mutedVocals.push(head->vocals->volume <= 0);
    waveforms.push(head->selectedWaveform);
  }
  playtestInfo = {{"songPosition", Conductor::songPosition.get()},
                  {"playbackSpeed", playBackSlider->value.get()},
                  {"quantSelected", quant},
                  {"zoom", zoom.get()},
                  {"noteTypeSelected", noteType},
                  {"strumlinesDraggable", strumLines->draggable},
                  {"hitSounds", hitSounds},
                  {"mutedVocals", mutedVocals},
                  {"waveforms", waveforms},
                  {"voicesMuted", vocals && vocals->volume <= 0}};
}

void Charter::__applyPlaytestInfo() {
  if (!playtestInfo) return seek(0);
  seek(playtestInfo.get<double>("songPosition"_s));
  playBackSlider->value = playtestInfo.get<double>("playbackSpeed"_s);
  zoomTo(playtestInfo.get<double>("zoom"_s));
  noteType = playtestInfo.get<int>("noteTypeSelected"_s);
  setquant(playtestInfo.get<int>("quantSelected"_s));
  buildNoteTypesUI();
  strumLines->draggable = playtestInfo.get<bool>("strumlinesDraggable"_s);
  const auto list = [](const String& name) {
    const auto found = playtestInfo.get<Array<Value>>(name);
    return found ? found : Array<Value>::make();
  };
  const Array<Value> hitSounds = list("hitSounds"_s), muted = list("mutedVocals"_s), waveforms = list("waveforms"_s);
  if (playtestInfo.get<bool>("voicesMuted"_s)) _song_mutevoices(muteVoices_);
  for (int i = 0; i < strumLines->length; ++i) {
    const Ref<CharterStrumline> head = strumLines->at(i);
    head->hitsounds = hitSounds[i].toBool();
    head->vocals->volume = muted[i].toBool() ? 0 : 1;
    head->selectedWaveform = waveforms[i].toInt();
  }
}

}  // namespace jivo::editors::charter

// The chart as it stands is played at once, saved or not. What belongs to it waits here, and the next editor takes it
// up.
#include "flixel/FlxG.h"
#include "flixel/sound/FlxSound.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/ChartDataScreen.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterMetaDataScreen.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::system::Conductor;
using game::PlayState;

void Charter::_chart_playtest(const Value&) { playtestChart(0, false, false); }
void Charter::_chart_playtest_here(const Value&) { playtestChart(Conductor::songPosition.get(), false, true); }
void Charter::_chart_playtest_opponent(const Value&) { playtestChart(0, true, false); }
void Charter::_chart_playtest_opponent_here(const Value&) { playtestChart(Conductor::songPosition.get(), true, true); }

void Charter::playtestChart(const Value& time, bool opponentMode, bool here) {
  if (time.isBool()) return playtestChart(0, time.rawBool(), opponentMode);
  abandon();  // whatever the mouse is at
  buildChart();
  startHere = here;
  startTime = Conductor::songPosition;
  PlayState::opponentMode = opponentMode;
  PlayState::chartingMode = true;
  flixel::FlxG::switchState(make<PlayState>());
}

void Charter::_chart_enablescripts(const UIContextMenuOption& option) {
  flip(options::Options::charterEnablePlaytestScripts, option);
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
                  {"waveforms", waveforms}};
}

void Charter::__applyPlaytestInfo() {
  if (!playtestInfo) return;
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
  for (int i = 0; i < strumLines->length; ++i) {
    const Ref<CharterStrumline> head = strumLines->at(i);
    head->hitsounds = hitSounds[i].toBool();
    head->vocals->volume = muted[i].toBool() ? 0 : 1;
    head->selectedWaveform = waveforms[i].toInt();
  }
}

}  // namespace jivo::editors::charter

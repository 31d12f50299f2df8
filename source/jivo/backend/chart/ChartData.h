// Typed views of the records in a song's files. The records are shared with scripts, and keep fields that the engine
// doesn't know.
//
// The getters return a default value for a missing field. Fields are set by name: note.set("time"_s, 1200.0).
#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::backend::chart {

struct ChartStrumLineType : Abstract {
  static constexpr int OPPONENT = 0;
  static constexpr int PLAYER = 1;
  static constexpr int ADDITIONAL = 2;
};

class ChartNote : public RecordView {
 public:
  using RecordView::RecordView;
  double time() const { return get<double>("time"_s); }  // milliseconds, as all times
  int id() const { return get<int>("id"_s); }            // lane
  int type() const { return get<int>("type"_s); }        // 0: default note; n: the chart's noteTypes[n - 1]
  double sLen() const { return get<double>("sLen"_s); }
};

class ChartEvent : public RecordView {
 public:
  using RecordView::RecordView;
  String name() const { return get<String>("name"_s); }
  double time() const { return get<double>("time"_s); }
  Array<Value> params() const { return list<Value>("params"_s); }
  double newTempo() const;  // of a "BPM Change" event; 0 if the parameter isn't a number
};

class ChartStrumLine : public RecordView {
 public:
  using RecordView::RecordView;
  Array<String> characters() const { return list<String>("characters"_s); }
  int type() const { return get<int>("type"_s); }
  Array<ChartNote> notes() const { return list<ChartNote>("notes"_s); }
  String position() const;  // slot on the stage; by default it depends on type()
  bool visible() const { return get("visible"_s, true); }
  // Centre of the receptors as a fraction of the screen's width, used if strumPos has no x.
  double strumLinePos() const { return get("strumLinePos"_s, type() == ChartStrumLineType::PLAYER ? 0.75 : 0.25); }
  Array<double> strumPos() const { return get<Array<double>>("strumPos"_s); }  // receptors' [x, y]; null if missing
  double strumScale() const { return get("strumScale"_s, 1.0); }
  Null<double> scrollSpeed() const { return get<Null<double>>("scrollSpeed"_s); }  // null: the chart's scroll speed
  String vocalsSuffix() const { return get("vocalsSuffix"_s, ""_s); }
};

class ChartMetaData : public RecordView {
 public:
  using RecordView::RecordView;
  String name() const { return get<String>("name"_s); }
  double bpm() const;  // 100 if the field is missing or not positive
  double beatsPerMeasure() const { return get("beatsPerMeasure"_s, 4.0); }
  double stepsPerBeat() const { return get("stepsPerBeat"_s, 4.0); }
  bool needsVoices() const { return get("needsVoices"_s, true); }
  String icon() const { return get("icon"_s, "face"_s); }
  int parsedColor() const;
  Array<String> difficulties() const { return list<String>("difficulties"_s); }
  bool coopAllowed() const { return get<bool>("coopAllowed"_s); }
  bool opponentModeAllowed() const { return get<bool>("opponentModeAllowed"_s); }
  String displayName() const { return get("displayName"_s, name()); }
};

class ChartData : public RecordView {
 public:
  using RecordView::RecordView;
  Array<ChartStrumLine> strumLines() const { return list<ChartStrumLine>("strumLines"_s); }
  Array<String> noteTypes() const { return list<String>("noteTypes"_s); }
  Array<ChartEvent> events() const { return list<ChartEvent>("events"_s); }
  ChartMetaData meta() const;  // never null
  String stage() const { return get("stage"_s, "stage"_s); }
  double scrollSpeed() const { return get("scrollSpeed"_s, 2.0); }
  bool fromMods() const { return get<bool>("fromMods"_s); }
};

}  // namespace jivo::backend::chart

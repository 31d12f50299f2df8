// The kinds of chart events and what each takes: those of the engine, and those that mods define in files of
// data/events/.
#pragma once

#include "jivo/backend/chart/EventParamType.h"
#include "runtime/RecordView.h"

namespace jivo::backend::chart {

class EventParamInfo : public RecordView {
 public:
  using RecordView::RecordView;
  String name() const { return get<String>("name"_s); }
  Ref<EventParamType> type() const { return get<Ref<EventParamType>>("type"_s); }
  const Value& defValue() const { return (*this)["defValue"_s]; }
};

class EventsData : public Object {
 public:
  static const Array<String> defaultEventsList;
  static const Map<String, Array<EventParamInfo>> defaultEventsParams;
  // With the mods' events. A name stands here twice when a mod defines it anew.
  static Array<String> eventsList;
  static Map<String, Array<EventParamInfo>> eventsParams;

  // In order. A parameter whose definition is wrong is null.
  static Array<EventParamInfo> getEventParams(const String& name);
  static void reloadEvents();
};

}  // namespace jivo::backend::chart

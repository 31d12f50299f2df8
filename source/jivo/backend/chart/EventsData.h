// The types of chart events and their parameters: the engine's own types, and types that mods define in data/events/.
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
  // Names of all event types, including those of mods. A name is listed twice if a mod redefines it.
  static Array<String> eventsList;
  static Map<String, Array<EventParamInfo>> eventsParams;

  // Definitions of an event type's parameters, in the order of the event's "params". Invalid definitions are null.
  static Array<EventParamInfo> getEventParams(const String& name);
  static void reloadEvents();
};

}  // namespace jivo::backend::chart

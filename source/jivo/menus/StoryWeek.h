// Data of a week, which is a list of songs. The story menu reads it from the week's file, and the play state uses it.
#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::menus {

class StoryWeekSong : public RecordView {
 public:
  using RecordView::RecordView;
  String name() const { return get<String>("name"_s); }
  bool hide() const { return get<bool>("hide"_s); }  // not shown in the track list, but played
};

class StoryWeek : public RecordView {
 public:
  using RecordView::RecordView;
  String name() const { return get<String>("name"_s); }
  String id() const { return get<String>("id"_s); }  // name of the week's file, without ".xml"
  String sprite() const { return get<String>("sprite"_s); }
  Array<String> chars() const { return list<String>("chars"_s); }  // null entries: no character at that position
  Array<StoryWeekSong> songs() const { return list<StoryWeekSong>("songs"_s); }
  Array<String> difficulties() const { return list<String>("difficulties"_s); }
};

}  // namespace jivo::menus

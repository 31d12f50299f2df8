#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// What can be undone. Strum lines are named by their place, notes and events are the objects on the grid.
class CharterChange : public EnumValue {
 public:
  enum Kind {  // in the order of those below
    kCreateStrumLine,
    kEditStrumLine,
    kOrderStrumLine,
    kDeleteStrumLine,
    kCreateSelection,
    kDeleteSelection,
    kSelectionDrag,
    kEditSustains,
    kEditEvent,
    kEditChartData,
    kEditNoteTypes,
    kEditSpecNotesType,
    kTogether
  };

  static Ref<CharterChange> CCreateStrumLine(int strumLineID, const Value& strumLine) {
    return value<CharterChange>(kCreateStrumLine, strumLineID, strumLine);
  }
  static Ref<CharterChange> CEditStrumLine(int strumLineID, const Value& oldStrumLine, const Value& newStrumLine) {
    return value<CharterChange>(kEditStrumLine, strumLineID, oldStrumLine, newStrumLine);
  }
  static Ref<CharterChange> COrderStrumLine(int strumLineID, int oldID, int newID) {
    return value<CharterChange>(kOrderStrumLine, strumLineID, oldID, newID);
  }
  static Ref<CharterChange> CDeleteStrumLine(int strumLineID, const Value& strumLine) {
    return value<CharterChange>(kDeleteStrumLine, strumLineID, strumLine);
  }
  static Ref<CharterChange> CCreateSelection(const Value& selection) {
    return value<CharterChange>(kCreateSelection, selection);
  }
  static Ref<CharterChange> CDeleteSelection(const Value& selection) {
    return value<CharterChange>(kDeleteSelection, selection);
  }
  // Records of selectable and change: a point, x in steps and y in lanes.
  static Ref<CharterChange> CSelectionDrag(const Value& selectionDrags) {
    return value<CharterChange>(kSelectionDrag, selectionDrags);
  }
  // Records of note, before and after: lengths in steps.
  static Ref<CharterChange> CEditSustains(const Value& sustainChanges) {
    return value<CharterChange>(kEditSustains, sustainChanges);
  }
  static Ref<CharterChange> CEditEvent(const Value& event, const Value& oldEvents, const Value& newEvents) {
    return value<CharterChange>(kEditEvent, event, oldEvents, newEvents);
  }
  // Records of stage and speed.
  static Ref<CharterChange> CEditChartData(const Value& oldData, const Value& newData) {
    return value<CharterChange>(kEditChartData, oldData, newData);
  }
  static Ref<CharterChange> CEditNoteTypes(const Value& oldNoteTypes, const Value& newNoteTypes) {
    return value<CharterChange>(kEditNoteTypes, oldNoteTypes, newNoteTypes);
  }
  static Ref<CharterChange> CEditSpecNotesType(const Value& notes, const Value& oldNoteTypes,
                                               const Value& newNoteTypes) {
    return value<CharterChange>(kEditSpecNotesType, notes, oldNoteTypes, newNoteTypes);
  }
  // Several of these, in their order: one for the player.
  static Ref<CharterChange> CTogether(const Value& changes) { return value<CharterChange>(kTogether, changes); }
};

}  // namespace jivo::editors::charter

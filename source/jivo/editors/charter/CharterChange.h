#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// An undo step. It refers to strum lines by index, and to notes and events by their objects on the grid.
class CharterChange : public EnumValue {
 public:
  enum Kind {  // each value must be the index of its function below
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
  // Each drag is a record with the fields "selectable" (a note or event) and "change" (a point; x: steps down, y: lanes
  // to the right). The fields "step", "id" and "strumLineID" are optional and contain the old position. Undo needs them
  // if the drag stopped at the grid's edge, because moving by -change would lead elsewhere.
  static Ref<CharterChange> CSelectionDrag(const Value& selectionDrags) {
    return value<CharterChange>(kSelectionDrag, selectionDrags);
  }
  // Each change is a record with the fields "note", "before" and "after" (the hold length in steps).
  static Ref<CharterChange> CEditSustains(const Value& sustainChanges) {
    return value<CharterChange>(kEditSustains, sustainChanges);
  }
  static Ref<CharterChange> CEditEvent(const Value& event, const Value& oldEvents, const Value& newEvents) {
    return value<CharterChange>(kEditEvent, event, oldEvents, newEvents);
  }
  // Both arguments are records with the fields "stage", "speed" (of the chart) and "speeds" (of the strum lines).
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
  // Several changes in order, as one undo step.
  static Ref<CharterChange> CTogether(const Value& changes) { return value<CharterChange>(kTogether, changes); }
};

}  // namespace jivo::editors::charter

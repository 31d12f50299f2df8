// Reads the fields of a record with their types, and travels in a Value as the record itself.
//
//   class ChartNote : public RecordView {
//    public:
//     using RecordView::RecordView;
//     double time() const { return get<double>("time"_s); }
//   };
//
//   ChartNote note = Record{{"time", 1200}};
#pragma once

#include "runtime/Array.h"
#include "runtime/Record.h"

class RecordView : public Record {
 public:
  using Record::Record;
  RecordView(const Record& record) noexcept : Record(record) {}

  // What is missing, or something else than a list, reads as an empty one.
  template <class T>
  Array<T> list(const String& name) const {
    Array<T> found = get<Array<T>>(name);
    return found ? found : Array<T>::make();
  }
};

template <std::derived_from<RecordView> T>
struct Convert<T> {
  static Value to(const T& view) { return Convert<Record>::to(view); }
  static T from(const Value& value) { return Convert<Record>::from(value); }
};

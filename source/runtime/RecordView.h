// Typed view of a record. Converting the view to a Value gives the record itself.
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
#include "runtime/Std.h"

// Converts a string to a number, because hand-written files may contain numbers in quotes: "2" becomes 2. Other
// strings, such as "fast", become null.
inline Value numberOf(const Value& value) {
  if (!value.isString()) return value;
  const double number = Std::readFloat(String(value.rawString()).view());
  return number == number ? Value(number) : Value();
}

class RecordView : public Record {
 public:
  using Record::Record;
  RecordView(const Record& record) noexcept : Record(record) {}

  template <class T>
  T get(const String& name) const {
    if constexpr (kIsNumber<T>)
      return numberOf((*this)[name]).template to<T>();
    else
      return Record::get<T>(name);
  }
  template <class T>
  T get(const String& name, const T& fallback) const {
    if constexpr (kIsNumber<T>) {
      const Value value = numberOf((*this)[name]);
      return value.isNull() ? fallback : value.template to<T>();
    } else {
      return Record::get<T>(name, fallback);
    }
  }
  // Never null: returns an empty array if the field is missing or isn't an array.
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

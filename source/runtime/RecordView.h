// A class that reads the fields of a record with their types: it derives from Record, and travels in a Value
// as the record itself.
//
//   class ChartNote : public Record {
//    public:
//     using Record::Record;
//     double time() const { return get<double>("time"_s); }
//   };
#pragma once

#include "runtime/Record.h"

template <std::derived_from<Record> T>
  requires(!std::same_as<T, Record>)
struct Convert<T> {
  static Value to(const T& view) { return Convert<Record>::to(view); }
  static T from(const Value& value) { return T(Convert<Record>::from(value).object()); }
};

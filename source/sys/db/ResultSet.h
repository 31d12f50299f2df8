#pragma once

#include <string>
#include <vector>

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace sys::db {

// Result rows of a request (SQL query), to be read once and in order. All rows are in memory, so the connection may be
// used again, or closed, before they are read.
class ResultSet : public Object {
 public:
  using Self = ResultSet;
  PROPERTY_READER(int, length);  // number of remaining rows; for a request without result rows, number of changed rows
  PROPERTY_READER(int, nfields);

  HIDDEN void construct(std::vector<String> names, int changes) {
    names_ = std::move(names);
    changes_ = changes;
  }
  HIDDEN void add(const Value& value) { values_.push_back(value); }

  bool hasNext();
  Value next();  // the next row as a record; null after the last one
  Array<Value> results();
  // The next three functions return a column of the row that next() returned last, or of the first row if next() wasn't
  // called yet.
  String getResult(int column);
  int getIntResult(int column);
  double getFloatResult(int column);
  Array<String> getFieldsNames();
  int get_length();
  int get_nfields() { return static_cast<int>(names_.size()); }

 private:
  const Value& column(int column);
  std::vector<String> names_;
  std::vector<Value> values_;
  size_t row_ = 0;  // index of the next row
  int changes_ = 0;
};

}  // namespace sys::db

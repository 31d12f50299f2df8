#pragma once

#include <string>
#include <vector>

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace sys::db {

// The rows that a request gave: read once, in order. They are all here already, so a connection can
// be asked again, or closed, while its rows are read.
class ResultSet : public Object {
 public:
  using Self = ResultSet;
  PROPERTY_READER(int, length);  // rows still to come; for changes, how many rows changed
  PROPERTY_READER(int, nfields);

  HIDDEN void construct(std::vector<String> names, int changes) {
    names_ = std::move(names);
    changes_ = changes;
  }
  HIDDEN void add(const Value& value) { values_.push_back(value); }

  bool hasNext();
  Value next();  // a record of the row; null behind the last
  Array<Value> results();
  // Columns of the current row: the one that next gave, or the first.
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
  size_t row_ = 0;  // the one that comes next
  int changes_ = 0;
};

}  // namespace sys::db

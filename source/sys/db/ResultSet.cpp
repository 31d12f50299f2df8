/*
 * Reads rows from one flat list: values_ holds the cells row after row, and names_ gives the width
 * of a row. next() moves row_ forward, which also shortens get_length().
 */
#include "sys/db/ResultSet.h"

namespace sys::db {

int ResultSet::get_length() {
  // With 3 columns, 12 values and row_ at 1, this is 12 / 3 - 1 = 3 remaining rows.
  return names_.empty() ? changes_ : static_cast<int>(values_.size() / names_.size() - row_);
}

bool ResultSet::hasNext() { return !names_.empty() && get_length() > 0; }

Value ResultSet::next() {
  if (!hasNext()) return {};
  Record row = Record::make();
  for (size_t i = 0; i < names_.size(); ++i) row.set(names_[i], values_[row_ * names_.size() + i]);
  ++row_;
  return row;
}

Array<Value> ResultSet::results() {
  auto rows = Array<Value>::make();
  while (hasNext()) rows.push(next());
  return rows;
}

const Value& ResultSet::column(int column) {
  // After two calls of next(), column 1 of 3 is at (2 - 1) * 3 + 1 = 4. The last check below
  // catches a result without rows.
  size_t row = row_ ? row_ - 1 : 0, at = row * names_.size() + static_cast<size_t>(column);
  if (column < 0 || static_cast<size_t>(column) >= names_.size() || at >= values_.size())
    throwError("No such column in the result");
  return values_[at];
}

String ResultSet::getResult(int index) { return column(index).to<String>(); }
int ResultSet::getIntResult(int index) { return column(index).toInt(); }
double ResultSet::getFloatResult(int index) { return column(index).toFloat(); }

Array<String> ResultSet::getFieldsNames() {
  auto names = Array<String>::make();
  for (const String& name : names_) names.push(name);
  return names;
}

}  // namespace sys::db

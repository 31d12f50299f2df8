// Hash table that keeps the order in which keys came. Storage of maps and records.
//
// Entries stand in one row, so whoever looks the same name up again and again (a script in a loop)
// remembers its position and asks at(position, key) first: one comparison instead of a search.
#pragma once

#include <cstdint>

#include "runtime/Value.h"

class Tracer;

class Table {
 public:
  struct Entry {
    Value key;  // tag Removed: a gap
    Value value;
  };

  Table() noexcept = default;
  Table(const Table& other) = delete;
  Table& operator=(const Table&) = delete;
  ~Table();

  int count() const noexcept { return used_ - gaps_; }
  // The same for all tables that got the same keys in the same order: a name that wasn't found here needn't be
  // searched for again while it lasts, nor in a table that was made alike.
  uint64_t shape() const noexcept { return shape_; }
  int find(const Value& key) const noexcept;  // position or -1
  int find(const String& key) const noexcept { return key.isNull() ? -1 : find(key.rep()); }
  Value* get(const Value& key) const noexcept {
    int at = find(key);
    return at < 0 ? nullptr : &entries_[at].value;
  }
  Value* get(const String& key) const noexcept {
    int at = find(key);
    return at < 0 ? nullptr : &entries_[at].value;
  }
  // The value if this very (interned) key stands at that position.
  Value* at(int position, const StringRep* key) const noexcept {
    return static_cast<uint32_t>(position) < static_cast<uint32_t>(used_) && entries_[position].key.data_.heap == key &&
                   entries_[position].key.isString()
               ? &entries_[position].value
               : nullptr;
  }
  int set(const Value& key, const Value& value);  // position
  bool remove(const Value& key);
  void clear();

  // Walk: for (int i = t.next(-1); i >= 0; i = t.next(i)) t.entry(i). Entries may come and go
  // meanwhile.
  int next(int position) const noexcept {
    for (++position; position < used_; ++position)
      if (entries_[position].key.tag() != Tag::Removed) return position;
    return -1;
  }
  Entry& entry(int position) const noexcept { return entries_[position]; }
  int places() const noexcept { return used_; }  // with the gaps

  String toString(char open, const char* between, char close) const;

 private:
  int find(const StringRep* key) const noexcept;
  static uint32_t hash(const Value& key) noexcept;
  void updateShape(uint64_t by) noexcept { shape_ = (shape_ ^ by) * 0x9E3779B97F4A7C15u + 1; }
  void grow();
  void index();

  Entry* entries_ = nullptr;
  int32_t* buckets_ = nullptr;  // only above a handful of entries
  int used_ = 0;
  int gaps_ = 0;
  int capacity_ = 0;
  uint32_t mask_ = 0;
  uint64_t shape_ = 0;
};

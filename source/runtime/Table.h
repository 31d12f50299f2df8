// Hash table that keeps the insertion order. Storage of maps and records.
//
// Entries are stored in one array. Code that looks up the same name repeatedly (a script in a loop) caches the entry's
// position and tries at(position, key) first: one comparison instead of a search.
#pragma once

#include <cstdint>

#include "runtime/Value.h"

class Tracer;

class Table {
 public:
  struct Entry {
    Value key;  // tag Removed: the entry was deleted and is a gap (tombstone)
    Value value;
  };

  Table() noexcept = default;
  Table(const Table& other) = delete;
  Table& operator=(const Table&) = delete;
  ~Table();

  int count() const noexcept { return used_ - gaps_; }
  // Shape id: equal for tables that got the same keys in the same order. Callers use it as the key for cached lookups,
  // including lookups that found nothing.
  uint64_t shape() const noexcept { return shape_; }
  int find(const Value& key) const noexcept;  // position of the entry; -1 if there is none
  int find(const String& key) const noexcept { return key.isNull() ? -1 : find(key.rep()); }
  Value* get(const Value& key) const noexcept {
    int at = find(key);
    return at < 0 ? nullptr : &entries_[at].value;
  }
  Value* get(const String& key) const noexcept {
    int at = find(key);
    return at < 0 ? nullptr : &entries_[at].value;
  }
  // The value, if the entry at that position has exactly this interned key; else null.
  Value* at(int position, const StringRep* key) const noexcept {
    return static_cast<uint32_t>(position) < static_cast<uint32_t>(used_) && entries_[position].key.data_.heap == key &&
                   entries_[position].key.isString()
               ? &entries_[position].value
               : nullptr;
  }
  int set(const Value& key, const Value& value);  // returns the position of the entry
  bool remove(const Value& key);
  void clear();

  // Iteration: for (int i = t.next(-1); i >= 0; i = t.next(i)) t.entry(i). Entries may be added and removed meanwhile,
  // but the loop may then miss some.
  int next(int position) const noexcept {
    for (++position; position < used_; ++position)
      if (entries_[position].key.tag() != Tag::Removed) return position;
    return -1;
  }
  Entry& entry(int position) const noexcept { return entries_[position]; }
  int slotCount() const noexcept { return used_; }  // number of entries, gaps included

  String toString(char open, const char* between, char close) const;

 private:
  int find(const StringRep* key) const noexcept;
  static uint32_t hash(const Value& key) noexcept;
  void updateShape(uint64_t by) noexcept { shape_ = (shape_ ^ by) * 0x9E3779B97F4A7C15u + 1; }
  void grow();
  void index();

  Entry* entries_ = nullptr;
  int32_t* buckets_ = nullptr;  // null for small tables, which are searched entry by entry
  int used_ = 0;
  int gaps_ = 0;
  int capacity_ = 0;
  uint32_t mask_ = 0;
  uint64_t shape_ = 0;
};

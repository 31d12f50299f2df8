// Iterator over the entries that a map has at the start of the loop, in their order (a snapshot of the keys). The map
// may change meanwhile; removed entries are skipped.
#pragma once

#include <vector>

#include "runtime/Map.h"
#include "runtime/Record.h"

class HIDDEN MapWalk final : public Iterator {
 public:
  enum class Give { Keys, Values, Pairs };
  void construct(const Ref<MapObject>& map, Give give) {
    map_ = map;
    give_ = give;
    const Table& table = map->table();
    keys_.reserve(table.count());
    for (int i = table.next(-1); i >= 0; i = table.next(i)) keys_.push_back(table.entry(i).key);
  }
  bool hasNext() override {
    while (next_ < keys_.size() && map_->table().find(keys_[next_]) < 0) ++next_;
    return next_ < keys_.size();
  }
  Value next() override {
    Value key, value;
    if (!take(key, value)) return {};
    if (give_ == Give::Pairs) return Record{{"key", key}, {"value", value}};
    return give_ == Give::Keys ? key : value;
  }
  // Returns the next key and its value; false at the end.
  bool take(Value& key, Value& value) {
    while (next_ < keys_.size()) {
      const Value& name = keys_[next_++];
      if (const Value* found = map_->table().get(name)) {
        key = name;
        value = *found;
        return true;
      }
    }
    return false;
  }

 private:
  Ref<MapObject> map_;
  Give give_ = Give::Keys;
  std::vector<Value> keys_;
  size_t next_ = 0;
};

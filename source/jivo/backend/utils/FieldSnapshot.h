// Snapshot of fields of objects and classes. Restores their values after scripts have changed them, including the
// content of arrays and maps. Signals get their removed listeners back, and keep new listeners.
//
//   const FieldSnapshot before{{classOf<FlxG>(), {"timeScale"}}, {FlxG::keys, {"enabled"}}};
//   …
//   before.restore();
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class FieldSnapshot {
 public:
  struct Group {
    Value owner;
    std::vector<String> names = {};  // empty: all static variables of the class, except names that begin with "_"
  };
  FieldSnapshot() = default;
  FieldSnapshot(std::initializer_list<Group> groups);

  void add(const Group& group);
  void restore() const;
  // Restores only what a script has switched off or slowed down: fields that are now true or 1 are left alone.
  void release() const;
  FieldSnapshot recapture() const;  // snapshot of the same fields with their current values
  bool empty() const { return fields_.empty(); }

 private:
  struct Field {
    Value owner;
    String name;
    Value value, content;  // content: copy of an array, a map or a signal's listeners, which scripts may change

    void read();
  };
  std::vector<Field> fields_;
};

}  // namespace jivo::backend::utils

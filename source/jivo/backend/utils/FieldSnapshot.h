// Fields of objects and classes with the values that they had, for whoever lets scripts change them for a while.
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
    std::vector<String> names = {};  // none: all variables of a class but its private ones, which begin with "_"
  };
  FieldSnapshot() = default;
  FieldSnapshot(std::initializer_list<Group> groups);

  void add(const Group& group);
  void restore() const;
  // Only what a script holds up: what is on by now, or goes at its usual speed, stays so.
  void release() const;
  FieldSnapshot recapture() const;  // the same fields as they are by now
  bool empty() const { return fields_.empty(); }

 private:
  struct Field {
    Value owner;
    String name;
    Value value, content;  // lists and maps are changed where they are, so a copy tells what was in them

    void read();
  };
  std::vector<Field> fields_;
};

}  // namespace jivo::backend::utils

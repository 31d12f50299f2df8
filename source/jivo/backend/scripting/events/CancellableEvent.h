// What the engine is about to do, for scripts to look at, change or veto. The engine fills one object of
// each kind anew for every event, so whoever wants to keep something copies it.
#pragma once

#include "flixel/util/IFlxDestroyable.h"
#include "runtime/runtime.h"

namespace jivo::backend::scripting::events {

class CancellableEvent : public Object, public flixel::util::IFlxDestroyable {
 public:
  bool cancelled = false;
  bool __continueCalls = true;  // the other scripts see a cancelled event too
  Value data = Record::make();  // for scripts, from one to the next

  void construct() {}
  void preventDefault(bool c = false) {
    cancelled = true;
    __continueCalls = c;
  }
  void cancel(bool c = true) { preventDefault(c); }
  void recycleBase() {
    data = Record::make();
    cancelled = false;
    __continueCalls = true;
  }
  void destroy() override { data = Value(); }
  String toString() override;
};

}  // namespace jivo::backend::scripting::events

// What the engine is about to do, for scripts to look at, change or veto. The engine fills one object of
// each kind anew for every event, so whoever wants to keep something copies it.
//
// Null means what the engine put in: a field where it means something else is OPTIONAL.
#pragma once

#include "flixel/util/IFlxDestroyable.h"
#include "runtime/runtime.h"

namespace jivo::backend::scripting::events {

class GUARDED CancellableEvent : public Object, public flixel::util::IFlxDestroyable {
 public:
  bool cancelled = false;
  bool __continueCalls = true;           // the other scripts see a cancelled event too
  OPTIONAL Value data = Record::make();  // for scripts, from one to the next

  void construct() {}
  void preventDefault(bool c = false) {
    cancelled = true;
    __continueCalls = c;
  }
  void cancel(bool c = true) { preventDefault(c); }
  void recycleBase() {
    // Most scripts put nothing in it.
    if (!isScratchClean()) data = Record::make();
    cancelled = false;
    __continueCalls = true;
  }
  void destroy() override { data = Value(); }
  String toString() override;

 private:
  friend class Delivery;
  bool isScratchClean() const;
  int deliveries_ = 0;
};

// While it lives the event belongs to its sender: if a script causes another one of the same kind, that is a
// spare object. Calling a script does this by itself. A sender that hands one event on several times, or through a
// signal, and reads it afterwards keeps a delivery for as long.
class Delivery {
 public:
  explicit Delivery(const Ref<CancellableEvent>& event) : event_(event) {
    if (event_) ++event_->deliveries_;
  }
  ~Delivery() {
    if (event_) --event_->deliveries_;
  }
  Delivery(const Delivery&) = delete;
  static bool isUnderWay(const Ref<CancellableEvent>& event) { return event->deliveries_ > 0; }

 private:
  Ref<CancellableEvent> event_;
};

}  // namespace jivo::backend::scripting::events

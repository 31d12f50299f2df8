// Tells scripts what the engine is about to do, so that they can read, change or cancel it. The object is reused for
// the next event of its class, so a script must copy what it wants to keep.
//
// If a script sets a field to null, the engine's value is used. In OPTIONAL fields null has a meaning of its own.
#pragma once

#include "flixel/util/IFlxDestroyable.h"
#include "runtime/runtime.h"

namespace jivo::backend::scripting::events {

class GUARDED CancellableEvent : public Object, public flixel::util::IFlxDestroyable {
 public:
  bool cancelled = false;
  bool __continueCalls = true;           // the next scripts get the event even if it is cancelled
  OPTIONAL Value data = Record::make();  // values that a script passes to the next scripts

  void construct() {}
  void preventDefault(bool c = false) {
    cancelled = true;
    __continueCalls = c;
  }
  void cancel(bool c = true) { preventDefault(c); }
  void recycleBase() {
    // Usually no script has written to "data", so the record can be reused.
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

// Marks an event as in use while this object exists: if a script causes another event of the same class meanwhile,
// EventManager returns a spare object. Script::call() creates a Delivery itself. A sender must create one if it sends
// an event several times, or through a signal, and reads its fields afterwards.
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

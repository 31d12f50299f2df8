// Result of an asynchronous operation. The operation sets the result through a Promise. Both classes are used only on
// the main thread.
#pragma once

#include "lime/app/Event.h"

namespace lime::app {

class Future : public Object {
 public:
  Value error;
  bool isComplete = false;
  bool isError = false;
  Value value;

  void construct() {}
  static Ref<Future> withValue(const Value& value);
  static Ref<Future> withError(const Value& error);
  // onComplete() and onError() call the listener at once if the result is already known. Except for then(), the
  // functions below return this future.
  Ref<Future> onComplete(const Function& listener);  // (value)
  Ref<Future> onError(const Function& listener);     // (error)
  Ref<Future> onProgress(const Function& listener);  // (loaded: Int, total: Int)
  Ref<Future> then(const Function& next);            // a new future, with the result of the future from next(value)

 private:
  friend class Promise;
  Ref<Event> completed_, failed_, progressed_;
};

class Promise : public Object {
 public:
  Ref<Future> future = make<Future>();

  void construct() {}
  Ref<Promise> complete(const Value& value = {});
  Ref<Promise> error(const Value& error);
  Ref<Promise> progress(int loaded, int total);
  Ref<Promise> completeWith(const Ref<Future>& other);  // completes or fails when "other" does, with the same result
};

}  // namespace lime::app

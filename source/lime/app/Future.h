// A result that comes later. A Promise is its writing side. Everything happens on the main thread.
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
  // Listeners that come too late are called at once. All return the future itself.
  Ref<Future> onComplete(const Function& listener);  // (value)
  Ref<Future> onError(const Function& listener);     // (error)
  Ref<Future> onProgress(const Function& listener);  // (loaded: Int, total: Int)
  Ref<Future> then(const Function& next);            // next(value) returns a future that the result follows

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
  Ref<Promise> completeWith(const Ref<Future>& other);  // follows it
};

}  // namespace lime::app

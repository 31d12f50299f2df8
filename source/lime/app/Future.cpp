/*
 * Passes one result, a value or an error, from a Promise to the listeners of its Future. Listeners
 * wait in events that are created on demand. The first complete() or error() stores the result,
 * detaches the events and calls the matching listeners; who registers later is called at once.
 */
#include "lime/app/Future.h"

namespace lime::app {
namespace {
void listen(Ref<Event>& event, const Function& listener) {
  if (!event) event = make<Event>();
  event->add(listener);
}
}  // namespace

Ref<Future> Future::withValue(const Value& value) { return make<Promise>()->complete(value)->future; }

Ref<Future> Future::withError(const Value& error) { return make<Promise>()->error(error)->future; }

Ref<Future> Future::onComplete(const Function& listener) {
  if (isComplete && listener)
    listener(value);
  else if (!isError)
    listen(completed_, listener);
  return this;
}

Ref<Future> Future::onError(const Function& listener) {
  if (isError && listener)
    listener(error);
  else if (!isComplete)
    listen(failed_, listener);
  return this;
}

Ref<Future> Future::onProgress(const Function& listener) {
  listen(progressed_, listener);
  return this;
}

Ref<Future> Future::then(const Function& next) {
  // An error of this future goes straight to the new promise, without calling "next". Progress of
  // both this future and the following one is passed on.
  Ref<Promise> promise = make<Promise>();
  onComplete([promise, next](const Value& value) {
    if (auto following = next(value).to<Ref<Future>>())
      promise->completeWith(following);
    else
      promise->complete();
  });
  onError(Function(promise, &Promise::error));
  onProgress(Function(promise, &Promise::progress));
  return promise->future;
}

Ref<Promise> Promise::complete(const Value& value) {
  // The first result counts: later calls change nothing.
  if (future->isComplete || future->isError) return this;
  future->isComplete = true;
  future->value = value;
  // The state is already set, so a listener that registers another one during the dispatch gets it
  // called at once. The local reference keeps the event alive until the dispatch is over.
  Ref<Event> listeners = std::move(future->completed_);
  future->failed_ = future->progressed_ = nullptr;
  if (listeners) listeners->dispatch(value);
  return this;
}

Ref<Promise> Promise::error(const Value& error) {
  if (future->isComplete || future->isError) return this;
  future->isError = true;
  future->error = error;
  Ref<Event> listeners = std::move(future->failed_);
  future->completed_ = future->progressed_ = nullptr;
  if (listeners) listeners->dispatch(error);
  return this;
}

Ref<Promise> Promise::progress(int loaded, int total) {
  if (future->progressed_) future->progressed_->dispatch(loaded, total);
  return this;
}

// If "other" already has its result, this promise gets it within this call.
Ref<Promise> Promise::completeWith(const Ref<Future>& other) {
  other->onComplete(Function(this, &Promise::complete));
  other->onError(Function(this, &Promise::error));
  other->onProgress(Function(this, &Promise::progress));
  return this;
}

}  // namespace lime::app

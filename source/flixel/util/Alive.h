// Wrappers for callbacks that may run late: a tween, a timer or a download may end after the screen that started it was
// destroyed. The callback is then skipped.
//
//   FlxTween::tween(box, {{"alpha", 0}}, 1, {{"onComplete", whileAlive(this, [this] { close(); })}});
//   load(this, [path] { return readSlowly(path); }, [this](std::string text) { show(text); });
//
// The lambda may capture its owner as a plain pointer, because the wrapper holds a reference to the owner. Don't
// capture a Ref instead: the garbage collector sees the wrapper's reference, but not the references that a lambda
// captures, so the owner could leak.
#pragma once

#include "flixel/FlxBasic.h"
#include "lime/app/MainThread.h"

namespace flixel::util {
namespace detail {

template <class F, class Signature>
class WhileAlive;
template <class F, class R, class... A>
class WhileAlive<F, R(A...)> final : public FunctionObject {
 public:
  void construct(FlxBasic* owner, F&& function) {
    owner_ = owner;
    function_.emplace(std::move(function));
  }
  Value call(const Value* arguments, int count) override {
    Ref<FlxBasic> held = owner_;
    if (!held || held->destroyed) return {};
    return ::detail::callWithValues<R, A...>(*function_, arguments, count, std::index_sequence_for<A...>());
  }
  void trace(Tracer& tracer) override { tracer(owner_); }

 private:
  Ref<FlxBasic> owner_;
  std::optional<F> function_;
};

}  // namespace detail

template <class F>
Function whileAlive(FlxBasic* owner, F function) {
  using Type = typename ::detail::Signature<decltype(&F::operator())>::Type;
  return Function(Ref<FunctionObject>(make<detail::WhileAlive<F, Type>>(owner, std::move(function))));
}

// Runs "job" on a worker thread, where it may use plain data only, none of the runtime's objects. Then passes the job's
// result to "then" on the main thread, between two frames.
template <class Job, class Then>
void load(FlxBasic* owner, Job job, Then then) {
  lime::app::inBackground(std::move(job), [held = Ref<FlxBasic>(owner), then = std::move(then)](auto result) {
    if (!held->destroyed) then(std::move(result));
  });
}

}  // namespace flixel::util

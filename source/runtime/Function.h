// Everything that can be called: lambdas, methods bound to their object, script functions.
//
//   Function square = [](int number) { return number * number; };
//   signal->add(Function(this, &PlayState::onBeat));   // keeps "this" alive; two such Functions are equal
//   square(3);                                         // arguments and results are converted
//
// Missing arguments are null, surplus ones are dropped. A lambda that captures "this" as a raw pointer must not outlive
// the object: wrap callbacks of tweens, timers and downloads in whileAlive. The collector can't see a lambda's
// captures. So an object that stores a lambda with a Ref to the object itself is never freed: store a method with its
// object instead, as in the second example.
#pragma once

#include <cstring>
#include <tuple>

#include "runtime/Array.h"
#include "runtime/Convert.h"
#include "runtime/Heap.h"
#include "runtime/Object.h"

class SCRIPT_NAME("Function") FunctionObject : public Object {
 public:
  FunctionObject() : Object(Kind::Function) {}
  HIDDEN virtual Value call(const Value* arguments, int count) = 0;
  // Number of parameters without a default. Always 0 for native functions, which accept missing arguments.
  HIDDEN virtual int required() const { return 0; }
  // Bound methods are equal if they have the same object and method; other functions are equal only to themselves.
  HIDDEN virtual bool equals(const FunctionObject& other) const { return this == &other; }
  HIDDEN virtual void trace(Tracer&) {}
  String toString() override;
};
template <>
struct KindOf<FunctionObject> {
  static constexpr Kind kind = Kind::Function;
};

class Function {
 public:
  Function() noexcept = default;
  Function(std::nullptr_t) noexcept {}
  explicit Function(Ref<FunctionObject> object) noexcept : object_(std::move(object)) {}
  // A lambda, with or without parameters and result.
  template <class F>
    requires(!std::derived_from<std::remove_cvref_t<F>, Function> && !std::is_pointer_v<F> &&
             requires { &std::remove_cvref_t<F>::operator(); })
  Function(F&& function);
  // A plain function.
  template <class R, class... A>
  Function(R (*function)(A...));
  // A method bound to its object.
  template <class T, class C, class R, class... A>
  Function(T* object, R (C::*method)(A...));
  template <class T, class C, class R, class... A>
  Function(const Ref<T>& object, R (C::*method)(A...)) : Function(object.get(), method) {}

  explicit operator bool() const noexcept { return static_cast<bool>(object_); }
  const Ref<FunctionObject>& object() const noexcept { return object_; }
  friend bool operator==(const Function& a, const Function& b) noexcept {
    return a.object_.get() == b.object_.get() || (a.object_ && b.object_ && a.object_->equals(*b.object_));
  }
  friend bool operator==(const Function& a, std::nullptr_t) noexcept { return !a.object_; }

  Value call(const Value* arguments, int count) const {
    if (!object_) [[unlikely]]
      throwError("Null Function Pointer");
    Ref<FunctionObject> held(object_);  // keeps the function alive: object_ may be replaced during the call
    return held->call(arguments, count);
  }
  // Like call(), but drops nulls at the end of the arguments if their parameters are optional, so that these get their
  // default values. Used by signals, which can't tell an omitted argument from null.
  Value pass(const Value* arguments, int count) const;
  template <class... A>
  Value operator()(const A&... arguments) const {
    const Value values[] = {Value(arguments)..., Value()};
    return call(values, sizeof...(A));
  }

 private:
  friend class Tracer;
  Ref<FunctionObject> object_;
};

template <>
struct Convert<Function> {
  static Value to(const Function& function) { return static_cast<Object*>(function.object().get()); }
  static Function from(const Value& value) {
    return Function(Ref<FunctionObject>(objectAs<FunctionObject>(value.object())));
  }
};

// Returns a function that takes any number of arguments and passes them to "functionOfOneArray" as one array.
Function variadic(Function functionOfOneArray);

namespace detail {

template <class R, class... A, class F, size_t... I>
Value callWithValues(F&& function, const Value* arguments, int count, std::index_sequence<I...>) {
  static const Value null;
  auto argument = [&](int index) -> const Value& { return index < count ? arguments[index] : null; };
  (void)argument;
  if constexpr (std::is_void_v<R>) {
    function(argument(I).template to<std::remove_cvref_t<A>>()...);
    return {};
  } else {
    return Value(function(argument(I).template to<std::remove_cvref_t<A>>()...));
  }
}

template <class F, class M>
class Lambda;
template <class F, class R, class... A>
class Lambda<F, R(A...)> final : public FunctionObject {
 public:
  void construct(F&& function) { new (&storage_) F(std::move(function)); }
  Value call(const Value* arguments, int count) override {
    return callWithValues<R, A...>(*reinterpret_cast<F*>(&storage_), arguments, count, std::index_sequence_for<A...>());
  }

 protected:
  ~Lambda() override { reinterpret_cast<F*>(&storage_)->~F(); }

 private:
  alignas(F) std::byte storage_[sizeof(F)];
};

template <class M>
struct Signature;
template <class C, class R, class... A>
struct Signature<R (C::*)(A...)> {
  using Type = R(A...);
};
template <class C, class R, class... A>
struct Signature<R (C::*)(A...) const> {
  using Type = R(A...);
};

template <class C, class R, class... A>
class Method final : public FunctionObject {
 public:
  using Pointer = R (C::*)(A...);
  void construct(C* object, Pointer method) {
    object_ = object;
    method_ = method;
  }
  Value call(const Value* arguments, int count) override {
    Ref<C> held(object_);
    return callWithValues<R, A...>([&](auto&&... a) { return (held.get()->*method_)(a...); }, arguments, count,
                                   std::index_sequence_for<A...>());
  }
  bool equals(const FunctionObject& other) const override {
    auto* same = dynamic_cast<const Method*>(&other);
    return same && same->object_.get() == object_.get() && same->method_ == method_;
  }
  void trace(Tracer& tracer) override { tracer(object_); }

 private:
  Ref<C> object_;
  Pointer method_ = nullptr;
};

}  // namespace detail

template <class F>
  requires(!std::derived_from<std::remove_cvref_t<F>, Function> && !std::is_pointer_v<F> &&
           requires { &std::remove_cvref_t<F>::operator(); })
Function::Function(F&& function) {
  using Plain = std::remove_cvref_t<F>;
  using Type = typename detail::Signature<decltype(&Plain::operator())>::Type;
  object_ = make<detail::Lambda<Plain, Type>>(Plain(std::forward<F>(function)));
}
template <class R, class... A>
Function::Function(R (*function)(A...)) {
  if (function) *this = Function([function](A... arguments) -> R { return function(arguments...); });
}
template <class T, class C, class R, class... A>
Function::Function(T* object, R (C::*method)(A...)) {
  object_ = make<detail::Method<C, R, A...>>(static_cast<C*>(object), method);
}

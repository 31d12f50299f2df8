/*
 * Calls functions with trailing nulls trimmed, or with all arguments gathered into one array.
 */
#include "runtime/Function.h"

#include "runtime/Heap.h"

String FunctionObject::toString() { return "<function>"_s; }

Value Function::pass(const Value* arguments, int count) const {
  // Nulls for required parameters stay: if needed is 1, (5, null, null) shrinks to (5), but (null,
  // null) only to (null).
  const int needed = object_ ? object_->required() : 0;
  while (count > needed && arguments[count - 1].isNull()) --count;
  return call(arguments, count);
}

Function variadic(Function functionOfOneArray) {
  // A class instead of a lambda, whose captured function would be hidden from the collector.
  class Variadic final : public FunctionObject {
   public:
    void construct(Function function) { function_ = std::move(function); }
    Value call(const Value* arguments, int count) override {
      auto all = Array<Value>::make();
      for (int i = 0; i < count; ++i) all.push(arguments[i]);
      return function_(all);
    }
    void trace(Tracer& tracer) override { tracer(function_); }

   private:
    Function function_;
  };
  return Function(Ref<FunctionObject>(make<Variadic>(std::move(functionOfOneArray))));
}

/*
 * Makes enum values from a constructor's name or index, and compares, prints and traces them.
 * Calls by name end in create by index, which checks the arguments and then either calls the
 * constructor's row or, without arguments, asks constructor for the value. If the enum has no
 * constructor table, that value is made once and shared through plain_.
 */
#include "runtime/Enum.h"

#include <algorithm>

#include "runtime/Class.h"
#include "runtime/Function.h"
#include "runtime/Heap.h"

// Without a table, no constructor takes arguments.
int Enum::arity(int index) const { return row_->constructors ? row_->constructors[index].arity : 0; }

int Enum::indexOf(const String& constructor) const {
  for (size_t i = 0; i < names_.size(); ++i)
    if (names_[i] == constructor) return static_cast<int>(i);
  return -1;
}

Value Enum::create(const String& constructor, const Value* arguments, int count) {
  int index = indexOf(constructor);
  if (index < 0) throwValue("No such constructor "_s + constructor + " in enum "_s + name_);
  return create(index, arguments, count);
}

Value Enum::create(int index, const Value* arguments, int count) {
  if (index < 0 || index >= this->count()) throwValue("Invalid index for enum "_s + name_);
  if (arity(index) != count)
    throwValue("Constructor "_s + name_ + "."_s + names_[index] + " takes "_s + Value(arity(index)).toString() +
               " arguments"_s);
  // The arity is known to be 0 here, so this gives a value and not a function.
  if (count == 0) return constructor(index);
  return Member::call(row_->constructors[index], nullptr, arguments, count);
}

Value Enum::constructor(int index) {
  // An invalid index gives null here, whereas create throws.
  if (index < 0 || index >= count()) return {};
  if (arity(index) > 0) {
    // The function holds a reference, so the enum lives as long as the function does.
    Ref<Enum> self(this);
    return variadic(Function([self, index](Array<Value> arguments) {
      return self->create(index, arguments.object()->data(), arguments.length());
    }));
  }
  if (row_->constructors) return row_->constructors[index].call(nullptr, nullptr);
  if (EnumValue* shared = plain(index)) return shared;
  Ref<EnumValue> made = ::make<EnumValue>();
  made->type_ = this;
  made->index_ = index;
  setPlain(index, made);
  return made;
}

EnumValue* Enum::plain(int index) const {
  // The cast turns a negative index into a huge one, so this single test also covers that case and
  // a list that is still empty.
  return static_cast<size_t>(index) < plain_.size() ? plain_[index].get() : nullptr;
}

void Enum::setPlain(int index, EnumValue* value) {
  // Makes room for all constructors at the first use, so any valid index fits.
  if (plain_.empty()) plain_.resize(count());
  plain_[index] = value;
}

EnumValue::~EnumValue() {
  for (int i = 0; i < count_; ++i) arguments()[i].~Value();
}

bool EnumValue::equals(const EnumValue& other) const {
  // The counts must match before the arguments are compared, because std::equal reads count_
  // elements from both.
  return type_ == other.type_ && index_ == other.index_ && count_ == other.count_ &&
         std::equal(arguments(), arguments() + count_, other.arguments());
}

String EnumValue::toString() {
  String text = type_ ? name() : "enum"_s;
  // Without arguments there are no parentheses; with them the text looks like Name(1,2).
  if (!count_) return text;
  text += "("_s;
  for (int i = 0; i < count_; ++i) {
    if (i) text += ","_s;
    text += arguments()[i].toString();
  }
  return text + ")"_s;
}

void EnumValue::trace(Tracer& tracer) {
  for (int i = 0; i < count_; ++i) tracer(arguments()[i]);
}

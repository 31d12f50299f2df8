/*
 * Stores script values in one block of raw memory, where the first count_ slots hold constructed
 * values and the rest up to capacity_ is uninitialized. Growing, inserting and removing move
 * values as plain bytes, without constructors or destructors, so a value must not depend on its
 * own address, and each byte copy must leave exactly one owner. Callbacks and destructors can run
 * code that changes the array. For this reason, loops read count_ again at each step, and
 * arguments are copied before the block may move.
 */
#include "runtime/Array.h"

#include <algorithm>
#include <cstring>
#include <new>

#include "runtime/Function.h"
#include "runtime/Heap.h"
#include "runtime/Record.h"
#include "runtime/RecursionGuard.h"

// at() returns a reference, so a read outside the array needs a null that outlives the call.
const Value ArrayObject::null_;

namespace {

// Holds a reference to the array, so the array outlives the loop, and compares with the current
// length, so items appended during the loop are visited too. Calling next() past the end gives
// null, because at() does.
class ArrayWalk final : public Iterator {
 public:
  void construct(Ref<ArrayObject> array, bool pairs) {
    array_ = std::move(array);
    pairs_ = pairs;
  }
  bool hasNext() override { return next_ < array_->length(); }
  Value next() override {
    int at = next_++;
    if (!pairs_) return array_->at(at);
    return Record{{"key", at}, {"value", array_->at(at)}};
  }

 private:
  Ref<ArrayObject> array_;
  int next_ = 0;
  bool pairs_ = false;
};

}  // namespace

ArrayObject::~ArrayObject() {
  // Destroys the items but keeps the block, which the next line frees with the size it was
  // allocated with.
  clear();
  if (items_) Object::operator delete(items_, sizeof(Value) * capacity_);
}

// Only grows, and to exactly the given capacity; push() and setOutside() do the doubling.
void ArrayObject::reserve(int capacity) {
  if (capacity <= capacity_) return;
  if (capacity > kMaxLength) throwError("Array is too long");
  // Uses the allocator of Object, which is fast for small blocks: most arrays are small and short-lived.
  void* items = Object::operator new(sizeof(Value) * capacity);
  if (items_) {
    std::memcpy(items, static_cast<void*>(items_), sizeof(Value) * count_);
    // The old items get no destructor call, because their bytes now live in the new block.
    // capacity_ must still have its old value here, as it gives the size of the old block.
    Object::operator delete(items_, sizeof(Value) * capacity_);
  }
  items_ = static_cast<Value*>(items);
  capacity_ = capacity;
}

int ArrayObject::push(const Value& value) {
  Value kept = value;  // copied, because "value" may refer to an item of this array, and reserve() moves the items
  // Capacities go 4, 8, 16 and so on. At kMaxLength the inner max yields kMaxLength + 1, so that
  // reserve() throws instead of returning without making room.
  if (count_ == capacity_) reserve(capacity_ ? std::min(capacity_ * 2, std::max(kMaxLength, count_ + 1)) : 4);
  new (&items_[count_]) Value(std::move(kept));
  return ++count_;
}

Value ArrayObject::pop() {
  if (!count_) return {};
  Value last = std::move(items_[count_ - 1]);
  // The count drops before the destructor runs, so code that the destructor triggers never sees
  // the dying item.
  items_[--count_].~Value();
  return last;
}

void ArrayObject::removeAt(int index) {
  if (index < 0 || index >= count_) return;
  // The move leaves nothing to release in the slot, so memmove may overwrite it. The item itself
  // is released when "gone" goes out of scope, after the array is consistent again.
  Value gone = std::move(items_[index]);
  std::memmove(static_cast<void*>(items_ + index), items_ + index + 1, sizeof(Value) * (count_ - index - 1));
  --count_;
}

// On an empty array, at(0) gives null and removeAt(0) does nothing. Otherwise all remaining items
// move, so the cost grows with the length.
Value ArrayObject::shift() {
  Value first = at(0);
  removeAt(0);
  return first;
}

void ArrayObject::unshift(const Value& value) { insert(0, value); }

void ArrayObject::insert(int position, const Value& value) {
  if (position < 0) position = std::max(0, count_ + position);
  position = std::min(position, count_);
  Value kept = value;
  // Makes room and raises count_, hence the "count_ - 1" below. The null needs no destructor when
  // it is overwritten. With 3 items and position -1, the new item goes to index 2 and the last one
  // moves to 3.
  push(nullptr);
  std::memmove(static_cast<void*>(items_ + position + 1), items_ + position, sizeof(Value) * (count_ - 1 - position));
  new (&items_[position]) Value(std::move(kept));
}

bool ArrayObject::remove(const Value& value) {
  int at = indexOf(value);
  // If nothing was found, the index is -1, which removeAt() ignores.
  removeAt(at);
  return at >= 0;
}

int ArrayObject::indexOf(const Value& value, int from) const {
  if (from < 0) from = std::max(0, count_ + from);
  for (int i = from; i < count_; ++i)
    if (items_[i] == value) return i;
  return -1;
}

int ArrayObject::lastIndexOf(const Value& value, Null<int> from) const {
  int start = from.value_or(count_ - 1);
  // With 3 items, -1 starts at index 2. With -5, start remains negative, the loop doesn't run and
  // the result is -1.
  if (start < 0) start += count_;
  for (int i = std::min(start, count_ - 1); i >= 0; --i)
    if (items_[i] == value) return i;
  return -1;
}

Ref<ArrayObject> ArrayObject::concat(const Ref<ArrayObject>& other) const {
  Ref<ArrayObject> result = copy();
  result->reserve(count_ + other->count_);
  for (int i = 0; i < other->count_; ++i) result->push(other->items_[i]);
  return result;
}

String ArrayObject::join(const String& separator) const {
  // An array can contain itself, directly or through other objects; the inner occurrence becomes
  // "..." instead of recursing without end.
  RecursionGuard guard(this);
  if (guard.isRecursive()) return "..."_s;
  std::string text;
  for (int i = 0; i < count_; ++i) {
    if (i) text += separator.view();
    text += Value(items_[i]).toString().view();
  }
  return String(std::string_view(text));
}

String ArrayObject::toString() { return "["_s + join(","_s) + "]"_s; }

Ref<ArrayObject> ArrayObject::copy() const { return slice(0); }

// With 5 items, slice(-2) copies indexes 3 and 4, and slice(1, -1) copies 1 to 3. If the end isn't
// after the position, the result is empty.
Ref<ArrayObject> ArrayObject::slice(int position, Null<int> end) const {
  int to = end.value_or(count_);
  if (position < 0) position = std::max(0, count_ + position);
  if (to < 0) to += count_;
  to = std::min(to, count_);
  auto part = ::make<ArrayObject>();
  if (to > position) part->reserve(to - position);
  for (int i = position; i < to; ++i) part->push(items_[i]);
  return part;
}

Ref<ArrayObject> ArrayObject::splice(int position, int length) {
  if (position < 0) position = std::max(0, count_ + position);
  position = std::min(position, count_);
  // With 5 items, splice(-2, 10) gives position 3 and length 2. A negative length removes nothing.
  length = std::clamp(length, 0, count_ - position);
  Ref<ArrayObject> gone = ::make<ArrayObject>();
  if (!length) return gone;
  gone->reserve(length);
  // Hands the items over as bytes: "gone" owns them from here on, so this array closes the gap
  // without destroying them. Memory is reserved first, so a failure there leaves this array
  // unchanged.
  std::memcpy(static_cast<void*>(gone->items_), items_ + position, sizeof(Value) * length);
  gone->count_ = length;
  std::memmove(static_cast<void*>(items_ + position), items_ + position + length,
               sizeof(Value) * (count_ - position - length));
  count_ -= length;
  return gone;
}

void ArrayObject::sort(const Function& compare) {
  const Ref<ArrayObject> held(this);  // keeps this array alive if compare drops all other references to it
  // Sorts a copy, because compare may be a script that changes the array. This is a merge sort of our own: the standard
  // library's sort functions have undefined behaviour if compare is inconsistent.
  std::vector<Value> items(items_, items_ + count_);
  std::vector<Value> other(items.size());
  size_t n = items.size();
  // Merges neighbouring sorted runs of "width" items, so 5 items take passes with widths 1, 2 and
  // 4. Taking the left item when compare gives 0 keeps the sort stable. A run without a partner
  // has middle == end and is moved over as it is.
  for (size_t width = 1; width < n; width *= 2) {
    for (size_t from = 0; from < n; from += 2 * width) {
      size_t a = from, middle = std::min(from + width, n), b = middle, end = std::min(from + 2 * width, n);
      for (size_t k = from; k < end; ++k)
        other[k] = a < middle && (b >= end || compare(items[a], items[b]).toFloat() <= 0) ? std::move(items[a++])
                                                                                          : std::move(items[b++]);
    }
    items.swap(other);
  }
  // compare may have changed the length. Items beyond a reduced length are dropped, and items
  // added meanwhile stay behind the sorted ones. If compare throws, this line isn't reached and
  // the array keeps its order.
  for (size_t i = 0; i < n && i < static_cast<size_t>(count_); ++i) items_[i] = std::move(items[i]);
}

void ArrayObject::reverse() { std::reverse(items_, items_ + count_); }

Ref<ArrayObject> ArrayObject::map(const Function& function) const {
  auto result = ::make<ArrayObject>();
  for (int i = 0; i < count_; ++i) result->push(function(items_[i]));
  return result;
}

Ref<ArrayObject> ArrayObject::filter(const Function& function) const {
  auto result = ::make<ArrayObject>();
  for (int i = 0; i < count_; ++i) {
    // The copy keeps the item valid for push(), even if the function changes this array.
    Value item = items_[i];
    if (function(item).toBool()) result->push(item);
  }
  return result;
}

void ArrayObject::resize(int length) {
  if (length < 0) length = 0;
  // Does nothing when shrinking, so the block keeps its capacity and can be refilled without a new
  // allocation.
  reserve(length);
  while (count_ < length) new (&items_[count_++]) Value();
  while (count_ > length) items_[--count_].~Value();
}

void ArrayObject::setOutside(int index, const Value& value) {
  if (index < 0) return;
  if (index >= kMaxLength) throwError("Array is too long");
  Value kept = value;
  // Doubles at least, so that filling an array index by index doesn't reallocate at each step:
  // with capacity 4, index 4 gives 8, while index 100 gives 101.
  if (index >= capacity_) reserve(std::min(kMaxLength, std::max(index + 1, capacity_ * 2)));
  resize(index + 1);
  items_[index] = std::move(kept);
}

Ref<Iterator> ArrayObject::iterator() { return ::make<ArrayWalk>(Ref(this), false); }
Ref<Iterator> ArrayObject::keyValueIterator() { return ::make<ArrayWalk>(Ref(this), true); }

void ArrayObject::trace(Tracer& tracer) {
  for (int i = 0; i < count_; ++i) tracer(items_[i]);
}

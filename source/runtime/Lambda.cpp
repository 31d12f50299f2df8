/*
 * Implements the functions for iterable values on top of walk(), which accepts arrays, iterators
 * and objects with an iterator() method. Each function passes a visitor that updates local
 * variables and whose result decides whether the walk goes on, so searches stop at the first
 * match. The results are new arrays or single values. A walk over an iterator uses up the items
 * that it visits.
 */
#include "runtime/Lambda.h"

#include "runtime/Reflect.h"

namespace {

// Calls visit(item) for each item, until it returns false.
template <class Visit>
void walk(const Value& it, Visit visit) {
  if (it.isNull()) throwNullReference();
  if (auto* array = dynamic_cast<ArrayObject*>(it.object())) {
    // Keeps the array alive if a callback drops the last other reference to it. The length is read
    // again for each item, so items that a callback appends are visited too.
    Ref<ArrayObject> held(array);
    for (int i = 0; i < array->length(); ++i)
      if (!visit(Value(array->at(i)))) return;
    return;
  }
  // A value that has hasNext is taken as an iterator and continues where it stands; for others,
  // iterator() is called to get one.
  Value walker = Reflect::getProperty(it, "hasNext"_s) ? it : Reflect::invoke(it, "iterator"_s, nullptr, 0);
  // Iterators of the runtime's own class are called directly; the loop below looks the methods up
  // by name for each item.
  if (auto* known = dynamic_cast<Iterator*>(walker.object())) {
    while (known->hasNext())
      if (!visit(known->next())) return;
    return;
  }
  while (Reflect::invoke(walker, "hasNext"_s, nullptr, 0).toBool())
    if (!visit(Reflect::invoke(walker, "next"_s, nullptr, 0))) return;
}

}  // namespace

Array<Value> Lambda::array(const Value& it) {
  auto items = Array<Value>::make();
  // The result of push() is also the visitor's answer, so it must convert to true for the walk to
  // go on.
  walk(it, [&](const Value& item) { return items.push(item); });
  return items;
}

Array<Value> Lambda::map(const Value& it, const Function& function) {
  auto items = Array<Value>::make();
  walk(it, [&](const Value& item) { return items.push(function(item)); });
  return items;
}

Array<Value> Lambda::mapi(const Value& it, const Function& function) {
  auto items = Array<Value>::make();
  // The length before the push is the index of the current item: 0 for the first, 1 for the
  // second.
  walk(it, [&](const Value& item) { return items.push(function(items.length(), item)); });
  return items;
}

Array<Value> Lambda::flatten(const Value& it) {
  auto items = Array<Value>::make();
  walk(it, [&](const Value& part) {
    // A part that is null throws, like a null collection.
    walk(part, [&](const Value& item) { return items.push(item); });
    return true;
  });
  return items;
}

// The function has run for all items before the first result is flattened, and each result must
// itself be iterable.
Array<Value> Lambda::flatMap(const Value& it, const Function& function) { return flatten(map(it, function)); }

Array<Value> Lambda::filter(const Value& it, const Function& function) {
  auto items = Array<Value>::make();
  walk(it, [&](const Value& item) {
    if (function(item).toBool()) items.push(item);
    return true;
  });
  return items;
}

Array<Value> Lambda::concat(const Value& a, const Value& b) { return flatten(Array<Value>{a, b}); }

bool Lambda::has(const Value& it, const Value& item) { return indexOf(it, item) >= 0; }
bool Lambda::exists(const Value& it, const Function& function) { return findIndex(it, function) >= 0; }

bool Lambda::foreach (const Value& it, const Function& function) {
  bool all = true;
  // The assignment is also the answer: the walk ends at the first false. Without items, the result
  // is true.
  walk(it, [&](const Value& item) { return all = function(item).toBool(); });
  return all;
}

void Lambda::iter(const Value& it, const Function& function) {
  walk(it, [&](const Value& item) {
    function(item);
    return true;
  });
}

Value Lambda::fold(const Value& it, const Function& function, const Value& first) {
  Value result = first;
  walk(it, [&](const Value& item) {
    // The function gets the item first and the result so far second.
    result = function(item, result);
    return true;
  });
  return result;
}

Value Lambda::foldi(const Value& it, const Function& function, const Value& first) {
  Value result = first;
  int index = 0;
  walk(it, [&](const Value& item) {
    result = function(item, result, index++);
    return true;
  });
  return result;
}

int Lambda::count(const Value& it, const Function& function) {
  int number = 0;
  walk(it, [&](const Value& item) {
    // Without a function, each item counts.
    number += !function || function(item).toBool();
    return true;
  });
  return number;
}

bool Lambda::empty(const Value& it) {
  bool none = true;
  // One item is enough to decide, so at most one is taken from an iterator.
  walk(it, [&](const Value&) { return none = false; });
  return none;
}

int Lambda::indexOf(const Value& it, const Value& wanted) {
  int index = 0, found = -1;
  walk(it, [&](const Value& item) {
    // Stores the index before it is incremented: if the third item matches, "found" is 2 and the
    // walk ends.
    if (item == wanted) found = index;
    ++index;
    return found < 0;
  });
  return found;
}

Value Lambda::find(const Value& it, const Function& function) {
  Value found;
  walk(it, [&](const Value& item) {
    bool is = function(item).toBool();
    if (is) found = item;
    // Ends the walk at the first match, so later items can't overwrite it.
    return !is;
  });
  return found;
}

int Lambda::findIndex(const Value& it, const Function& function) {
  int index = 0, found = -1;
  walk(it, [&](const Value& item) {
    if (function(item).toBool()) found = index;
    ++index;
    return found < 0;
  });
  return found;
}

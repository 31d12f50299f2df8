/*
 * Gives compiled scripts their element access, map literals, ranges and "for" loops. A loop calls
 * startWalk() once and then walk() until it returns false. Both share two state values, and the
 * type of the second one tells walk() which kind of collection the first one holds, so the loop
 * must keep the pair together and unchanged.
 */
#include "vscript/Collections.h"

#include "runtime/Advice.h"
#include "runtime/MapWalk.h"
#include "runtime/Reflect.h"
#include "vscript/Interp.h"
#include "vscript/Operators.h"

namespace vscript {

static void missElement(const Value& container) {
  if (container.isNull()) throwNullReference();
  advise("Only arrays and maps have elements. Fields take Reflect.field and Reflect.setField, texts charAt");
}

Value elementOf(const Value& container, const Value& index) {
  if (auto* array = objectAs<ArrayObject>(container.object())) return array->at(intOf(index));
  if (auto* map = objectAs<MapObject>(container.object())) return map->get(index);
  missElement(container);
  return {};
}

void setElement(const Value& container, const Value& index, const Value& value) {
  if (auto* array = objectAs<ArrayObject>(container.object()))
    array->set(intOf(index), value);
  else if (auto* map = objectAs<MapObject>(container.object()))
    map->set(index, value);
  else
    missElement(container);
}

// The keys' own types matter only without a declared type. If keys fit several kinds, the first
// match in the order Int, String, Enum, Object wins.
Value makeMap(ArrayObject& pairs, MapKeys wanted) {
  bool text = true, whole = true, objects = true, enums = true;
  for (int i = 0; i < pairs.length(); i += 2) {
    const Value& key = pairs.at(i);
    text &= key.isString();
    // A float without a fraction counts as an Int key: 2.0 does, 2.5 doesn't.
    whole &= key.isInt() || (key.isFloat() && key.toFloat() == key.toInt());
    objects &= Reflect::isObject(key);
    enums &= Reflect::isEnumValue(key);
  }
  if (wanted != MapKeys::Found) {
    text = wanted == MapKeys::String;
    whole = wanted == MapKeys::Int;
    // With a declared String or Int the other kinds are out. Otherwise the keys decide between
    // Enum and Object.
    if (text || whole) objects = enums = false;
    if (!text && !whole && !objects && !enums) throwError("Unknown Type Key");
  }
  MapObject::Keys keys = whole     ? MapObject::Keys::Int
                         : text    ? MapObject::Keys::String
                         : enums   ? MapObject::Keys::Enum
                         : objects ? MapObject::Keys::Object
                                   : (throwError("Inconsistent key types"), MapObject::Keys::Int);
  auto map = make<MapObject>(keys);
  for (int i = 0; i < pairs.length(); i += 2) map->set(pairs.at(i), pairs.at(i + 1));
  return map;
}

namespace {

class Range final : public Iterator {
 public:
  void construct(int from, int to) {
    next_ = from;
    end_ = to;
  }
  // The end is exclusive: 0...3 gives 0, 1, 2, and 3...0 gives nothing.
  bool hasNext() override { return next_ < end_; }
  Value next() override { return next_++; }

 private:
  int next_ = 0, end_ = 0;
};

}  // namespace

Value makeRange(int from, int to) { return make<Range>(from, to); }

void startWalk(Interp* interp, Value* state, bool pairs) {
  Object* object = state[0].object();
  if (objectAs<ArrayObject>(object)) {
    state[1] = 0;
  } else if (auto* map = objectAs<MapObject>(object)) {
    state[0] = make<MapWalk>(map, MapWalk::Give::Pairs);
    state[1] = true;
  } else {
    // An object that isn't a native Iterator is replaced by what the interpreter makes of it,
    // which walk() may have to call by method name.
    if (!objectAs<Iterator>(object)) state[0] = interp->makeIterator(state[0], pairs);
    state[1] = nullptr;
  }
}

bool walk(Interp* interp, Value* state, Value* item, bool pairs) {
  Object* object = state[0].rawObject();
  if (state[1].isInt()) {
    auto* array = static_cast<ArrayObject*>(object);
    int at = state[1].rawInt();
    // The length is read again in each round, so items appended during the loop are visited too.
    if (at >= array->length()) return false;
    item[0] = array->at(at);
    if (pairs) item[1] = at;
    state[1] = at + 1;
    return true;
  }
  if (state[1].isBool()) {
    Value key;
    // Without pairs the key goes to a local variable, because item[1] is written only for pairs.
    return static_cast<MapWalk*>(object)->take(pairs ? item[1] : key, item[0]);
  }
  Value next;
  if (auto* iterator = objectAs<Iterator>(object)) {
    if (!iterator->hasNext()) return false;
    next = iterator->next();
  } else {
    if (intOf(interp->fcall(state[0], "hasNext"_s, nullptr)) == 0) return false;
    next = interp->fcall(state[0], "next"_s, nullptr);
  }
  // For pairs, an iterator's item must be an object with the fields "key" and "value".
  if (pairs) {
    item[1] = interp->get(next, "key"_s);
    next = interp->get(next, "value"_s);
  }
  item[0] = std::move(next);
  return true;
}

}  // namespace vscript

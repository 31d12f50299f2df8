/*
 * Turns values into JSON text, restores them and merges three such texts. To write, Plain reduces
 * a value to JSON types, with "$" records for the types that JSON lacks, and Printer lays out the
 * result. To read, the JSON parser builds plain values and Reader replaces the "$" records.
 * Merging stays on the plain level: Merger never restores maps or enum values, and compares by
 * printed text. Plain and Reader must agree on each tag.
 */
#include "runtime/SavedText.h"

#include <algorithm>
#include <cmath>

#include "runtime/Json.h"
#include "runtime/JsonParser.h"

namespace {

// Converts values to the JSON types: null, booleans, numbers, strings, arrays and objects (Record).
class Plain {
 public:
  int lost = 0;

  Value of(const Value& value) {
    if (value.isFloat() && !std::isfinite(value.rawFloat())) return Record{{"$number", value.toString()}};
    if (value.isString() || !value.isObject()) return value;
    Object* object = value.rawObject();
    // Only the containers that are still open count, not all objects seen so far: an object that
    // occurs twice side by side is written twice and isn't lost.
    if (std::find(ancestors_.begin(), ancestors_.end(), object) != ancestors_.end()) {  // the value contains itself
      ++lost;
      return {};
    }
    if (ancestors_.size() == kMaxDepth) throwError("There is too much inside each other");
    ancestors_.push_back(object);
    Value plain = ofObject(object);
    ancestors_.pop_back();
    return plain;
  }

 private:
  static constexpr size_t kMaxDepth = 200;

  Value ofObject(Object* object) {
    if (auto* array = objectAs<ArrayObject>(object))
      return list(array->length(), [&](int i) { return of(Value(array->at(i))); });
    if (auto* record = objectAs<RecordObject>(object)) {
      Record plain = Record::make();
      eachEntry(record->table(), [&](const Value& key, const Value& value) {
        const String name = key.toString();
        // The extra "$" keeps ordinary names apart from tags: a field "$map" is stored as "$$map",
        // and Reader takes one "$" away again.
        plain.set(name.view().starts_with('$') ? "$" + name : name, of(value));
      });
      return plain;
    }
    if (auto* map = objectAs<MapObject>(object)) {
      static const char* const kinds[] = {"String", "Int", "Enum", "Object"};
      // Pairs rather than a JSON object, because keys may be numbers or enum values, which need
      // their own type or tag.
      auto entries = Array<Value>::make();
      eachEntry(map->table(),
                [&](const Value& key, const Value& value) { entries.push(Array<Value>{of(key), of(value)}); });
      return Record{{"$map", kinds[static_cast<int>(map->keyKind())]}, {"entries", entries}};
    }
    if (auto* one = objectAs<EnumValue>(object))
      return Record{{"$enum", one->type()->name()},
                    {"value", one->name()},
                    {"arguments", list(one->count(), [&](int i) { return of((*one)[i]); })}};
    ++lost;
    return {};
  }

  template <class Item>
  static Array<Value> list(int count, Item item) {
    auto items = Array<Value>::make();
    for (int i = 0; i < count; ++i) items.push(item(i));
    return items;
  }

  template <class Visit>
  static void eachEntry(const Table& table, Visit visit) {
    for (int i = table.next(-1); i >= 0; i = table.next(i)) visit(table.entry(i).key, table.entry(i).value);
  }

  std::vector<const Object*> ancestors_;
};

// Whether the record stands for a value of another type, such as a map.
bool isTagged(const Record& record) {
  // Only the first name counts, so the tag has to be the first field of its record. "$enum" is a
  // tag, "$$enum" an escaped ordinary name.
  const Array<String> names = record.fields();
  return !names.isEmpty() && names[0].view().starts_with('$') && !names[0].view().starts_with("$$");
}

// Writes each field of a record and each entry of a map on a line of its own. The items of an array share one line.
class Printer {
 public:
  std::string out;

  void print(const Value& value) {
    if (auto* array = objectAs<ArrayObject>(value.object()))
      list(array, false);
    else if (const Record record = value.to<Record>())
      fields(record);
    else if (value.isFloat())
      number(value);
    else
      out += Json::stringify(value).view();
  }

 private:
  void number(const Value& value) {
    const std::string digits = value.toString().str();
    out += digits;
    if (digits.find_first_of(".eE") == std::string::npos) out += ".0";  // otherwise it would be read back as an Int
  }

  void list(ArrayObject* array, bool below) {
    group('[', ']', array->length(), below, [&](int i) { print(Value(array->at(i))); });
  }

  void fields(const Record& record) {
    const Array<String> names = record.fields();
    const bool tagged = isTagged(record), map = tagged && names[0] == "$map";
    group('{', '}', names.length(), !tagged, [&](int i) {
      out += Json::stringify(names[i]).view();
      out += ": ";
      // In a map, "$map" holds a string, so this gives null and print() takes over; "entries"
      // holds the array that gets a line per entry.
      auto* entries = map ? objectAs<ArrayObject>(record[names[i]].object()) : nullptr;
      entries ? list(entries, true) : print(record[names[i]]);
    });
  }

  template <class Item>
  void group(char open, char close, int count, bool below, Item item) {
    out += open;
    // Adding the bool raises the depth only if the items go below each other. Line breaks come
    // before items, not before the closing bracket, so an empty group is just "{}" or "[]".
    depth_ += below;
    for (int i = 0; i < count; ++i) {
      if (i > 0) out += below ? "," : ", ";
      if (below) out.append("\n").append(depth_ * 2, ' ');
      item(i);
    }
    depth_ -= below;
    out += close;
  }

  size_t depth_ = 0;
};

std::string printed(const Value& plain) {
  Printer printer;
  printer.print(plain);
  return printer.out;
}

class Reader {
 public:
  Value restored(const Value& value) {
    if (auto* array = objectAs<ArrayObject>(value.object())) {
      for (int i = 0; i < array->length(); ++i) array->set(i, restored(Value(array->at(i))));
      return value;
    }
    const Record record = value.to<Record>();
    if (!record) return value;
    if (record.has("$map")) return map(record);
    if (record.has("$enum")) return enumValue(record);
    if (record.has("$number")) {
      const String number = record.get<String>("$number");
      return number == "NaN" ? std::nan("") : number == "Infinity" ? HUGE_VAL : -HUGE_VAL;
    }
    Record plain = Record::make();
    for (const String& name : record.fields())
      plain.set(name.view().starts_with('$') ? name.substr(1) : name, restored(record[name]));
    return plain;
  }

 private:
  Value map(const Record& written) {
    const String kind = written.get<String>("$map");
    using Keys = MapObject::Keys;
    auto map = make<MapObject>(kind == "Int"      ? Keys::Int
                               : kind == "Enum"   ? Keys::Enum
                               : kind == "Object" ? Keys::Object
                                                  : Keys::String);
    for (const Array<Value>& entry : written.get<Array<Array<Value>>>("entries")) {
      // If restoring the key raises the counter, the entry is left out. An unknown value only
      // becomes null and keeps its entry. The count is taken anew for each entry, so that one
      // unknown value doesn't drop the entries after it.
      const int before = unknown_;
      const Value key = restored(entry[0]);
      if (unknown_ == before) map->set(key, restored(entry[1]));
    }
    return Value(map);
  }

  // Restores an enum value. If this version of the game doesn't know the value or one of its arguments, returns null
  // and increases unknown_: with null in place of the argument, the result would be a different value.
  Value enumValue(const Record& written) {
    const int before = unknown_;
    std::vector<Value> arguments;
    for (const Value& argument : written.get<Array<Value>>("arguments")) arguments.push_back(restored(argument));
    Enum* type = Enum::byName(written.get<String>("$enum"));
    const int index = type ? type->indexOf(written.get<String>("value")) : -1;
    const int count = static_cast<int>(arguments.size());
    // The number of arguments must fit as well: a value saved with two arguments is unknown to a
    // game whose constructor takes three.
    if (unknown_ == before && index >= 0 && type->arity(index) == count)
      return type->create(index, arguments.data(), count);
    ++unknown_;
    return {};
  }

  // Only grows. Comparing it before and after a step also reveals an unknown value deep inside an
  // array or record.
  int unknown_ = 0;
};

bool same(const Value& a, const Value& b) { return printed(a) == printed(b); }

class Merger {
 public:
  explicit Merger(SavedText::Stays stays) : stays_(stays) {}

  // Starts from "theirs", so fields that only "theirs" has added or changed survive. Example:
  // before {a: 1, b: 2}, mine {a: 5} and theirs {a: 1, b: 3, c: 4} give {a: 5, c: 4}. The field b
  // goes although "theirs" has changed it, because "mine" wins.
  Record fields(const Record& before, const Record& mine, const Record& theirs) {
    Record merged = theirs.copy();
    for (const String& name : before.fields())
      if (!mine.has(name)) merged.remove(name);
    // Reading a missing field gives null, so without has(), a new field whose value is null would
    // look unchanged and get lost.
    for (const String& name : mine.fields())
      if (!before.has(name) || !same(before[name], mine[name]))
        merged.set(name, value(before[name], mine[name], theirs[name]));
    return merged;
  }

 private:
  Value value(const Value& before, const Value& mine, const Value& theirs) {
    if (same(before, theirs)) return mine;
    const Record my = mine.to<Record>(), their = theirs.to<Record>();
    if (!my) return mine;
    if (const String kind = my.get<String>("$map")) {
      // Merges maps key by key. Otherwise an entry that "theirs" has removed would come back if "mine" has changed
      // another entry.
      const Record merged = fields(entries(before, kind), entries(mine, kind), entries(theirs, kind));
      auto pairs = Array<Value>::make();
      // The field names are printed keys, so parsing them gives the keys back with their types:
      // the text 1 becomes the Int 1, and "a" in quotes a string.
      for (const String& key : merged.fields()) pairs.push(Array<Value>{JsonParser::parse(key), merged[key]});
      return Record{{"$map", kind}, {"entries", pairs}};
    }
    // Merging an enum value field by field could join the constructor of one version with the
    // arguments of the other, so tagged records are taken as a whole.
    if (!their || isTagged(my) || isTagged(their)) return mine;
    // Maps have been handled above, so they are merged even with "stays", which then decides about
    // the records within them.
    if (stays_) return stays_(their, my) ? theirs : mine;
    // If both sides have added the record, the base is empty: mine {x: 1} and theirs {x: 2, y: 3}
    // give {x: 1, y: 3}.
    const Record old = before.to<Record>();
    return fields(old ? old : Record::make(), my, their);
  }

  // Returns the entries of a saved map as a record, whose field names are the keys as text. Empty if the value isn't a
  // map whose keys are of that kind.
  static Record entries(const Value& map, const String& kind) {
    Record found = Record::make();
    if (const Record written = map.to<Record>(); written && written.get<String>("$map") == kind)
      for (const Array<Value>& entry : written.get<Array<Array<Value>>>("entries"))
        found.set(printed(entry[0]), entry[1]);
    return found;
  }

  SavedText::Stays stays_;
};

}  // namespace

std::string SavedText::write(const Value& value, int& lost) {
  Plain plain;
  const std::string text = printed(plain.of(value)) + "\n";
  lost = plain.lost;
  return text;
}

Value SavedText::read(const String& text) { return Reader().restored(JsonParser::parse(text)); }

std::string SavedText::merge(const std::string& before, const std::string& mine, const std::string& theirs,
                             Stays stays) {
  const auto record = [](const std::string& text) {
    const Record read = JsonParser::parse(String(text)).to<Record>();
    if (!read) throwError("it holds no record");
    return read;
  };
  // Parsed before the comparison, so that a damaged "theirs" throws even if "mine" has no changes.
  const Record there = record(theirs);
  return mine == before ? theirs : printed(Merger(stays).fields(record(before), record(mine), there)) + "\n";
}

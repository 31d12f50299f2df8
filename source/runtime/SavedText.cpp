#include "runtime/SavedText.h"

#include <algorithm>
#include <cmath>

#include "runtime/Json.h"
#include "runtime/JsonParser.h"

namespace {

class Writer {
 public:
  std::string out;
  int lost = 0;

  void write(const Value& value) {
    if (value.isFloat() && !std::isfinite(value.rawFloat()))
      out += "{\"$number\": \"" + value.toString().str() + "\"}";
    else if (value.isFloat())
      number(value);
    else if (value.isString())
      text(value.toString());
    else if (value.isObject())
      object(value);
    else
      out += value.toString().view();
  }

 private:
  static constexpr size_t kMaxDepth = 200;

  void text(const String& value) { out += Json::stringify(value).view(); }

  void number(const Value& value) {
    std::string digits = value.toString().str();
    out += digits;
    if (digits.find_first_of(".eE") == std::string::npos) out += ".0";  // or it would come back as an Int
  }

  void object(const Value& value) {
    Object* object = value.rawObject();
    if (std::find(above_.begin(), above_.end(), object) != above_.end()) {  // it holds itself
      out += "null";
      ++lost;
      return;
    }
    if (above_.size() == kMaxDepth) throwError("There is too much inside each other");
    above_.push_back(object);
    if (auto* array = objectAs<ArrayObject>(object)) {
      list('[', ']', array->length(), [&](int i) { write(Value(array->at(i))); });
    } else if (auto* record = objectAs<RecordObject>(object)) {
      entries('{', '}', record->table(), [&](const Value& key, const Value& item) {
        String name = key.toString();
        text(name.view().starts_with('$') ? "$" + name : name);
        out += ": ";
        write(item);
      });
    } else if (auto* map = objectAs<MapObject>(object)) {
      static const char* const kinds[] = {"String", "Int", "Enum", "Object"};
      out += "{\"$map\": \"" + std::string(kinds[static_cast<int>(map->keyKind())]) + "\", \"entries\": ";
      entries('[', ']', map->table(), [&](const Value& key, const Value& item) {
        out += '[';
        write(key);
        out += ", ";
        write(item);
        out += ']';
      });
      out += '}';
    } else if (auto* one = objectAs<EnumValue>(object)) {
      out += "{\"$enum\": ";
      text(one->type()->name());
      out += ", \"value\": ";
      text(one->name());
      out += ", \"arguments\": ";
      list('[', ']', one->count(), [&](int i) { write((*one)[i]); });
      out += '}';
    } else {
      out += "null";
      ++lost;
    }
    above_.pop_back();
  }

  template <class Item>
  void list(char open, char close, int count, Item item) {
    out += open;
    for (int i = 0; i < count; ++i) {
      if (i > 0) out += ", ";
      item(i);
    }
    out += close;
  }

  template <class Entry>
  void entries(char open, char close, const Table& table, Entry entry) {
    out += open;
    const char* separator = "\n";
    for (int i = table.next(-1); i >= 0; i = table.next(i)) {
      out += separator;
      out.append(above_.size() * 2, ' ');
      separator = ",\n";
      Table::Entry item = table.entry(i);
      entry(item.key, item.value);
    }
    out += close;
  }

  std::vector<const Object*> above_;
};

Value restored(const Value& value);

Value restoredMap(const Record& written) {
  String kind = written.get<String>("$map");
  using Keys = MapObject::Keys;
  auto map = make<MapObject>(kind == "Int"      ? Keys::Int
                             : kind == "Enum"   ? Keys::Enum
                             : kind == "Object" ? Keys::Object
                                                : Keys::String);
  for (const Array<Value>& entry : written.get<Array<Array<Value>>>("entries"))
    map->set(restored(entry[0]), restored(entry[1]));
  return Value(map);
}

Value restoredEnum(const Record& written) {
  // The game may have lost this kind of value since.
  Enum* type = Enum::byName(written.get<String>("$enum"));
  if (!type || type->indexOf(written.get<String>("value")) < 0) return {};
  std::vector<Value> arguments;
  for (const Value& argument : written.get<Array<Value>>("arguments")) arguments.push_back(restored(argument));
  return type->create(written.get<String>("value"), arguments.data(), static_cast<int>(arguments.size()));
}

Value restored(const Value& value) {
  if (auto* array = objectAs<ArrayObject>(value.object())) {
    for (int i = 0; i < array->length(); ++i) array->set(i, restored(Value(array->at(i))));
    return value;
  }
  Record record = value.to<Record>();
  if (!record) return value;
  if (record.has("$map")) return restoredMap(record);
  if (record.has("$enum")) return restoredEnum(record);
  if (record.has("$number")) {
    String number = record.get<String>("$number");
    return number == "NaN" ? std::nan("") : number == "Infinity" ? HUGE_VAL : -HUGE_VAL;
  }
  Record plain = Record::make();
  for (const String& name : record.fields())
    plain.set(name.view().starts_with('$') ? name.substr(1) : name, restored(record[name]));
  return plain;
}

}  // namespace

std::string SavedText::write(const Value& value, int& lost) {
  Writer writer;
  writer.write(value);
  lost = writer.lost;
  return writer.out + "\n";
}

Value SavedText::read(const String& text) { return restored(JsonParser::parse(text)); }

/*
 * Turns a value into JSON text by walking it recursively and appending to one string. write()
 * passes each value through the replacer and picks the form by its tag; containers come back to
 * write() for their items. open(), item() and close() share the depth and the first-item flag,
 * which place commas and line breaks, so each open() needs its close() and each item() must come
 * before its value.
 */
#include "runtime/Json.h"

#include <cmath>

#include "runtime/JsonParser.h"
#include "runtime/Reflect.h"

namespace {

class Writer {
 public:
  Writer(const Function& replacer, const String& space)
      : replacer_(replacer), space_(space.view()), pretty_(!space.isNull()) {}

  std::string out;

  void write(const Value& key, const Value& given) {
    // The replacer runs before the type is looked at, so the items inside a container that it
    // returns are written, and replaced, in turn.
    Value value = replacer_ ? replacer_(key, given) : given;
    switch (value.tag()) {
      case Tag::String: string(value.toString().view()); break;
      case Tag::Object: object(value); break;
      case Tag::Float:
        // JSON has no notation for NaN and the infinities.
        if (!std::isfinite(value.rawFloat())) {
          out += "null";
          break;
        }
        [[fallthrough]];
      default: out += value.toString().view();
    }
  }

 private:
  static constexpr int kMaxDepth = 1000;  // deeper nesting means that a value contains itself

  void object(const Value& value) {
    Object* object = value.rawObject();
    if (auto* array = dynamic_cast<ArrayObject*>(object)) {
      open('[');
      for (int i = 0; i < array->length(); ++i) {
        item();
        write(i, Value(array->at(i)));
      }
      close(']');
    } else if (auto* record = dynamic_cast<RecordObject*>(object)) {
      table(record->table());
    } else if (auto* map = dynamic_cast<MapObject*>(object)) {
      table(map->table());
    } else if (auto* one = dynamic_cast<EnumValue*>(object)) {
      // An enum value is written as its index alone; its arguments are left out.
      out += Value(one->index()).toString().view();
    } else if (Reflect::isFunction(value)) {
      // Reached for functions in arrays, at the top level or from the replacer. Functions in
      // fields are dropped by field().
      string("<fun>");
    } else {
      open('{');
      for (const String& name : Reflect::fields(value))
        if (Reflect::member(value, name)->row) field(name, Reflect::field(value, name));  // skips computed properties
      close('}');
    }
  }

  void table(const Table& table) {
    open('{');
    for (int i = table.next(-1); i >= 0; i = table.next(i)) {
      Table::Entry entry = table.entry(i);
      field(entry.key.toString(), entry.value);
    }
    close('}');
  }

  void field(const String& name, const Value& value) {
    // Must come before item(), or a skipped function would leave a comma behind. The replacer
    // doesn't see such fields.
    if (Reflect::isFunction(value)) return;
    item();
    string(name.view());
    out += pretty_ ? ": " : ":";
    write(name, value);
  }

  void open(char bracket) {
    if (++depth_ > kMaxDepth) throwError("Too deeply nested for JSON");
    out += bracket;
    first_ = true;
  }

  void item() {
    if (!first_) out += ',';
    first_ = false;
    line();
  }

  void close(char bracket) {
    --depth_;
    // An empty container stays on one line, as [] or {}.
    if (!first_) line();
    // The closed container was itself an item of the outer one, so the next item there needs a
    // comma. In [[],1], the inner open() had set the flag to true.
    first_ = false;
    out += bracket;
  }

  void line() {
    if (!pretty_) return;
    out += '\n';
    for (int i = 0; i < depth_; ++i) out += space_;
  }

  void string(std::string_view text) {
    static constexpr char kDigits[] = "0123456789abcdef";
    static constexpr std::string_view kNamed = "\"\\\b\f\n\r\t", kNames = "\"\\bfnrt";
    out += '"';
    size_t plain = 0;
    for (size_t i = 0; i < text.size(); ++i) {
      auto c = static_cast<unsigned char>(text[i]);
      // An unpaired surrogate isn't valid UTF-8, so it is written as \u with its code.
      bool half = c == 0xED && static_cast<unsigned char>(text[i + 1]) >= 0xA0;
      if (c >= ' ' && c != '"' && c != '\\' && !half) continue;
      // Plain characters are copied in runs: "plain" is the start of the run that isn't written
      // yet.
      out.append(text, plain, i - plain);
      size_t name = kNamed.find(text[i]);
      if (name != std::string_view::npos) {
        (out += '\\') += kNames[name];
      } else {
        // Puts the code together from the three UTF-8 bytes: ED B8 80 gives 0xD000 | 0xE00 | 0 =
        // 0xDE00.
        int unit = half ? 0xD000 | (text[i + 1] & 63) << 6 | (text[i + 2] & 63) : c;
        out += "\\u";
        for (int shift = 12; shift >= 0; shift -= 4) out += kDigits[unit >> shift & 15];
        // Skips the other two bytes of the surrogate, which are already part of the code.
        if (half) i += 2;
      }
      plain = i + 1;
    }
    out.append(text, plain);
    out += '"';
  }

  // The replacer is held by reference and the indentation as a view, so the caller's arguments
  // must outlive the writer.
  const Function& replacer_;
  std::string_view space_;
  bool pretty_;
  bool first_ = true;
  int depth_ = 0;
};

}  // namespace

Value Json::parse(const String& text) { return JsonParser::parse(text); }

String Json::stringify(const Value& value, const Function& replacer, const String& space) {
  Writer writer(replacer, space);
  writer.write(""_s, value);
  return String(writer.out);
}

/*
 * Holds the parts of Value that are too long to inline: freeing, conversion and comparison. Each
 * works from the tag, which tells how the union is to be read. The header's release() calls free()
 * once the reference count has dropped to zero.
 */
#include "runtime/Value.h"

#include <charconv>
#include <cmath>
#include <iterator>

#include "runtime/Enum.h"
#include "runtime/Function.h"
#include "runtime/Object.h"
#include "runtime/Stack.h"

void Value::free() noexcept {
  if (tag_ == Tag::String) {
    // The count is 0 here. It goes to 1, then to 2 with "last", and back to 1, so that the
    // destructor of "last" finds exactly one reference.
    ++refs();
    String last(rawString());  // its destructor removes the last reference, which frees the string
    --refs();
  } else {
    // Gives back the reference that was just dropped, so that release() has one to remove.
    ++refs();
    rawObject()->release();
  }
}

int Value::toInt() const noexcept {
  switch (tag_) {
    case Tag::Int:
    case Tag::Bool: return data_.integer;
    case Tag::Float: {
      double number = data_.number;
      // NaN and numbers out of range must be caught before the cast, which is undefined for them.
      if (number != number) return 0;
      if (number >= 2147483647.0) return 2147483647;
      if (number <= -2147483648.0) return -2147483647 - 1;
      return static_cast<int>(number);
    }
    default: return 0;
  }
}

double Value::otherToFloat() const noexcept { return tag_ == Tag::Bool ? data_.integer : 0; }

bool Value::toBool() const noexcept {
  // NaN counts as true, since it differs from 0.
  return tag_ == Tag::Float ? data_.number != 0 : (isBool() || isInt()) && data_.integer != 0;
}

String Value::toString() const {
  switch (tag_) {
    case Tag::Bool: return data_.integer ? "true"_s : "false"_s;
    case Tag::Int: {
      char text[16];
      return std::string_view(text, std::to_chars(text, std::end(text), data_.integer).ptr - text);
    }
    case Tag::Float: {
      if (std::isnan(data_.number)) return "NaN"_s;
      if (std::isinf(data_.number)) return data_.number > 0 ? "Infinity"_s : "-Infinity"_s;
      // Not printf, which follows the user's locale: files would get decimal commas.
      char text[40];
      // 15 significant digits hide rounding errors: 0.1 + 0.2 gives "0.3", not
      // "0.30000000000000004". Large numbers get an exponent, as in "1e+20".
      auto end = std::to_chars(text, std::end(text), data_.number, std::chars_format::general, 15).ptr;
      return std::string_view(text, end - text);
    }
    case Tag::String: return String(rawString());
    case Tag::Object: {
      checkStack();  // toString() may call itself endlessly through other objects
      // Keeps the object alive if its own toString() drops the last other reference.
      Ref<Object> held(rawObject());
      return held->toString();
    }
    default: return "null"_s;
  }
}

bool Value::equal(const Value& a, const Value& b) noexcept {
  // Int 1 equals Float 1.0, but true doesn't equal 1, because a Bool isn't a number here.
  if (a.tag_ != b.tag_) return a.isNumber() && b.isNumber() && a.toFloat() == b.toFloat();
  switch (a.tag_) {
    case Tag::Null: return true;
    case Tag::Bool:
    case Tag::Int: return a.data_.integer == b.data_.integer;
    case Tag::Float: return a.data_.number == b.data_.number;
    case Tag::String: {
      const StringRep *x = a.rawString(), *y = b.rawString();
      // The cheap tests come first, so the bytes are compared only if hash and length agree.
      return x == y || (x->hash == y->hash && x->bytes == y->bytes &&
                        std::string_view(x->data, x->bytes) == std::string_view(y->data, y->bytes));
    }
    case Tag::Object: {
      if (a.data_.heap == b.data_.heap) return true;
      // The static casts below rely on both objects being of the same kind.
      if (a.rawObject()->kind() != b.rawObject()->kind()) return false;
      if (auto* value = objectAs<EnumValue>(a.rawObject()))
        return value->equals(*static_cast<EnumValue*>(b.rawObject()));
      if (auto* function = objectAs<FunctionObject>(a.rawObject()))
        return function->equals(*static_cast<FunctionObject*>(b.rawObject()));
      return false;
    }
    // Removed isn't equal to anything, not even to another Removed.
    default: return false;
  }
}

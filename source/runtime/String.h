// Immutable text, shared by reference. Bytes are UTF-8, but length and indexes count UTF-16 units, as scripts and saved
// files expect; for ASCII both are the same, so nothing has to be converted. An unpaired surrogate, which scripts can
// create with an escape, is stored as three bytes. Appending its other half gives the complete character.
//
// A String may be null, which is different from "". Names that are looked up often are interned: equal interned strings
// share one address, so comparing the pointers is enough.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "runtime/Annotations.h"
#include "runtime/Null.h"

template <class T>
class Array;

struct StringRep {
  uint32_t bytes;
  mutable uint32_t units;  // length in UTF-16 units
  mutable uint32_t refs;   // at the same offset as in Object, so that Value needs no branch
  uint32_t hash;
  mutable uint32_t cursorUnit;  // last requested index, cached so that loops over a string take linear time
  mutable uint32_t cursorByte;  // byte offset of cursorUnit
  bool ascii;
  bool interned;
  char data[2];  // null-terminated
};

class String {
 public:
  constexpr String() noexcept : rep_(nullptr) {}
  constexpr String(std::nullptr_t) noexcept : rep_(nullptr) {}
  String(const char* utf8);  // a null pointer gives a null String
  String(std::string_view utf8);
  String(const std::string& utf8) : String(std::string_view(utf8)) {}
  String(const String& other) noexcept : rep_(other.rep_) {
    if (rep_) ++rep_->refs;
  }
  String(String&& other) noexcept : rep_(other.rep_) { other.rep_ = nullptr; }
  explicit String(StringRep* rep) noexcept : rep_(rep) {
    if (rep_) ++rep_->refs;
  }
  ~String() {
    if (rep_ && --rep_->refs == 0) free(rep_);
  }
  String& operator=(const String& other) noexcept {
    if (other.rep_) ++other.rep_->refs;
    StringRep* old = rep_;
    rep_ = other.rep_;
    if (old && --old->refs == 0) free(old);
    return *this;
  }
  String& operator=(String&& other) noexcept {
    std::swap(rep_, other.rep_);
    return *this;
  }

  // Returns the interned string with this text, which is never freed. Names of members, variables and options are
  // interned.
  static const String& intern(std::string_view utf8);
  static String fromUtf16(const char16_t* units, size_t count);

  HIDDEN bool isNull() const noexcept { return !rep_; }
  explicit operator bool() const noexcept { return rep_ != nullptr; }
  HIDDEN bool isEmpty() const noexcept { return !rep_ || rep_->bytes == 0; }  // null or ""
  HIDDEN std::string_view view() const noexcept {                             // "" if the string is null
    return rep_ ? std::string_view(rep_->data, rep_->bytes) : std::string_view();
  }
  HIDDEN const char* c_str() const noexcept { return rep_ ? rep_->data : ""; }
  HIDDEN std::string str() const { return std::string(view()); }
  HIDDEN std::u16string utf16() const;
  HIDDEN uint32_t hash() const noexcept { return rep_ ? rep_->hash : 0; }
  HIDDEN StringRep* rep() const noexcept { return rep_; }
  HIDDEN String interned() const { return !rep_ || rep_->interned ? *this : intern(view()); }
  HIDDEN int length() const { return get_length(); }
  // Returns the UTF-16 unit at an index; -1 if the index is out of range.
  HIDDEN int unitAt(int index) const;

  friend bool operator==(const String& a, const String& b) noexcept {
    return a.rep_ == b.rep_ || (a.rep_ && b.rep_ && a.rep_->hash == b.rep_->hash && a.view() == b.view());
  }
  friend bool operator==(const String& a, const char* b) noexcept { return b ? a.rep_ && a.view() == b : !a.rep_; }
  friend bool operator==(const String& a, std::nullptr_t) noexcept { return !a.rep_; }
  friend bool operator<(const String& a, const String& b) noexcept { return compare(a, b) < 0; }
  // Compares by UTF-16 units. Null comes before all strings.
  static int compare(const String& a, const String& b) noexcept;
  // Null is appended as "null", as in scripts.
  friend String operator+(const String& a, const String& b);
  String& operator+=(const String& other) { return *this = *this + other; }

  // Methods for scripts.
  int get_length() const;
  String charAt(int index) const;         // "" if the index is out of range
  Null<int> charCodeAt(int index) const;  // null if the index is out of range
  int indexOf(const String& text, int from = 0) const;
  int lastIndexOf(const String& text, Null<int> from = {}) const;
  Array<String> split(const String& delimiter) const;
  String substr(int position, Null<int> length = {}) const;  // a negative position counts from the end
  String substring(int start, Null<int> end = {}) const;     // swaps start and end if they are out of order
  String toLowerCase() const;
  String toUpperCase() const;
  String toString() const { return *this; }
  static String fromCharCode(int code);

 private:
  static void free(StringRep* rep) noexcept;
  StringRep* rep_;
};

// String literal for names that are needed in every frame: "name"_s is interned on first use, and then costs only one
// memory read.
template <size_t N>
struct StringLiteral {
  char text[N];
  constexpr StringLiteral(const char (&source)[N]) {
    for (size_t i = 0; i < N; ++i) text[i] = source[i];
  }
};
template <StringLiteral Text>
const String& operator""_s() {
  static const String* string = nullptr;  // a pointer: thousands of static Strings would need guards and destructors
  if (!string) [[unlikely]]
    string = &String::intern(std::string_view(Text.text, sizeof(Text.text) - 1));
  return *string;
}

template <>
struct std::hash<String> {
  size_t operator()(const String& s) const noexcept { return s.hash(); }
};

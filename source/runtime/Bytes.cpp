/*
 * Keeps bytes in a vector and gives scripts access to single bytes, numbers, ranges and text.
 * Reads and writes at a position go through at(), which checks the whole range before memory is
 * touched. The heap is told about the vector's size, since that memory lies outside the object:
 * of() and resize() report it, and the destructor takes it back. Code that changes the size of
 * data_ must therefore report the difference, or the heap's total drifts.
 */
#include "runtime/Bytes.h"

#include <algorithm>
#include <charconv>
#include <cstring>

#include "runtime/Error.h"
#include "runtime/Heap.h"

namespace {
template <class T>
T load(const uint8_t* from) {
  T value;
  // Copies instead of casting the pointer, because a position needn't be aligned for T. The bytes
  // are read in the processor's own order.
  std::memcpy(&value, from, sizeof value);
  return value;
}
}  // namespace

void Bytes::construct(int length) { resize(length); }

Ref<Bytes> Bytes::alloc(int length) { return make<Bytes>(length); }

Ref<Bytes> Bytes::ofString(const String& text) {
  std::string_view view = text.view();
  return of(std::vector<uint8_t>(view.begin(), view.end()));
}

Ref<Bytes> Bytes::ofHex(const String& text) {
  std::string_view view = text.view();
  if (view.size() % 2) throwError("Not a hex string (odd number of digits)");
  std::vector<uint8_t> data(view.size() / 2);
  for (size_t i = 0; i < data.size(); ++i) {
    const char* digits = view.data() + 2 * i;
    // Parsing must consume both digits: "1g" stops after the "1" and throws. An empty text gives
    // an empty buffer.
    if (std::from_chars(digits, digits + 2, data[i], 16).ptr != digits + 2) throwError("Not a hex string");
  }
  return of(std::move(data));
}

Ref<Bytes> Bytes::of(std::vector<uint8_t> data) {
  if (data.size() > kMaxLength) throwError("Too many bytes");
  Heap::checkRoom(data.size());
  Ref<Bytes> bytes = make<Bytes>();
  // Needed because the next line replaces the vector without resize(), which would have reported
  // the size.
  Heap::account(static_cast<ptrdiff_t>(data.size()));
  bytes->data_ = std::move(data);
  return bytes;
}

Bytes::~Bytes() { Heap::account(-static_cast<ptrdiff_t>(data_.size())); }

void Bytes::resize(int length) {
  if (length < 0 || length > kMaxLength) throwError("Outside bounds");
  ptrdiff_t before = static_cast<ptrdiff_t>(data_.size());
  if (length > before) Heap::checkRoom(static_cast<size_t>(length - before));
  data_.resize(static_cast<size_t>(length));
  // Negative when shrinking. It comes after the vector's resize, so nothing is reported if that
  // throws.
  Heap::account(length - before);
}

const uint8_t* Bytes::at(int position, int length) const {
  // Adds as size_t, because position 2147483647 plus length 1 would overflow an int. Length 0 is
  // valid even at the very end.
  if (position < 0 || length < 0 || static_cast<size_t>(position) + static_cast<size_t>(length) > data_.size())
    throwError("Outside bounds");
  return data_.data() + position;
}

int Bytes::get(int position) const { return *at(position, 1); }
// Keeps the low 8 bits: 257 is stored as 1, and -1 as 255.
void Bytes::set(int position, int value) { *at(position, 1) = static_cast<uint8_t>(value); }
int Bytes::getUInt16(int position) const { return load<uint16_t>(at(position, 2)); }
void Bytes::setUInt16(int position, int value) {
  auto half = static_cast<uint16_t>(value);
  std::memcpy(at(position, 2), &half, 2);
}
int Bytes::getInt32(int position) const { return load<int32_t>(at(position, 4)); }
void Bytes::setInt32(int position, int value) { std::memcpy(at(position, 4), &value, 4); }
double Bytes::getFloat(int position) const { return load<float>(at(position, 4)); }
// Rounds to single precision, so 0.1 reads back as about 0.100000001.
void Bytes::setFloat(int position, double value) {
  auto single = static_cast<float>(value);
  std::memcpy(at(position, 4), &single, 4);
}
double Bytes::getDouble(int position) const { return load<double>(at(position, 8)); }
void Bytes::setDouble(int position, double value) { std::memcpy(at(position, 8), &value, 8); }

// Checks both ranges before writing, so a failed call changes nothing. The source may be this same
// buffer with an overlapping range, which memmove allows.
void Bytes::blit(int position, const Ref<Bytes>& source, int sourcePosition, int length) {
  const uint8_t* from = std::as_const(*source).at(sourcePosition, length);
  uint8_t* to = at(position, length);
  if (length) std::memmove(to, from, static_cast<size_t>(length));
}

void Bytes::fill(int position, int length, int value) {
  std::fill_n(at(position, length), length, static_cast<uint8_t>(value));
}

Ref<Bytes> Bytes::sub(int position, int length) const {
  const uint8_t* from = at(position, length);
  return of(std::vector<uint8_t>(from, from + length));
}

// Compares bytes as unsigned values; if one buffer is the beginning of the other, the shorter one
// comes first. Only the sign of the result has a meaning.
int Bytes::compare(const Ref<Bytes>& other) const { return view().compare(other->view()); }

String Bytes::getString(int position, int length) const {
  return std::string_view(reinterpret_cast<const char*>(at(position, length)), static_cast<size_t>(length));
}

String Bytes::toString() { return view(); }

String Bytes::toHex() const {
  static const char digits[] = "0123456789abcdef";
  std::string text;
  text.reserve(data_.size() * 2);
  for (uint8_t byte : data_) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

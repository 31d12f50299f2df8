// Byte buffer, shared by reference: the content of files, images, sounds and network messages.
#pragma once

#include <string_view>
#include <vector>

#include "runtime/Object.h"
#include "runtime/Property.h"

class Bytes : public Object {
 public:
  using Self = Bytes;
  static constexpr int kMaxLength = 1 << 30;  // 1 GiB: a larger length can only come from a damaged file

  void construct(int length = 0);  // filled with zeros
  static Ref<Bytes> alloc(int length);
  static Ref<Bytes> ofString(const String& text);
  static Ref<Bytes> ofHex(const String& text);
  // Takes ownership of the data instead of copying it.
  HIDDEN static Ref<Bytes> of(std::vector<uint8_t> data);

  PROPERTY_READER(int, length);
  int get_length() const { return static_cast<int>(data_.size()); }

  // Numbers are little endian. Positions out of range throw "Outside bounds".
  int get(int position) const;
  void set(int position, int value);
  int getUInt16(int position) const;
  void setUInt16(int position, int value);
  int getInt32(int position) const;
  void setInt32(int position, int value);
  double getFloat(int position) const;
  void setFloat(int position, double value);
  double getDouble(int position) const;
  void setDouble(int position, double value);
  void blit(int position, const Ref<Bytes>& source, int sourcePosition, int length);
  void fill(int position, int length, int value);
  Ref<Bytes> sub(int position, int length) const;
  int compare(const Ref<Bytes>& other) const;
  String getString(int position, int length) const;
  String toString() override;
  String toHex() const;

  HIDDEN uint8_t* data() noexcept { return data_.data(); }
  HIDDEN std::string_view view() const noexcept { return {reinterpret_cast<const char*>(data_.data()), data_.size()}; }
  HIDDEN void resize(int length);

 protected:
  ~Bytes() override;

 private:
  const uint8_t* at(int position, int length) const;  // throws if out of bounds
  uint8_t* at(int position, int length) { return const_cast<uint8_t*>(std::as_const(*this).at(position, length)); }
  std::vector<uint8_t> data_;
};

// Bounds-checked reader for binary data: throws at the end of the data, because sizes in files can't be trusted.
#pragma once

#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

namespace away3d::loaders::parsers {

class Input {
 public:
  explicit Input(std::string_view rest) : rest_(rest) {}
  bool empty() const { return rest_.empty(); }
  std::string_view take(size_t size) {
    if (size > rest_.size()) throw std::runtime_error("it ends too early");
    const std::string_view part = rest_.substr(0, size);
    rest_.remove_prefix(size);
    return part;
  }
  template <class T>
  T number() {
    T value;
    std::memcpy(&value, take(sizeof value).data(), sizeof value);
    return value;
  }
  float real(bool isDouble) { return isDouble ? static_cast<float>(number<double>()) : number<float>(); }
  std::string text() { return std::string(take(number<uint16_t>())); }
  // Reads a 32-bit length, then a block of that length.
  Input part() { return Input(take(number<uint32_t>())); }
  std::string_view rest() const { return rest_; }

 private:
  std::string_view rest_;
};

// For text files: parses the number at the beginning of "text" and removes it from there.
inline float takeNumber(std::string_view& text) {
  const char *const start = text.data() + text.starts_with('+'), *const end = text.data() + text.size();
  double value = 0;  // a double, because exporters write numbers such as 1e-48, which a float can't hold
  const auto [next, error] = std::from_chars(start, end, value);
  const auto number = static_cast<float>(value);
  if (error == std::errc::invalid_argument || !std::isfinite(number))
    throw std::runtime_error("there is \"" + std::string(text.substr(0, 20)) + "\" where a number should be");
  text.remove_prefix(static_cast<size_t>(next - text.data()));
  return number;
}
inline float numberOf(std::string_view word) { return takeNumber(word); }

// Limits the memory for a parsed model, because a small file can reference the same data a million times.
class MemoryBudget {
 public:
  void use(size_t bytes) {
    if (bytes > left_) throw std::runtime_error("it would take more memory than any model needs");
    left_ -= bytes;
  }

 private:
  size_t left_ = 512 << 20;
};

}  // namespace away3d::loaders::parsers

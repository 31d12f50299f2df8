// Canvas that records what an object would draw, instead of drawing it. The recording is a fingerprint: if two
// fingerprints are equal, the drawn pixels are equal, too. So expensive results, such as a blurred screen behind a
// dialog, are cached by fingerprint, and drawn again only after a change.
#pragma once

#include <string>
#include <type_traits>
#include <utility>

#include "openfl/display/Canvas.h"
#include "openfl/display/Shader.h"

namespace openfl::filters {
class BitmapFilter;
}

namespace openfl::display {

class FingerprintCanvas : public Canvas {
 public:
  FingerprintCanvas() : text_(std::exchange(spare_, {})) { text_.clear(); }
  ~FingerprintCanvas() override { spare_ = std::move(text_); }

  // The fingerprint. Empty if the object can't be cached, because a descendant has a mask.
  const std::string& text() const { return text_; }

  template <class T>
  void add(const T* items, size_t count) {
    static_assert(std::is_trivially_copyable_v<T>);
    if (isComplete_) text_.append(reinterpret_cast<const char*>(items), count * sizeof(T));
  }
  template <class T>
  void add(const T& item) {
    add(&item, 1);
  }
  void addBitmap(BitmapData* bitmap);
  void addShader(const Shader::State& state);
  void addTransform(const RenderTransform& at);
  // Adds a filter to the fingerprint, with the area that the filter's shaders get (Shader::setArea).
  void addFilter(filters::BitmapFilter& filter, double x, double y, double width, double height);

  void drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width, double height,
                  bool smooth) override;
  void drawTriangles(const RenderTransform& at, std::span<const Vertex> corners, std::span<const int> indices,
                     uint32_t color, BitmapData* bitmap, bool smooth, bool repeat) override;
  void drawList(const RenderTransform& at, DrawList& list) override;
  bool drawAsOne(DisplayObject& object, const RenderTransform& at) override;
  void pushClip(const RenderTransform& at, double x, double y, double width, double height) override;
  void popClip() override { add('p'); }

 private:
  static inline std::string spare_;  // text_ of the last canvas, whose memory the next one reuses
  std::string text_;
  bool isComplete_ = true;
};

}  // namespace openfl::display

/*
 * Turns draw calls into a string of bytes that can be compared. Each drawing method writes a
 * letter for the kind of call, then the transform, then its arguments. Bitmaps are represented by
 * the version of their texture, and shaders by their captured state, so that no pixels have to be
 * read. All bytes go through add(), which does nothing once a mask has made the recording
 * incomplete.
 */
#include "openfl/display/FingerprintCanvas.h"

#include "openfl/display/DisplayObject.h"
#include "openfl/display/DrawList.h"
#include "openfl/filters/BitmapFilter.h"
#include "openfl/renderer/Texture.h"

namespace openfl::display {

void FingerprintCanvas::addBitmap(BitmapData* bitmap) {
  const renderer::Texture* texture = bitmap ? bitmap->texture() : nullptr;
  // A missing bitmap and a bitmap without a texture both count as version 0.
  add(texture ? texture->version() : 0);
}

void FingerprintCanvas::addShader(const Shader::State& state) {
  add(state.program.get());
  add(state.values.data(), state.values.size());
  for (const auto& [index, bitmap, smooth, repeat] : state.inputs) {
    add(index);
    addBitmap(bitmap);
    add(smooth);
    add(repeat);
  }
}

void FingerprintCanvas::addTransform(const RenderTransform& at) {
  // The 14 numbers are gathered in an array, because the bytes of the whole struct would include
  // the shader's address instead of its state.
  const double numbers[] = {at.a,     at.b,    at.c,     at.d,         at.tx,          at.ty,         at.red,
                            at.green, at.blue, at.alpha, at.redOffset, at.greenOffset, at.blueOffset, at.alphaOffset};
  add(numbers);
  add(at.blend);
  if (!at.shader) return;
  Shader::State state;
  at.shader->capture(state);
  addShader(state);
}

void FingerprintCanvas::addFilter(filters::BitmapFilter& filter, double x, double y, double width, double height) {
  add(filter.join());
  for (int pass = 0; pass < filter.passes(); ++pass) {
    Shader* shader = filter.prepare(pass);
    if (!shader) continue;
    // The area must be set before capture(), so that the captured state already reflects it.
    shader->setArea(x, y, width, height);
    Shader::State state;
    shader->capture(state);
    addShader(state);
  }
}

void FingerprintCanvas::drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width,
                                   double height, bool smooth) {
  add('b');
  addTransform(at);
  addBitmap(bitmap);
  for (const double number : {x, y, width, height}) add(number);
  add(smooth);
}

void FingerprintCanvas::drawTriangles(const RenderTransform& at, std::span<const Vertex> corners,
                                      std::span<const int> indices, uint32_t color, BitmapData* bitmap, bool smooth,
                                      bool repeat) {
  add('t');
  addTransform(at);
  // The number of corners varies, so it is written first and separates their bytes from the
  // indices.
  add(corners.size());
  add(corners.data(), corners.size());
  add(indices.data(), indices.size());
  add(color);
  addBitmap(bitmap);
  add(smooth);
  add(repeat);
}

void FingerprintCanvas::drawList(const RenderTransform& at, DrawList& list) {
  add('l');
  addTransform(at);
  list.describe(*this);
}

bool FingerprintCanvas::drawAsOne(DisplayObject& object, const RenderTransform& at) {
  add('o');
  addTransform(at);
  if (object.mask) {
    // Objects with masks aren't cached: masks are rare, and recording them is complicated, because a mask may be
    // anywhere in the display list.
    isComplete_ = false;
    // The empty text tells the user of the fingerprint not to cache. It stays empty, because add()
    // ignores everything once isComplete_ is false.
    text_.clear();
  }
  if (object.filters)
    for (const Ref<filters::BitmapFilter>& filter : object.filters)
      if (filter) addFilter(*filter, 0, 0, 0, 0);
  return !isComplete_;
}

void FingerprintCanvas::pushClip(const RenderTransform& at, double x, double y, double width, double height) {
  add('c');
  addTransform(at);
  for (const double number : {x, y, width, height}) add(number);
}

}  // namespace openfl::display

/*
 * Collects quads or triangles and hands them to a camera in the order in which they were added.
 * Quads stay separate records with one draw call each, while triangles are merged into shared
 * arrays for a single call. Blend, antialiasing and shader belong to the item, so they apply to
 * the whole batch.
 */
#include "flixel/graphics/tile/FlxDrawItems.h"

namespace flixel::graphics::tile {

void FlxDrawQuadsItem::trace(Tracer& tracer) {
  for (const Quad& quad : quads_) {
    tracer(quad.frame);
    tracer(quad.matrix);
    tracer(quad.colors);
  }
}

void FlxDrawQuadsItem::addQuad(const Ref<frames::FlxFrame>& frame, const Ref<math::FlxMatrix>& matrix,
                               const Ref<openfl::geom::ColorTransform>& transform) {
  // Only the matrix is copied. The frame and the colours are kept as references, so a change to
  // them before render() affects the quad.
  auto place = make<math::FlxMatrix>();
  place->copyFrom(&*matrix);
  quads_.push_back({frame, place, transform});
}

void FlxDrawQuadsItem::render(const Ref<FlxCamera>& camera) {
  for (const Quad& quad : quads_)
    camera->drawPixels(quad.frame, nullptr, quad.matrix, quad.colors, blend, antialiasing, shader);
}

void FlxDrawTrianglesItem::addTriangles(const Array<double>& newVertices, const Array<int>& newIndices,
                                        const Array<double>& newCoordinates, const Array<int>& newColors,
                                        const Ref<math::FlxBasePoint>& position) {
  // Two numbers make a vertex, so this is the count of vertices already in the batch. It must be
  // read before the loop adds more: with 4 vertices present, the new index 0 becomes 4.
  const int first = vertices.length() / 2;
  for (int i = 0; i < newVertices.length(); ++i)
    vertices.push(newVertices[i] + (!position ? 0 : i % 2 ? position->y.value : position->x.value));
  for (int index : newIndices) indices.push(index + first);
  for (double coordinate : newCoordinates) uvtData.push(coordinate);
  if (newColors)
    for (int color : newColors) colors.push(color);
}

void FlxDrawTrianglesItem::render(const Ref<FlxCamera>& camera) {
  camera->drawTriangles(graphics, vertices, indices, uvtData, colors, nullptr, blend, repeat, antialiasing, nullptr,
                        shader);
}

void FlxDrawTrianglesItem::reset() {
  vertices.clear();
  indices.clear();
  uvtData.clear();
  colors.clear();
}

void FlxDrawTrianglesItem::dispose() {
  reset();
  graphics = nullptr;
  shader = nullptr;
}

}  // namespace flixel::graphics::tile

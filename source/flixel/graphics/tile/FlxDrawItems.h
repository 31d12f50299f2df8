// Batches of quads or triangles: render() draws a whole batch on a camera, and can be called any number of times.
#pragma once

#include "flixel/FlxCamera.h"
#include "flixel/graphics/FlxGraphic.h"
#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/math/FlxMatrix.h"
#include "openfl/display/Shader.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel::graphics::tile {

struct FlxDrawItemType : Abstract {
  static constexpr int TILES = 0;
  static constexpr int TRIANGLES = 1;
};

class FlxDrawQuadsItem : public Object {
 public:
  using Self = FlxDrawQuadsItem;
  void construct(const Ref<openfl::display::Shader>& shader = nullptr) { this->shader = shader; }

  int type = FlxDrawItemType::TILES;
  Null<int> blend;
  bool antialiasing = false;
  Ref<openfl::display::Shader> shader;
  PROPERTY_READER(int, numTiles);
  // Adds a frame to the batch. The matrix transforms the frame's area in the sheet to the camera's view, and is copied.
  virtual void addQuad(const Ref<frames::FlxFrame>& frame, const Ref<math::FlxMatrix>& matrix,
                       const Ref<openfl::geom::ColorTransform>& transform = nullptr);
  virtual void render(const Ref<FlxCamera>& camera);
  virtual void reset() { quads_.clear(); }
  virtual void dispose() { reset(); }
  int get_numTiles() { return static_cast<int>(quads_.size()); }

 private:
  struct Quad {
    Ref<frames::FlxFrame> frame;
    Ref<math::FlxMatrix> matrix;
    Ref<openfl::geom::ColorTransform> colors;
  };
  void trace(Tracer& tracer);
  std::vector<Quad> quads_;
};

class FlxDrawTrianglesItem : public Object {
 public:
  using Self = FlxDrawTrianglesItem;
  void construct() {}

  int type = FlxDrawItemType::TRIANGLES;
  Ref<FlxGraphic> graphics;
  Null<int> blend;
  bool antialiasing = false;
  bool repeat = false;
  Ref<openfl::display::Shader> shader;
  Array<double> vertices = Array<double>::make(), uvtData = Array<double>::make();
  Array<int> indices = Array<int>::make(), colors = Array<int>::make();
  PROPERTY_READER(int, numTriangles);
  // For the parameters, see FlxStrip. The indices refer to the vertices of this call only.
  virtual void addTriangles(const Array<double>& vertices, const Array<int>& indices, const Array<double>& uvtData,
                            const Array<int>& colors = nullptr, const Ref<math::FlxBasePoint>& position = nullptr);
  virtual void render(const Ref<FlxCamera>& camera);
  virtual void reset();
  virtual void dispose();
  int get_numTriangles() { return indices.length() / 3; }
};

}  // namespace flixel::graphics::tile

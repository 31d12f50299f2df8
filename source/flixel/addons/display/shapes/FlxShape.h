// Sprites that draw a geometric shape. They redraw it when its dimensions, line style or fill colour change.
//
// A line style is {thickness, color}. Lines are centred on the edge of the shape, so half of the thickness is outside.
// The sprite's position is that of the shape, without the line.
#pragma once

#include "flixel/FlxSprite.h"

namespace openfl::geom {
class Matrix;
}

namespace flixel::addons::display::shapes {

class FlxShape : public FlxSprite {
 public:
  using Self = FlxShape;
  void construct(double x, double y, double canvasWidth, double canvasHeight, const Record& lineStyle = {},
                 int fillColor = 0);

  PROPERTY(Record, lineStyle);
  PROPERTY(int, fillColor) = 0;
  String shape_id;
  bool shapeDirty = true;

  // Draws the shape with FlxSpriteUtil, passing {matrix: matrix} as the draw style.
  virtual void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) { (void)matrix; }
  virtual void redrawShape();
  void draw() override;
  Ref<openfl::display::BitmapData> get_pixels() override;
  virtual Record set_lineStyle(const Record& value);
  virtual int set_fillColor(int value);

 protected:
  // Sets the bounding box of the shape, relative to the sprite's position.
  void setCanvas(double left, double top, double right, double bottom);
  double thickness() const { return lineStyle.value ? lineStyle.value.get<double>("thickness"_s, 1) : 0; }

 private:
  double left_ = 0, top_ = 0, wide_ = 1, high_ = 1;
};

// Declares a dimension of a shape as a property. Changing it redraws the shape.
#define MEASURE(name)                               \
  PROPERTY(double, name) = 0;                       \
  virtual double set_##name(double value) {         \
    shapeDirty = shapeDirty || name.value != value; \
    return name.value = value;                      \
  }

class FlxShapeBox : public FlxShape {
 public:
  using Self = FlxShapeBox;
  void construct(double x = 0, double y = 0, double width = 10, double height = 10, const Record& lineStyle = {},
                 int fillColor = -1);
  MEASURE(shapeWidth)
  MEASURE(shapeHeight)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
};

class FlxShapeCircle : public FlxShape {
 public:
  using Self = FlxShapeCircle;
  void construct(double x = 0, double y = 0, double radius = 10, const Record& lineStyle = {}, int fillColor = -1);
  MEASURE(radius)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
};

// Two concentric circles, both filled: the inner one in the line's colour.
class FlxShapeDoubleCircle : public FlxShape {
 public:
  using Self = FlxShapeDoubleCircle;
  void construct(double x = 0, double y = 0, double radiusOut = 10, double radiusIn = 5, const Record& lineStyle = {},
                 int fillColor = -1);
  MEASURE(radius_out)
  MEASURE(radius_in)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
};

// Circle with a round hole.
class FlxShapeDonut : public FlxShapeDoubleCircle {
 public:
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
};

class FlxShapeSquareDonut : public FlxShapeDoubleCircle {
 public:
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
};

class FlxShapeCross : public FlxShape {
 public:
  using Self = FlxShapeCross;
  // "intersectionH" and "intersectionV": where the bars cross, as a fraction of their lengths.
  void construct(double x = 0, double y = 0, double horizontalLength = 10, double horizontalSize = 4,
                 double verticalLength = 10, double verticalSize = 4, double intersectionH = 0.5,
                 double intersectionV = 0.5, const Record& lineStyle = {}, int fillColor = -1);
  MEASURE(horizontalLength)
  MEASURE(horizontalSize)
  MEASURE(verticalLength)
  MEASURE(verticalSize)
  MEASURE(intersectionH)
  MEASURE(intersectionV)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
};

class FlxShapeGrid : public FlxShape {
 public:
  using Self = FlxShapeGrid;
  void construct(double x = 0, double y = 0, double cellWidth = 10, double cellHeight = 10, int cellsWide = 1,
                 int cellsTall = 1, const Record& lineStyle = {}, int fillColor = 0);
  MEASURE(cellWidth)
  MEASURE(cellHeight)
  MEASURE(cellsWide)
  MEASURE(cellsTall)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
};

class FlxShapeLine : public FlxShape {
 public:
  using Self = FlxShapeLine;
  // "a" and "b" are the ends of the line, relative to the sprite's position.
  void construct(double x = 0, double y = 0, const Ref<FlxBasePoint>& a = {}, const Ref<FlxBasePoint>& b = {},
                 const Record& lineStyle = {});
  PROPERTY(Ref<FlxBasePoint>, point);  // set shapeDirty after changing the coordinates of point or point2
  PROPERTY(Ref<FlxBasePoint>, point2);
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;
  virtual Ref<FlxBasePoint> set_point(const Ref<FlxBasePoint>& value);
  virtual Ref<FlxBasePoint> set_point2(const Ref<FlxBasePoint>& value);

 protected:
  virtual double room() const { return 0; }  // extra space around the line, in pixels
};

class FlxShapeArrow : public FlxShapeLine {
 public:
  using Self = FlxShapeArrow;
  void construct(double x = 0, double y = 0, const Ref<FlxBasePoint>& start = {}, const Ref<FlxBasePoint>& end = {},
                 double arrowSize = 10, const Record& lineStyle = {});
  MEASURE(arrowSize)
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;

 protected:
  double room() const override { return arrowSize; }
};

class LineSegment : public Object {
 public:
  void construct(const Ref<FlxBasePoint>& a = {}, const Ref<FlxBasePoint>& b = {}) {
    this->a = a;
    this->b = b;
  }
  Ref<FlxBasePoint> a, b;
};

class FlxShapeLightning : public FlxShapeLine {
 public:
  using Self = FlxShapeLightning;
  // "style" is {thickness, color, displacement, detail, halo_colors}: "displacement" is the largest distance from the
  // straight line, a smaller "detail" gives more segments, and "halo_colors" are the colours of the glow around the
  // line, from the inside out.
  void construct(double x = 0, double y = 0, const Ref<FlxBasePoint>& a = {}, const Ref<FlxBasePoint>& b = {},
                 const Record& style = {}, bool useDefaults = true);
  Array<Ref<LineSegment>> list_segs;
  Array<int> halo_cols;
  double detail = 5;
  double displacement = 50;

  virtual void calculate(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b, double displacement, int iteration);
  void drawSpecificShape(const Ref<openfl::geom::Matrix>& matrix) override;
  void redrawShape() override;

 protected:
  double room() const override;
};
#undef MEASURE

}  // namespace flixel::addons::display::shapes

// Shapes made of lines and filled areas. They are cut into triangles when they are first drawn and
// kept until they change.
#pragma once

#include <cstdint>
#include <vector>

#include "openfl/display/Canvas.h"
#include "runtime/runtime.h"

namespace openfl::geom {
class Matrix;
}

namespace openfl::display {

class Graphics : public Object {
 public:
  void beginFill(int color = 0, double alpha = 1);
  void beginBitmapFill(const Ref<BitmapData>& bitmap, geom::Matrix* matrix = nullptr, bool repeat = true,
                       bool smooth = false);
  // Colours blend from one ratio (0..255) to the next. Without a matrix: 200 pixels wide, from 0.
  void beginGradientFill(int type, const Array<int>& colors, const Array<double>& alphas, const Array<double>& ratios,
                         geom::Matrix* matrix = nullptr, Null<int> spreadMethod = {},
                         Null<int> interpolationMethod = {}, double focalPointRatio = 0);
  void endFill();
  void lineStyle(Null<double> thickness = {}, int color = 0, double alpha = 1, bool pixelHinting = false,
                 Null<int> scaleMode = {}, Null<int> caps = {}, Null<int> joints = {}, double miterLimit = 3);
  void moveTo(double x, double y);
  void lineTo(double x, double y);
  void curveTo(double controlX, double controlY, double anchorX, double anchorY);
  void cubicCurveTo(double controlX1, double controlY1, double controlX2, double controlY2, double anchorX,
                    double anchorY);
  void drawRect(double x, double y, double width, double height);
  void drawRoundRect(double x, double y, double width, double height, double ellipseWidth,
                     Null<double> ellipseHeight = {});
  void drawRoundRectComplex(double x, double y, double width, double height, double topLeftRadius,
                            double topRightRadius, double bottomLeftRadius, double bottomRightRadius);
  void drawCircle(double x, double y, double radius);
  void drawEllipse(double x, double y, double width, double height);
  // Several steps at once: GraphicsPathCommand, each with its coordinates in data.
  void drawPath(const Array<int>& commands, const Array<double>& data, Null<int> winding = {});
  // Pairs of coordinates, three indices a triangle (else the points as they come), and for bitmap fills
  // two or three numbers a point, 0..1 over the picture.
  void drawTriangles(const Array<double>& vertices, const Array<int>& indices = nullptr,
                     const Array<double>& uvtData = nullptr, Null<int> culling = {});
  void clear();
  void copyFrom(Graphics* source);

  HIDDEN bool isEmpty() const { return pieces_.empty() && path_.empty(); }
  HIDDEN void render(Canvas& canvas, const RenderTransform& at);
  HIDDEN void measure(Box& box, const RenderTransform& at);
  HIDDEN bool covers(const RenderTransform& at, double px, double py);

 private:
  struct Spot {
    double x, y;
  };
  using Path = std::vector<Spot>;
  // Areas or lines of one style, with their triangles once they were drawn. Where areas lie on each other
  // there is a hole.
  struct Piece {
    std::vector<Path> paths;
    uint32_t color = 0;    // ARGB
    double thickness = 0;  // of a line; 0 is an area
    int caps = 1;
    int joints = 2;
    double miterLimit = 3;
    Ref<BitmapData> bitmap;
    Ref<geom::Matrix> matrix;
    bool repeat = false;
    bool smooth = false;
    std::vector<Vertex> corners;
    std::vector<int> indices;
    void triangulate();
    void triangulateConvex(const Path& path);
    void triangulateAreas(const std::vector<const Path*>& paths);
    void triangulateLine(const Path& path);
    int add(double x, double y);
    void addTriangle(int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); }
    void addFan(int center, Spot around, double radius, double from, double to, int first, int last);
  };
  template <class Work>
  void forPieces(Work work);  // each is in triangles
  void addShape(Path path);   // a closed one: area and outline at once
  void addPath();             // what moveTo and lineTo have gathered
  void fill(Path path);
  void outline(Path path);
  void startFill(const Ref<BitmapData>& bitmap, Ref<geom::Matrix> matrix, bool repeat, bool smooth);
  static void addArc(Path& path, double centerX, double centerY, double radiusX, double radiusY, double from,
                     double to);
  void trace(Tracer& tracer);

  std::vector<Piece> pieces_;
  Path path_;
  Piece fill_, line_;  // the present styles
  bool filling_ = false;
  bool lining_ = false;
  int filled_ = -1;  // the piece that the present fill has begun
};

}  // namespace openfl::display

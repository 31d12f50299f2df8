// Vector shapes made of lines and filled areas. They are triangulated when first drawn, and the triangles are cached
// until the shape changes.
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
  // Each colour stop has a position in the gradient: its ratio, 0..255. Without a matrix, the gradient covers 200 x 200
  // pixels from 0, 0.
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
  // Runs a list of GraphicsPathCommand values, which take their coordinates from "data" one after the other.
  void drawPath(const Array<int>& commands, const Array<double>& data, Null<int> winding = {});
  // Vertices are x, y pairs. Three indices per triangle; without indices, every three vertices are a triangle. For
  // bitmap fills, uvtData has two or three numbers per vertex: u, v (0..1 over the bitmap) and t, which is ignored.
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
  // Areas or lines of one style, triangulated when first drawn. Areas are filled by the even-odd rule: where two areas
  // overlap, there is a hole.
  struct Piece {
    std::vector<Path> paths;
    uint32_t color = 0;    // ARGB
    double thickness = 0;  // of a line; 0 for areas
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
  void forPieces(Work work);  // calls "work" for each piece, after triangulating it
  void addShape(Path path);   // adds a closed path as an area, an outline or both
  void addPath();             // adds the path that moveTo, lineTo and the like have built
  void fill(Path path);
  void outline(Path path);
  void startFill(const Ref<BitmapData>& bitmap, Ref<geom::Matrix> matrix, bool repeat, bool smooth);
  static void addArc(Path& path, double centerX, double centerY, double radiusX, double radiusY, double from,
                     double to);
  void trace(Tracer& tracer);

  std::vector<Piece> pieces_;
  Path path_;
  Piece fill_, line_;  // styles for the next areas and lines
  bool filling_ = false;
  bool lining_ = false;
  int filled_ = -1;  // index of the piece to which the current fill adds its areas; -1 before its first area
};

}  // namespace openfl::display

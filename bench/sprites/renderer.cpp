// The same scene, drawn with the engine's renderer, as the display list uses it.
#include "openfl/renderer/Renderer.h"

#include "Scene.h"

int bench::renderer(const Options& options) {
  using namespace openfl::renderer;
  Renderer renderer;
  Texture atlas;
  const auto start = [&] {
    renderer.start();
    // The vector of pixels lives only until the end of this statement, so the texture can't refer
    // to it later.
    atlas.create(atlasSize, atlasSize, makeAtlas().data());
  };
  const auto draw = [&](const std::vector<Sprite>& sprites) {
    renderer.beginFrame(width, height);
    renderer.clear({0, 0, 0, 0});
    for (const auto& s : sprites) {
      const float c = std::cos(s.angle), n = std::sin(s.angle), x = s.x, y = s.y;
      // Rotates around the middle of the cell: the last two numbers move its point (2, 2) to (x,
      // y). At angle 0 they are simply x - 2 and y - 2.
      const Matrix matrix{c, n, -n, c, x - 2 * c + 2 * n, y - 2 * n - 2 * c};
      const Rect source{float(s.cellX), float(s.cellY), cell, cell};
      renderer.drawQuad({.texture = &atlas}, matrix, source,
                        {{float(s.r), float(s.g), float(s.b), float(s.a)}, {0, 0, 0, 0}});
    }
    renderer.endFrame();
  };
  return run(options, start, draw);
}

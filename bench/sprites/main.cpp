// Measures one way of drawing the scene: bench-sprites bare|renderer|flixel [FRAMES] [PICTURE]. See ./run.
#include "Scene.h"

int main(int argc, char** argv) {
  const std::string way = argc > 1 ? argv[1] : "";
  bench::Options options;
  if (argc > 2) options.frames = std::max(std::atoi(argv[2]), 1);
  if (argc > 3) options.picture = argv[3];
  if (way == "bare") return bench::bare(options);
  if (way == "renderer") return bench::renderer(options);
  if (way == "flixel") return bench::flixel(options);
  return std::fprintf(stderr, "bench-sprites bare|renderer|flixel [frames] [picture]\n"), 2;
}

// The scene that every program of this comparison draws: ten thousand small sprites from one atlas,
// each moving, rotating and tinted. love/main.lua does the same calculations, with doubles and with
// integers that a double can hold, so the pictures are equal except for rounding errors.
#pragma once

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <string>
#include <vector>

namespace bench {

constexpr int width = 1280, height = 720, spriteCount = 10000, cell = 4, atlasSize = 64;

struct Sprite {
  double x, y, vx, vy, angle, spin;
  int cellX, cellY;
  double r, g, b, a;
};

class Random {
 public:
  double operator()() {
    seed_ = seed_ * 16807 % 2147483647;
    return static_cast<double>(seed_) / 2147483647.0;
  }

 private:
  std::int64_t seed_ = 42;
};

inline std::vector<Sprite> makeSprites() {
  Random random;
  std::vector<Sprite> sprites(spriteCount);
  for (auto& s : sprites) {
    s.x = random() * width;
    s.y = random() * height;
    s.vx = random() * 4 - 2;
    s.vy = random() * 4 - 2;
    s.angle = random() * 6.28;
    s.spin = random() * 0.2 - 0.1;
    s.cellX = static_cast<int>(random() * 16) * cell;
    s.cellY = static_cast<int>(random() * 16) * cell;
    s.r = random();
    s.g = random();
    s.b = random();
    s.a = 0.5 + random() * 0.5;
  }
  return sprites;
}

inline void move(std::vector<Sprite>& sprites) {
  for (auto& s : sprites) {
    s.x += s.vx;
    s.y += s.vy;
    s.angle += s.spin;
    if (s.x < 0 || s.x > width) s.vx = -s.vx;
    if (s.y < 0 || s.y > height) s.vy = -s.vy;
  }
}

inline std::vector<std::uint8_t> makeAtlas() {
  std::vector<std::uint8_t> bytes(atlasSize * atlasSize * 4, 255);
  for (int y = 0; y < atlasSize; ++y) {
    for (int x = 0; x < atlasSize; ++x) {
      auto* pixel = &bytes[(y * atlasSize + x) * 4];
      pixel[0] = static_cast<std::uint8_t>(128 + x * 2 - 1);
      pixel[1] = static_cast<std::uint8_t>(128 + y * 2 - 1);
      pixel[2] = static_cast<std::uint8_t>((x % cell + y % cell) % 2 ? 255 : 160);
    }
  }
  return bytes;
}

struct Options {
  int frames = 200;
  const char* picture = nullptr;  // file for the raw pixels of the last frame; null for none
};

int bare(const Options& options);
int renderer(const Options& options);
int flixel(const Options& options);

/// CPU time of this thread in milliseconds. It includes rendering, because ./run makes OpenGL render on this thread.
inline double worked() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

/// Opens the window, calls `start` once and `draw` for every frame. Prints the 10th percentile of the frames' CPU
/// time in milliseconds, because other load on the machine hardly affects it.
template <class Start, class Draw>
int run(const Options& options, Start start, Draw draw) {
  constexpr int warmUp = 30;
  const int frames = options.frames;
  if (SDL_Init(SDL_INIT_VIDEO) != 0) return std::fprintf(stderr, "%s\n", SDL_GetError()), 1;
  for (auto part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_ALPHA_SIZE}) {
    SDL_GL_SetAttribute(part, 8);
  }
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  auto* window = SDL_CreateWindow("sprites", 0, 0, width, height, SDL_WINDOW_OPENGL);
  auto* context = window ? SDL_GL_CreateContext(window) : nullptr;
  if (!context) return std::fprintf(stderr, "%s\n", SDL_GetError()), 1;
  SDL_GL_SetSwapInterval(0);
  auto sprites = makeSprites();
  start();
  std::vector<double> times;
  double began = worked();
  for (int frame = 0; frame < frames + warmUp; ++frame) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
    }
    move(sprites);
    draw(sprites);
    if (frame + 1 < frames + warmUp) SDL_GL_SwapWindow(window);
    glFinish();  // without a display, nothing else makes OpenGL complete a frame before the next one
    const double now = worked();
    if (frame >= warmUp) times.push_back(now - began);
    began = now;
  }
  std::sort(times.begin(), times.end());
  std::printf("%.3f\n", times[times.size() / 10]);
  if (options.picture) {
    std::vector<std::uint8_t> pixels(width * height * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    if (auto* file = std::fopen(options.picture, "wb")) {
      for (int y = height; y-- > 0;) std::fwrite(&pixels[y * width * 4], 4, width, file);
      std::fclose(file);
    }
  }
  SDL_GL_DeleteContext(context);
  SDL_DestroyWindow(window);
  SDL_Quit();
  return 0;
}

}  // namespace bench

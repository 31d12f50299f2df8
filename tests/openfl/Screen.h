// For tests that draw: one small window without a display, and its renderer, for all tests of a suite.
#pragma once

#include <SDL.h>
#include <gtest/gtest.h>

#include <array>
#include <memory>

#include "openfl/renderer/Renderer.h"

namespace openfl {

using Pixel = std::array<std::uint8_t, 4>;  // RGBA, colours multiplied by alpha

// The window, context and renderer are static, so the tests of a suite share them, while each test
// gets its own fixture object. Pixels drawn by one test therefore stay until SetUp clears them.
class ScreenTest : public testing::Test {
 protected:
  static constexpr int side = 32;

  // A failed ASSERT only returns from here and leaves the later members null, which is why
  // TearDownTestSuite and SetUp check them.
  static void SetUpTestSuite() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    // SDL reads these attributes when it creates the window, so they must be set before it. Tests
    // read alpha back, so it needs its bits too.
    for (const auto part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_ALPHA_SIZE}) {
      SDL_GL_SetAttribute(part, 8);
    }
    window = SDL_CreateWindow("test", 0, 0, side, side, SDL_WINDOW_OPENGL);
    ASSERT_TRUE(window) << SDL_GetError();
    context = SDL_GL_CreateContext(window);
    ASSERT_TRUE(context) << SDL_GetError();
    renderer = std::make_unique<renderer::Renderer>();
    ASSERT_TRUE(renderer->start());
  }

  // Runs in the reverse order of creation: the renderer stops while its context still exists, and
  // the context goes before its window.
  static void TearDownTestSuite() {
    if (renderer) renderer->stop();
    renderer.reset();
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  // Tests also call this themselves to begin a fresh, transparent frame halfway through.
  void SetUp() override {
    ASSERT_TRUE(renderer && renderer::Renderer::current());
    renderer->beginFrame(side, side);
    renderer->clear({0, 0, 0, 0});
  }

  static Pixel at(int x, int y) {
    // Unlikely values, so that a read which writes nothing is not mistaken for an empty pixel.
    Pixel pixel{1, 2, 3, 4};
    EXPECT_TRUE(renderer->readPixels(x, y, 1, 1, pixel.data()));
    return pixel;
  }

  /// Equal but for rounding.
  static void expectNear(const Pixel& actual, const Pixel& expected, const char* what = "") {
    for (int i = 0; i < 4; ++i) {
      EXPECT_NEAR(actual[i], expected[i], 2) << what << ", part " << i;
    }
  }

  static inline SDL_Window* window = nullptr;
  static inline SDL_GLContext context = nullptr;
  static inline std::unique_ptr<renderer::Renderer> renderer;
};

}  // namespace openfl

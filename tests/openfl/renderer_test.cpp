// The renderer, judged by the pixels it leaves. One context serves all tests, as it does in the game.
#include "openfl/renderer/Renderer.h"

#include <gtest/gtest.h>

#include <array>
#include <climits>
#include <cmath>
#include <limits>
#include <memory>
#include <ostream>
#include <thread>
#include <vector>

#include "openfl/Screen.h"
#include "openfl/renderer/Linked.h"

namespace openfl::renderer {
namespace {

constexpr int side = 32;
constexpr Matrix still;
constexpr Pixel nothing{0, 0, 0, 0};

class RendererTest : public ScreenTest {
 protected:
  // Takes the pixels row by row from the top, with premultiplied colors. The list must hold width
  // x height of them and can't be empty, because its first element is read. EXPECT is used since
  // ASSERT can't stand in a function that returns a value.
  static std::unique_ptr<Texture> makeTexture(int width, int height, const std::vector<Pixel>& pixels) {
    auto texture = std::make_unique<Texture>();
    EXPECT_TRUE(texture->create(width, height, pixels[0].data()));
    return texture;
  }
};

constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, white{255, 255, 255, 255};

// Each texture pixel becomes a 2 x 2 block starting at (1, 3), so red covers x 1 to 2 and y 3 to
// 4, and white ends at (4, 6). OpenGL counts rows from the bottom, in windows and in textures, so
// a missing or doubled flip would put blue where red belongs.
TEST_F(RendererTest, PlacesTextureUprightInWindowAndInTexture) {
  const auto picture = makeTexture(2, 2, {red, green, blue, white});
  Texture canvas;
  ASSERT_TRUE(canvas.create(8, 8));
  const auto check = [&](const char* where) {
    SCOPED_TRACE(where);
    renderer->drawQuad({.texture = picture.get()}, {2, 0, 0, 2, 1, 3}, {0, 0, 2, 2});
    EXPECT_EQ(at(1, 3), red);
    EXPECT_EQ(at(4, 4), green);
    EXPECT_EQ(at(2, 5), blue);
    EXPECT_EQ(at(3, 6), white);
    EXPECT_EQ(at(0, 3), nothing);
    EXPECT_EQ(at(1, 7), nothing);
  };
  check("window");
  renderer->pushTarget(canvas);
  check("texture");
  renderer->popTarget();

  renderer->clear({0, 0, 0, 0});
  // Draws the texture that was itself drawn into. It would come out upside down if targets and
  // loaded pictures stored their rows in different orders.
  renderer->drawQuad({.texture = &canvas}, still, {0, 0, 8, 8});
  EXPECT_EQ(at(1, 3), red);
  EXPECT_EQ(at(2, 5), blue);
  std::array<Pixel, 4> area;
  // The area straddles the meeting point of the four blocks, so each color shows up once, top row
  // first.
  ASSERT_TRUE(renderer->readPixels(2, 4, 2, 2, area[0].data()));
  EXPECT_EQ(area, (std::array{red, green, blue, white}));
  // Two pixels from column 31 would end outside the window, and the whole read is refused.
  EXPECT_FALSE(renderer->readPixels(side - 1, 0, 2, 1, area[0].data()));
}

// The stored color is divided by alpha, changed, clamped and multiplied again. For "tint", 199 *
// 0.5 is about 100, and at alpha 64 that leaves 25. For "offset", red is 199 - 100 = 99, halved to
// 50. For "brighter", 398 is cut to 255 before alpha halves it to 128.
TEST_F(RendererTest, ColorTransformWorksOnUnpremultipliedColors) {
  const auto picture = makeTexture(2, 1, {Pixel{100, 50, 0, 128}, nothing});  // (199, 100, 0) at half
  struct Case {
    const char* what;
    ColorTransform colors;
    Pixel expected;
  };
  const Case cases[] = {
      {"tint", {{0.5, 1, 1, 0.5}, {0, 0, 0, 0}}, {25, 25, 0, 64}},
      {"offset", {{1, 1, 1, 1}, {-100, 55, 255, 0}}, {50, 78, 128, 128}},
      {"brighter than full", {{2, 2, 2, 1}, {0, 0, 0, 0}}, {128, 100, 0, 128}},
      {"alpha offset", {{0, 0, 0, 1}, {255, 0, 0, 127}}, {255, 0, 0, 255}},
  };
  for (const auto& [what, colors, expected] : cases) {
    renderer->clear({0, 0, 0, 0});
    renderer->drawQuad({.texture = picture.get()}, still, {0, 0, 2, 1}, colors);
    expectNear(at(0, 0), expected, what);
    // A fully transparent pixel has no color to divide out. Without this rule the alpha offset of
    // 127 would turn the empty half of the picture into a visible box.
    EXPECT_EQ(at(1, 0), nothing) << what << " must not fill what is transparent";
  }
}

// Each mode's result is mixed half and half with the backdrop. For multiply, red is 1 * 0.4 = 0.4,
// mixed with 0.4 again: 102. Green is 0.5 * 0.8 = 0.4, mixed with 0.8: 0.6 or 153. Alpha and erase
// agree here just because the source is half opaque: 0.5 and 1 - 0.5 are the same factor.
TEST_F(RendererTest, BlendModes) {
  // Half of (1, 0.5, 0) over an opaque (0.4, 0.8, 0.2).
  struct Case {
    BlendMode mode;
    Pixel expected;
  };
  const Case cases[] = {
      {BlendMode::normal, {179, 166, 26, 255}},     {BlendMode::layer, {179, 166, 26, 255}},
      {BlendMode::add, {230, 255, 51, 255}},        {BlendMode::multiply, {102, 153, 26, 255}},
      {BlendMode::screen, {179, 217, 51, 255}},     {BlendMode::subtract, {0, 140, 51, 255}},
      {BlendMode::darken, {102, 166, 26, 255}},     {BlendMode::lighten, {179, 204, 51, 255}},
      {BlendMode::difference, {128, 140, 51, 255}}, {BlendMode::invert, {128, 128, 128, 255}},
      {BlendMode::overlay, {153, 204, 26, 255}},    {BlendMode::hardlight, {179, 204, 26, 255}},
      {BlendMode::alpha, {51, 102, 26, 128}},       {BlendMode::erase, {51, 102, 26, 128}},
  };
  Texture canvas;
  ASSERT_TRUE(canvas.create(side, side));
  for (const bool inTexture : {false, true}) {
    if (inTexture) renderer->pushTarget(canvas);
    for (const auto& [mode, expected] : cases) {
      SCOPED_TRACE(testing::Message() << "mode " << int(mode) << (inTexture ? " in a texture" : ""));
      renderer->clear({0, 0, 0, 0});
      // The backdrop ends at row 8 while the square drawn over it reaches row 12. One drawing thus
      // covers both an opaque and an empty part.
      renderer->drawRect(still, {0, 0, side, 8}, {0.4, 0.8, 0.2, 1});
      renderer->drawRect(still, {4, 4, 8, 8}, {1, 0.5, 0, 0.5}, mode);
      expectNear(at(5, 5), expected);
      expectNear(at(3, 5), {102, 204, 51, 255}, "beside");
      // With nothing beneath, a mode that reads the backdrop must show the plain source: (1, 0.5,
      // 0) at half. Invert is left out because its result comes from the backdrop's color, not the
      // source's.
      if (needsBackdrop(mode) && mode != BlendMode::invert) {
        expectNear(at(5, 9), {128, 64, 0, 128}, "over nothing");
      }
    }
  }
  // The loop doesn't pop the canvas, so it is still the target here. The new frame begins before
  // the canvas goes out of scope.
  renderer->beginFrame(side, side);
}

TEST_F(RendererTest, NeighboursShareDrawCalls) {
  const auto one = makeTexture(1, 1, {red}), two = makeTexture(1, 1, {blue});
  const auto drawSome = [&](const Paint& paint, const ColorTransform& colors = {}) {
    for (int i = 0; i < 5; ++i) {
      renderer->drawQuad(paint, {1, 0, 0, 1, static_cast<float>(i), 0}, {0, 0, 1, 1}, colors);
    }
  };
  // Flushing first makes the waiting sprites count. Beginning a frame afterwards sets the counter
  // back, so each expectation stands for its own group.
  const auto calls = [&] {
    renderer->flush();
    const int count = renderer->drawCalls();
    renderer->beginFrame(side, side);
    return count;
  };
  renderer->beginFrame(side, side);
  // Three groups with one texture but different color transforms make one call. Reading a pixel in
  // between draws the waiting batch and doesn't add another.
  drawSome({.texture = one.get()}, {{0.5, 0.5, 0.5, 0.5}, {0, 0, 0, 0}});
  drawSome({.texture = one.get()}, {{1, 1, 1, 1}, {0, 255, 0, 0}});
  drawSome({.texture = one.get()});
  EXPECT_EQ(at(0, 0), red);
  EXPECT_EQ(calls(), 1) << "offsets join plain sprites";

  // Each group differs from the one before in one thing: texture, smoothing or blend mode. A batch
  // can hold just one value of each, so four groups need four calls.
  drawSome({.texture = one.get()});
  drawSome({.texture = two.get()});
  drawSome({.texture = two.get(), .smooth = true});
  drawSome({.texture = two.get(), .blend = BlendMode::add, .smooth = true});
  EXPECT_EQ(calls(), 4);

  // Four corners per sprite: 16384 sprites use up the 65536 corners that an index can name, and
  // one more has to start a second batch.
  for (int i = 0; i < 16385; ++i) renderer->drawQuad({.texture = one.get()}, still, {0, 0, 1, 1});
  EXPECT_EQ(calls(), 2) << "more than 16-bit indices reach";
}

// A plain sprite that shares its batch with a wide one is converted, and must still look the same.
TEST_F(RendererTest, PlainSpritesKeepTheirColorsInWideBatch) {
  // Drawn first with a color alone, and still waiting when the next sprite needs an offset as
  // well.
  renderer->drawRect(still, {0, 0, 4, 4}, {0.8, 0.4, 0.2, 0.5});
  renderer->drawQuad({}, {1, 0, 0, 1, 8, 0}, {0, 0, 4, 4}, {{0, 0, 0, 1}, {0, 255, 0, 0}});
  expectNear(at(1, 1), {102, 51, 26, 128});
  EXPECT_EQ(at(9, 1), green);
}

// Two overlapping scissors leave x 8 to 13 and y 4 to 7. The checks take the first and last pixels
// inside and those just beyond each edge, where a rounding or flipping mistake would show.
TEST_F(RendererTest, ScissorsNarrowEachOtherAndStartAfreshInTargets) {
  Texture canvas;
  ASSERT_TRUE(canvas.create(side, side));
  const auto fill = [&](const Color& color) { renderer->drawRect(still, {0, 0, side, side}, color); };
  renderer->pushScissor({4, 4, 10, 10});
  renderer->pushScissor({8, 0, 20, 8});
  fill({1, 0, 0, 1});
  // A new target starts without a scissor, so the green fill reaches row 31 of the canvas, far
  // outside the window's clip.
  renderer->pushTarget(canvas);
  fill({0, 1, 0, 1});
  renderer->popScissor();  // not this target's: must stay
  EXPECT_EQ(at(0, side - 1), green);
  renderer->popTarget();
  EXPECT_EQ(at(8, 4), red);
  EXPECT_EQ(at(13, 7), red);
  for (const auto& [x, y] : {std::pair{7, 5}, {14, 5}, {9, 3}, {9, 8}}) EXPECT_EQ(at(x, y), nothing);
  // Back to the first scissor alone: rows 4 to 13.
  renderer->popScissor();
  fill({0, 0, 1, 1});
  EXPECT_EQ(at(4, 13), blue);
  EXPECT_EQ(at(4, 14), nothing);
  renderer->popScissor();
  // OpenGL clips clearing by the scissor as well, so a white corner shows that both are really
  // gone.
  renderer->clear({1, 1, 1, 1});
  EXPECT_EQ(at(0, 0), white);
}

// Coordinates run from 0 to 4 over 16 pixels, so the two-pixel picture repeats every 4 pixels: two
// white, two red.
TEST_F(RendererTest, DrawsTrianglesAndSkipsWildIndices) {
  const std::vector<float> points{0, 0, 16, 0, 0, 16, 16, 16}, coordinates{0, 0, 4, 0, 0, 4, 4, 4};
  const std::vector<std::uint32_t> colors{0xFF00FF00, 0xFF00FF00, 0xFF00FF00, 0xFF00FF00};
  const auto picture = makeTexture(2, 1, {white, red});
  // Of "half" just the first triangle is usable. The second names corner 4, one past the end, the
  // third names -1, and the last index has no partners.
  const std::vector<int> half{0, 1, 2, 1, 2, 4, -1, 0, 1, 3}, all{0, 1, 2, 2, 1, 3};

  renderer->drawTriangles({.texture = picture.get(), .repeat = true}, still, {points, coordinates, half, {}});
  EXPECT_EQ(at(1, 1), white);
  EXPECT_EQ(at(3, 1), red);
  EXPECT_EQ(at(5, 1), white) << "repeats";
  EXPECT_EQ(at(14, 14), nothing);

  renderer->drawTriangles({}, {1, 0, 0, 1, 16, 16}, {points, {}, all, colors});
  EXPECT_EQ(at(31, 31), green);
  // The corner colors are green and the offset adds red, which gives yellow. Both have to work in
  // one draw.
  renderer->drawTriangles({}, {1, 0, 0, 1, 16, 0}, {points, {}, all, colors}, {{1, 1, 1, 1}, {255, 0, 0, 0}});
  EXPECT_EQ(at(20, 4), (Pixel{255, 255, 0, 255}));

  // More corners than 16-bit indices reach.
  std::vector<float> many(140000, 0.f);
  // The square sits in the last four of 70000 corners, with zeros in all the others. Cut to 16
  // bits, index 69996 would become 4460, a corner at (0, 0), and nothing would be drawn.
  std::copy(points.begin(), points.end(), many.end() - 8);
  const int last = 70000 - 4;
  const std::vector<int> far{last, last + 1, last + 2, last + 2, last + 1, last + 3};
  renderer->drawTriangles({}, {1, 0, 0, 1, 0, 16}, {many, {}, far, {}});
  EXPECT_EQ(at(14, 30), white);
}

// Shared by the programs below. Fragment sources that link with it have to declare the same
// varyings with the same types. Offsets arrive in the range 0 to 255 and are divided here, and the
// color values are used only if hasColorTransform is set.
constexpr const char* vertexSource = R"(#version 120
attribute float openfl_Alpha, alpha;
attribute vec4 colorMultiplier, colorOffset, openfl_Position;
attribute vec2 openfl_TextureCoord;
varying float alphav;
varying vec4 multiplierv, offsetv;
varying vec2 coordv;
uniform mat4 openfl_Matrix;
uniform bool hasColorTransform;
void main() {
  alphav = openfl_Alpha * alpha;
  multiplierv = hasColorTransform ? colorMultiplier : vec4(1.0);
  offsetv = hasColorTransform ? colorOffset / 255.0 : vec4(0.0);
  coordv = openfl_TextureCoord;
  gl_Position = openfl_Matrix * openfl_Position;
})";

// Every uniform leaves a trace in the color. For the first draw green is 51 from the second
// texture. Blue is parts[2] * 0.5 = 0.2, or 51, since the matrix is given column by column and its
// second column starts with 0.5. "preset" isn't set, so blue also shows that its initial value
// survives.
TEST_F(RendererTest, ProgramGetsItsAttributesAndUniforms) {
  Program program(vertexSource, R"(#version 120
varying float alphav;
varying vec4 multiplierv, offsetv;
varying vec2 coordv;
uniform vec2 openfl_TextureSize;
uniform sampler2D bitmap, other;
uniform bool shown;
uniform int choice;
uniform float parts[3];
uniform mat2 turn;
uniform float preset = 1.0;
void main() {
  vec4 color = texture2D(bitmap, coordv) * multiplierv + offsetv + texture2D(other, coordv);
  if (openfl_TextureSize != vec2(2.0, 1.0) || !shown || choice != -3) color = vec4(0.0);
  color.b += parts[2] * (turn * vec2(0.0, 1.0)).x * preset;
  gl_FragColor = color * alphav;
})");
  ASSERT_TRUE(program.valid()) << program.log();
  const auto picture = makeTexture(2, 1, {red, red}), addition = makeTexture(1, 1, {Pixel{0, 51, 0, 0}});
  const auto& parts = program.uniforms()[program.find("parts")];
  EXPECT_EQ(parts.count, 3);
  EXPECT_EQ(parts.kind, Variable::Kind::number);
  EXPECT_EQ(program.uniforms()[program.find("turn")].columns, 2);
  // Names that the renderer fills in itself are hidden from find(), so callers can't overwrite
  // them.
  EXPECT_EQ(program.find("bitmap"), -1) << "the renderer's own";

  const Paint paint{.texture = picture.get(), .program = &program};
  const auto draw = [&](float x, const ColorTransform& colors = {}) {
    renderer->drawQuad(paint, {1, 0, 0, 1, x, 0}, {0, 0, 2, 1}, colors);
  };
  EXPECT_TRUE(program.set("shown", {{1.0}}));
  EXPECT_TRUE(program.set("choice", {{-3.0}}));
  EXPECT_TRUE(program.set("parts", {{9.0, 9.0, 0.4, 7.0, 7.0}}));  // too many: the rest is dropped
  EXPECT_TRUE(program.set("turn", {{0.0, 0.0, 0.5, 0.0}}));
  EXPECT_TRUE(program.setTexture("other", addition.get()));
  EXPECT_FALSE(program.set("missing", {{1.0}}));
  // A sampler takes a texture, not numbers, so set() refuses it although the name exists.
  EXPECT_FALSE(program.set("other", {{1.0}}));
  draw(0);
  draw(2, {{1, 1, 1, 0.5}, {0, 0, 0, 0}});
  draw(4, {{0.5, 1, 1, 1}, {0, 102, 0, 0}});
  // The three earlier draws may still be waiting in a batch. They must go out with the old value,
  // or all four would lose their color.
  program.set("shown", {{0.0}});  // only from here on
  draw(6);
  expectNear(at(0, 0), {255, 51, 51, 255});
  // The alpha of 0.5 reaches the shader through openfl_Alpha. If colorMultiplier carried it too,
  // the result would be 64 instead of 128.
  expectNear(at(2, 0), {128, 26, 26, 128}, "alpha counts once");
  expectNear(at(4, 0), {128, 153, 51, 255});
  expectNear(at(6, 0), {0, 0, 51, 0});
}

// Three ways to fail: a fragment source that doesn't compile, two sources that compile but
// disagree on the type of coordv, and no source. A link error belongs to both sources, so neither
// can be blamed alone.
TEST_F(RendererTest, BrokenProgramTellsWhyAndDrawsPlainly) {
  Program typo(vertexSource, "#version 120\nvoid main() { gl_FragColor = nonsense; }");
  Program unlinkable(vertexSource, "#version 120\nvarying vec3 coordv;\nvoid main() { gl_FragColor.rgb = coordv; }");
  Program empty({}, {});
  for (auto* const program : {&typo, &unlinkable, &empty}) {
    EXPECT_FALSE(program->valid());
    EXPECT_FALSE(program->log().empty());
    EXPECT_FALSE(program->set("x", {{1.0}}));
    renderer->clear({0, 0, 0, 0});
    // A white quad times a red multiplier: the color transform must still work when the renderer
    // falls back to its own program.
    renderer->drawQuad({.program = program}, still, {0, 0, 4, 4}, {{1, 0, 0, 1}, {0, 0, 0, 0}});
    EXPECT_EQ(at(1, 1), red);
  }
  EXPECT_NE(typo.log().find("nonsense"), std::string::npos);
  EXPECT_EQ(typo.fault().source, Program::Fault::Source::fragment);
  EXPECT_EQ(typo.fault().line, 2);
  EXPECT_EQ(unlinkable.fault().source, Program::Fault::Source::both);
}

// As the drivers for the common cards write it; only one of them can be tried here.
TEST(ProgramTest, ErrorsOfEveryDriverAreRead) {
  const struct {
    const char* log;
    int line;
    const char* text;
  } cases[] = {
      {"0:12(17): warning: `a' unused\n0:14(3): error: `b' undeclared\n0:15(1): error: more", 14, "`b' undeclared"},
      {"0(12) : warning C7050: \"a\" might be used\n0(14) : error C1503: undefined variable \"b\"\n", 14,
       "undefined variable \"b\""},
      {"WARNING: 0:12: varying deprecated\nERROR: 0:14: 'b' : undeclared identifier \n", 14,
       "'b' : undeclared identifier"},
      {"error: fragment shader input `b' has no matching output", 0,
       "fragment shader input `b' has no matching output"},
      {"Out of memory", 0, "Out of memory"},
      {"", 0, ""}};
  for (const auto& [log, line, text] : cases) {
    const Program::Fault fault = firstError(Program::Fault::Source::both, log);
    EXPECT_EQ(fault.line, line) << log;
    EXPECT_EQ(fault.text, text) << log;
  }
}

TEST_F(RendererTest, RefusesAbsurdTextures) {
  const int most = Texture::maxSize();
  ASSERT_GT(most, 0);
  Texture texture;
  // Zero, negative and too large sizes, each on either side where it matters. Two INT_MAX sides
  // would overflow an int when multiplied, so the sides have to be checked before any area is
  // computed.
  for (const auto& [width, height] :
       {std::pair{0, 4}, {4, 0}, {-1, 4}, {most + 1, 1}, {1, INT_MAX}, {INT_MAX, INT_MAX}, {INT_MIN, 1}}) {
    EXPECT_FALSE(texture.create(width, height)) << width << " x " << height;
    EXPECT_FALSE(texture.valid());
  }
  renderer->drawQuad({.texture = &texture}, still, {0, 0, 4, 4});  // draws nothing
  EXPECT_EQ(at(1, 1), nothing);

  const std::vector<Pixel> row(8, red);
  ASSERT_TRUE(texture.create(4, 4));
  // Areas that leave the 4 x 4 texture on the left, at the bottom and on the right (3 + 2 = 5),
  // and an empty one. With INT_MAX the sum x + width overflows, so the check has to be written
  // without it.
  for (const auto& [x, y, width, height] :
       {std::array{-1, 0, 1, 1}, {0, 4, 1, 1}, {3, 0, 2, 1}, {1, 1, INT_MAX, 1}, {0, 0, 0, 1}}) {
    EXPECT_FALSE(texture.update(x, y, width, height, row[0].data()));
  }
  // Changes the middle four pixels. The corner must stay as create() left it.
  EXPECT_TRUE(texture.update(1, 1, 2, 2, row[0].data(), 4));
  renderer->drawQuad({.texture = &texture}, still, {0, 0, 4, 4});
  EXPECT_EQ(at(0, 0), nothing);
  EXPECT_EQ(at(2, 2), red);
}

// Game objects change and die whenever they like, also between a drawing and its batch's end.
TEST_F(RendererTest, TexturesMayChangeAndDieWhileTheirSpritesWait) {
  auto picture = makeTexture(1, 1, {red});
  renderer->drawQuad({.texture = picture.get()}, still, {0, 0, 1, 1});
  // The first sprite is still waiting when its texture turns blue. It must be drawn before the
  // change, and the second one before the texture dies.
  picture->update(0, 0, 1, 1, blue.data());
  renderer->drawQuad({.texture = picture.get()}, {1, 0, 0, 1, 1, 0}, {0, 0, 1, 1});
  picture.reset();
  EXPECT_EQ(at(0, 0), red);
  EXPECT_EQ(at(1, 0), blue);

  picture = makeTexture(4, 4, std::vector<Pixel>(16, red));
  renderer->pushTarget(*picture);
  renderer->drawQuad({.texture = picture.get()}, still, {0, 0, 4, 4});  // into itself: dropped
  // The texture dies while it is the target. Drawings meant for it have nowhere to go and must not
  // land in the window, which the check after popTarget() shows.
  picture.reset();
  renderer->drawRect(still, {0, 0, 4, 4}, {1, 1, 1, 1});
  renderer->clear({1, 1, 1, 1});
  renderer->popTarget();
  EXPECT_EQ(at(2, 2), nothing);

  picture = makeTexture(1, 1, {green});
  renderer->drawQuad({.texture = picture.get()}, still, {0, 0, 1, 1});
  // No OpenGL context is current on this thread, so update() and create() have to refuse, and the
  // destructor can't delete the texture right there. The main thread still holds a waiting sprite
  // that needs it. join() comes before the pixel is read, so the order is certain.
  std::thread([&] {
    EXPECT_FALSE(picture->update(0, 0, 1, 1, red.data()));
    picture.reset();
    EXPECT_FALSE(Texture().create(1, 1));
  }).join();
  EXPECT_EQ(at(0, 0), green);

  picture = makeTexture(1, 1, {blue});
  auto other = makeTexture(1, 1, {red});
  renderer->drawQuad({.texture = picture.get()}, still, {0, 0, 1, 1});
  // The death of a texture that the waiting sprite doesn't use must leave that sprite's picture
  // alone.
  other.reset();
  EXPECT_EQ(at(0, 0), blue);
}

// Puts overflowing, infinite and NaN values into matrices, sizes, colors and scissors. Turning
// such a float into an int is undefined in C++, so they have to be caught first. Overlay is
// included because it needs the backdrop and takes another path than normal.
TEST_F(RendererTest, WildNumbersDoNoHarm) {
  constexpr float huge = std::numeric_limits<float>::max(), lost = std::nanf("");
  for (const auto mode : {BlendMode::normal, BlendMode::overlay}) {
    for (const float wild : {huge, -huge, lost, INFINITY}) {
      renderer->drawRect({wild, 0, 0, 1, wild, 0}, {0, 0, 4, 4}, {wild, 1, 1, wild}, mode);
      renderer->pushScissor({wild, wild, wild, wild});
      renderer->drawRect({1, 0, 0, 1, 0, wild}, {0, 0, wild, 4}, {1, 1, 1, 1}, mode);
      renderer->popScissor();
    }
  }
  // The wild drawings may have left anything behind, so the check starts from an empty window. It
  // shows that later drawings still work.
  renderer->clear({0, 0, 0, 0});
  renderer->drawRect(still, {0, 0, 4, 4}, {1, 0, 0, 1});
  EXPECT_EQ(at(1, 1), red);
}

TEST(RendererWithoutContextTest, EverythingIsHarmless) {
  // The rest means something only while no renderer is current, so the test stops here otherwise.
  ASSERT_FALSE(Renderer::current());
  Renderer renderer;
  EXPECT_FALSE(renderer.start());
  Texture texture;
  EXPECT_FALSE(texture.create(4, 4));
  Program program("", "");
  EXPECT_FALSE(program.log().empty());
  renderer.beginFrame(8, 8);
  renderer.pushTarget(texture);
  renderer.pushScissor({0, 0, 1, 1});
  // One mode that blends directly and one that needs the backdrop, with a multiplier above 1, so
  // that the different ways of drawing are all tried without a context.
  for (const auto mode : {BlendMode::normal, BlendMode::overlay}) {
    renderer.drawQuad({&texture, &program, mode}, still, {0, 0, 4, 4}, {{2, 1, 1, 1}, {0, 0, 0, 0}});
  }
  renderer.clear({});
  renderer.popTarget();
  renderer.invalidate();
  renderer.endFrame();
  std::uint8_t pixel[4];
  EXPECT_FALSE(renderer.readPixels(0, 0, 1, 1, pixel));
  EXPECT_EQ(renderer.drawCalls(), 0);
}

}  // namespace
}  // namespace openfl::renderer

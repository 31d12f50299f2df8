// Shaders as mods write them, judged by what they draw.
#include <gtest/gtest.h>

#include "flixel/graphics/tile/FlxGraphicsShader.h"
#include "lime/utils/Log.h"
#include "openfl/Screen.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/DrawList.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/filters/ShaderFilter.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"

namespace openfl::display {
namespace {

using flixel::graphics::tile::FlxGraphicsShader;

// For uniforms and attributes that hold numbers. Samplers are stored as ShaderInput, so the tests
// fetch those from data directly.
Ref<ShaderParameter> parameter(const Ref<Shader>& shader, const char* name) {
  return shader->data[name].to<Ref<ShaderParameter>>();
}

// The source is awkward on purpose: a precision word, double spaces, several names in one
// statement, an array, and a varying whose name begins with "uniform". For "weights" the length is
// that of one element, 1, not the 4 of the array.
TEST(ShaderTest, FindsWhatSourcesDeclare) {
  const auto shader = make<GraphicsShader>(R"(#pragma header
    uniform highp vec3  tint; uniform float strength, weights[4] , fade;
    uniform mat3 turn; uniform bool on; uniform ivec2 cell; uniform sampler2D noise;
    varying vec2 uniformity; // not a uniform
    void main() {})");
  const struct {
    const char* name;
    int type, length;
    bool isInt;
  } cases[] = {{"tint", ShaderParameterType::FLOAT3, 3, false},    {"strength", ShaderParameterType::FLOAT, 1, false},
               {"weights", ShaderParameterType::FLOAT, 1, false},  {"fade", ShaderParameterType::FLOAT, 1, false},
               {"turn", ShaderParameterType::MATRIX3X3, 9, false}, {"on", ShaderParameterType::BOOL, 1, false},
               {"cell", ShaderParameterType::INT2, 2, true}};
  for (const auto& [name, type, length, isInt] : cases) {
    const auto found = parameter(shader, name);
    ASSERT_TRUE(found) << name;
    EXPECT_EQ(found->type, type) << name;
    EXPECT_EQ(found->__length, length) << name;
    EXPECT_EQ(found->__isInt, isInt) << name;
    EXPECT_TRUE(found->__isUniform) << name;
  }
  EXPECT_TRUE(shader->data["noise"].to<Ref<ShaderInput>>());
  EXPECT_FALSE(shader->data->has("uniformity"));
  EXPECT_FALSE(parameter(shader, "openfl_Alpha")->__isUniform);

  parameter(shader, "fade")->value = {0.5};
  // "fade" changes from float to vec2. Its type follows the new source while the value set before
  // is carried over.
  shader->glFragmentSource = "uniform vec2 fade; void main() {}"_s;
  EXPECT_EQ(parameter(shader, "fade")->type, ShaderParameterType::FLOAT2);
  EXPECT_EQ(parameter(shader, "fade")->value[0].toFloat(), 0.5) << "a new source keeps the values";
}

class ShaderDrawTest : public ScreenTest {
 protected:
  const Ref<BitmapData> white = make<BitmapData>(4, 4);
  const Ref<geom::Matrix> matrix = make<geom::Matrix>();
  DrawList list;

  // All draws share one matrix and change its tx, so the list has to copy the numbers at once. The
  // bitmap is 4 pixels wide, which is why the tests place their sprites 4 apart.
  void draw(const Ref<Shader>& shader, double x, const geom::ColorTransform* colors = nullptr) {
    matrix->tx = x;
    list.drawQuad({.bitmap = white, .shader = shader}, *matrix, 0, 0, 4, 4, colors);
  }
  // Nothing reaches the screen before this. Clearing the list afterwards keeps the sprites out of
  // the next show().
  void show() {
    list.render(*renderer, {});
    list.clear();
  }
};

// Values change between draws while all five sprites still wait in the list, so each must carry a
// copy of the values it was drawn with.
TEST_F(ShaderDrawTest, EverySpriteHasTheValuesOfItsMoment) {
  const auto shader = make<FlxGraphicsShader>(R"(#pragma header
    uniform vec3 tint; uniform float strength = 1.0; uniform sampler2D other;
    void main() {
      gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv) * vec4(tint * strength, 1.0);
      gl_FragColor.b += texture2D(other, vec2(0.5)).b;
    })");
  const auto blue = make<BitmapData>(1, 1, true, 0xFF000080);
  const auto tint = parameter(shader, "tint");
  tint->value = {1, 0, 0};
  draw(shader, 0);
  // Changes the array in place instead of assigning a new one. Keeping a reference to it would
  // turn the first sprite green as well.
  tint->value.set(0, 0);
  tint->value.set(1, 1);
  draw(shader, 4);
  parameter(shader, "strength")->value = {0.5};
  shader->data["other"].to<Ref<ShaderInput>>()->input = blue;
  // White at alpha 0.5 times tint and strength gives green 0.5 * 0.5 = 0.25, or 64. The 128 of
  // blue is added after the color transform and so isn't halved.
  draw(shader, 8, make<geom::ColorTransform>(1, 1, 1, 0.5));
  // Without an input the texture adds no blue, and without a value strength goes back to the 1.0
  // in the source.
  shader->data["other"].to<Ref<ShaderInput>>()->input = nullptr;
  parameter(shader, "strength")->value = nullptr;
  draw(shader, 12);
  draw(nullptr, 16);
  show();
  EXPECT_EQ(at(1, 1), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(5, 1), (Pixel{0, 255, 0, 255}));
  expectNear(at(9, 1), {0, 64, 128, 128}, "half as strong, half transparent");
  EXPECT_EQ(at(13, 1), (Pixel{0, 255, 0, 255})) << "what the source says, once the value is taken away";
  EXPECT_EQ(at(17, 1), (Pixel{255, 255, 255, 255}));
}

// Values are given as one flat list. {0, 0, 0, 1} fills two vec2, so spots[1].y is the fourth
// number. The first sprite must keep its weights when the second one gets new ones.
TEST_F(ShaderDrawTest, ArraysKeepAllTheirValues) {
  const auto shader = make<FlxGraphicsShader>(R"(#pragma header
    uniform float weights[3]; uniform vec2 spots[2];
    void main() { gl_FragColor = vec4(weights[0], weights[2], spots[1].y, 1.0); })");
  parameter(shader, "weights")->value = {1, 0, 0.5};
  parameter(shader, "spots")->value = {0, 0, 0, 1};
  draw(shader, 0);
  parameter(shader, "weights")->value = {0, 0, 1};
  draw(shader, 4);
  show();
  expectNear(at(1, 1), {255, 128, 255, 255});
  expectNear(at(5, 1), {0, 255, 255, 255});
}

TEST_F(ShaderDrawTest, PlainShadersDrawAsNone) {
  const auto colors = make<geom::ColorTransform>(0.5, 1, 0.2, 0.5, 20, -100, 0, 0);
  draw(nullptr, 0, colors);
  draw(make<GraphicsShader>(), 4, colors);
  draw(make<FlxGraphicsShader>(), 8, colors);
  show();
  // The drawing without a shader sets the standard, so no colors are worked out by hand. The alpha
  // check makes sure that three empty pixels aren't compared with each other.
  const Pixel expected = at(1, 1);
  EXPECT_GT(expected[3], 100);
  expectNear(at(5, 1), expected);
  expectNear(at(9, 1), expected);
}

// Mods find a camera's own coordinates through this, whatever surrounds it in the texture.
TEST_F(ShaderDrawTest, FilterKnowsWhereThePictureIs) {
  const auto shader = make<FlxGraphicsShader>(R"(#pragma header
    uniform vec4 _camSize;
    void main() {
      vec2 pixel = openfl_TextureCoordv * openfl_TextureSize - _camSize.xy;
      bool corner = pixel.x > 0.0 && pixel.y > 0.0 && pixel.x < 2.0 && pixel.y < 2.0;
      gl_FragColor = corner ? vec4(1.0, 0.0, 0.0, 1.0) : texture2D(bitmap, openfl_TextureCoordv);
    })");
  const auto filter = make<filters::ShaderFilter>(shader);
  filter->leftExtension = 5;
  filter->topExtension = 3;
  const auto object = make<Bitmap>(make<BitmapData>(8, 8));
  object->x = 10;
  object->y = 12;
  object->filters = Array<Ref<filters::BitmapFilter>>{filter};
  ScreenCanvas canvas(*renderer);
  object->draw(canvas, {});
  EXPECT_EQ(at(10, 12), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(11, 13), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(12, 12), (Pixel{255, 255, 255, 255}));
  // The left margin belongs to the texture but is empty, so nothing appears beside the object.
  EXPECT_EQ(at(9, 12), (Pixel{0, 0, 0, 0}));
  EXPECT_EQ(parameter(shader, "_camSize")->value[2].toFloat(), 8);

  const auto bitmap = make<BitmapData>(20, 20, true, 0);
  // The same filter without a screen object. _camSize has to follow the new source, whose width is
  // 6, and not keep the 8 from before.
  bitmap->applyFilter(make<BitmapData>(6, 6), nullptr, make<geom::Point>(10.0, 12.0), filter);
  EXPECT_EQ(bitmap->getPixel32(10, 12), static_cast<int>(0xFFFF0000));
  EXPECT_EQ(bitmap->getPixel32(12, 12), -1);
  EXPECT_EQ(parameter(shader, "_camSize")->value[2].toFloat(), 6);
  // Called on the class, not on the local canvas, so the layers kept there don't wait for it to
  // go.
  ScreenCanvas::dropLayers();
}

TEST_F(ShaderDrawTest, BrokenShaderIsLoggedOnceAndDrawsPlainly) {
  int logged = 0;
  // Counts messages that name the second line of the source and the unknown word.
  lime::utils::Log::output = [&](int, const String& text) { logged += text.indexOf("shader:2: `nonsense'"_s) >= 0; };
  const auto broken = make<GraphicsShader>("#pragma header\nvoid main() { gl_FragColor = nonsense; }"_s);
  // A second object with the same source. Together with three frames that makes six draws, but the
  // fault may be logged once, so it has to be remembered by source and not by object.
  const auto same = make<GraphicsShader>("#pragma header\nvoid main() { gl_FragColor = nonsense; }"_s);
  for (int frame = 0; frame < 3; ++frame) {
    renderer->clear({0, 0, 0, 0});
    draw(broken, 0);
    draw(same, 4);
    show();
    EXPECT_EQ(at(1, 1), (Pixel{255, 255, 255, 255}));
  }
  // The logger refers to a local counter and must be taken away before the test returns.
  lime::utils::Log::output = nullptr;
  EXPECT_EQ(logged, 1);
}

}  // namespace
}  // namespace openfl::display

// Shaders from files, as a player and a mod's author see them.
#include "flixel/FlxCamera.h"

#include <functional>

#include "flixel/FlxSprite.h"
#include "flixel/system/frontEnds/SignalFrontEnd.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/shaders/BlendModeEffect.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/shaders/OverlayShader.h"
#include "jivo/backend/shaders/WiggleEffect.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/ShaderResizeFix.h"
#include "lime/utils/Log.h"
#include "openfl/display/Bitmap.h"

namespace jivo::backend::shaders {
namespace {

using assets::Paths;
using flixel::FlxSprite;
using openfl::display::Shader;

struct ShadersTest : ModScreenTest {
  static Ref<FlxSprite> show(const char* image, double x, double y, double width, const Ref<Shader>& shader) {
    auto sprite = make<FlxSprite>(x, y);
    sprite->loadGraphic(Paths::image(image));
    sprite->setGraphicSize(width);
    // Scaling works around the centre of a sprite. Updating the hitbox afterwards makes x and y
    // the top left corner of the scaled picture, which the grids below rely on.
    sprite->updateHitbox();
    sprite->antialiasing = true;
    sprite->shader = shader;
    FlxG::state->add(sprite);
    return sprite;
  }
  static void colors(const std::function<Ref<Shader>()>& shader);
};

TEST_F(ShadersTest, AMistakeIsOneLineAndF5BringsItsRemedy) {
  std::vector<std::string> errors;
  // The hook is global and writes to a local vector, so it is taken back further down, before the
  // vector goes.
  lime::utils::Log::output = [&](int, const String& text) { errors.push_back(text.str()); };
  write("shaders/spot.frag",
        "#pragma header\n\nuniform float strength;\nvoid main() {\n  gl_FragColor = nonsense;\n}\n");
  FlxG::camera->bgColor = 0xff000000;
  const auto shader = make<CustomShader>("spot"_s);
  // Both paths run together without a separator, though this test writes only the .frag file.
  EXPECT_EQ(shader->path, "assets/shaders/spot.fragassets/shaders/spot.vert");
  shader->hset("strength"_s, 1);
  EXPECT_TRUE(errors.empty()) << "nothing is compiled before it is drawn";
  auto sprite = make<FlxSprite>(600, 300);
  sprite->makeGraphic(20, 20, 0xff00ff00);
  sprite->shader = shader;
  FlxG::state->add(sprite);
  frames(3);
  EXPECT_EQ(seen(610, 310), 0x00ff00) << "drawn plainly";
  // Three frames have been drawn with the broken shader, yet it is reported once and not at each
  // drawing.
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_NE(errors[0].find("assets/shaders/spot.frag:5: "), std::string::npos) << errors[0];
  EXPECT_NE(errors[0].find("nonsense"), std::string::npos) << errors[0];
  EXPECT_EQ(errors[0].find('\n'), std::string::npos) << errors[0];

  write("shaders/spot.frag",
        "#pragma header\nuniform float strength;\nvoid main() { gl_FragColor = vec4(strength, 0.0, 0.0, 1.0); }");
  press(SDLK_F5);
  EXPECT_EQ(seen(610, 310), 0xff0000) << "with the value that it had";
  lime::utils::Log::output = nullptr;

  const int before = backend::system::Logs::errorCount();
  sprite->shader = make<CustomShader>("nothing"_s);
  frame();
  EXPECT_EQ(seen(610, 310), 0x00ff00) << "without files it draws plainly";
  EXPECT_EQ(backend::system::Logs::errorCount(), before + 1);
}

// Templates use the old words of the language; so may the files, whatever version they ask for.
TEST_F(ShadersTest, EveryVersionKnowsTheTemplates) {
  // The swizzle proves that the shader ran: red is (1, 0, 0, 1), and its gbra is (0, 0, 1, 1),
  // which is blue. Plain drawing would leave it red.
  write("shaders/both.frag",
        "#pragma header\nvoid main() { gl_FragColor = textureCam(bitmap, getCamPos(openfl_TextureCoordv)).gbra; }");
  write("shaders/both.vert", "#pragma header\nvoid main() {\n#pragma body\n}");
  FlxG::camera->bgColor = 0xff000000;
  for (const char* version : {"110", "120", "130", "150", "330", "330 compatibility"}) {
    auto sprite = make<FlxSprite>(600, 300);
    sprite->makeGraphic(20, 20, 0xffff0000);
    sprite->shader = make<CustomShader>("both"_s, version);
    FlxG::state->add(sprite);
    frames(2);
    EXPECT_EQ(seen(610, 310), 0x0000ff) << version;
    // The next sprite takes the same place. If this one stayed, its blue would show through
    // wherever the next version drew nothing.
    FlxG::state->remove(sprite);
  }
}

TEST_F(ShadersTest, Wiggle) {
  const Ref<WiggleEffectType> types[] = {nullptr,
                                         WiggleEffectType::DREAMY(),
                                         WiggleEffectType::WAVY(),
                                         WiggleEffectType::HEAT_WAVE_HORIZONTAL(),
                                         WiggleEffectType::HEAT_WAVE_VERTICAL(),
                                         WiggleEffectType::FLAG()};
  for (int i = 0; i < 6; ++i) {
    const auto effect = make<WiggleEffect>();
    effect->effectType = types[i];
    effect->waveSpeed = 2;
    effect->waveFrequency = 20;
    effect->waveAmplitude = 0.03;
    // Fixed steps make the picture the same in each run: 60 times 0.016 is 0.96. The waveSpeed of
    // 2 has no part in uTime.
    for (int step = 0; step < 60; ++step) effect->update(0.016);
    EXPECT_NEAR(effect->shader->uTime->value[0].toFloat(), 0.96, 1e-9);
    // Three pictures to a row: for i = 4, x is 20 + 1 * 420 = 440 and y is 100 + 1 * 260 = 360.
    show("menus/titlescreen/town", 20 + i % 3 * 420, 100 + i / 3 * 260, 400, effect->shader);
  }
  frames(2);
  expectPicture("wiggle");
}

// Nothing of it, half, all; then other colours.
void ShadersTest::colors(const std::function<Ref<Shader>()>& shader) {
  int at = 0;
  // The first value needs its u. Without it that literal would be an int while the others, too
  // large for one, are unsigned, and the list would have no single type.
  for (const unsigned color : {0x00ff4010u, 0x80ff4010, 0xffff4010, 0xff808080, 0xff4060ff, 0xffffffff}) {
    // Each colour needs a shader of its own, which is why a function is passed in. The effect
    // keeps its colour in the shader, so a shared one would show the last colour everywhere.
    const auto one = make<BlendModeEffect>(shader(), static_cast<int>(color));
    show("menus/titlescreen/town", 20 + at % 3 * 420, 100 + at / 3 * 260, 400, one->shader);
    show("menus/titlescreen/brevane_logo", 130 + at % 3 * 420, 125 + at / 3 * 260, 180, one->shader);
    ++at;
  }
  frames(2);
}

TEST_F(ShadersTest, Overlay) {
  colors([] { return make<OverlayShader>(); });
  expectPicture("overlay");
}

TEST_F(ShadersTest, AnyShaderWithABlendColor) {
  // The blend colour's alpha decides how much tint there is: none at 0x00, about 0.3 at 0x80 and
  // 0.6 at 0xff. Its rgb is multiplied by the picture's alpha, so clear parts stay clear.
  write("shaders/tint.frag", R"(#pragma header
    uniform vec4 uBlendColor;
    void main() {
      vec4 color = flixel_texture2D(bitmap, openfl_TextureCoordv);
      gl_FragColor = mix(color, vec4(uBlendColor.rgb * color.a, color.a), uBlendColor.a * 0.6);
    })");
  colors([] { return make<CustomShader>("tint"_s); });
  expectPicture("blendcolor");
  EXPECT_THROW(make<BlendModeEffect>(make<WiggleShader>(), 0), Thrown) << "it has none";
}

TEST_F(ShadersTest, AResizeDropsWhatFiltersKept) {
  using utils::ShaderResizeFix;
  FlxG::camera->addShader(make<OverlayShader>());
  const Ref<openfl::display::DisplayObject> owners[] = {Main::instance, FlxG::game, FlxG::camera->flashSprite};
  for (const bool fixes : {false, true}) {
    ShaderResizeFix::doResizeFix = fixes;
    // Each round fills the caches anew, so the second doesn't pass on what the first left. With
    // the fix off they must survive the signal; with it on they must be gone.
    for (const auto& owner : owners) owner->__cacheBitmap = make<openfl::display::Bitmap>();
    FlxG::signals->gameResized->dispatch(1280, 720);
    for (const auto& owner : owners) EXPECT_EQ(!owner->__cacheBitmap, fixes);
  }
}

}  // namespace
}  // namespace jivo::backend::shaders

// What shaders find in their sources, and what scripts may write there.
#include <gtest/gtest.h>

#include "jivo/Game.h"
#include "jivo/backend/shaders/JivoShader.h"
#include "jivo/backend/shaders/ShaderTemplates.h"
#include "jivo/backend/shaders/ShaderTypeException.h"
#include "runtime/Reflect.h"

namespace jivo::backend::shaders {
namespace {

using openfl::display::BitmapData;
using openfl::display::ShaderParameter;

// Keeps the order in which the fields are listed, so the tests below check order as well as
// presence.
std::string names(const Ref<JivoShader>& shader) {
  std::string all;
  for (const String& name : shader->data->fields()) all += (all.empty() ? "" : " ") + name.str();
  return all;
}

// Gives the parameter object itself, not the value in it, so tests can look at its length and type
// or tell whether it was replaced.
Ref<ShaderParameter> parameter(const Ref<JivoShader>& shader, const String& name) {
  return shader->data[name].to<Ref<ShaderParameter>>();
}

TEST(JivoShaderTest, SourcesAreWrittenOut) {
  const auto shader = make<JivoShader>();
  EXPECT_EQ(names(shader),
            "openfl_Alpha openfl_ColorMultiplier openfl_ColorOffset openfl_Position openfl_TextureCoord alpha "
            "colorMultiplier colorOffset openfl_Matrix openfl_HasColorTransform openfl_TextureSize hasColorTransform "
            "bitmap hasTransform _camSize");
  // Kept for comparison: setting the source to null below has to bring this default back.
  const String plain = shader->glFragmentSource;
  shader->glFragmentSource = "// #pragma header\n#pragma body\n#pragma other"_s;
  EXPECT_EQ(shader->get_glFragmentSource(),
            "// "_s + ShaderTemplates::fragHeader + "\n"_s + ShaderTemplates::fragBody + "\n#pragma other"_s);
  shader->glFragmentSource = nullptr;
  EXPECT_EQ(shader->get_glFragmentSource(), plain);
}

TEST(JivoShaderTest, DeclarationsReadAsModsExpect) {
  // The search is by text, not by GLSL grammar. "a, b" gives only a; in "lowp float c" the name
  // found is float; pos counts although it is in a comment after "myuniform". Names starting with
  // gl_ are left out, and so is far, which has two spaces before its type.
  const auto shader = make<JivoShader>(R"(uniform float a, b; uniform lowp float c; uniform float weights[4];
    // myuniform vec2 pos
    uniform int gl_skipped; uniform mat2x3 odd; uniform whatever what; uniform  float far;)"_s,
                                       ""_s);
  EXPECT_EQ(names(shader), "a float weights pos odd what");
  EXPECT_EQ(parameter(shader, "pos"_s)->__length, 2);
  // A type without a known size still gets a parameter, with length 1.
  EXPECT_EQ(parameter(shader, "odd"_s)->__length, 1);
  // Here lowp was read as the type, which matches none, so the type stays empty.
  EXPECT_FALSE(parameter(shader, "float"_s)->type.has_value());
}

TEST(JivoShaderTest, UniformsAreFieldsWithTypes) {
  const auto shader = make<JivoShader>(R"(uniform float amount; uniform int count; uniform bool on;
    uniform vec4 tint; uniform sampler2D noise;)"_s);
  const auto bitmap = make<BitmapData>(1, 1);
  const auto list = Array<Value>{1, 0, 0, 1};
  // Empty means the value was accepted and reads back equal. A value that was silently changed on
  // the way shows up as "reads differently".
  const auto write = [&](const char* name, const Value& value) -> std::string {
    try {
      shader->hset(name, value);
    } catch (const Thrown& thrown) {
      return thrown.value.toString().str();
    }
    return shader->hget(name) == value ? "" : "reads differently";
  };
  // For example, wrong("count", "Float", "Int") is the answer expected when 1.5 is written to an
  // int uniform.
  const auto wrong = [](std::string name, std::string has, std::string want) {
    return "ShaderTypeException - Tried to set the shader uniform \"" + name + "\" as a " + has +
           ", but the shader uniform is a " + want + ".";
  };
  // Whole numbers fit a float uniform, but 1.5 doesn't fit an int one, and Bool and Int don't
  // stand in for each other. A sampler refuses null. Names that aren't uniforms are accepted
  // without a type check.
  const struct {
    const char* name;
    Value value;
    std::string answer;
  } cases[] = {{"amount", 0.5, ""},
               {"amount", 2, ""},
               {"amount", "much"_s, wrong("amount", "String", "Float")},
               {"count", 3, ""},
               {"count", 1.5, wrong("count", "Float", "Int")},
               {"count", true, wrong("count", "Bool", "Int")},
               {"on", true, ""},
               {"on", 1, wrong("on", "Int", "Bool")},
               {"tint", list, ""},
               {"tint", 1, wrong("tint", "Int", "Array")},
               {"noise", bitmap, ""},
               {"noise", "x"_s, wrong("noise", "String", "openfl.display.BitmapData")},
               {"noise", {}, wrong("noise", "null", "openfl.display.BitmapData")},
               {"glslVer", "330"_s, ""},
               {"nowhere", "kept"_s, ""}};
  // The order matters: amount takes 0.5, then 2, then refuses "much", so 2 is what must be left.
  for (const auto& [name, value, answer] : cases) EXPECT_EQ(write(name, value), answer) << name;
  EXPECT_EQ(shader->hget("amount"_s), 2) << "what was refused leaves the value alone";
  EXPECT_EQ(shader->glslVer, "330");
  EXPECT_TRUE(shader->hget("unknown"_s).isNull());

  // Tweens and scripts that ask by name.
  Reflect::setProperty(shader, "amount"_s, 0.25);
  // The property calls reach the value, while field gives the parameter object that holds it.
  EXPECT_EQ(Reflect::getProperty(shader, "amount"_s), 0.25);
  EXPECT_EQ(Reflect::field(shader, "amount"_s).object(), parameter(shader, "amount"_s).get());
}

TEST(JivoShaderTest, AnotherSourceKeepsWhatScriptsSet) {
  const auto shader = make<JivoShader>("uniform float stays; uniform float turns;"_s);
  shader->hset("stays"_s, 0.5);
  // No uniform has this name yet, so the value is simply kept until a source declares one.
  shader->hset("early"_s, 3);
  // Both are fetched before the source changes, to compare them with what is there afterwards.
  const auto stays = parameter(shader, "stays"_s), turns = parameter(shader, "turns"_s);
  shader->glFragmentSource = "uniform float stays; uniform int turns; uniform float early; uniform float fresh;"_s;
  shader->hset("fresh"_s, 4);
  // Same name and type keep the same object, so references to it stay good. A changed type, as for
  // turns, makes a new one.
  EXPECT_EQ(parameter(shader, "stays"_s).get(), stays.get());
  EXPECT_TRUE(shader->__paramFloat.contains(stays)) << "still handed to the program";
  EXPECT_NE(parameter(shader, "turns"_s).get(), turns.get());
  // The 3 set before the declaration has moved into the new parameter.
  EXPECT_EQ(parameter(shader, "early"_s)->value[0], 3);
  EXPECT_EQ(parameter(shader, "fresh"_s)->value[0], 4);
}

TEST(JivoShaderTest, ScriptsExtendShadersAndLearnOfMistakes) {
  Game game;
  game.write("mods/M/shaders/glow.frag", "#pragma header\nuniform float strength;\nvoid main() {}");
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.shaders.WiggleEffect; import jivo.backend.shaders.WiggleEffectType;
    class Glow extends CustomShader { function new(name) this.strength = 0.5; }
    class Own extends JivoShader { function set_glVertexSource(value) { trace("vertex"); return super.set_glVertexSource(value); } }
    class Waves extends WiggleEffect { function update(elapsed) super.update(elapsed * 2); }
    var glow = new Glow("glow"), waves = new Waves(), own = new Own();
    own.glVertexSource = null;
    waves.effectType = WiggleEffectType.FLAG; waves.update(0.25);
    trace(glow.strength + " " + waves.shader.effectType.value + waves.shader.uTime.value);
    glow.strength = "much";
  )");
  game.run("-mod M -nocolor");
  // "vertex" comes once, from the assignment and not from the constructor. The time is 0.5 because
  // Waves doubles the 0.25 before passing it on. The trace comes before the bad assignment, so the
  // error can't hide it.
  EXPECT_EQ(traced(game), "vertex\n0.5 [4][0.5]\n");
  EXPECT_TRUE(game.says("global.hx:10: ShaderTypeException")) << game.output;
}

}  // namespace
}  // namespace jivo::backend::shaders

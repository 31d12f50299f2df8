/*
 * Finds the uniforms, attributes and samplers that GLSL sources declare, keeps an entry for each
 * in "data", and passes the entries' values to the compiled program. A source setter just marks
 * the sources as changed; the next access to "data", or __update() before a draw call, parses
 * them. Parsing drops the program, so __initGL() then compiles a new one or takes it from the
 * context's cache. For drawing, capture() copies the values into a State, and State::apply() hands
 * them to the program.
 */
#include "openfl/display/Shader.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <memory>
#include <string>

#include "lime/utils/Log.h"
#include "openfl/renderer/Program.h"

namespace openfl::display {

using display3D::Context3D;
using display3D::Program3D;

namespace {

struct Word {
  const char* text;
  int type;
  int length;       // number of values; 1 for matrices that aren't square, as mods expect
  int arrayLength;  // columns of a square matrix, else 1
};
using Type = ShaderParameterType;
// Doubles are treated as floats, and unsigned integers as signed ones. A type without an entry
// here, such as the name of a struct, gets a null type in declare() and counts as one float.
constexpr Word words[] = {
    {"bool", Type::BOOL, 1, 1},        {"bvec2", Type::BOOL2, 2, 1},      {"bvec3", Type::BOOL3, 3, 1},
    {"bvec4", Type::BOOL4, 4, 1},      {"float", Type::FLOAT, 1, 1},      {"double", Type::FLOAT, 1, 1},
    {"vec2", Type::FLOAT2, 2, 1},      {"vec3", Type::FLOAT3, 3, 1},      {"vec4", Type::FLOAT4, 4, 1},
    {"dvec2", Type::FLOAT2, 2, 1},     {"dvec3", Type::FLOAT3, 3, 1},     {"dvec4", Type::FLOAT4, 4, 1},
    {"int", Type::INT, 1, 1},          {"uint", Type::INT, 1, 1},         {"ivec2", Type::INT2, 2, 1},
    {"ivec3", Type::INT3, 3, 1},       {"ivec4", Type::INT4, 4, 1},       {"uvec2", Type::INT2, 2, 1},
    {"uvec3", Type::INT3, 3, 1},       {"uvec4", Type::INT4, 4, 1},       {"mat2", Type::MATRIX2X2, 4, 2},
    {"mat2x2", Type::MATRIX2X2, 4, 2}, {"mat2x3", Type::MATRIX2X3, 1, 1}, {"mat2x4", Type::MATRIX2X4, 1, 1},
    {"mat3x2", Type::MATRIX3X2, 1, 1}, {"mat3", Type::MATRIX3X3, 9, 3},   {"mat3x3", Type::MATRIX3X3, 9, 3},
    {"mat3x4", Type::MATRIX3X4, 1, 1}, {"mat4x2", Type::MATRIX4X2, 1, 1}, {"mat4x3", Type::MATRIX4X3, 1, 1},
    {"mat4", Type::MATRIX4X4, 16, 4},  {"mat4x4", Type::MATRIX4X4, 16, 4}};

// Tokenizer for GLSL declarations: reads one word after the other.
class Reader {
 public:
  Reader(std::string_view source, size_t at) : source_(source), at_(at) {}

  static bool isLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }
  // Returns an empty view if the next character that isn't blank can't be part of a word. The view
  // points into the source and is valid as long as the source is.
  std::string_view word() {
    skipBlanks();
    const size_t start = at_;
    while (at_ < source_.size() && isLetter(source_[at_])) ++at_;
    return source_.substr(start, at_ - start);
  }
  // Skips an array size or an initial value. True if the declaration contains a further variable after a comma; word()
  // then returns its name.
  bool nextName() {
    // Commas inside brackets don't separate variables. In "a = vec2(1, 2), b;", the first comma is
    // skipped because open is 1; the second, at 0, leaves at_ just before " b".
    int open = 0;
    for (; at_ < source_.size() && source_[at_] != ';'; ++at_) {
      const char c = source_[at_];
      open += (c == '(' || c == '[') - (c == ')' || c == ']');
      if (c == ',' && open == 0) return ++at_, true;
    }
    return false;
  }
  size_t at() const { return at_; }

 private:
  void skipBlanks() {
    while (at_ < source_.size() && std::isspace(static_cast<unsigned char>(source_[at_]))) ++at_;
  }
  std::string_view source_;
  size_t at_;
};

}  // namespace

void Shader::construct() {
  precisionHint = ShaderPrecision::FULL;
  __glSourceDirty = true;
  data = Record::make();
  __initGL();
}

String Shader::set_glFragmentSource(const String& value) {
  // The "|=" keeps the mark of an earlier change that hasn't been parsed yet, even if this value
  // equals the current one.
  __glSourceDirty |= value != __glFragmentSource;
  return __glFragmentSource = value;
}

String Shader::set_glVertexSource(const String& value) {
  __glSourceDirty |= value != __glVertexSource;
  return __glVertexSource = value;
}

// Adds #line directives, so that compiler errors have the line numbers of the unexpanded source.
String Shader::expand(const String& source, const char* header, const char* body) {
  constexpr std::string_view kMark = "#pragma ";
  const std::string_view text = source.view();
  // Below version 300, "#line" sets the number of its own line; from 300 on, that of the next line.
  const size_t version = text.find("#version ");
  const bool isNew = version != text.npos && std::atoi(text.data() + version + 9) >= 300;
  std::string expanded;
  size_t copied = 0;
  for (size_t at = 0; (at = text.find(kMark, at)) != text.npos; ++at) {
    const std::string_view word = text.substr(at + kMark.size());
    const char* const meaning = word.starts_with("header") ? header : word.starts_with("body") ? body : nullptr;
    if (!meaning) continue;
    const auto line = std::count(text.begin(), text.begin() + static_cast<ptrdiff_t>(at), '\n') + 1 + isNew;
    expanded.append(text, copied, at - copied).append(meaning).append("\n#line " + std::to_string(line));
    copied = at + kMark.size() + (meaning == header ? 6 : 4);
  }
  return expanded.append(text, copied);
}

// ---- Declarations

Record Shader::get_data() {
  readSources();
  return data.value;
}

// Parses both sources unless that has been done since the last change; __paramBool is null until
// the first time. The lists are rebuilt, but "data" keeps its old entries. Those that the new
// sources don't declare stay out of the lists, so capture() no longer passes them on.
void Shader::readSources() {
  if (!__glVertexSource || !__glFragmentSource || !data.value || (!__glSourceDirty && __paramBool)) return;
  __glSourceDirty = false;
  program = nullptr;
  __inputBitmapData = Array<Ref<ShaderInput>>::make();
  __paramBool = Array<Ref<ShaderParameter>>::make();
  __paramFloat = Array<Ref<ShaderParameter>>::make();
  __paramInt = Array<Ref<ShaderParameter>>::make();
  __processGLData(__glVertexSource, "attribute"_s);
  __processGLData(__glVertexSource, "uniform"_s);
  __processGLData(__glFragmentSource, "uniform"_s);
}

void Shader::__initGL() {
  readSources();
  if (!__paramBool || !__context || program) return;

  const String vertex = complete(__glVertexSource), fragment = complete(__glFragmentSource);
  // Shaders with the same sources share one program. A program that failed to compile is cached
  // too, so its error isn't logged again for the same sources.
  const String key = vertex + fragment;
  program = __context->__programs[key];
  if (!program) __context->__programs.set(key, program = __createGLProgram(vertex, fragment));
  glProgram = program->program ? static_cast<int>(program->program->name()) : 0;
  // Needed for a cached program as well, because the indexes are stored in this shader's own
  // entries.
  for (const Ref<ShaderInput>& input : __inputBitmapData) input->index = program->getUniformLocation(input->name);
  for (const auto& list : {__paramBool, __paramFloat, __paramInt})
    for (const Ref<ShaderParameter>& one : list)
      one->index = one->__isUniform ? program->getUniformLocation(one->name) : program->getAttributeLocation(one->name);
}

String Shader::complete(const String& source) const {
  return source.indexOf("#version"_s) < 0 ? "#version 120\n#line 0\n"_s + source : source;
}

String Shader::place(bool fragment, int line) const {
  return String(fragment ? "A fragment shader:" : "A vertex shader:") + std::to_string(line);
}

void Shader::__processGLData(const String& source, const String& storageType) {
  const std::string_view text = source.view(), storage = storageType.view();
  // An empty text would be found at the same position again and again, and the loop would not end.
  if (storage.empty()) return;
  for (size_t at = 0; (at = text.find(storage, at)) != std::string_view::npos;) {
    // The keyword has to be a whole word: "uniformScale" and "my_uniform" don't begin a
    // declaration.
    const bool begins = at == 0 || !Reader::isLetter(text[at - 1]);
    at += storage.size();
    if (!begins || at >= text.size() || Reader::isLetter(text[at])) continue;
    Reader reader(text, at);
    std::string_view type = reader.word();
    if (type == "lowp" || type == "mediump" || type == "highp") type = reader.word();
    // One declaration can have several variables of the same type, as in "uniform float a[2], b;".
    // Built-in names, which start with "gl_", get no entry.
    do {
      const std::string_view name = reader.word();
      if (!name.empty() && !name.starts_with("gl_")) declare(type, name, storage == "uniform");
    } while (reader.nextName());
    at = reader.at();
  }
}

// Creates or updates the entry for one variable and adds it to the list for its kind. A uniform
// that both sources declare arrives here twice; the contains() checks keep it from being listed
// twice.
void Shader::declare(std::string_view type, std::string_view name, bool uniform) {
  const String key = String::intern(name);
  // Keeps a value that a script has set before any source declared the variable.
  const Value present = data.value[key];
  // Covers sampler2D, samplerCube and the like. A bitmap that a script has put directly into
  // "data" becomes the input of the new entry.
  if (type.starts_with("sampler")) {
    Ref<ShaderInput> input = present.to<Ref<ShaderInput>>();
    if (!input) {
      input = make<ShaderInput>();
      input->name = key;
      input->input = present.to<Ref<BitmapData>>();
      data.value.set(key, input);
    }
    input->__isUniform = uniform;
    if (!__inputBitmapData.contains(input)) __inputBitmapData.push(input);
    if (name == "bitmap") __bitmap = input;
    if (name == "openfl_Texture") __texture = input;
    return;
  }

  const auto* const word = std::find_if(std::begin(words), std::end(words), [&](auto& w) { return w.text == type; });
  const bool known = word != std::end(words);
  // If the shader's source is replaced, parameters that it still declares keep their values.
  Ref<ShaderParameter> parameter = present.to<Ref<ShaderParameter>>();
  // An entry isn't reused if the type has changed, since the size of __uniformMatrix depends on
  // the type. The new entry takes over the old value.
  if (!parameter || parameter->type != (known ? Null<int>(word->type) : Null<int>())) {
    Array<Value> value = parameter ? parameter->value : present.to<Array<Value>>();
    // A script may have set a plain number or boolean: 0.5 becomes [0.5].
    if (present.isNumber() || present.isBool()) value = {present};
    parameter = make<ShaderParameter>();
    parameter->name = key;
    parameter->value = value;
    data.value.set(key, parameter);
  }
  ShaderParameter& one = *parameter;
  one.type = known ? Null<int>(word->type) : Null<int>();
  one.__length = known ? word->length : 1;
  one.__arrayLength = known ? word->arrayLength : 1;
  one.__isUniform = uniform;
  // These comparisons rely on the order of the constants in ShaderParameterType: booleans from 0
  // to 3, integers from 8 to 11. Floats, matrices and unknown types remain for __isFloat.
  one.__isBool = known && word->type <= Type::BOOL4;
  one.__isInt = known && word->type >= Type::INT && word->type <= Type::INT4;
  one.__isFloat = !one.__isBool && !one.__isInt;
  if (one.__isFloat && !one.__uniformMatrix) {
    one.__uniformMatrix = Array<double>::make();
    for (int i = 0; i < one.__arrayLength * one.__arrayLength; ++i) one.__uniformMatrix.push(0);
  }
  auto& list = one.__isBool ? __paramBool : one.__isInt ? __paramInt : __paramFloat;
  if (!list.contains(parameter)) list.push(parameter);

  const std::pair<const char*, Ref<ShaderParameter>*> slots[] = {{"openfl_Alpha", &__alpha},
                                                                 {"openfl_ColorMultiplier", &__colorMultiplier},
                                                                 {"openfl_ColorOffset", &__colorOffset},
                                                                 {"openfl_HasColorTransform", &__hasColorTransform},
                                                                 {"openfl_Matrix", &__matrix},
                                                                 {"openfl_Position", &__position},
                                                                 {"openfl_TextureCoord", &__textureCoord},
                                                                 {"openfl_TextureSize", &__textureSize}};
  for (const auto& [slot, where] : slots)
    if (name == slot) *where = parameter;
}

// ---- Drawing

// Requests the compatibility profile for "#version 150" and later. The default there is the core profile, which lacks
// "attribute" and "texture2D": "#pragma header" uses both, and some drivers would reject the shader.
static std::string withCompatibilityProfile(const String& source) {
  std::string text = source.str();
  // If there is no "#version ", npos + 9 wraps around to 8, which the next line detects.
  const size_t number = text.find("#version ") + 9;
  if (number < 9 || std::atoi(text.c_str() + number) < 150) return text;
  const size_t end = text.find_first_not_of("0123456789", number);
  // Adds the profile if nothing but blanks follows the number: "#version 330" becomes "#version
  // 330 compatibility", while "#version 330 core" and "#version 300 es" stay as they are.
  if (text.find_first_not_of(" \t\r", end) == text.find('\n', end)) text.insert(end, " compatibility");
  return text;
}

// Returns an object even if compiling fails. Its program is then invalid, which State::apply()
// checks before it passes any values.
Ref<Program3D> Shader::__createGLProgram(const String& vertexSource, const String& fragmentSource) {
  using lime::utils::Log;
  auto made = make<Program3D>();
  made->program = std::make_unique<renderer::Program>(withCompatibilityProfile(vertexSource),
                                                      withCompatibilityProfile(fragmentSource));
  if (made->program->valid()) return made;
  const auto& [source, line, text] = made->program->fault();
  Log::error(place(source != renderer::Program::Fault::Source::vertex, line) + ": "_s + text, "openfl.display.Shader");
  Log::verbose(made->program->log() + "\n"_s + vertexSource + "\n"_s + fragmentSource, "openfl.display.Shader");
  return made;
}

void Shader::__update() {
  if (!__context) __context = Context3D::current();
  if (__context && (!program || __glSourceDirty)) __initGL();
}

// Fills a state that may have been used before. Attributes and variables that the program doesn't
// use (index -1) are left out.
void Shader::capture(State& state) {
  __update();
  state.program = program;
  state.values.clear();
  state.inputs.clear();
  if (!program) return;
  for (const auto* const list : {&__paramBool, &__paramInt, &__paramFloat}) {
    for (const Ref<ShaderParameter>& one : *list) {
      if (one->index < 0 || !one->__isUniform) continue;
      const int count = one->value ? one->value.length() : 0;
      // A vec2 with index 3 and the value [0.5, 1] is stored as 3, 2, 0.5, 1. A uniform without a
      // value is stored with a count of 0.
      state.values.insert(state.values.end(), {static_cast<double>(one->index), static_cast<double>(count)});
      for (int i = 0; i < count; ++i) state.values.push_back(one->value.object()->at(i).toFloat());
    }
  }
  for (const Ref<ShaderInput>& input : __inputBitmapData) {
    if (input->index < 0) continue;
    state.inputs.push_back({input->index, input->input, input->filter != display3D::Context3DTextureFilter::NEAREST,
                            input->wrap != display3D::Context3DWrapMode::CLAMP});
  }
}

renderer::Program* Shader::State::apply() const {
  renderer::Program* const target = program ? program->program.get() : nullptr;
  if (!target || !target->valid()) return nullptr;
  for (size_t i = 0; i + 1 < values.size();) {
    const auto count = static_cast<size_t>(values[i + 1]);
    // The pointer is &values[i] + 2 rather than &values[i + 2]: if the last uniform has no values,
    // i + 2 equals the size of the vector and isn't a valid subscript.
    target->set(static_cast<int>(values[i]), {&values[i] + 2, count});
    i += 2 + count;
  }
  for (const Input& input : inputs)
    target->setTexture(input.index, input.bitmap ? input.bitmap->texture() : nullptr, input.smooth, input.repeat);
  return target;
}

renderer::Program* Shader::prepareProgram() {
  State state;
  capture(state);
  return state.apply();
}

}  // namespace openfl::display

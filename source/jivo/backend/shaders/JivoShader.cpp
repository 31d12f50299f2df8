#include "jivo/backend/shaders/JivoShader.h"

#include <algorithm>
#include <cctype>

#include "jivo/backend/shaders/ShaderTemplates.h"
#include "jivo/backend/shaders/ShaderTypeException.h"
#include "runtime/Advice.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::backend::shaders {

using openfl::display::BitmapData;
using openfl::display::Shader;
using openfl::display::ShaderInput;
using openfl::display::ShaderParameter;
using openfl::display::ShaderPrecision;

// Filled once during static initialization. hget() and hset() don't consult this list, but ask the
// class itself.
const Array<String> JivoShader::__instanceFields = [] {
  auto names = Array<String>::make();
  for (const String& name : classOf<JivoShader>()->memberNames()) names.push(name);
  return names;
}();

void JivoShader::construct(const String& frag, const String& vert, const String& version) {
  set_glFragmentSource(frag);
  set_glVertexSource(vert);
  // complete() reads this version, so it is stored before the base construct() runs. The sources
  // are set earlier for the same reason: that call is given none.
  glslVer = version;
  FlxGraphicsShader::construct();
}

// ---- Sources

static String fill(const String& source, const String& header, const String& body) {
  // The header goes in first, so a body marker inside the header text would be expanded as well. A
  // source without markers stays unchanged.
  return StringTools::replace(StringTools::replace(source, "#pragma header"_s, header), "#pragma body"_s, body);
}

String JivoShader::set_glFragmentSource(const String& value) {
  return Shader::set_glFragmentSource(fill(value ? value : ShaderTemplates::defaultFragmentSource,
                                           ShaderTemplates::fragHeader, ShaderTemplates::fragBody));
}

String JivoShader::set_glVertexSource(const String& value) {
  return Shader::set_glVertexSource(fill(value ? value : ShaderTemplates::defaultVertexSource,
                                         ShaderTemplates::vertHeader, ShaderTemplates::vertBody));
}

// GLSL requires "#version" ahead of any other statement, so the prefix comes before the whole
// source. lineOf() measures this prefix by completing an empty source, so its length may change
// freely.
String JivoShader::complete(const String& source) const {
  const char* const precision = precisionHint == ShaderPrecision::FULL ? R"(#ifdef GL_FRAGMENT_PRECISION_HIGH
				precision highp float;
				#else
				precision mediump float;
				#endif)"
                                                                       : "precision lowp float;";
  return "#version "_s + glslVer + "\n#ifdef GL_ES\n\t\t\t\t"_s + precision + "\n\t\t\t\t#endif\n\t\t\t\t"_s + source;
}

String JivoShader::place(bool fragment, int line) const { return Shader::place(fragment, lineOf(fragment, line)); }

int JivoShader::lineOf(bool fragment, int line) const {
  const auto linesIn = [](std::string_view text) {
    return static_cast<int>(std::count(text.begin(), text.end(), '\n'));
  };
  const std::string_view text = (fragment ? __glFragmentSource : __glVertexSource).view();
  line -= linesIn(complete(""_s).view());
  int written = line;
  for (const String& block : {fragment ? ShaderTemplates::fragHeader : ShaderTemplates::vertHeader,
                              fragment ? ShaderTemplates::fragBody : ShaderTemplates::vertBody}) {
    // Offsets are compared with "line", not "written", because both refer to the expanded text.
    // The clamp makes a line inside a block map to its marker's line, and a block further down
    // subtract nothing.
    for (size_t at = 0; (at = text.find(block.view(), at)) != text.npos; at += block.view().size())
      written -= std::clamp(line - 1 - linesIn(text.substr(0, at)), 0, linesIn(block.view()));
  }
  return std::max(written, 1);
}

void JivoShader::__processGLData(const String& source, const String& storageType) {
  const std::string_view text = source.view(), storage = storageType.view();
  const auto word = [&](size_t from, bool underscores) {
    size_t end = from;
    while (end < text.size() &&
           (std::isalnum(static_cast<unsigned char>(text[end])) || (underscores && text[end] == '_')))
      ++end;
    return text.substr(from, end - from);
  };
  // An empty keyword matches without advancing, so the loop below might never end.
  if (storage.empty()) return;
  // After a mismatch the search resumes right behind the keyword. For "uniform float a, b;" only
  // "a" is declared, since the name ends at the comma.
  for (size_t at = 0; (at = text.find(storage, at)) != text.npos;) {
    at += storage.size();
    if (at >= text.size() || text[at] != ' ') continue;
    const std::string_view type = word(at + 1, false);
    const size_t gap = at + 1 + type.size();
    if (type.empty() || gap >= text.size() || text[gap] != ' ') continue;
    const std::string_view name = word(gap + 1, true);
    if (name.empty()) continue;
    at = gap + 1 + name.size();
    // Names starting with "gl_" are reserved for GLSL built-ins, so they get no entry.
    if (!name.starts_with("gl_")) declare(type, name, storage == "uniform");
  }
}

// ---- Uniforms as fields

static Class* classOfValue(const Value& value) {
  if (value.isInt()) return classOf<IntType>();
  if (value.isFloat()) return classOf<FloatType>();
  return value.isBool() ? classOf<BoolType>() : Reflect::classOf(value);
}

static void demand(Class* want, const String& name, const Value& value) {
  if (!Std::isOfType(value, want)) throwValue(make<ShaderTypeException>(name, classOfValue(value), want));
}

// Class members win over uniforms of the same name. A parameter with several components is
// returned as its array, a single one as its first element, or as an empty value while nothing has
// been set.
Value JivoShader::hget(const String& name) {
  if (classOf<JivoShader>()->member(name)) return Reflect::getProperty(this, name);
  const Value entry = get_data()[name];
  if (auto* parameter = objectAs<ShaderParameter>(entry.object())) {
    if (parameter->__length > 1) return parameter->value;
    return parameter->value ? parameter->value[0] : Value();
  }
  if (auto* input = objectAs<ShaderInput>(entry.object())) return input->input;
  return entry;
}

Value JivoShader::hset(const String& name, const Value& value) {
  if (classOf<JivoShader>()->member(name)) {
    Reflect::setProperty(this, name, value);
    return value;
  }
  Record uniforms = get_data();
  const Value entry = uniforms[name];
  if (auto* parameter = objectAs<ShaderParameter>(entry.object())) {
    // Several components need an array, but its length isn't checked here. A single value is
    // checked against the uniform's type and then wrapped in an array of one.
    if (parameter->__length > 1) {
      demand(classOf<ArrayObject>(), name, value);
      parameter->value = value.to<Array<Value>>();
    } else {
      demand(parameter->__isInt    ? classOf<IntType>()
             : parameter->__isBool ? classOf<BoolType>()
                                   : classOf<FloatType>(),
             name, value);
      parameter->value = {value};
    }
  } else if (auto* input = objectAs<ShaderInput>(entry.object())) {
    demand(classOf<BitmapData>(), name, value);
    input->input = value.to<Ref<BitmapData>>();
  } else {
    // Has to run before set(), which adds the name. An unknown name is therefore reported on its
    // first write, then stored and readable through hget().
    if (!uniforms.has(name)) advise("The shader has no uniform \""_s + name + "\""_s);
    uniforms.set(name, value);
  }
  return value;
}

bool JivoShader::readOwn(const String& name, bool accessors, Value& value) {
  const Record uniforms = get_data();
  // There may be no data record yet. False tells the caller that the name isn't a uniform here.
  if (!uniforms || !uniforms.has(name)) return false;
  value = accessors ? hget(name) : uniforms[name];
  return true;
}

// Claims every name, because hset() handles class members as well as uniforms.
bool JivoShader::writeOwn(const String& name, bool, const Value& value) {
  hset(name, value);
  return true;
}

}  // namespace jivo::backend::shaders

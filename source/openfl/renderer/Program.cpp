/*
 * Compiles a pair of GLSL sources, lists the variables of the linked program, and keeps the values
 * of its settable uniforms in main memory. set and setTexture change only this copy, after drawing
 * a batch that still relies on the old values. Linked::use uploads the changed values when the
 * renderer activates the program, so a uniform set many times between two draws is sent once. If
 * compiling or linking fails, linked_ stays null, which the other methods check, and fault_ holds
 * the reason.
 */
#include "openfl/renderer/Program.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <sstream>
#include <utility>

#include "openfl/renderer/DeferredDelete.h"
#include "openfl/renderer/Linked.h"
#include "openfl/renderer/Renderer.h"
#include "runtime/EReg.h"

namespace openfl::renderer {

namespace {

using Kind = Variable::Kind;

// Follows GLSL's order for matrices: a mat2x3 has 2 columns and 3 rows.
struct Shape {
  Kind kind;
  int columns, rows;
};

Shape shapeOf(GLenum type) {
  switch (type) {
    case GL_FLOAT: return {Kind::number, 1, 1};
    case GL_FLOAT_VEC2: return {Kind::number, 1, 2};
    case GL_FLOAT_VEC3: return {Kind::number, 1, 3};
    case GL_FLOAT_VEC4: return {Kind::number, 1, 4};
    case GL_INT: return {Kind::integer, 1, 1};
    case GL_INT_VEC2: return {Kind::integer, 1, 2};
    case GL_INT_VEC3: return {Kind::integer, 1, 3};
    case GL_INT_VEC4: return {Kind::integer, 1, 4};
    case GL_BOOL: return {Kind::boolean, 1, 1};
    case GL_BOOL_VEC2: return {Kind::boolean, 1, 2};
    case GL_BOOL_VEC3: return {Kind::boolean, 1, 3};
    case GL_BOOL_VEC4: return {Kind::boolean, 1, 4};
    case GL_FLOAT_MAT2: return {Kind::number, 2, 2};
    case GL_FLOAT_MAT2x3: return {Kind::number, 2, 3};
    case GL_FLOAT_MAT2x4: return {Kind::number, 2, 4};
    case GL_FLOAT_MAT3x2: return {Kind::number, 3, 2};
    case GL_FLOAT_MAT3: return {Kind::number, 3, 3};
    case GL_FLOAT_MAT3x4: return {Kind::number, 3, 4};
    case GL_FLOAT_MAT4x2: return {Kind::number, 4, 2};
    case GL_FLOAT_MAT4x3: return {Kind::number, 4, 3};
    case GL_FLOAT_MAT4: return {Kind::number, 4, 4};
    case GL_SAMPLER_1D:
    case GL_SAMPLER_2D:
    case GL_SAMPLER_3D:
    case GL_SAMPLER_CUBE: return {Kind::sampler, 1, 1};
    // Types not listed above, such as unsigned integers, become "other", and Program::set refuses
    // them.
    default: return {Kind::other, 1, 1};
  }
}

// Uploads to the program that is current, so Linked::use activates its program first.
void send(const Variable& variable, const double* values) {
  constexpr int most = 4096;  // size of the buffers; of larger uniform arrays, only the first elements are uploaded
  float numbers[most];
  GLint integers[most];
  const int size = std::min(variable.size(), most), at = variable.location;
  // Counts whole elements only: for a long array of mat3, 4096 / 9 gives 455 elements, so 4095
  // values are sent.
  const int count = size / (variable.columns * variable.rows);
  if (variable.kind == Kind::number) {
    std::copy_n(values, size, numbers);
    // Columns and rows form a two-digit key, such as 23 for a mat2x3. GL_FALSE means that the
    // values already lie column by column.
    switch (variable.columns * 10 + variable.rows) {
      case 11: return glUniform1fv(at, count, numbers);
      case 12: return glUniform2fv(at, count, numbers);
      case 13: return glUniform3fv(at, count, numbers);
      case 14: return glUniform4fv(at, count, numbers);
      case 22: return glUniformMatrix2fv(at, count, GL_FALSE, numbers);
      case 23: return glUniformMatrix2x3fv(at, count, GL_FALSE, numbers);
      case 24: return glUniformMatrix2x4fv(at, count, GL_FALSE, numbers);
      case 32: return glUniformMatrix3x2fv(at, count, GL_FALSE, numbers);
      case 33: return glUniformMatrix3fv(at, count, GL_FALSE, numbers);
      case 34: return glUniformMatrix3x4fv(at, count, GL_FALSE, numbers);
      case 42: return glUniformMatrix4x2fv(at, count, GL_FALSE, numbers);
      case 43: return glUniformMatrix4x3fv(at, count, GL_FALSE, numbers);
      case 44: return glUniformMatrix4fv(at, count, GL_FALSE, numbers);
    }
  }
  for (int i = 0; i < size; ++i) {
    // NaN becomes 0 and huge values are clamped, because converting a double that doesn't fit into
    // an int is undefined behaviour.
    const double value = values[i] == values[i] ? values[i] : 0;
    integers[i] = variable.kind == Kind::boolean ? value != 0
                                                 : static_cast<GLint>(std::clamp(value, -2147483648.0, 2147483647.0));
  }
  switch (variable.rows) {
    case 1: return glUniform1iv(at, count, integers);
    case 2: return glUniform2iv(at, count, integers);
    case 3: return glUniform3iv(at, count, integers);
    case 4: return glUniform4iv(at, count, integers);
  }
}

using GetSize = void (*)(GLuint, GLenum, GLint*);
using GetLog = void (*)(GLuint, GLsizei, GLsizei*, GLchar*);

// Takes the two getters as parameters, because OpenGL has separate functions for the logs of
// shaders and of programs.
void appendLog(std::string& log, GLuint object, GetSize getSize, GetLog getLog) {
  GLint size = 0;
  getSize(object, GL_INFO_LOG_LENGTH, &size);
  // The length includes the terminating null character, so 1 also means an empty log.
  if (size <= 1) return;
  std::string text(size, '\0');
  getLog(object, size, &size, text.data());
  // getLog has replaced size with the length without the null character.
  text.resize(size);
  if (!log.empty() && log.back() != '\n') log += '\n';
  log += text;
}

// Reads the default value of a uniform: its initialiser in the GLSL source.
void readInitial(GLuint program, const Variable& variable, double* values) {
  const int size = variable.columns * variable.rows;
  for (int i = 0; i < variable.count; ++i) {
    // glGetUniformfv reads a single element, so an array is read as "name[0]", "name[1]" and so
    // on.
    const std::string element = variable.name + (variable.count > 1 ? "[" + std::to_string(i) + "]" : "");
    // 16 floats are enough for the largest type, a 4x4 matrix.
    float numbers[16] = {};
    glGetUniformfv(program, glGetUniformLocation(program, element.c_str()), numbers);
    std::copy_n(numbers, size, values + i * size);
  }
}

// reflect leaves these names out, so Program::find doesn't return them and a mod can't overwrite
// what the renderer sets.
bool isSetByRenderer(std::string_view uniform) {
  constexpr std::string_view names[] = {
      "openfl_Matrix", "openfl_TextureSize", "hasTransform", "openfl_HasColorTransform", "hasColorTransform",
      "bitmap",        "openfl_Texture"};
  return std::find(std::begin(names), std::end(names), uniform) != std::end(names);
}

std::vector<Variable> reflect(GLuint program, bool uniforms) {
  GLint count = 0, longest = 0;
  glGetProgramiv(program, uniforms ? GL_ACTIVE_UNIFORMS : GL_ACTIVE_ATTRIBUTES, &count);
  glGetProgramiv(program, uniforms ? GL_ACTIVE_UNIFORM_MAX_LENGTH : GL_ACTIVE_ATTRIBUTE_MAX_LENGTH, &longest);
  std::vector<Variable> all;
  std::string buffer(longest + 1, '\0');
  for (GLint i = 0; i < count; ++i) {
    GLsizei length = 0;
    GLint size = 0;
    GLenum type = 0;
    (uniforms ? glGetActiveUniform : glGetActiveAttrib)(program, i, longest + 1, &length, &size, &type, buffer.data());
    Variable variable;
    variable.name.assign(buffer, 0, length);
    variable.location = uniforms ? glGetUniformLocation(program, variable.name.c_str())
                                 : glGetAttribLocation(program, variable.name.c_str());
    // Skips built-in variables (gl_…) and uniforms that only the renderer may set.
    if (variable.location < 0 || (uniforms && isSetByRenderer(variable.name))) continue;
    // OpenGL reports an array under the name of its first element. Without the suffix, find
    // accepts the name as the shader declares it.
    if (variable.name.ends_with("[0]")) variable.name.resize(variable.name.size() - 3);
    const auto [kind, columns, rows] = shapeOf(type);
    variable.kind = kind;
    variable.columns = columns;
    variable.rows = rows;
    variable.count = size;
    all.push_back(std::move(variable));
  }
  return all;
}

}  // namespace

// Each driver formats errors differently: "0:12(7): error: …", "0(12) : error C1503: …", "ERROR: 0:12: …".
Program::Fault firstError(Program::Fault::Source source, const std::string& log) {
  auto parts = make<EReg>(
      "^(?:ERROR:\\s*)?(?:\\d+\\s*[:(]\\s*(\\d+)\\)?(?:\\(\\d+\\))?\\s*:\\s*)?(?:error[^:]*:\\s*)?(.*?)\\s*$", "i");
  auto error = make<EReg>("error", "i");
  std::istringstream lines(log);
  std::string line, first;
  while (std::getline(lines, line)) {
    const bool names = error->match(line);
    // Keeps the first line that isn't empty until a line mentions an error, because warnings may
    // come before it.
    if (first.empty() || names) first = line;
    if (names) break;
  }
  parts->match(first);
  return {source, std::atoi(parts->matched(1).str().c_str()), parts->matched(2).str()};
}

Program::Program(std::string_view vertexSource, std::string_view fragmentSource) {
  // OpenGL functions need a context on the calling thread, so without one nothing is created and
  // the program stays invalid.
  if (!Renderer::current()) {
    fault_.text = log_ = "There is no graphics context.";
    return;
  }
  const GLuint name = glCreateProgram();
  for (const auto& [kind, source] :
       {std::pair{GL_VERTEX_SHADER, vertexSource}, std::pair{GL_FRAGMENT_SHADER, fragmentSource}}) {
    const GLuint shader = glCreateShader(kind);
    // An empty string_view may hold a null pointer. The length is passed too, because a
    // string_view needn't end with a null character.
    const char* const text = source.data() ? source.data() : "";
    const auto length = static_cast<GLint>(source.size());
    glShaderSource(shader, 1, &text, &length);
    glCompileShader(shader);
    std::string log;
    appendLog(log, shader, glGetShaderiv, glGetShaderInfoLog);
    log_ += log;
    GLint compiled = GL_FALSE;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    // Only the first fault is kept, so an error in the vertex shader isn't replaced by one in the
    // fragment shader.
    if (!compiled && fault_.text.empty()) {
      const bool isVertex = kind == GL_VERTEX_SHADER;
      fault_ = firstError(isVertex ? Fault::Source::vertex : Fault::Source::fragment, log);
    }
    glAttachShader(name, shader);
    // This only marks the shader: OpenGL frees it when the program it is attached to is deleted.
    glDeleteShader(shader);
  }
  // Fixed locations let the same vertex arrays serve every program. They take effect at linking,
  // so they must be bound before glLinkProgram; names that a shader doesn't declare do no harm.
  constexpr std::pair<Attribute, const char*> places[] = {
      {position, "openfl_Position"}, {coordinate, "openfl_TextureCoord"}, {alpha, "alpha"},
      {plainAlpha, "openfl_Alpha"},  {multiplier, "colorMultiplier"},     {plainMultiplier, "openfl_ColorMultiplier"},
      {offset, "colorOffset"},       {plainOffset, "openfl_ColorOffset"}};
  for (const auto& [place, attribute] : places) glBindAttribLocation(name, place, attribute);
  glLinkProgram(name);
  GLint linked = GL_FALSE;
  glGetProgramiv(name, GL_LINK_STATUS, &linked);
  std::string log;
  appendLog(log, name, glGetProgramiv, glGetProgramInfoLog);
  log_ += log;
  if (!linked) {
    glDeleteProgram(name);
    if (log_.empty()) log_ = log = "The program could not be linked.";
    // A compile error also makes linking fail, and says more about the cause, so a fault found
    // earlier stays.
    if (fault_.text.empty()) fault_ = firstError(Fault::Source::both, log);
    return;
  }

  linked_ = std::make_shared<Linked>();
  auto& all = *linked_;
  all.name = name;
  all.uniforms = reflect(name, true);
  all.attributes = reflect(name, false);
  std::size_t size = 0;
  // Places the values of all uniforms in one array. A vec3, a float and a mat4 get the offsets 0,
  // 3 and 4, and size ends at 20.
  for (const auto& uniform : all.uniforms) {
    all.offsets.push_back(size);
    size += uniform.size();
  }
  all.initial.resize(size);
  for (std::size_t i = 0; i < all.uniforms.size(); ++i) {
    const auto& uniform = all.uniforms[i];
    if (uniform.kind != Kind::sampler) readInitial(name, uniform, &all.initial[all.offsets[i]]);
  }
  // No uniform is marked as changed, because the linked program already holds these defaults.
  all.values = all.initial;
  all.changed.resize(all.uniforms.size());

  const auto locate = [&](const char* uniform) { return glGetUniformLocation(name, uniform); };
  all.projection = locate("openfl_Matrix");
  all.textureSize = locate("openfl_TextureSize");
  all.hasTransform = locate("hasTransform");
  all.hasColorTransforms[0] = locate("hasColorTransform");
  all.hasColorTransforms[1] = locate("openfl_HasColorTransform");
  const auto declares = [&](const char* attribute) { return glGetAttribLocation(name, attribute) >= 0; };
  all.hasBothAlphas = declares("alpha") && declares("openfl_Alpha");

  // glUniform1i acts on the current program. Restoring the previous one afterwards keeps the
  // renderer's cached program true.
  GLint previous = 0;
  glGetIntegerv(GL_CURRENT_PROGRAM, &previous);
  glUseProgram(name);
  if (all.hasTransform >= 0) glUniform1i(all.hasTransform, GL_TRUE);
  for (int i = 0; i < static_cast<int>(all.uniforms.size()); ++i) {
    const auto& uniform = all.uniforms[i];
    if (uniform.kind != Kind::sampler) continue;
    // Each sampler gets a texture unit of its own. In unit 0, the default, a sampler without a texture would read the
    // drawn texture.
    all.inputs.push_back({i});
    // The size after adding is the texture unit: 1 for the first sampler, as Linked::use expects.
    glUniform1i(uniform.location, static_cast<GLint>(all.inputs.size()));
  }
  glUseProgram(previous);
}

// On the renderer's thread, a waiting batch is drawn now. On other threads it isn't touched, and
// its shared pointer keeps the Linked alive.
Program::~Program() {
  if (auto* const renderer = Renderer::current()) renderer->flushIfUsed(*this);
}

// Runs on whichever thread drops the last pointer, so the deletion may have to wait in the queue.
Program::Linked::~Linked() { deleteLater(GlObject::program, name); }

bool Program::valid() const { return linked_ != nullptr; }
unsigned Program::name() const { return linked_ ? linked_->name : 0; }

std::span<const Variable> Program::uniforms() const {
  return linked_ ? std::span<const Variable>(linked_->uniforms) : std::span<const Variable>();
}

std::span<const Variable> Program::attributes() const {
  return linked_ ? std::span<const Variable>(linked_->attributes) : std::span<const Variable>();
}

int Program::find(std::string_view name) const {
  const auto all = uniforms();
  const auto found = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.name == name; });
  return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

bool Program::set(int uniform, std::span<const double> values) {
  if (!linked_ || uniform < 0 || uniform >= static_cast<int>(linked_->uniforms.size())) return false;
  const auto& variable = linked_->uniforms[uniform];
  if (variable.kind == Kind::sampler || variable.kind == Kind::other) return false;
  const std::size_t size = variable.size(), offset = linked_->offsets[uniform];
  values = values.first(std::min(values.size(), size));
  // Defaults for the values that the caller left out: for a vec3 set to {1, 2}, this points to the
  // default of the third component.
  const double* const rest = &linked_->initial[offset] + values.size();
  double* const kept = &linked_->values[offset];
  const auto same = [&](const double* now, const double* next, std::size_t count) {
    // Compares bytes, so that a NaN equals itself and doesn't force a flush on each call. An empty
    // span may have a null pointer, which memcmp must not get.
    return count == 0 || std::memcmp(now, next, count * sizeof *now) == 0;
  };
  const std::size_t missing = size - values.size();
  if (same(kept, values.data(), values.size()) && same(kept + values.size(), rest, missing)) return true;
  // Must come before the values change, because a waiting batch uploads them only when it is
  // drawn.
  if (auto* const renderer = Renderer::current()) renderer->flushIfUsed(*this);
  // The inner copy returns the end of the given values, which is where the defaults continue.
  std::copy_n(rest, missing, std::copy(values.begin(), values.end(), kept));
  linked_->changed[uniform] = true;
  linked_->anyChanged = true;
  return true;
}

bool Program::setTexture(int uniform, const Texture* texture, bool smooth, bool repeat) {
  if (!linked_) return false;
  // Only samplers are listed here, so -1 or the index of another kind of uniform finds nothing and
  // gives false.
  for (auto& input : linked_->inputs) {
    if (input.uniform != uniform) continue;
    const unsigned name = texture ? texture->name() : 0;
    auto* const renderer = Renderer::current();
    const unsigned sampler = renderer ? renderer->samplerFor(smooth, repeat) : 0;
    if (input.texture == name && input.sampler == sampler) return true;
    if (renderer) renderer->flushIfUsed(*this);
    input.texture = name;
    input.sampler = sampler;
    return true;
  }
  return false;
}

// Must run before the three setters below, because glUniform functions act on the current program.
void Program::Linked::use() {
  glUseProgram(name);
  if (anyChanged) {
    for (std::size_t i = 0; i < uniforms.size(); ++i) {
      if (!changed[i]) continue;
      send(uniforms[i], &values[offsets[i]]);
      changed[i] = false;
    }
    anyChanged = false;
  }
  if (inputs.empty()) return;
  for (std::size_t i = 0; i < inputs.size(); ++i) {
    // inputs[0] belongs to unit 1, as the constructor told the shader. glBindSampler takes the
    // unit's number directly and ignores the active unit.
    glActiveTexture(GL_TEXTURE1 + i);
    glBindTexture(GL_TEXTURE_2D, inputs[i].texture);
    glBindSampler(1 + i, inputs[i].sampler);
  }
  // The renderer binds the drawn texture without choosing a unit, so unit 0 must be active again.
  glActiveTexture(GL_TEXTURE0);
}

// OpenGL stores uniforms in each program, so the last value sent is also remembered for each
// program and stays true while others are in use.
void Program::Linked::setProjection(const float (&matrix)[16]) {
  if (projection < 0 || std::equal(matrix, matrix + 16, sentProjection)) return;
  std::copy_n(matrix, 16, sentProjection);
  glUniformMatrix4fv(projection, 1, GL_FALSE, matrix);
}

void Program::Linked::setTextureSize(int width, int height) {
  if (textureSize < 0 || (width == sentWidth && height == sentHeight)) return;
  sentWidth = width;
  sentHeight = height;
  glUniform2f(textureSize, static_cast<float>(width), static_cast<float>(height));
}

void Program::Linked::setColorTransform(bool used) {
  // The initial -1 equals neither false nor true, so the first call uploads the value.
  if (sentColorTransform == used) return;
  sentColorTransform = used;
  for (const int at : hasColorTransforms) {
    if (at >= 0) glUniform1i(at, used);
  }
}

}  // namespace openfl::renderer

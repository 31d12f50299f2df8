/*
 * Draws textured quads and triangles with few draw calls. Draw methods call State::begin, which
 * continues the current batch if the new object has the same Key and otherwise flushes it, and
 * then append vertices in main memory. State::flush sends the batch to OpenGL and changes only the
 * state that differs from the cached one. So whatever changes clipping, targets or uniforms must
 * flush first, and foreign GL code must be followed by invalidate. Nothing is drawn before start
 * succeeds and beginFrame gives the window its size.
 */
#include "openfl/renderer/Renderer.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <utility>
#include <vector>

#include "openfl/renderer/DeferredDelete.h"
#include "openfl/renderer/Linked.h"

namespace openfl::renderer {

namespace {

// One per thread, so current() is null on threads without the context. deleteLater relies on that
// to choose between deleting and queueing.
thread_local Renderer* currentRenderer = nullptr;
// Goes up with each start that finds a usable context, even if that start fails later.
int generation = 0;

// Maximum number of vertices in a batch, because indices have 16 bits.
constexpr int maxCorners = 65536;

// Vertex of a plain sprite. The tint is premultiplied, so that the shader needs only one multiplication.
struct PlainVertex {
  // 20 bytes, against 52 for a WideVertex, so plain sprites need far less data.
  float x, y, u, v;
  std::uint32_t tint;
};

// Vertex for colour offsets, multipliers outside 0..1 and mods' shaders. The multiplier's alpha stays 1, because
// shaders read alpha from a separate attribute.
struct WideVertex {
  float x, y, u, v, alpha;
  Color multiplier, offset;
};

constexpr const char* plainVertexSource = R"(#version 120
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;
attribute vec4 alpha;
uniform mat4 openfl_Matrix;
varying vec2 coord;
varying vec4 tint;
void main() {
  coord = openfl_TextureCoord;
  tint = alpha;
  gl_Position = openfl_Matrix * openfl_Position;
})";

constexpr const char* plainFragmentSource = R"(#version 120
uniform sampler2D bitmap;
varying vec2 coord;
varying vec4 tint;
void main() { gl_FragColor = texture2D(bitmap, coord) * tint; })";

constexpr const char* wideVertexSource = R"(#version 120
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;
attribute float alpha;
attribute vec4 colorMultiplier;
attribute vec4 colorOffset;
uniform mat4 openfl_Matrix;
varying vec2 coord;
varying vec4 multiplier;
varying vec4 offset;
void main() {
  coord = openfl_TextureCoord;
  multiplier = vec4(colorMultiplier.rgb, alpha);
  offset = colorOffset / 255.0;
  gl_Position = openfl_Matrix * openfl_Position;
})";

constexpr const char* wideFragmentSource = R"(#version 120
uniform sampler2D bitmap;
varying vec2 coord;
varying vec4 multiplier;
varying vec4 offset;
void main() {
  vec4 color = texture2D(bitmap, coord);
  if (color.a > 0.0) {
    color = clamp(vec4(color.rgb / color.a, color.a) * multiplier + offset, 0.0, 1.0);
    color.rgb *= color.a;
  }
  gl_FragColor = color;
})";

// Red goes into the lowest byte, which on little-endian machines gives the order r, g, b, a that
// the vertex array reads. The parts must be within 0..1, as isPlain ensures: 0.5 becomes 127.5 +
// 0.5 = 128.
std::uint32_t pack(float r, float g, float b, float a) {
  const auto byte = [](float part) { return static_cast<std::uint32_t>(part * 255 + 0.5f); };
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

// NaN fails these comparisons too, so it takes the wide format and doesn't reach pack.
bool isPlain(const ColorTransform& colors) {
  const auto& [m, o] = colors;
  return o.r == 0 && o.g == 0 && o.b == 0 && o.a == 0 && m.r >= 0 && m.r <= 1 && m.g >= 0 && m.g <= 1 && m.b >= 0 &&
         m.b <= 1 && m.a >= 0 && m.a <= 1;
}

struct Area {
  int left = 0, top = 0, right = 0, bottom = 0;

  int width() const { return right - left; }
  int height() const { return bottom - top; }
  bool empty() const { return right <= left || bottom <= top; }
  bool operator==(const Area&) const = default;

  // Areas that don't meet give a right edge left of the left one, or a bottom above the top;
  // empty() recognises both.
  Area within(const Area& other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
  }
};

// Rounds towards zero; clamps huge values, and returns 0 for NaN.
int pixel(float value) {
  // About a million pixels. Converting a float that doesn't fit into an int is undefined
  // behaviour, and differences of two clamped values can't overflow either.
  constexpr float most = 1 << 20;
  return value == value ? static_cast<int>(std::clamp(value, -most, most)) : 0;
}

struct Target {
  const Texture* texture = nullptr;  // null: the window
  unsigned framebuffer = 0;
  int width = 0, height = 0;
  // Number of scissors on the stack when this target was pushed. They belong to outer targets and
  // don't clip this one.
  std::size_t outerScissors = 0;
};

}  // namespace

struct Renderer::State {
  enum class Shape : std::uint8_t { none, quads, triangles };

  // Properties that all vertices of a batch share. A default Key matches no object, because its shape is none.
  struct Key {
    unsigned texture = 0;
    // Only compared, never followed. State::program owns the object, so its address can't be
    // reused while a batch has this key.
    const Program::Linked* program = nullptr;
    BlendMode blend = BlendMode::normal;
    Shape shape = Shape::none;
    bool smooth = false, repeat = false;

    bool operator==(const Key&) const = default;
  };

  bool begin(const Paint& paint, Shape shape, int corners);
  void widen();
  void flush();
  void applyTarget();
  void applyState();
  void resetState();
  Area clipping() const;
  bool hidesAll(const Paint& paint, const Matrix& matrix, const Rect& rect, const ColorTransform& colors) const;

  bool started = false;
  std::unique_ptr<Program> plain, wide, composite;
  // "white" replaces a missing texture, so coloured shapes use the same shaders as sprites. The
  // other two are work space for drawOverBackdrop.
  Texture white, layer, backdrop;
  // The first index of "arrays" is the vertex format: plain, wide, or wide for programs with both
  // alphas. The second is 0 for quads and 1 for triangles.
  GLuint buffer = 0, quadIndices = 0, freeIndices = 0, arrays[3][2] = {}, samplers[4] = {};

  std::unique_ptr<std::byte[]> corners;
  std::vector<std::uint16_t> indices;
  int vertexCount = 0;
  bool isWide = false, hasColorTransform = false, replaces = false;
  Key key;
  std::shared_ptr<Program::Linked> program;
  int textureWidth = 1, textureHeight = 1;
  float perU = 1, perV = 1;

  // The first entry is the window. It is never removed, so back() is valid even before start.
  std::vector<Target> targets;
  std::vector<Area> scissors;
  bool targetChanged = true;
  float projection[16] = {};
  int drawCalls = 0, frames = 0;

  // Cached OpenGL state.
  unsigned boundTexture = 0, boundSampler = 0, boundArray = 0;
  const Program::Linked* boundProgram = nullptr;
  // -1 means unknown and equals no mode, so the next batch sets its blend function.
  int boundBlend = -1;
};

// ---- Batches

// Prepares the batch for more vertices. If they need another texture, program or the like, draws the current batch and
// starts a new one. False if the texture or the target is invalid.
bool Renderer::State::begin(const Paint& paint, Shape shape, int corners) {
  const Texture& texture = paint.texture ? *paint.texture : white;
  const auto* const linked = paint.program ? paint.program->linked_.get() : nullptr;
  const Key next{texture.name(), linked, paint.blend, shape, paint.smooth, paint.repeat};
  // An equal key has passed the checks below before, and a change of target resets the key. With
  // 65532 vertices waiting, one more quad fits exactly.
  if (next == key && vertexCount + corners <= maxCorners) return true;
  // Draws with the old key, so it must run before the key changes. If the checks then fail, the
  // empty key makes the next call repeat them.
  flush();
  key = {};
  const Target& target = targets.back();
  // Reading a texture while drawing to it is undefined in OpenGL, so such an object is dropped.
  if (!started || target.width == 0 || !texture.valid() || &texture == target.texture) return false;
  key = next;
  program = linked ? paint.program->linked_ : nullptr;
  isWide = linked != nullptr;
  textureWidth = texture.width();
  textureHeight = texture.height();
  perU = 1.f / textureWidth;
  perV = 1.f / textureHeight;
  return true;
}

// Converts the batch's vertices to the wide format, in place. Starts with the last one, because a wide vertex takes the
// space of the plain vertices after it.
void Renderer::State::widen() {
  isWide = true;
  // Wide vertex 1 takes bytes 52 to 103, where plain vertices 2 to 5 were, and those are converted
  // by then. The copy in "from" is needed because vertex 0 overwrites itself.
  for (int i = vertexCount; i-- > 0;) {
    PlainVertex from;
    std::memcpy(&from, &corners[i * sizeof from], sizeof from);
    // Undoes the premultiplication: red 64 with alpha 128 gives 64 / 128 = 0.5. Alpha 0 gives 0
    // instead of a division by zero.
    const float a = (from.tint >> 24) / 255.f, scale = a > 0 ? 1 / (a * 255) : 0;
    const auto part = [&](int shift) { return (from.tint >> shift & 255) * scale; };
    const WideVertex to{from.x, from.y, from.u, from.v, a, {part(0), part(8), part(16), 1}, {0, 0, 0, 0}};
    std::memcpy(&corners[i * sizeof to], &to, sizeof to);
  }
}

void Renderer::State::flush() {
  if (vertexCount == 0) return;
  // Comes before applyState, which uploads the projection that is computed here.
  if (targetChanged) applyTarget();
  applyState();
  const std::size_t size = vertexCount * (isWide ? sizeof(WideVertex) : sizeof(PlainVertex));
  // Gives the buffer new storage, so there is no need to wait until the GPU has read the previous
  // batch.
  glBufferData(GL_ARRAY_BUFFER, size, corners.get(), GL_STREAM_DRAW);
  // Two triangles for each four corners: 8 vertices give 12 indices.
  GLsizei count = vertexCount / 4 * 6;
  if (key.shape == Shape::triangles) {
    count = static_cast<GLsizei>(indices.size());
    // Fills the index buffer of the bound vertex array. For quads that would overwrite the shared
    // indices, which start uploads only once.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, count * sizeof indices[0], indices.data(), GL_STREAM_DRAW);
    indices.clear();
  }
  glDrawRangeElements(GL_TRIANGLES, 0, vertexCount - 1, count, GL_UNSIGNED_SHORT, nullptr);
  ++drawCalls;
  vertexCount = 0;
  // The key stays, so that an equal object can go on with it. A widened batch returns to the small
  // format, unless a program needs the wide one.
  isWide = key.program != nullptr;
  hasColorTransform = false;
}

void Renderer::State::applyState() {
  auto& linked = program ? *program : *(isWide ? wide : plain)->linked_;
  // A program that is already bound must still run use() if one of its uniforms has a new value.
  if (boundProgram != &linked || linked.anyChanged) linked.use();
  boundProgram = &linked;
  linked.setProjection(projection);
  linked.setTextureSize(textureWidth, textureHeight);
  linked.setColorTransform(hasColorTransform);

  const unsigned array = arrays[!isWide ? 0 : linked.hasBothAlphas ? 2 : 1][key.shape == Shape::triangles];
  if (boundArray != array) glBindVertexArray(boundArray = array);
  if (boundTexture != key.texture) glBindTexture(GL_TEXTURE_2D, boundTexture = key.texture);
  const unsigned sampler = samplers[key.smooth + 2 * key.repeat];
  if (boundSampler != sampler) glBindSampler(0, boundSampler = sampler);
  if (replaces) {
    // These factors belong to no mode, so the cached mode becomes unknown and the next ordinary
    // batch sets its own again.
    glBlendFunc(GL_ONE, GL_ZERO);
    boundBlend = -1;
  } else if (boundBlend != static_cast<int>(key.blend)) {
    applyBlend(key.blend);
    boundBlend = static_cast<int>(key.blend);
  }
}

Area Renderer::State::clipping() const {
  const Target& target = targets.back();
  // Older scissors are in the coordinates of an outer target, so only those pushed since this
  // target count.
  if (scissors.size() > target.outerScissors) return scissors.back();
  return {0, 0, target.width, target.height};
}

void Renderer::State::applyTarget() {
  targetChanged = false;
  const Target& target = targets.back();
  // At least 1, because the projection divides by them.
  const int width = std::max(target.width, 1), height = std::max(target.height, 1);
  const bool isWindow = !target.texture;
  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  glViewport(0, 0, width, height);
  if (const Area area = clipping(); area == Area{0, 0, width, height}) {
    glDisable(GL_SCISSOR_TEST);
  } else {
    glEnable(GL_SCISSOR_TEST);
    // OpenGL counts from the bottom of the window: if it is 600 high, an area from 10 to 110
    // starts at 600 - 110 = 490. Negative sizes would be an OpenGL error, so they become 0.
    glScissor(area.left, isWindow ? height - area.bottom : area.top, std::max(area.width(), 0),
              std::max(area.height(), 0));
  }
  // OpenGL's first row is the bottom one, so the projection to the window flips y. The projection to a texture doesn't,
  // because textures have their top row first in memory.
  projection[0] = 2.f / width;
  projection[5] = (isWindow ? -2.f : 2.f) / height;
  projection[10] = projection[15] = 1;
  // x from 0 to width becomes -1 to 1. In the window, y = 0 becomes 1 and y = height becomes -1.
  projection[12] = -1;
  projection[13] = isWindow ? 1.f : -1.f;
}

// Makes OpenGL's state and the cached one agree again. The cached names become 0, which no batch
// uses, so the next flush binds everything anew.
void Renderer::State::resetState() {
  boundTexture = boundSampler = boundArray = 0;
  boundProgram = nullptr;
  boundBlend = -1;
  targetChanged = true;
  for (const GLenum unused : {GL_DEPTH_TEST, GL_STENCIL_TEST, GL_CULL_FACE, GL_ALPHA_TEST, GL_LIGHTING,
                              GL_COLOR_LOGIC_OP, GL_FRAMEBUFFER_SRGB, GL_DITHER}) {
    glDisable(unused);
  }
  glEnable(GL_BLEND);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, 0);
  glBindSampler(0, 0);
  glBindVertexArray(0);
  glBindBuffer(GL_PIXEL_UNPACK_BUFFER, 0);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  // Shaders that declare both alpha attributes multiply them. "openfl_Alpha" then has this constant value instead of
  // vertex data, or alpha would be applied twice.
  glVertexAttrib4f(plainAlpha, 1, 1, 1, 1);
  // Rows of pixels lie in memory without padding, even if their length isn't a multiple of 4.
  for (const GLenum alignment : {GL_UNPACK_ALIGNMENT, GL_PACK_ALIGNMENT}) glPixelStorei(alignment, 1);
  for (const GLenum zero : {GL_UNPACK_ROW_LENGTH, GL_UNPACK_SKIP_ROWS, GL_UNPACK_SKIP_PIXELS, GL_PACK_ROW_LENGTH,
                            GL_PACK_SKIP_ROWS, GL_PACK_SKIP_PIXELS}) {
    glPixelStorei(zero, 0);
  }
}

// ---- Start, stop and frames

Renderer::Renderer() : state_(std::make_unique<State>()) { state_->targets.emplace_back(); }

// Runs before state_ is destroyed. With no current renderer, the programs in it queue their names
// instead of calling OpenGL or this renderer.
Renderer::~Renderer() {
  if (currentRenderer == this) currentRenderer = nullptr;
}

Renderer* Renderer::current() { return currentRenderer; }
int Renderer::contextGeneration() { return generation; }

bool Renderer::start() {
  auto& s = *state_;
  if (s.started) return true;
  // Asks SDL first, because OpenGL functions must not be called without a context.
  if (currentRenderer || !SDL_GL_GetCurrentContext() || epoxy_gl_version() < 33) return false;
  runDeferredDeletes(true);
  // Set this early because the Program constructor, used below, refuses to work without a current
  // renderer.
  currentRenderer = this;
  s.started = true;
  ++generation;

  GLint window = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
  // The window isn't framebuffer 0 on every platform, so the one bound during start is taken as
  // the window's.
  s.targets.front().framebuffer = window;

  // 65536 * 52 bytes, about 3.4 MB: room for a full batch even after widen. The memory needn't be
  // cleared, because only vertices that were written are uploaded.
  s.corners = std::make_unique_for_overwrite<std::byte[]>(maxCorners * sizeof(WideVertex));
  s.indices.reserve(maxCorners * 3);
  s.targets.reserve(16);
  s.scissors.reserve(64);

  glGenSamplers(4, s.samplers);
  // Bit 0 of the index means smooth and bit 1 means repeat, as in samplerFor and applyState.
  // Sampler 3 is smooth and repeats.
  for (int i = 0; i < 4; ++i) {
    const GLint filter = i & 1 ? GL_LINEAR : GL_NEAREST, wrap = i & 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glSamplerParameteri(s.samplers[i], GL_TEXTURE_MIN_FILTER, filter);
    glSamplerParameteri(s.samplers[i], GL_TEXTURE_MAG_FILTER, filter);
    glSamplerParameteri(s.samplers[i], GL_TEXTURE_WRAP_S, wrap);
    glSamplerParameteri(s.samplers[i], GL_TEXTURE_WRAP_T, wrap);
  }

  std::vector<std::uint16_t> quads;
  quads.reserve(maxCorners / 4 * 6);
  // Corners come as top left, top right, bottom left, bottom right, in the order drawQuad writes
  // them. The second quad gets 4, 5, 6 and 6, 5, 7.
  for (int first = 0; first < maxCorners; first += 4) {
    for (const int corner : {0, 1, 2, 2, 1, 3}) quads.push_back(static_cast<std::uint16_t>(first + corner));
  }
  glGenBuffers(1, &s.buffer);
  glGenBuffers(1, &s.quadIndices);
  glGenBuffers(1, &s.freeIndices);
  // Fills all 3 * 2 names, which lie one after the other in memory.
  glGenVertexArrays(6, s.arrays[0]);
  glBindBuffer(GL_ARRAY_BUFFER, s.buffer);
  for (int format = 0; format < 3; ++format) {
    for (const int free : {0, 1}) {
      glBindVertexArray(s.arrays[format][free]);
      // A vertex array remembers its index buffer and, for each attribute, the vertex buffer bound
      // at this time. So a flush only has to bind the array.
      glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, free ? s.freeIndices : s.quadIndices);
      const auto add = [&](Attribute place, int parts, GLenum type, std::size_t at) {
        glEnableVertexAttribArray(place);
        // Only bytes are normalised, so a tint byte of 255 reaches the shader as 1.0.
        glVertexAttribPointer(place, parts, type, type == GL_UNSIGNED_BYTE,
                              format ? sizeof(WideVertex) : sizeof(PlainVertex), reinterpret_cast<const void*>(at));
      };
      add(position, 2, GL_FLOAT, 0);
      // u is at byte 8 in both vertex types, so one offset serves all formats.
      add(coordinate, 2, GL_FLOAT, offsetof(PlainVertex, u));
      if (format == 0) {
        // The plain shader declares "alpha" as a vec4 and receives the whole tint through it.
        add(alpha, 4, GL_UNSIGNED_BYTE, offsetof(PlainVertex, tint));
        continue;
      }
      add(alpha, 1, GL_FLOAT, offsetof(WideVertex, alpha));
      // Format 2 leaves this attribute disabled, so the shader sees the constant 1 from
      // resetState.
      if (format == 1) add(plainAlpha, 1, GL_FLOAT, offsetof(WideVertex, alpha));
      for (const auto place : {multiplier, plainMultiplier}) {
        add(place, 4, GL_FLOAT, offsetof(WideVertex, multiplier));
      }
      for (const auto place : {offset, plainOffset}) {
        add(place, 4, GL_FLOAT, offsetof(WideVertex, offset));
      }
    }
  }
  // Binding this array also selects quadIndices, which the three arrays for quads share, so one
  // upload serves them all.
  glBindVertexArray(s.arrays[0][0]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, quads.size() * sizeof quads[0], quads.data(), GL_STATIC_DRAW);

  s.plain = std::make_unique<Program>(plainVertexSource, plainFragmentSource);
  s.wide = std::make_unique<Program>(wideVertexSource, wideFragmentSource);
  s.composite = std::make_unique<Program>(compositeVertexSource, compositeSource);
  constexpr std::uint8_t whitePixel[] = {255, 255, 255, 255};
  s.white.create(1, 1, whitePixel);
  invalidate();
  if (s.plain->valid() && s.wide->valid() && s.composite->valid() && s.white.valid()) return true;
  // Frees what was created so far and resets currentRenderer, so that start may be called again.
  stop();
  return false;
}

void Renderer::stop() {
  auto& s = *state_;
  if (!s.started) return;
  // Drops waiting vertices, because beginFrame at the end flushes, and by then the programs and
  // buffers are gone.
  s.vertexCount = 0;
  s.indices.clear();
  s.key = {};
  s.program = nullptr;
  for (auto* const program : {&s.plain, &s.wide, &s.composite}) program->reset();
  for (auto* const texture : {&s.white, &s.layer, &s.backdrop}) texture->release();
  // Runs while currentRenderer is still set and the buffers still exist, so names queued by other
  // threads are freed as well.
  runDeferredDeletes();
  glDeleteVertexArrays(6, s.arrays[0]);
  for (const GLuint* const buffer : {&s.buffer, &s.quadIndices, &s.freeIndices}) {
    glDeleteBuffers(1, buffer);
  }
  glDeleteSamplers(4, s.samplers);
  s.started = false;
  currentRenderer = nullptr;
  // Leaves only a window of size 0. As "started" is already false, this calls no OpenGL function.
  beginFrame(0, 0);
}

void Renderer::beginFrame(int width, int height) {
  auto& s = *state_;
  // Draws the rest of the previous frame to its own target before the stacks are cut back.
  s.flush();
  if (s.started) runDeferredDeletes();
  // Also drops targets that were pushed but not popped.
  s.targets.resize(1);
  s.targets[0].width = std::max(width, 0);
  s.targets[0].height = std::max(height, 0);
  s.scissors.clear();
  s.targetChanged = true;
  s.key = {};
  s.drawCalls = 0;
  ++s.frames;
}

void Renderer::endFrame() { flush(); }

void Renderer::flush() { state_->flush(); }

void Renderer::invalidate() {
  if (state_->started) state_->resetState();
}

int Renderer::drawCalls() const { return state_->drawCalls; }
int Renderer::frames() const { return state_->frames; }

// Called before a texture changes, so that waiting vertices are still drawn with its old pixels.
void Renderer::flushIfUsed(const Texture& texture) {
  auto& s = *state_;
  // If the batch has a program, it is drawn without checking whether the program uses the texture as an input: textures
  // rarely change between draw calls.
  if (s.key.texture == texture.name_ || s.program) s.flush();
}

// An invalid program has no linked_ and so matches a batch without a program, which is then merely
// drawn early.
void Renderer::flushIfUsed(const Program& program) {
  if (state_->program == program.linked_) state_->flush();
}

void Renderer::forget(const Texture& texture) {
  auto& s = *state_;
  // Resets the key: OpenGL may give the name of this texture to a new texture, which would then match the old key. A
  // batch that doesn't use the texture still needs its key.
  if (s.key.texture == texture.name_ || s.program) {
    s.flush();
    s.key = {};
  }
  // A new texture with the same name would otherwise seem to be bound already.
  if (s.boundTexture == texture.name_) s.boundTexture = 0;
  for (auto& target : s.targets) {
    if (target.texture != &texture) continue;
    s.flush();
    // Size 0 makes later draws to this target do nothing. The entry stays, so that calls of
    // popTarget still match.
    target = {nullptr, target.framebuffer, 0, 0, target.outerScissors};
    s.targetChanged = true;
  }
}

void Renderer::textureBindingChanged() { state_->boundTexture = 0; }

unsigned Renderer::samplerFor(bool smooth, bool repeat) const { return state_->samplers[smooth + 2 * repeat]; }

// ---- Drawing

// Whether the quad has one opaque colour and covers the whole clipping area.
bool Renderer::State::hidesAll(const Paint& paint, const Matrix& m, const Rect& rect,
                               const ColorTransform& colors) const {
  // With rotation or skew, the comparison of edges below would be wrong. Covering the clipping
  // area is enough, because glClear obeys the scissor.
  if (paint.texture || paint.program || paint.blend != BlendMode::normal || m.b != 0 || m.c != 0 ||
      colors.multiplier.a != 1 || !isPlain(colors)) {
    return false;
  }
  const Area area = clipping();
  return m.tx <= area.left && m.ty <= area.top && m.tx + m.a * rect.width >= area.right &&
         m.ty + m.d * rect.height >= area.bottom;
}

void Renderer::drawQuad(const Paint& paint, const Matrix& matrix, const Rect& source, const ColorTransform& colors) {
  auto& s = *state_;
  // Backgrounds of screens and cameras: clearing costs the GPU far less than drawing.
  if (!paint.texture && s.hidesAll(paint, matrix, source, colors)) return clear(colors.multiplier);
  const float width = source.width, height = source.height;
  if (needsBackdrop(paint.blend)) {
    // The four corners relative to tx and ty. A 10 x 20 quad turned by a = 0, b = 1, c = -1, d = 0
    // has x from -20 to 0 and y from 0 to 10.
    const float x[] = {0, matrix.a * width, matrix.c * height, matrix.a * width + matrix.c * height};
    const float y[] = {0, matrix.b * width, matrix.d * height, matrix.b * width + matrix.d * height};
    const auto [left, right] = std::minmax({x[0], x[1], x[2], x[3]});
    const auto [top, bottom] = std::minmax({y[0], y[1], y[2], y[3]});
    const Rect bounds{matrix.tx + left, matrix.ty + top, right - left, bottom - top};
    // The inner call gets the mode normal, so it doesn't come back to this branch.
    return drawOverBackdrop(paint, matrix, bounds,
                            [&](const Paint& plain, const Matrix& moved) { drawQuad(plain, moved, source, colors); });
  }
  if (!s.begin(paint, State::Shape::quads, 4)) return;

  const float x = matrix.tx, y = matrix.ty, ax = matrix.a * width, ay = matrix.b * width, cx = matrix.c * height,
              cy = matrix.d * height;
  // Uses the factors that begin has set for this texture. In a texture 256 wide, a source from 64
  // to 96 gives u = 0.25 and u2 = 0.375.
  const float u = source.x * s.perU, v = source.y * s.perV, u2 = (source.x + width) * s.perU,
              v2 = (source.y + height) * s.perV;
  const auto& m = colors.multiplier;
  const bool plain = isPlain(colors);
  // A batch has one vertex format. Converting the waiting vertices saves the draw call that a new
  // batch would cost.
  if (!plain && !s.isWide) s.widen();
  if (!s.isWide) {
    const std::uint32_t tint = pack(m.r * m.a, m.g * m.a, m.b * m.a, m.a);
    auto* const out = reinterpret_cast<PlainVertex*>(s.corners.get()) + s.vertexCount;
    out[0] = {x, y, u, v, tint};
    out[1] = {x + ax, y + ay, u2, v, tint};
    out[2] = {x + cx, y + cy, u, v2, tint};
    out[3] = {x + ax + cx, y + ay + cy, u2, v2, tint};
  } else {
    // Alpha isn't tested, because shaders receive it apart from the colours.
    s.hasColorTransform |= !plain || m.r != 1 || m.g != 1 || m.b != 1;
    const Color multiplier{m.r, m.g, m.b, 1};
    auto* const out = reinterpret_cast<WideVertex*>(s.corners.get()) + s.vertexCount;
    out[0] = {x, y, u, v, m.a, multiplier, colors.offset};
    out[1] = {x + ax, y + ay, u2, v, m.a, multiplier, colors.offset};
    out[2] = {x + cx, y + cy, u, v2, m.a, multiplier, colors.offset};
    out[3] = {x + ax + cx, y + ay + cy, u2, v2, m.a, multiplier, colors.offset};
  }
  s.vertexCount += 4;
}

void Renderer::drawRect(const Matrix& matrix, const Rect& rect, const Color& color, BlendMode blend) {
  // drawQuad places its top left corner at tx, ty, so the rectangle's corner goes into the matrix.
  // With a = 2, c = 0 and tx = 5, rect.x = 10 gives 25.
  const Matrix moved{matrix.a,
                     matrix.b,
                     matrix.c,
                     matrix.d,
                     matrix.a * rect.x + matrix.c * rect.y + matrix.tx,
                     matrix.b * rect.x + matrix.d * rect.y + matrix.ty};
  drawQuad({.blend = blend}, moved, {0, 0, rect.width, rect.height}, {color, {0, 0, 0, 0}});
}

void Renderer::drawTriangles(const Paint& paint, const Matrix& matrix, const Triangles& triangles,
                             const ColorTransform& colors) {
  auto& s = *state_;
  const auto& [points, coordinates, indices, tints] = triangles;
  // Only vertices with data in each array that isn't empty count: 12 numbers in points and 8 in
  // coordinates give min(6, 4) = 4 vertices.
  std::size_t given = points.size() / 2;
  if (!coordinates.empty()) given = std::min(given, coordinates.size() / 2);
  if (!tints.empty()) given = std::min(given, tints.size());
  if (given == 0 || indices.size() < 3) return;

  const auto place = [&](std::size_t i) {
    const float x = points[i * 2], y = points[i * 2 + 1];
    return std::pair{matrix.a * x + matrix.c * y + matrix.tx, matrix.b * x + matrix.d * y + matrix.ty};
  };
  if (needsBackdrop(paint.blend)) {
    // Includes vertices that no triangle uses; at worst, the area is larger than needed.
    auto [left, top] = place(0);
    float right = left, bottom = top;
    for (std::size_t i = 1; i < given; ++i) {
      const auto [x, y] = place(i);
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      bottom = std::max(bottom, y);
    }
    return drawOverBackdrop(
        paint, matrix, {left, top, right - left, bottom - top},
        [&](const Paint& plain, const Matrix& moved) { drawTriangles(plain, moved, triangles, colors); });
  }

  const bool plain = isPlain(colors);
  const auto addVertex = [&](std::size_t i) {
    const auto [x, y] = place(i);
    // These are fractions of the texture already, unlike the source of drawQuad, which is in
    // pixels.
    const float u = coordinates.empty() ? 0 : coordinates[i * 2];
    const float v = coordinates.empty() ? 0 : coordinates[i * 2 + 1];
    Color m = colors.multiplier;
    if (!tints.empty()) {
      // A tint is 0xAARRGGBB: 0x80FF0000 gives red 1, green and blue 0, and alpha 128 / 255.
      const auto part = [&](int shift) { return (tints[i] >> shift & 255) / 255.f; };
      m = {m.r * part(16), m.g * part(8), m.b * part(0), m.a * part(24)};
    }
    if (s.isWide) {
      reinterpret_cast<WideVertex*>(s.corners.get())[s.vertexCount++] = {
          x, y, u, v, m.a, {m.r, m.g, m.b, 1}, colors.offset};
    } else {
      reinterpret_cast<PlainVertex*>(s.corners.get())[s.vertexCount++] = {x, y, u, v,
                                                                          pack(m.r * m.a, m.g * m.a, m.b * m.a, m.a)};
    }
  };
  // Must run before vertices are added, because it may flush the batch or change its format.
  const auto prepare = [&](std::size_t corners) {
    if (!s.begin(paint, State::Shape::triangles, static_cast<int>(corners))) return false;
    if (!plain && !s.isWide) s.widen();
    // Tints may have changed the multipliers, so each wide batch of triangles counts as coloured,
    // without a look at the values.
    s.hasColorTransform |= s.isWide;
    return true;
  };
  const auto forEachTriangle = [&](auto use) {
    // Skips one or two indices left over at the end, and triangles with an index outside the given
    // vertices.
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
      const auto inside = [&](int index) { return index >= 0 && static_cast<std::size_t>(index) < given; };
      if (inside(indices[i]) && inside(indices[i + 1]) && inside(indices[i + 2])) use(&indices[i]);
    }
  };

  if (given > maxCorners) {
    // Too many vertices for 16-bit indices: each triangle gets its own copies, so that a batch can end after any
    // triangle.
    forEachTriangle([&](const int* corner) {
      if (!prepare(3)) return;
      for (int i = 0; i < 3; ++i) {
        // Comes before addVertex, which increases vertexCount.
        s.indices.push_back(static_cast<std::uint16_t>(s.vertexCount));
        addVertex(corner[i]);
      }
    });
    return;
  }
  if (!prepare(given)) return;
  // Read after prepare, which may have started a new batch. With 100 vertices waiting, index 2
  // becomes 102.
  const int first = s.vertexCount;
  for (std::size_t i = 0; i < given; ++i) addVertex(i);
  forEachTriangle([&](const int* corner) {
    for (int i = 0; i < 3; ++i) s.indices.push_back(static_cast<std::uint16_t>(first + corner[i]));
  });
}

// Draws an object to a texture, then blends it with the pixels below it in a shader. Objects aren't batched, because
// the next object's backdrop may include this object.
template <class Draw>
void Renderer::drawOverBackdrop(const Paint& paint, const Matrix& matrix, const Rect& bounds, Draw draw) {
  auto& s = *state_;
  s.flush();
  // A copy, because pushTarget below may move the vector's elements.
  const Target target = s.targets.back();
  if (!s.started || target.width == 0) return;
  // Rounds outwards, so that partly covered pixels count too: 10.3 to 20.6 becomes 10 to 21.
  const Area area = Area{pixel(std::floor(bounds.x)), pixel(std::floor(bounds.y)),
                         pixel(std::ceil(bounds.x + bounds.width)), pixel(std::ceil(bounds.y + bounds.height))}
                        .within(s.clipping());
  if (area.empty()) return;
  if (area.width() > s.layer.width() || area.height() > s.layer.height()) {
    // The textures never shrink: from 256 x 256, an area of 300 x 100 leads to 300 x 256. Both get
    // the same size, so that the same texture coordinates fit both.
    const int width = std::max({area.width(), s.layer.width(), 256});
    const int height = std::max({area.height(), s.layer.height(), 256});
    if (!s.layer.create(width, height) || !s.backdrop.create(width, height)) return;
  }

  // The copy below reads the bound framebuffer, and the flush above binds it only if vertices were
  // waiting.
  if (s.targetChanged) s.applyTarget();
  glBindTexture(GL_TEXTURE_2D, s.boundTexture = s.backdrop.name());
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, area.left, target.texture ? area.top : target.height - area.bottom,
                      area.width(), area.height());

  pushTarget(s.layer);
  // The layer may be larger than the area, so this limits the clearing and drawing to the part in
  // use.
  pushScissor({0, 0, static_cast<float>(area.width()), static_cast<float>(area.height())});
  clear({0, 0, 0, 0});
  Paint plain = paint;
  plain.blend = BlendMode::normal;
  Matrix moved = matrix;
  // Moves the area's top left corner to the origin of the layer.
  moved.tx -= area.left;
  moved.ty -= area.top;
  draw(plain, moved);
  popScissor();
  popTarget();

  // The numbers are those that compositeSource tests; 5 reaches its last branch, which inverts.
  constexpr std::pair<BlendMode, double> modes[] = {{BlendMode::darken, 0},     {BlendMode::lighten, 1},
                                                    {BlendMode::difference, 2}, {BlendMode::overlay, 3},
                                                    {BlendMode::hardlight, 4},  {BlendMode::invert, 5}};
  for (const auto& [mode, number] : modes) {
    if (mode == paint.blend) s.composite->set("mode", {{number}});
  }
  // The copy of the window is upside down, because OpenGL's first row is the bottom one.
  const double top = target.texture ? 0 : static_cast<double>(area.height()) / s.layer.height();
  // In the window, the shader reads the copy at top - coord.y, from its last row to its first. An
  // area 100 high in a layer 256 high gives top = 0.390625.
  s.composite->set("backdropArea", {{0.0, top, 1.0, target.texture ? 1.0 : -1.0}});
  s.composite->setTexture("backdrop", &s.backdrop);
  drawQuad({.texture = &s.layer, .program = s.composite.get()},
           {1, 0, 0, 1, static_cast<float>(area.left), static_cast<float>(area.top)},
           {0, 0, static_cast<float>(area.width()), static_cast<float>(area.height())});
  // The shader's colour already contains the backdrop, and blending would count it twice. Set
  // after drawQuad, so it applies only to this flush.
  s.replaces = true;
  s.flush();
  s.replaces = false;
}

// ---- Targets and clipping

void Renderer::pushScissor(const Rect& rect) {
  auto& s = *state_;
  s.flush();
  // Rounds the edges, not the size: two rectangles that meet at 10.4 both end up at 10, without a
  // gap or overlap.
  const Area area{pixel(std::round(rect.x)), pixel(std::round(rect.y)), pixel(std::round(rect.x + rect.width)),
                  pixel(std::round(rect.y + rect.height))};
  s.scissors.push_back(area.within(s.clipping()));
  s.targetChanged = true;
}

void Renderer::popScissor() {
  auto& s = *state_;
  // Scissors that belong to an outer target can't be popped from here.
  if (s.scissors.size() <= s.targets.back().outerScissors) return;
  s.flush();
  s.scissors.pop_back();
  s.targetChanged = true;
}

void Renderer::pushTarget(Texture& texture) {
  auto& s = *state_;
  s.flush();
  texture.bumpVersion();
  Target target{.texture = &texture, .outerScissors = s.scissors.size()};
  // An invalid texture still gets an entry, of size 0: draws to it are dropped, and popTarget
  // stays balanced.
  if (s.started && texture.valid()) {
    // Created on first use and then kept with the texture. The binding changed here is corrected
    // by applyTarget before the next draw.
    if (!texture.framebuffer_) {
      glGenFramebuffers(1, &texture.framebuffer_);
      glBindFramebuffer(GL_FRAMEBUFFER, texture.framebuffer_);
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.name_, 0);
    }
    target.framebuffer = texture.framebuffer_;
    target.width = texture.width_;
    target.height = texture.height_;
  }
  s.targets.push_back(target);
  s.targetChanged = true;
  // With an equal key, begin would skip its check whether the drawn texture is now the target.
  s.key = {};
}

void Renderer::popTarget() {
  auto& s = *state_;
  if (s.targets.size() == 1) return;
  s.flush();
  // Also removes scissors that were pushed in this target and not popped.
  s.scissors.resize(std::min(s.scissors.size(), s.targets.back().outerScissors));
  s.targets.pop_back();
  s.targetChanged = true;
  s.key = {};
}

int Renderer::targetWidth() const { return state_->targets.back().width; }
int Renderer::targetHeight() const { return state_->targets.back().height; }

void Renderer::clear(const Color& color) {
  auto& s = *state_;
  // Earlier objects must be drawn first, or they would appear on top of the cleared area.
  s.flush();
  if (!s.started || s.targets.back().width == 0) return;
  if (s.targetChanged) s.applyTarget();
  // Multiplied by alpha, like all colours in the render targets.
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

bool Renderer::readPixels(int x, int y, int width, int height, std::uint8_t* rgba) {
  auto& s = *state_;
  s.flush();
  const Target& target = s.targets.back();
  // Subtracting, instead of adding x and width, keeps large arguments from overflowing.
  if (!s.started || x < 0 || y < 0 || width <= 0 || height <= 0 || width > target.width - x ||
      height > target.height - y) {
    return false;
  }
  // Reading uses the bound framebuffer, which may still be that of another target.
  if (s.targetChanged) s.applyTarget();
  if (target.texture) {
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    return true;
  }
  // If the window is 600 high, 100 rows from y = 10 start at 600 - 10 - 100 = 490.
  glReadPixels(x, target.height - y - height, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  // Puts the top row first, as for textures. With an odd height, the middle row stays in place.
  for (int i = 0; i < height / 2; ++i) {
    std::swap_ranges(rgba + i * row, rgba + (i + 1) * row, rgba + (height - 1 - i) * row);
  }
  return true;
}

}  // namespace openfl::renderer

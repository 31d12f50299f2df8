/*
 * Draws a view's scene with OpenGL into a multisampled framebuffer and copies the result to the
 * view's picture and to a queued snapshot. render() calls prepare() for the shared program and the
 * framebuffer, then drawScene(), then copyTo() for each destination. drawScene() flattens the
 * scene graph into a list of submeshes and lights, sorts it and draws item by item. The program,
 * vertex array and bone buffer are shared by all views, so each draw must set whatever an earlier
 * one may have left different. Colours are premultiplied by alpha in the framebuffer.
 */
#include "away3d/core/render/RendererBase.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <vector>

#include "away3d/containers/View3D.h"
#include "away3d/entities/Mesh.h"
#include "away3d/lights/LightBase.h"
#include "away3d/textures/BitmapTexture.h"
#include "lime/utils/Log.h"
#include "openfl/display/BitmapData.h"
#include "openfl/renderer/Renderer.h"
#include "openfl/renderer/Texture.h"

namespace away3d::core::render {

using base::Shape;
using base::SkinWeights;
using base::Vertex;
using math::Affine;
using math::Vector;
using openfl::display::BitmapData;
using openfl::renderer::Renderer;

namespace {

// Must match the sizes of "lights" and "lightColors" in the fragment shader.
constexpr int kMostLights = 8;

// Vertex attribute 5 (plainAlpha) isn't used, because drawing with it could change its constant value, which 2D shaders
// need.
constexpr const char* kVertexSource = R"(#version 330
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 coordinate;
layout(location = 3) in vec3 nextPlace;
layout(location = 4) in vec3 nextNormal;
layout(location = 6) in uvec4 joints;
layout(location = 7) in vec4 weights;
uniform samplerBuffer bones;
uniform bool hasBones;
uniform float share;
uniform vec4 toWorld[3];
uniform vec4 toCamera[3];
uniform vec4 lens;
out vec3 at;
out vec3 facing;
out vec2 coord;

vec3 moved(vec4 rows[3], vec4 point) { return vec3(dot(rows[0], point), dot(rows[1], point), dot(rows[2], point)); }
vec3 turned(vec4 rows[3], vec3 to) {
  return vec3(dot(cross(rows[1].xyz, rows[2].xyz), to), dot(cross(rows[2].xyz, rows[0].xyz), to),
              dot(cross(rows[0].xyz, rows[1].xyz), to));
}

void main() {
  vec3 p = place, n = normal;
  if (share > 0.0) {
    p = mix(p, nextPlace, share);
    n = mix(n, nextNormal, share);
  }
  if (hasBones) {
    vec4 rows[3] = vec4[3](vec4(0.0), vec4(0.0), vec4(0.0));
    for (int i = 0; i < 4; ++i)
      for (int row = 0; row < 3; ++row) rows[row] += weights[i] * texelFetch(bones, int(joints[i]) * 3 + row);
    p = moved(rows, vec4(p, 1.0));
    n = turned(rows, n);
  }
  at = moved(toWorld, vec4(p, 1.0));
  facing = turned(toWorld, n);
  coord = coordinate;
  vec3 seen = moved(toCamera, vec4(at, 1.0));
  gl_Position = vec4(seen.x * lens.x, seen.y * lens.y, seen.z * lens.z + lens.w, seen.z);
})";

// Texels arrive premultiplied and are divided by their alpha before tinting: (0.5, 0, 0, 0.5)
// becomes (1, 0, 0, 0.5). Discarding at alpha <= threshold keeps invisible pixels out of the depth
// buffer, even with a threshold of 0. Normals are flipped towards the eye, so both sides of a
// triangle are lit. The w of a light is 1 for a position and 0 for a direction, which makes the
// pixel's own position drop out.
constexpr const char* kFragmentSource = R"(#version 330
uniform sampler2D picture;
uniform bool hasPicture;
uniform vec4 color;
uniform float threshold;
uniform bool blends;
uniform int lightCount;
uniform vec4 lights[8];
uniform vec3 lightColors[8];
uniform vec3 ambient;
uniform vec3 eye;
in vec3 at;
in vec3 facing;
in vec2 coord;
out vec4 result;

void main() {
  vec4 own = color;
  if (hasPicture) {
    vec4 texel = texture(picture, coord);
    own *= texel.a > 0.0 ? vec4(texel.rgb / texel.a, texel.a) : vec4(0.0);
  }
  if (own.a <= threshold) discard;
  if (lightCount > 0) {
    vec3 light = ambient;
    float size = length(facing);
    vec3 normal = size > 0.0 ? facing / size : vec3(0.0);
    if (dot(normal, eye - at) < 0.0) normal = -normal;
    for (int i = 0; i < lightCount; ++i) {
      vec3 to = normalize(lights[i].xyz - at * lights[i].w);
      light += lightColors[i] * max(dot(normal, to), 0.0);
    }
    own.rgb = min(own.rgb * light, 1.0);
  }
  result = blends ? vec4(own.rgb * own.a, own.a) : vec4(own.rgb, 1.0);
})";

// OpenGL objects that all views share.
struct SharedGlObjects {
  // Context generation of the last attempt to build the objects, successful or not; -1 before the
  // first.
  int contextGeneration = -1;
  Handle program, array, bones, boneTexture;
  // Uniform locations. They belong to one linked program, so make() looks them up again for each
  // new one.
  GLint hasBones, share, toWorld, toCamera, lens, hasPicture, color, threshold, blends, lightCount, lights, lightColors,
      ambient, eye;

  bool make();
};

// Builds the objects once per context generation. The generation is stored before building, so a
// refused shader is logged once and not compiled again in every frame; the empty program then
// makes later calls return false.
bool SharedGlObjects::make() {
  if (contextGeneration == Renderer::contextGeneration()) return program.name() != 0;
  contextGeneration = Renderer::contextGeneration();
  const GLuint made = glCreateProgram();
  program = Handle(openfl::renderer::GlObject::program, made);
  for (const auto& [kind, source] :
       {std::pair{GL_VERTEX_SHADER, kVertexSource}, {GL_FRAGMENT_SHADER, kFragmentSource}}) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(made, shader);
    // Just marks the shader: it lives on while it is attached to the program.
    glDeleteShader(shader);
  }
  glLinkProgram(made);
  GLint linked = 0;
  glGetProgramiv(made, GL_LINK_STATUS, &linked);
  if (!linked) {
    char text[1000] = "";
    glGetProgramInfoLog(made, sizeof text, nullptr, text);
    lime::utils::Log::error("Nothing can be shown in 3D: the graphics card refuses the shader: "_s + text,
                            "away3d.core.render.RendererBase");
    program = {};
    return false;
  }
  const std::pair<GLint*, const char*> uniforms[] = {{&hasBones, "hasBones"}, {&share, "share"},
                                                     {&toWorld, "toWorld"},   {&toCamera, "toCamera"},
                                                     {&lens, "lens"},         {&hasPicture, "hasPicture"},
                                                     {&color, "color"},       {&threshold, "threshold"},
                                                     {&blends, "blends"},     {&lightCount, "lightCount"},
                                                     {&lights, "lights"},     {&lightColors, "lightColors"},
                                                     {&ambient, "ambient"},   {&eye, "eye"}};
  for (const auto& [place, name] : uniforms) *place = glGetUniformLocation(made, name);
  // glUniform1i() acts on the program in use. The two samplers have different types and must not
  // share a texture unit, but both would start at unit 0.
  glUseProgram(made);
  glUniform1i(glGetUniformLocation(made, "picture"), 0);
  glUniform1i(glGetUniformLocation(made, "bones"), 1);

  GLuint name = 0;
  glGenVertexArrays(1, &name);
  array = Handle(openfl::renderer::GlObject::array, name);
  glGenBuffers(1, &name);
  bones = Handle(openfl::renderer::GlObject::buffer, name);
  glBindBuffer(GL_TEXTURE_BUFFER, name);
  // Room for one bone, so that the buffer texture has storage before sendPose() first fills it.
  glBufferData(GL_TEXTURE_BUFFER, sizeof(Affine), nullptr, GL_STREAM_DRAW);
  glGenTextures(1, &name);
  boneTexture = Handle(openfl::renderer::GlObject::texture, name);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_BUFFER, name);
  // One texel holds one row of an Affine, so bone 2 occupies texels 6 to 8. The texture refers to
  // the buffer object itself, so sendPose() can replace the contents without attaching it again.
  glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, bones.name());
  glActiveTexture(GL_TEXTURE0);
  return true;
}

SharedGlObjects& sharedGlObjects() {
  // Never destroyed: at program exit, the graphics context of these OpenGL objects no longer exists.
  static SharedGlObjects& all = *new SharedGlObjects;
  return all;
}

// One submesh to draw. The pointers are borrowed from the scene and are meant for the current
// frame alone.
struct Item {
  entities::Mesh* mesh;
  Shape* shape;
  // May be null; draw() then uses a plain default material.
  materials::MaterialBase* material;
  // From the submesh's coordinates to the world's.
  Affine place;
  // Depth in front of the camera; computed for transparent items, otherwise 0.
  float distance;
};

// Submeshes and lights of the current frame. Reused in every frame, so that "items" keeps its allocated memory.
struct FrameContent {
  std::vector<Item> items;
  int lightCount = 0;
  float lights[kMostLights][4], colors[kMostLights][3], ambient[3];

  void add(const containers::ObjectContainer3D& within, const Affine& place);
  void add(lights::LightBase& light, const Affine& place);
};

// Walks the tree depth first and multiplies the transforms on the way down, so items and lights
// end up in world coordinates.
void FrameContent::add(const containers::ObjectContainer3D& within, const Affine& place) {
  for (const Ref<containers::ObjectContainer3D> child : within.children()) {
    // Skips the whole subtree: the children and lights of a hidden object vanish with it.
    if (!child->visible) continue;
    const Affine at = place * child->place();
    if (auto* light = dynamic_cast<lights::LightBase*>(child.get())) add(*light, at);
    if (auto* mesh = dynamic_cast<entities::Mesh*>(child.get()); mesh && mesh->geometry) {
      auto& shapes = mesh->geometry->shapes;
      for (size_t i = 0; i < shapes.size(); ++i)
        items.push_back({mesh, &shapes[i], mesh->materialOf(static_cast<int>(i)).get(), at, 0});
    }
    add(*child, at);
  }
}

void FrameContent::add(lights::LightBase& light, const Affine& place) {
  // Lights beyond the eighth, in scene order, are ignored, including their ambient part.
  if (lightCount == kMostLights) return;
  const Vector* const direction = light.direction();
  Vector from = place.position();
  if (direction) {
    from = math::unit(place.direction(*direction));
    // The shader needs the way towards the light, which is opposite to the way the light shines.
    for (float& part : from) part = -part;
  }
  for (int i = 0; i < 3; ++i) {
    // Takes red, green and blue in turn, by shifts of 16, 8 and 0: 0xFF8000 gives 1, about 0.5 and
    // 0.
    const double part = (light.color >> (16 - 8 * i) & 255) / 255.0;
    lights[lightCount][i] = from[i];
    colors[lightCount][i] = static_cast<float>(part * light.diffuse);
    // Ambient light doesn't depend on position, so the lights share one sum, which drawScene()
    // must reset for each frame.
    ambient[i] += static_cast<float>(part * light.ambient);
  }
  lights[lightCount++][3] = direction ? 0 : 1;
}

// Leaves the new buffer bound. For indices, that binding is stored in the current vertex array, so
// the renderer's own one must be bound before.
Handle upload(GLenum target, const void* bytes, size_t size) {
  GLuint name = 0;
  glGenBuffers(1, &name);
  glBindBuffer(target, name);
  glBufferData(target, static_cast<GLsizeiptr>(size), bytes, GL_STATIC_DRAW);
  return Handle(openfl::renderer::GlObject::buffer, name);
}

// Binds the submesh's buffers, and the vertex attributes for the two poses to interpolate between. The buffers are
// created when the submesh is first drawn.
void bind(Shape& shape, const animators::AnimatorBase::Between& poses) {
  const size_t pose = shape.vertexCount() * sizeof(Vertex);
  // The vertex buffer's name stands for all three buffers. It is also 0 after the context was
  // replaced, so they are then uploaded again from the vectors, which must therefore be kept.
  if (!shape.vertexBuffer.name()) {
    shape.vertexBuffer = upload(GL_ARRAY_BUFFER, shape.vertices.data(), shape.vertices.size() * sizeof(Vertex));
    shape.indexBuffer =
        upload(GL_ELEMENT_ARRAY_BUFFER, shape.indices.data(), shape.indices.size() * sizeof shape.indices[0]);
    if (!shape.skinWeights.empty())
      shape.skinBuffer =
          upload(GL_ARRAY_BUFFER, shape.skinWeights.data(), shape.skinWeights.size() * sizeof(SkinWeights));
  }
  const auto feed = [](GLuint place, int parts, size_t at) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, parts, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(at));
  };
  // Byte offsets of the two poses. A Vertex takes 32 bytes, so with 100 vertices per pose, pose 2
  // starts at byte 6400. A pose that the submesh doesn't have falls back to the first, which keeps
  // the offsets within the buffer.
  const size_t from = poses.from < shape.poses ? poses.from * pose : 0,
               to = poses.to < shape.poses ? poses.to * pose : 0;
  glBindBuffer(GL_ARRAY_BUFFER, shape.vertexBuffer.name());
  feed(0, 3, from + offsetof(Vertex, position));
  feed(1, 3, from + offsetof(Vertex, normal));
  // Texture coordinates come from the first pose, whichever poses are shown.
  feed(2, 2, offsetof(Vertex, u));
  feed(3, 3, to + offsetof(Vertex, position));
  feed(4, 3, to + offsetof(Vertex, normal));
  if (shape.skinWeights.empty()) {
    // All submeshes share one vertex array, so these attributes could still point to the buffer of
    // a skinned submesh drawn earlier.
    glDisableVertexAttribArray(6);
    glDisableVertexAttribArray(7);
  } else {
    glBindBuffer(GL_ARRAY_BUFFER, shape.skinBuffer.name());
    glEnableVertexAttribArray(6);
    glVertexAttribIPointer(6, 4, GL_UNSIGNED_SHORT, sizeof(SkinWeights), nullptr);
    glEnableVertexAttribArray(7);
    glVertexAttribPointer(7, 4, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(SkinWeights),
                          reinterpret_cast<const void*>(offsetof(SkinWeights, weights)));
  }
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shape.indexBuffer.name());
}

// Fills the bone buffer for one submesh. Each matrix takes a vertex from the submesh to its joint,
// and from there to the joint's current place in the model. The order matches Shape::bones, which
// SkinWeights::bones refers to.
void sendPose(const Shape& shape, animators::AnimatorBase& animator) {
  static std::vector<Affine> bones;
  const std::vector<Affine>& joints = animator.joints();
  bones.clear();
  // Checks the index, because a script may have given the mesh another model's animator, which has fewer joints.
  for (const auto& [joint, shapeToJoint] : shape.bones)
    bones.push_back(joint < static_cast<int>(joints.size()) ? joints[joint] * shapeToJoint : shapeToJoint);
  glBindBuffer(GL_TEXTURE_BUFFER, sharedGlObjects().bones.name());
  // Allocates new storage instead of overwriting the old, so the driver needn't wait for draws
  // that still read the previous bones.
  glBufferData(GL_TEXTURE_BUFFER, static_cast<GLsizeiptr>(bones.size() * sizeof(Affine)), bones.data(), GL_STREAM_DRAW);
}

void draw(const Item& item) {
  const SharedGlObjects& t = sharedGlObjects();
  static const Ref<materials::MaterialBase> plain = make<materials::MaterialBase>();
  materials::MaterialBase& material = item.material ? *item.material : *plain;
  animators::AnimatorBase* const animator = item.mesh->animator.get();
  // Without several poses, the share stays 0 and the shader skips the interpolation.
  const auto poses = animator && item.shape->poses > 1 ? animator->poses() : animators::AnimatorBase::Between{};
  const bool hasBones = animator && !item.shape->bones.empty();
  if (hasBones) sendPose(*item.shape, *animator);
  bind(*item.shape, poses);

  const unsigned picture = material.texture ? material.texture->bindWithMipmaps() : 0;
  if (picture) {
    // Wrapping and filtering are stored in the texture, which several materials may share, so they
    // are set again for each draw.
    const GLint wrap = material.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, material.smooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, material.smooth ? GL_LINEAR : GL_NEAREST);
  }
  const auto part = [&](int shift) { return static_cast<float>(material.color >> shift & 255) / 255; };
  // Must agree with shinesThrough() in drawScene(): a blending submesh that was sorted as opaque
  // would be drawn too early. Without blending, alpha matters just for the threshold, and the
  // shader writes 1.
  const bool blends = material.alphaBlending || material.alpha < 1;
  glUniform1i(t.hasBones, hasBones);
  glUniform1f(t.share, poses.share);
  // The rows lie one after the other in memory, so twelve floats fill three vec4.
  glUniform4fv(t.toWorld, 3, item.place.rows[0]);
  glUniform1i(t.hasPicture, picture != 0);
  glUniform4f(t.color, part(16), part(8), part(0), static_cast<float>(material.alpha));
  glUniform1f(t.threshold, static_cast<float>(material.alphaThreshold));
  glUniform1i(t.blends, blends);
  glDrawElements(item.shape->lines ? GL_LINES : GL_TRIANGLES, static_cast<GLsizei>(item.shape->indices.size()),
                 GL_UNSIGNED_INT, nullptr);
}

// Draws the scene into the framebuffer that is bound. render() must have bound and cleared it, and
// set the viewport to the same width and height.
void drawScene(containers::View3D& view, int width, int height) {
  static FrameContent frame;
  frame.items.clear();
  frame.lightCount = 0;
  std::fill_n(frame.ambient, 3, 0.f);
  // add() looks at children, so the scene's own transform has to be passed in as the start.
  frame.add(*view.scene, view.scene->place());

  Affine camera = view.camera->place();
  // Multiplies each ancestor's transform from the left to get the camera's place in the world.
  // This lets a camera be attached to a moving object.
  for (auto above = view.camera->get_parent(); above; above = above->get_parent()) camera = above->place() * camera;
  const Affine toCamera = camera.inverse();
  const Vector eye = camera.position();
  // The vertical field of view is 60 degrees. y is negated, so that the texture's first row is the top one.
  constexpr float near = 1, far = 100'000, tall = 1.7320508f;
  // Keeps proportions in views that aren't square: at 800 x 400 this is 0.866, so x may reach
  // 1.155 times the depth, and y 0.577 times.
  const float across = tall * static_cast<float>(height) / static_cast<float>(width);

  const SharedGlObjects& t = sharedGlObjects();
  glUseProgram(t.program.name());
  glUniform4fv(t.toCamera, 3, toCamera.rows[0]);
  // The last two numbers map depth to the range of OpenGL after the division by z: near gives -1,
  // far gives 1.
  glUniform4f(t.lens, across, -tall, (far + near) / (far - near), -2 * far * near / (far - near));
  glUniform3fv(t.eye, 1, eye.data());
  glUniform1i(t.lightCount, frame.lightCount);
  if (frame.lightCount > 0) {
    glUniform4fv(t.lights, frame.lightCount, frame.lights[0]);
    glUniform3fv(t.lightColors, frame.lightCount, frame.colors[0]);
    glUniform3fv(t.ambient, 1, frame.ambient);
  }
  glBindVertexArray(t.array.name());
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_BUFFER, t.boneTexture.name());
  glActiveTexture(GL_TEXTURE0);
  // A sampler object left on unit 0 would override the wrapping and filtering that draw() sets on
  // the texture.
  glBindSampler(0, 0);
  // Suits premultiplied colours. An opaque result has alpha 1, so nothing of the background
  // remains.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

  // Opaque submeshes first, then transparent ones from back to front.
  const auto shinesThrough = [](const Item& item) {
    return item.material && (item.material->alphaBlending || item.material->alpha < 1);
  };
  // Opaque items keep their scene order; the depth test decides what is in front. Blending needs
  // the things behind to be drawn already.
  const auto firstTransparent = std::stable_partition(frame.items.begin(), frame.items.end(),
                                                      [&](const Item& item) { return !shinesThrough(item); });
  // Measures along the camera's z axis to the centre of the bounding box, so one depth stands for
  // the entire submesh.
  for (auto item = firstTransparent; item != frame.items.end(); ++item)
    item->distance = toCamera.point(item->place.point(item->shape->middle))[2];
  // Larger depth first: 900 is drawn before 300. Equal depths keep their scene order, so they
  // don't swap from frame to frame.
  std::stable_sort(firstTransparent, frame.items.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
  for (const Item& item : frame.items) draw(item);
  // Drops the borrowed pointers, which could dangle once the scene changes. The vector keeps its
  // memory.
  frame.items.clear();
}

}  // namespace

// Makes sure that the shared objects exist and that the framebuffer has room for the view. The
// framebuffer isn't replaced for a smaller view; the view then uses a corner of it. Returns false
// if nothing can be drawn.
bool RendererBase::prepare(int width, int height, int samples) {
  if (!sharedGlObjects().make()) return false;
  // Compares the requested samples, not the limited count, so a request beyond the card's limit
  // doesn't rebuild the textures in every frame.
  if (target_.name() && width <= width_ && height <= height_ && samples == samples_) return true;
  // Rounded up: otherwise, a zoom that enlarges the view would need new textures in every frame.
  width_ = (width + 255) / 256 * 256;
  // For example, 600 becomes 768.
  height_ = (height + 255) / 256 * 256;
  samples_ = samples;
  GLint most[2] = {1, 1};
  glGetIntegerv(GL_MAX_COLOR_TEXTURE_SAMPLES, &most[0]);
  glGetIntegerv(GL_MAX_DEPTH_TEXTURE_SAMPLES, &most[1]);
  // Colour and depth need the same number of samples for a complete framebuffer, so the smaller
  // limit applies to both. 0 or a negative number becomes 1.
  const int count = std::clamp(samples, 1, std::max(std::min(most[0], most[1]), 1));
  // Creates one multisampled texture and attaches it to the bound framebuffer, so target_ must be
  // bound first.
  const auto add = [&](GLenum place, GLenum format) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, name);
    glTexImage2DMultisample(GL_TEXTURE_2D_MULTISAMPLE, count, format, width_, height_, GL_TRUE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D_MULTISAMPLE, name, 0);
    return Handle(openfl::renderer::GlObject::texture, name);
  };
  GLuint name = 0;
  glGenFramebuffers(1, &name);
  target_ = Handle(openfl::renderer::GlObject::framebuffer, name);
  glBindFramebuffer(GL_FRAMEBUFFER, name);
  color_ = add(GL_COLOR_ATTACHMENT0, GL_RGBA8);
  depth_ = add(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) return true;
  lime::utils::Log::error("The graphics card has no room for a 3D view of "_s + Value(width).toString() + " x "_s +
                              Value(height).toString() + " pixels"_s,
                          "away3d.core.render.RendererBase");
  return false;
}

void RendererBase::render(containers::View3D& view, const Ref<BitmapData>& picture) {
  // Taken out before the early return, so a request counts for this call alone, even if nothing is
  // drawn.
  const Ref<BitmapData> snapshot = std::exchange(snapshot_, nullptr);
  Renderer* const renderer = Renderer::current();
  if (!renderer || (!picture && !snapshot)) return;
  const int width = static_cast<int>(view.get_width()), height = static_cast<int>(view.get_height());
  renderer->flush();
  if (prepare(width, height, view.antiAlias)) {
    glBindFramebuffer(GL_FRAMEBUFFER, target_.name());
    // The framebuffer may be larger than the view, which uses the corner at 0, 0. copyTo() reads
    // from the same corner.
    glViewport(0, 0, width, height);
    // Scissoring would also restrict glClear().
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    const auto alpha = static_cast<float>(std::clamp(view.backgroundAlpha, 0.0, 1.0));
    // Premultiplied like the shader's results: red with an alpha of 0.5 is cleared to (0.5, 0, 0,
    // 0.5).
    const auto part = [&](int shift) { return static_cast<float>(view.backgroundColor >> shift & 255) / 255 * alpha; };
    glClearColor(part(16), part(8), part(0), alpha);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    drawScene(view, width, height);
    // Both destinations get the same drawing, so a snapshot matches the picture on the screen.
    for (const Ref<BitmapData>& to : {picture, snapshot}) {
      if (to) copyTo(*to, width, height);
    }
  }
  // Also reached when prepare() fails, because it may have changed OpenGL's bindings by then.
  renderer->invalidate();
}

// Copies the finished drawing into the bitmap's texture, and merges the samples of each pixel on
// the way.
void RendererBase::copyTo(BitmapData& bitmap, int width, int height) {
  bitmap.disposeImage();  // the bitmap's pixels in memory are outdated now
  openfl::renderer::Texture* const texture = bitmap.texture();
  if (!texture) return;
  Renderer* const renderer = Renderer::current();
  renderer->pushTarget(*texture);
  renderer->clear({0, 0, 0, 0});  // also binds the texture's framebuffer, the target of glBlitFramebuffer()
  // Limits the copy to the area that both have. A smaller bitmap gets the top left part; a larger
  // one stays transparent outside it.
  width = std::min(width, texture->width());
  height = std::min(height, texture->height());
  // Has to follow clear(), which binds a framebuffer itself.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target_.name());
  // Source and destination have equal sizes, because OpenGL can't scale while it resolves a
  // multisampled framebuffer.
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  renderer->popTarget();
}

}  // namespace away3d::core::render

// The baseline: the same scene in plain OpenGL, with one vertex buffer and one draw call.
#include "Scene.h"

namespace {

// Twenty bytes without padding: the position in pixels, the place in the atlas as a fraction, and
// the color with red in the lowest byte. start() gives the offsets 8 and 16 as plain numbers, so a
// change of the fields must be repeated there.
struct Vertex {
  float x, y, u, v;
  std::uint32_t color;
};

// 640 and 360 are half of the scene's width and height and must change with them. The y axis is
// turned over, because the scene counts pixels downwards: y = 0 becomes 1 and y = 720 becomes -1.
const char* vertexSource = R"(#version 120
attribute vec2 position;
attribute vec2 coord;
attribute vec4 tint;
varying vec2 coordv;
varying vec4 tintv;
void main() {
  coordv = coord;
  tintv = tint;
  gl_Position = vec4(position.x / 640.0 - 1.0, 1.0 - position.y / 360.0, 0.0, 1.0);
})";

const char* fragmentSource = R"(#version 120
uniform sampler2D atlas;
varying vec2 coordv;
varying vec4 tintv;
void main() { gl_FragColor = texture2D(atlas, coordv) * tintv; })";

void start() {
  const GLuint program = glCreateProgram();
  for (const auto& [kind, source] :
       {std::pair{GL_VERTEX_SHADER, vertexSource}, std::pair{GL_FRAGMENT_SHADER, fragmentSource}}) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
  }
  // Locations take effect when the program is linked, so these calls must come before
  // glLinkProgram.
  glBindAttribLocation(program, 0, "position");
  glBindAttribLocation(program, 1, "coord");
  glBindAttribLocation(program, 2, "tint");
  glLinkProgram(program);
  glUseProgram(program);

  GLuint texture, buffers[2];
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, bench::atlasSize, bench::atlasSize, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               bench::makeAtlas().data());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);

  // 16 bits are enough for 10,000 sprites, whose highest index is 39,999. From 16,385 sprites on,
  // the indices would wrap around.
  std::vector<std::uint16_t> indices;
  for (int i = 0; i < bench::spriteCount; ++i) {
    // Corners 0 and 1 are the upper ones and 2 and 3 the lower ones, from left to right before
    // rotation, the order in which draw() writes them. Both triangles share the edge from 1 to 2.
    for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(i * 4 + corner);
  }
  glGenBuffers(2, buffers);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
  // glVertexAttribPointer remembers the buffer that is bound when it is called, so this comes
  // first. The buffer also stays bound for the upload in draw().
  glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
  for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
  glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), (void*)8);
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), (void*)16);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void draw(const std::vector<bench::Sprite>& sprites) {
  // Kept between frames to save the allocation. The loop writes four vertices for each sprite
  // without checking the end, so there must be no more than spriteCount sprites.
  static std::vector<Vertex> vertices(bench::spriteCount * 4);
  auto* out = vertices.data();
  for (const auto& s : sprites) {
    // The factor 2 is half a cell, the distance from the center to each side. At angle 0, c is 2
    // and n is 0, so the corners lie at x ± 2 and y ± 2.
    const float c = std::cos(s.angle) * 2, n = std::sin(s.angle) * 2, x = s.x, y = s.y;
    const float u = s.cellX / 64.f, v = s.cellY / 64.f, side = bench::cell / 64.f;
    // Multiplies by alpha already here, as the blend function GL_ONE expects. A red of 0.5 with an
    // alpha of 0.5 gives 64, and byte(1) gives alpha itself, 128.
    const auto byte = [&](double part) { return std::uint32_t(part * s.a * 255 + 0.5); };
    const auto color = byte(s.r) | byte(s.g) << 8 | byte(s.b) << 16 | byte(1) << 24;
    *out++ = {x - c + n, y - n - c, u, v, color};
    *out++ = {x + c + n, y + n - c, u + side, v, color};
    *out++ = {x - c - n, y - n + c, u, v + side, color};
    *out++ = {x + c - n, y + n + c, u + side, v + side, color};
  }
  glClear(GL_COLOR_BUFFER_BIT);
  glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, bench::spriteCount * 6, GL_UNSIGNED_SHORT, nullptr);
}

}  // namespace

int bench::bare(const Options& options) { return run(options, start, draw); }

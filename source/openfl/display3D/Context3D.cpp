/*
 * Creates the shared context object on demand and queries the GPU through OpenGL, which is called
 * only while a renderer exists.
 */
#include "openfl/display3D/Context3D.h"

#include <epoxy/gl.h>

#include "openfl/display3D/Program3D.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::display3D {

void Context3D::construct() {
  if (!renderer::Renderer::current()) return;
  driverInfo = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info"))
    __glMemoryTotalAvailable = GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX;
}

double Context3D::totalMemory() const {
  GLint kilobytes = 0;
  if (__glMemoryTotalAvailable >= 0 && renderer::Renderer::current())
    glGetIntegerv(static_cast<GLenum>(__glMemoryTotalAvailable), &kilobytes);
  // Stays 0 if the query isn't possible. The cast keeps counts above the range of a signed 32-bit
  // integer positive.
  return static_cast<uint32_t>(kilobytes);
}

Ref<Context3D> Context3D::current() {
  // Never destroyed: at program exit, its shader programs could otherwise be freed after the object runtime has ended.
  static auto* const context = new Ref<Context3D>;
  static int generation = 0;
  if (!renderer::Renderer::current()) return nullptr;
  // A new generation gets a new object with an empty __programs, since programs of an earlier
  // OpenGL context can't be used in this one.
  if (generation != renderer::Renderer::contextGeneration()) {
    generation = renderer::Renderer::contextGeneration();
    *context = make<Context3D>();
  }
  return *context;
}

}  // namespace openfl::display3D

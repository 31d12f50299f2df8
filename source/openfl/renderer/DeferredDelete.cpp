/*
 * Frees OpenGL objects by name from any thread. deleteLater calls OpenGL directly where a renderer
 * is current, and otherwise adds the name to a queue guarded by a mutex. runDeferredDeletes, which
 * the renderer calls on its own thread, empties that queue.
 */
#include "openfl/renderer/DeferredDelete.h"

#include <epoxy/gl.h>

#include <mutex>
#include <utility>
#include <vector>

#include "openfl/renderer/Renderer.h"

namespace openfl::renderer {

namespace {

// Never destroyed, because textures in other static objects may be freed later than this queue (static destruction
// order).
struct Waiting {
  std::mutex mutex;
  std::vector<std::pair<GlObject, unsigned>> names;
};
Waiting& waiting() {
  static auto* const all = new Waiting;
  return *all;
}

void remove(GlObject kind, unsigned name) {
  switch (kind) {
    case GlObject::texture: glDeleteTextures(1, &name); break;
    case GlObject::framebuffer: glDeleteFramebuffers(1, &name); break;
    case GlObject::program: glDeleteProgram(name); break;
    case GlObject::buffer: glDeleteBuffers(1, &name); break;
    case GlObject::array: glDeleteVertexArrays(1, &name); break;
  }
}

}  // namespace

void deleteLater(GlObject kind, unsigned name) {
  if (name == 0) return;
  if (Renderer::current()) return remove(kind, name);
  const std::lock_guard lock(waiting().mutex);
  waiting().names.emplace_back(kind, name);
}

void runDeferredDeletes(bool forget) {
  const std::lock_guard lock(waiting().mutex);
  // OpenGL numbers objects separately in each context, so deleting an old name could hit a new
  // object with the same number.
  if (!forget) {
    for (const auto& [kind, name] : waiting().names) remove(kind, name);
  }
  waiting().names.clear();
}

}  // namespace openfl::renderer

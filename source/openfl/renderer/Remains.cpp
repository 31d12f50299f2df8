/*
 * Frees OpenGL objects by name: at once if the calling thread has a current renderer, otherwise
 * when clearRemains next runs. Both functions share one queue, and its mutex lets bury be called
 * from any thread.
 */
#include "openfl/renderer/Remains.h"

#include <epoxy/gl.h>

#include <mutex>
#include <utility>
#include <vector>

#include "openfl/renderer/Renderer.h"

namespace openfl::renderer {

namespace {

// Never destroyed: textures in other static objects may die after everything in this file.
struct Waiting {
  std::mutex mutex;
  std::vector<std::pair<Remains, unsigned>> names;
};
Waiting& waiting() {
  static auto* const all = new Waiting;
  return *all;
}

void remove(Remains kind, unsigned name) {
  switch (kind) {
    case Remains::texture: glDeleteTextures(1, &name); break;
    case Remains::framebuffer: glDeleteFramebuffers(1, &name); break;
    case Remains::program: glDeleteProgram(name); break;
    case Remains::buffer: glDeleteBuffers(1, &name); break;
    case Remains::array: glDeleteVertexArrays(1, &name); break;
  }
}

}  // namespace

void bury(Remains kind, unsigned name) {
  // OpenGL uses 0 for "no object", so there is nothing to free.
  if (name == 0) return;
  if (Renderer::current()) return remove(kind, name);
  const std::lock_guard lock(waiting().mutex);
  waiting().names.emplace_back(kind, name);
}

void clearRemains(bool forget) {
  const std::lock_guard lock(waiting().mutex);
  if (!forget) {
    for (const auto& [kind, name] : waiting().names) remove(kind, name);
  }
  // Clears the queue in both cases, so that no name is deleted a second time by a later call.
  waiting().names.clear();
}

}  // namespace openfl::renderer

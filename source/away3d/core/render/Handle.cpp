/*
 * Ties an OpenGL name to the context generation it was made in. After a new context, name() gives
 * 0 instead of a number that may now belong to another object.
 */
#include "away3d/core/render/Handle.h"

#include "openfl/renderer/Renderer.h"

namespace away3d::core::render {

using openfl::renderer::Renderer;

Handle::Handle(GlObject kind, unsigned name)
    : kind_(kind), name_(name), contextGeneration_(Renderer::contextGeneration()) {}

// Swapping leaves the old object to "other", whose destructor disposes of it.
Handle& Handle::operator=(Handle&& other) noexcept {
  std::swap(kind_, other.kind_);
  std::swap(name_, other.name_);
  std::swap(contextGeneration_, other.contextGeneration_);
  return *this;
}

Handle::~Handle() { openfl::renderer::deleteLater(kind_, name()); }

unsigned Handle::name() const { return contextGeneration_ == Renderer::contextGeneration() ? name_ : 0; }

}  // namespace away3d::core::render

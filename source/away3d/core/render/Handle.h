// Owner of an OpenGL object (RAII). May be destroyed on any thread, because the OpenGL object is deleted later.
#pragma once

#include <utility>

#include "openfl/renderer/DeferredDelete.h"

namespace away3d::core::render {

class Handle {
 public:
  using GlObject = openfl::renderer::GlObject;
  Handle() = default;
  Handle(GlObject kind, unsigned name);
  Handle(Handle&& other) noexcept { *this = std::move(other); }
  Handle& operator=(Handle&& other) noexcept;
  ~Handle();
  // 0 if the handle is empty, or if its OpenGL context no longer exists.
  unsigned name() const;

 private:
  GlObject kind_ = GlObject::buffer;
  unsigned name_ = 0;
  int contextGeneration_ = 0;
};

}  // namespace away3d::core::render

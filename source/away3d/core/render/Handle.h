// Something on the graphics card that goes with its owner, on whatever thread that dies.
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
  // 0 when there is nothing, or its context is gone.
  unsigned name() const;

 private:
  GlObject kind_ = GlObject::buffer;
  unsigned name_ = 0;
  int session_ = 0;
};

}  // namespace away3d::core::render

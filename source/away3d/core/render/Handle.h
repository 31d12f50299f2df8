// Something on the graphics card that goes with its owner, on whatever thread that dies.
#pragma once

#include <utility>

#include "openfl/renderer/Remains.h"

namespace away3d::core::render {

class Handle {
 public:
  using Remains = openfl::renderer::Remains;
  Handle() = default;
  Handle(Remains kind, unsigned name);
  Handle(Handle&& other) noexcept { *this = std::move(other); }
  Handle& operator=(Handle&& other) noexcept;
  ~Handle();
  // 0 when there is nothing, or its context is gone.
  unsigned name() const;

 private:
  Remains kind_ = Remains::buffer;
  unsigned name_ = 0;
  int session_ = 0;
};

}  // namespace away3d::core::render

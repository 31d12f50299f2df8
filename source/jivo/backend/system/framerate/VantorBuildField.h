#pragma once

#include "openfl/text/TextField.h"

namespace jivo::backend::system::framerate {

class VantorBuildField : public openfl::text::TextField {
 public:
  void construct();
};

}  // namespace jivo::backend::system::framerate

/*
 * Creates the shared instance on the first call and returns the same one afterwards.
 */
#include "openfl/display/LoaderInfo.h"

namespace openfl::display {

const Ref<LoaderInfo>& LoaderInfo::ofProgram() {
  static const Ref<LoaderInfo> one = make<LoaderInfo>();
  return one;
}

}  // namespace openfl::display

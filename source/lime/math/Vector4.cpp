/*
 * Writes x, y and z as text and leaves out w.
 */
#include "lime/math/Vector4.h"

namespace lime::math {

String Vector4::toString() {
  return "Vector4(" + Value(x).toString() + ", " + Value(y).toString() + ", " + Value(z).toString() + ")";
}

}  // namespace lime::math

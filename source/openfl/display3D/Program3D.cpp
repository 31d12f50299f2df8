/*
 * Finds a vertex attribute's location by searching the program's attributes; after dispose(),
 * every name gives -1.
 */
#include "openfl/display3D/Program3D.h"

namespace openfl::display3D {

int Program3D::getAttributeLocation(const String& name) const {
  if (program)
    for (const renderer::Variable& attribute : program->attributes())
      if (attribute.name == name.view()) return attribute.location;
  return -1;
}

}  // namespace openfl::display3D

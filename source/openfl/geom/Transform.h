#pragma once

#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"
#include "openfl/geom/Rectangle.h"

namespace openfl::display {
class DisplayObject;
}

namespace openfl::geom {

// Transform and colours of a display object. The properties return copies: assign a changed copy to apply it.
class Transform : public Object {
 public:
  using Self = Transform;
  PROPERTY_ACCESSORS(Ref<Matrix>, matrix);
  PROPERTY_ACCESSORS(Ref<ColorTransform>, colorTransform);
  // Transform and colours on the stage, including those of all parents.
  PROPERTY_READER(Ref<Matrix>, concatenatedMatrix);
  PROPERTY_READER(Ref<ColorTransform>, concatenatedColorTransform);
  PROPERTY_READER(Ref<Rectangle>, pixelBounds);

  void construct(const Ref<display::DisplayObject>& displayObject) { object_ = displayObject; }
  Ref<Matrix> get_matrix();
  Ref<Matrix> set_matrix(const Ref<Matrix>& value);
  Ref<ColorTransform> get_colorTransform();
  Ref<ColorTransform> set_colorTransform(const Ref<ColorTransform>& value);
  Ref<Matrix> get_concatenatedMatrix();
  Ref<ColorTransform> get_concatenatedColorTransform();
  Ref<Rectangle> get_pixelBounds();

 private:
  Ref<display::DisplayObject> object_;
};

}  // namespace openfl::geom

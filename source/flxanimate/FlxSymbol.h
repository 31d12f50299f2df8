// Symbol of an atlas animation: a timeline with layers of pictures and nested symbols, each with its transform in every
// frame.
#pragma once

#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/math/FlxMatrix.h"
#include "openfl/geom/ColorTransform.h"

namespace flxanimate {

using flixel::graphics::frames::FlxFrame;

class FlxSymbol : public Object {
 public:
  using Self = FlxSymbol;
  void construct(const String& name) { this->name = name; }

  String name;
  PROPERTY_READER(int, length);  // in frames
  int get_length() const { return length_; }

  struct Transform {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Transform operator*(const Transform& outer) const;  // applies this transform first, then "outer"
  };
  // How a nested symbol plays its own frames.
  enum class Play { Loop, Once, Still, Independent };
  struct Element {
    Ref<FlxFrame> picture;  // null for a nested symbol
    Ref<FlxSymbol> symbol;
    Transform transform;
    Ref<openfl::geom::ColorTransform> color;
    Play play = Play::Loop;
    int firstFrame = 0;

    int frameOfSymbol(int frame, int begin) const;
  };
  struct Keyframe {
    int begin, end;
    std::vector<Element> elements;  // in z-order, the lowest first
  };
  // Returns the layer's keyframe for a frame; null if the layer is empty in this frame.
  static const Keyframe* at(const std::vector<Keyframe>& layer, int frame);

  std::vector<std::vector<Keyframe>> layers;  // in z-order, the lowest first
  void measure();                             // computes the length from the layers

 private:
  int length_ = 0;
};

}  // namespace flxanimate

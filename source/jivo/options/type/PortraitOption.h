#pragma once

#include "flixel/graphics/FlxGraphic.h"
#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

// With somebody's picture before the text, in a box of "size" pixels.
class PortraitOption : public TextOption {
 public:
  using Self = PortraitOption;
  void construct(const String& name, const String& desc, const Function& callback = {},
                 const Ref<flixel::graphics::FlxGraphic>& graphic = nullptr, int size = 96, bool usePortrait = true);

  Ref<flixel::FlxSprite> portrait;  // null before there is a picture

  virtual void addPortrait(const Ref<flixel::graphics::FlxGraphic>& graphic, int size = 96, bool usePortrait = true);

  // Whole and in its proportions; a size below 1 leaves it as it is.
  HIDDEN static void fit(const Ref<flixel::FlxSprite>& picture, int size);
};

}  // namespace jivo::options::type

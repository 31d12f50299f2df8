#pragma once

#include "flixel/graphics/FlxGraphic.h"
#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

// Option with a portrait before the text, in a box of "size" pixels.
class PortraitOption : public TextOption {
 public:
  using Self = PortraitOption;
  void construct(const String& name, const String& desc, const Function& callback = {},
                 const Ref<flixel::graphics::FlxGraphic>& graphic = nullptr, int size = 96, bool usePortrait = true);

  Ref<flixel::FlxSprite> portrait;  // null until a picture is added

  virtual void addPortrait(const Ref<flixel::graphics::FlxGraphic>& graphic, int size = 96, bool usePortrait = true);

  // Scales the picture to fit into a box of "size" pixels, and keeps its aspect ratio. A size below 1 changes nothing.
  HIDDEN static void fit(const Ref<flixel::FlxSprite>& picture, int size);
};

}  // namespace jivo::options::type

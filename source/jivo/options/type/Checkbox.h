// An option that is on or off: a lamp that burns or doesn't. It is a field of the settings or of any other
// object, found by its name and written at once.
#pragma once

#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

class Checkbox : public TextOption {
 public:
  using Self = Checkbox;
  void construct(const String& text, const String& desc, const String& optionName, const Value& parent = {});

  Ref<flixel::FlxSprite> checkbox;
  bool checked = false;
  Value parent;
  String optionName;
  // What the pictures of the animations are off by, for a sprite of full size.
  Map<String, Ref<flixel::math::FlxBasePoint>> offsets;
  Ref<flixel::math::FlxBasePoint> baseCheckboxOffset;

  void destroy() override;
  void update(double elapsed) override;
  void onSelect() override;
  virtual bool get_selected() { return selected; }
};

}  // namespace jivo::options::type

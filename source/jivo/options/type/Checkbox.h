// Option that is on or off, shown as a lamp. Its value is a field of Options or of another object, and is written as
// soon as it changes.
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
  // Offsets by animation name, for a scale of 1.
  Map<String, Ref<flixel::math::FlxBasePoint>> offsets;
  Ref<flixel::math::FlxBasePoint> baseCheckboxOffset;

  void destroy() override;
  void update(double elapsed) override;
  void onSelect() override;
  virtual bool get_selected() { return selected; }
};

}  // namespace jivo::options::type

// Base class of the rows of an options screen. The selected row is bright, and its methods are called when the player
// uses it.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "jivo/backend/system/Controls.h"

namespace jivo::options::type {

class OptionType : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = OptionType;
  void construct(const String& desc);

  PROPERTY_READER(Ref<backend::system::Controls>, controls);
  bool selected = false;  // set by the screen in every frame
  String desc;

  void update(double elapsed) override;
  virtual Ref<backend::system::Controls> get_controls();
  virtual void onSelect() {}
  virtual void onChangeSelection(double /*change*/) {}  // -1 for left, 1 for right

 protected:
  // Object whose field an option changes: "parent", or Options if "parent" is null.
  static Value ownerOf(const Value& parent);
  // For players without a keyboard: a click on the left or right half of the value acts like the left or right key.
  void changeByClick(const Ref<flixel::FlxSprite>& value);
};

}  // namespace jivo::options::type

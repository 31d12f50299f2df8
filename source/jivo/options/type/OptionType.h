// What a row of an options screen is: bright while it is chosen, and told of what the player does there.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "jivo/backend/system/Controls.h"

namespace jivo::options::type {

class OptionType : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = OptionType;
  void construct(const String& desc);

  PROPERTY_READER(Ref<backend::system::Controls>, controls);
  bool selected = false;  // the screen says so in every frame
  String desc;

  void update(double elapsed) override;
  virtual Ref<backend::system::Controls> get_controls();
  virtual void onSelect() {}
  virtual void onChangeSelection(double /*change*/) {}  // -1 for left, 1 for right

 protected:
  // Whose field an option changes: the settings', unless it was told otherwise.
  static Value ownerOf(const Value& parent);
  // For players with only a mouse: a click to the left or right of a value is the key of that side.
  void changeByClick(const Ref<flixel::FlxSprite>& value);
};

}  // namespace jivo::options::type

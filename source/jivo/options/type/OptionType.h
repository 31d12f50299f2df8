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
};

}  // namespace jivo::options::type

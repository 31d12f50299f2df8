// Ghosts (onion skinning): for each animation a half-transparent copy of the character, stopped at the animation's
// first frame. A ghost is hidden until the player clicks its button in the list of animations.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxPoint.h"
#include "runtime/Xml.h"

namespace jivo::game {
class Character;
}

namespace jivo::editors::character {

class CharacterGhostsHandler : public flixel::group::FlxTypedGroup {
 public:
  using Self = CharacterGhostsHandler;
  void construct(const Ref<game::Character>& character);

  Ref<game::Character> character;
  Map<String, Ref<game::Character>> animGhosts = Map<String, Ref<game::Character>>::make();

  virtual void createGhost(const String& anim);
  virtual void removeGhost(const String& anim);
  virtual void updateInfos(const Ref<Xml>& xml);
  virtual void updateOffsets(const String& anim, const Ref<flixel::math::FlxBasePoint>& change);
  virtual void setOffsets(const String& anim, const Ref<flixel::math::FlxBasePoint>& offset);
  virtual void clearOffsets();
  void rePositionGhosts();  // call this after changing the ghosts' offsets directly

  // Applies another XML to a character, and resets the properties that the XML may omit.
  HIDDEN static void rebuild(const Ref<game::Character>& character, const Ref<Xml>& xml);

 private:
  static void pose(const Ref<game::Character>& ghost, const String& anim);
};

}  // namespace jivo::editors::character

// One of the three characters that the story menu shows for a week.
#pragma once

#include "flixel/FlxSprite.h"
#include "runtime/RecordView.h"
#include "runtime/Xml.h"

namespace jivo::menus {

// Description of a story menu character, read from "data/weeks/characters/NAME.xml".
class MenuCharacterInfo : public RecordView {
 public:
  using RecordView::RecordView;
  String spritePath() const { return get<String>("spritePath"_s); }
  Ref<Xml> xml() const { return get<Ref<Xml>>("xml"_s); }  // root element of the file, with the animations
  Ref<flixel::math::FlxBasePoint> offset() const { return get<Ref<flixel::math::FlxBasePoint>>("offset"_s); }
  double scale() const { return get("scale"_s, 1.0); }
};

class MenuCharacterSprite : public flixel::FlxSprite {
 public:
  using Self = MenuCharacterSprite;
  void construct(int pos);

  String character;  // not used by the engine
  int pos = 0;       // index from the left
  MenuCharacterInfo oldChar;

  // Null hides the sprite. If the character stays the same, its animation doesn't restart.
  virtual void changeCharacter(OPTIONAL const MenuCharacterInfo& data);
};

}  // namespace jivo::menus

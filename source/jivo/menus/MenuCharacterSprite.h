// One of the three who stand in the story menu.
#pragma once

#include "flixel/FlxSprite.h"
#include "runtime/RecordView.h"
#include "runtime/Xml.h"

namespace jivo::menus {

// From "data/weeks/characters/NAME.xml".
class MenuCharacterInfo : public RecordView {
 public:
  using RecordView::RecordView;
  String spritePath() const { return get<String>("spritePath"_s); }
  Ref<Xml> xml() const { return get<Ref<Xml>>("xml"_s); }  // its animations
  Ref<flixel::math::FlxBasePoint> offset() const { return get<Ref<flixel::math::FlxBasePoint>>("offset"_s); }
  double scale() const { return get("scale"_s, 1.0); }
};

class MenuCharacterSprite : public flixel::FlxSprite {
 public:
  using Self = MenuCharacterSprite;
  void construct(int pos);

  String character;  // free for scripts
  int pos = 0;       // from the left
  MenuCharacterInfo oldChar;

  // Without one the place is empty. A character that stands there already goes on as it was.
  virtual void changeCharacter(OPTIONAL const MenuCharacterInfo& data);
};

}  // namespace jivo::menus

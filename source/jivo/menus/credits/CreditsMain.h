// Credits menu: the entries of the game's and the mods' "data/config/credits.xml", then the contributors to the engine.
#pragma once

#include "jivo/options/TreeMenu.h"
#include "runtime/Xml.h"

namespace jivo::options::type {
class OptionType;
}

namespace jivo::menus::credits {

class CreditsMain : public options::TreeMenu {
 public:
  using Self = CreditsMain;
  void construct();

  Ref<flixel::FlxSprite> bg;
  Array<Ref<options::type::OptionType>> items;  // options of the first screen

  void create() override;
  // Creates an option for each child node. Icons are loaded from the game if "source" is set, else from mods.
  virtual Array<Ref<options::type::OptionType>> parseCreditsFromXML(const Ref<Xml>& xml, bool source);
};

}  // namespace jivo::menus::credits

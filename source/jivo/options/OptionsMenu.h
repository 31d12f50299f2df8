// The player's options: categories that come with the game, then what the game's and the mod's
// "data/config/options.xml" add. Leaving the menu stores everything.
//
//   <checkbox name="Rain" desc="On the pier." id="harbourRain"/>
//
// The values of such options are fields of FlxG.save.data.
#pragma once

#include "jivo/options/TreeMenu.h"
#include "runtime/Xml.h"

namespace jivo::options {

namespace type {
class OptionType;
}

class OptionsMenu : public TreeMenu {
 public:
  using Self = OptionsMenu;
  void construct() { TreeMenu::construct(); }

  // Records of name, desc, and what is opened: an options screen as "state" or a sub-state as "substate", each
  // the class or the object.
  STATIC_PROPERTY(Array<Record>, mainOptions);
  static Array<Record> get_mainOptions();
  static Array<Record> set_mainOptions(const Array<Record>& value);

  void create() override;
  void draw() override;
  void exit() override;
  virtual Array<Ref<type::OptionType>> parseOptionsFromXML(const Ref<Xml>& xml);

 private:
  void openCategory(const Record& category);
  Ref<type::OptionType> optionOf(const Ref<Xml>& node, const String& name, const String& desc);
};

}  // namespace jivo::options

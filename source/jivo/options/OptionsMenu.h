// Options menu: the built-in categories, then the options from the game's and the mods' "data/config/options.xml".
// Leaving the menu saves all settings.
//
//   <checkbox name="Rain" desc="On the pier." id="harbourRain"/>
//
// The value of such an option is stored in FlxG.save.data, in the field named by its id.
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

  // The categories: records of name, desc and either "state" (an OptionsScreen to open) or "substate" (a sub-state to
  // open). Both can be a class or an object.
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

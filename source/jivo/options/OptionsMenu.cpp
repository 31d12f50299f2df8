/*
 * Builds the first screen of the options menu from category records and from the nodes of
 * options.xml, and opens further screens from there. A chosen category becomes a new screen in
 * optionsTree or covers the menu as a sub-state; a "menu" node becomes a new screen too. Options
 * from XML get FlxG::save->data as their storage, whereas the built-in settings are fields of
 * Options. On leaving, the settings are first stored and then applied.
 */
#include "jivo/options/OptionsMenu.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSubState.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxSave.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/options/Backdrop.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/categories/AppearanceOptions.h"
#include "jivo/options/categories/GameplayOptions.h"
#include "jivo/options/categories/MiscOptions.h"
#include "jivo/options/keybinds/KeybindsOptions.h"
#include "jivo/options/type/ArrayOption.h"
#include "jivo/options/type/Checkbox.h"
#include "jivo/options/type/NumOption.h"
#include "runtime/Std.h"

namespace jivo::options {
namespace {

using backend::assets::AssetSource;
using backend::assets::Paths;
using backend::system::Level;
using backend::system::Logs;
using flixel::FlxG;
using flixel::util::whileAlive;
using type::OptionType;
using type::TextOption;

void warn(const String& text) { Logs::trace(text, Level::WARNING); }

// Null until it is first read. Assigning null makes the next read build the default list again.
Array<Record> mainOptions;

// Returns the argument if it is an object. If it is a class, returns a new object of the class.
template <class T>
Ref<T> made(const Value& classOrObject) {
  Class* type = classOrObject.to<Class*>();
  return (type ? type->create(nullptr, 0) : classOrObject).to<Ref<T>>();
}

}  // namespace

Array<Record> OptionsMenu::get_mainOptions() {
  // The list holds classes, not objects, so openCategory() creates a new page for each visit.
  if (!options::mainOptions)
    options::mainOptions = {{{"name", "Controls"},
                             {"desc", "Change Controls for Player 1 and Player 2!"},
                             {"substate", classOf<keybinds::KeybindsOptions>()}},
                            {{"name", "Gameplay >"},
                             {"desc", "Change Gameplay options such as Downscroll, Scroll Speed, Naughtyness..."},
                             {"state", classOf<categories::GameplayOptions>()}},
                            {{"name", "Appearance >"},
                             {"desc", "Change Appearance options such as Flashing menus..."},
                             {"state", classOf<categories::AppearanceOptions>()}},
                            {{"name", "Miscellaneous >"},
                             {"desc", "Use this menu to reset save data or engine settings."},
                             {"state", classOf<categories::MiscOptions>()}}};
  return options::mainOptions;
}

Array<Record> OptionsMenu::set_mainOptions(const Array<Record>& value) { return options::mainOptions = value; }

void OptionsMenu::create() {
  TreeMenu::create();
  backend::utils::CoolUtil::playMenuSong();
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Options Menu"});
  add(backdrop("menus/menuBGBlue"));

  main = make<OptionsScreen>("Options", "Select a category to continue.");
  for (const Record& category : get_mainOptions())
    main->add(make<TextOption>(category.get<String>("name"), category.get<String>("desc"),
                               whileAlive(this, [this, category] { openCategory(category); })));

  const String file = Paths::xml("config/options");
  // Both sources are read separately, so a mod's file adds its options after the game's instead of
  // replacing them.
  for (bool source : {AssetSource::SOURCE, AssetSource::MODS}) {
    if (!Paths::assetsTree->existsSpecific(file, "TEXT", source)) continue;
    backend::utils::DataFile::attempt("Error while parsing options.xml", [&] {
      Ref<Xml> document = Xml::parse(Paths::assetsTree->getSpecificAsset(file, "TEXT", source).to<String>());
      // The list is complete before its first option is added: if parsing throws, no option of
      // this file appears.
      for (const Ref<OptionType>& option : parseOptionsFromXML(document)) main->add(option);
      return true;
    });
  }
}

// Hides the menu under the keybind sub-state, because their rows would overlap.
void OptionsMenu::draw() {
  std::vector<Ref<flixel::FlxBasic>> hidden;
  if (subState.as<keybinds::KeybindsOptions>()) hidden = {optionsTree, pathBG, pathLabel, pathDesc};
  // Keeps just the parts that are visible now. The last loop shows all parts in the list, and one
  // that was already hidden must stay hidden.
  std::erase_if(hidden, [](const auto& part) { return !part || !part->visible; });
  for (const auto& part : hidden) part->visible = false;
  TreeMenu::draw();
  for (const auto& part : hidden) part->visible = true;
}

void OptionsMenu::openCategory(const Record& category) {
  if (Value menu = category["substate"]; !menu.isNull()) {
    // Stops the updates of the menu below, whose options would react to the same keys, but keeps
    // drawing it.
    persistentUpdate = false;
    persistentDraw = true;
    const Ref<flixel::FlxSubState> screen = made<flixel::FlxSubState>(menu);
    // If the record holds an object, each visit gets the same sub-state, which may have been
    // destroyed since the last one.
    openSubState(screen && screen->destroyed ? FlxG::game->recreate(screen).as<flixel::FlxSubState>() : screen);
  } else {
    const Value page = category["state"];
    const Ref<OptionsScreen> screen = made<OptionsScreen>(page);
    // True if the record holds the screen itself. OptionsScreen::destroy() then keeps its options
    // for the next visit.
    if (screen) screen->opensAgain = page.object() == screen.get();
    optionsTree->add(screen);
  }
}

Array<Ref<OptionType>> OptionsMenu::parseOptionsFromXML(const Ref<Xml>& xml) {
  auto options = Array<Ref<OptionType>>::make();
  for (const Ref<Xml>& node : xml->children) {
    if (node->nodeType != Xml::Element) continue;
    String name = node->get("name"), desc = node->get("desc");
    if (!name)
      warn("An option node requires a name attribute.");
    else if (Ref<OptionType> option = optionOf(node, name, desc ? desc : "No Description"_s))
      options.push(option);
  }
  return options;
}

// Creates the option that a node describes. Returns null if the node is invalid or of an unknown kind.
Ref<OptionType> OptionsMenu::optionOf(const Ref<Xml>& node, const String& name, const String& desc) {
  const String kind = node->nodeName, id = node->get("id");
  const Record values = FlxG::save->data;
  // The children are parsed when the player opens the menu, so each visit gets new options, and
  // warnings about nested nodes appear only then.
  if (kind == "menu")
    return make<TextOption>(name + " >", desc, whileAlive(this, [this, node, name, desc] {
                              optionsTree->add(make<OptionsScreen>(name, desc, parseOptionsFromXML(node)));
                            }));
  // Checked before the id, so that an unknown kind is skipped without a warning.
  if (kind != "checkbox" && kind != "number" && kind != "choice") return nullptr;
  if (!id) {
    warn("A "_s + kind + " option requires an \"id\" for option saving.");
    return nullptr;
  }
  if (kind == "checkbox") return make<type::Checkbox>(name, desc, id, values);

  if (kind == "number") {
    // Minimum, maximum and step. A missing limit stays NAN without a warning, but the step is
    // required: min="0" change="5" gives 0, NAN and 5, whereas min="0" alone warns and creates no
    // option.
    double range[3];
    const char* const names[] = {"min", "max", "change"};
    for (int i = 0; i < 3; ++i) {
      String text = node->get(names[i]);
      range[i] = text ? Std::parseFloat(text) : NAN;
      if (!std::isfinite(range[i]) && (text || i == 2))
        warn("The number option \""_s + name + "\" requires a number as \"" + names[i] + "\".");
    }
    // A limit that isn't a number has caused a warning, but doesn't prevent the option.
    if (!std::isfinite(range[2])) return nullptr;
    return make<type::NumOption>(name, desc, range[0], range[1], range[2], id, Function(), values);
  }

  // Parallel lists: a label belongs to the value at the same index, so both grow together.
  auto choices = Array<Value>::make();
  auto labels = Array<String>::make();
  for (const Ref<Xml>& choice : node->children) {
    if (choice->nodeType != Xml::Element) continue;
    String value = choice->get("value"), label = choice->get("name");
    if (value && label) {
      choices.push(value);
      labels.push(label);
    } else {
      warn("A choice of \""_s + name + "\" requires a value and a name.");
    }
  }
  return choices.isEmpty() ? nullptr : make<type::ArrayOption>(name, desc, choices, labels, id, Function(), values);
}

// applySettings() also rebuilds the keyboard schemes, so newly bound keys work after this call at
// the latest.
void OptionsMenu::exit() {
  Options::save();
  Options::applySettings();
  TreeMenu::exit();
}

}  // namespace jivo::options

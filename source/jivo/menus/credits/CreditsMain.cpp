/*
 * Turns the nodes of credits.xml into the options of a tree menu. create() reads the file up to
 * twice, first the game's and then the mods', and parseCreditsFromXML() makes an option of each
 * usable node with the help of personOf() and creditOf(). Two fixed entries follow, and the
 * finished list becomes the first screen. Deeper screens are created only when their entry is
 * selected.
 */
#include "jivo/menus/credits/CreditsMain.h"

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/menus/credits/CreditsVantor.h"
#include "jivo/options/Backdrop.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/type/GithubIconOption.h"
#include "jivo/options/type/PortraitOption.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::menus::credits {
namespace {

using backend::assets::Paths;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using flixel::FlxG;
using options::OptionsScreen;
using options::type::GithubIconOption;
using options::type::OptionType;
using options::type::PortraitOption;
using options::type::TextOption;

const char* const kGitHub = "https://github.com/";

// Without the attribute the size is 96; a value that can't be read as a number gives 0.
int sizeOf(const Ref<Xml>& node) {
  return node->exists("size") ? Std::readInt(node->get("size").view()).value_or(0) : 96;
}

// Only "false", in upper or lower case, turns this off. A missing attribute or another value
// leaves it on.
bool isRound(const Ref<Xml>& node) {
  return !node->exists("portrait") || node->get("portrait").toLowerCase() != "false";
}

// Builds the user record from the login alone, without asking GitHub: for the user "abc" the page
// ends in "/abc" and the picture in "/abc.png".
Ref<GithubIconOption> personOf(const Ref<Xml>& node, const String& desc) {
  const String login = node->get("user"), page = kGitHub + StringTools::urlEncode(login);
  const Record user{{"login", login}, {"html_url", page}, {"avatar_url", page + ".png"_s}};
  return make<GithubIconOption>(user, desc, Function(), node->get("customName"), sizeOf(node), isRound(node));
}

// The icon has to exist in the same source as the XML file. Otherwise the option gets no picture.
Ref<PortraitOption> creditOf(const Ref<Xml>& node, const String& desc, bool source) {
  const String icon = node->exists("icon") ? Paths::image("credits/"_s + node->get("icon")) : nullptr;
  const bool there = icon && Paths::assetsTree->existsSpecific(icon, "IMAGE", source);
  // The address is captured by value when the option is made. Without one, selecting the entry
  // does nothing.
  const auto open = [url = node->get("url")] {
    if (url) CoolUtil::openURL(url);
  };
  return make<PortraitOption>(node->get("name"), desc, Function(open), there ? FlxG::bitmap->add(icon) : nullptr,
                              sizeOf(node), isRound(node));
}

}  // namespace

// The array has no initial value in the class, so it must be made before create() pushes to it.
void CreditsMain::construct() {
  items = Array<Ref<OptionType>>::make();
  TreeMenu::construct();
}

void CreditsMain::create() {
  add(bg = options::backdrop("menus/menuBGBlue"));

  const String file = Paths::xml("config/credits");
  // The game's entries come before those of the mods. A file that is absent or can't be parsed is
  // passed over, and the other one is still shown.
  for (bool source : {true, false}) {
    if (!Paths::assetsTree->existsSpecific(file, "TEXT", source)) continue;
    const Ref<Xml> document = DataFile::attempt("Error while parsing credits.xml", [&] {
      return Xml::parse(Paths::assetsTree->getSpecificAsset(file, "TEXT", source).to<String>());
    });
    if (document)
      for (const Ref<OptionType>& item : parseCreditsFromXML(document, source)) items.push(item);
  }
  // The page is made on selection, not here, because its construct() already starts a download.
  items.push(make<TextOption>("Vantor Engine >", "Select this to see all the contributors of the engine!",
                              [this] { optionsTree->add(make<CreditsVantor>()); }));
  items.push(make<TextOption>("Jivo", "Select this to open the game's page and support those who make it!",
                              [] { CoolUtil::openURL(kGitHub + "Quillmere/VantorEngine"_s); }));
  main = make<OptionsScreen>("Credits", "The people who made this possible!", items);
  TreeMenu::create();
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Credits Menu"});
}

Array<Ref<OptionType>> CreditsMain::parseCreditsFromXML(const Ref<Xml>& xml, bool source) {
  auto found = Array<Ref<OptionType>>::make();
  for (const Ref<Xml>& node : xml->children) {
    // Skips the text and comments between the elements.
    if (node->nodeType != Xml::Element) continue;
    const String kind = node->nodeName, desc = node->exists("desc") ? node->get("desc") : "No Description"_s;
    Ref<TextOption> option;
    // "github" needs "user"; the other kinds, "menu" included, need "name".
    if (const char* needed = kind == "github"_s ? "user" : "name"; !node->exists(needed)) {
      Logs::trace("A "_s + (kind == "github"_s ? kind : "credit"_s) + " node requires a "_s + needed + " attribute."_s,
                  Level::WARNING);
    } else if (kind == "github"_s) {
      option = personOf(node, desc);
    } else if (kind == "credit"_s) {
      option = creditOf(node, desc, source);
    } else if (kind == "menu"_s) {
      const String name = node->get("name");
      // The child nodes are parsed when the entry is selected, and again each time, so menus can
      // be nested to any depth. The entry is pushed here and "option" stays null, so the colour
      // below doesn't apply to it.
      found.push(make<TextOption>(name + " >"_s, desc, [=, this] {
        optionsTree->add(make<OptionsScreen>(name, desc, parseCreditsFromXML(node, source)));
      }));
    }
    if (!option) continue;
    if (node->exists("color"))
      option->__text->color = flixel::util::FlxColor::fromString(node->get("color")).value_or(0);
    found.push(option);
  }
  return found;
}

}  // namespace jivo::menus::credits

/*
 * Shows the contributors saved in Options and refreshes them in the background. tryUpdating()
 * starts a thread that runs checkUpdate(), which stores the new lists in Options; the thread then
 * leaves its result in _downloadingSteps. update() picks that up in the game loop and either
 * rebuilds the rows with displayList() or only restores the description. _canReset is false in
 * between, so RESET can't start a second download.
 */
#include "jivo/menus/credits/CreditsVantor.h"

#include <cmath>

#include "flixel/util/FlxColor.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/github/GitHub.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/PlayerSettings.h"
#include "jivo/options/TreeMenu.h"
#include "jivo/options/type/GithubIconOption.h"
#include "runtime/StringTools.h"
#include "runtime/Sys.h"
#include "runtime/Trace.h"
#include "sys/thread/Thread.h"

namespace jivo::menus::credits {

using backend::system::Logs;
using backend::system::github::GitHub;
using backend::utils::CoolUtil;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;
using options::Options;
using options::type::GithubIconOption;

// An entry that isn't a record counts as 0 contributions.
static int contributionsOf(const Value& contributor) {
  const Record record = contributor.to<Record>();
  return record ? record.get<int>("contributions") : 0;
}

void CreditsVantor::construct() {
  OptionsScreen::construct(
      "Vantor Engine",
      "All the contributors of the engine! - Press RESET to update the list (One reset per 2 minutes).");
  displayList();  // the cached list, because the download may take long
  tryUpdating(true);
}

void CreditsVantor::update(double elapsed) {
  OptionsScreen::update(elapsed);
  // Taking the result sets it back to 0, so each download is handled once.
  if (const int step = std::exchange(_downloadingSteps, 0)) {
    // Must come before the calls below: updateMenuDesc() shows "Downloading List..." as long as
    // this is false.
    _canReset = true;
    step == 2 ? displayList() : updateMenuDesc();
  } else if (_canReset && options::PlayerSettings::solo->controls->RESET) {
    tryUpdating();
  }
}

void CreditsVantor::close() {
  OptionsScreen::close();
  if (!parent || !parent->treeParent) return;
  // The formats were put on a text of the tree menu, not of this page, so they have to be taken
  // off it here.
  for (const Ref<FlxTextFormatMarkerPair>& pair : contribFormats)
    parent->treeParent->pathDesc->removeFormat(pair->format);
}

void CreditsVantor::updateMenuDesc(const String& text) {
  OptionsScreen::updateMenuDesc(_canReset ? text : "Downloading List..."_s);
  // The markers are read from the line itself, so this has to follow the change of text.
  updateMarkup();
}

// With forceDisplaying the rows are rebuilt even if checkUpdate() brings nothing new.
void CreditsVantor::tryUpdating(bool forceDisplaying) {
  _canReset = false;
  updateMenuDesc();
  // The thread holds a reference, so this object outlives the download even if the page is closed
  // meanwhile.
  sys::thread::Thread::create([self = Ref(this), forceDisplaying] {
    const bool isNew = self->checkUpdate();
    self->_downloadingSteps = isNew || forceDisplaying ? 2 : 1;
  });
}

// IP addresses are removed from the reason before it is logged or shown. The log gets the message
// on one line, the message box with its line breaks.
void CreditsVantor::complain(const String& what, const String& reason) {
  const String message = "Error while trying to download "_s + what + " list:\n"_s + CoolUtil::removeIP(reason);
  Logs::traceColored({Logs::logText(StringTools::replace(message, "\n", " "), backend::utils::ConsoleColor::RED)},
                     backend::system::Level::ERROR);
  sys::thread::Thread::create([message] {  // the message box blocks until it is closed
    backend::utils::NativeAPI::showMessageBox("Vantor Engine Warning", message);
  });
}

bool CreditsVantor::checkUpdate() {
  const double now = Sys::time() * 1000;
  // Times are in milliseconds: after an update at 1000000 the next is possible from 1120000 on.
  // Without a saved time there is no wait.
  if (Options::lastUpdated && now < Options::lastUpdated.toFloat() + 120000) return false;
  // Set before the download, so a failed attempt also starts the two minutes.
  Options::lastUpdated = now;
  error = false;
  const Array<Value> contributors = GitHub::getContributors(author, "VantorEngine", [&](const Ref<Exception>& failure) {
    error = true;
    complain("contributors", failure->message);
  });
  // After a failure the saved list stays as it was.
  if (error) return false;
  Options::contributors = contributors;
  ::trace("Contributors list Updated!");

  bool failed = false;
  const Value answer = GitHub::getOrganizationMembers(author, [&](const Ref<Exception>& failure) {
    failed = true;
    complain(author + " members"_s, failure->message);
  });
  // If only this second request fails, the old ids are kept and the result is still true, since
  // the contributors are new.
  if (const Array<Record> members = answer.to<Array<Record>>(); members && !failed) {
    auto ids = Array<int>::make();
    for (const Record& member : members)
      if (member) ids.push(member.get<int>("id"));
    Options::mainDevs = ids;
    ::trace("Main Devs list Updated!");
  }
  return true;
}

void CreditsVantor::displayList() {
  const Array<Value> contributors = Options::contributors;
  // Keeps the selection inside a list that may have become shorter: row 30 becomes 19 if 20
  // contributors are left. An empty list gives 0.
  curSelected = std::max(0, std::min(curSelected, contributors.length() - 1));
  changeSelection(0, true);
  // A copy, because clear() empties the member list and the old rows must still be destroyed
  // afterwards.
  const auto old = get_members().copy();
  clear();
  for (const Ref<flixel::FlxSprite>& row : old)
    if (row) row->destroy();
  // The total has to be complete before the first row is made, as each description shows a share
  // of it.
  totalContributions = 0;
  for (const Value& contributor : contributors) totalContributions += contributionsOf(contributor);
  for (const Value& contributor : contributors) {
    const Record user = contributor.to<Record>();
    if (!user) continue;
    const int own = contributionsOf(contributor);
    const double share = totalContributions > 0 ? static_cast<double>(own) / totalContributions : 0;
    // "~" and "*" are markers that updateMarkup() turns into colours. The share is rounded to two
    // decimals: 2 of 3 gives 6667 / 100, so 66.67%.
    String desc = "Total Contributions: ~"_s + Value(own).toString() + "~ / *"_s +
                  Value(totalContributions).toString() + "* (~"_s +
                  Value(std::floor(share * 10000 + 0.5) / 100).toString() + "%~) - Select to open GitHub account"_s;
    const bool isMain = Options::mainDevs.contains(user.get<int>("id"));
    if (isMain) desc += " *- Public member of the main Devs!*"_s;
    const Ref<GithubIconOption> option = make<GithubIconOption>(user, desc);
    if (isMain) option->__text->color = mainDevCol;
    add(option);
  }
  updateMenuDesc();
}

void CreditsVantor::updateMarkup() {
  // construct() already gets here through displayList(), before the page has been added to the
  // tree.
  if (!parent || !parent->treeParent) return;
  const int own = contributionsOf(Options::contributors[curSelected]);
  const double share = totalContributions > 0 ? static_cast<double>(own) / totalContributions : 0;
  const auto colored = [](int color, const char* marker) {
    return make<FlxTextFormatMarkerPair>(make<FlxTextFormat>(color), marker);
  };
  // Text between "*" has a fixed colour. Text between "~" goes from minContrCol to mainDevCol with
  // the share of the selected contributor: 25 of 100 contributions give a quarter of the way.
  contribFormats = {colored(mainDevCol, "*"),
                    colored(flixel::util::FlxColor::interpolate(minContrCol, mainDevCol, share), "~")};
  const Ref<backend::JivoText>& line = parent->treeParent->pathDesc;
  line->applyMarkup(line->text, contribFormats);
}

}  // namespace jivo::menus::credits

// The credits, and a GitHub of the test's own.
#include "jivo/Screen.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/system/github/GitHub.h"
#include "jivo/menus/credits/CreditsMain.h"
#include "jivo/menus/credits/CreditsVantor.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/type/GithubIconOption.h"
#include "jivo/options/type/PortraitOption.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Json.h"
#include "sys/WebServer.h"

namespace jivo {
namespace {

using backend::system::github::GitHub;
using menus::credits::CreditsMain;
using menus::credits::CreditsVantor;
using options::Options;
using options::OptionsScreen;
using options::type::GithubIconOption;
using options::type::OptionType;
using options::type::PortraitOption;
using options::type::TextOption;

// Options keeps the contributors and the time of their last download in static fields, which
// outlive a screen. SetUp empties them after the base has done its part, so that a test doesn't
// start with the list another one downloaded.
class Credits : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    options::TreeMenu::lastState = nullptr;
    Options::contributors = Array<Value>::make();
    Options::mainDevs = Array<int>::make();
    Options::lastUpdated = nullptr;
  }
  // Only the end is compared, because pathDesc holds other text before the line break.
  static bool endsWith(const Ref<CreditsMain>& menu, std::string_view words) {
    const String text = menu->pathDesc->text;
    return text.view().ends_with(words);
  }
  static Ref<OptionType> row(const Ref<OptionsScreen>& screen, int index) {
    return screen->get_members()[index].as<OptionType>();
  }
};

TEST_F(Credits, ComeFromTheGameAndItsMods) {
  Ref<CreditsMain> menu = open(make<CreditsMain>());
  until([&] { return !menu->menuChangeTween; });
  takePicture("credits");
  menu->items[0]->onSelect();
  until([&] { return !menu->menuChangeTween; });
  takePicture("credits-menu");
  const auto parse = [&](const char* text) { return menu->parseCreditsFromXML(Xml::parse(text), true); };
  // Six elements at the top give three entries. The github without a user, the credit without a
  // name and the unknown tag are there to be passed over, while a size of "abc" must not cost bob
  // his entry.
  const auto items = parse(R"(<!-- us -->
    <credit name="A" icon="wick" size="50px" portrait="FALSE" color="#FF0000"/>
    <menu name="B" desc=""><github user="a b" customName="Ann"/></menu>
    <github name="nobody"/> <credit/> <other name="c"/>
    <github user="bob" size="abc"/>)");
  ASSERT_EQ(items.length(), 3);
  const Ref<PortraitOption> credit = items[0].as<PortraitOption>();
  EXPECT_EQ(credit->text, "A");
  EXPECT_EQ(credit->desc, "No Description");
  // "50px" is read as 50, and the longer side gets that length.
  EXPECT_EQ(std::max<double>(credit->portrait->width, credit->portrait->height), 50);
  // FALSE in capitals counts as well. The person further down says nothing about a portrait and
  // does get a shader.
  EXPECT_FALSE(credit->portrait->shader);
  EXPECT_EQ(credit->__text->color, static_cast<int>(0xffff0000));
  // Selecting a menu entry puts its screen on top of the tree, which is where the nested github is
  // found.
  items[1]->onSelect();
  const Ref<OptionsScreen> deeper = menu->optionsTree->top();
  EXPECT_EQ(deeper->name, "B");
  const Ref<GithubIconOption> person = row(deeper, 0).as<GithubIconOption>();
  EXPECT_EQ(person->text, "Ann");
  // customName changes only what is shown; the address is built from user, with the space escaped
  // as %20.
  EXPECT_EQ(person->user.get<String>("avatar_url"), "https://github.com/a%20b.png");
  EXPECT_TRUE(person->icon->shader);
}

TEST_F(Credits, ContributorsComeWhileTheMenuGoesOn) {
  // Twice as wide as high, so an icon of 96 by 48 proves that the proportions are kept.
  Ref<openfl::display::BitmapData> picture = make<openfl::display::BitmapData>(200, 100, true, 0xffff8800);
  const std::string png(picture->image->encode()->view());
  std::string asked;
  WebServer server([&](const std::string& request) {
    // The path starts after the four characters of "GET " and ends at the next space.
    const std::string path = request.substr(4, request.find(' ', 4) - 4);
    asked += path + "\n";
    const std::string avatar = server.url("/avatar");
    // The three avatars differ on purpose: ann's leads to a 404, bob's has a query already, and
    // cleo's ends in a bare question mark.
    if (path == "/repos/Quillmere/VantorEngine/contributors")
      return WebServer::answer(R"([{"login": "ann", "id": 1, "contributions": 30, "avatar_url": ")" + avatar +
                               R"(.png"},
        {"login": "bob", "id": 2, "contributions": 10, "avatar_url": ")" +
                               avatar + R"(?v=4"},
        {"login": "cleo", "id": 3, "contributions": 0, "avatar_url": ")" +
                               avatar + R"(.gif?"}])");
    // Members are matched by id: 1 is ann, and 9 is among no contributors.
    if (path == "/orgs/Quillmere/members") return WebServer::answer(R"([{"id": 1}, {"id": 9}])");
    if (path == "/users/ann") return WebServer::answer(R"({"login": "ann", "avatar_url": ")" + avatar + R"(?v=4"})");
    // The picture is given only when the size is appended with & to the query that is there.
    if (path == "/avatar?v=4&size=96") return WebServer::answer(png);
    return WebServer::answer("", "404 Not Found");
  });
  // The address is static, so the real one is kept and put back at the end.
  const std::string real = std::exchange(GitHub::address, server.url(""));
  Ref<CreditsMain> menu = open(make<CreditsMain>());
  menu->items[menu->items.length() - 2]->onSelect();
  const Ref<CreditsVantor> screen = menu->optionsTree->top().as<CreditsVantor>();
  frame();
  EXPECT_TRUE(endsWith(menu, "\nDownloading List..."));
  ASSERT_TRUE(wait([&] { return screen->length == 3; }));
  // The total is 30 + 10 + 0 = 40, so ann has 75% and bob 25%. The ~ and * are marks, which the
  // description on the screen leaves out.
  EXPECT_EQ(
      row(screen, 0)->desc,
      "Total Contributions: ~30~ / *40* (~75%~) - Select to open GitHub account *- Public member of the main Devs!*");
  EXPECT_EQ(row(screen, 1)->desc, "Total Contributions: ~10~ / *40* (~25%~) - Select to open GitHub account");
  EXPECT_TRUE(endsWith(
      menu, "\nTotal Contributions: 30 / 40 (75%) - Select to open GitHub account - Public member of the main Devs!"));
  const Ref<GithubIconOption> ann = row(screen, 0).as<GithubIconOption>(), bob = row(screen, 1).as<GithubIconOption>();
  EXPECT_TRUE(wait([&] { return ann->icon->width == 96 && ann->icon->height == 48 && bob->icon->height == 48; }));
  EXPECT_NE(asked.find("/users/ann"), std::string::npos) << "the address of the list led nowhere\n" << asked;
  until([&] { return !menu->menuChangeTween; });
  takePicture("contributors");

  screen->remove(row(screen, 1));  // by a script; its place stays, empty
  screen->displayList();
  EXPECT_EQ(screen->length, 3);

  asked.clear();
  press(SDLK_r);
  // _canReset comes back although nothing was asked, so the key isn't blocked for good.
  EXPECT_TRUE(wait([&] { return screen->_canReset; }));
  EXPECT_EQ(asked, "") << "once in two minutes is enough";
  press(SDLK_BACKSPACE);
  GitHub::address = "http://127.0.0.1:1";  // no network
  // Without a last time the two minutes don't hold, so the list can't owe its presence to that
  // limit.
  Options::lastUpdated = nullptr;
  menu->items[menu->items.length() - 2]->onSelect();
  EXPECT_EQ(menu->optionsTree->top()->length, 3) << "the list of the last time is there at once";
  // The failing request gets some frames while the address still leads nowhere.
  frames(30);
  GitHub::address = real;
}

}  // namespace
}  // namespace jivo

// The menus made of option screens: moving through them, what the options do, and the ways out.
#include "jivo/Screen.h"
#include "jivo/backend/JivoText.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/TreeMenu.h"
#include "jivo/options/type/TextOption.h"

namespace jivo {
namespace {

using options::OptionsScreen;
using options::TreeMenu;
using options::type::OptionType;
using options::type::TextOption;

// "First" opens a second screen, "Second" does nothing.
class TwoLevels : public TreeMenu {
 public:
  void create() override {
    TreeMenu::create();
    auto deeper = [this] { optionsTree->add(make<OptionsScreen>("Deeper", "Nothing here.")); };
    main = make<OptionsScreen>("Top", "Choose.",
                               Array<Ref<OptionType>>{make<TextOption>("First", "Goes on.", Function(deeper)),
                                                      make<TextOption>("Second", "")});
  }
  String path() { return pathLabel->text; }
  String words() { return pathDesc->text; }
};

class OptionMenus : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    TreeMenu::lastState = nullptr;
  }
};

TEST_F(OptionMenus, ATreeLeadsInAndOutByKeysAndByMouse) {
  for (bool mouse : {false, true}) {
    auto accept = [&] { mouse ? click(900, 600) : press(SDLK_RETURN); };
    auto back = [&] { mouse ? rightClick() : press(SDLK_BACKSPACE); };
    auto down = [&] { mouse ? turnWheel(-1) : press(SDLK_DOWN); };
    Ref<TwoLevels> menu = open(make<TwoLevels>());
    EXPECT_EQ(menu->path(), "Top > ");
    EXPECT_EQ(menu->words(), "Choose.\nGoes on.");
    down();
    EXPECT_EQ(menu->words(), "Choose.");
    down();  // round to the first
    accept();
    EXPECT_EQ(menu->path(), "Top > Deeper > ");
    EXPECT_TRUE(until([] { return FlxG::camera->scroll->x == FlxG::width; }));
    accept();  // nobody there to hear it
    back();
    EXPECT_EQ(menu->path(), "Top > ");
    back();
    EXPECT_TRUE(until([&] { return menu->destroyed; }));
    EXPECT_EQ(FlxG::state->getClass(), classOf<flixel::FlxState>());
    EXPECT_FALSE(TreeMenu::lastState);
  }
}

}  // namespace
}  // namespace jivo

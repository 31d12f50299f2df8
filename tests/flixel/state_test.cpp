// The loop, and the ways from screen to screen.
#include "flixel/Game.h"

namespace flixel {
namespace {

// Shared by the screens, menus, listeners and plugins below, so that one string shows how their
// calls interleave.
std::string story;  // what happened, in order

class Screen : public FlxState {
 public:
  void construct(const String& name) {
    FlxState::construct();
    this->name = name;
  }
  String name;
  bool stays = false;
  void note(const char* what) { story += name.str() + "." + what + " "; }
  void create() override { note("create"); }
  void createPost() override { note("post"); }
  void update(double elapsed) override {
    note("update");
    FlxState::update(elapsed);
  }
  void destroy() override {
    note("destroy");
    FlxState::destroy();
  }
  // The answer to a request for another state; false refuses it.
  bool switchTo(const Ref<FlxState>&) override { return !stays; }
};

// The two callbacks let a test act from inside create() or update(), where opening and closing are
// hardest to get right.
class Menu : public FlxSubState {
 public:
  void construct(const String& name) {
    FlxSubState::construct();
    this->name = name;
  }
  String name;
  Function onUpdate, onCreate;
  void note(const char* what) { story += name.str() + "." + what + " "; }
  void create() override {
    note("create");
    if (onCreate) onCreate();
  }
  void update(double) override {
    note("update");
    if (onUpdate) onUpdate();
  }
  void destroy() override {
    note("destroy");
    FlxSubState::destroy();
  }
};

class StateTest : public GameTest {
 protected:
  // The string outlives a test, so each one starts by emptying it.
  StateTest() { story.clear(); }
  // Returns just what these frames added, as the earlier story is dropped first.
  std::string frames(int count = 1) {
    story.clear();
    for (int i = 0; i < count; ++i) frame();
    return story;
  }
};

TEST_F(StateTest, ASwitchRunsInOrderAndOnlyOnceAgreed) {
  auto tell = [](const char* what) { return Function([what] { story += std::string("<") + what + "> "; }); };
  std::vector<std::pair<Ref<util::FlxTypedSignal>, Function>> listeners = {
      {FlxG::signals->preStateSwitch, tell("switch")},
      {FlxG::signals->preStateCreate, tell("new")},
      {FlxG::signals->postStateSwitch, tell("there")},
      {FlxG::signals->preUpdate, tell("frame")},
  };
  for (auto& [signal, listener] : listeners) signal->add(listener);
  Ref<Screen> first = make<Screen>("a"), second = make<Screen>("b");
  start(first);
  EXPECT_EQ(story, "<switch> <new> a.create a.post <there> <frame> a.update ");

  first->stays = true;
  FlxG::switchState(second);
  EXPECT_EQ(frames(), "<frame> a.update ") << "a refused request is forgotten";
  first->stays = false;
  // Had the refused request been kept, b would open now that a agrees.
  EXPECT_EQ(frames(), "<frame> a.update ");

  FlxG::switchState(second);
  // The switch is a request, carried out at the next frame: the old screen is destroyed before the
  // new one is created, and the new one is updated within the same frame.
  EXPECT_EQ(FlxG::state.get().get(), first.get()) << "the caller's code runs on in its own state";
  EXPECT_EQ(frames(), "<switch> a.destroy <new> b.create b.post <there> <frame> b.update ");
  EXPECT_TRUE(second->postCreated);
  // The signals are global, and listeners left on them would write into the stories of later
  // tests.
  for (auto& [signal, listener] : listeners) signal->remove(listener);
}

TEST_F(StateTest, SubStatesOpenAndCloseByRequest) {
  Ref<Screen> below = make<Screen>("s");
  start(below);
  Ref<Menu> menu = make<Menu>("m"), dialog = make<Menu>("d");
  menu->onCreate = [&] { EXPECT_EQ(below->subState.get(), menu.get()) << "already there while it creates itself"; };
  below->openSubState(menu);
  // Opening is a request too, and the next frame fulfils it.
  EXPECT_FALSE(below->subState);
  EXPECT_EQ(frames(2), "s.update m.create m.update m.update ") << "the state below stands still";

  // An entry of the menu opens a dialog in its place, then the menu closes.
  menu->onUpdate = [&] {
    // Both requests come from one update. Closing must not drop the dialog, and the state below
    // gets no update in between.
    below->openSubState(dialog);
    menu->close();
  };
  EXPECT_EQ(frames(2), "m.update m.destroy d.create d.update ");
  // Now the state below is updated along with what lies on it.
  below->persistentUpdate = true;
  EXPECT_EQ(frames(), "s.update d.update ");
  dialog->close();
  EXPECT_EQ(frames(2), "s.update d.destroy s.update ");

  // A menu can't open the one below it once more; it stays, and so does what it lies over.
  Ref<Menu> upper = make<Menu>("u"), lower = make<Menu>("l");
  below->openSubState(lower);
  frames();
  lower->openSubState(upper);
  frames();
  // Granting this would close a circle of sub-states, each lying over the other.
  upper->openSubState(lower);
  EXPECT_EQ(frames(2), "s.update u.update s.update u.update ");
  lower->close();
  frames(2);

  // One that closes itself while it is made.
  Ref<Menu> shy = make<Menu>("x");
  // The request to close arrives while the opening is still going on and must not be lost.
  shy->onCreate = [&] { shy->close(); };
  below->openSubState(shy);
  frames(2);
  EXPECT_FALSE(below->subState);
}

// A script may keep its screens, and ask for one that was left.
TEST_F(StateTest, AScreenThatWasLeftOpensAnew) {
  Ref<FlxState> first = make<FlxState>();
  start(first);
  start(make<FlxState>());
  ASSERT_TRUE(first->destroyed);
  start(first);
  // Asks FlxG::state and not first, since what matters is that the open state is alive.
  EXPECT_TRUE(FlxG::state->members && !FlxG::state->destroyed);

  int closed = 0;
  Ref<FlxSubState> menu = make<FlxSubState>();
  for (int i = 1; i <= 2; ++i) {
    // Set anew for both rounds, the second of which opens a menu that was closed before. The count
    // shows one call a round.
    menu->closeCallback = [&] { ++closed; };
    FlxG::state->openSubState(menu);
    frame();
    Ref<FlxSubState> open = FlxG::state->subState;
    ASSERT_TRUE(open && open->members);
    open->close();
    frame();
    EXPECT_EQ(closed, i);
  }
}

TEST_F(StateTest, TimeIsThatOfTheFrame) {
  start(make<Screen>("a"));
  frame(8);
  EXPECT_DOUBLE_EQ(FlxG::elapsed, 0.008);
  frame(5000);
  // Five seconds are cut to the limit, so that nothing jumps through a wall after a stall.
  EXPECT_DOUBLE_EQ(FlxG::elapsed, FlxG::maxElapsed) << "a stall is no leap";
  stage->activate(false);
  EXPECT_EQ(frames(3), "") << "nobody looks";
  stage->activate(true);
  frame(8);
  // The time without focus must not be added to the first frame after it.
  EXPECT_DOUBLE_EQ(FlxG::elapsed, 0.008);
}

TEST_F(StateTest, PluginsTakePartInEveryFrame) {
  struct Plugin : FlxBasic {
    void update(double) override { story += "updated "; }
    void draw() override { story += "drawn "; }
  };
  auto plugin = make<Plugin>();
  FlxG::plugins->add(plugin);
  start(make<FlxState>());
  EXPECT_EQ(frames(), "updated drawn ");
  // Hiding stops the drawing alone; the updates go on.
  plugin->visible = false;
  EXPECT_EQ(frames(), "updated ");
  FlxG::plugins->remove(plugin);
  EXPECT_EQ(frames(), "");
}

// A screen as mods write them: things that refer to each other, and some that nobody destroys.
class Busy : public FlxState {
 public:
  void create() override {
    Ref<FlxSpriteGroup> group = make<FlxSpriteGroup>(10, 10);
    for (int i = 0; i < 5; ++i) {
      Ref<FlxSprite> sprite = make<FlxSprite>(i, i);
      sprite->makeGraphic(4, 4, static_cast<int>(0xff000000 | i));
      sprite->animation->add("all", {0});
      // Closes a ring on purpose: the state holds the group, the group the sprite, the sprite its
      // animation, and that a callback into the state.
      sprite->animation->finishCallback = Function(this, &Busy::closeSubState);
      group->add(sprite);
    }
    add(group);
    Ref<FlxSprite> forgotten = make<FlxSprite>();
    forgotten->makeGraphic(8, 8, -1, true);
    forgotten->camera = FlxG::cameras->add(make<FlxCamera>(), false);
    // Taking the sprite out doesn't destroy it, so its own picture and its reference to a camera
    // are left for others to clear.
    remove(add(forgotten));
    openSubState(make<FlxSubState>(0x80000000));
  }
};

TEST_F(StateTest, AThousandSwitchesLeaveNothingBehind) {
  start(make<Busy>());
  size_t objects = 0;
  int pictures = 0;
  for (int i = 0; i < 1000; ++i) {
    start(make<Busy>());
    // The counts are taken at switch 900 and compared after the last. The 99 switches in between
    // must add no object and no picture, so even a single leak a switch would show.
    if (i != 900) continue;  // the pools of points have settled
    objects = Heap::objects();
    pictures = FlxG::bitmap->_cache.length();
  }
  EXPECT_EQ(Heap::objects(), objects);
  EXPECT_EQ(FlxG::bitmap->_cache.length(), pictures);
}

}  // namespace
}  // namespace flixel

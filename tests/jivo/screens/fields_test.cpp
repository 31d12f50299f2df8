/*
 * Tries the widgets of the editors one at a time, as a user would meet them. The fixture opens a
 * bare UIState and keeps it in a static field; a test adds its widget there, sends mouse moves,
 * clicks, keys and text through the stage and the window, lets frames pass and then reads the
 * widget's fields. Frames matter throughout, since input shows its effect only once the widgets
 * have been updated. File fields get a fixture of their own, which puts a script in the place of
 * the desktop's file dialog.
 */
#include "flixel/math/FlxPoint.h"
#include "flixel/text/FlxText.h"
#include "flixel/ui/FlxBar.h"
#include "flixel/util/FlxColor.h"
#include "jivo/Screen.h"
#include "jivo/editors/ui/UIAudioPlayer.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIDropDown.h"
#include "jivo/editors/ui/UIFileExplorer.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UISubstateWindow.h"
#include "jivo/editors/ui/UIUtil.h"
#include "lime/graphics/Image.h"
#include "openfl/text/TextField.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace jivo {
namespace {

using namespace editors::ui;
using flixel::util::FlxColor;

// The helpers are static and share screen, so a test needs the state that SetUp opened before it
// can add or click something.
class FieldsTest : public ScreenTest {
 protected:
  void SetUp() override {
    screen = open(make<UIState>(false));
    until([] { return !screen->subState; });
  }
  void TearDown() override {
    // The static reference would keep the state alive beyond its test, so it is let go before the
    // base cleans up.
    screen = nullptr;
    ScreenTest::TearDown();
  }
  template <class Widget>
  static Ref<Widget> add(const Ref<Widget>& widget) {
    screen->add(widget);
    // A widget needs to be updated and drawn once before it has its final place and can be
    // clicked.
    frames(2);
    return widget;
  }
  // Goes to the window's own event, where a focused text field listens, and sends no release.
  static void key(int code) { program->window->onKeyDown->dispatch(code, 0); }
  static void type(const String& text) { program->window->onTextInput->dispatch(text); }
  // Replaces what is in the field. Ends with Return or with a click elsewhere.
  static void enter(const Ref<UITextBox>& box, const String& text, bool withReturn = false) {
    // The click gives the field the focus, without which the typed text would go nowhere.
    click(box->x + 5, box->y + box->bHeight / 2);
    frame();
    box->label->text = "";
    // Text and caret are reset together, since the caret could otherwise stand beyond the end of
    // the empty text.
    box->position = 0;
    type(text);
    // The corner at 1270, 700 lies outside the widgets, so the click there only takes the focus
    // away.
    withReturn ? key(SDLK_RETURN) : click(1270, 700);
    frames(2);
  }
  // Leaves the button down, so that a test can look at the widget in the middle of a drag or move
  // on. It has to be followed by drop().
  static void drag(double fromX, double fromY, double toX, double toY) {
    stage->mouseMove(fromX, fromY);
    // The widget must see the pointer at the start before the button goes down, or the press would
    // count for the old place.
    frames(2);
    stage->mouseButton(0, true);
    frame();
    stage->mouseMove(toX, toY);
    frames(2);
  }
  static void drop() {
    stage->mouseButton(0, false);
    frames(2);
  }
  static inline Ref<UIState> screen;
};

TEST_F(FieldsTest, FinerLettersAreTheSameTextInTheSamePlace) {
  auto text = add(make<flixel::FlxText>(600, 100, 0, "Letters", 16));
  const int width = text->frameWidth, height = text->frameHeight;
  auto ends = [&] {  // on the screen
    stage->drawWindow();
    Ref<lime::graphics::Image> seen = openfl::screen(1280, 720);
    std::pair<int, int> ends;
    // Looks along the middle row of the text from right to left. The first bright pixel sets the
    // right end, which max then keeps, while the left end moves on to the last one found.
    for (int x = 1279; x >= 600; --x)
      if ((seen->pixels()[(100 + height / 2) * 1280 + x] & 0xff) > 100) ends = {x, std::max(ends.second, x)};
    return ends;
  };
  const auto [left, right] = ends();
  // If nothing bright was found both ends are 0, and the checks further down would compare nothing
  // with nothing.
  EXPECT_GT(right, left + 30);
  text->pixelScale = 2;
  // The text is drawn anew only when this is set; changing the scale alone wouldn't do it.
  text->_regen = true;
  frame();
  // The graphic has twice the pixels, while the sizes that the layout works with stay as they
  // were.
  EXPECT_EQ(text->graphic->width, width * 2);
  EXPECT_EQ(text->frameWidth, width);
  EXPECT_EQ(text->height, height);
  EXPECT_NEAR(ends().first, left, 2);
  EXPECT_NEAR(ends().second, right, 2);
}

TEST_F(FieldsTest, LongTextsScrollInTheirField) {
  auto box = add(make<UITextBox>(100, 100, "many words that need more room", 120));
  const double height = box->label->height;
  EXPECT_LT(height, 32);
  EXPECT_LE(box->label->frameWidth, 120);
  // The field reaches from 100 to 220, its x plus its width of 120.
  auto caretIsInside = [&] {
    frames(2);
    EXPECT_GE(box->caretSpr->x, 100);
    EXPECT_LE(box->caretSpr->x, 220);
  };
  click(210, 110);
  const int clicked = box->position;
  EXPECT_LT(clicked, 20);
  caretIsInside();
  key(SDLK_END);
  caretIsInside();
  EXPECT_GT(box->label->textField->scrollH, 100);
  click(150, 110);  // on what one sees there now
  // Although this click is further left than the first, it hits a later letter, because the text
  // has scrolled.
  EXPECT_GT(box->position, clicked);
  key(SDLK_HOME);
  caretIsInside();
  EXPECT_EQ(box->label->textField->scrollH, 0);
  EXPECT_EQ(box->label->height, height);
}

TEST_F(FieldsTest, AnExtendedTextBoxHearsEachMoveOfTheCaret) {
  // Overriding changeSelection must be enough to learn of each move, whether it comes from erasing
  // or from an arrow key.
  struct Listening : UITextBox {
    std::string heard;
    void changeSelection(int change) override {
      heard += std::to_string(change) + " ";
      UITextBox::changeSelection(change);
    }
  };
  auto box = make<Listening>(0, 0, "a🎵b");
  // Places are counted in UTF-16 units, and the note takes two of them: 3 is right after it and
  // before the b. One Backspace must remove both halves.
  box->position = 3;
  for (const char* left : {"ab", "b", "b"}) {
    box->onKeyDown(SDLK_BACKSPACE, 0);
    EXPECT_EQ(box->label->text, left);
  }
  box->onKeyDown(SDLK_LEFT, 0);
  EXPECT_EQ(box->heard, "-1 -1 -1 ") << "there was nothing more to erase";
  // After erasing, the caret stands at 0 before the b. One step left goes round to the end, which
  // is 1.
  EXPECT_EQ(box->position, 1);
}

TEST_F(FieldsTest, NumbersAreReadClampedAndShownRounded) {
  auto field = add(make<UINumericStepper>(100, 100, 5.678, 1, 2, 0.0, 10.0));
  EXPECT_EQ(field->label->text, "5.68");
  // Only the label is rounded to two places; the value keeps its digits.
  EXPECT_EQ(field->value, 5.678);
  struct Case {
    const char* typed;
    bool withReturn;
    const char* shown;
    double value;
  };
  // The order matters, as text that gives no usable number leaves the value of the case before:
  // "abc" and the overflowing "1e999" both keep 7.5, and the typed text stays visible. A comma
  // works as a decimal point, and letters after a number are ignored.
  for (const Case& one : {Case{"1.234", false, "1.23", 1.234},
                          {"1.234", true, "1.23", 1.234},
                          {"2,4", true, "2.4", 2.4},
                          {"15", true, "10", 10},
                          {"-3", false, "0", 0},
                          {" 7.5abc", false, "7.5", 7.5},
                          {"abc", true, "abc", 7.5},
                          {"1e999", false, "1e999", 7.5},
                          {"2e0", false, "2", 2}}) {
    enter(field, one.typed, one.withReturn);
    EXPECT_EQ(field->label->text, one.shown) << one.typed;
    EXPECT_EQ(field->value, one.value) << one.typed;
  }
  field->precision = 0;
  // Empty limits mean none, so the negative value below isn't raised to 0.
  field->min = field->max = {};
  // Halves go up, not away from zero: 2.5 becomes 3, but -2.5 becomes -2.
  for (auto [value, shown] : {std::pair{2.5, "3"}, {-2.5, "-2"}, {3.4, "3"}}) {
    field->value = value;
    EXPECT_EQ(field->label->text, shown);
  }
}

TEST_F(FieldsTest, SlidersMapEachSegment) {
  // Two ranges of values, each given half of the bar, although the second spans far more.
  Array<SliderSegment> segments{{{"start", 0.25}, {"end", 1}, {"size", 0.5}},
                                {{"start", 1}, {"end", 10.5}, {"size", 0.5}}};
  auto slider = add(make<UISlider>(300, 100, 160, 1, segments, true));
  EXPECT_EQ(slider->startText->text, ".25");
  EXPECT_EQ(slider->endText->text, "10.5");
  // 0.625 is halfway from 0.25 to 1, so it sits at half of the first half, 0.25. 5.75 is halfway
  // from 1 to 10.5 and gives 0.5 + 0.25 = 0.75. These numbers are exact in binary, so they can be
  // compared for equality.
  for (auto [value, progress] : {std::pair{0.25, 0.0}, {0.625, 0.25}, {1.0, 0.5}, {5.75, 0.75}, {10.5, 1.0}}) {
    EXPECT_EQ(slider->__calcProgress(value), progress);
    EXPECT_EQ(slider->__calcValue(progress), value);
  }
  // Values outside the segments stop at the ends of the bar.
  EXPECT_EQ(slider->__calcProgress(0), 0);
  EXPECT_EQ(slider->__calcProgress(11), 1);

  std::vector<double> told;
  slider->onChange = Function([&](double value) { told.push_back(value); });
  // The bar starts at 300 and is 160 wide. Pressing at 380 means progress 0.5, the value 1 it has
  // already, so nothing is told; 340 means 0.25, which is 0.625. Holding it there for 30 frames
  // must not tell it again.
  drag(380, 106, 340, 106);
  frames(30);
  drop();
  EXPECT_EQ(told, std::vector{0.625});
  EXPECT_EQ(slider->valueStepper->value, 0.625);
  EXPECT_NEAR(slider->selectableBar->x + 8, 340, 0.1);
  // The number field and the bar are one value: typing moves the bar and is told like a drag.
  enter(slider->valueStepper, "5.75");
  EXPECT_EQ(slider->value, 5.75);
  EXPECT_EQ(slider->visualProgress, 0.75);
  EXPECT_EQ(told, (std::vector{0.625, 5.75}));
  EXPECT_THROW(make<UISlider>(0, 0, 160, 1, Array<SliderSegment>{}, true), Thrown);
}

TEST_F(FieldsTest, ADropDownInADialogOpensItsMenuBelow) {
  auto dialog = make<UISubstateWindow>(false);  // which is centred by scrolling
  screen->openSubState(dialog);
  frames(60);
  std::vector<int> chosen;
  auto field = make<UIDropDown>(20, 50, 200, 32, Array<String>{"a", "b", "c"}, 1);
  field->onChange = Function([&](int index) { chosen.push_back(index); });
  dialog->add(field);
  frames(2);
  // The field sits at 20, 50 in the dialog's world; without the scroll of its camera this is where
  // it appears on the screen.
  const double left = 20 - dialog->subCam->scroll->x, top = 50 - dialog->subCam->scroll->y;
  auto choose = [&](int index) {
    auto row = field->curMenu->contextMenuOptions[index];
    // The rows of the menu are already in screen coordinates, so no scroll is taken off here.
    click(row->x + 10, row->y + 5);
    frames(2);
  };
  EXPECT_EQ(field->label->text, "b");
  click(left + 20, top + 16);
  frames(2);
  Ref<UIContextMenu> menu = field->curMenu;
  ASSERT_TRUE(UIUtil::contextMenuOpened(menu));
  EXPECT_EQ(menu->x, left);
  // The field is 32 high, so the menu starts right at its lower edge.
  EXPECT_EQ(menu->y, top + 32);
  // The icon marks the current choice, "b" at index 1.
  EXPECT_TRUE(menu->contextMenuOptions[1]->icon);
  EXPECT_FALSE(menu->contextMenuOptions[2]->icon);
  click(left + 150, top + 16);  // another click leaves it open
  frames(2);
  EXPECT_EQ(field->curMenu.get(), menu.get());
  EXPECT_TRUE(UIUtil::contextMenuOpened(menu));
  choose(2);
  EXPECT_FALSE(UIUtil::contextMenuOpened(menu));
  EXPECT_EQ(field->label->text, "c");
  click(left + 150, top + 16);
  frames(2);
  choose(2);
  // The second time "c" was chosen already, so only the first choice is told.
  EXPECT_EQ(chosen, std::vector{2});
}

TEST_F(FieldsTest, CompletionsAreOfferedAndTaken) {
  auto box = add(make<UIAutoCompleteTextBox>(100, 100));
  // "dog" is there twice and must be offered once; "cat" doesn't begin with what is typed.
  box->suggestItems = Array<String>{"doghouse", "dog", "dot", "cat", "dog"};
  auto offered = [&] {
    frame();
    // The suggestion keeps its text while hidden, so its visibility decides whether something is
    // offered.
    return box->suggestionText->exists && box->suggestionText->visible ? box->suggestionText->text.get() : ""_s;
  };
  click(110, 110);
  EXPECT_EQ(offered(), "");
  type("d");
  EXPECT_EQ(offered(), "dog");
  // The shorter word comes first, and the arrows go round at both ends: from "doghouse" down to
  // "dog", and from there up to "doghouse" again.
  for (auto [code, expected] :
       {std::pair{SDLK_DOWN, "dot"}, {SDLK_DOWN, "doghouse"}, {SDLK_DOWN, "dog"}, {SDLK_UP, "doghouse"}}) {
    key(code);
    EXPECT_EQ(offered(), expected);
  }
  click(900, 600);
  EXPECT_EQ(offered(), "");
  click(300, 110);
  // Losing the focus hides the suggestion but doesn't forget which one was picked.
  EXPECT_EQ(offered(), "doghouse");
  key(SDLK_TAB);
  EXPECT_EQ(box->label->text, "doghouse");
  EXPECT_EQ(box->position, 8);
  EXPECT_EQ(offered(), "");
  // With nothing offered, Tab must leave the text alone.
  key(SDLK_TAB);
  EXPECT_EQ(box->label->text, "doghouse");
  key(SDLK_BACKSPACE);
  EXPECT_EQ(offered(), "doghouse");
}

TEST_F(FieldsTest, ColoursSurviveTheWheel) {
  auto wheel = add(make<UIColorwheel>(100, 100, 0x80123456));
  // The wheel has no transparency: 80 in front becomes ff.
  EXPECT_EQ(*wheel->curColor, static_cast<int>(0xff123456));
  for (int color : {0x5a00ff, 0x123457, 0xe0803a, 0x010203, 0xfffefd, 0x7f7f80, 0x000000, 0xffffff, 0xff0000}) {
    const String text = FlxColor(color).toWebString();
    enter(wheel->colorHexTextBox, text);
    EXPECT_EQ(wheel->curColorString, text);
    // Each update could convert between colour models and lose a little. Ten in a row must not
    // move the colour by even one step, which greys and nearly black or white colours are the
    // first to show.
    for (int i = 0; i < 10; ++i) wheel->updateWheel(false);
    EXPECT_EQ(FlxColor(*wheel->curColor).rgb(), color);
  }
  EXPECT_TRUE(wheel->colorChanged);
}

TEST_F(FieldsTest, OnlyChangesCountInTheWheel) {
  auto wheel = add(make<UIColorwheel>(100, 100, 0xff204060));
  const Ref<UINumericStepper> red = wheel->rgbNumSteppers[0];
  EXPECT_EQ(red->label->text, "32");
  // The same colour and the same number as before are entered, and neither may count as a change.
  enter(wheel->colorHexTextBox, "#204060");
  enter(red, "32");
  enter(red, "x");  // no number: the colour stays and is shown again
  EXPECT_EQ(red->label->text, "32");
  EXPECT_FALSE(wheel->colorChanged);
  // 300 is cut to 255, which is the FF in the text below.
  enter(red, "300");
  EXPECT_TRUE(wheel->colorChanged);
  EXPECT_EQ(wheel->curColorString, "#FF4060");
  enter(wheel->colorHexTextBox, "no colour");
  // Text that is no colour gives white, unlike the number field, which keeps what was there.
  EXPECT_EQ(wheel->curColorString, "#FFFFFF");
}

TEST_F(FieldsTest, TheWheelShowsWhatOneGetsByClicking) {
  auto wheel = add(make<UIColorwheel>(100, 100, 0xff0000ff));
  const double x = wheel->colorPicker->x, y = wheel->colorPicker->y;
  click(wheel->colorSlider->x + 8, y + 30);
  // 30 pixels at 3.6 degrees each make 108.
  EXPECT_NEAR(wheel->hue, 108, 1);
  // One picture is enough for the three clicks: they move the point inside the square but leave
  // the hue that colours it.
  stage->drawWindow();
  Ref<lime::graphics::Image> seen = openfl::screen(1280, 720);
  // The halves aim at the middle of a pixel; cutting them off below gives the same pixel in the
  // picture.
  for (auto [right, down] : {std::pair{20.5, 30.5}, {70.5, 20.5}, {50.5, 80.5}}) {
    click(x + right, y + down);
    const FlxColor chosen = *wheel->curColor;
    const FlxColor shown =
        static_cast<int>(seen->pixels()[static_cast<int>(y + down) * seen->width + static_cast<int>(x + right)]);
    EXPECT_NEAR(chosen.red(), shown.red(), 3) << right;
    EXPECT_NEAR(chosen.green(), shown.green(), 3) << right;
    EXPECT_NEAR(chosen.blue(), shown.blue(), 3) << right;
  }
  // Slightly left of the square still counts, as its left edge, where saturation is 0.
  click(x - 3, y + 50);
  EXPECT_EQ(wheel->saturation, 0);
}

// One second of silence.
Ref<Bytes> sound() {
  std::string bytes = "RIFF____WAVEfmt ";
  // Appends the low bytes of a number, which is the order a WAVE file wants as long as the machine
  // is little-endian.
  auto add = [&](uint32_t value, int size) { bytes.append(reinterpret_cast<const char*>(&value), size); };
  const int rate = 8000;
  // Uncompressed, one channel, 8000 samples a second of 16 bits: 2 bytes each make 16000 bytes a
  // second, and that many zeros follow.
  add(16, 4), add(1, 2), add(1, 2), add(rate, 4), add(rate * 2, 4), add(2, 2), add(16, 2);
  bytes += "data";
  add(rate * 2, 4);
  bytes.append(rate * 2, '\0');
  return Bytes::of(std::vector<uint8_t>(bytes.begin(), bytes.end()));
}

TEST_F(FieldsTest, SoundsAreSoughtAndMadeQuieterOnTheirOwnBars) {
  auto player = add(make<UIAudioPlayer>(100, 100, sound()));
  const double seek = player->timeBar->x, quiet = player->volumeBar->x;
  EXPECT_EQ(player->timeText->text, "0:00.00 / 0:01");
  // The bar is worth 202 pixels, so 101 of them are half of the one second: 500 ms.
  drag(seek + 10, 131, seek + 101, 131);
  EXPECT_NEAR(player->sound->time, 500, 1);
  EXPECT_EQ(player->timeText->text, "0:00.50 / 0:01");
  stage->mouseMove(quiet + 28, 111);  // over the other bar: still the time
  frames(2);
  // The drag belongs to the bar where it began, so the pointer's x is still measured from the time
  // bar, and the volume stays at 1.
  EXPECT_NEAR(player->sound->time, 1000 * (quiet + 28 - seek) / 202, 1);
  EXPECT_EQ(player->sound->volume, 1);
  drop();
  // It wasn't playing before the drag, so letting go must not start it.
  EXPECT_FALSE(player->sound->playing);
  drag(quiet + 20, 111, quiet + 14, 111);
  EXPECT_NEAR(player->sound->volume, 0.25, 0.01);
  // Now the volume is held, and a pointer left of its bar means 0, while the time bar below the
  // pointer gets nothing.
  stage->mouseMove(seek + 10, 131);
  frames(2);
  EXPECT_EQ(player->sound->volume, 0);
  drop();

  click(120, 120);
  EXPECT_TRUE(player->sound->playing);
  EXPECT_GT(player->sound->time, 700);  // from where one sought
  drag(seek + 10, 131, seek + 20, 131);
  // Seeking pauses a sound that plays, and drop() lets it go on.
  EXPECT_FALSE(player->sound->playing);
  drop();
  EXPECT_TRUE(player->sound->playing);
  // A reference of the test's own, to look at the sound after its player is destroyed.
  Ref<flixel::sound::FlxSound> heard = player->sound;
  screen->remove(player);
  player->destroy();
  EXPECT_FALSE(heard->playing);
}

TEST_F(FieldsTest, WhatIsNoSoundPlaysNothing) {
  auto player = add(make<UIAudioPlayer>(100, 100, Bytes::of(std::vector<uint8_t>{1, 2, 3})));
  click(120, 120);
  click(player->timeBar->x + 50, 131);
  EXPECT_EQ(player->timeText->text, "0:00.00 / 0:00");
  // A length of zero must give 0 percent and not the result of dividing by it.
  EXPECT_EQ(player->timeBar->percent, 0);
  EXPECT_FALSE(player->sound->playing);
}

// With a program that answers in place of the desktop.
class FileFieldTest : public FieldsTest {
 protected:
  void SetUp() override {
    FieldsTest::SetUp();
    // mkdtemp writes the name it made into this array, so it can't be a literal.
    char name[] = "/tmp/vantor-XXXXXX";
    folder = std::string(mkdtemp(name)) + "/";
    path = getenv("PATH");
    // Each call leaves a line in the log, then waits until the file go exists and prints the path
    // of the song, as the real dialog prints the chosen file. The test thus decides when the
    // answer comes.
    files::write(folder + "zenity", "#!/bin/sh\necho asked >> " + folder + "log\nwhile [ ! -e " + folder +
                                        "go ]; do sleep 0.01; done\necho " + folder + "song.txt\n");
    chmod((folder + "zenity").c_str(), 0700);
    files::write(folder + "song.txt", "la");
    // The folder stands first, so its zenity is found before an installed one; the rest of PATH is
    // still needed for sleep.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
  }
  void TearDown() override {
    setenv("PATH", path.c_str(), 1);
    std::filesystem::remove_all(folder);
    FieldsTest::TearDown();
  }
  // The file stays, so dialogs opened later in the same test are answered at once.
  void answer() { files::write(folder + "go", ""); }
  std::string folder, path;
};

TEST_F(FileFieldTest, HoldsAFileAndWhatShowsIt) {
  std::vector<int> sizes;
  auto field = add(make<UIFileExplorer>(100, 100));
  field->onFile = Function([&](const Ref<Bytes>& file) {
    sizes.push_back(file->length);
    // The callback provides what is shown in place of the upload button. Storing it in uiElement
    // is what lets the field pass on selectable and destroy it with the file.
    field->members.push(field->uiElement = make<UIButton>(108, 108, ""));
  });
  click(250, 130);
  click(250, 130);  // one dialog is enough
  answer();
  ASSERT_TRUE(wait([&] { return field->file; }));
  frames(20);
  EXPECT_EQ(sizes, std::vector{2});
  // The log holds "asked" and a line break once, 6 bytes, so the second click started no second
  // dialog.
  EXPECT_EQ(files::read(folder + "log")->size(), 6u);
  EXPECT_FALSE(field->uploadButton->visible);
  field->selectable = false;
  frame();
  EXPECT_FALSE(field->uiElement.as<UIButton>()->selectable);
  field->selectable = true;
  frame();

  Ref<flixel::FlxSprite> element = field->uiElement;
  click(390, 130);
  EXPECT_FALSE(field->file);
  EXPECT_TRUE(element->destroyed);
  EXPECT_FALSE(field->uiElement);
  EXPECT_TRUE(field->uploadButton->visible);
  // Removing when there is no file must do nothing, and the field must still accept a new one
  // afterwards.
  field->removeFile();
  click(250, 130);
  EXPECT_TRUE(wait([&] { return field->file; }));
}

TEST_F(FileFieldTest, AnswersThatComeTooLateAreLost) {
  bool called = false;
  int waited = 0;
  auto field = add(make<UIFileExplorer>(100, 100, 320, 58, "txt", Function([&] { called = true; })));
  click(250, 130);
  screen->remove(field);
  // The field goes while its dialog is still waiting, and only then does the answer arrive.
  field->destroy();
  answer();
  // Used only to let time pass: the condition holds after about 60 looks, enough for an answer to
  // come through if it were still heard.
  wait([&] { return ++waited > 60; });
  EXPECT_FALSE(called);
}

}  // namespace
}  // namespace jivo

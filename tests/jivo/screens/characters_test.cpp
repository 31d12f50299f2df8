// The character editor by mouse and keys, on a mod's character.
#include <random>

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxPoint.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterAnimButtons.h"
#include "jivo/editors/character/CharacterAnimScreen.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/character/CharacterGhostsHandler.h"
#include "jivo/editors/character/CharacterInfoScreen.h"
#include "jivo/editors/character/CharacterSelection.h"
#include "jivo/editors/extra/PropertyButton.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/Character.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::character {
namespace {

using backend::assets::Paths;
using backend::utils::WindowUtils;
using flixel::math::FlxPoint;
using game::Character;

// Saved files are compared with this text character by character. It therefore holds things the
// editor has no field for: comments, an attribute of its own, an element with text inside, and a
// type on an animation.
const std::string kFile = R"(<!DOCTYPE vantor-engine-character>
<!-- By the harbour master -->
<character x="5.13" sprite="bf" isPlayer="true" icon="dad" color="#31B0D1" mood="merry">
	<anim name="idle" anim="idle" x="0" y="0" fps="24" loop="false" forced="true"/>
	<anim name="singLEFT" anim="sing left" x="3" y="-1.5" fps="12" loop="false" indices="0,0..3"/>
	<anim name="hey" anim="sing up" x="0" y="0" fps="24" loop="true" type="none"/>
	<!-- for the second act -->
	<wardrobe>
		<hat/>
		Take care.
	</wardrobe>
</character>
)";

class CharacterEditorTest : public ScreenTest {
 protected:
  // The file has to exist before start() opens the editor on it.
  CharacterEditorTest() { files::write(file, kFile); }
  void start(const char* name = "hero") {
    editor = open(make<CharacterEditor>(name));
    until([&] { return !editor->subState; });
  }
  // All keys go down before the one frame that sees them together, and come up before the next.
  // Without that last frame a key pressed again would not count as new.
  static void keys(std::initializer_list<int> together) {
    for (int key : together) hold(key);
    frame();
    for (int key : together) release(key);
    frame();
  }
  // Turns the widget's place in its camera into a place in the window: the camera's own position
  // is added, its scroll taken off, and half the size leads to the middle. The camera is the one
  // that last drew the widget, so it must have been on screen before.
  static void clickOn(const Ref<ui::UISliceSprite>& widget) {
    Ref<flixel::FlxCamera> camera = widget->__lastDrawCameras[0];
    click(camera->x + widget->x - camera->scroll->x + widget->bWidth / 2.0,
          camera->y + widget->y - camera->scroll->y + widget->bHeight / 2.0);
    frames(2);
  }
  static void write(const Ref<ui::UITextBox>& field, const char* text) {
    clickOn(field);
    press(SDLK_END);
    // The length is read once, before the text gets shorter. From the end of the text that many
    // backspaces empty the field.
    for (int i = field->label->text->length(); i > 0; --i) program->window->onKeyDown->dispatch(SDLK_BACKSPACE, 0);
    program->window->onTextInput->dispatch(text);
  }
  // Gives null if another kind of dialog is open, or none, so callers check it before they use it.
  template <class Dialog>
  Ref<Dialog> dialog() {
    frames(60);  // it pops up
    return Ref<flixel::FlxSubState>(editor->subState).as<Dialog>();
  }
  Ref<CharacterAnimButtons> row(int place) {
    return editor->characterAnimsWindow->buttons->members[place].as<CharacterAnimButtons>();
  }
  std::string saved() { return files::readText(file).value_or("none"); }
  std::string names() { return editor->animNames().join(",").str(); }

  Mod mod{"harbour"};
  // Built from the folder of mod, which therefore has to be declared first.
  std::string file = mod.folder + "data/characters/hero.xml";
  Ref<CharacterEditor> editor;
};

TEST_F(CharacterEditorTest, AModdersAfternoon) {
  start();
  EXPECT_EQ(names(), "idle,singLEFT,hey");
  keys({SDLK_LCTRL, 's'});
  EXPECT_EQ(saved(), kFile) << "what nobody touched stays";

  keys({SDLK_LCTRL, 'n'});
  auto asks = dialog<CharacterAnimScreen>();
  ASSERT_TRUE(asks);
  // The name is taken, so a warning opens on top of the dialog, which stays open behind it and can
  // be used again.
  write(asks->nameTextBox, "hey");
  clickOn(asks->saveButton);
  EXPECT_TRUE(Ref<flixel::FlxSubState>(asks->subState).as<ui::UIWarningSubstate>()) << "that one exists";
  asks->subState->close();
  frames(2);
  write(asks->nameTextBox, "cheer");
  write(asks->animTextBox, "sing up");
  // Indices may count downwards, and the space is gone when they are saved: "3..1,1".
  write(asks->indicesTextBox, "3..1, 1");
  // More than the stepper allows: 100 is what gets saved below.
  write(asks->fpsStepper, "250");
  clickOn(asks->saveButton);
  EXPECT_FALSE(editor->subState);
  EXPECT_EQ(names(), "idle,singLEFT,hey,cheer");
  EXPECT_EQ(editor->character->getAnimName(), "cheer");
  EXPECT_EQ(WindowUtils::prefix, "* ");

  clickOn(row(0)->ghostButton);
  EXPECT_TRUE(editor->ghosts->animGhosts.get("idle")->visible);
  EXPECT_EQ(editor->ghosts->animGhosts.get("idle")->getAnimName(), "idle");
  EXPECT_FALSE(editor->ghosts->animGhosts.get("cheer")->visible);
  // Drawn for the player's side, the character is mirrored here.
  const double before = editor->character->getScreenBounds()->x;
  // An arrow moves the offset by 1, with shift by 5, which makes (-1, 5). Each press is a step of
  // its own, so one undo takes back the 5 and leaves the -1.
  keys({SDLK_LEFT});
  keys({SDLK_LSHIFT, SDLK_UP});
  EXPECT_EQ(row(3)->field->text, "cheer (-1, 5)");
  EXPECT_NE(editor->character->getScreenBounds()->x, before);
  keys({SDLK_LCTRL, 'z'});
  EXPECT_EQ(row(3)->field->text, "cheer (-1, 0)");
  keys({SDLK_LCTRL, 'y'});
  keys({SDLK_LCTRL, 's'});
  EXPECT_EQ(WindowUtils::prefix, "");
  std::string with = kFile;
  const std::string cheer =
      "\t<anim name=\"cheer\" anim=\"sing up\" x=\"-1\" y=\"5\" fps=\"100\" loop=\"false\" indices=\"3..1,1\"/>\n";
  // A new animation goes behind the last one, before the comment, and all else in the file stays
  // where it was.
  with.insert(with.find("\t<!-- for"), cheer);
  EXPECT_EQ(saved(), with);

  clickOn(row(3)->deleteButton);  // which goes with its row
  EXPECT_EQ(names(), "idle,singLEFT,hey");
  // The deletion was not saved, so leaving asks first. Left without saving, the file still has
  // "cheer" when it is opened again.
  editor->_file_exit();
  frame();
  ASSERT_TRUE(dialog<ui::UIWarningSubstate>());
  SaveWarning::leave(false);
  ASSERT_TRUE(until([] { return !!now<CharacterSelection>(); }));
  EXPECT_FALSE(SaveWarning::showWarning);
  start();
  EXPECT_EQ(names(), "idle,singLEFT,hey,cheer") << "as it was saved";
}

TEST_F(CharacterEditorTest, TheInfoDialogKeepsWhatItDoesntKnow) {
  start();
  keys({SDLK_SPACE});
  clickOn(row(1));
  const std::string before = editor->buildCharacter().str();
  editor->_char_edit_info();
  auto asks = dialog<CharacterInfoScreen>();
  ASSERT_TRUE(asks);
  write(asks->scaleStepper, "1.5");
  write(asks->iconTextBox, "gf");
  // The click into another field takes the focus from the icon's, and the picture has to show the
  // new icon by now.
  clickOn(asks->gameOverCharTextBox);
  EXPECT_TRUE(asks->iconSprite->animation->exists("gf"));
  // "mood" from the file is in row 0, so the two new rows are 1 and 2.
  clickOn(asks->customPropertiesButtonList->addButton);
  clickOn(asks->customPropertiesButtonList->addButton);
  auto value = [&](int place) {
    return asks->customPropertiesButtonList->buttons->members[place].as<extra::PropertyButton>();
  };
  ASSERT_TRUE(value(2));
  value(2)->propertyText->label->text = "hobby";
  value(2)->valueText->label->text = "boats & \"ships\"";
  // Three names that have to be refused: one that can't be an attribute in XML, one that row 2
  // already has, and one that the dialog has a field for. The dialog stays open each time.
  for (const char* name : {"a \"bad\" name", "hobby", "scale"}) {
    value(1)->propertyText->label->text = name;
    clickOn(asks->saveButton);
    const auto why = Ref<flixel::FlxSubState>(asks->subState).as<ui::UIWarningSubstate>();
    ASSERT_TRUE(why) << name;
    why->close();
    frames(2);
  }
  // With the refused row gone the dialog can be saved.
  clickOn(value(1)->deleteButton);
  clickOn(asks->saveButton);

  EXPECT_EQ(editor->character->getAnimName(), "singLEFT") << "it goes on with the one that played";
  EXPECT_EQ(editor->character->scale->x, 1.5);
  EXPECT_EQ(editor->ghosts->animGhosts.get("idle")->scale->x, 1.5);
  std::string expected = before;
  // Changes the old text in three places, so the comparison also shows that nothing else became
  // different. A piece that isn't found fails here and not as a long difference later.
  auto replace = [&](std::string_view old, std::string_view now) {
    const size_t at = expected.find(old);
    ASSERT_NE(at, std::string::npos) << old;
    expected.replace(at, old.size(), now);
  };
  replace("sprite=\"bf\"", "sprite=\"bf\" scale=\"1.5\"");
  replace("icon=\"dad\"", "icon=\"gf\"");
  replace("mood=\"merry\"", "mood=\"merry\" hobby=\"boats &amp; &quot;ships&quot;\"");
  EXPECT_EQ(editor->buildCharacter(), expected);
  // The whole dialog is one step: a single undo takes back scale, icon and the new property
  // together.
  keys({SDLK_LCTRL, 'z'});
  EXPECT_EQ(editor->buildCharacter(), before);
  EXPECT_EQ(editor->character->scale->x, 1);
  // Redo has a second shortcut besides Ctrl+Y.
  keys({SDLK_LCTRL, SDLK_LSHIFT, 'z'});
  EXPECT_EQ(editor->buildCharacter(), expected);
}

TEST_F(CharacterEditorTest, AnyEditsUndoneAndRedoneGiveTheSameFile) {
  start();
  // The seed is fixed, so a round that fails can be run again.
  std::mt19937 random(7);
  auto below = [&](int count) { return static_cast<int>(random() % count); };
  // One in four has pictures that don't exist, as an animation without any must survive undo and
  // redo too.
  auto anim = [&](const String& name) {
    return Record{{"name", name},          {"anim", below(4) ? "idle" : "nothing"},
                  {"fps", 10 + below(20)}, {"loop", !below(2)},
                  {"animType", 0},         {"x", below(100) / 4.0},
                  {"y", below(9)},         {"indices", Array<int>{below(3), 1, 2}}};
  };
  int named = 0;
  auto edit = [&] {
    const Array<String> names = editor->animNames();
    // Null once every animation was deleted. The editor's methods are called with it all the same
    // and have to bear it.
    const String one = names.isEmpty() ? nullptr : names[below(names.length())];
    switch (below(9)) {
      // The counter at the end makes each name a new one, such as "new31" and then "new02".
      case 0: return editor->createAnim(anim("new"_s + Value(below(6)).toString() + Value(++named).toString()));
      case 1: return editor->deleteAnim(one);
      case 2: return editor->editAnim(one, anim(one ? one : ""_s));
      case 3: {
        const String name = below(2) ? "hey" : "idle";  // names come back, too
        // A name in use can't be given twice, so the offsets are cleared instead. If it was
        // deleted or renamed before, another animation now takes it.
        return names.contains(name) ? editor->clearOffsets() : editor->editAnim(one, anim(name));
      }
      case 4: {
        Ref<Xml> info = Xml::parse(editor->character->buildXML()->toString())->firstElement();
        info->set("scale", Value(1 + below(3) / 2.0).toString());
        info->set("antialiasing", below(2) ? "true" : "false");
        info->set("sprite", below(2) ? "bf" : "dad");
        below(2) ? info->set("mood" + Value(below(3)).toString(), "x") : info->remove("mood");
        return editor->editInfo(info);
      }
      case 5: return editor->playAnimation(one);
      // Cases 6 to 8 end here, so a third of the edits are offsets. void() gives the other branch
      // the same type as the call.
      default: return one ? editor->changeOffset(one, FlxPoint::get(below(11) - 5, below(3) / 2.0)) : void();
    }
  };
  // The text at index n is the file after n steps, and the last one is the present state.
  std::vector<std::string> texts{editor->buildCharacter().str()};
  for (int round = 0; round < 16; ++round) {
    size_t at = texts.size() - 1;
    for (int count = 1 + below(4); count > 0; --count) {
      const int length = editor->undos->undoList.length();
      edit();
      // Only an edit that added a step gets a text, or the index would run ahead of the undo list.
      // Playing an animation, for example, is nothing to undo.
      if (editor->undos->undoList.length() > length) texts.push_back(editor->buildCharacter().str());
    }
    at = texts.size() - 1;
    // Half of the rounds go back to the very beginning, the others at most five steps.
    const size_t back = below(2) ? at : std::min<size_t>(at, below(6));
    for (size_t i = 0; i < back; ++i) {
      editor->_edit_undo();
      ASSERT_EQ(editor->buildCharacter(), texts[--at]) << "undone in round " << round;
    }
    for (int again = below(static_cast<int>(back) + 1); again > 0; --again) {
      editor->_edit_redo();
      ASSERT_EQ(editor->buildCharacter(), texts[++at]) << "redone in round " << round;
    }
    // The next edit drops what could still be redone, so those texts go as well. With 5 steps, all
    // undone and 2 redone, at is 2 and three texts remain.
    texts.resize(at + 1);
    frame();
  }
}

TEST_F(CharacterEditorTest, RowsAreDraggedIntoAnotherOrder) {
  start();
  Ref<CharacterAnimButtons> first = row(0);
  stage->mouseMove(900, 270);
  frame();
  stage->mouseButton(0, true);
  frame();
  // The mouse itself stands still, so this must not start a drag although the button is down.
  editor->_view_zoomin();  // moves the world below the mouse
  frames(30);
  EXPECT_FALSE(editor->characterAnimsWindow->dragging);
  // Small steps with a frame each, as a hand would move it, until the first row is below the
  // second.
  for (int y = 270; y < 345; y += 5) {
    stage->mouseMove(900, y);
    frame();
  }
  frames(20);
  EXPECT_TRUE(editor->characterAnimsWindow->dragging);
  stage->mouseButton(0, false);
  frames(2);
  EXPECT_EQ(names(), "singLEFT,idle,hey");
  EXPECT_EQ(WindowUtils::prefix, "* ");
  // The new order is one step to undo, like any other edit.
  keys({SDLK_LCTRL, 'z'});
  EXPECT_EQ(names(), "idle,singLEFT,hey");
  keys({SDLK_LCTRL, 'y'});
  EXPECT_EQ(names(), "singLEFT,idle,hey");
}

TEST_F(CharacterEditorTest, TheViewFollowsTheMouseAndStopsAtItsLimits) {
  start();
  stage->mouseMove(300, 300);
  frame();
  // Two notches make 0.5, so each is worth a quarter.
  turnWheel(2);
  EXPECT_EQ(editor->zoom, 0.5);
  // More steps than there are, to run into both ends: zoom stops at 1.75 and -3.5, and the
  // camera's own value at 3 and 0.1.
  for (int i = 0; i < 20; ++i) editor->_view_zoomin();
  EXPECT_EQ(editor->zoom, 1.75);
  EXPECT_EQ(editor->__camZoom, 3);
  for (int i = 0; i < 30; ++i) editor->_view_zoomout();
  EXPECT_EQ(editor->zoom, -3.5);
  EXPECT_EQ(editor->__camZoom, 0.1);
  editor->zoom = 1;
  editor->__camZoom = 2;
  // The camera only nears its zoom frame by frame. The distance below is right only once it has
  // come to 2.
  until([&] { return editor->charCamera->zoom > 1.9999; });
  const double before = editor->nextScroll->x;
  stage->mouseButton(0, true);
  frame();
  stage->mouseMove(340, 300);
  frame();
  stage->mouseButton(0, false);
  frame();
  // At a zoom of 2, 40 pixels are 20 units of the world, and dragging to the right moves the view
  // to the left.
  EXPECT_NEAR(editor->nextScroll->x, before - 20, 0.01) << "40 pixels of the window";
  stage->mouseMove(1000, 400);
  frame();
  turnWheel(1);
  EXPECT_EQ(editor->zoom, 1) << "that was for the list";
}

TEST_F(CharacterEditorTest, WithShiftTheMouseMovesTheAnimation) {
  start();
  const String before = editor->buildCharacter();
  auto place = [&] { return editor->character->getAnimOffset("idle"); };
  const double x = editor->nextScroll->x;
  stage->mouseMove(300, 300);
  frame();
  hold(SDLK_LSHIFT);
  stage->mouseButton(0, true);
  frame();
  // Each place is counted from where the button went down, not from the one before, so the last
  // one decides: 10 to the side and 20 up. Zoom and scale turn these units into pixels.
  for (double way : {3.2, 7.5, 10.0}) {
    const double zoom = editor->charCamera->zoom * editor->character->scale->x;
    stage->mouseMove(300 + way * zoom, 300 - 2 * way * zoom);
    frame();
  }
  stage->mouseButton(0, false);
  frame();
  release(SDLK_LSHIFT);
  frame();
  // Only the distance counts here, as the side depends on whether the character is mirrored.
  EXPECT_EQ(std::abs(place()->x), 10);
  EXPECT_EQ(place()->y, 20);
  EXPECT_EQ(editor->nextScroll->x, x) << "the view stays";
  // Three movements with the button held are one step to undo.
  EXPECT_EQ(editor->undos->undoList.length(), 1);
  editor->_edit_undo();
  EXPECT_EQ(editor->buildCharacter(), before);
}

TEST_F(CharacterEditorTest, WhatCouldntBeSavedStaysUnsaved) {
  start();
  keys({SDLK_LEFT});
  const std::string folder = mod.folder + "data/characters";
  // A file now has the name of the folder, so nothing can be written below it.
  std::filesystem::rename(folder, folder + ".away");
  files::write(folder, "in the way");
  // The folder was changed behind the back of files, which must forget what it knew.
  files::invalidateCache();
  // Leaving depends on the save: as that fails, the same editor must still be there after 100
  // frames.
  SaveWarning::saveAndLeave(false);
  EXPECT_TRUE(editor->undos->unsaved);
  frames(100);
  EXPECT_EQ(CharacterEditor::instance.get().get(), editor.get()) << "it stays";
  std::filesystem::remove(folder);
  std::filesystem::rename(folder + ".away", folder);
  // Writing to the folder would work, but the game would read the archive, so the editor has to
  // refuse and leave the file as it was.
  files::write(mod.mods + "harbour.zip", "");  // it would win over the folder
  files::invalidateCache();
  editor->_file_save();
  EXPECT_TRUE(editor->undos->unsaved);
  EXPECT_EQ(saved(), kFile);
  std::filesystem::remove(mod.mods + "harbour.zip");
  files::invalidateCache();
  // With both obstacles gone the same edit can be saved: it wasn't lost on the way.
  editor->_file_save();
  EXPECT_FALSE(editor->undos->unsaved);
}

// Its row says so, and it can be mended there.
TEST_F(CharacterEditorTest, AnAnimationWithoutPicturesIsEditedLikeTheOthers) {
  std::string text = kFile;
  // One animation whose pictures don't exist and one without a name. The first gets a row between
  // its neighbours, the second gets none but must stay in the file.
  text.insert(text.find("\t<anim name=\"hey\""),
              "\t<anim name=\"lost\" anim=\"none\"/>\n\t<anim fps=\"12\" own=\"yes\"/>\n");
  files::write(file, text);
  start();
  EXPECT_EQ(names(), "idle,singLEFT,lost,hey");
  EXPECT_NE(editor->buildCharacter().indexOf("<anim fps=\"12\" own=\"yes\"/>"), -1) << "what has no name is kept";
  EXPECT_EQ(row(2)->field->text, "lost (no such pictures)");
  clickOn(row(2));
  // The offset can be changed although there is nothing to see, and it is still there when the
  // animation gets its pictures.
  keys({SDLK_UP});
  EXPECT_EQ(editor->character->getAnimOffset("lost")->y, 1);
  editor->_char_edit_anim();
  auto asks = dialog<CharacterAnimScreen>();
  ASSERT_TRUE(asks);
  write(asks->animTextBox, "idle");
  clickOn(asks->saveButton);
  EXPECT_EQ(row(2)->field->text, "lost (0, 1)");
  EXPECT_EQ(editor->character->getAnimName(), "lost");
  // Undo brings back the missing pictures, and an animation in that state can be deleted too.
  keys({SDLK_LCTRL, 'z'});
  keys({SDLK_DELETE});
  EXPECT_EQ(names(), "idle,singLEFT,hey");
}

TEST_F(CharacterEditorTest, AFigureOfManyPicturesStandsInTheMiddleToo) {
  const std::string folder = mod.folder + "images/characters/puppet/";
  files::write(folder + "spritemap1.png", openfl::utils::Assets::getBytes("assets/images/characters/bf.png"_s)->view());
  // One picture of 100 by 200, which the matrix below puts at 300, 400.
  files::write(
      folder + "spritemap1.json",
      R"({"ATLAS": {"SPRITES": [{"SPRITE": {"name": "0", "x": 0, "y": 0, "w": 100, "h": 200, "rotated": false}}]}})");
  files::write(folder + "Animation.json", R"({"AN": {"SN": "all", "TL": {"L": [{"FR": [{"I": 0, "DU": 1, "E": [
    {"ASI": {"N": "0", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 300,400,0,1]}}]}]}]}}, "MD": {"FRT": 12}})");
  files::write(mod.folder + "data/characters/puppet.xml",
               "<character scale=\"2\"><anim name=\"idle\" anim=\"all\"/></character>");
  files::invalidateCache();
  start("puppet");
  ASSERT_TRUE(editor->character->animateAtlas);
  // The middle of the picture is at 300 + 50 and 400 + 100. Doubled by the scale of 2 that makes
  // 700 and 1000, from which the view's own distance is taken.
  EXPECT_EQ(editor->nextScroll->x, 700 - 388);
  EXPECT_EQ(editor->nextScroll->y, 1000 - 372);
}

TEST_F(CharacterEditorTest, AFileThatCantBeReadLeadsBack) {
  files::write(mod.folder + "data/characters/broken.xml", "<character");
  // This one could be read, but its name leads out of the folder for characters, so it must be
  // refused like the broken one.
  files::write(mod.folder + "data/outside.xml", kFile);
  files::invalidateCache();
  start("../outside");
  frames(3);
  EXPECT_TRUE(dialog<ui::UIWarningSubstate>());
  EXPECT_FALSE(editor->character) << "it would be saved there";
  start("broken");
  frames(3);
  ASSERT_TRUE(dialog<ui::UIWarningSubstate>());
  EXPECT_FALSE(editor->character);
  // Calls what the warning's first button does, which has to lead back to the selection.
  dialog<ui::UIWarningSubstate>()->buttons[0].onClick()();
  EXPECT_TRUE(until([] { return !!now<CharacterSelection>(); }));
}

}  // namespace
}  // namespace jivo::editors::character

// Stages from their files: what is built in which order, where characters stand, and what scripts change.
#include "jivo/game/Stage.h"

#include "jivo/Assets.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/RotatingSpriteGroup.h"
#include "jivo/game/Character.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::game {
namespace {

using backend::scripting::ScriptPack;
using backend::system::Logs;

// Tests write the files, build a stage into a screen and read the members back, so their order
// counts as much as their values.
class StageTest : public AssetsTest {
 protected:
  StageTest() {
    picture("bg/wall", 40, 30);
    picture("characters/bf", 20, 10);
    write("data/characters/bf.xml", "<character scale='1.5'/>");
    start(make<flixel::FlxState>());
  }
  // Both are static and outlast the fixture, so without this the next test would begin with the
  // song or the memory mode of this one.
  ~StageTest() override {
    PlayState::instance = nullptr;
    options::Options::lowMemoryMode = false;
  }

  // Each call overwrites the same file and builds into the current screen. To build twice, put a
  // new screen in place first, or the members of both stages are listed together.
  Ref<Stage> stage(const std::string& xml) {
    write("data/stages/place.xml", xml);
    return make<Stage>("place", screen);
  }
  // The members in the order in which they are drawn, by name.
  std::string drawn(const Ref<Stage>& stage) {
    std::string all;
    for (const Ref<flixel::FlxBasic>& member : screen->members) {
      if (!all.empty()) all += " ";
      // What is neither a character nor a sprite is looked up in characterPoses by identity and
      // shown in brackets, so "[dad]" is the mark of a place and "bf" a character.
      if (Ref<Character> character = member.as<Character>())
        all += character->curCharacter.str();
      else if (Ref<FlxSprite> sprite = member.as<FlxSprite>())
        all += sprite->name.str();
      else
        for (const auto& [name, place] : stage->characterPoses)
          if (place.get() == member.get()) all += "[" + name.str() + "]";
    }
    return all;
  }

  Ref<FlxState> screen = make<FlxState>();
};

TEST_F(StageTest, IsBuiltInTheOrderOfItsFile) {
  // The sprite without a picture, the box without a height, the char without a name and the
  // unknown element leave no member, while a box whose sizes can't be used still does. Dad and
  // boyfriend aren't in the file, so their places follow after its last element.
  const std::string xml =
      "<stage folder='bg'><sprite name='wall' sprite='wall' x='5' y='far' scroll='0.5'>"
      "<property name='velocity.x' type='float' value='3'/></sprite>"
      "<spr name='no picture'/><box name='flat' width='10'/><char/>"
      "<box name='box' width='30' height='20' color='#336699'/><solid name='sea' width='90000' height='8'/>"
      "<gf x='10' scrollx='0.5'/><high-memory><box name='extra' width='1' height='1'/></high-memory><mystery/>"
      "<char name='guest'/><box name='none' width='wide' height='-3'/></stage>";
  Ref<Stage> place = stage(xml);
  EXPECT_EQ(place->stageName, "place");
  EXPECT_EQ(drawn(place), "wall box sea [girlfriend] extra [guest] none [dad] [boyfriend]");
  EXPECT_EQ(place->getSprite("wall")->x, 5);
  EXPECT_EQ(place->getSprite("wall")->velocity->x, 3);
  EXPECT_EQ(place->getSprite("wall")->width, 40);
  EXPECT_EQ(place->getSprite("sea")->width, 90000);
  EXPECT_EQ(place->getSprite("box")->pixels->getPixel32(29, 19), static_cast<int>(0xFF336699));
  screen = make<FlxState>();
  options::Options::lowMemoryMode = true;
  place = stage(xml);
  EXPECT_EQ(drawn(place), "wall box sea [girlfriend] [guest] none [dad] [boyfriend]");
  // The sprites are handed over before load, and the one left out for low memory reads as null.
  const auto script = backend::scripting::Script::fromString("function lacks() return extra == null;", "a.hx");
  place->setStagesSprites(script);
  script->load();
  EXPECT_TRUE(script->call("lacks").toBool());
}

TEST_F(StageTest, WithoutAFileThereIsRoomForTheCharacters) {
  // Only the difference counts: one error for the missing file, one more for XML that breaks off.
  const int before = Logs::errorCount();
  Ref<Stage> nowhere = make<Stage>("nowhere", screen);
  EXPECT_EQ(drawn(nowhere), "[girlfriend] [dad] [boyfriend]");
  EXPECT_EQ(nowhere->stageName, "");
  EXPECT_EQ(Logs::errorCount(), before + 1);
  screen = make<FlxState>();
  EXPECT_EQ(drawn(stage("<stage><sprite")), "[girlfriend] [dad] [boyfriend]");
  EXPECT_EQ(Logs::errorCount(), before + 2);
}

TEST_F(StageTest, GivesEachCharacterItsPlace) {
  Ref<Stage> place = stage(
      "<stage><box name='back' width='1' height='1'/>"
      "<boyfriend y='50' flip='false' scale='2' alpha='0.5' camxoffset='7' skewx='3' scroll='half' scrollx='0.1'>"
      "<property name='charSpacingY' type='float' value='4'/></boyfriend><box name='front' width='1' height='1'/>"
      "<dad flip='yes' flipX='true'/></stage>");
  // Characters go in right before the mark of their place, so they stay behind the front box. With
  // a place the stage doesn't know they go to the end.
  for (int i = 0; i < 2; ++i) place->applyCharStuff(make<Character>(0, 0, "bf"), "boyfriend", i);
  place->applyCharStuff(make<Character>(0, 0, "bf"), "balcony");
  EXPECT_EQ(drawn(place), "back bf bf [boyfriend] front [dad] [girlfriend] bf");
  Ref<Character> second = screen->members[2].as<Character>();
  EXPECT_EQ(second->x, 790);
  // 50 from the file and one charSpacingY of 4 for index 1; the scale below is 1.5 of the
  // character times 2 of the place.
  EXPECT_EQ(second->y, 54);
  EXPECT_EQ(second->scale->x, 3);
  EXPECT_EQ(second->alpha, 0.5);
  EXPECT_EQ(second->cameraOffset->x, 7);
  EXPECT_EQ(second->skew->x, 3);
  EXPECT_EQ(second->scrollFactor->x, 1) << "what can't be read says nothing";
  // The second argument is what holds when the stage says nothing: flip='false' wins over it, the
  // unknown balcony gives it back.
  EXPECT_FALSE(place->isCharFlipped("boyfriend", true));
  EXPECT_TRUE(place->isCharFlipped("dad"));
  EXPECT_TRUE(place->isCharFlipped("balcony", true));

  // This place has the name of the character itself and is taken off the screen, its slot closed
  // as well. It still wins over the dad asked for, and as its mark is no longer among the members,
  // the character goes to the end.
  Ref<StageCharPos> own = place->addCharPos("bf", nullptr);
  screen->remove(own, true);  // a script did
  place->applyCharStuff(make<Character>(0, 0, "bf"), "dad");
  EXPECT_EQ(drawn(place), "back bf bf [boyfriend] front [dad] [girlfriend] bf bf");
  EXPECT_EQ(screen->members.last().as<Character>()->x, 0) << "one of its own name comes first";
}

TEST_F(StageTest, ScriptsOfTheSongTakePart) {
  // The song needs its parts and has to be PlayState::instance before the stage is built, which
  // moves camFollow and comboGroup and adds to scripts.
  Ref<PlayState> song = make<PlayState>();
  song->scripts = make<ScriptPack>("PlayState");
  song->camFollow = make<flixel::FlxObject>();
  song->comboGroup = make<backend::system::RotatingSpriteGroup>();
  song->comboGroup->name = "ratings";
  PlayState::instance = song;
  screen = song;
  // Loaded by the name of the stage alone. It lengthens the list of elements before they are
  // built, and gives the lamp a sprite that is there already.
  write("data/stages/place.hx", R"(
    import Xml;
    var heard = '';
    function onStageXMLParsed(e) {
      heard += 'xml ';
      e.elems.push(Xml.parse("<box name='added' width='2' height='2'/>").firstElement());
      e.elems.push(null);
    }
    function onStageNodeParsed(e) {
      heard += e.name + ' ';
      if (e.name == 'lamp') e.sprite = e.stage.getSprite('box');
      if (e.name == 'box') e.preventDefault();
    }
    function onPostStageCreation(e) heard += 'post ' + e.elems.length + box.width;)");
  const std::string guest =
      "var heard = ''; function onStageXMLParsed(e) heard += 'xml '; function onStageNodeParsed(e) heard += e.name + ' "
      "';";
  write("data/scripts/guest.hx", guest + "function onPostStageCreation(e) heard += box.name;");
  write("data/scripts/brief.hx", guest);
  options::Options::lowMemoryMode = true;
  const int before = Logs::errorCount();
  Ref<Stage> place = stage(
      "<stage name='Pier' startCamPosX='12' startCamPosY='low' zoom='0.8'><box name='box' width='5' height='5'/>"
      "<lamp><property name='alpha' type='float' value='0.25'/></lamp><combo x='30'/><ext script='guest' "
      "importStageSprites='true'/>"
      "<extension script='brief' loadBefore='false' isShortLived='true'/><box name='end' width='5' "
      "height='5'/><high-memory><box width='5' height='5'/></high-memory></stage>");
  EXPECT_EQ(Logs::errorCount(), before);
  EXPECT_EQ(place->stageName, "Pier");
  EXPECT_EQ(song->camFollow->x, 12);
  EXPECT_EQ(song->camFollow->y, 0);
  EXPECT_EQ(song->defaultCamZoom, 0.8);
  EXPECT_EQ(song->comboGroup->x, 30);
  EXPECT_EQ(drawn(place), "box ratings end added [girlfriend] [dad] [boyfriend]");
  EXPECT_EQ(place->getSprite("box")->alpha, 0.25) << "a script gave the lamp's properties to the box";
  ASSERT_EQ(song->scripts->scripts.length(), 2) << "one was there for the building alone";
  // The file has seven elements and the script added a box and a null, so elems.length is 9, and
  // the width 5 is joined to it as text: 95. The ext and the null cause no event of their own.
  EXPECT_EQ(song->scripts->scripts[0]->get("heard"), "xml box lamp combo extension box high-memory box post 95"_s);
  // preventDefault keeps the event of a box from the scripts that follow, though the box is still
  // built. The last word here is the name added by onPostStageCreation.
  EXPECT_EQ(song->scripts->scripts[1]->get("heard"), "xml lamp combo extension high-memory box"_s);
}

}  // namespace
}  // namespace jivo::game

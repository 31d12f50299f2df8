// Characters from their files: how they are built, dance and sing, where they stand, and what is written back.
#include "jivo/game/Character.h"

#include "jivo/Assets.h"
#include "jivo/Paper.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/game/HealthIcon.h"
#include "runtime/XmlPrinter.h"

namespace jivo::game {
namespace {

using backend::system::Conductor;
using backend::system::Logs;
using flixel::FlxG;

// Writes small character files and scripts into a temporary asset folder, builds characters from
// them and checks their fields, their animations and what the camera has drawn. The fixture
// supplies one sheet of poses, a camera that tells what it was shown, and a fixed tempo, so that
// hold times and places can be worked out by hand. The animations here are what a file gets unless
// a test names its own; their uneven offsets make a wrong sign or a swapped pose visible in the
// numbers.
const char* const kAnims =
    "<anim name='idle' anim='idle' x='1' y='2'/><anim name='singLEFT' anim='left' x='3' y='0'/>"
    "<anim name='singRIGHT' anim='right' x='-4' y='0'/><anim name='singUP' anim='up'/>"
    "<anim name='hey' anim='up' fps='10'/>";

class CharacterTest : public AssetsTest {
 protected:
  CharacterTest() {
    // Two drawings of each pose, 20 x 10.
    std::string xml = "<TextureAtlas>";
    int x = 0;
    // Eight names move x from 0 to 140 in steps of 20, which fills the 160 pixels of the picture
    // exactly.
    for (const char* name : {"idle0", "idle1", "left0", "left1", "right0", "right1", "up0", "up1"})
      xml += std::string("<SubTexture name='") + name + "' x='" + std::to_string(20 * x++) +
             "' y='0' width='20' height='10'/>";
    picture("characters/poses", 160, 10);
    write("images/characters/poses.xml", xml + "</TextureAtlas>");
    start(make<flixel::FlxState>());
    // The paper replaces the usual camera, since look() can only report what was drawn on it.
    FlxG::cameras->reset(paper);
    Conductor::changeBPM(100);  // steps of 150 ms
    Conductor::songPosition = 0;
  }

  // The sheet is named here already, so a test must not give a sprite attribute again: a doubled
  // attribute is not valid XML.
  void file(const std::string& name, const std::string& attributes, const std::string& children = kAnims) {
    write("data/characters/" + name + ".xml",
          "<character sprite='poses' " + attributes + ">" + children + "</character>");
  }
  // How often it was told of errors since the last call.
  int errors() { return Logs::errorCount() - std::exchange(errors_, Logs::errorCount()); }

  Ref<Paper> paper = make<Paper>();

 private:
  // Starts from the present count, so that errors of earlier tests are not charged to this one.
  int errors_ = Logs::errorCount();
};

// Values that can't be read fall back one by one and spoil nothing around them: holdTime='long'
// gives 4, flipX='yes' gives false and interval='0' gives 1.
TEST_F(CharacterTest, IsWhatItsFileSays) {
  file("hero",
       "x='5' y='-6' camx='7' camy='nowhere' holdTime='long' flipX='yes' icon='mask' color='#31B0D1' scale='2' "
       "antialiasing='false' gameOverChar='ghost' interval='0' mood='merry'");
  // The script sets the same key as the unknown attribute mood while the nodes are parsed; the
  // attribute has to win in the end.
  write("data/characters/hero.hx", "function onCharacterNodeParsed(event) extra.set('mood', 'sad');");
  Ref<Character> hero = make<Character>(100, 50, "hero");
  EXPECT_EQ(hero->globalOffset->x, 5);
  EXPECT_EQ(hero->globalOffset->y, -6);
  EXPECT_EQ(hero->cameraOffset->x, 7);
  EXPECT_EQ(hero->cameraOffset->y, 0) << "what can't be read says nothing";
  EXPECT_EQ(hero->holdTime, 4);
  EXPECT_FALSE(hero->flipX);
  EXPECT_EQ(hero->getIcon(), "mask");
  // The file gives six digits, and the opaque alpha FF is put in front. The cast is needed because
  // 0xFF31B0D1 doesn't fit a signed int.
  EXPECT_EQ(hero->iconColor, static_cast<int>(0xFF31B0D1));
  EXPECT_EQ(hero->scale->x, 2);
  EXPECT_FALSE(hero->antialiasing);
  EXPECT_EQ(hero->gameOverCharacter, "ghost");
  EXPECT_EQ(hero->danceInterval, 1);
  EXPECT_EQ(hero->extra.get("mood"), "merry"_s);
  EXPECT_EQ(hero->getAnimName(), "idle");
  EXPECT_EQ(hero->lastAnimContext, "DANCE");
}

TEST_F(CharacterTest, AnotherTakesThePlaceOfOneThatIsMissingOrDamaged) {
  file("bf", "icon='bf'");
  write("data/characters/torn.xml", "<character><anim");
  write("data/characters/void.xml", "<!-- nobody -->");
  // Forgets whatever was counted so far, so that each stranger below answers for exactly one
  // error.
  errors();
  for (const char* name : {"nobody", "torn", "void"}) {
    Ref<Character> stranger = make<Character>(0, 0, name);
    EXPECT_EQ(stranger->curCharacter, "bf");
    EXPECT_EQ(stranger->getAnimName(), "idle");
    EXPECT_EQ(errors(), 1) << name;
  }
  std::filesystem::remove(folder / "data/characters/bf.xml");
  // The file was deleted directly on disk, so what the cache remembers of it has to go as well.
  files::invalidateCache();
  Ref<Character> ghost = make<Character>(0, 0, "nobody");
  ghost->playSingAnim(0);
  ghost->update(0.1);
  EXPECT_EQ(paper->look(ghost), "");
}

// A hold of 4 steps at 150 ms lasts 600 ms. A note sung at 10000 therefore still shows at 10600
// and gives way at 10601; a beat in between doesn't cut it short.
TEST_F(CharacterTest, HoldsANoteAndGoesBackToTheDance) {
  file("hero", "");
  Ref<Character> hero = make<Character>(0, 0, "hero");
  auto at = [&](double time) {
    Conductor::songPosition = time;
    hero->update(0.001);
    return hero->getAnimName();
  };
  Conductor::songPosition = 10000;
  hero->playSingAnim(3);
  EXPECT_EQ(at(10600), "singRIGHT");
  hero->beatHit(2);
  EXPECT_EQ(hero->getAnimName(), "singRIGHT");
  EXPECT_EQ(at(10601), "idle");
  hero->playSingAnim(-2, "-loud");  // which it can't
  EXPECT_EQ(hero->getAnimName(), "idle");

  hero->playAnim("hey");
  EXPECT_EQ(at(10700), "hey");
  // Two drawings at 10 fps take 0.2 s, so 0.25 s is enough to end the greeting.
  hero->update(0.25);
  EXPECT_EQ(hero->getAnimName(), "idle") << "it danced as soon as the greeting was over";
  // In the LOCK context neither the end of the animation nor a beat brings the dance back.
  hero->playAnim("hey", {}, "LOCK");
  hero->update(0.25);
  hero->beatHit(4);
  EXPECT_EQ(hero->getAnimName(), "hey");

  // Played as a dance, this pose has no hold time and waits for a beat that is a multiple of two.
  // Beat 1 isn't one; -2, from before the song starts, is.
  hero->playAnim("singUP", {}, "DANCE");
  hero->beatHit(1);
  EXPECT_EQ(hero->getAnimName(), "singUP") << "two beats a dance";
  hero->beatHit(-2);
  EXPECT_EQ(hero->getAnimName(), "idle");
  // With no sing animations there is nothing to choose from, and the call has to get through that.
  hero->singAnims = Array<String>::make();
  hero->playSingAnim(1);
  hero->stunned = true;
  // The stun wears off through update() alone, after more than 0.08 s and by 0.09 s.
  hero->update(0.08);
  EXPECT_TRUE(hero->stunned);
  hero->update(0.01);
  EXPECT_FALSE(hero->stunned);
}

TEST_F(CharacterTest, SwaysLeftAndRightOnEveryBeat) {
  file("swayer", "", "<anim name='danceLeft' anim='left'/><anim name='danceRight' anim='right'/>");
  Ref<Character> swayer = make<Character>(0, 0, "swayer");
  std::string moves;
  // The name is read before the beat is hit, so the first word is the dance the character was
  // built with.
  for (int beat : {0, 1, 2}) {
    moves += swayer->getAnimName().str() + " ";
    swayer->beatHit(beat);
  }
  EXPECT_EQ(moves, "danceLeft danceRight danceLeft ");
}

// The sheet shows both facing right; the right pose is the one that leans forward.
TEST_F(CharacterTest, StandsAndSingsInTheRightPlaceOnBothSides) {
  file("left", "x='10'");
  file("right", "x='10' isPlayer='true' flipX='true'");
  // A character asked for on the side its file is made for is drawn as it is: 100 + 10 - 1 = 109
  // for the idle pose. On the other side it is mirrored, and both offsets change sign: 100 - 10 +
  // 1 = 91. Left and right poses then change places, so singing left shows right0 at 90 - 4 = 86.
  struct {
    const char* name;
    bool isPlayer;
    const char *idle, *singsLeft, *singsRight;
  } cases[] = {
      {"left", false, "idle0 109,48-129,58", "left0 107,50-127,60", "right0 114,50-134,60"},
      {"left", true, "idle0 91,48-111,58 mirrored", "right0 86,50-106,60 mirrored", "left0 93,50-113,60 mirrored"},
      {"right", true, "idle0 109,48-129,58", "left0 107,50-127,60", "right0 114,50-134,60"},
      {"right", false, "idle0 91,48-111,58 mirrored", "right0 86,50-106,60 mirrored", "left0 93,50-113,60 mirrored"},
  };
  for (auto& c : cases) {
    Ref<Character> singer = make<Character>(100, 50, c.name, c.isPlayer);
    EXPECT_EQ(paper->look(singer), c.idle) << c.name << c.isPlayer;
    singer->playSingAnim(0);
    EXPECT_EQ(paper->look(singer), c.singsLeft) << c.name << c.isPlayer;
    singer->playSingAnim(3);
    EXPECT_EQ(paper->look(singer), c.singsRight) << c.name << c.isPlayer;
    // Mirroring must leave no trace in the scale, even after several poses were drawn.
    EXPECT_EQ(singer->scale->x, 1);
    Ref<FlxBasePoint> view = singer->getCameraPosition();
    // The view starts from 110 on both sides, adds half the width of 20, and then moves 100 to the
    // left for a player or 150 to the right for others. Its height is 50 + 5 - 100 = -45.
    EXPECT_EQ(view->x, 110 + 10 + (c.isPlayer ? -100 : 150));
    EXPECT_EQ(view->y, -45);
  }
}

// Everything that scripts hear of, in order; and what they change.
TEST_F(CharacterTest, ScriptsTakePartInAllOfIt) {
  file("hero", "",
       "<ext script='early' shortLived='true'/><anim name='idle' anim='idle'/><foo/><anim name='singUP' anim='up'/>"
       "<extension script='late' loadBefore='false'/><ext script='nowhere'/>");
  // All three scripts listen to the same things, so the diary shows who was called, and in which
  // order.
  const std::string listen =
      "function onCharacterXMLParsed(e) note('xml');\n function onCharacterNodeParsed(e) note(e.name);\n"
      "function create() note('create');\n function postCreate() note('postCreate');\n";
  // The diary lives in the character's extra map, which the scripts share, while "me" belongs to
  // each script.
  const std::string note =
      "function note(what) { extra.set('heard', (extra.get('heard') ?? '') + me + ':' + what + ' '); }\n";
  write("data/characters/hero.hx", "var me = 'own';\n" + note + listen + R"(
    function onPlaySingAnim(e) { note(e.animName + '/' + e.direction + e.suffix); if (e.direction == 2) e.cancel(); }
    function onPlayAnim(e) { if (e.animName == 'shout') e.animName = 'singUP'; if (e.context == 'quiet') e.cancel(); }
    function onDance(e) if (extra.exists('tired')) e.cancel();
    function onGetCamPos(e) e.x = 7;
    function beatHit(beat) note('beat' + beat);
    function stepHit(step) note('step' + step);
    function update(elapsed) note('update');
    function destroy() note('destroy');)");
  write("data/scripts/early.hx", "var me = 'early';\n" + note + listen);
  write("data/scripts/late.hx", "var me = 'late';\n" + note + listen);
  errors();
  Ref<Character> hero = make<Character>(0, 0, "hero");
  EXPECT_EQ(errors(), 1) << "one script is nowhere";
  auto heard = [&] {
    std::string all = hero->extra.get("heard").toString().str();
    hero->extra.remove("heard");
    return all;
  };
  // The early script hears the XML event, but is gone before create because it is short-lived. The
  // late one joins at its own node, so that node is the first thing it hears.
  EXPECT_EQ(heard(),
            "own:xml early:xml own:anim early:anim own:foo early:foo own:anim early:anim own:extension early:extension "
            "late:extension own:create late:create own:postCreate late:postCreate ");

  // The file has no such animation; the script renames it on its way to the sheet.
  hero->playAnim("shout");
  EXPECT_EQ(hero->getAnimName(), "singUP");
  hero->playAnim("idle", {}, "quiet");
  EXPECT_EQ(hero->getAnimName(), "singUP");
  // Direction 2 is cancelled by the script, yet the script has already noted name, direction and
  // suffix.
  hero->playSingAnim(2, "-alt");
  hero->beatHit(3);
  hero->stepHit(12);
  hero->update(0.01);
  EXPECT_EQ(heard(), "own:singUP-alt/2-alt own:beat3 own:step12 own:update ");
  EXPECT_EQ(hero->getCameraPosition()->x, 7);
  hero->extra.set("tired", true);
  hero->dance();
  EXPECT_EQ(hero->getAnimName(), "singUP");

  // In the editor: the same file again.
  hero->applyXML(Character::getXMLFromCharName("hero"));
  EXPECT_EQ(hero->scripts->scripts.length(), 2) << "nobody is called in twice";
  // A second handle on the same map, through which the diary can still be read after the hero is
  // destroyed.
  Map<String, Value> diary = hero->extra;
  diary.remove("heard");
  hero->destroy();
  hero->beatHit(4);
  hero->playSingAnim(1);
  hero->update(0.1);
  EXPECT_EQ(hero->getCameraPosition()->x, 0);
  EXPECT_EQ(diary.get("heard"), "own:destroy "_s) << "the dead are left in peace";
}

TEST_F(CharacterTest, IsWrittenBackWithAllThatItsFileHeld) {
  const std::string text =
      R"(<character x="5.13" sprite="poses" flipX="true" isPlayer="true" icon="hero" color="#31B0D1" holdTime="2.1235" mood="merry">
	<anim name="idle" anim="idle" x="0.13" y="-0.12" fps="23.98" loop="false" indices="0,1" forced="true"/>
	<anim name="hey" anim="up" x="0" y="0" fps="24" loop="true" type="none"/>
	<ext script="late" loadBefore="false"/>
	<wardrobe>
		<hat/>
	</wardrobe>
</character>
)";
  write("data/characters/hero.xml", text);
  write("data/scripts/late.hx", "");
  // The file is made for a player and the hero isn't built as one, yet the text must come back
  // unchanged.
  Ref<Character> hero = make<Character>(0, 0, "hero", false, false);
  EXPECT_EQ(XmlPrinter::print(hero->buildXML(), true), text);

  // A dialog of the editor knows nothing of hats.
  Ref<Xml> edited = Xml::parse(
                        "<character sprite='poses' icon='hero' color='#31B0D1'>"
                        "<anim name='idle' anim='idle'/></character>")
                        ->firstElement();
  // Attributes and animations are replaced by those of the dialog, so x, mood and "hey" disappear.
  // Other nodes stay, and the idle animation is written with its defaults spelled out.
  hero->applyXML(edited);
  EXPECT_EQ(XmlPrinter::print(hero->buildXML(), true), R"(<character sprite="poses" icon="hero" color="#31B0D1">
	<anim name="idle" anim="idle" x="0" y="0" fps="24" loop="false" forced="true"/>
	<ext script="late" loadBefore="false"/>
	<wardrobe>
		<hat/>
	</wardrobe>
</character>
)") << "the mood was taken out, the hat wasn't";
}

TEST_F(CharacterTest, ListsKnowThemWithoutBuildingThem) {
  file("bf", "icon='face'");
  file("hero", "");
  // A script beside the character's file must not put the name into the list twice.
  write("data/characters/hero.hx", "");
  auto tree = make<backend::assets::AssetsLibraryList>();
  tree->libraries = Array<Ref<lime::utils::AssetLibrary>>{lime::utils::Assets::getLibrary("default")};
  backend::assets::Paths::assetsTree = tree;
  EXPECT_EQ(Character::getList().join(","), "bf,hero");
  // The tree is static and would otherwise outlive this test.
  backend::assets::Paths::assetsTree = nullptr;
  EXPECT_EQ(Character::getIconFromCharName(), "face");
  EXPECT_EQ(Character::getIconFromCharName("hero"), "hero");
  EXPECT_EQ(Character::getIconFromCharName("nobody"), "face");
}

TEST_F(CharacterTest, FacesShowHowTheyFare) {
  picture("icons/bf", 300, 150);
  picture("icons/winner", 450, 150);
  picture("icons/face", 150, 150);
  // Cells are 150 wide, so bf has two, winner three and face one. The losing cell is for health
  // below 0.2 but not below zero, and the winning one starts at 0.8. A cell that the picture lacks
  // is replaced by the first, as for bf at 0.9 and for nobody at 0.1.
  struct {
    const char* name;
    double health;
    int cell;
  } cases[] = {{"bf", 0.5, 0},     {"bf", 0.1, 1},      {"bf", 0.2, 0},     {"bf", 0.9, 0},   {"bf", -1, 0},
               {"winner", 0.8, 2}, {"winner", 0.79, 0}, {"nobody", 0.1, 0}, {"bf", 5e-324, 1}};
  for (auto& c : cases) {
    Ref<HealthIcon> icon = make<HealthIcon>(c.name);
    icon->health = c.health;
    icon->update(0.1);
    EXPECT_EQ(icon->animation->curAnim->curFrame, c.cell) << c.name << c.health;
  }

  Ref<HealthIcon> icon = make<HealthIcon>("winner", true);
  EXPECT_TRUE(icon->animation->curAnim->flipX);
  // The entry with a single number is left out, and of two entries for 30 the later one counts.
  icon->setHealthSteps({Array<int>{50}, Array<int>{30, 2}, Array<int>{30, 1}});
  icon->setIcon("winner");
  EXPECT_EQ(Value(icon->healthSteps).toString(), "[30 => 1]") << "the same face keeps its steps";
  icon->sprTracker = make<flixel::FlxSprite>(50, 100);
  icon->sprTracker->width = 40;
  icon->update(0.1);
  // The icon stands 10 to the right of what it follows, 50 + 40 + 10, and 30 above its top, 100 -
  // 30.
  EXPECT_EQ(icon->x, 100);
  EXPECT_EQ(icon->y, 70);
  // No entry is usable here, so the icon has two steps again instead of none.
  icon->setHealthSteps({Array<int>{50}});
  EXPECT_EQ(icon->healthSteps.length(), 2);
}

}  // namespace
}  // namespace jivo::game

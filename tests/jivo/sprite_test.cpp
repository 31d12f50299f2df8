// The engine's sprite, and how data files make one.
#include "jivo/backend/JivoSprite.h"

#include "jivo/Assets.h"
#include "jivo/backend/system/ErrorCode.h"
#include "jivo/backend/utils/XMLUtil.h"

namespace jivo::backend {
namespace {

using flixel::FlxG;
using system::ErrorCode;
using utils::XMLUtil;

// Parsing gives a document, while the functions under test want an element, so its root is taken.
Ref<Xml> node(const std::string& text) { return Xml::parse(text)->firstElement(); }

// Each test starts with a sheet of five frames named dancer and a running state. The two helpers
// build a sprite from attributes and tell how it answers a row of beats.
class SpriteTest : public AssetsTest {
 protected:
  SpriteTest() {
    sheet("dancer", 5);
    start(make<flixel::FlxState>());
  }
  static Ref<JivoSprite> dancer(const std::string& attributes, const std::string& anims = "") {
    return XMLUtil::createSpriteFromXML(node("<sprite name='dancer' " + attributes + ">" + anims + "</sprite>"));
  }
  // What plays at each of these beats; "-" where nothing begins.
  static std::string dance(const Ref<JivoSprite>& sprite, std::initializer_list<int> beats) {
    std::string all;
    for (int beat : beats) {
      // A turn is recognised by the change of countedBeat, not by the animation's name, so that a
      // turn which plays nothing new still counts.
      int before = sprite->countedBeat;
      sprite->beatHit(beat);
      all += before == sprite->countedBeat ? "-" : sprite->getAnimName().str();
    }
    return all;
  }
};

// Without attributes the interval is 2, so beats -2, 0 and 2 play a, b, a. An offset of 1 moves
// this to -1, 1 and 3. With playOnCountdown='true' the beats below 0 are passed over. An interval
// of 0, or one that is no number, acts as 1 and not as the default.
TEST_F(SpriteTest, DancesWithTheMusic) {
  const std::string two = "<anim name='a' anim='move'/><anim name='b' anim='move' indices='1,2'/>";
  struct {
    const char *attributes, *played;
  } cases[] = {
      {"beatInterval='1'", "ababab"},     {"", "a-b-a-"},
      {"beatOffset='1'", "-a-b-a"},       {"playOnCountdown='true'", "--a-b-"},
      {"playOnCountdown='no'", "a-b-a-"}, {"beatInterval='0'", "ababab"},
      {"beatInterval='often'", "ababab"}, {"type='none'", "------"},
  };
  for (auto& c : cases) EXPECT_EQ(dance(dancer(c.attributes, two), {-2, -1, 0, 1, 2, 3}), c.played) << c.attributes;

  Ref<JivoSprite> sprite = dancer("beatInterval='1'", two);
  // The turns are now a, none, b. On beat 1 the missing animation uses up its turn while a stays
  // current, which gives the second a.
  sprite->beatAnims.insert(1, {{"name", "none"}, {"forced", true}});
  EXPECT_EQ(dance(sprite, {0, 1, 2, 3}), "aaba") << "a rest is a turn";
  // A destroyed sprite may still be reached by beats and updates, and both must simply return.
  sprite->destroy();
  sprite->beatHit(4);
  sprite->update(0.1);
}

TEST_F(SpriteTest, PlaysAnimationsInTheirPlaces) {
  // The third animation has no name and is left out. The last names no frames by prefix, so its
  // indices count over the whole sheet: 0..2 is three frames. A frame rate of -1 falls back to 24.
  Ref<JivoSprite> sprite = dancer("type='none'",
                                  "<anim name='jump' anim='move' fps='10' x='3' y='4' forced='true'/>"
                                  "<anim name='jump-loop' anim='move' indices='4' loop='true'/>"
                                  "<anim anim='move'/><anim name='all' indices='0..2' fps='-1'/>");
  EXPECT_EQ(sprite->getNameList().join(","), "jump,jump-loop,all");
  EXPECT_EQ(sprite->getAnim("all")->frameRate, 24);
  EXPECT_EQ(sprite->getAnim("all")->numFrames, 3);
  EXPECT_TRUE(sprite->isAnimFinished() && !sprite->isAnimAtEnd() && !sprite->getAnimName());

  sprite->playAnim("jump", {}, "SING");
  EXPECT_EQ(sprite->frameOffset->y, 4);
  // An unknown name must change nothing, not even the context, although it is forced.
  sprite->playAnim("no such", true, "MISS");
  EXPECT_EQ(sprite->lastAnimContext, "SING");
  // At 10 frames a second, three updates of 0.11 make 0.33 seconds, which is three frames on.
  for (int i = 0; i < 3; ++i) sprite->update(0.11);
  EXPECT_EQ(sprite->getAnim("jump")->curFrame, 3);
  sprite->playAnim("jump", {}, "SING");
  EXPECT_EQ(sprite->getAnim("jump")->curFrame, 0) << "its data say that it begins anew";
  // Another 0.66 seconds outlast the five frames, which take 0.5. The sprite then goes on to the
  // animation with the same name plus "-loop", keeping the context but taking that animation's own
  // offset, which is 0.
  for (int i = 0; i < 6; ++i) sprite->update(0.11);
  EXPECT_EQ(sprite->getAnimName(), "jump-loop");
  EXPECT_EQ(sprite->lastAnimContext, "SING");
  EXPECT_EQ(sprite->frameOffset->y, 0);

  sprite->switchOffset("jump", "all");
  EXPECT_EQ(sprite->getAnimOffset("all")->x, 3);
  // The copy must own its offsets: its source is destroyed before they are read.
  Ref<JivoSprite> copy = JivoSprite::copyFrom(sprite);
  sprite->destroy();
  EXPECT_EQ(copy->getAnimOffset("all")->x, 3);
  copy->playAnim("all", {}, nullptr, true, 2);
  EXPECT_TRUE(copy->isAnimReversed());
}

TEST_F(SpriteTest, LooksAsItsNodeSays) {
  // Values that can't be read leave the defaults in place: 0 for x and 1 for alpha. With no
  // animations listed, one called idle is made from the whole sheet, and type='loop' makes it
  // loop.
  Ref<JivoSprite> plain = dancer("type='loop' x='far' y='12.5' alpha='?' beatInterval='3'");
  EXPECT_EQ(plain->x, 0);
  EXPECT_EQ(plain->y, 12.5);
  EXPECT_EQ(plain->alpha, 1);
  EXPECT_TRUE(plain->antialiasing);
  EXPECT_EQ(plain->getAnimName(), "idle") << "all frames, from the beginning";
  EXPECT_EQ(plain->getAnim("idle")->numFrames, 5);
  EXPECT_TRUE(plain->getAnim("idle")->looped);

  // 'True' with a capital does not count as true. An unknown colour leaves -1. The scroll value
  // sets both axes and scrolly then replaces y. The graphic size prevails over the scale of 3, and
  // the hitbox follows it.
  Ref<JivoSprite> dressed = dancer(
      "antialiasing='True' color='pale' scroll='0.5' scrolly='0.25' skewx='7' scale='3' graphicSizex='40' "
      "updateHitbox='true' zoomfactor='0.5' alpha='0.25'");
  EXPECT_FALSE(dressed->antialiasing);
  EXPECT_EQ(dressed->color, -1);
  EXPECT_EQ(dressed->scrollFactor->x, 0.5);
  EXPECT_EQ(dressed->scrollFactor->y, 0.25);
  EXPECT_EQ(dressed->skew->x, 7);
  EXPECT_EQ(dressed->width, 40);
  EXPECT_EQ(dressed->height, 40);
  EXPECT_EQ(dressed->zoomFactor, 0.5);

  // When a node has a sprite attribute, that picks the picture below the given folder and the name
  // is only a name. With neither, the sprite has no frames.
  picture("props/tree", 30, 20);
  Ref<JivoSprite> tree = XMLUtil::createSpriteFromXML(node("<sprite name='big' sprite='tree'/>"), "props/");
  EXPECT_EQ(tree->name, "big");
  EXPECT_EQ(tree->width, 30);
  EXPECT_FALSE(XMLUtil::createSpriteFromXML(node("<sprite/>"))->frames);
}

TEST_F(SpriteTest, SetsPropertiesOfTheirType) {
  Ref<JivoSprite> sprite = dancer("");
  // Type names are read without regard to case, and a dotted name reaches into an object. The
  // results tell apart a value that can't be read as its type, a type that isn't known, and a
  // property that is absent or can't hold the value.
  struct {
    const char *name, *type, *value;
    int result;
  } cases[] = {
      {"visible", "BOOLEAN", "FALSE", ErrorCode::OK},    {"scale.x", "float", "2.5", ErrorCode::OK},
      {"velocity.y", "number", "4", ErrorCode::OK},      {"color", "color", "0x112233", ErrorCode::OK},
      {"name", "string", "prop", ErrorCode::OK},         {"x", "int", "left", ErrorCode::VALUE_NULL},
      {"alpha", "float", "half", ErrorCode::VALUE_NULL}, {"x", "double", "1", ErrorCode::TYPE_INCORRECT},
      {"nothing", "int", "1", ErrorCode::REFLECT_ERROR}, {"nothing.x", "int", "1", ErrorCode::REFLECT_ERROR},
      {"scale", "float", "2", ErrorCode::REFLECT_ERROR}, {"x", "string", "left", ErrorCode::REFLECT_ERROR},
  };
  for (auto& c : cases) {
    Ref<Xml> property = Xml::createElement("property");
    property->set("name", c.name);
    property->set("type", c.type);
    property->set("value", c.value);
    EXPECT_EQ(XMLUtil::applyXMLProperty(sprite, property), c.result) << c.name << " " << c.type;
  }
  EXPECT_EQ(XMLUtil::applyXMLProperty(sprite, node("<property name='x'/>")), ErrorCode::MISSING_PROPERTY);
  // A record's fields have no fixed type, so a number may become a string here, unlike the
  // sprite's x.
  const Record untyped{{"speed", 5}};
  XMLUtil::applyXMLProperty(untyped, node("<property name='speed' type='string' value='fast'/>"));
  EXPECT_EQ(untyped.get<String>("speed"), "fast");
  EXPECT_FALSE(sprite->visible);
  EXPECT_EQ(sprite->scale->x, 2.5);
  EXPECT_EQ(sprite->color, 0x112233);
  EXPECT_TRUE(sprite->moves) << "a speed is of no use to one that stands still";
  EXPECT_EQ(sprite->x, 0);
}

// Where the view shows a corner of the sprite.
TEST_F(SpriteTest, FollowsTheCamerasZoomByItsShare) {
  // With no scroll factor the sprite stays at the view's corner, so what changes between the cases
  // comes from the zoom alone.
  Ref<JivoSprite> sprite = make<JivoSprite>();
  sprite->makeGraphic(100, 100);
  sprite->scrollFactor->set(0, 0);
  Ref<FlxCamera> camera = FlxG::camera;
  camera->zoom = 2;
  struct {
    double factor, scale, bounds;
    bool seen;
  } cases[] = {{1, 1, 100, false}, {0.5, 0.75, 300, false}, {0, 0.5, 200, true}};
  // The scale is the sprite's share of the zoom divided by the camera's zoom: for 0.5 it is (1 +
  // 0.5) / 2 = 0.75, and for 0 it is 1 / 2. At zoom 2 the view shows x from 160 to 480. Scaled by
  // 0.75 about 320 the sprite covers 80 to 155 and is just outside; scaled by 0.5 it begins at 160
  // and is seen.
  for (auto& c : cases) {
    sprite->zoomFactor = c.factor;
    Ref<FlxMatrix> matrix = make<FlxMatrix>();
    sprite->doAdditionalMatrixStuff(matrix, camera);
    EXPECT_DOUBLE_EQ(matrix->a, c.scale);
    EXPECT_DOUBLE_EQ(matrix->tx, 320 * (1 - c.scale)) << "about the middle";
    EXPECT_DOUBLE_EQ(sprite->getScreenBounds(nullptr, camera)->width, c.bounds);
    EXPECT_EQ(sprite->isOnScreen(camera), c.seen) << "in the corner of the view, which the zoom cuts off";
    EXPECT_EQ(sprite->scale->x, 1);
  }
  // The zoom factor is still 0 from the last case. A scroll of 30 then counts double, which the
  // matrix's 0.5 brings back to 30. The sprite's own scroll factor must be unchanged after the
  // call.
  sprite->scrollFactor->set(1, 1);
  camera->scroll->x = 30;
  EXPECT_DOUBLE_EQ(sprite->getScreenPosition(nullptr, camera)->x, -30 * 2);
  EXPECT_EQ(sprite->scrollFactor->x, 1);
}

}  // namespace
}  // namespace jivo::backend

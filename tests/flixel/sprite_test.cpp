// Where frames come from, how they follow each other, and where a camera draws them.
#include "flixel/Game.h"
#include "flixel/addons/effects/FlxSkewedSprite.h"
#include "flixel/animation/FlxPrerotatedAnimation.h"
#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "openfl/display/Shader.h"
#include "openfl/geom/ColorTransform.h"
#include "runtime/Reflect.h"

namespace flixel {
namespace {

using graphics::frames::FlxAtlasFrames;
using openfl::display::BitmapData;

// Notes where the corners of each frame land, instead of drawing it.
class Witness : public FlxCamera {
 public:
  // Holds the last frame drawn, and stays empty if the sprite was left out, which the tests use to
  // tell whether it was drawn.
  std::string seen;
  void drawPixels(FlxFrame* frame, BitmapData*, FlxMatrix* m, openfl::geom::ColorTransform*, Null<int>, bool,
                  openfl::display::Shader*) override {
    // Opposite corners in sheet pixels go through the matrix, so a flip shows as swapped x values
    // and a turn as changed proportions.
    const double w = frame->frame->width, h = frame->frame->height;
    char text[100];
    std::snprintf(text, sizeof text, "%.1f,%.1f %.1f,%.1f", m->pointX(0, 0), m->pointY(0, 0), m->pointX(w, h),
                  m->pointY(w, h));
    seen = text;
  }
};

struct SpriteTest : GameTest {
  SpriteTest() { start(make<FlxState>()); }
  Ref<Witness> camera = make<Witness>();
  // Clears the note first, so an old position can't pass for a new one. It also sets the sprite's
  // camera, replacing whatever the test had chosen.
  std::string draw(const Ref<FlxSprite>& sprite) {
    camera->seen.clear();
    sprite->camera = camera;
    sprite->draw();
    return camera->seen;
  }
};

// The settings pile up from step to step, so each expected value builds on the ones before it. The
// numbers fix the order: frame offset, scale, angle, skew, then the place on screen.
TEST_F(SpriteTest, TransformsInOneOrder) {
  Ref<addons::effects::FlxSkewedSprite> sprite = make<addons::effects::FlxSkewedSprite>(100, 50);
  sprite->makeGraphic(20, 10);
  EXPECT_EQ(draw(sprite), "100.0,50.0 120.0,60.0");
  sprite->offset->set(5, 0);
  camera->scroll->set(10, 0);
  sprite->scrollFactor->set(0.5, 1);
  // The offset takes 5 and the scroll 10 * 0.5 = 5, so 100 becomes 90.
  EXPECT_EQ(draw(sprite), "90.0,50.0 110.0,60.0");
  sprite->flipX = true;
  EXPECT_EQ(draw(sprite), "110.0,50.0 90.0,60.0");
  sprite->flipX = false;
  // The middle is at 100, 55. Doubling 20 x 10 about it gives 80 to 120 and 45 to 65.
  sprite->scale->set(2, 2);
  EXPECT_EQ(draw(sprite), "80.0,45.0 120.0,65.0") << "about the middle";
  // One pixel of the frame is two on the screen at this scale, so 80 becomes 78.
  sprite->frameOffset->set(1, 0);
  EXPECT_EQ(draw(sprite), "78.0,45.0 118.0,65.0") << "in pixels of the frame";
  // Relative to the middle the first corner is -22, -10. A quarter turn makes that 10, -22, which
  // is 110, 33 on the screen.
  sprite->angle = 90;
  EXPECT_EQ(draw(sprite), "110.0,33.0 90.0,73.0") << "turned with it";
  // Now the shift of 2 is applied after the turn: the corner at 110, 35 moves to 108, 35.
  sprite->frameOffsetAngle = 0;
  EXPECT_EQ(draw(sprite), "108.0,35.0 88.0,75.0") << "to the left on the screen, whatever the angle";
  sprite->angle = 0;
  sprite->frameOffset->set(0, 0);
  // The tangent of 45 degrees is 1, so x moves by the height above or below the middle: 80 - 10 =
  // 70 at the top and 120 + 10 = 130 at the bottom.
  sprite->skew->x = 45;
  EXPECT_EQ(draw(sprite), "70.0,45.0 130.0,65.0");
  // The caller's matrix takes the place of the skew, while the scale still counts: the height
  // stays 20, and a = 0 squeezes the width onto the middle at 100.
  sprite->matrixExposed = true;
  sprite->transformMatrix->a = 0;
  EXPECT_EQ(draw(sprite), "100.0,45.0 100.0,65.0");
}

// Sprites share what nobody asked for yet, which a script must not notice.
TEST_F(SpriteTest, HasPointsOfItsOwn) {
  Ref<FlxSprite> one = make<FlxSprite>(), other = make<FlxSprite>();
  for (const char* name : {"scrollFactor", "velocity", "acceleration", "drag", "maxVelocity", "last", "scale", "offset",
                           "origin", "frameOffset", "colorTransform"}) {
    Value part = Reflect::getProperty(one, String(name));
    // Asking twice must give the same object, or what a script writes to it would be lost.
    EXPECT_TRUE(part == Reflect::getProperty(one, String(name))) << name;
    EXPECT_FALSE(part == Reflect::getProperty(other, String(name))) << name;
  }
  one->scale->set(3, 3);
  EXPECT_EQ(other->scale->x, 1);
  // A sprite made afterwards shows whether the write went into the shared default.
  EXPECT_EQ(make<FlxSprite>()->scale->x, 1);
  other->drag = one->drag;
  one->drag->x = 5;
  EXPECT_EQ(other->drag->x, 5) << "given away, it is the same one";
  one->destroy();
  EXPECT_FALSE(one->scale);
  // Destroying a sprite must leave the shared defaults whole for the next one.
  EXPECT_EQ(make<FlxSprite>()->maxVelocity->y, 10000);
}

TEST_F(SpriteTest, IsDrawnWhereItCanBeSeen) {
  Ref<FlxSprite> sprite = make<FlxSprite>(-30, 0);
  EXPECT_EQ(draw(sprite), "") << "without a picture";
  sprite->makeGraphic(20, 20);
  // The picture covers -30 to -10, left of the view.
  EXPECT_EQ(draw(sprite), "");
  // Minus 100 moves the picture right, to 70 to 90, so the test for visibility has to count the
  // displacement and not just the position.
  sprite->frameOffset->x = -100;
  EXPECT_NE(draw(sprite), "") << "displaced into the view";
  // Nearly invisible is still drawn; the shortcut is for exactly 0.
  sprite->alpha = 0.00001;
  EXPECT_NE(draw(sprite), "");
  sprite->alpha = 0;
  EXPECT_EQ(draw(sprite), "");
  sprite->alpha = 1;
  camera->zoom = 4;  // shows 240 to 400 of 640
  EXPECT_EQ(draw(sprite), "");
  // With the displacement of 100 the picture spans 235 to 255 and reaches over the view's left
  // edge at 240. Vertically the view shows 135 to 225.
  sprite->setPosition(235 - 100, 170);
  EXPECT_NE(draw(sprite), "");
  // The draw() helper would set a camera again, so the sprite is drawn directly here.
  sprite->cameras = Array<Ref<FlxCamera>>::make();
  camera->seen.clear();
  sprite->draw();
  EXPECT_EQ(camera->seen, "") << "an empty list is nowhere";
}

TEST_F(SpriteTest, HitBoxFollowsThePicture) {
  Ref<FlxSprite> sprite = make<FlxSprite>(100, 100);
  // There is no picture yet, and the call must bear that.
  sprite->updateHitbox();
  sprite->makeGraphic(40, 20);
  // The height is left out, so 80 / 40 = 2 serves for both directions. The hit box waits for
  // updateHitbox().
  sprite->setGraphicSize(80);
  EXPECT_EQ(sprite->scale->y, 2) << "in proportion";
  EXPECT_EQ(sprite->width, 40);
  sprite->updateHitbox();
  EXPECT_EQ(sprite->width, 80);
  EXPECT_EQ(draw(sprite), "100.0,100.0 180.0,140.0") << "which it fills";
  // Without either side there is nothing to derive a scale from, and the old one stays.
  sprite->setGraphicSize(0, 0);
  EXPECT_EQ(sprite->scale->x, 2);
  sprite->makeSolid(7, 9, -1);
  EXPECT_EQ(draw(sprite), "100.0,100.0 107.0,109.0");

  sprite->colorTransform->redOffset = 30;
  // Tint and alpha write the multipliers and must leave the caller's offset alone. 0x80 of 255 is
  // about 0.502.
  sprite->color = 0x800000;
  sprite->alpha = 7;
  EXPECT_EQ(sprite->alpha, 1);
  EXPECT_EQ(sprite->colorTransform->redOffset, 30);
  EXPECT_NEAR(sprite->colorTransform->redMultiplier, 0.5, 0.01);
}

// One sheet of 16 x 8, described by each tool in its own way.
TEST_F(SpriteTest, ReadsTheAtlasesOfAllTools) {
  auto sheet = [] { return Value(make<BitmapData>(16, 8)); };
  // Covers a commented-out entry that must not count, an escaped name, both kinds of quotes, a
  // turned frame and one that reaches over the sheet's edge.
  Ref<FlxAtlasFrames> sparrow = FlxAtlasFrames::fromSparrow(sheet(), R"(<?xml version="1.0"?>
    <!-- <SubTexture name="no"/> --><TextureAtlas imagePath="a.png">
    <SubTexture name="a &amp; b0000" x="0" y="0" width="4" height="6" frameX="-2" frameY="-1" frameWidth="10" frameHeight="8"/>
    <SubTexture rotated='true' name='turned' x='4' y='0' width='6' height='4'/>
    <SubTexture name="outside" x="14" y="0" width="10" height="8"/></TextureAtlas>)");
  ASSERT_EQ(sparrow->numFrames, 3);
  Ref<FlxSprite> sprite = make<FlxSprite>();
  sprite->frames = sparrow.as<FlxFramesCollection>();
  EXPECT_EQ(sprite->frameWidth, 10);
  // A frameX of -2 and frameY of -1 put the 4 x 6 picture at 2, 1 inside its 10 x 8 frame.
  EXPECT_EQ(draw(sprite), "2.0,1.0 6.0,7.0") << "trimmed";
  sprite->flipX = true;
  // Mirrored within the full width of 10, not that of the trimmed part: 10 - 2 = 8 and 10 - 6 = 4.
  EXPECT_EQ(draw(sprite), "8.0,1.0 4.0,7.0");
  sprite->flipX = false;
  sprite->clipRect = make<FlxRect>(0, 0, 4, 20);
  EXPECT_EQ(draw(sprite), "2.0,1.0 4.0,7.0") << "clipped in pixels of the untrimmed frame";
  sprite->clipRect = nullptr;
  sprite->animation->frameName = "turned";
  // The sheet holds it as 6 x 4, so upright it is 4 wide. Its first sheet corner lands at the
  // bottom left.
  EXPECT_EQ(sprite->frameWidth, 4);
  EXPECT_EQ(draw(sprite), "0.0,6.0 4.0,0.0") << "upright again";
  sprite->clipRect = make<FlxRect>(1, 0, 3, 2);
  // The upright clip has to be turned back into the sheet. Rows 0 to 2 are the last two columns, x
  // 4 + 6 - 2 = 8, and columns 1 to 4 are rows from y 1, 3 high.
  EXPECT_EQ(sprite->frame->clipTo(sprite->clipRect)->frame->toString(), "(x: 8 | y: 1 | w: 2 | h: 3)");
  // It starts at 14 of 16, so 2 of its 10 columns exist.
  EXPECT_EQ(sparrow->getByName("outside")->frame->width, 2) << "what the sheet has";
  EXPECT_TRUE(sparrow->exists("a & b0000"));

  // Mixed line ends and a blank last line must not add frames or spoil names.
  Ref<FlxAtlasFrames> packer = FlxAtlasFrames::fromSpriteSheetPacker(sheet(), "a = 0 0 4 4\r\nb_1 = 4 0 4 8\n\n");
  EXPECT_EQ(packer->numFrames, 2);
  EXPECT_EQ(packer->getByName("b_1")->frame->height, 8);
  Ref<FlxAtlasFrames> json = FlxAtlasFrames::fromTexturePackerJson(sheet(), R"({"frames": {"x": {
    "frame": {"x": 1, "y": 0, "w": 4, "h": 6}, "rotated": true, "duration": 100,
    "spriteSourceSize": {"x": 3, "y": 0, "w": 4, "h": 6}, "sourceSize": {"w": 9, "h": 6}}}})",
                                                                   true);
  // Width and height are given upright, so a rotated frame of 4 x 6 is 6 wide in the sheet. The
  // duration comes in milliseconds and is kept in seconds.
  EXPECT_EQ(json->getByName("x")->frame->width, 6);
  EXPECT_EQ(json->getByName("x")->sourceSize->x, 9);
  EXPECT_DOUBLE_EQ(json->getByName("x")->duration, 0.1);

  // Keeps complaints about the broken inputs out of the test's output. Damaged text falls back to
  // one frame, whereas a missing picture gives no atlas at all.
  testing::internal::CaptureStderr();
  for (const char* broken : {"<TextureAtlas><SubTexture name=\"a\" x=\"1", "<", "< nothing >"})
    EXPECT_EQ(FlxAtlasFrames::fromSparrow(sheet(), broken)->numFrames, 1) << "the whole sheet: " << broken;
  EXPECT_EQ(FlxAtlasFrames::fromTexturePackerJson(sheet(), "{\"frames\": [1, {}")->numFrames, 1);
  EXPECT_FALSE(FlxAtlasFrames::fromSparrow("no/such.png", "<a/>"));
  testing::internal::GetCapturedStderr();
}

TEST_F(SpriteTest, AnimationsKeepTheirPace) {
  Ref<FlxSprite> sprite = make<FlxSprite>();
  std::string sheet = "<a>";
  // The order here sets the frame numbers used by add() below: run2 is 0, run10 is 1, run1 is 2
  // and idle is 3.
  for (const char* name : {"run2", "run10", "run1", "idle"})
    sheet += std::string("<SubTexture name='") + name + "' x='0' y='0' width='4' height='4'/>";
  sprite->frames = FlxAtlasFrames::fromSparrow(Value(make<BitmapData>(4, 4)), sheet.c_str()).as<FlxFramesCollection>();
  // Refers into the sprite, so it must not be used after the destroy() near the end.
  FlxAnimationController& animation = *sprite->animation.get();
  std::string ended;
  animation.finishCallback = [&](String name) { ended += name.str(); };
  auto shown = [&](double elapsed) {
    sprite->update(elapsed);
    return sprite->frame->name.str();
  };
  // Neither an unknown name nor a prefix without frames may leave a current animation behind.
  animation.play("run");
  animation.addByPrefix("nothing", "jump");
  animation.addByPrefix("run", "run", 10, false);
  animation.addByIndices("back", "run", {10, 7, 1}, "", 10);
  EXPECT_FALSE(animation.exists("nothing"));
  EXPECT_FALSE(animation.curAnim);

  animation.play("run");
  EXPECT_EQ(sprite->frame->name, "run1");
  EXPECT_EQ(shown(0.11), "run2") << "by number, not by letter";
  // Without force a running animation isn't restarted. It keeps the 0.01 s left over from 0.11, so
  // the next 0.1 reaches the following picture.
  animation.play("run");
  EXPECT_EQ(shown(0.1), "run10") << "runs on";
  EXPECT_EQ(ended, "");
  EXPECT_EQ(shown(0.1), "run10");
  EXPECT_EQ(ended, "run") << "after its last picture's time";
  EXPECT_TRUE(animation.finished);
  animation.play("run", true, true);
  EXPECT_EQ(sprite->frame->name, "run10");
  // At 10 a second, 0.25 s is two steps: run10, run2, run1.
  EXPECT_EQ(shown(0.25), "run1");

  animation.play("back");
  EXPECT_EQ(sprite->frame->name, "run10");
  EXPECT_EQ(shown(0.15), "run1") << "7 isn't there";
  EXPECT_EQ(shown(0.1), "run10") << "round and round";
  // Past the end counts as the last picture of this animation.
  animation.curAnim->curFrame = 99;
  EXPECT_EQ(sprite->frame->name, "run1");
  // The sheet has no frame 77, so idle alone remains, and a rate of 0 never moves on.
  animation.add("still", {3, 77}, 0);
  animation.play("still");
  EXPECT_EQ(shown(100), "idle");
  // Held on purpose: both are about to lose their names to other animations, and are touched again
  // when the sprite is gone.
  const Ref<animation::FlxAnimation> replaced = animation.getByName("still"), renamed = animation.getByName("back");
  animation.add("still", {1}, 0);
  EXPECT_EQ(sprite->frame->name, "run10") << "the new one";
  animation.add("still", {0, 3}, 10);
  EXPECT_EQ(shown(0.15), "idle") << "plays";
  animation.rename("still", "back");
  EXPECT_FALSE(animation.exists("still"));
  animation.createPrerotated();
  const Ref<animation::FlxPrerotatedAnimation> rotated = animation._prerotated;
  animation.add("run", {1}, 0);
  const Ref<animation::FlxAnimation> kept = animation.getByName("run");
  sprite->destroy();
  sprite = nullptr;
  Heap::endFrame();
  // The controller these belonged to has gone with the sprite, so a change of frame must not reach
  // for it.
  for (const auto& held : {kept, replaced, renamed}) held->curFrame = 1;  // harmless
  rotated->angle = 90;
}

TEST_F(SpriteTest, PicturesLiveAsLongAsSomebodyUsesThem) {
  auto cached = [] { return FlxG::bitmap->_cache.exists("box"); };
  // The shared key makes both sprites use one cached picture, and the cache lets go of it when the
  // last user is destroyed.
  auto user = [] { return make<FlxSprite>()->makeGraphic(4, 4, -1, false, "box"); };
  Ref<FlxSprite> one = user(), two = user();
  EXPECT_EQ(one->graphic->useCount, 2);
  Ref<BitmapData> lent = one->pixels;
  one->destroy();
  EXPECT_TRUE(cached());
  two->destroy();
  EXPECT_FALSE(cached());
  EXPECT_EQ(lent->getPixel32(0, 0), -1) << "who kept the bitmap can go on with it";

  // The old state's picture is there for the new one, and goes if that doesn't want it.
  class Next : public FlxState {
   public:
    // Receives the argument given to make<Next>().
    void construct(bool wants) {
      FlxState::construct();
      this->wants = wants;
    }
    bool wants = false;
    void create() override {
      if (wants) add(make<FlxSprite>()->makeGraphic(4, 4, -1, false, "box"));
    }
  };
  start(make<Next>(true));
  // A bare pointer just for comparing; a Ref here would itself keep the bitmap alive and blur the
  // result.
  BitmapData* first = FlxG::bitmap->get("box")->bitmap.value.get();
  start(make<Next>(true));
  EXPECT_EQ(FlxG::bitmap->get("box")->bitmap.value.get(), first);
  start(make<Next>(false));
  EXPECT_FALSE(cached());
}

TEST_F(SpriteTest, CamerasFollowFadeAndEnd) {
  camera = FlxG::cameras->add(camera, false).as<Witness>();
  Ref<FlxObject> target = make<FlxObject>(1000, 500, 2, 2);
  auto follow = [&](int steps, double elapsed) {
    camera->scroll->set(0, 0);
    camera->follow(target, FlxCameraFollowStyle::LOCKON, 0.1);
    for (int i = 0; i < steps; ++i) camera->update(elapsed);
    return camera->scroll->x.value;
  };
  // Both runs last one second, so the lerp of 0.1 has to be scaled by the elapsed time and not
  // applied once a step.
  EXPECT_NEAR(follow(60, 1 / 60.0), follow(240, 1 / 240.0), 0.01) << "the same way in the same time";
  camera->target = nullptr;
  camera->focusOn(FlxPoint::weak(320, 180));
  EXPECT_EQ(camera->scroll->x, 0);

  int done = 0;
  Function count = [&] { ++done; };
  // Even a fade without duration reports from a later frame and not from inside this call.
  camera->fade(0, 0, false, count);
  EXPECT_EQ(done, 0);
  frame();
  frame();
  EXPECT_EQ(done, 1);
  EXPECT_EQ(camera->_fxFadeAlpha, 1) << "stays dark";
  camera->fade(0, 1, true, count);
  camera->fade(0, 9, true, count);
  camera->flash(-1, 1, count);
  camera->stopFX();
  // Two seconds pass, longer than the first fade and the flash, so a callback that had survived
  // would have been counted.
  for (int i = 0; i < 20; ++i) frame(100);
  EXPECT_EQ(done, 1) << "stopped without a word";

  Ref<openfl::display::Shader> shader = make<openfl::display::Shader>();
  camera->addShader(shader);
  EXPECT_EQ(camera->filters.length(), 1);
  FlxG::cameras->remove(camera);
  // A second removal must be bearable, and so must asking the removed camera about its shader.
  FlxG::cameras->remove(camera);
  EXPECT_FALSE(camera->removeShader(shader));
  EXPECT_FALSE(FlxG::cameras->list.contains(camera));
}

}  // namespace
}  // namespace flixel

// A whole screen through the real window, compared with a picture that somebody has looked at.
#include "flixel/Game.h"
#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "flixel/graphics/tile/FlxGraphicsShader.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"
#include "openfl/Picture.h"
#include "openfl/geom/Rectangle.h"

namespace flixel {
namespace {

using graphics::frames::FlxAtlasFrames;
using graphics::tile::FlxGraphicsShader;
using openfl::display::BitmapData;
using openfl::geom::Rectangle;

// Four frames of an arrow that grows; the last one lies on its side in the sheet.
Ref<FlxAtlasFrames> arrows() {
  // The sheet is four cells of 40 x 40 in a row. Arrow i has 10 + 6 * i rows, so the lengths are
  // 10, 16, 22 and 28.
  Ref<BitmapData> sheet = make<BitmapData>(160, 40, true, 0);
  std::string text = "<TextureAtlas>";
  for (int i = 0; i < 4; ++i) {
    const bool turned = i == 3;
    for (int step = 0; step < 10 + 6 * i; ++step) {
      // Row step is step + 1 wide and stays centred near 20. Step 9 starts at 20 - 4 = 16 and
      // covers 16 to 25.
      const int before = 20 - step / 2, beside = 4 + step, across = step + 1;
      // For the turned cell a row becomes a column, with the top of the arrow at the right edge:
      // beside 4 lands at 39 - 4 = 35 within the cell. The shift picks blue, green, red, and blue
      // again for the fourth.
      sheet->fillRect(turned ? make<Rectangle>(i * 40 + 39 - beside, before, 1, across)
                             : make<Rectangle>(i * 40 + before, beside, across, 1),
                      static_cast<int>(0xff000000 | 0xff << 8 * (i % 3)));
    }
    // The shared prefix "up" is what addByPrefix collects below, and the digit gives the order.
    text += "<SubTexture name='up" + std::to_string(i) + "' x='" + std::to_string(i * 40) +
            "' y='0' width='40' height='40'" + (turned ? " rotated='true'/>" : "/>");
  }
  return FlxAtlasFrames::fromSparrow(Value(sheet), text.c_str());
}

class Scene : public FlxState {
 public:
  void create() override {
    add(make<FlxSprite>()->makeGraphic(640, 360, 0xff203040));

    Ref<FlxAtlasFrames> frames = arrows();
    // All four play the same loop at the same pace but begin at frame i, so the four pictures, the
    // turned one among them, stay on screen together.
    for (int i = 0; i < 4; ++i) {
      Ref<FlxSprite> arrow = make<FlxSprite>(20 + i * 50, 80);
      arrow->frames = frames.as<FlxFramesCollection>();
      arrow->animation->addByPrefix("up", "up", 10);
      arrow->animation->play("up", true, false, i);
      add(arrow);
    }

    Ref<FlxSpriteGroup> group = make<FlxSpriteGroup>(60, 160);
    for (int i = 0; i < 9; ++i)
      group->add(
          make<FlxSprite>(i % 3 * 34, i / 3 * 34)->makeGraphic(30, 30, i % 2 ? -1 : static_cast<int>(0xffc0c0c0)));
    // Set once the tiles are in, so that the group has members to hand the angle, tint and alpha
    // on to.
    group->angle = 20;
    group->color = 0xffa040;
    group->alpha = 0.8;
    add(group);

    Ref<FlxSprite> negative = make<FlxSprite>(240, 150);
    negative->frames = frames.as<FlxFramesCollection>();
    negative->scale->set(2, 2);
    // Scaling works about the middle. Without this the doubled arrow would start at 220, 130
    // instead of 240, 150.
    negative->updateHitbox();
    // The colours are premultiplied, hence c.a - c.rgb: opaque blue turns yellow, and an empty
    // pixel stays empty, where 1 - c.rgb would light it up.
    negative->shader = make<FlxGraphicsShader>(
        "#pragma header\nvoid main() { vec4 c = flixel_texture2D(bitmap, openfl_TextureCoordv);"
        "gl_FragColor = vec4(c.a - c.rgb, c.a); }");
    add(negative);

    Ref<FlxSprite> mover = make<FlxSprite>(20, 300)->makeGraphic(24, 24, 0xff40ff80);
    add(mover);
    // The run ends a little past half a second, so the picture catches this in flight. Half-way in
    // time quadOut has covered 0.75 of the way, which is x 245.
    tweens::FlxTween::tween(mover, Record{{"x", 320}, {"angle", 90}}, 1,
                            Record{{"ease", Function(&tweens::FlxEase::quadOut)}});

    Ref<text::FlxText> title = make<text::FlxText>(20, 16, 0, "Two cameras, one world", 32);
    title->borderStyle = text::FlxTextBorderStyle::OUTLINE;
    title->borderColor = 0xff000000;
    title->borderSize = 2;
    add(title);

    // At zoom 2 the 220 x 190 view shows 110 x 95 of the world, which around 110, 210 is the group
    // of tiles.
    Ref<FlxCamera> glass = make<FlxCamera>(400, 150, 220, 190);
    glass->zoom = 2;
    glass->focusOn(FlxPoint::weak(110, 210));
    glass->alpha = 0.9;
    FlxG::cameras->add(glass);
  }
};

TEST(Scene, LooksAsItDid) {
  World::Lock lock;
  lime::utils::Assets::start();
  Ref<lime::app::Application> program = make<lime::app::Application>();
  Ref<lime::ui::Window> window = program->createWindow(Record{{"width", 640}, {"height", 360}});
  ASSERT_TRUE(window && window->context);
  Ref<openfl::display::Stage> stage = make<openfl::display::Stage>(window);
  Ref<FlxGame> game = make<FlxGame>(640, 360, Value(Class::byName("flixel.FlxState")), 60, 60, true);
  int now = 0;
  // Time comes from now, which the loop moves by 20 ms a frame, so the picture doesn't depend on
  // the speed of the machine.
  game->getTimer = [&] { return now; };
  game->_startTime = 0;
  stage->addChild(game);
  game->_requestedState = make<Scene>();
  for (int i = 0; i < 27; ++i, now += 20) stage->nextFrame(20);
  stage->drawWindow();
  openfl::expectPicture(openfl::screen(640, 360), "tests/flixel/scene.png");
  // The mover's tween is still unfinished here. The tween manager and FlxG::game are global, so
  // both are emptied before another test meets them.
  game->_state->destroy();
  stage->removeChildren();
  FlxG::game = nullptr;
  tweens::FlxTween::globalManager->clear();
  program->onExit->dispatch(0);  // the stage closes
  window->destroy();
}

}  // namespace
}  // namespace flixel

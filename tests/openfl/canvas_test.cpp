// What the display list leaves on the screen: colours, clipping, masks and filters, inherited and joined.
#include "openfl/Screen.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/display/Shape.h"
#include "openfl/display/Stage.h"
#include "openfl/filters/ShaderFilter.h"
#include "openfl/text/TextField.h"

namespace openfl::display {
namespace {

// Each test gets a new root, while layers kept by ScreenCanvas outlast the single test and are
// dropped at the end of the suite.
class CanvasTest : public ScreenTest {
 protected:
  // The layers must go first, while the renderer and its context still exist.
  static void TearDownTestSuite() {
    ScreenCanvas::dropLayers();
    ScreenTest::TearDownTestSuite();
  }
  // The flush brings out what the renderer has gathered, so that at() reads the finished drawing.
  void draw() {
    ScreenCanvas canvas(*renderer);
    root->draw(canvas, {});
    renderer->flush();
  }
  // The place belongs to the drawn rectangle; the sprite itself stays at (0, 0).
  static Ref<Sprite> box(int color, double x, double y, double size) {
    Ref<Sprite> sprite = make<Sprite>();
    sprite->get_graphics()->beginFill(color);
    sprite->get_graphics()->drawRect(x, y, size, size);
    return sprite;
  }
  Ref<Sprite> root = make<Sprite>();
};

TEST_F(CanvasTest, ColoursAndAlphaAreInherited) {
  // The child's transform applies first, then the parent's. Red is 0.5 * 0.5, green 0.5 * 1, and
  // blue, offset included, is multiplied by 0. The child's alpha of 0.5 then halves the stored
  // colours: 255 * 0.25 * 0.5 is 32 for red, and green gives 64.
  Ref<Sprite> tinted = make<Sprite>(), child = box(0xFFFFFF, 0, 0, 16);
  tinted->get_transform()->colorTransform = make<geom::ColorTransform>(0.5, 1.0, 0.0, 1.0, 0.0, 0.0, 0.0, 0.0);
  child->get_transform()->colorTransform = make<geom::ColorTransform>(0.5, 0.5, 1.0, 1.0, 0.0, 0.0, 255.0, 0.0);
  child->alpha = 0.5;
  tinted->addChild(child);
  root->addChild(tinted);
  draw();
  expectNear(at(4, 4), {32, 64, 0, 128});
  expectNear(at(20, 4), {0, 0, 0, 0});
}

TEST_F(CanvasTest, AGroupFadesAsOne) {
  // Drawn one by one, the half blue covers half of the half red: red 64, blue 128, alpha 128 + 64
  // = 192. Drawn as one, the opaque blue hides the red first and the result is then halved.
  for (const bool asOne : {false, true}) {
    SetUp();
    root = make<Sprite>();
    root->addChild(box(0xFF0000, 0, 0, 16));
    root->addChild(box(0x0000FF, 8, 8, 16));
    root->alpha = 0.5;
    root->cacheAsBitmap = asOne;
    draw();
    expectNear(at(4, 4), {128, 0, 0, 128});
    expectNear(at(12, 12), asOne ? Pixel{0, 0, 128, 128} : Pixel{64, 0, 128, 192}, "where they overlap");
  }
}

TEST_F(CanvasTest, MasksAndScrollRectsCut) {
  // Moved by its holder, the mask covers 8 to 15 in both directions. Were the holder ignored, (4,
  // 4) would be red and (12, 12) empty.
  Ref<Sprite> masked = box(0xFF0000, 0, 0, 32), mask = box(0, 0, 0, 8), holder = make<Sprite>();
  holder->x = holder->y = 8;  // a mask has its own place
  holder->addChild(mask);
  root->addChild(holder);
  root->addChild(masked);
  masked->mask = mask;
  draw();
  expectNear(at(12, 12), {255, 0, 0, 255});
  expectNear(at(4, 4), {0, 0, 0, 0});
  expectNear(at(20, 12), {0, 0, 0, 0});

  SetUp();
  masked->mask = nullptr;
  root->removeChild(holder);
  // The rectangle's corner (10, 10) moves to the sprite's own origin, so with x = 2 the four
  // columns show at 2 to 5. The content is 32 high, which leaves 22 rows below row 10: row 24 is
  // empty although the rectangle is 40 high.
  masked->scrollRect = make<geom::Rectangle>(10.0, 10.0, 4.0, 40.0);
  masked->x = 2;
  draw();
  expectNear(at(1, 1), {0, 0, 0, 0});
  expectNear(at(3, 1), {255, 0, 0, 255});
  expectNear(at(7, 1), {0, 0, 0, 0});
  expectNear(at(3, 24), {0, 0, 0, 0}, "the content ends");
}

TEST_F(CanvasTest, FiltersSeeTheWholeObject) {
  Ref<Shader> shader = make<Shader>();
  shader->glVertexSource =
      "attribute vec4 openfl_Position; attribute vec2 openfl_TextureCoord; uniform mat4 openfl_Matrix;"
      "varying vec2 at; void main() { at = openfl_TextureCoord; gl_Position = openfl_Matrix * "
      "openfl_Position; }";
  // The colour tells which part of the object a pixel belongs to: red in the right half, green in
  // the lower. With the sprite at -16, screen column 4 is object column 20, and 20 / 32 is past
  // the middle, hence red. Had only the visible half been filtered, 4 / 16 would give no red.
  shader->glFragmentSource =
      "varying vec2 at; uniform sampler2D bitmap;"
      "void main() { gl_FragColor = texture2D(bitmap, at).a * vec4(step(0.5, at.x), step(0.5, at.y), 0.0, "
      "1.0); }";
  Ref<Sprite> sprite = box(0x0000FF, 0, 0, 32);
  sprite->x = -16;  // half of it is outside
  sprite->filters = Array<Ref<filters::BitmapFilter>>{make<filters::ShaderFilter>(shader)};
  root->addChild(sprite);
  draw();
  expectNear(at(4, 4), {255, 0, 0, 255});
  expectNear(at(4, 28), {255, 255, 0, 255});
  expectNear(at(20, 4), {0, 0, 0, 0});
}

TEST_F(CanvasTest, AFilteredPictureIsMadeAgainOnlyWhenItChanges) {
  Ref<Shader> shader = make<Shader>();
  shader->glVertexSource =
      "attribute vec4 openfl_Position; attribute vec2 openfl_TextureCoord; uniform mat4 openfl_Matrix;"
      "varying vec2 at; void main() { at = openfl_TextureCoord; gl_Position = openfl_Matrix * openfl_Position; }";
  shader->glFragmentSource =
      "varying vec2 at; uniform sampler2D bitmap; uniform float share;"
      "void main() { gl_FragColor = texture2D(bitmap, at) * share; }";
  // Named after the uniform in the fragment source. The test keeps this object and changes its
  // value later, which the kept picture has to notice.
  const auto share = shader->data["share"_s].to<Ref<ShaderParameter>>();
  share->value = {1.0};
  Ref<BitmapData> picture = make<BitmapData>(32, 32, true, 0xFFFF0000);
  Ref<Sprite> sprite = make<Sprite>(), moved = make<Sprite>();
  moved->addChild(make<Bitmap>(picture));
  sprite->addChild(moved);
  sprite->filters = Array<Ref<filters::BitmapFilter>>{make<filters::ShaderFilter>(shader)};
  root->addChild(sprite);
  // Begins a new frame each time, so drawCalls() afterwards tells whether the filter ran again or
  // the kept picture was drawn once.
  const auto show = [&] {
    SetUp();
    draw();
    return at(4, 4);
  };
  expectNear(show(), {255, 0, 0, 255});
  EXPECT_GT(renderer->drawCalls(), 1);
  expectNear(show(), {255, 0, 0, 255});
  EXPECT_EQ(renderer->drawCalls(), 1) << "only the finished picture";

  share->value = {0.5};
  expectNear(show(), {128, 0, 0, 128}, "a value of the shader");
  // The shader's share is still 0.5, so the opaque green arrives as 128 in both green and alpha.
  picture->setPixel32(4, 4, 0xFF00FF00);
  expectNear(show(), {0, 128, 0, 128}, "a pixel");
  moved->x = 8;
  expectNear(show(), {0, 0, 0, 0}, "a place inside");
  // This cancels the 8 of the inner sprite, so the green pixel is back at (4, 4). The sprite's own
  // place and alpha apply when the finished picture is drawn, so neither makes it anew; alpha only
  // halves 128 to 64.
  sprite->x = -8;
  expectNear(show(), {0, 128, 0, 128}, "its own place");
  sprite->alpha = 0.5;
  expectNear(show(), {0, 64, 0, 64}, "its own colours");
  EXPECT_EQ(renderer->drawCalls(), 1) << "they don't concern the picture";
}

// Throws in the middle of drawing, when a clip or a layer of its own may already be in force.
struct Broken : Sprite {
  void render(Canvas&, const RenderTransform&) override { throwError("broken"); }
};

TEST_F(CanvasTest, AnErrorEndsOnlyItsOwnPicture) {
  Ref<Sprite> broken = make<Broken>();
  // If this small clip stayed in force after the error, the green box would not reach (16, 16).
  // With cacheAsBitmap, a layer left as the target would swallow the box instead.
  broken->scrollRect = make<geom::Rectangle>(0.0, 0.0, 2.0, 2.0);
  for (const bool asOne : {false, true}) {
    SetUp();
    broken->cacheAsBitmap = asOne;
    root->addChild(broken);
    root->addChild(box(0x00FF00, 0, 0, 32));
    draw();
    expectNear(at(16, 16), {0, 255, 0, 255}, "neither clipped nor drawn elsewhere");
  }
}

TEST_F(CanvasTest, TextIsSharpAndFollowsItsChanges) {
  Ref<text::TextField> text = make<text::TextField>();
  text->defaultTextFormat = make<text::TextFormat>("", 20, 0xFFFFFF);
  text->autoSize = text::TextFieldAutoSize::LEFT;
  // This letter fills its cell, so a pixel inside it has the pure text colour, whatever shapes the
  // font gives other letters.
  text->text = "\u2588";  // a full block
  text->x = 0.3;
  root->addChild(text);
  draw();
  expectNear(at(6, 12), {255, 255, 255, 255});
  expectNear(at(0, 12), {0, 0, 0, 0});
  SetUp();
  // The same field is drawn again, so anything kept from the first drawing must give way to the
  // new colour, and below to the new text.
  text->textColor = 0xFF0000;
  draw();
  expectNear(at(6, 12), {255, 0, 0, 255});
  SetUp();
  text->text = " ";
  draw();
  expectNear(at(6, 12), {0, 0, 0, 0});
}

}  // namespace
}  // namespace openfl::display

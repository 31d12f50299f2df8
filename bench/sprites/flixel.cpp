// The same scene as a game would create it: ten thousand FlxSprites in a state, updated and drawn by FlxGame.
#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "flixel/animation/FlxAnimationController.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/ScreenCanvas.h"

#include "Scene.h"

int bench::flixel(const Options& options) {
  using namespace ::flixel;
  using openfl::display::BitmapData;
  openfl::renderer::Renderer renderer;
  Ref<FlxGame> game;
  // In the order of makeSprites(), so that draw() can pair objects and sprites by index.
  std::vector<Ref<FlxSprite>> objects;
  const auto start = [&] {
    renderer.start();
    game = make<FlxGame>(width, height);
    const auto state = make<FlxState>();
    game->_requestedState = state;
    game->update();
    const auto atlas = make<BitmapData>(atlasSize, atlasSize);
    const auto bytes = makeAtlas();
    // Packs the bytes into one integer per pixel, with alpha on top and blue at the bottom. The
    // first pixel, 127, 127, 160, becomes 0xFF7F7FA0.
    for (int i = 0; i < atlasSize * atlasSize; ++i)
      atlas->pixels()[i] = 0xFF000000 | bytes[i * 4] << 16 | bytes[i * 4 + 1] << 8 | bytes[i * 4 + 2];
    // The random numbers start from a fixed seed, so these sprites equal those that run() made.
    // Cell and tint are set just once, because move() changes neither.
    for (const auto& s : makeSprites()) {
      const auto sprite = make<FlxSprite>();
      sprite->loadGraphic(atlas, true, cell, cell);
      // Counts the cells row by row, 16 in a row: cellX 8 and cellY 4 give 1 * 16 + 2 = 18.
      sprite->animation->frameIndex = s.cellY / cell * (atlasSize / cell) + s.cellX / cell;
      const auto byte = [](double part) { return static_cast<int>(part * 255 + 0.5); };
      sprite->color = byte(s.r) << 16 | byte(s.g) << 8 | byte(s.b);
      sprite->alpha = s.a;
      state->add(sprite);
      objects.push_back(sprite);
    }
  };
  const auto draw = [&](const std::vector<Sprite>& sprites) {
    for (int i = 0; i < spriteCount; ++i) {
      const Sprite& s = sprites[i];
      // The scene stores centers, but a FlxSprite is placed by its upper left corner.
      objects[i]->x = s.x - cell / 2;
      objects[i]->y = s.y - cell / 2;
      // From radians to degrees: the factor is 180 / π.
      objects[i]->angle = s.angle * 57.29577951308232;
    }
    game->update();
    game->FlxGame::draw();
    renderer.beginFrame(width, height);
    renderer.clear({0, 0, 0, 1});
    openfl::display::ScreenCanvas canvas(renderer);
    game->DisplayObject::draw(canvas, {});
    renderer.endFrame();
  };
  return run(options, start, draw);
}

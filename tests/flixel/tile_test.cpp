// Maps: what stands on them, what finds its way through them, which pictures neighbours make.
#include "flixel/Game.h"
#include "flixel/addons/tile/FlxRayCastTilemap.h"
#include "flixel/addons/tile/FlxTilemapExt.h"
#include "flixel/path/FlxPath.h"
#include "flixel/tile/FlxTileblock.h"

namespace flixel {
namespace {

using addons::tile::FlxRayCastTilemap;
using addons::tile::FlxTilemapExt;
using path::FlxPathSimplifier;
using path::FlxTilemapDiagonalPolicy;
using tile::FlxTilemapAutoTiling;
using util::FlxDirectionFlags;

// Starts an empty state and builds maps of tiles 10 pixels wide and high, so the column and row of
// a place are its x and y divided by 10.
struct TileTest : GameTest {
  TileTest() { start(make<FlxState>()); }
  // 16 tiles of 10 pixels in one row.
  Ref<openfl::display::BitmapData> sheet = make<openfl::display::BitmapData>(160, 10, true, -1);
  template <class Map = FlxTilemap>
  Ref<Map> map(const char* rows, int autoTile = 0) {
    auto made = make<Map>();
    made->loadMapFromCSV(rows, sheet, 10, 10, autoTile);
    return made;
  }
  // Moves first and collides afterwards, so a test reads the position as the map has corrected it.
  void step(const Ref<FlxObject>& object, const Ref<FlxTilemap>& ground) {
    object->update(0.02);
    FlxG::collide(object, ground);
  }
};

TEST_F(TileTest, ObjectsStandOnTilesAndStopAtWalls) {
  auto ground = map("0,0,0,0,0\n0,0,0,0,1\n1,1,1,1,1");
  auto player = make<FlxSprite>(12.0, 2.0);
  player->makeGraphic(6, 8);
  player->acceleration->y = 400;
  player->velocity->x = 60;
  // 60 steps of 0.02 are 1.2 seconds, enough for 72 pixels at this speed. The wall begins at 40
  // and a width of 6 stops x at 34; the floor begins at 20 and a height of 8 stops y at 12.
  for (int i = 0; i < 60; ++i) step(player, ground);
  EXPECT_DOUBLE_EQ(player->y, 12);
  EXPECT_DOUBLE_EQ(player->x, 34) << "no tile of the floor holds it up, the wall does";
  EXPECT_TRUE(player->isTouching(FlxDirectionFlags::FLOOR));
  // From 11 to 19 it stays within the free second row; at y 15 it reaches down to 23, into the
  // floor.
  player->setPosition(2, 11);
  EXPECT_FALSE(player->overlaps(ground)) << "free tiles are no obstacle, though it is within the map";
  EXPECT_TRUE(player->overlapsAt(2, 15, ground));
  EXPECT_FALSE(FlxG::overlap(player, ground));
  player->y = 15;
  EXPECT_TRUE(FlxG::overlap(player, ground));

  int met = 0;
  ground->setTileProperties(1, FlxDirectionFlags::NONE,
                            [&](Ref<tile::FlxTile> tile, Ref<FlxObject>) { met = tile->mapIndex; });
  EXPECT_FALSE(ground->overlapsWithCallback(player)) << "coins: no obstacle, but somebody hears of them";
  // Row 2, column 0 of a map five tiles wide: 2 * 5 + 0.
  EXPECT_EQ(met, 10);
}

TEST_F(TileTest, SlopesLeadUpAndDown) {
  auto ground = map<FlxTilemapExt>("0,0,0,0,0,0,0\n0,0,2,1,3,0,0\n1,1,1,1,1,1,1");
  ground->setSlopes({2}, {3});
  auto player = make<FlxSprite>(2.0, 12.0);
  player->makeGraphic(6, 8);
  player->acceleration->y = 400;
  double top = 100, jolt = 0, before = player->y;
  for (int i = 0; i < 60; ++i) {
    // Set anew in each step: one pixel a step leads from 2 to 62, so a step that is held back
    // shows in x at the end.
    player->velocity->x = 50;
    step(player, ground);
    top = std::min<double>(top, player->y);
    jolt = std::max(jolt, std::abs(player->y - before));
    before = player->y;
    EXPECT_TRUE(i < 2 || player->isTouching(FlxDirectionFlags::FLOOR)) << i;
  }
  // The top of the hill is at 10, less the height of 8.
  EXPECT_DOUBLE_EQ(top, 2);
  EXPECT_DOUBLE_EQ(player->y, 12);
  EXPECT_LE(jolt, 1.5) << "one pixel down for each to the side";
  EXPECT_NEAR(player->x, 62, 1e-6) << "nothing stopped it";
}

TEST_F(TileTest, WaysThroughTheMap) {
  auto maze = map<FlxRayCastTilemap>("0,0,0,0\n0,1,1,0\n0,1,0,0");
  auto at = [](double x, double y) { return make<FlxBasePoint>(x, y); };
  auto way = [&](int simplify, int policy) {
    std::string text;
    auto points = maze->findPath(at(5, 25), at(25, 25), simplify, policy);
    if (!points) return std::string("none");
    for (Ref<FlxBasePoint> p : points) text += Value(p->x).toString().str() + "," + Value(p->y).toString().str() + " ";
    return text;
  };
  EXPECT_EQ(way(FlxPathSimplifier::LINE, FlxTilemapDiagonalPolicy::NONE), "5,25 5,5 35,5 35,25 25,25 ");
  EXPECT_EQ(way(FlxPathSimplifier::NONE, FlxTilemapDiagonalPolicy::NORMAL),
            "5,25 5,15 5,5 15,5 25,5 35,5 35,15 35,25 25,25 ")
      << "not through corners";
  // Column 0, row 1 was the one way out of the corner where the path starts. A missing path comes
  // back as null, which the lambda turns into "none".
  maze->setTile(0, 1, 1);
  EXPECT_EQ(way(FlxPathSimplifier::LINE, FlxTilemapDiagonalPolicy::WIDE), "none");

  Ref<FlxBasePoint> hit = at(0, 0), tile = at(0, 0);
  EXPECT_TRUE(maze->ray(at(-50, 5), at(100, 5)));
  EXPECT_FALSE(maze->ray(at(25, -10), at(25, 40), hit));
  EXPECT_DOUBLE_EQ(hit->y, 10);
  // rayCast is true for a hit, while ray is true for a free way. To the left the ray meets the
  // right edge of column 2, at 30; downwards it leaves the map through free tiles.
  EXPECT_TRUE(maze->rayCast(at(35, 15), at(-1, 0), hit, tile));
  EXPECT_DOUBLE_EQ(hit->x, 30);
  EXPECT_EQ(tile->x, 2);
  EXPECT_FALSE(maze->rayCast(at(35, 15), at(0, 1)));
}

TEST_F(TileTest, NeighboursChooseThePicture) {
  // A picture is 1, plus 1 for a solid neighbour above, 2 on the right, 4 below and 8 on the left;
  // the outside counts as solid. The middle tile gives 1 + 2 + 4 = 7, the one at the right edge 1
  // + 2 + 8 = 11.
  EXPECT_EQ(FlxTilemap::arrayToCSV(map("0,0,0\n0,1,1\n0,1,0", FlxTilemapAutoTiling::AUTO)->getData(), 3),
            "0, 0, 0\n0, 7, 11\n0, 6, 0");
  auto alone = map("0,0,0\n0,0,0\n0,0,0", FlxTilemapAutoTiling::AUTO);
  alone->setTile(1, 1, 1);
  EXPECT_EQ(alone->getTile(1, 1), 1);
  // This one is above the middle tile, which gets a new picture without being set itself: 1 + 1 =
  // 2.
  alone->setTile(1, 0, 1);
  EXPECT_EQ(alone->getTile(1, 1), 2);
  auto full = map("1,1,1\n1,1,1\n1,1,1", FlxTilemapAutoTiling::FULL);
  EXPECT_EQ(full->getTile(1, 1), 47);
}

TEST_F(TileTest, BadMapsDoNoHarm) {
  // Nothing, blank rows, numbers outside the 16 tiles in rows of unequal length, a single tile,
  // and a missing file. Nothing is expected of the results: a crash or an exception is what fails
  // here.
  for (const char* rows : {"", "\n\n", "9,99,-5\n1", "no/such.csv"}) {
    auto odd = map(rows);
    auto object = make<FlxObject>(0, 0, 100, 100);
    odd->overlaps(object);
    odd->draw();
    odd->destroy();
  }
}

}  // namespace
}  // namespace flixel

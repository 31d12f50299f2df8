// Sheets of frames, by their keys.
#include "flixel/FlxG.h"
#include "flixel/graphics/FlxGraphic.h"
#include "jivo/Assets.h"
#include "jivo/backend/assets/MultiFramesCollection.h"

namespace jivo::backend::assets {
namespace {

using flixel::FlxG;

// A frame whose sheet has been destroyed has lost its parent and shows up as gone, which makes
// early destruction visible in the checks.
std::string names(const Ref<FlxFramesCollection>& frames) {
  std::string all;
  for (const auto& frame : frames->frames) all += (frame->parent ? frame->name : "(gone)"_s).str() + " ";
  return all;
}

class Frames : public AssetsTest {
 protected:
  Frames() { start(make<flixel::FlxState>()); }
};

TEST_F(Frames, OfSeveralSheetsAreOneCollection) {
  FlxG::bitmap->create(1, 1, -1, false, "assets/images/boss/mult");  // in place of a picture that the game ships
  sheet("boss/1", 2);
  picture("boss/2", 10, 10);
  write("images/boss/2.txt", "jump = 0 0 5 5\nmove0001 = 5 5 5 5\n");
  // There is no third sheet, so the numbering ends at 2 and this picture is not taken in. The
  // second sheet's move0001 is dropped too, because the first sheet already has that name.
  picture("boss/4", 10, 10);
  Ref<FlxFramesCollection> boss = Paths::getFrames("boss"), sheet = Paths::getFrames("boss/1");
  EXPECT_EQ(names(boss), "move0000 move0001 jump ");
  EXPECT_EQ(Paths::getFrames("boss"), boss);
  EXPECT_NE(boss->frames[0]->parent, boss->frames[2]->parent);
  sheet->parent->incrementUseCount();  // by somebody else, who goes on
  // The collection gives back its use of the sheet once. A second destroy that counted down again
  // would take away the use added above.
  boss->destroy();
  boss->destroy();
  EXPECT_EQ(sheet->parent->useCount, 1);
  EXPECT_EQ(names(sheet), "move0000 move0001 ");
  EXPECT_EQ(names(Paths::getFrames("boss")), "move0000 move0001 jump ");
}

}  // namespace
}  // namespace jivo::backend::assets

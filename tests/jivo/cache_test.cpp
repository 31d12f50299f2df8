// What stays loaded from one screen to the next.
#include <gtest/gtest.h>

#include "jivo/Assets.h"

namespace jivo::backend::system::modules {
namespace {

using flixel::FlxG;

class CacheTest : public AssetsTest {
 protected:
  Ref<flixel::graphics::FlxGraphic> load(const std::string& name) {
    const String id = "assets/images/" + name + ".png";
    picture(name, 8, 8);
    openfl::utils::Assets::getBitmapData(id);  // by a script; sprites keep their graphics alone
    return FlxG::bitmap->add(Value(id));
  }
};

TEST_F(CacheTest, OnlyWhatNobodyUsesGoes) {
  start(make<flixel::FlxState>());
  auto used = load("used"), unused = load("unused"), asked = load("asked");
  ASSERT_TRUE(used && unused && asked);
  used->useCount = 1;
  auto& cache = JivoCache::instance;
  cache->moveToSecondLayer();
  EXPECT_TRUE(cache->hasBitmapData("assets/images/asked.png"));
  EXPECT_TRUE(cache->getBitmapData("assets/images/asked.png"));
  cache->clearSecondLayer();
  EXPECT_FALSE(used->isDestroyed) << "a sprite brought it along";
  EXPECT_TRUE(unused->isDestroyed);
  EXPECT_FALSE(asked->isDestroyed);
  EXPECT_FALSE(cache->hasBitmapData("assets/images/used.png"));

  cache->moveToSecondLayer();
  cache->moveToSecondLayer();  // the first switch was broken off
  EXPECT_TRUE(asked->isDestroyed);
  used->useCount = 0;
}

}  // namespace
}  // namespace jivo::backend::system::modules

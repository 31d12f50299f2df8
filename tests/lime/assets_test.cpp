/*
 * Looks up, caches and preloads assets through libraries built from one small manifest of a sound
 * and a text. The fixture starts Assets and collects the log in a string; tests register the
 * library under one or more names, ask by ID, and check both the answer and what was logged.
 * Libraries and cache are shared state, so the destructor stops Assets again.
 */
#include "lime/utils/Assets.h"

#include <gtest/gtest.h>

#include "lime/utils/Log.h"
#include "lime/utils/Preloader.h"

using namespace lime::utils;
using lime::app::Future;

namespace {

class AssetsTest : public testing::Test {
 protected:
  AssetsTest() {
    Assets::start();
    // Captures the fixture, so the destructor has to take it away before log is gone.
    Log::output = [this](int, const String& text) { log += text.str() + "\n"; };
    manifest = AssetManifest::parse(
        R"({"name": null, "assets": [{"id": "tone", "path": "lime/tone.ogg", "type": "MUSIC"},
            {"path": "extensible.txt", "type": "TEXT"}], "version": 2})",
        "tests");
    library = AssetLibrary::fromManifest(manifest);
  }
  ~AssetsTest() override {
    Assets::stop();
    Log::output = nullptr;
  }
  World::Lock lock;
  std::string log;
  Ref<AssetManifest> manifest;
  Ref<AssetLibrary> library;
};

TEST_F(AssetsTest, IdsNameTheirLibrary) {
  Assets::registerLibrary("default", library);
  Assets::registerLibrary("a", library);
  // What stands before the first colon names the library; nothing, or no colon, means "default".
  // So "a:b:extensible.txt" asks library a for "b:extensible.txt", which it doesn't have.
  for (const char* id : {"extensible.txt", ":extensible.txt", "a:extensible.txt", "default:extensible.txt"})
    EXPECT_TRUE(Assets::exists(id)) << id;
  EXPECT_FALSE(Assets::exists("a:b:extensible.txt"));
  EXPECT_FALSE(Assets::exists("extensible.txt", "IMAGE"));
  EXPECT_TRUE(Assets::exists("tone", "SOUND"));
  EXPECT_EQ(Assets::getPath("tone"), "tests/lime/tone.ogg");
  EXPECT_GT(Assets::getText("a:extensible.txt").length(), 0);
  EXPECT_EQ(Assets::list("MUSIC").join(" "), "tone a:tone");
  EXPECT_EQ(log, "");
  EXPECT_FALSE(Assets::getImage("nothing"));
  EXPECT_FALSE(Assets::getText("b:x"));
  EXPECT_EQ(log,
            "[lime.utils.Assets] There is no IMAGE asset with an ID of \"nothing\"\n"
            "[lime.utils.Assets] There is no asset library named \"b\"\n");
}

TEST_F(AssetsTest, CacheServesUntilTheEntryIsRemoved) {
  Assets::registerLibrary("default", library);
  auto first = Assets::getAudioBuffer("tone");
  ASSERT_TRUE(first);
  EXPECT_EQ(Assets::getAudioBuffer("tone"), first);
  // The false goes past the cache, so the sound is loaded anew. Holding first keeps its address
  // from being used again, which would spoil the comparison.
  EXPECT_NE(Assets::getAudioBuffer("tone", false), first);
  Assets::cache->audio.remove("tone");
  EXPECT_NE(Assets::getAudioBuffer("tone"), first);
}

TEST_F(AssetsTest, AReplacedLibraryStillAnswersBehindAProxy) {
  int changes = 0;
  Assets::onChange->add([&] { ++changes; });
  Assets::registerLibrary("default", library);
  Ref<AssetLibrary> wrapper = make<AssetLibrary>();
  EXPECT_FALSE(wrapper->exists("tone"));
  wrapper->__proxy = library;
  Assets::registerLibrary("default", wrapper);
  EXPECT_TRUE(Assets::exists("tone"));
  // The replaced library is no longer listened to, though it answers through the proxy; the 1
  // comes from the wrapper's event.
  library->onChange->dispatch();
  wrapper->onChange->dispatch();
  EXPECT_EQ(changes, 1);
}

TEST_F(AssetsTest, PreloaderGoesOnWithoutWhatIsMissing) {
  EXPECT_EQ(AssetManifest::parse(R"({"name": null, "assets": "ah"})")->assets.length(), 0);
  EXPECT_FALSE(AssetManifest::parse("{"));
  log.clear();
  Ref<Preloader> preloader = make<Preloader>();
  std::string heard;
  preloader->onProgress->add(
      [&](int loaded, int total) { heard += std::to_string(loaded) + "/" + std::to_string(total) + " "; });
  preloader->onComplete->add([&] { heard += "done"; });
  preloader->addLibrary(library);
  // A name without a library logs an error but counts as loaded, so progress still gets to 2/2 and
  // onComplete comes.
  preloader->addLibraryName("missing");
  preloader->load();
  EXPECT_EQ(heard, "1/2 2/2 done");
  EXPECT_NE(log.find("no asset library named \"missing\""), std::string::npos);
}

}  // namespace

// Atlas animation, exported by an animation tool as a folder: Animation.json with the timelines of the symbols, and
// sprite sheets, each with a JSON file that lists its frames. All sprites that use the folder share one atlas.
//
// The folders come from mods: damaged parts are left out, with one line in the log.
#pragma once

#include <set>

#include "flixel/graphics/FlxGraphic.h"
#include "flxanimate/FlxSymbol.h"

namespace flxanimate {

class Atlas : public Object {
 public:
  // Null if the folder can't be read.
  static Ref<Atlas> open(const String& folder);
  static void preload(const String& folder);  // loads the sprite sheets into the cache, until the next state switch

  Map<String, Ref<FlxSymbol>> symbols = Map<String, Ref<FlxSymbol>>::make();
  Ref<FlxSymbol> main;
  double frameRate = 24;
  // Centre of the first frame that isn't empty. Flipped sprites are mirrored about this point, so that they stay in
  // place.
  double middleX = 0, middleY = 0;

 protected:
  ~Atlas() override { Atlas::finalize(); }
  void finalize() noexcept override;

 private:
  void read(const String& folder);
  void readSheet(const String& name);
  Ref<FlxSymbol> symbol(const String& name);
  Ref<FlxSymbol> readTimeline(const String& name, const Record& timeline);
  bool readElement(const Record& data, FlxSymbol::Element& element);
  void findMiddle();
  void reportMissing(const String& what);

  std::string folder_;
  std::vector<Ref<flixel::graphics::FlxGraphic>> sheets_;
  Map<String, Ref<FlxFrame>> pictures_ = Map<String, Ref<FlxFrame>>::make();
  Map<String, Record> unread_ = Map<String, Record>::make();  // timelines of symbols that aren't parsed yet, by name
  int depth_ = 0;
  String missing_;  // for the log message: the first missing file, picture or symbol
  int missingCount_ = 0;
};

}  // namespace flxanimate

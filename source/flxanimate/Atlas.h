// What an animation tool exports into a folder: Animation.json with the symbols' timelines, and sheets of
// pictures, each with its description. All sprites of one folder share it.
//
// Mods bring such folders: what is damaged costs one line in the log, and the rest is shown.
#pragma once

#include <set>

#include "flixel/graphics/FlxGraphic.h"
#include "flxanimate/FlxSymbol.h"

namespace flxanimate {

class Atlas : public Object {
 public:
  // Null when there is nothing to show.
  static Ref<Atlas> open(const String& folder);
  static void preload(const String& folder);  // its pictures, for whoever opens it before the next state

  Map<String, Ref<FlxSymbol>> symbols = Map<String, Ref<FlxSymbol>>::make();
  Ref<FlxSymbol> main;
  double frameRate = 24;
  // Middle of the first pose. The figure is mirrored about it, so it stands where it stood.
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
  Map<String, Record> unread_ = Map<String, Record>::make();  // timelines by name
  int depth_ = 0;
  String missing_;  // the first thing that was
  int missingCount_ = 0;
};

}  // namespace flxanimate

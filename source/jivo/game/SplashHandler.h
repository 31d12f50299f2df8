// Shows splashes of all kinds, at most eight in total at a time.
#pragma once

#include "jivo/game/SplashGroup.h"

namespace jivo::game {

class SplashHandler : public flixel::group::FlxTypedGroup {
 public:
  Map<String, Ref<SplashGroup>> grpMap = Map<String, Ref<SplashGroup>>::make();  // by splash name; created lazily
  bool _firstDraw = true;
  Ref<SplashGroup> __grp;  // the group that was used last

  void destroy() override;
  void draw() override;
  virtual Ref<SplashGroup> getSplashGroup(const String& name);
  virtual void showSplash(const String& name, const Ref<Strum>& strum);
};

}  // namespace jivo::game

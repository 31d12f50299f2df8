// Pool of eight sprites for the splash effect of a hit, which is described by an XML file.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/JivoSprite.h"
#include "runtime/Xml.h"

namespace jivo::game {

class Strum;
using backend::JivoSprite;

class SplashGroup : public flixel::group::FlxTypedGroup {
 public:
  void construct(const String& path);

  bool valid = true;  // false: the file couldn't be read, and no splash is shown
  Ref<Xml> xml;
  Array<Array<String>> animationNames = Array<Array<String>>::make();  // index: lane
  Ref<JivoSprite> __splash;                                            // the splash that was shown last

  virtual Ref<JivoSprite> createSplash(const String& imagePath);
  virtual void setupAnims(const Ref<Xml>& xml, const Ref<JivoSprite>& splash);
  virtual void pregenerateSplashes(const Ref<JivoSprite>& splash);
  virtual String getSplashAnim(int id);
  virtual Ref<JivoSprite> showOnStrum(const Ref<Strum>& strum);
};

}  // namespace jivo::game

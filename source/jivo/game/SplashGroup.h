// Ready-made sprites for the splash of a hit, described by a file: the same eight in turn.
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

  bool valid = true;  // false: the file was no use, and nothing is shown
  Ref<Xml> xml;
  Array<Array<String>> animationNames = Array<Array<String>>::make();  // by lane
  Ref<JivoSprite> __splash;                                            // shown last

  virtual Ref<JivoSprite> createSplash(const String& imagePath);
  virtual void setupAnims(const Ref<Xml>& xml, const Ref<JivoSprite>& splash);
  virtual void pregenerateSplashes(const Ref<JivoSprite>& splash);
  virtual String getSplashAnim(int id);
  virtual Ref<JivoSprite> showOnStrum(const Ref<Strum>& strum);
};

}  // namespace jivo::game

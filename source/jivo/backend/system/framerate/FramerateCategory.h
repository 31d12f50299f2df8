#pragma once

#include "jivo/backend/system/framerate/Framerate.h"

namespace jivo::backend::system::framerate {

// A panel: a title over a text that is written anew every frame, while somebody can see it.
class FramerateCategory : public Sprite {
 public:
  Ref<TextField> title;
  Ref<TextField> text;
  Ref<Bitmap> bgSprite;
  String _text = "";

  void construct(const String& title);
  void __enterFrame(int deltaTime) override;

 protected:
  // Panels override this: what they have to say now.
  virtual String compose() { return _text; }
};

}  // namespace jivo::backend::system::framerate

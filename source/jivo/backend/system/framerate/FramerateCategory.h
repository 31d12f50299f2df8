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
  // What the panel has to say now; null leaves its text alone.
  virtual String compose() { return nullptr; }
};

}  // namespace jivo::backend::system::framerate

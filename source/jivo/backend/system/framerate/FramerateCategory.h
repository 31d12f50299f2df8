#pragma once

#include "jivo/backend/system/framerate/Framerate.h"

namespace jivo::backend::system::framerate {

// Panel with a title and a text, which is updated in every frame while the panel is visible.
class FramerateCategory : public Sprite {
 public:
  Ref<TextField> title;
  Ref<TextField> text;
  Ref<Bitmap> bgSprite;
  String _text = "";

  void construct(const String& title);
  void __enterFrame(int deltaTime) override;

 protected:
  // Returns the panel's new text; null keeps the old one.
  virtual String compose() { return nullptr; }
};

}  // namespace jivo::backend::system::framerate

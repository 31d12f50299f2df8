// Nine-slice panel: the corners keep their size, edges and centre are stretched to the panel's size.
//
// Its skin, an atlas below "editors/ui/", contains the nine pieces row by row. Most skins contain them three times, for
// "framesOffset" 0 (normal), 9 (hovered) and 18 (pressed). The panel's size is bWidth and bHeight, not the sprite's
// width and height.
#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

class UISliceSprite : public UISprite {
 public:
  using Self = UISliceSprite;
  void construct(double x, double y, int w, int h, const String& path);

  int bWidth = 120;
  int bHeight = 20;
  int framesOffset = 0;
  bool incorporeal = false;  // ignored by the hit test: the mouse reaches the widget below
  bool drawTop = true;
  bool drawMiddle = true;
  bool drawBottom = true;

  void draw() override;
  void updateButton() override;
  virtual void resize(int w, int h);
  virtual void __setSize(double w, double h);  // sets the size of the piece that is drawn next

 private:
  struct Piece;
  Piece piece(int index);
  void drawPiece(const Piece& piece, double x, double y, double w, double h);
};

}  // namespace jivo::editors::ui

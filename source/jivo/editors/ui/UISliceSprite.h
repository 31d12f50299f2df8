// A panel of any size out of nine pieces: corners keep their size, edges and centre are stretched.
//
// A skin, an atlas below "editors/ui/", holds the pieces row by row; most hold them three times, for a widget that is
// at rest, hovered (from frame 9) and pressed (from frame 18). The sprite's own width and height mean nothing here.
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
  bool incorporeal = false;  // the mouse goes through it
  bool drawTop = true;
  bool drawMiddle = true;
  bool drawBottom = true;

  void draw() override;
  void updateButton() override;
  virtual void resize(int w, int h);
  virtual void __setSize(double w, double h);  // of the piece that comes next

 private:
  struct Piece;
  Piece piece(int index);
  void drawPiece(const Piece& piece, double x, double y, double w, double h);
};

}  // namespace jivo::editors::ui

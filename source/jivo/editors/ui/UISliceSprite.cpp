/*
 * Draws a resizable panel by using one sprite up to nine times: draw() fetches the pieces for the
 * current framesOffset, and drawPiece() gives the sprite each piece's frame, position and scale in
 * turn. The sprite's own position and size therefore change while drawing. Only the position is
 * restored, so the hit test has to use bWidth and bHeight.
 */
#include "jivo/editors/ui/UISliceSprite.h"

#include "flixel/graphics/frames/FlxFramesCollection.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::ui {

using flixel::graphics::frames::FlxFrame;

void UISliceSprite::construct(double x, double y, int w, int h, const String& path) {
  UISprite::construct(x, y);
  frames = backend::assets::Paths::getFrames(path);
  resize(w, h);
}

void UISliceSprite::resize(int w, int h) {
  bWidth = w;
  bHeight = h;
}

void UISliceSprite::updateButton() {
  if (incorporeal) return;
  __rect->set(x, y, bWidth, bHeight);
  if (Ref<UIState> state = UIState::state)
    state->updateRectButtonHandler(this, __rect, Function(this, &UISliceSprite::onHovered));
}

void UISliceSprite::__setSize(double w, double h) {
  double wide = w / frameWidth, high = h / frameHeight;
  // A size of 0 or less means that the piece keeps its proportions, with the scale of the other
  // side.
  if (w <= 0)
    wide = high;
  else if (h <= 0)
    high = wide;
  scale->set(wide, high);
  updateHitbox();
}

// One of the nine pieces of the skin. "frame" is null if a mod's skin lacks the piece.
struct UISliceSprite::Piece {
  Ref<FlxFrame> frame;
  double w = 0, h = 0;            // size in the skin
  double shownW = 0, shownH = 0;  // size on the screen, at most half of the panel
};

UISliceSprite::Piece UISliceSprite::piece(int index) {
  Piece found;
  if (frames) found.frame = frames->frames[framesOffset + index];
  // A missing piece keeps size 0, so its neighbours are computed as if it took no room.
  if (!found.frame) return found;
  found.w = found.frame->frame->width;
  found.h = found.frame->frame->height;
  // Two 16 pixel corners in a panel 20 wide are shown 10 wide each, so they meet without
  // overlapping.
  found.shownW = std::min(bWidth / 2.0, found.w);
  found.shownH = std::min(bHeight / 2.0, found.h);
  return found;
}

void UISliceSprite::drawPiece(const Piece& piece, double x, double y, double w, double h) {
  frame = piece.frame;
  setPosition(x, y);
  // Comes after the frame is set, because __setSize() divides by the frame's size.
  if (piece.frame) __setSize(w, h);
  UISprite::drawSuper();
}

void UISliceSprite::draw() {
  const double left = x, top = y, right = left + bWidth, bottom = top + bHeight;
  if (visible && bWidth && bHeight) {
    const Piece tl = piece(0), t = piece(1), tr = piece(2), l = piece(3), c = piece(4), r = piece(5), bl = piece(6),
                b = piece(7), br = piece(8);
    if (drawTop) {
      drawPiece(tl, left, top, tl.shownW, tl.shownH);
      // Without this check the remaining width could be 0 or less, which __setSize() would replace
      // by a proportional one.
      if (tl.w + tr.w < bWidth) drawPiece(t, left + tl.w, top, bWidth - tl.w - tr.w, t.shownH);
      drawPiece(tr, right - tr.shownW, top, tr.shownW, tr.shownH);
    }
    if (drawMiddle && t.h + b.h < bHeight) {
      const double height = bHeight - tl.shownH - bl.shownH;
      drawPiece(l, left, top + t.h, l.shownW, height);
      if (l.shownW + r.w < bWidth) drawPiece(c, left + tl.w, top + t.h, bWidth - l.w - r.w, height);
      drawPiece(r, right - tr.shownW, top + t.h, r.shownW, height);
    }
    if (drawBottom) {
      drawPiece(bl, left, bottom - bl.shownH, bl.shownW, bl.shownH);
      if (bl.w + br.w < bWidth) drawPiece(b, left + bl.w, bottom - b.shownH, bWidth - bl.w - br.w, b.shownH);
      drawPiece(br, right - br.shownW, bottom - br.shownH, br.shownW, br.shownH);
    }
    setPosition(left, top);
  }
  // Members are drawn even if the panel has no size.
  UISprite::drawMembers();
}

}  // namespace jivo::editors::ui

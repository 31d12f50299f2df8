// A note on the chart editor's grid: an arrow in its lane, its hold hanging below, its type written on it.
//
// The editor works on these; the chart's own notes are made of them when it is saved or played.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/charter/Grid.h"
#include "jivo/editors/charter/ICharterSelectable.h"
#include "jivo/editors/ui/UIText.h"

namespace flixel::tweens {
class FlxTween;
}

namespace jivo::editors::charter {

class CharterStrumline;

class CharterNote : public ui::UISprite, public ICharterSelectable {
 public:
  using Self = CharterNote;
  void construct();

  static inline Array<int> colors{static_cast<int>(0xFFC24B99), static_cast<int>(0xFF00FFFF),
                                  static_cast<int>(0xFF12FA05), static_cast<int>(0xFFF9393F)};  // of the holds, by lane

  Ref<flixel::tweens::FlxTween> angleTween;
  bool __doAnim = false;
  double __animSpeed = 1;
  bool __susInstaLerp = false;  // the hold has its new length at once
  Ref<ui::UISprite> sustainSpr;
  double tempSusLength = 0;       // what the mouse adds to susLength as long as it drags
  bool sustainDraggable = false;  // the mouse is on the hold
  Ref<ui::UIText> typeText;       // null without a type; all notes of the same have the same
  bool selected = false;
  bool draggable = true;
  double step = 0;
  int id = 0;            // lane of its strum line
  double susLength = 0;  // in steps
  int type = 0;
  Ref<CharterStrumline> strumLine;
  PROPERTY_ACCESSORS(int, strumLineID);  // place of its strum line, looked up whenever it is read
  bool snappedToStrumline = true;
  PROPERTY_READER(int, fullID);  // lane of the whole grid
  bool __passed = false;

  void destroy() override;
  void kill() override;
  void revive() override;
  void update(double elapsed) override;
  void draw() override;
  void updateButtonHandler() override;
  virtual int get_strumLineID();
  int set_strumLineID(int value) { return strumLineID_ = value; }
  virtual int get_fullID();
  // Without a strum line it stays on the one it has.
  virtual void updatePos(double step, int id, double susLength = 0, int type = 0,
                         const Ref<CharterStrumline>& strumLine = {});
  bool handleSelection(const Ref<ui::UISliceSprite>& selectionBox) override;
  void handleDrag(const Ref<flixel::FlxBasePoint>& change) override;
  HIDDEN double place() const override { return step; }
  HIDDEN bool mayBeDragged() const override { return draggable; }
  HIDDEN void select(bool value) override { selected = value; }

  HIDDEN backend::chart::ChartNote note;        // the chart's own record, with whatever else scripts keep there
  HIDDEN double readTime = 0, readHold = 0;     // as the chart had them, in milliseconds
  HIDDEN static inline double longestHold = 0;  // of all that were ever on the grid: how far back to look for them

 protected:
  static double angleOf(int lane);
  void showLane(int lane);
  // From the head's middle.
  static double lengthOf(double hold) { return hold == 0 ? 0 : (hold + 0.5) * kSquare; }
  void showHold(double length);
  // At the present place, with the hold below and that label on top.
  void drawWith(const Ref<ui::UIText>& label, double labelAlpha = 1);

 private:
  friend class CharterNoteGroup;
  void dress();
  void endTurn();
  double labelAlpha_ = 1;
  int strumLineID_ = -1;
  unsigned visit_ = 0;  // the group's last one that found it selected
};

}  // namespace jivo::editors::charter

// A note on the chart editor's grid: an arrow in its lane with the number of its type on it, and a tail below it for
// hold notes.
//
// The editor changes only these objects. buildChart writes them to the chart's records before the chart is saved or
// played.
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
                                  static_cast<int>(0xFF12FA05), static_cast<int>(0xFFF9393F)};  // tail colours, by lane

  Ref<flixel::tweens::FlxTween> angleTween;
  bool __doAnim = false;
  double __animSpeed = 1;
  bool __susInstaLerp = false;  // changes the tail's length without animation
  Ref<ui::UISprite> sustainSpr;
  double tempSusLength = 0;       // in steps; added to susLength while the mouse drags the tail
  bool sustainDraggable = false;  // the mouse is over the tail
  Ref<ui::UIText> typeText;       // shows the type's number; shared by all notes of the type, null for type 0
  bool selected = false;
  bool draggable = true;
  double step = 0;
  int id = 0;            // lane within its strum line
  double susLength = 0;  // length of the hold, in steps
  int type = 0;
  Ref<CharterStrumline> strumLine;
  PROPERTY_ACCESSORS(int, strumLineID);  // index of strumLine, or the last known index if strumLine is null
  bool snappedToStrumline = true;
  PROPERTY_READER(int, fullID);  // lane, counted across all strum lines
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
  // Sets position, length and type. If "strumLine" is null, the note stays on its strum line.
  virtual void updatePos(double step, int id, double susLength = 0, int type = 0,
                         const Ref<CharterStrumline>& strumLine = {});
  bool handleSelection(const Ref<ui::UISliceSprite>& selectionBox) override;
  void handleDrag(const Ref<flixel::FlxBasePoint>& change) override;
  HIDDEN double getStep() const override { return step; }
  HIDDEN bool mayBeDragged() const override { return draggable; }
  HIDDEN void select(bool value) override { selected = value; }

  HIDDEN backend::chart::ChartNote note;        // the note's record in the chart; scripts may add fields to it
  HIDDEN double readTime = 0, readHold = 0;     // time and length as read from the chart, in milliseconds
  HIDDEN static inline double longestHold = 0;  // upper bound of susLength, to find tails that reach into the view

 protected:
  static double angleOf(int lane);
  void showLane(int lane);
  // Height of the tail in pixels, from the middle of the head.
  static double lengthOf(double hold) { return hold == 0 ? 0 : (hold + 0.5) * kSquare; }
  void showHold(double length);
  // Draws the tail, the head and the label (which may be null) at x, y.
  void drawWith(const Ref<ui::UIText>& label, double labelAlpha = 1);

 private:
  friend class CharterNoteGroup;
  void initGraphics();
  void endRotation();
  double labelAlpha_ = 1;
  int strumLineID_ = -1;
  unsigned visit_ = 0;  // CharterNoteGroup::visits_ when the note was last found in the selection
};

}  // namespace jivo::editors::charter

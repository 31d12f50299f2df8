// What scrolls towards a receptor: the head of a note, or one piece of its hold.
//
// A song has tens of thousands of them, and all are made before it begins. So notes of a kind share their looks
// with a model that their line keeps, and most of what a sprite has of its own is made when somebody asks for it:
// mostly the receptor, when the note comes near.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::game {

class Strum;
class StrumLine;
using flixel::FlxCamera;
using flixel::FlxSprite;
using flixel::math::FlxBasePoint;
using flixel::math::FlxRect;

class Note : public FlxSprite {
 public:
  using Self = Note;
  // "note" is a note of the chart; "sustainOffset" is where in its hold this piece begins, in milliseconds.
  void construct(const Ref<StrumLine>& strumLine, const Record& note, bool sustain = false, double sustainLength = 0,
                 double sustainOffset = 0, const Ref<Note>& prev = nullptr);

  using Extra = Map<String, Value>;
  PROPERTY_FULL(Extra, extra);          // what else the chart says about it
  double strumTime = 0;                 // when it reaches its receptor
  PROPERTY_READER(bool, mustPress);     // always false
  PROPERTY(Ref<StrumLine>, strumLine);  // writing it moves the note to that line's notes
  int noteData = 0;                     // the lane as the chart counts
  bool canBeHit = false;
  bool tooLate = false;
  bool wasGoodHit = false;
  bool avoid = false;  // the computer leaves it alone
  Ref<Note> prevNote;  // the one made before it and after it on the same line
  Ref<Note> nextNote;
  Ref<Note> nextSustain;  // the next piece of the same hold
  String splash = "default"_s;
  PROPERTY_READER(int, strumID);  // its receptor in the line
  double sustainLength = 0;       // of this piece; 0 for a head
  bool isSustainNote = false;
  bool flipSustain = true;  // pieces turn upside down where they scroll the other way
  int noteTypeID = 0;
  Null<double> scrollSpeed;              // null: as the receptor has it
  Null<double> noteAngle;                // of the way it comes; null: as the receptor has it
  PROPERTY_ACCESSORS(String, noteType);  // the chart's name for noteTypeID; writing it does nothing
  // From the receptor that placed it last.
  Array<Ref<FlxCamera>> __strumCameras;
  Ref<Strum> __strum;
  double __noteAngle = 0;
  String animSuffix;                             // for those who sing it
  Null<double> lastScrollSpeed;                  // for which the piece was stretched
  bool angleOffsets = true;                      // free for scripts
  float gapFix = 0;                              // pixels by which pieces overlap
  PROPERTY_ACCESSORS(bool, useAntialiasingFix);  // a gapFix of 1
  bool strumRelativePos = true;                  // x and y are seen from the receptor
  // Shares of the play state's hitWindow before and after strumTime.
  double earlyPressWindow = 0.5;
  double latePressWindow = 1;

  static inline double swagWidth = 160 * 0.7;  // of a lane
  static inline Map<String, bool> __customNoteTypeExists = Map<String, bool>::make();
  // Scratch values of the note that is drawn.
  static inline Ref<FlxBasePoint> __notePosFrameOffset = make<FlxBasePoint>();
  static inline Ref<FlxBasePoint> __posPoint = make<FlxBasePoint>();

  static bool customTypePathExists(const String& path);
  // How fast they come at a scroll speed.
  HIDDEN static double pixelsPerMillisecond(double speed);

  void destroy() override;
  void draw() override;
  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  Ref<FlxRect> set_clipRect(const Ref<FlxRect>& value) override;  // keeps fractions

  virtual Ref<StrumLine> set_strumLine(const Ref<StrumLine>& value);
  virtual bool get_mustPress() { return false; }
  virtual int get_strumID();
  virtual String get_noteType();
  String set_noteType(const String& value) { return value; }
  // Stretches a piece to its length, and clips what has passed the receptor once it was hit.
  virtual void updateSustain(const Ref<Strum>& strum);
  virtual void setClipRect(const Ref<FlxRect>& rect);
  bool get_useAntialiasingFix() { return gapFix > 0; }
  bool set_useAntialiasingFix(bool value);
  Extra get_extra();
  Extra set_extra(const Extra& value) { return extra.value = value; }

 private:
  friend class StrumLine;
  enum Part { HEAD, MIDDLE, END };
  class ScopedFrameShift;
  class Edgeless;
  void keepExtras(const Record& note);
  void becomeMiddle();
  bool isDone_ = false;  // its end was told: if a script keeps it, it only goes on
};

}  // namespace jivo::game

// Sprite that scrolls towards a receptor: the head of a note, or one piece of the tail of a hold note.
//
// A song has tens of thousands of notes, all created before the song begins. To make that cheap, equal notes share the
// frames and animations of a model sprite, which their strum line keeps. A note's own points and animations are created
// lazily, usually when its receptor positions it.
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
  // "note" is a note of the chart. "sustainOffset" is the time from the note's head to this piece, in milliseconds.
  void construct(const Ref<StrumLine>& strumLine, const Record& note, bool sustain = false, double sustainLength = 0,
                 double sustainOffset = 0, const Ref<Note>& prev = nullptr);

  using Extra = Map<String, Value>;
  PROPERTY_FULL(Extra, extra);          // custom fields of the note in the chart
  double strumTime = 0;                 // song time at which it reaches its receptor, in milliseconds
  PROPERTY_READER(bool, mustPress);     // always false
  PROPERTY(Ref<StrumLine>, strumLine);  // setting it moves the note to that strum line
  int noteData = 0;                     // lane in the chart
  bool canBeHit = false;
  bool tooLate = false;
  bool wasGoodHit = false;
  bool avoid = false;  // strum lines with "cpu" set don't hit it
  Ref<Note> prevNote;  // note that was created before this one, on the same strum line
  Ref<Note> nextNote;
  Ref<Note> nextSustain;  // next piece of the same hold note
  String splash = "default"_s;
  PROPERTY_READER(int, strumID);  // index of its receptor
  double sustainLength = 0;       // length of this piece in milliseconds; 0 for a head
  bool isSustainNote = false;
  bool flipSustain = true;  // hold pieces are flipped vertically if they scroll down
  int noteTypeID = 0;
  Null<double> scrollSpeed;  // null: the receptor's scroll speed
  Null<double> noteAngle;    // direction from which the note comes, in degrees; null: the receptor's direction
  PROPERTY_ACCESSORS(String, noteType);  // the chart's name for noteTypeID; setting it has no effect
  // The next three fields are set by the receptor that positioned the note last.
  Array<Ref<FlxCamera>> __strumCameras;
  Ref<Strum> __strum;
  double __noteAngle = 0;
  String animSuffix;                             // appended to the names of the characters' animations
  Null<double> lastScrollSpeed;                  // scroll speed at which the length of the piece was computed
  bool angleOffsets = true;                      // not used by the engine
  float gapFix = 0;                              // pixels by which the pieces of a hold note overlap
  PROPERTY_ACCESSORS(bool, useAntialiasingFix);  // whether gapFix is above 0; true sets it to 1
  bool strumRelativePos = true;                  // x and y are relative to the receptor
  // The note can be hit from earlyPressWindow * hitWindow before strumTime until latePressWindow * hitWindow after it.
  double earlyPressWindow = 0.5;
  double latePressWindow = 1;

  static inline double swagWidth = 160 * 0.7;  // width of a lane in pixels
  static inline Map<String, bool> __customNoteTypeExists = Map<String, bool>::make();
  // Temporary values, used while a note is drawn.
  static inline Ref<FlxBasePoint> __notePosFrameOffset = make<FlxBasePoint>();
  static inline Ref<FlxBasePoint> __posPoint = make<FlxBasePoint>();

  static bool customTypePathExists(const String& path);
  // Converts a scroll speed to the speed at which notes move.
  HIDDEN static double pixelsPerMillisecond(double speed);

  void destroy() override;
  void draw() override;
  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  Ref<FlxRect> set_clipRect(const Ref<FlxRect>& value) override;  // doesn't round "value", unlike FlxSprite

  virtual Ref<StrumLine> set_strumLine(const Ref<StrumLine>& value);
  virtual bool get_mustPress() { return false; }
  virtual int get_strumID();
  virtual String get_noteType();
  String set_noteType(const String& value) { return value; }
  // Stretches a piece of a hold note to its length. After a hit, clips the part that has passed the receptor.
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
  bool isDone_ = false;  // played or missed: if a script keeps the note, the engine doesn't ask again
};

}  // namespace jivo::game

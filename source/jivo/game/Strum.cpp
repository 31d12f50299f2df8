#include "jivo/game/Strum.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxCamera.h"
#include "flixel/math/FlxMath.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"

namespace jivo::game {

using backend::system::Conductor;
using flixel::math::FlxMath;

void Strum::construct(double x, double y, const Value& simpleGraphic) { FlxSprite::construct(x, y, simpleGraphic); }

// ---- Input

// Returns the state of the lane's key, or the result of the function that a script has set instead.
using Key = bool (Controls::*)();
static bool ask(const Function& own, const Ref<StrumLine>& line, int lane, const Key (&keys)[4]) {
  if (own) return own(line).toBool();
  return line->controls && lane >= 0 && lane < 4 && (line->controls.get()->*keys[lane])();
}

bool Strum::__getPressed(const Ref<StrumLine>& line) {
  return ask(getPressed, line, ID,
             {&Controls::get_NOTE_LEFT, &Controls::get_NOTE_DOWN, &Controls::get_NOTE_UP, &Controls::get_NOTE_RIGHT});
}

bool Strum::__getJustPressed(const Ref<StrumLine>& line) {
  return ask(
      getJustPressed, line, ID,
      {&Controls::get_NOTE_LEFT_P, &Controls::get_NOTE_DOWN_P, &Controls::get_NOTE_UP_P, &Controls::get_NOTE_RIGHT_P});
}

bool Strum::__getJustReleased(const Ref<StrumLine>& line) {
  return ask(
      getJustReleased, line, ID,
      {&Controls::get_NOTE_LEFT_R, &Controls::get_NOTE_DOWN_R, &Controls::get_NOTE_UP_R, &Controls::get_NOTE_RIGHT_R});
}

// ---- Positions of the notes

double Strum::getScrollSpeed(const Ref<Note>& note) {
  if (note && note->scrollSpeed) return *note->scrollSpeed;
  if (scrollSpeed) return *scrollSpeed;
  return PlayState::instance ? PlayState::instance->scrollSpeed : 1;
}

double Strum::getNotesAngle(const Ref<Note>& note) {
  if (note && note->noteAngle) return *note->noteAngle;
  return noteAngle ? *noteAngle : angle.value;
}

void Strum::updateNotePosition(const Ref<Note>& note) {
  if (!note->exists) return;
  note->__strumCameras = lastDrawCameras;
  note->__strum = this;
  const FlxBasePoint& factor = scrollFactor.peek();
  if (const FlxBasePoint& old = note->scrollFactor.peek();
      old.x.value != factor.x.value || old.y.value != factor.y.value)
    note->scrollFactor->set(factor.x, factor.y);
  note->__noteAngle = getNotesAngle(note);
  note->angle = note->isSustainNote ? note->__noteAngle : angle.value;
  updateNotePos(note);
}

// Moves a note to its position at the current song time. Pieces of hold notes begin at the centre of the head. With
// strumRelativePos, x and y are the distance from the receptor, and Note::draw() rotates the path; otherwise this
// function rotates it.
void Strum::updateNotePos(const Ref<Note>& note) {
  const double way = Note::pixelsPerMillisecond(getScrollSpeed(note)) * (note->strumTime - Conductor::songPosition);
  const double start = note->isSustainNote ? N_WIDTHDIV2 : 0;
  if (note->strumRelativePos) {
    note->setPosition((width - note->width) / 2, way + start);
    return;
  }
  double toX = 0, toY = -way - start;
  if (static_cast<int>(std::fmod(note->__noteAngle, 360)) != 0) {
    double radians = note->__noteAngle * (std::numbers::pi / 180);
    double c = FlxMath::fastCos(radians), s = FlxMath::fastSin(radians);
    const FlxBasePoint &origin = note->origin.peek(), &scale = note->scale.peek(), &offset = note->offset.peek();
    double pivotX = (scale.x != 0 ? origin.x / scale.x : 0) - offset.x;
    double pivotY = (scale.y != 0 ? origin.y / scale.y : 0) - offset.y;
    double fromX = pivotX + toX, fromY = pivotY + toY;
    toX = fromX * c + fromY * s - pivotX;
    toY = fromX * s + fromY * c - pivotY;
  }
  note->setPosition(x + toX, y - toY);
}

void Strum::updateSustain(const Ref<Note>& note) {
  if (note->isSustainNote) note->updateSustain(this);
}

// ---- Animations

String Strum::getAnim() { return animation->name; }

// Plays an animation, and keeps the receptor's centre in its position: the frames of the animations differ in size.
void Strum::playAnim(const String& anim, bool force) {
  animation->play(anim, force);
  centerOffsets();
  origin->set(frameWidth * 0.5, frameHeight * 0.5);
}

void Strum::press(double time) {
  lastHit = time;
  playAnim("confirm"_s);
}

// Switches between "static" and "pressed", and ends "confirm" (a note was hit). An animation with another name was
// started by a script, and isn't replaced.
void Strum::updatePlayerInput(bool pressed, bool justPressed, bool justReleased) {
  String anim = getAnim();
  if (anim == "confirm"_s || anim == "pressed"_s) {
    if (justReleased || !pressed) playAnim("static"_s);
  } else if (anim == "static"_s) {
    if (justPressed || pressed) playAnim("pressed"_s);
  } else if (!anim) {
    playAnim("static"_s);
  }
}

void Strum::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (cpu && Conductor::songPosition > lastHit + Conductor::crochet * 0.5 && getAnim() == "confirm"_s)
    playAnim("static"_s);
}

// Stores the cameras that draw the receptor, because its notes and splashes use the same cameras. A new array is
// allocated only if the cameras have changed.
void Strum::draw() {
  Array<Ref<FlxCamera>> cameras = get_cameras();
  bool same = lastDrawCameras && cameras && lastDrawCameras.length() == cameras.length();
  for (int i = 0; same && i < cameras.length(); ++i) same = lastDrawCameras[i].get() == cameras[i].get();
  if (!same) lastDrawCameras = cameras ? cameras.copy() : Array<Ref<FlxCamera>>::make();
  FlxSprite::draw();
}

}  // namespace jivo::game

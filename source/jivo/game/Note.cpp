#include "jivo/game/Note.h"

#include <cmath>
#include <numbers>

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/scripting/events/NoteCreationEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/SplashHandler.h"
#include "jivo/game/Strum.h"
#include "jivo/game/StrumLine.h"
#include "openfl/utils/Assets.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::events::Delivery;
using backend::scripting::events::NoteCreationEvent;
using backend::system::Conductor;
using flixel::FlxFrame;
using flixel::FlxFramesCollection;
using flixel::FlxMatrix;

namespace {

// Animation names, by lane. The sprite sheets use colours as names, and really spell "pruple".
constexpr const char* kAnimationPrefixes[4][3] = {{"purple0", "purple hold piece", "pruple end hold"},
                                                  {"blue0", "blue hold piece", "blue hold end"},
                                                  {"green0", "green hold piece", "green hold end"},
                                                  {"red0", "red hold piece", "red hold end"}};

// Loads a sprite sheet. If a script has set an invalid lane, "colour" is negative, and no animations are added.
void loadFrames(FlxSprite& sprite, const Ref<FlxFramesCollection>& frames, int colour, double scale) {
  sprite.frames = frames;
  if (colour >= 0) {
    sprite.animation->addByPrefix("scroll"_s, kAnimationPrefixes[colour][0]);
    sprite.animation->addByPrefix("hold"_s, kAnimationPrefixes[colour][1]);
    sprite.animation->addByPrefix("holdend"_s, kAnimationPrefixes[colour][2]);
  }
  sprite.scale->set(scale, scale);
  sprite.antialiasing = true;
}

// Starts the animation of a head or of a piece of a hold note. Each piece starts as the end piece; becomeMiddle()
// changes it if another piece follows. Heads keep the hit box of the sheet's first frame, so that they have the same
// size in all lanes.
void playFirstAnimation(FlxSprite& sprite, bool piece) {
  sprite.updateHitbox();
  sprite.animation->play(piece ? "holdend"_s : "scroll"_s);
  if (piece) sprite.updateHitbox();
}

}  // namespace

bool Note::customTypePathExists(const String& path) {
  if (__customNoteTypeExists.exists(path)) return __customNoteTypeExists.get(path);
  bool there = openfl::utils::Assets::exists(path);
  __customNoteTypeExists.set(path, there);
  return there;
}

double Note::pixelsPerMillisecond(double speed) { return std::floor(speed * 100 + 0.5) / 100 * 0.45; }

void Note::construct(const Ref<StrumLine>& line, const Record& note, bool sustain, double length, double offset,
                     const Ref<Note>& prev) {
  FlxSprite::construct();
  moves = false;
  prevNote = prev;
  if (!prevNote && line && line->notes && line->notes->members) prevNote = line->notes->members.as<Ref<Note>>().last();
  if (prevNote) prevNote->nextNote = this;
  noteTypeID = note.get<int>("type"_s);
  isSustainNote = sustain;
  sustainLength = length;
  strumLine = line;
  keepExtras(note);
  setPosition(x + 50, y - 2000);  // off-screen until its receptor positions it
  strumTime = note.get<double>("time"_s) + offset;
  noteData = note.get<int>("id"_s);

  const Ref<PlayState> game = PlayState::instance;
  const String type = noteType;
  String sprite = "game/notes/default"_s;
  if (type) {
    String own = "game/notes/"_s + type;
    if (customTypePathExists(Paths::image(own))) sprite = own;
  }
  auto event = EventManager::get<NoteCreationEvent>();
  event->recycle(this, strumID, type, noteTypeID, game && line ? game->strumLines->members.indexOf(line) : -1,
                 mustPress, sprite, (line ? line->strumScale : 1) * 0.7, animSuffix);
  const Delivery delivery(event);
  if (game) game->scripts->event("onNoteCreation"_s, event);
  animSuffix = event->animSuffix;

  const bool piece = isSustainNote && prevNote;
  const int colour = event->strumID % 4;
  // Only plain notes share the frames and animations of a model sprite. Script subclasses, and notes whose animations a
  // script has already used, keep their own.
  if (line && !event->cancelled && !animation.value && getClass() == classOf<Note>()) {
    shareFrom(line->noteModel(Paths::getFrames(event->noteSprite), colour, event->noteScale, piece ? END : HEAD));
  } else {
    if (!event->cancelled) loadFrames(*this, Paths::getFrames(event->noteSprite), colour, event->noteScale);
    playFirstAnimation(*this, piece);
  }
  if (piece) alpha = 0.6;
  if (piece && prevNote->isSustainNote) {
    prevNote->nextSustain = this;
    prevNote->becomeMiddle();
  }
  if (game) {
    if (const Ref<SplashHandler> splashes = game->splashHandler) splashes->getSplashGroup(splash);
    game->scripts->event("onPostNoteCreation"_s, event);
  }
}

void Note::keepExtras(const Record& note) {
  const Table& table = note.object()->table();
  for (int i = table.next(-1); i >= 0; i = table.next(i)) {
    const Table::Entry& field = table.entry(i);
    String name = field.key.to<String>();
    if (name == "time"_s || name == "id"_s || name == "type"_s || name == "sLen"_s) continue;
    extra->set(name, field.value);
  }
}

Ref<FlxSprite> StrumLine::noteModel(const Ref<FlxFramesCollection>& frames, int colour, double scale, int part) {
  const int kind = colour * 4 + part;
  for (const Ref<FlxSprite>& model : noteModels_)
    if (model->ID == kind && model->frames.get().get() == frames.get() && model->scale.peek().x == scale) return model;
  // Limits the cache: a script may give every note a different size, and each size needs a model.
  if (noteModels_.size() >= 100) noteModels_.clear();
  Ref<FlxSprite> model = make<FlxSprite>();
  model->ID = kind;
  loadFrames(*model, frames, colour, scale);
  playFirstAnimation(*model, part != Note::HEAD);
  if (part == Note::MIDDLE) model->animation->play("hold"_s);
  noteModels_.push_back(model);
  return model;
}

// Changes an end piece to a middle piece, because another piece follows it.
void Note::becomeMiddle() {
  if (model_ && strumLine) {
    const int colour = (model_->ID - END) / 4;
    model_ = strumLine->noteModel(model_->frames, colour, model_->scale.peek().x, MIDDLE);
    frame = model_->frame;
  } else {
    animation->play("hold"_s);
  }
}

Ref<StrumLine> Note::set_strumLine(const Ref<StrumLine>& value) {
  if (strumLine.value) {
    if (strumLine.value->notes) strumLine.value->notes->remove(this, true);
    if (value && value->notes) value->notes->addInOrder(this);
  }
  return strumLine.value = value;
}

int Note::get_strumID() {
  const int count = strumLine && strumLine->members ? strumLine->members.length() : 0;
  return count > 0 ? std::max(noteData % count, 0) : 0;
}

String Note::get_noteType() {
  const Ref<PlayState> game = PlayState::instance;
  return game ? game->getNoteType(noteTypeID) : String();
}

Note::Extra Note::get_extra() {
  if (!extra.value) extra.value = Extra::make();
  return extra.value;
}

bool Note::set_useAntialiasingFix(bool value) {
  if (value != get_useAntialiasingFix()) gapFix = value ? 1 : 0;
  return value;
}

void Note::destroy() { FlxSprite::destroy(); }

// ---- Drawing

// Corrects frameOffset while one camera draws the note. Note::draw() has included the note's distance to the receptor
// in frameOffset. With downscroll the camera mirrors positions, but not frameOffset, so this class mirrors it. With
// __noteAngle, the distance between the centres of note and receptor must be rotated, not the distance between their
// corners.
class Note::ScopedFrameShift {
 public:
  ScopedFrameShift(Note* note, FlxCamera* camera) : note_(note) {
    auto* hud = objectAs<HudCamera>(camera);
    down = hud && hud->downscroll;
    if (down) y_ = 2 * __notePosFrameOffset->y;
    // With a negative scroll speed the next piece is on the opposite side of this one, so this piece must extend in
    // that direction.
    backwards = note->isSustainNote && note->__strum && note->__strum->getScrollSpeed(note) < 0;
    if (const double size = note->scale.peek().y; backwards && size != 0) y_ += note->height / (down ? -size : size);
    if (note->__noteAngle != 0 && note->__strum && note->strumRelativePos) turn();
    if (x_ != 0 || y_ != 0) note->frameOffset->add(x_, y_);
  }
  ~ScopedFrameShift() {
    if ((x_ != 0 || y_ != 0) && note_->frameOffset) note_->frameOffset->subtract(x_, y_);
  }
  ScopedFrameShift(const ScopedFrameShift&) = delete;
  bool down, backwards;

 private:
  void turn() {
    const FlxBasePoint& size = note_->scale.peek();
    const double toX = (note_->__strum->width - note_->width) / 2;
    const double toY = (note_->__strum->height - note_->height) / (down ? -2 : 2);
    const double radians = note_->__noteAngle * (std::numbers::pi / 180), c = std::cos(radians), s = std::sin(radians);
    if (size.x != 0) x_ -= (toX * c + toY * s - toX) / size.x;
    if (size.y != 0) y_ -= (toY * c - toX * s - toY) / size.y;
  }
  Note* note_;
  double x_ = 0, y_ = 0;
};

// Prevents texture bleeding: antialiasing mixes the edge of a frame with neighbouring pixels of the sprite sheet, which
// would show as a line between two pieces of a hold note. So half a pixel is cut off at both ends, and the piece is
// stretched to its old length.
class Note::Edgeless {
 public:
  Edgeless(const Ref<FlxFrame>& frame, FlxMatrix* matrix) : part_(frame->frame), upright_(frame->angle == 0) {
    double &from = upright_ ? part_->y : part_->x, &length = upright_ ? part_->height : part_->width;
    edge_ = std::min(0.5, length / 4);
    const double longer = length > 0 ? length / (length - 2 * edge_) : 1;
    from += edge_;
    length -= 2 * edge_;
    (upright_ ? matrix->c : matrix->a) *= longer;
    (upright_ ? matrix->d : matrix->b) *= longer;
  }
  ~Edgeless() {
    (upright_ ? part_->y : part_->x) -= edge_;
    (upright_ ? part_->height : part_->width) += 2 * edge_;
  }
  Edgeless(const Edgeless&) = delete;

 private:
  Ref<FlxRect> part_;
  bool upright_;
  double edge_;
};

// Moves the note to its receptor while it is drawn, and includes the distance between them in frameOffset, so that
// frameOffsetAngle can rotate the note's path around the receptor.
void Note::draw() {
  flixel::DefaultCameras cameras(__strumCameras);
  if (__strum && strumRelativePos) {
    const FlxBasePoint& size = scale.peek();
    __posPoint->set(x, y);
    __notePosFrameOffset->set(size.x != 0 ? x / size.x : 0, size.y != 0 ? y / size.y : 0);
    setPosition(__strum->x, __strum->y);
    frameOffset->subtract(__notePosFrameOffset->x, __notePosFrameOffset->y);
    frameOffsetAngle = __noteAngle;
    FlxSprite::draw();
    frameOffsetAngle = 0;
    frameOffset->add(__notePosFrameOffset->x, __notePosFrameOffset->y);
    setPosition(__posPoint->x, __posPoint->y);
    __notePosFrameOffset->set();
  } else {
    FlxSprite::draw();
  }
}

void Note::drawComplex(FlxCamera* camera) {
  const ScopedFrameShift way(this, camera);
  flipY = isSustainNote && flipSustain && way.down != way.backwards;
  if (!isSustainNote || !antialiasing || !visibleFrame_) return FlxSprite::drawComplex(camera);
  const Ref<FlxMatrix> matrix = _matrix;
  computeTransform(matrix, camera);
  const Edgeless edgeless(visibleFrame_, matrix);
  drawVisibleFrame(matrix, camera);
}

bool Note::isOnScreen(FlxCamera* camera) {
  const ScopedFrameShift way(this, camera);
  return FlxSprite::isOnScreen(camera);
}

// ---- Hold notes

void Note::updateSustain(const Ref<Strum>& strum) {
  const double speed = strum->getScrollSpeed(this), way = std::abs(pixelsPerMillisecond(speed));
  if (nextSustain && lastScrollSpeed != speed && frameHeight > 0) {
    lastScrollSpeed = speed;
    scale->y = way * sustainLength / frameHeight;
    updateHitbox();
    scale->y += gapFix / frameHeight;
  }
  if (!wasGoodHit || height == 0) return;
  const double passed = std::clamp((Conductor::songPosition - strumTime) / height * way, 0.0, 1.0);
  Ref<FlxRect> rest = clipRect ? clipRect.get() : make<FlxRect>();
  setClipRect(rest->set(0, passed * frameHeight, frameWidth, frameHeight));
}

void Note::setClipRect(const Ref<FlxRect>& rect) { clipRect = rect; }

Ref<FlxRect> Note::set_clipRect(const Ref<FlxRect>& value) {
  clipRect.value = value;
  if (frames) resetFrame();
  return value;
}

}  // namespace jivo::game

/*
 * Shows an object as one frame of a graphic. Loading methods build a collection of frames and
 * assign it to "frames", whose setter counts the use of the graphic, selects the first frame and
 * derives size and origin from it; the setter of "frame" then derives the clipped frame that is
 * drawn. draw() tests the sprite against each camera, composes a matrix from flips, origin, scale,
 * angle and position, and passes it to the camera. Points, colours and animations can be shared
 * between sprites until one needs its own copy. Assigning a property runs its setter, while
 * writing to ".value" bypasses it, and much of the code depends on that difference.
 */
#include "flixel/FlxSprite.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/graphics/frames/FlxTileFrames.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Shader.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"

namespace flixel {

using graphics::frames::FlxFrameType;
using graphics::frames::FlxTileFrames;
using openfl::display::BitmapData;
using openfl::display::Shader;
using openfl::geom::ColorTransform;
using openfl::geom::Rectangle;

namespace {

// Factor from degrees to radians: 180 becomes pi.
constexpr double kRadians = std::numbers::pi / 180;
// Scratch rectangle of isOnScreen(), overwritten by the next test of any sprite.
const Ref<FlxRect> bounds = make<FlxRect>();
// Scratch matrix of getScreenBounds() and pixelsOverlapPoint(). Its content is valid only until
// the next call of either.
const Ref<FlxMatrix> boundsMatrix = make<FlxMatrix>();

}  // namespace

// Scratch objects for positions and drawing, shared by all sprites. Read the results before
// another sprite computes its transform.
const Ref<FlxBasePoint> FlxSprite::_point = make<FlxBasePoint>();
const Ref<FlxMatrix> FlxSprite::_matrix = make<FlxMatrix>();

void FlxSprite::construct(double x, double y, const Value& simpleGraphic) {
  static const Ref<ColorTransform> unchanged = Lazy<ColorTransform>::sharedDefault();
  // The shared defaults must be in place before loadGraphic() below, which writes to the origin.
  // Storing them through ".value" allocates nothing; a sprite gets its own copy at the first
  // access.
  scale.value = one();
  offset.value = origin.value = frameOffset.value = zero();
  colorTransform.value = unchanged;
  FlxObject::construct(x, y);
  if (!simpleGraphic.isNull()) loadGraphic(simpleGraphic);
}

FlxSprite::~FlxSprite() { FlxSprite::finalize(); }

void FlxSprite::finalize() noexcept {
  // Other references can keep the controller alive after the sprite, so its plain pointer back
  // must not dangle. A controller that has meanwhile passed to another sprite is left alone.
  if (animation.value && animation.value->owner == this) animation.value->owner = nullptr;
  // If destroy() wasn't called, the sprite still counts as a user of its graphic. Reduces the number of users, so that
  // the cache's next clean-up can free the graphic.
  if (graphic.value) --graphic.value->useCount.value;
  // Clearing the field means that a second call doesn't reduce the count again.
  graphic.value = nullptr;
}

void FlxSprite::destroy() {
  FlxObject::destroy();
  if (animation.value) animation.value->destroy();
  // Bypasses set_frames(), which would also handle animations, graphic and frame. The graphic
  // below does go through its setter, because that reduces its use count.
  frames.value = nullptr;
  frame.value = visibleFrame_ = clipped_ = nullptr;
  graphic = nullptr;
  for (Lazy<FlxBasePoint>* point : {&scale, &offset, &origin, &frameOffset}) releasePoint(*point);
  clipRect.value = nullptr;
  shader.value = nullptr;
  colorTransform = nullptr;
  animation.value = nullptr;
  model_ = nullptr;
}

// Creates the controller at the first access. A sprite that shares a model's animations gets its
// own copies here, and keeps showing the frame that it showed before. A destroyed sprite gets no
// new controller.
Ref<FlxAnimationController> FlxSprite::get_animation() {
  if (animation.value || destroyed) return animation.value;
  // Kept in a local variable because assigning "animation" below runs set_animation(), which
  // clears model_.
  const Ref<FlxSprite> model = model_;
  const Ref<FlxFrame> shown = frame.value;
  animation = make<FlxAnimationController>();
  if (frames.value) animation.value->frameIndex.value = 0;
  if (model) animation.value->copyFrom(model->animation.value);
  // Copying the animations may have switched the frame. Restores the previous one and aligns the
  // indices with it. If the animation plays frames 4, 5, 6 and frame 5 was shown, index is 5 and
  // curFrame becomes 1. A frame that isn't in the collection counts as index 0.
  if (frame.value.get() != shown.get()) {
    const int index = std::max(frames->frames.indexOf(shown), 0);
    if (const Ref<animation::FlxAnimation> own = animation.value->_curAnim) own->curFrame = own->frames.indexOf(index);
    frame = shown;
    animation.value->frameIndex.value = index;
  }
  return animation.value;
}

// Reads the model's animation while it is shared, without creating a controller. The result is
// null if there is no controller or no current animation.
animation::FlxAnimation* FlxSprite::currentAnimation() const {
  FlxAnimationController* controller = (model_ ? model_.get() : this)->animation.value.get();
  return controller ? controller->_curAnim.get() : nullptr;
}

// Makes the point copy-on-write: each sprite that shares the point, even the original sprite, gets its own copy at its
// first access.
static const Ref<FlxBasePoint>& share(Lazy<FlxBasePoint>& point) {
  if (!point.isShared()) point.value = Lazy<FlxBasePoint>::sharedDefault(point->x.value, point->y.value);
  return point.value;
}

// Takes over the look of another sprite without copying its animations or points. The hit box is
// copied too, as it may differ from the size of the frame.
void FlxSprite::shareFrom(const Ref<FlxSprite>& model) {
  // Must come before model_ is set, because set_animation() clears model_.
  animation = nullptr;
  model_ = model;
  // Bypasses set_frames(), which would clear model_ and recompute size and origin. The graphic and
  // the frame use their setters, to count the new user and to derive the visible frame.
  frames.value = model->frames.value;
  graphic = model->graphic;
  frame = model->frame;
  width.value = model->width.value;
  height.value = model->height.value;
  antialiasing.value = model->antialiasing.value;
  scale.value = share(model->scale);
  offset.value = share(model->offset);
  origin.value = share(model->origin);
}

Ref<FlxAnimationController> FlxSprite::set_animation(const Ref<FlxAnimationController>& value) {
  if (animation.value && animation.value->owner == this) animation.value->owner = nullptr;
  if (value) value->belongTo(this);
  model_ = nullptr;
  return animation.value = value;
}

// Copies what loadGraphicFromSprite() copies: frames, baked angle, clipping and animations, but
// not position, scale or colour.
Ref<FlxSprite> FlxSprite::clone() { return make<FlxSprite>()->loadGraphicFromSprite(this); }

// ---- Loading graphics

Ref<FlxSprite> FlxSprite::loadGraphic(const Value& source, bool animated, int cellWidth, int cellHeight, bool unique,
                                      const String& key) {
  Ref<FlxGraphic> loaded = FlxG::bitmap->add(source, unique, key);
  // A placeholder shows mod authors which image is missing, and gives scripts a frame to work with.
  if (!loaded && source && !frames) loaded = FlxG::bitmap->add("flixel/images/logo/default.png"_s);
  // If nothing could be loaded, the sprite keeps its current frames.
  if (!loaded) return this;
  // Without a given size, animated cells are squares as high as the image, but no wider than it: a
  // 96 x 16 strip is cut into 16 x 16 cells. The cell size has no effect unless "animated" is set.
  if (cellWidth <= 0) cellWidth = std::min(animated ? loaded->height : loaded->width, loaded->width.get());
  if (cellHeight <= 0) cellHeight = std::min(animated ? cellWidth : loaded->height.get(), loaded->height.get());
  if (animated)
    frames = FlxTileFrames::fromGraphic(loaded, FlxPoint::weak(cellWidth, cellHeight));
  else
    frames = loaded->get_imageFrame();
  return this;
}

Ref<FlxSprite> FlxSprite::loadGraphicFromSprite(FlxSprite* sprite) {
  sprite->get_pixels();  // updates the bitmap of a FlxText, which is drawn lazily
  // Comes first, because set_frames() resets bakedRotationAngle to 0 and destroys existing
  // animations. Both are copied afterwards.
  frames = sprite->frames;
  bakedRotationAngle = sprite->bakedRotationAngle;
  clipRect = sprite->clipRect;
  if (animation && sprite->animation) animation->copyFrom(sprite->animation);
  return this;
}

// Draws one picture at evenly spaced angles into a new sheet, so that the sprite can show a turned
// frame in place of rotating its matrix.
Ref<FlxSprite> FlxSprite::loadRotatedGraphic(const Value& source, int rotations, int cell, bool smooth, bool autoBuffer,
                                             const String& key) {
  Ref<FlxGraphic> sheet = FlxG::bitmap->add(source);
  if (!sheet) return this;
  Ref<FlxFramesCollection> cells = sheet->get_imageFrame();
  // A cell number of 0 or more selects a square tile with the height of the sheet; a negative one
  // selects the whole image. Numbers past the end select the last tile.
  if (cell >= 0) cells = FlxTileFrames::fromGraphic(sheet, FlxPoint::weak(sheet->height, sheet->height));
  Ref<FlxFrame> chosen = cells->frames[std::clamp<int>(cell, 0, cells->numFrames - 1)];
  Ref<BitmapData> upright = chosen->paint();
  rotations = std::clamp(rotations, 1, 360);
  const int wide = upright->width, high = upright->height;
  // With autoBuffer, a cell is as wide as the picture's diagonal, so that no corner is cut off: 30
  // x 40 needs 50. Otherwise the longer side, 40, is used and corners can be clipped.
  const int size = autoBuffer ? static_cast<int>(std::ceil(std::hypot(wide, high))) : std::max(wide, high);
  // Limits a row to 4096 pixels, unless a single cell is wider. For 36 rotations in cells of 200
  // pixels, that gives 20 columns, and (36 + 19) / 20 = 2 rows.
  const int across = std::clamp(4096 / size, 1, rotations);
  auto turned = make<BitmapData>(size * across, size * ((rotations + across - 1) / across), true, 0);
  Ref<FlxMatrix> matrix = make<FlxMatrix>();
  for (int i = 0; i < rotations; ++i) {
    matrix->identity();
    // Moves the picture's centre to (0, 0), so that it turns about its middle, and then to the
    // middle of its cell. With 20 columns of 200 pixels, rotation 21 lands in column 1, row 1,
    // centred at (300, 300).
    matrix->translate(-wide / 2.0, -high / 2.0);
    matrix->rotate(i * 2 * std::numbers::pi / rotations);
    matrix->translate((i % across + 0.5) * size, (i / across + 0.5) * size);
    // Clips the rotated bitmap to its cell, or its corners could reach into the next cell.
    auto room = make<Rectangle>(i % across * size, i / across * size, size, size);
    turned->draw(upright.get(), matrix, nullptr, {}, room, smooth);
  }
  frames = FlxTileFrames::fromGraphic(FlxG::bitmap->add(turned, true, key), FlxPoint::weak(size, size));
  // The setter of "frames" has set the hit box to the whole square cell and the baked angle to 0.
  // The hit box returns to the size of the upright picture, centred in the cell. The baked angle
  // is the step between cells, 10 degrees for 36 rotations.
  width = wide;
  height = high;
  centerOffsets();
  bakedRotationAngle = 360.0 / rotations;
  animation->createPrerotated();
  return this;
}

Ref<FlxSprite> FlxSprite::makeGraphic(int width, int height, int color, bool unique, const String& key) {
  frames = FlxG::bitmap->create(width, height, color, unique, key)->get_imageFrame();
  return this;
}

// Stretches a single pixel by scale, so the bitmap stays 1 x 1 whatever the size. frameWidth and
// frameHeight remain 1, and only the hit box gets the full size.
Ref<FlxSprite> FlxSprite::makeSolid(int width, int height, int color, bool unique, const String& key) {
  makeGraphic(1, 1, color, unique, key);
  scale->set(width, height);
  updateHitbox();
  return this;
}

// Old animations go first, since they refer to the old frames. The frame is set before size and
// origin, which are computed from it. With null, the method stops early and keeps the last size,
// origin and baked angle.
Ref<FlxFramesCollection> FlxSprite::set_frames(const Ref<FlxFramesCollection>& value) {
  if (animation.value) animation.value->destroyAnimations();
  model_ = nullptr;
  frames.value = value;
  graphic = value ? value->parent : nullptr;
  frame = value && value->numFrames > 0 ? value->frames[0] : nullptr;
  if (!value) return value;
  bakedRotationAngle = 0;
  resetSizeFromFrame();
  centerOrigin();
  // Written past the setter, as the first frame has already been selected above.
  if (animation.value) animation.value->frameIndex.value = 0;
  graphicLoaded();
  return value;
}

Ref<FlxGraphic> FlxSprite::set_graphic(const Ref<FlxGraphic>& value) {
  Ref<FlxGraphic> old = graphic.value;
  // Assigning the same graphic must not touch its use count. Otherwise the new graphic gains its
  // user before the old one loses it, and "old" keeps the previous graphic alive until its count
  // is reduced.
  if (old.get() == value.get()) return value;
  if (value) value->incrementUseCount();
  graphic.value = value;
  if (old) old->decrementUseCount();
  return value;
}

// Frame size comes from the unclipped frame, so a clip rectangle changes what is drawn but not
// origin or hit box. A null frame hides the sprite and leaves the frame size as it was.
Ref<FlxFrame> FlxSprite::set_frame(const Ref<FlxFrame>& value) {
  frame.value = value;
  if (value) resetFrameSize();
  if (value && clipRect)
    visibleFrame_ = clipped_ = value->clipTo(clipRect, clipped_);
  else
    visibleFrame_ = value;
  return value;
}

Ref<FlxRect> FlxSprite::set_clipRect(const Ref<FlxRect>& value) {
  clipRect.value = value ? value->round() : value;
  resetFrame();
  return clipRect;
}

// The assignment looks idle, but it runs set_frame(), which recomputes the frame size and applies
// the current clipRect.
void FlxSprite::resetFrame() { frame = frame; }

void FlxSprite::resetFrameSize() {
  frameWidth = frame ? static_cast<int>(frame->sourceSize->x) : 0;
  frameHeight = frame ? static_cast<int>(frame->sourceSize->y) : 0;
}

void FlxSprite::resetSizeFromFrame() {
  width = frameWidth;
  height = frameHeight;
}

void FlxSprite::resetSize() {
  resetFrameSize();
  resetSizeFromFrame();
}

Ref<BitmapData> FlxSprite::get_pixels() { return graphic ? graphic->bitmap.value : nullptr; }

Ref<BitmapData> FlxSprite::set_pixels(const Ref<BitmapData>& value) {
  Ref<FlxGraphic> loaded = value ? FlxG::bitmap->add(Value(value)) : nullptr;
  frames = loaded ? loaded->get_imageFrame() : nullptr;
  return value;
}

// ---- Size

void FlxSprite::setGraphicSize(double newWidth, double newHeight) {
  // Needs at least one side of 1 or more, and a frame with a size to divide by.
  if ((newWidth < 1 && newHeight < 1) || frameWidth <= 0 || frameHeight <= 0) return;
  // A side of 0 follows the other one, which keeps the proportions: for a 100 x 50 frame, (200, 0)
  // gives scale (2, 2). The hit box doesn't change until updateHitbox() is called.
  double scaleX = newWidth / frameWidth, scaleY = newHeight / frameHeight;
  scale->set(newWidth > 0 ? scaleX : scaleY, newHeight > 0 ? scaleY : scaleX);
}

// Fits the hit box to the scaled picture; abs() keeps it positive for a mirrored scale. A frame
// 100 wide at scale 2 gets width 200, offset -50 and origin 50, so its left edge is drawn at x +
// 50 + 50 - 2 * 50 = x. This works out only with the origin at the centre, hence the last step.
void FlxSprite::updateHitbox() {
  width = std::abs(scale->x) * frameWidth;
  height = std::abs(scale->y) * frameHeight;
  offset->set(-0.5 * (width - frameWidth), -0.5 * (height - frameHeight));
  centerOrigin();
}

// Centres the hit box in the unscaled frame: a frame of 50 with a width of 30 gets offset 10.
// adjustPosition then moves the object by those 10 pixels, which keeps the picture in place if the
// offset was 0 before.
void FlxSprite::centerOffsets(bool adjustPosition) {
  offset->set((frameWidth - width) * 0.5, (frameHeight - height) * 0.5);
  if (!adjustPosition) return;
  x += offset->x.value;
  y += offset->y.value;
}

void FlxSprite::centerOrigin() { origin->set(frameWidth * 0.5, frameHeight * 0.5); }

// Middle of the picture, not of the hit box. Scale and angle are ignored, which is exact as long
// as the origin is the centre of the frame.
Ref<FlxBasePoint> FlxSprite::getGraphicMidpoint(Ref<FlxBasePoint> point) {
  double middleX = x + frameWidth * 0.5 - offset->x, middleY = y + frameHeight * 0.5 - offset->y;
  return point ? point->set(middleX, middleY) : FlxPoint::get(middleX, middleY);
}

// ---- Colour and rotation

double FlxSprite::set_alpha(double value) {
  alpha.value = value < 0 ? 0 : value > 1 ? 1 : value;
  updateColorTransform();
  return alpha;
}

int FlxSprite::set_color(int value) {
  color.value = value;
  updateColorTransform();
  return value;
}

void FlxSprite::updateColorTransform() {
  // An opaque white sprite that still shares the default transform keeps sharing it, and is drawn
  // without one. Once it has its own copy, that must be written even for white, to undo an earlier
  // tint. Only multipliers are written, so offsets from setColorTransform() persist.
  if (!colorTransform || (colorTransform.isShared() && alpha == 1 && (color & 0xffffff) == 0xffffff)) return;
  ColorTransform& colors = *colorTransform;
  colors.redMultiplier = (color >> 16 & 0xff) / 255.0;
  colors.greenMultiplier = (color >> 8 & 0xff) / 255.0;
  colors.blueMultiplier = (color & 0xff) / 255.0;
  colors.alphaMultiplier = alpha;
}

void FlxSprite::setColorTransform(double redMultiplier, double greenMultiplier, double blueMultiplier,
                                  double alphaMultiplier, double redOffset, double greenOffset, double blueOffset,
                                  double alphaOffset) {
  // Rounds to the nearest step: 0.5 becomes 128.
  auto channel = [](double value) { return static_cast<int>(std::clamp(value, 0.0, 1.0) * 255 + 0.5); };
  // Bypasses the setters, which would write these clamped values to the transform. The transform
  // itself gets the full values, so a multiplier of 2 brightens although "color" holds 255. A
  // later change of color or alpha replaces the multipliers with the clamped ones.
  color.value = channel(redMultiplier) << 16 | channel(greenMultiplier) << 8 | channel(blueMultiplier);
  alpha.value = std::clamp(alphaMultiplier, 0.0, 1.0);
  if (colorTransform)
    colorTransform->set(redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier, redOffset, greenOffset,
                        blueOffset, alphaOffset);
}

Ref<Shader> FlxSprite::set_shader(const Ref<Shader>& value) { return shader.value = value; }

// Only marks sine and cosine as outdated; updateTrig() computes them when they are needed. Code
// that writes angle.value directly must set the flag itself.
double FlxSprite::set_angle(double value) {
  if (angle != value) _angleChanged = true;  // "|=" would also read the flag, and wait if it isn't in the cache
  return FlxObject::set_angle(value);
}

void FlxSprite::setFacingFlip(int direction, bool flipX, bool flipY) {
  // Bit 0 is flipX, bit 1 is flipY: a vertical flip alone is stored as 2. An existing entry is
  // replaced below, so a direction occurs only once in the list.
  int flips = flipX | flipY << 1;
  for (auto& [known, old] : facingFlips_)
    if (known == direction) {
      old = flips;
      return;
    }
  facingFlips_.emplace_back(direction, flips);
}

// A direction without an entry changes the facing and leaves both flips as they are.
int FlxSprite::set_facing(int value) {
  for (auto [direction, flips] : facingFlips_)
    if (direction == value) {
      flipX = (flips & 1) != 0;
      flipY = (flips & 2) != 0;
      break;  // a script's setter may have changed the list
    }
  return facing.value = value;
}

// ---- Update and drawing

void FlxSprite::update(double elapsed) {
  FlxObject::update(elapsed);
  updateAnimation(elapsed);
}

void FlxSprite::updateAnimation(double elapsed) {
  // If the current animation has several frames, gives the sprite its own copy of the shared animations: an animation
  // that is updated can't be shared. An animation with one frame needs no updates.
  if (model_ && currentAnimation() && currentAnimation()->numFrames > 1) get_animation();
  if (animation.value) animation.value->update(elapsed);
}

void FlxSprite::draw() {
  if (alpha.value == 0 || !visibleFrame_ || visibleFrame_->type == FlxFrameType::EMPTY) return;
  Array<Ref<FlxCamera>> targets = get_cameras();
  for (int i = 0; targets && i < targets.length(); ++i) {
    Ref<FlxCamera> camera = targets[i];
    if (camera && camera->visible && camera->exists && isOnScreen(camera)) drawComplex(camera);
  }
}

void FlxSprite::drawComplex(FlxCamera* camera) {
  // computeTransform() uses the visible frame without a check of its own.
  if (!visibleFrame_) return;
  const Ref<FlxMatrix> matrix = _matrix;
  computeTransform(matrix, camera);
  drawVisibleFrame(matrix, camera);
}

void FlxSprite::drawVisibleFrame(FlxMatrix* matrix, FlxCamera* camera) {
  const Ref<FlxFrame> shown = visibleFrame_;
  // Asks isShared() first, because accessing the transform would give the sprite its own copy.
  // Null stands for unchanged colours.
  camera->drawPixels(shown, nullptr, matrix, colorTransform.isShared() ? nullptr : colorTransform.get(), blend,
                     antialiasing, shaderEnabled ? shader.value.get() : nullptr);
}

void FlxSprite::computeTransform(FlxMatrix* matrix, FlxCamera* camera) {
  const animation::FlxAnimation* played = currentAnimation();
  // A flip of the sprite and a flip of its animation cancel each other out.
  visibleFrame_->prepareMatrix(matrix, 0, flipX != (played && played->flipX), flipY != (played && played->flipY));
  appendTransform(matrix, camera);
  doAdditionalMatrixStuff(matrix, camera);
}

// Empty hook. It runs after position, scale and angle have been applied, so what it appends acts
// in the camera's view.
void FlxSprite::doAdditionalMatrixStuff(FlxMatrix*, FlxCamera*) {}

// Calls the overridable methods first. Any of them may change the sprite, so the compiler has to reload the fields from
// memory after each such call. After the last call, it can keep them in CPU registers.
void FlxSprite::appendTransform(FlxMatrix* matrix, FlxCamera* camera) {
  const Ref<FlxBasePoint> point = getScreenPosition(_point, camera);
  const bool wholePixels = isPixelPerfectRender(camera), ownTurn = hasOwnTurn();
  // Frames with baked rotations already show the angle, so the matrix isn't turned as well.
  const bool turned = angle.value != 0 && bakedRotationAngle <= 0;
  if (turned) updateTrig();
  // peek() reads the points without giving the sprite its own copies.
  const FlxBasePoint &pivot = origin.peek(), &shift = frameOffset.peek(), &factor = scale.peek(), &away = offset.peek();
  double shiftX = shift.x, shiftY = shift.y;
  // Turns the shift in advance, so that it ends up at frameOffsetAngle once the whole matrix is
  // turned by "angle". For a shift of (10, 0), frameOffsetAngle 0 and angle 90, it becomes (0,
  // -10) here, and the later turn by 90 makes it (10, 0) again. The pair is needed because both
  // results use the old shiftX.
  if (frameOffsetAngle && *frameOffsetAngle != angle && (shiftX != 0 || shiftY != 0)) {
    double radians = (*frameOffsetAngle - angle) * kRadians, c = std::cos(radians), s = std::sin(radians);
    std::tie(shiftX, shiftY) = std::pair(shiftX * c - shiftY * s, shiftX * s + shiftY * c);
  }
  // Place of the origin in the camera's view. Rounding this point, not the matrix, leaves scale
  // and angle exact.
  double atX = point->x + pivot.x - away.x, atY = point->y + pivot.y - away.y;
  if (wholePixels) {
    atX = std::floor(atX);
    atY = std::floor(atY);
  }
  FlxMatrix& m = *matrix;
  // The order matters: the origin goes to (0, 0), so that scaling and turning happen about it, and
  // is then moved to its place on the screen.
  m.translate(-pivot.x - shiftX, -pivot.y - shiftY);
  m.scale(factor.x, factor.y);
  // Calls turn() only if hasOwnTurn() asks for it; otherwise the same rotation is applied
  // directly, with the values that updateTrig() refreshed above.
  if (ownTurn)
    turn(matrix);
  else if (turned)
    m.rotateWithTrig(_cosAngle, _sinAngle);
  m.translate(atX, atY);
}

void FlxSprite::turn(FlxMatrix* matrix) {
  if (angle.value == 0 || bakedRotationAngle > 0) return;
  updateTrig();
  matrix->rotateWithTrig(_cosAngle, _sinAngle);
}

// Computes sine and cosine once per change of the angle, however many cameras show the sprite.
void FlxSprite::updateTrig() {
  if (!_angleChanged) return;
  _sinAngle = std::sin(angle * kRadians);
  _cosAngle = std::cos(angle * kRadians);
  _angleChanged = false;
}

// ---- Bounds and pixels

Ref<FlxRect> FlxSprite::getScreenBounds(Ref<FlxRect> newRect, FlxCamera* camera) {
  Ref<FlxCamera> fallback;
  if (!camera) camera = (fallback = get_camera()).get();
  if (!newRect) newRect = FlxRect::get();
  FlxMatrix& m = *boundsMatrix;
  // appendTransform() only adds to a matrix, so the shared one has to start as identity.
  m.setTo(1, 0, 0, 1, 0, 0);
  appendTransform(boundsMatrix, camera);
  // The frame's two sides after the transform; negative parts extend the box to the left or
  // upwards. A 100 x 50 frame turned by 90 degrees has ax 0, bx 100, cy -50, dy 0: the box starts
  // at tx - 50 and is 50 wide and 100 high. Flips and clipRect are not considered.
  double ax = m.a * frameWidth, bx = m.b * frameWidth, cy = m.c * frameHeight, dy = m.d * frameHeight;
  newRect->x = m.tx + std::min(ax, 0.0) + std::min(cy, 0.0);
  newRect->y = m.ty + std::min(bx, 0.0) + std::min(dy, 0.0);
  newRect->width = std::abs(ax) + std::abs(cy);
  newRect->height = std::abs(bx) + std::abs(dy);
  return newRect;
}

bool FlxSprite::isOnScreen(FlxCamera* camera) {
  Ref<FlxCamera> fallback;
  if (!camera) camera = (fallback = get_camera()).get();
  if (!camera) return false;
  Ref<FlxRect> seen = getScreenBounds(bounds, camera);
  // A null result falls back to the rectangle that was passed in.
  return camera->containsRect(seen ? seen : bounds);
}

Ref<FlxRect> FlxSprite::getRotatedBounds(Ref<FlxRect> newRect) {
  Ref<FlxRect> box = getHitbox(std::move(newRect));
  return box->getRotatedBounds(angle, FlxPoint::weak(origin->x, origin->y), box);
}

// Inverts the sprite's transform to find the pixel that is drawn at the point.
bool FlxSprite::pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask, FlxCamera* camera) {
  Ref<FlxCamera> fallback;
  if (!camera) camera = (fallback = get_camera()).get();
  // Read before putWeak(), which may return the point to the pool for reuse.
  double px = point->x, py = point->y;
  point->putWeak();
  Ref<BitmapData> bitmap = visibleFrame_ && visibleFrame_->parent ? visibleFrame_->parent->bitmap.value : nullptr;
  if (!bitmap || !camera) return false;
  FlxMatrix& m = *boundsMatrix;
  computeTransform(boundsMatrix, camera);
  m.invert();
  // Converts the world position to the camera's view, the space in which the matrix places the
  // sprite.
  px -= camera->scroll->x;
  py -= camera->scroll->y;
  double u = std::floor(m.pointX(px, py)), v = std::floor(m.pointY(px, py));
  // Keeps the lookup inside the frame, as the next pixels of the sheet can belong to other frames.
  if (u < 0 || v < 0 || u >= visibleFrame_->frame->width || v >= visibleFrame_->frame->height) return false;
  uint32_t pixel =
      bitmap->getPixel32(static_cast<int>(visibleFrame_->frame->x + u), static_cast<int>(visibleFrame_->frame->y + v));
  // Compares the alpha that is seen: a pixel of 200 in a sprite with alpha 0.5 counts as 100.
  return static_cast<int>((pixel >> 24) * alpha) >= mask;
}

// Draws the brush into this sprite's bitmap, so the change also shows in other sprites that use
// the same graphic.
void FlxSprite::stamp(FlxSprite* brush, int x, int y) {
  Ref<BitmapData> canvas = get_pixels();
  // Called for its effect: a brush that draws its bitmap lazily has to update it before its
  // visible frame is read.
  if (brush) brush->get_pixels();
  FlxFrame* shown = brush ? brush->visibleFrame_.get() : nullptr;
  if (!canvas || !shown || !shown->parent || !shown->parent->bitmap) return;
  const FlxRect& part = *shown->frame;
  // Cuts the frame out of its sheet, since draw() takes a whole bitmap and would paint the
  // neighbouring frames too.
  auto picture = make<BitmapData>(static_cast<int>(part.width), static_cast<int>(part.height), true, 0);
  picture->copyPixels(shown->parent->bitmap.value, make<Rectangle>(part.x, part.y, part.width, part.height),
                      make<openfl::geom::Point>());
  Ref<FlxMatrix> matrix = make<FlxMatrix>();
  shown->prepareMatrix(matrix, 0, brush->flipX, brush->flipY);
  // Same order as in appendTransform(): scale and turn about the brush's origin, then move. The
  // target is relative to the current frame's place in the sheet: for a frame at 64, x 5 and a
  // brush origin of 8, the origin lands at 77.
  matrix->translate(-brush->origin->x, -brush->origin->y);
  matrix->scale(brush->scale->x, brush->scale->y);
  brush->turn(matrix);
  matrix->translate(x + frame->frame->x + brush->origin->x, y + frame->frame->y + brush->origin->y);
  canvas->draw(picture.get(), matrix, brush->colorTransform.get(), brush->blend, nullptr, brush->antialiasing);
}

// Works on the whole bitmap, not just the current frame, and the positions are bitmap coordinates.
// Without fetchPositions the result is null; without a bitmap the list stays empty.
Array<Ref<FlxBasePoint>> FlxSprite::replaceColor(int color, int newColor, bool fetchPositions) {
  Array<Ref<FlxBasePoint>> positions = fetchPositions ? Array<Ref<FlxBasePoint>>::make() : nullptr;
  Ref<BitmapData> bitmap = get_pixels();
  uint32_t* pixel = bitmap ? bitmap->pixels() : nullptr;
  if (!pixel) return positions;
  for (int row = 0; row < bitmap->height; ++row)
    for (int column = 0; column < bitmap->width; ++column, ++pixel) {
      // Compares all 32 bits, so a pixel with the same colour but another alpha is not replaced.
      if (*pixel != static_cast<uint32_t>(color)) continue;
      *pixel = static_cast<uint32_t>(newColor);
      if (positions) positions.push(FlxPoint::get(column, row));
    }
  // The pixels were written through a raw pointer, so the bitmap has to be told about the change.
  bitmap->markDirty();
  return positions;
}

}  // namespace flixel

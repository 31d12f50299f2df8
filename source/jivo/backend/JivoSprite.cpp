/*
 * Lets one sprite show either ordinary frames or an atlas animation. Once loadSprite() has set
 * animateAtlas, animation calls, updates and drawing are directed to that inner sprite, while this
 * one keeps the position, scale and colours and copies them over before each drawing. beatHit()
 * and update() start animations through playAnim(), which also applies the offset of the
 * animation. The zoom methods let the sprite follow just a part of the camera's zoom, and they
 * adjust drawing, position and culling separately.
 */
#include "jivo/backend/JivoSprite.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/utils/Assets.h"

namespace jivo::backend {
namespace {

using flixel::animation::FlxAnimation;
using flixel::math::FlxPoint;

double mix(double from, double to, double share) { return from + (to - from) * share; }

// Returns the scale that makes a sprite follow only a part of the camera's zoom: "factor" is from 0 (none) to 1 (all).
double zoomShare(double zoom, double factor) { return mix(1, zoom, factor) / zoom; }

}  // namespace

void JivoSprite::construct(double x, double y, const Value& simpleGraphic) {
  FlxSkewedSprite::construct(x, y);
  if (simpleGraphic.isString())
    loadSprite(simpleGraphic.toString());
  else if (!simpleGraphic.isNull())
    loadGraphic(simpleGraphic);
  // Spares flixel the motion calculation for sprites that stand still. onPropertySet() switches it
  // on again.
  moves = false;
}

void JivoSprite::loadSprite(const String& path, bool, const String&) {
  // An atlas is recognised by an Animation.json in the folder that is named like the path without
  // its extension. Anything else is loaded as ordinary frames.
  String folder = assets::AssetPathParts(path.view()).withoutExtension;
  if (!openfl::utils::Assets::exists(folder + "/Animation.json"_s)) {
    frames = assets::Paths::getFrames(path, true);
    return;
  }
  Ref<FlxAnimate> atlas = make<FlxAnimate>(x, y, folder);
  // The fields change after a successful load, so a broken atlas leaves the previous one in use.
  if (!atlas->anim) return;
  atlasPath = folder;
  // No animation has been requested from the new atlas yet, so getAnimName() returns null until
  // playAnim() is called, although the main timeline is already running.
  atlasPlayingAnim = nullptr;
  if (animateAtlas) animateAtlas->destroy();
  animateAtlas = atlas;
}

Ref<JivoSprite> JivoSprite::copyFrom(const Ref<JivoSprite>& source) {
  Ref<JivoSprite> copy = make<JivoSprite>();
  copy->setPosition(source->x, source->y);
  // The frames and the atlas have to be in place before the animations are copied: setting the
  // frames of a flixel sprite discards its animations, and the atlas brings its own controller.
  copy->frames = source->frames;
  if (source->animateAtlas && source->atlasPath) copy->loadSprite(source->atlasPath);
  copy->animation->copyFrom(source->animation);
  if (copy->animateAtlas) copy->animateAtlas->anim->copyFrom(source->animateAtlas->anim);
  copy->visible = source->visible;
  copy->alpha = source->alpha;
  copy->antialiasing = source->antialiasing;
  copy->scale->copyFrom(source->scale);
  copy->scrollFactor->copyFrom(source->scrollFactor);
  copy->skew->copyFrom(source->skew);
  copy->transformMatrix = source->transformMatrix;
  copy->matrixExposed = source->matrixExposed;
  // addOffset() takes a new point for the copy. With shared points, destroy() of both sprites
  // would put the same point back into the pool twice.
  for (const auto& [anim, animOffset] : source->animOffsets)
    if (animOffset) copy->addOffset(anim, animOffset->x, animOffset->y);
  return copy;
}

void JivoSprite::destroy() {
  if (animateAtlas) animateAtlas->destroy();
  animateAtlas = nullptr;
  if (animOffsets)
    for (const auto& [anim, animOffset] : animOffsets)
      if (animOffset) animOffset->put();
  // Null also marks the sprite as destroyed for playAnim().
  animOffsets = nullptr;
  FlxSkewedSprite::destroy();
}

// ---- Animations

// Does nothing after destroy(), because beatHit(), which calls playAnim(), may still be called then.
void JivoSprite::playAnim(const String& animName, Null<bool> force, const String& context, bool reversed, int frame) {
  if (!animName || !animationController() || !animOffsets) return;
  // Without an atlas, an unknown name is ignored and the current animation goes on, except in
  // debug mode. With an atlas the controller decides, as it can also play symbols by name.
  if (!animateAtlas && !hasAnimation(animName) && !debugMode) return;
  // When the caller leaves "force" open, the animation's own data decides; without data it is
  // false.
  if (!force) {
    Record data = animDatas.get(animName);
    force = data && data.get<bool>("forced"_s);
  }
  animationController()->play(animName, *force, reversed, frame);
  if (animateAtlas) atlasPlayingAnim = animName;
  // An animation without an offset resets it to 0, otherwise the one of the previous animation
  // would remain.
  if (Ref<FlxBasePoint> animOffset = animOffsets.get(animName))
    frameOffset->set(animOffset->x, animOffset->y);
  else
    frameOffset->set(0, 0);
  lastAnimContext = context;
}

void JivoSprite::update(double elapsed) {
  FlxSkewedSprite::update(elapsed);
  if (animateAtlas) animateAtlas->update(elapsed);
  if (debugMode || !isAnimFinished()) return;
  String finished = getAnimName();
  // When "idle" ends, "idle-loop" follows if it exists. The name is built once for each ended
  // animation and kept in follower_, because this code runs in every update while the animation
  // stays finished.
  if (finished != ended_) follower_ = (ended_ = finished) ? finished + "-loop"_s : String();
  // Passes on the context, so that the follow-up counts as started for the same reason as the
  // animation before it.
  if (hasAnimation(follower_)) playAnim(follower_, {}, lastAnimContext);
}

// The one place that chooses between the two controllers. The result can be null, which
// playAnim(), hasAnimation() and isAnimFinished() check for.
Ref<flixel::animation::FlxAnimationController> JivoSprite::animationController() const {
  if (animateAtlas) return animateAtlas->anim;
  return animation;
}

Ref<FlxAnimation> JivoSprite::getAnim(const String& name) { return animationController()->getByName(name); }
String JivoSprite::getAnimName() {
  return animateAtlas ? atlasPlayingAnim : animation ? animation->name.get() : String();
}
// Symbols of the atlas count as animations, because FlxAnim::play() accepts their names, too.
bool JivoSprite::hasAnimation(const String& animName) {
  if (!animationController() || !animName) return false;
  return animationController()->exists(animName) ||
         (animateAtlas && animateAtlas->anim->symbolDictionary.exists(animName));
}
Array<String> JivoSprite::getNameList() { return animationController()->getNameList(); }
void JivoSprite::removeAnimation(const String& name) { animationController()->remove(name); }
void JivoSprite::stopAnimation() { animateAtlas ? animationController()->pause() : animationController()->stop(); }
// A sprite without a controller counts as finished, so code that waits for the end doesn't wait
// forever.
bool JivoSprite::isAnimFinished() { return !animationController() || animationController()->finished; }

bool JivoSprite::isAnimAtEnd() {
  Ref<FlxAnimation> playing = animationController()->curAnim;
  // A reversed animation ends at 0. One with 8 frames that plays forwards ends at 7.
  return playing && playing->curFrame == (playing->reversed ? 0 : playing->numFrames - 1);
}
bool JivoSprite::isAnimReversed() {
  Ref<FlxAnimation> playing = animationController()->curAnim;
  return playing && playing->reversed;
}

void JivoSprite::addOffset(const String& name, double x, double y) { animOffsets.set(name, FlxPoint::get(x, y)); }

// If one of the names has no offset, null is stored for the other. playAnim(), copyFrom() and
// destroy() test for such entries.
void JivoSprite::switchOffset(const String& anim1, const String& anim2) {
  Ref<FlxBasePoint> first = animOffsets.get(anim1);
  animOffsets.set(anim1, animOffsets.get(anim2));
  animOffsets.set(anim2, first);
}

// An existing offset is returned as the stored object, so changing it changes the animation's
// offset. The substitute for a missing one isn't stored, and changes to it have no effect here.
Ref<FlxBasePoint> JivoSprite::getAnimOffset(const String& name) {
  Ref<FlxBasePoint> animOffset = animOffsets.get(name);
  return animOffset ? animOffset : FlxPoint::weak();
}

void JivoSprite::beatHit(int curBeat) {
  // With interval 2 and offset 1 the odd beats match, as (1 + 1) % 2 is 0. The sum is calculated
  // in 64 bits so that it can't overflow, and an interval below 1 is treated as 1 to avoid a
  // division by zero.
  if (beatAnims.isEmpty() || (int64_t{curBeat} + beatOffset) % std::max<int>(beatInterval, 1) != 0) return;
  if (skipNegativeBeats && curBeat < 0) return;
  int count = beatAnims.length(), index = countedBeat % count;
  countedBeat = static_cast<int>(countedBeat + 1u);  // wraps around on overflow
  // The counter can be negative, and so can the remainder: with 3 animations, -2 % 3 is -2, which
  // becomes index 1.
  Record next = beatAnims[index < 0 ? index + count : index];
  String anim = next.get<String>("name"_s);
  // An entry without a usable name acts as a pause: the counter has already moved on, but the
  // current animation continues.
  if (anim && anim != "null"_s && anim != "none"_s) playAnim(anim, next.get<Null<bool>>("forced"_s));
}

void JivoSprite::onPropertySet(const String& property, const Value&) {
  std::string_view name = property.view();
  // Compares just the beginning, so that "velocity.x" is recognised as well as "velocity".
  if (name.starts_with("velocity") || name.starts_with("acceleration")) moves = true;
}

// ---- Drawing

void JivoSprite::draw() {
  if (!animateAtlas) return FlxSkewedSprite::draw();
  // Repeated for each drawing, because scripts and tweens change this sprite and not the inner
  // one.
  copyAtlasValues();
  animateAtlas->draw();
}

void JivoSprite::copyAtlasValues() {
  FlxAnimate& atlas = *animateAtlas;
  atlas.colorTransform = nullptr;  // still this sprite's own object: setting atlas.alpha would change the sprite, too
  atlas.cameras = cameras;
  atlas.scrollFactor = scrollFactor;
  atlas.scale = scale;
  atlas.offset = offset;
  atlas.frameOffset = frameOffset;
  atlas.x = x;
  atlas.y = y;
  atlas.angle = angle;
  atlas.alpha = alpha;
  atlas.visible = visible;
  atlas.flipX = flipX;
  atlas.flipY = flipY;
  atlas.shader = shader;
  atlas.shaderEnabled = shaderEnabled;
  atlas.antialiasing = antialiasing;
  atlas.skew = skew;
  atlas.transformMatrix = transformMatrix;
  atlas.matrixExposed = matrixExposed;
  // Has to stay behind the assignment of alpha. FlxAnimate::draw() uses this object as the
  // outermost colours of the figure.
  atlas.colorTransform = colorTransform;
}

void JivoSprite::doAdditionalMatrixStuff(FlxMatrix* matrix, FlxCamera* camera) {
  FlxSkewedSprite::doAdditionalMatrixStuff(matrix, camera);
  if (!__shouldDoScaleProcedure()) return;
  // With zoom 2 and zoomFactor 0.5 the share is 1.5 / 2 = 0.75, and the camera's zoom turns it
  // into 1.5 on screen. The scaling is done about the middle of the view, so a sprite in the
  // centre stays there.
  double middleX = camera->width * 0.5, middleY = camera->height * 0.5, share = zoomShare(camera->zoom, zoomFactor);
  matrix->translate(-middleX, -middleY);
  matrix->scale(share, share);
  matrix->translate(middleX, middleY);
}

Ref<FlxBasePoint> JivoSprite::getScreenPosition(Ref<FlxBasePoint> result, FlxCamera* camera) {
  if (!__shouldDoScaleProcedure()) return FlxSkewedSprite::getScreenPosition(std::move(result), camera);
  double zoom = get_camera()->zoom, change = zoom / mix(initialZoom, zoom, zoomFactor);
  // The base class reads the scroll factor from the field, so it is changed for this one call and
  // then restored. With zoom 2, initialZoom 1 and zoomFactor 0.5 it is multiplied by 2 / 1.5.
  __oldScrollFactor->copyFrom(scrollFactor);
  scrollFactor->set(scrollFactor->x * change, scrollFactor->y * change);
  Ref<FlxBasePoint> position = FlxSkewedSprite::getScreenPosition(std::move(result), camera);
  scrollFactor->copyFrom(__oldScrollFactor);
  return position;
}

Ref<FlxRect> JivoSprite::getScreenBounds(Ref<FlxRect> newRect, FlxCamera* camera) {
  __doPreZoomScaleProcedure(camera);
  Ref<FlxRect> bounds = FlxSkewedSprite::getScreenBounds(std::move(newRect), camera);
  __doPostZoomScaleProcedure();
  return bounds;
}

void JivoSprite::__doPreZoomScaleProcedure(FlxCamera* camera) {
  // The decision is stored so that __doPostZoomScaleProcedure() restores the scale exactly when it
  // was changed here. The two calls must be paired and not nested, because a second call would
  // overwrite the saved scale.
  __skipZoomProcedure = !__shouldDoScaleProcedure();
  if (__skipZoomProcedure) return;
  double zoom = camera ? camera->zoom : get_camera()->zoom, change = mix(initialZoom, zoom, zoomFactor) * zoom;
  __oldScale->copyFrom(scale);
  scale->set(scale->x * change, scale->y * change);
}

void JivoSprite::__doPostZoomScaleProcedure() {
  if (!__skipZoomProcedure) scale->copyFrom(__oldScale);
}

// Uses the base class's getScreenBounds(). JivoSprite's version returns wrong bounds for most zoom values, so visible
// sprites would be culled.
bool JivoSprite::isOnScreen(FlxCamera* camera) {
  if (!__shouldDoScaleProcedure()) return FlxSkewedSprite::isOnScreen(camera);
  static const Ref<FlxRect> seen = make<FlxRect>();
  Ref<FlxCamera> view = camera ? Ref(camera) : get_camera();
  FlxSkewedSprite::getScreenBounds(seen, view);
  // Shrinks the bounds about the middle of the view as doAdditionalMatrixStuff() does with the
  // picture, so that culling matches what is drawn. In a view 1280 wide with a share of 0.75, a
  // left edge at 0 moves to 640 - 480 = 160.
  double middleX = view->width * 0.5, middleY = view->height * 0.5, share = zoomShare(view->zoom, zoomFactor);
  return view->containsRect(seen->set(middleX + (seen->x - middleX) * share, middleY + (seen->y - middleY) * share,
                                      seen->width * share, seen->height * share));
}

}  // namespace jivo::backend

/*
 * Draws shapes on a sprite's bitmap and offers helpers for position, masks, brightness and fading.
 * Each shape method passes a small function with the pen commands to draw(), which sets up line
 * and fill, runs the function on a temporary canvas and copies the result onto the bitmap. The
 * bitmap is changed in place, so later shapes lie on top of earlier ones. The wrap and bound
 * methods only move the sprite, and the fades run as tweens on its alpha.
 */
#include "flixel/util/FlxSpriteUtil.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/effects/FlxFlicker.h"
#include "flixel/tweens/misc/NumTween.h"
#include "flixel/util/FlxColor.h"
#include "flixel/util/FlxDirectionFlags.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Companions.h"
#include "openfl/display/Shape.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"

namespace flixel::util {

using openfl::display::BitmapData;
using openfl::display::Graphics;

// Replaces the pixels, alpha included, instead of blending: a transparent colour clears the
// bitmap.
Ref<FlxSprite> FlxSpriteUtil::fill(const Ref<FlxSprite>& sprite, int color) {
  Ref<BitmapData> picture = sprite->pixels;
  picture->fillRect(picture->rect, color);
  return sprite;
}

// Common path of all shape methods. "shape" receives the pen after line and fill are set, so it
// only has to give the outline. Without "lineStyle" there is no outline; a record that lacks a
// colour or thickness gets black or 1.
template <class Shape>
Ref<FlxSprite> FlxSpriteUtil::draw(const Ref<FlxSprite>& sprite, int fillColor, const Record& lineStyle,
                                   const Record& drawStyle, Shape shape) {
  auto canvas = make<openfl::display::Shape>();
  Ref<Graphics> pen = canvas->graphics;
  if (lineStyle) {
    FlxColor color = lineStyle.get<int>("color"_s, FlxColor::BLACK);
    pen->lineStyle(lineStyle.get<double>("thickness"_s, 1), color.rgb(), color.alphaFloat());
  }
  // A colour with alpha 0 means no fill, which is how drawLine passes 0. The default -1 of other
  // shapes is 0xffffffff, opaque white.
  if (FlxColor(fillColor).alpha() > 0) pen->beginFill(FlxColor(fillColor).rgb(), FlxColor(fillColor).alphaFloat());
  shape(*pen);
  pen->endFill();
  Ref<BitmapData> picture = sprite->pixels;
  if (drawStyle)
    picture->draw(canvas.get(), drawStyle.get<Ref<openfl::geom::Matrix>>("matrix"_s),
                  drawStyle.get<Ref<openfl::geom::ColorTransform>>("colorTransform"_s),
                  drawStyle["blendMode"_s].to<Null<int>>(), drawStyle.get<Ref<openfl::geom::Rectangle>>("clipRect"_s),
                  drawStyle.get<bool>("smoothing"_s));
  else
    picture->draw(canvas.get());
  return sprite;
}

Ref<FlxSprite> FlxSpriteUtil::drawLine(const Ref<FlxSprite>& sprite, double startX, double startY, double endX,
                                       double endY, const Record& lineStyle, const Record& drawStyle) {
  // A line without a style would be invisible, so it gets a white one here. A given record is used
  // as it is, and draw() then takes black if it has no colour.
  Record line = lineStyle ? lineStyle : Record{{"thickness", 1}, {"color", FlxColor::WHITE}};
  return draw(sprite, 0, line, drawStyle, [&](Graphics& pen) {
    pen.moveTo(startX, startY);
    pen.lineTo(endX, endY);
  });
}

// Quadratic curve that is pulled towards the control point without usually touching it. A fill
// covers the area between the curve and the straight line from its end to its start.
Ref<FlxSprite> FlxSpriteUtil::drawCurve(const Ref<FlxSprite>& sprite, double startX, double startY, double endX,
                                        double endY, double controlX, double controlY, int fillColor,
                                        const Record& lineStyle, const Record& drawStyle) {
  Record line = lineStyle ? lineStyle : Record{{"thickness", 1}, {"color", FlxColor::WHITE}};
  return draw(sprite, fillColor, line, drawStyle, [&](Graphics& pen) {
    pen.moveTo(startX, startY);
    pen.curveTo(controlX, controlY, endX, endY);
  });
}

Ref<FlxSprite> FlxSpriteUtil::drawRect(const Ref<FlxSprite>& sprite, double x, double y, double width, double height,
                                       int fillColor, const Record& lineStyle, const Record& drawStyle) {
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) { pen.drawRect(x, y, width, height); });
}

// "ellipseWidth" and "ellipseHeight" are the full size of the corner ellipses, so 20 rounds a
// corner by 10. drawRoundRectComplex takes radii instead.
Ref<FlxSprite> FlxSpriteUtil::drawRoundRect(const Ref<FlxSprite>& sprite, double x, double y, double width,
                                            double height, double ellipseWidth, double ellipseHeight, int fillColor,
                                            const Record& lineStyle, const Record& drawStyle) {
  return draw(sprite, fillColor, lineStyle, drawStyle,
              [&](Graphics& pen) { pen.drawRoundRect(x, y, width, height, ellipseWidth, ellipseHeight); });
}

Ref<FlxSprite> FlxSpriteUtil::drawRoundRectComplex(const Ref<FlxSprite>& sprite, double x, double y, double width,
                                                   double height, double topLeftRadius, double topRightRadius,
                                                   double bottomLeftRadius, double bottomRightRadius, int fillColor,
                                                   const Record& lineStyle, const Record& drawStyle) {
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) {
    pen.drawRoundRectComplex(x, y, width, height, topLeftRadius, topRightRadius, bottomLeftRadius, bottomRightRadius);
  });
}

Ref<FlxSprite> FlxSpriteUtil::drawCircle(const Ref<FlxSprite>& sprite, double x, double y, double radius, int fillColor,
                                         const Record& lineStyle, const Record& drawStyle) {
  // Each negative value is replaced on its own, so a circle can be centred in one direction and
  // placed freely in the other. A centre left of or above the bitmap can't be requested.
  if (x < 0) x = sprite->frameWidth / 2.0;
  if (y < 0) y = sprite->frameHeight / 2.0;
  // Half of the line lies outside the radius, so its thickness is taken off the diameter. For a
  // 100 by 60 frame and thickness 4, the radius is (60 - 4) / 2 = 28, and the line ends at 30, the
  // edge of the frame.
  if (radius < 0)
    radius = (std::min(sprite->frameWidth, sprite->frameHeight) -
              (lineStyle ? lineStyle.get<double>("thickness"_s, 1) : 0)) /
             2;
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) { pen.drawCircle(x, y, radius); });
}

// Here x and y are the top left corner of the ellipse's box, not the centre as in drawCircle.
Ref<FlxSprite> FlxSpriteUtil::drawEllipse(const Ref<FlxSprite>& sprite, double x, double y, double width, double height,
                                          int fillColor, const Record& lineStyle, const Record& drawStyle) {
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) { pen.drawEllipse(x, y, width, height); });
}

// The tip points up and the base is as wide as the triangle is high: at 0, 0 with height 10, the
// corners are (5, 0), (10, 10) and (0, 10).
Ref<FlxSprite> FlxSpriteUtil::drawTriangle(const Ref<FlxSprite>& sprite, double x, double y, double height,
                                           int fillColor, const Record& lineStyle, const Record& drawStyle) {
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) {
    pen.moveTo(x + height / 2, y);
    pen.lineTo(x + height, y + height);
    pen.lineTo(x, y + height);
    pen.lineTo(x + height / 2, y);
  });
}

Ref<FlxSprite> FlxSpriteUtil::drawPolygon(const Ref<FlxSprite>& sprite, const Array<Ref<math::FlxBasePoint>>& vertices,
                                          int fillColor, const Record& lineStyle, const Record& drawStyle) {
  if (!vertices || vertices.isEmpty()) return sprite;
  return draw(sprite, fillColor, lineStyle, drawStyle, [&](Graphics& pen) {
    pen.moveTo(vertices[0]->x, vertices[0]->y);
    // Runs backwards so that it ends at the first vertex and closes the outline: three vertices
    // are visited as 0, 2, 1, 0.
    for (int i = vertices.length() - 1; i >= 0; --i) pen.lineTo(vertices[i]->x, vertices[i]->y);
  });
}

// Moves a sprite only once it is completely out of view, and places it just outside the opposite
// edge. With a view from 0 to 640 and width 20, x = -21 becomes 640. The comparisons are strict,
// so the new position doesn't trigger the opposite case on the next call.
void FlxSpriteUtil::cameraWrap(const Ref<FlxSprite>& sprite, const Ref<FlxCamera>& camera, int edges) {
  Ref<FlxCamera> view = camera ? camera : FlxG::camera;
  double left = view->viewLeft, right = view->viewRight, top = view->viewTop, bottom = view->viewBottom;
  using Side = FlxDirectionFlags;
  if (edges & Side::LEFT && sprite->x + sprite->width < left)
    sprite->x = right;
  else if (edges & Side::RIGHT && sprite->x > right)
    sprite->x = left - sprite->width;
  if (edges & Side::UP && sprite->y + sprite->height < top)
    sprite->y = bottom;
  else if (edges & Side::DOWN && sprite->y > bottom)
    sprite->y = top - sprite->height;
}

// Same scheme as cameraWrap, but with the fixed area from 0 to the game's size, whatever the
// camera shows.
Ref<FlxSprite> FlxSpriteUtil::screenWrap(const Ref<FlxSprite>& sprite, bool left, bool right, bool top, bool bottom) {
  if (left && sprite->x + sprite->width < 0)
    sprite->x = FlxG::width;
  else if (right && sprite->x > FlxG::width)
    sprite->x = -sprite->width;
  if (top && sprite->y + sprite->height < 0)
    sprite->y = FlxG::height;
  else if (bottom && sprite->y > FlxG::height)
    sprite->y = -sprite->height;
  return sprite;
}

void FlxSpriteUtil::cameraBound(const Ref<FlxSprite>& sprite, const Ref<FlxCamera>& camera, int edges) {
  Ref<FlxCamera> view = camera ? camera : FlxG::camera;
  using Side = FlxDirectionFlags;
  // The order matters for a sprite larger than the view: the right and bottom limits are applied
  // last and win. With a view from 0 to 100 and width 150, x ends at -50 or less.
  if (edges & Side::LEFT) sprite->x = std::max<double>(sprite->x, view->viewLeft);
  if (edges & Side::RIGHT) sprite->x = std::min<double>(sprite->x, view->viewRight - sprite->width);
  if (edges & Side::UP) sprite->y = std::max<double>(sprite->y, view->viewTop);
  if (edges & Side::DOWN) sprite->y = std::min<double>(sprite->y, view->viewBottom - sprite->height);
}

// The spacing is measured from position to position, not between edges, so sizes don't count:
// start 10 and spacing 30 give 10, 40, 70. A missing spacing is 0.
void FlxSpriteUtil::space(const Array<Ref<FlxObject>>& objects, double startX, double startY,
                          Null<double> horizontalSpacing, Null<double> verticalSpacing) {
  for (int i = 0; i < objects.length(); ++i)
    objects[i]->setPosition(startX + i * horizontalSpacing.value_or(0), startY + i * verticalSpacing.value_or(0));
}

Ref<FlxSprite> FlxSpriteUtil::alphaMaskFlxSprite(const Ref<FlxSprite>& sprite, const Ref<FlxSprite>& mask,
                                                 const Ref<FlxSprite>& output) {
  // Works on a clone, so that the bitmap of "sprite" keeps its own alpha.
  Ref<BitmapData> picture = sprite->get_pixels()->clone(), form = mask->pixels;
  using openfl::display::BitmapDataChannel;
  // Replaces the alpha instead of multiplying it. Pixels beyond the mask's size keep the alpha
  // they had.
  picture->copyChannel(form, form->rect, make<openfl::geom::Point>(), BitmapDataChannel::ALPHA,
                       BitmapDataChannel::ALPHA);
  output->pixels = picture;
  return output;
}

// The two temporary sprites serve only to turn the images into bitmaps.
Ref<FlxSprite> FlxSpriteUtil::alphaMask(const Ref<FlxSprite>& output, const Value& source, const Value& mask) {
  return alphaMaskFlxSprite(make<FlxSprite>(0, 0, source), make<FlxSprite>(0, 0, mask), output);
}

Ref<effects::FlxFlicker> FlxSpriteUtil::flicker(const Ref<FlxObject>& object, double duration, double interval,
                                                bool endVisibility, bool forceRestart,
                                                const Function& completionCallback, const Function& progressCallback) {
  return effects::FlxFlicker::flicker(object, duration, interval, endVisibility, forceRestart, completionCallback,
                                      progressCallback);
}
bool FlxSpriteUtil::isFlickering(const Ref<FlxObject>& object) { return effects::FlxFlicker::isFlickering(object); }
void FlxSpriteUtil::stopFlickering(const Ref<FlxObject>& object) { effects::FlxFlicker::stopFlickering(object); }

Ref<FlxSprite> FlxSpriteUtil::setBrightness(const Ref<FlxSprite>& sprite, double brightness) {
  // Scales the colours down and, for positive values, adds the shift. At 0.5, a channel of 100
  // becomes 100 * 0.5 + 127.5 = 177.5; at -0.5 it becomes 50.
  double shift = std::clamp(brightness, -1.0, 1.0) * 255, rest = 1 - std::fabs(shift) / 255;
  sprite->setColorTransform(rest, rest, rest, sprite->alpha, std::max(shift, 0.0), std::max(shift, 0.0),
                            std::max(shift, 0.0));
  return sprite;
}

// Starts from the present alpha and hands each value of the tween to set_alpha. The duration is
// the same however small the change is.
static Ref<tweens::misc::NumTween> fade(const Ref<FlxSprite>& sprite, double to, double duration,
                                        const Function& onComplete) {
  return tweens::FlxTween::num(sprite->alpha, to, duration, {{"onComplete", onComplete}},
                               Function(sprite, &FlxSprite::set_alpha));
}

Ref<tweens::misc::NumTween> FlxSpriteUtil::fadeIn(const Ref<FlxSprite>& sprite, double duration, bool resetAlpha,
                                                  const Function& onComplete) {
  // Must come before fade(), which reads the alpha as its start value. Without the reset, a sprite
  // that is already opaque shows no change.
  if (resetAlpha) sprite->alpha = 0;
  return fade(sprite, 1, duration, onComplete);
}

Ref<tweens::misc::NumTween> FlxSpriteUtil::fadeOut(const Ref<FlxSprite>& sprite, double duration,
                                                   const Function& onComplete) {
  return fade(sprite, 0, duration, onComplete);
}

}  // namespace flixel::util

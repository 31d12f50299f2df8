/*
 * Simulates a sky of stars and redraws it into the sprite's bitmap: update() moves the stars and
 * picks their colours, draw() clears the bitmap and has paint() plot them. The base class owns the
 * stars, the colours and the speed limits; the 2D and 3D classes supply scatter() and move(), and
 * 3D also replaces paint() to draw streaks. Their construct() must set the speed limits before
 * calling the base one, because that already scatters the stars at random speeds.
 */
#include "flixel/addons/display/FlxStarField.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"

namespace flixel::addons::display {

using openfl::display::BitmapData;
using util::FlxColor;

void FlxStarField::construct(int x, int y, int wide, int high, int starAmount) {
  FlxSprite::construct(x, y);
  // Comes before the stars are made, because scatter() places them by frameWidth and frameHeight.
  makeGraphic(wide > 0 ? wide : FlxG::width, high > 0 ? high : FlxG::height, bgColor, true);
  setStarDepthColors(5);
  for (int i = 0; i < std::clamp(starAmount, 0, 100000); ++i) {
    stars_.push_back(make<FlxStar>());
    scatter(*stars_.back());
  }
}

void FlxStarField::destroy() {
  stars_.clear();
  FlxSprite::destroy();
}

void FlxStarField::setStarDepthColors(int depth, int lowestColor, int highestColor) {
  colors_.clear();
  for (int color : FlxColor::gradient(lowestColor, highestColor, std::clamp(depth, 1, 256))) colors_.push_back(color);
}

void FlxStarField::setStarSpeed(double min, double max) {
  minSpeed_ = min;
  maxSpeed_ = max;
  for (const Ref<FlxStar>& star : stars_) star->speed = speedByChance();
}

double FlxStarField::speedByChance() const { return FlxG::random->float_(minSpeed_, maxSpeed_); }

int FlxStarField::colorOf(const FlxStar& star) const {
  // The index dates from the last update(), so after a switch to fewer colours it may be too high
  // for a moment; clamping keeps the lookup in range.
  return colors_[std::clamp(star.index, 0, static_cast<int>(colors_.size()) - 1)];
}

void FlxStarField::update(double elapsed) {
  FlxSprite::update(elapsed);
  for (const Ref<FlxStar>& star : stars_) {
    move(*star, elapsed);
    // A speed of 250 within 100 to 400 gives 0.5, which with 5 colours is index 2. Equal limits
    // would divide by zero, so the stars then take the last colour.
    const double share = maxSpeed_ > minSpeed_ ? (star->speed - minSpeed_) / (maxSpeed_ - minSpeed_) : 1;
    star->index = static_cast<int>(std::lround(share * (static_cast<double>(colors_.size()) - 1)));
  }
}

void FlxStarField::paint(BitmapData* picture, const FlxStar& star) {
  picture->setPixel32(static_cast<int>(star.x), static_cast<int>(star.y), colorOf(star));
}

void FlxStarField::draw() {
  Ref<BitmapData> picture = pixels;
  if (!picture) return;
  picture->fillRect(picture->rect, bgColor);
  for (const Ref<FlxStar>& star : stars_) paint(picture, *star);
  FlxSprite::draw();
}

void FlxStarField2D::construct(int x, int y, int width, int height, int starAmount) {
  starVelocityOffset = FlxPoint::get(-1, 0);
  minSpeed_ = 100;
  maxSpeed_ = 400;
  FlxStarField::construct(x, y, width, height, starAmount);
}

void FlxStarField2D::scatter(FlxStar& star) {
  star.x = FlxG::random->float_(0, frameWidth);
  star.y = FlxG::random->float_(0, frameHeight);
  star.speed = speedByChance();
}

// A star that leaves the sky on one side reappears on the other.
void FlxStarField2D::move(FlxStar& star, double elapsed) {
  // floor() also handles negative positions and jumps of more than one width: with a size of 640,
  // -3 becomes 637 and 1300 becomes 20.
  auto wrap = [](double at, double size) { return at - std::floor(at / size) * size; };
  star.x = wrap(star.x + starVelocityOffset->x * star.speed * elapsed, frameWidth);
  star.y = wrap(star.y + starVelocityOffset->y * star.speed * elapsed, frameHeight);
}

void FlxStarField3D::construct(int x, int y, int wide, int high, int starAmount) {
  center = FlxPoint::get((wide > 0 ? wide : FlxG::width) / 2.0, (high > 0 ? high : FlxG::height) / 2.0);
  minSpeed_ = 0;
  maxSpeed_ = 200;
  FlxStarField::construct(x, y, wide, high, starAmount);
}

// Moves the star to a random position. x and y are its position on the screen at a distance of 1, relative to "center".
void FlxStarField3D::scatter(FlxStar& star) {
  star.d = FlxG::random->float_(0.05, 1);
  star.x = FlxG::random->float_(-0.5, 0.5) * frameWidth;
  star.y = FlxG::random->float_(-0.5, 0.5) * frameHeight;
  star.speed = speedByChance();
  // NAN marks a star without a previous position, so that paint() draws a dot instead of a streak
  // from its old place.
  star.prevX = star.prevY = NAN;
}

void FlxStarField3D::move(FlxStar& star, double elapsed) {
  star.prevX = center->x + star.x / star.d;
  star.prevY = center->y + star.y / star.d;
  // A speed of 200 shortens the distance by 0.5 per second. A star with x = 100 is drawn 100
  // pixels from the centre at d = 1 and 200 pixels at d = 0.5.
  star.d -= star.speed * elapsed / 400;
  const double atX = center->x + star.x / star.d, atY = center->y + star.y / star.d;
  if (star.d > 0.01 && atX >= 0 && atY >= 0 && atX < frameWidth && atY < frameHeight) return;
  scatter(star);
  star.d = 1;
}

// Draws a line from the star's previous position to the current one.
void FlxStarField3D::paint(BitmapData* picture, const FlxStar& star) {
  const double atX = center->x + star.x / star.d, atY = center->y + star.y / star.d;
  const bool fresh = !(star.prevX == star.prevX);
  const double dx = fresh ? 0 : star.prevX - atX, dy = fresh ? 0 : star.prevY - atY;
  // One step per pixel along the longer axis, from the current position back to the previous one:
  // offsets of 6 and 3 give 6 steps, thus 7 pixels.
  const int steps = std::clamp(static_cast<int>(std::max(std::fabs(dx), std::fabs(dy))), 0, 200);
  for (int i = 0; i <= steps; ++i) {
    const double share = steps ? static_cast<double>(i) / steps : 0;
    picture->setPixel32(static_cast<int>(atX + dx * share), static_cast<int>(atY + dy * share), colorOf(star));
  }
}

}  // namespace flixel::addons::display

/*
 * Simulates a cloth as a grid of points joined by threads and draws it as a textured triangle
 * mesh. setMesh() builds the points, threads, texture coordinates and triangles once, and update()
 * then moves the free points, pulls the threads back to length and passes the result to show().
 * Points are stored row by row, and pin(), show() and the triangle indices rely on that order.
 */
#include "flixel/addons/effects/FlxClothSprite.h"

#include <cmath>

namespace flixel::addons::effects {

using flixel::util::FlxDirectionFlags;

void FlxClothSprite::construct(double x, double y, const Value& simpleGraphic, int rows, int columns, bool crossing) {
  meshVelocity = FlxPoint::get(0, 300);
  FlxStrip::construct(x, y, simpleGraphic);
  // Needs the graphic loaded above, since the spacing comes from the frame's size. Note the order:
  // columns come first here, but rows come first in construct().
  setMesh(columns, rows, crossing);
}

void FlxClothSprite::destroy() {
  releasePoint(meshVelocity);
  points_.clear();
  threads_.clear();
  FlxStrip::destroy();
}

void FlxClothSprite::setMesh(int columns, int rows, bool crossing) {
  // At least 2, because the spacing is divided by the count minus 1. A frame 100 wide with 5
  // columns gets points 25 apart.
  columns_ = std::clamp(columns, 2, 64);
  rows_ = std::clamp(rows, 2, 64);
  points_.clear();
  threads_.clear();
  vertices.clear();
  uvtData.clear();
  indices.clear();
  const double wide = frameWidth / (columns_ - 1.0), high = frameHeight / (rows_ - 1.0);
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) {
      const int at = row * columns_ + column;
      const double px = column * wide, py = row * high;
      // The old position equals the current one, so the cloth starts at rest.
      points_.push_back({px, py, px, py, false});
      uvtData.push(column / (columns_ - 1.0));
      uvtData.push(row / (rows_ - 1.0));
      if (column > 0) threads_.push_back({at - 1, at, wide});
      if (row > 0) threads_.push_back({at - columns_, at, high});
      // Each point from the second row and column on closes the cell to its upper left, so 5 by 5
      // points give 16 cells of two triangles.
      if (column == 0 || row == 0) continue;
      const int left = at - 1, above = at - columns_, corner = above - 1;
      if (crossing) {
        threads_.push_back({corner, at, std::hypot(wide, high)});
        threads_.push_back({above, left, std::hypot(wide, high)});
      }
      for (int index : {corner, above, at, corner, at, left}) indices.push(index);
    }
  pin();
  show();
}

int FlxClothSprite::set_pinnedSide(int value) {
  pinnedSide.value = value;
  pin();
  return value;
}

void FlxClothSprite::pin() {
  for (size_t i = 0; i < points_.size(); ++i) {
    const int column = static_cast<int>(i) % columns_, row = static_cast<int>(i) / columns_;
    // A corner point belongs to two sides, so pinning either of them holds it.
    const int sides = (column == 0) * FlxDirectionFlags::LEFT | (column == columns_ - 1) * FlxDirectionFlags::RIGHT |
                      (row == 0) * FlxDirectionFlags::UP | (row == rows_ - 1) * FlxDirectionFlags::DOWN;
    points_[i].pinned = (sides & pinnedSide) != 0;
  }
}

void FlxClothSprite::update(double elapsed) {
  // Movement of the sprite. It is subtracted below, so that points that aren't pinned lag behind.
  const double movedX = x - last->x, movedY = y - last->y;
  FlxStrip::update(elapsed);
  // Largest step per frame in pixels: 200 at 60 frames per second allows about 3.3.
  const double limit = maxVelocity * elapsed;
  for (Point& p : points_) {
    if (p.pinned) continue;
    // Speed isn't stored: it is the distance covered since the previous frame, reduced by
    // friction, plus acceleration times the squared time.
    const double wayX = std::clamp((p.x - p.oldX) * meshFriction + meshVelocity->x * elapsed * elapsed, -limit, limit);
    const double wayY = std::clamp((p.y - p.oldY) * meshFriction + meshVelocity->y * elapsed * elapsed, -limit, limit);
    p.oldX = p.x;
    p.oldY = p.y;
    p.x += wayX - std::clamp(movedX, -limit, limit);
    p.y += wayY - std::clamp(movedY, -limit, limit);
  }
  // Correcting one thread stretches its neighbours again, so several passes are needed to come
  // close to all lengths.
  for (int i = 0; i < iterations; ++i)
    for (const Thread& thread : threads_) {
      Point &a = points_[thread.a], &b = points_[thread.b];
      const double dx = b.x - a.x, dy = b.y - a.y, distance = std::hypot(dx, dy);
      if (distance == 0 || (a.pinned && b.pinned)) continue;
      // Share of the thread's vector by which each free end moves. For length 25 and distance 30,
      // two free ends move 2.5 each, while a single free end moves the full 5.
      const double off = (distance - thread.length) / distance / (a.pinned || b.pinned ? 1 : 2);
      if (!a.pinned) a.x += dx * off, a.y += dy * off;
      if (!b.pinned) b.x -= dx * off, b.y -= dy * off;
    }
  show();
}

void FlxClothSprite::show() {
  for (size_t i = 0; i < points_.size(); ++i) {
    vertices.set(static_cast<int>(i * 2), points_[i].x);
    vertices.set(static_cast<int>(i * 2 + 1), points_[i].y);
  }
}

}  // namespace flixel::addons::effects

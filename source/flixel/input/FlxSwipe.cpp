/*
 * Records a finished press, taking the end time from the game's current tick count, so a swipe has
 * to be constructed at the moment of release.
 */
#include "flixel/input/FlxSwipe.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"

namespace flixel::input {

void FlxSwipe::construct(int newID, const Ref<math::FlxBasePoint>& start, const Ref<math::FlxBasePoint>& end,
                         int startTime) {
  ID = newID;
  startPosition = start ? start : math::FlxPoint::get();
  endPosition = end ? end : math::FlxPoint::get();
  startTimeInTicks = startTime;
  // Without a game the end equals the start, which makes the duration 0.
  endTime_ = FlxG::game ? FlxG::game->ticks : startTime;
}

}  // namespace flixel::input

// The character editor's changes to animations and offsets.
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterAnimButtons.h"
#include "jivo/editors/character/CharacterAnimScreen.h"
#include "jivo/editors/character/CharacterChange.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/character/CharacterGhostsHandler.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/game/Character.h"

namespace jivo::editors::character {

using backend::utils::XMLUtil;
using flixel::FlxG;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;

// Calls the action for the rows in list order; animNames relies on that order. The loop runs over
// a copy of the members, so the action may remove rows on the way, as deleteAnim does. Members
// that aren't CharacterAnimButtons are skipped.
template <class Do>
void CharacterEditor::eachRow(Do action) {
  for (const Ref<flixel::FlxBasic>& member : characterAnimsWindow->buttons->members.copy())
    if (Ref<CharacterAnimButtons> row = member.as<CharacterAnimButtons>()) action(row);
}

Array<String> CharacterEditor::animNames() {
  auto names = Array<String>::make();
  eachRow([&](const Ref<CharacterAnimButtons>& row) { names.push(row->anim); });
  return names;
}

// A negative position appends the row, any other inserts it there. The offset is read from the
// character now, so the animation must be defined before its row is added.
void CharacterEditor::addRow(const String& anim, int position) {
  auto row = make<CharacterAnimButtons>(0, 0, anim, character->getAnimOffset(anim));
  position < 0 ? characterAnimsWindow->add(row) : characterAnimsWindow->insert(row, position);
}

void CharacterEditor::playAnimation(const String& anim) {
  // An animation without frames can't play: stop the previous animation, or it would continue under the new name.
  if (!character->hasAnimation(anim)) character->animationController()->play(nullptr);
  character->playAnim(anim, true);
  // The name is kept even if the animation can't play, so that currentAnim can fall back on it
  // while the character reports no animation. After the last animation is deleted it is null.
  highlightedAnim_ = anim;
  eachRow([&](const Ref<CharacterAnimButtons>& row) { row->alpha = row->anim == anim ? 1 : 0.25; });
}

String CharacterEditor::currentAnim() {
  const String playing = character->getAnimName();
  return playing ? playing : highlightedAnim_;
}

void CharacterEditor::ghostAnim(const String& anim) {
  Ref<game::Character> ghost = ghosts->animGhosts.get(anim);
  if (!ghost) return;
  ghost->visible = !ghost->visible;
  // The row is refreshed here because it also shows whether the ghost is visible.
  showOffset(anim);
}

void CharacterEditor::showOffset(const String& anim) {
  Ref<game::Character> ghost = ghosts->animGhosts.get(anim);
  eachRow([&](const Ref<CharacterAnimButtons>& row) {
    if (row->anim == anim) row->updateInfo(anim, character->getAnimOffset(anim), ghost && ghost->visible);
  });
}

// Copies the stored offset of the current animation to frameOffset, so that a changed offset is
// visible at once, without restarting the animation. The point mustn't be used after putWeak,
// which may return it to the pool.
void CharacterEditor::showFrameOffset() {
  Ref<Point> place = character->getAnimOffset(currentAnim());
  character->frameOffset->set(place->x, place->y);
  place->putWeak();
}

// Adds or replaces the animation. Passes a copy of the record, because the character keeps and modifies it.
void CharacterEditor::define(const Record& animData) {
  character->removeAnimation(animData.get<String>("name"));
  XMLUtil::addAnimToSprite(character, animData.copy());
}

void CharacterEditor::createAnimWithUI() {
  openSubState(make<CharacterAnimScreen>(nullptr, whileAlive(this, [this](const Record& animData) {
                                           if (animData) createAnim(animData);
                                         })));
}

void CharacterEditor::editAnimWithUI(const String& name) {
  if (Record old = character->animDatas.get(name))
    openSubState(make<CharacterAnimScreen>(old, whileAlive(this, [this, name](const Record& animData) {
                                             if (animData) editAnim(name, animData);
                                           })));
}

// The order matters: createGhost copies the record that define stores in the character, and addRow
// reads the offset from there. Only then can the new animation be played and its row highlighted.
void CharacterEditor::createAnim(const Record& animData, int animID, bool addToUndo) {
  const String name = animData.get<String>("name");
  define(animData);
  ghosts->createGhost(name);
  addRow(name, animID);
  playAnimation(name);
  if (addToUndo) undos->addToUndo(CharacterChange::CCreateAnim(animNames().length(), animData.copy()));
}

void CharacterEditor::editAnim(const String& name, const Record& animData, bool addToUndo) {
  Record old = character->animDatas.get(name);
  if (!old) return;
  // The copy keeps the values from before the edit, for undo; offset changes write directly to the
  // stored record.
  old = old.copy();
  // The current animation is read before anything is removed, because define takes the animation
  // away from the character for a moment.
  const String newName = animData.get<String>("name"), playing = currentAnim();
  Ref<CharacterAnimButtons> shown;
  // The row is looked up under the old name and reused below, so an edited or renamed animation
  // keeps its place in the list.
  eachRow([&](const Ref<CharacterAnimButtons>& row) {
    if (row->anim == name) shown = row;
  });
  ghosts->removeGhost(name);
  if (newName != name) character->swapUnknown(name, newName);
  define(animData);
  ghosts->createGhost(newName);
  // The last argument is false because the new ghost starts hidden, even if the old one was
  // visible.
  if (shown) shown->updateInfo(newName, character->getAnimOffset(newName), false);
  // Restarts the animation only if it was the current one. Editing another animation doesn't
  // interrupt what is playing.
  if (playing == name || playing == newName) playAnimation(newName);
  // Undo needs the new name to find the animation and the old record to restore it. Redo takes the
  // old name from that old record.
  if (addToUndo) undos->addToUndo(CharacterChange::CEditAnim(newName, old, animData.copy()));
}

void CharacterEditor::deleteAnim(const String& name, bool addToUndo) {
  const Array<String> names = animNames();
  const int place = names.indexOf(name);
  const Record old = character->animDatas.get(name);
  if (place < 0 || !old) return;
  // Switches to a neighbour before the animation disappears: the previous one, or the second one
  // if the first is deleted. Place 3 gives 2, and place 0 gives |0 - 1| = 1. If it is the only
  // animation, null is played.
  playAnimation(names.length() == 1 ? nullptr : names[std::abs(place - 1)]);
  eachRow([&](const Ref<CharacterAnimButtons>& row) {
    if (row->anim == name) characterAnimsWindow->remove(row);
  });
  ghosts->removeGhost(name);
  character->removeAnimation(name);
  character->animOffsets.remove(name);
  character->animDatas.remove(name);
  // The place was determined before the row was removed, so undo can insert the row at the same
  // position.
  if (addToUndo) undos->addToUndo(CharacterChange::CDeleteAnim(place, old));
}

void CharacterEditor::_char_add_anim(const Value&) { createAnimWithUI(); }
void CharacterEditor::_char_edit_anim(const Value&) { editAnimWithUI(currentAnim()); }
void CharacterEditor::_char_remove_anim(const Value&) { deleteAnim(currentAnim()); }
void CharacterEditor::_char_edit_info(const Value&) { editInfoWithUI(); }

// ---- Offsets
//
// Offsets are subtracted from the position: a larger offset moves the character to the left and up.

void CharacterEditor::nudge(double left, double up) {
  // With flipped offsets, the horizontal sign is reversed so that the "left" command still moves
  // the character to the left on the screen.
  if (character->isFlippedOffsets()) left = -left;
  if (const String anim = currentAnim()) changeOffset(anim, FlxPoint::get(left, up));
}

// Changes the offset so that the character follows the mouse, in whole pixels of the character's image. The complete
// drag is one undo step.
void CharacterEditor::dragOffset(double right, double down) {
  const auto size = character->scale;
  // The distance is summed up unrounded, so slow movements aren't lost: three steps of 0.4 give
  // 1.2, which is one pixel. At scale 2 a movement of 3 counts as 1.5 and is rounded to 2. A scale
  // of 0 adds nothing instead of dividing by zero.
  mouseDistance_->add(size->x != 0 ? right / size->x : 0, size->y != 0 ? down / size->y : 0);
  const double left = character->isFlippedOffsets() ? std::round(mouseDistance_->x) : -std::round(mouseDistance_->x);
  const double up = -std::round(mouseDistance_->y);
  if (left != offsetChange_->x || up != offsetChange_->y) {
    // changeOffset adds to the offset, so only the difference from what this drag has already
    // applied is passed. If -1 was applied and -2 is wanted, the change is -1.
    changeOffset(dragged_, FlxPoint::get(left - offsetChange_->x, up - offsetChange_->y), false);
    offsetChange_->set(left, up);
  }
  // The drag goes on while the button is held. A fresh press also ends it, because the button must
  // have been released in between.
  if (FlxG::mouse->pressed && !FlxG::mouse->justPressed) return;
  // The steps above were made without undo entries; this one entry holds their sum. A drag that
  // ends where it began adds none.
  if (left != 0 || up != 0) undos->addToUndo(CharacterChange::CChangeOffset(dragged_, FlxPoint::get(left, up)));
  dragged_ = nullptr;
  mouseDistance_->set();
  offsetChange_->set();
}

void CharacterEditor::_offsets_left(const Value&) { nudge(1, 0); }
void CharacterEditor::_offsets_up(const Value&) { nudge(0, 1); }
void CharacterEditor::_offsets_down(const Value&) { nudge(0, -1); }
void CharacterEditor::_offsets_right(const Value&) { nudge(-1, 0); }
void CharacterEditor::_offsets_extra_left(const Value&) { nudge(5, 0); }
void CharacterEditor::_offsets_extra_up(const Value&) { nudge(0, 5); }
void CharacterEditor::_offsets_extra_down(const Value&) { nudge(0, -5); }
void CharacterEditor::_offsets_extra_right(const Value&) { nudge(-5, 0); }
void CharacterEditor::_offsets_clear(const Value&) { clearOffsets(); }

void CharacterEditor::changeOffset(const String& anim, const Ref<Point>& change, bool addToUndo) {
  if (animNames().isEmpty()) return;
  // The record and the character's offset table must change together: the edit dialog and new
  // ghosts start from the record, the display uses the table.
  if (Record data = character->animDatas.get(anim)) {
    data.set("x", data.get<double>("x") + change->x);
    data.set("y", data.get<double>("y") + change->y);
  }
  Ref<Point> place = character->getAnimOffset(anim);
  character->addOffset(anim, place->x + change->x, place->y + change->y);
  showOffset(anim);
  showFrameOffset();
  ghosts->updateOffsets(anim, change);
  if (addToUndo) undos->addToUndo(CharacterChange::CChangeOffset(anim, FlxPoint::get(change->x, change->y)));
}

void CharacterEditor::clearOffsets(bool addToUndo) {
  if (animNames().isEmpty()) return;
  // Both maps get new points. The old offsets have to be copied before restoreOffsets overwrites
  // them, as undo uses them later.
  auto old = Map<String, Ref<Point>>::make(), none = Map<String, Ref<Point>>::make();
  for (const auto& [anim, place] : character->animOffsets) {
    old.set(anim, FlxPoint::get(place->x, place->y));
    none.set(anim, FlxPoint::get());
  }
  restoreOffsets(none);
  ghosts->clearOffsets();
  if (addToUndo) undos->addToUndo(CharacterChange::CResetOffsets(old));
}

// Sets absolute offsets in the character, its records and the rows, but not in the ghosts. Callers
// must update the ghosts themselves.
void CharacterEditor::restoreOffsets(const Map<String, Ref<Point>>& offsets) {
  for (const auto& [anim, place] : offsets) {
    character->addOffset(anim, place->x, place->y);
    if (Record data = character->animDatas.get(anim)) {
      data.set("x", place->x.get());
      data.set("y", place->y.get());
    }
    showOffset(anim);
  }
  showFrameOffset();
}

}  // namespace jivo::editors::character

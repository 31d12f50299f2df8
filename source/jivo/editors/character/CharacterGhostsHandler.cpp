/*
 * Creates the ghosts and keeps their offsets in step with the edited character. Each ghost is a
 * complete Character that is held both by the group and by animGhosts, so both must be changed
 * together. createGhost reads the character's current XML and records, so the character has to be
 * changed before it is called. The methods that change offsets finish with rePositionGhosts,
 * because the ghosts are stopped and their frameOffset has to be set directly.
 */
#include "jivo/editors/character/CharacterGhostsHandler.h"

#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Character.h"

namespace jivo::editors::character {

using flixel::math::FlxBasePoint;
using game::Character;

void CharacterGhostsHandler::construct(const Ref<Character>& character) {
  FlxTypedGroup::construct();
  this->character = character;
  for (const String& anim : character->getNameList()) createGhost(anim);
}

void CharacterGhostsHandler::rebuild(const Ref<Character>& character, const Ref<Xml>& xml) {
  character->scale->set(1, 1);
  character->antialiasing = true;
  // The atlas is detached before it is destroyed, so applyXML doesn't find the old one in the
  // character.
  if (auto atlas = std::exchange(character->animateAtlas, nullptr)) atlas->destroy();
  character->applyXML(xml);
}

void CharacterGhostsHandler::pose(const Ref<Character>& ghost, const String& anim) {
  ghost->playAnim(anim, true);
  ghost->stopAnimation();
}

void CharacterGhostsHandler::createGhost(const String& anim) {
  // Replaces a ghost of the same name, so an animation never has two.
  removeGhost(anim);
  // The last argument, "switchAnims", is false as for the edited character. Otherwise the ghost could show the left
  // animation in place of the right animation.
  auto ghost = make<Character>(0, 0, character->curCharacter, false, false);
  ghost->debugMode = true;  // otherwise the ghost would go back to dancing
  rebuild(ghost, character->xml);
  // Show the animation as it is now: it may have been edited since "xml" was read.
  if (Record data = character->animDatas.get(anim)) {
    ghost->removeAnimation(anim);
    backend::utils::XMLUtil::addAnimToSprite(ghost, data.copy());
  }
  pose(ghost, anim);
  ghost->alpha = 0.5;
  ghost->visible = false;
  add(ghost);
  animGhosts.set(anim, ghost);
}

void CharacterGhostsHandler::removeGhost(const String& anim) {
  Ref<Character> ghost = animGhosts.get(anim);
  if (!ghost) return;
  animGhosts.remove(anim);
  // The second argument closes the gap in the group's members instead of leaving a null there.
  remove(ghost, true);
  ghost->destroy();
}

void CharacterGhostsHandler::updateInfos(const Ref<Xml>& xml) {
  for (const auto& [anim, ghost] : animGhosts) {
    rebuild(ghost, xml);
    pose(ghost, anim);
  }
  rePositionGhosts();
}

void CharacterGhostsHandler::updateOffsets(const String& anim, const Ref<FlxBasePoint>& change) {
  // Each ghost has its own offset table with the other animations too, so the change is applied to
  // all of them, not just to the ghost of this animation.
  for (const auto& [shown, ghost] : animGhosts) {
    Ref<FlxBasePoint> place = ghost->getAnimOffset(anim);
    ghost->addOffset(anim, place->x + change->x, place->y + change->y);
  }
  rePositionGhosts();
}

void CharacterGhostsHandler::setOffsets(const String& anim, const Ref<FlxBasePoint>& offset) {
  for (const auto& [shown, ghost] : animGhosts) ghost->addOffset(anim, offset->x, offset->y);
  rePositionGhosts();
}

void CharacterGhostsHandler::clearOffsets() {
  // Clears the offset of the animation that the ghost is posed on, which is the one
  // rePositionGhosts reads.
  for (const auto& [anim, ghost] : animGhosts) ghost->addOffset(anim, 0, 0);
  rePositionGhosts();
}

void CharacterGhostsHandler::rePositionGhosts() {
  for (const auto& [anim, ghost] : animGhosts) {
    Ref<FlxBasePoint> place = ghost->getAnimOffset(ghost->getAnimName());
    ghost->frameOffset->set(place->x, place->y);
    place->putWeak();
  }
}

}  // namespace jivo::editors::character

#include "jivo/game/PlayState.h"

namespace jivo::game {

void PlayState::construct(bool scriptsAllowed, const String& scriptName) {
  MusicBeatState::construct(scriptsAllowed, scriptName);
}

bool PlayState::set_downscroll(bool value) { return value; }
bool PlayState::get_downscroll() { return false; }
double PlayState::get_accuracy() { return -1; }
double PlayState::set_accuracy(double value) { return value; }
void PlayState::updateRating() {}
double PlayState::set_maxHealth(double value) { return maxHealth.value = value; }
String PlayState::get_curStage() { return ""; }
String PlayState::set_curStage(const String& value) { return value; }
void PlayState::create() {}
void PlayState::createPost() {}
void PlayState::destroy() {}
void PlayState::update(double) {}
void PlayState::draw() {}
void PlayState::openSubState(const Ref<flixel::FlxSubState>&) {}
void PlayState::closeSubState() {}
void PlayState::onFocus() {}
void PlayState::onFocusLost() {}
void PlayState::stepHit(int) {}
void PlayState::measureHit(int) {}
void PlayState::beatHit(int) {}
void PlayState::startCutscene(const String&, const String&, const Function&, bool) {}
void PlayState::startCountdown() {}
void PlayState::countdown(int) {}
void PlayState::startSong() {}
void PlayState::generateSong(const Record&) {}
int PlayState::sortByShit(const Ref<Note>&, const Ref<Note>&) { return 0; }
void PlayState::generateStrums(int) {}
String PlayState::getIconRPC() { return nullptr; }
void PlayState::resyncVocals() {}
void PlayState::pauseGame() {}
void PlayState::updateIconPositions() {}
void PlayState::updateRatingStuff() {}
void PlayState::executeEvent(const Record&) {}
void PlayState::gameOver(const Ref<Character>&, const String&, const String&, const String&, const String&) {}
void PlayState::endSong() {}
void PlayState::nextSong() {}
void PlayState::registerSmoothTransition() {}
void PlayState::keyShit() {}
void PlayState::noteMiss(const Ref<StrumLine>&, const Ref<Note>&, Null<int>, Null<int>) {}
String PlayState::getNoteType(int) { return nullptr; }
void PlayState::goodNoteHit(const Ref<StrumLine>&, const Ref<Note>&) {}
void PlayState::displayRating(const String&, const Ref<backend::scripting::events::NoteHitEvent>&) {}
void PlayState::displayCombo(const Ref<backend::scripting::events::NoteHitEvent>&) {}
void PlayState::deleteNote(const Ref<Note>&) {}
void PlayState::addScript(const String&) {}
Ref<StrumLine> PlayState::get_player() { return nullptr; }
Ref<StrumLine> PlayState::get_cpu() { return nullptr; }
Ref<Character> PlayState::get_boyfriend() { return nullptr; }
Ref<Character> PlayState::set_boyfriend(const Ref<Character>& value) { return value; }
Ref<Character> PlayState::get_dad() { return nullptr; }
Ref<Character> PlayState::set_dad(const Ref<Character>& value) { return value; }
Ref<Character> PlayState::get_gf() { return nullptr; }
Ref<Character> PlayState::set_gf(const Ref<Character>& value) { return value; }
int PlayState::get_gfSpeed() { return 1; }
int PlayState::set_gfSpeed(int value) { return value; }
void PlayState::resetSongInfos() {}
Array<Ref<savedata::HighscoreChange>> PlayState::getSongChanges() { return {}; }
double PlayState::get_campaignAccuracy() { return 0; }
void PlayState::loadWeek(const Record&, const String&) {}
void PlayState::loadSong(const String&, const String&, bool, bool) {}
void PlayState::__loadSong(const String&, const String&) {}

}  // namespace jivo::game

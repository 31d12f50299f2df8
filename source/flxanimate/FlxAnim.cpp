/*
 * Turns the symbols of an atlas into animations and runs them through flixel's controller.
 * Animations added under a name are handed to the base class, while symbolAnimation_ plays a
 * symbol that was merely asked for by name, starting with the main timeline. Whichever is current
 * is held in _curAnim, from which get_curSymbol() tells the sprite what to draw.
 */
#include "flxanimate/FlxAnim.h"

#include "flixel/FlxG.h"

namespace flxanimate {

static Array<int> allFrames(const Ref<FlxSymbol>& symbol) {
  auto frames = Array<int>::make();
  for (int i = 0; i < symbol->length; ++i) frames.push(i);
  return frames;
}

void FlxSymbolAnimation::construct(const Ref<FlxSymbol>& symbol, const String& name, const Array<int>& frames,
                                   double frameRate, bool looped) {
  FlxAnimation::construct(nullptr, name, frames, frameRate, looped);
  this->symbol = symbol;
}

Ref<flixel::animation::FlxBaseAnimation> FlxSymbolAnimation::clone(flixel::animation::FlxAnimationController*) {
  return make<FlxSymbolAnimation>(symbol, name, frames.copy(), frameRate, looped);
}

void FlxAnim::construct(const Ref<Atlas>& atlas) {
  FlxAnimationController::construct();
  symbolDictionary = atlas->symbols;
  frameRate_ = atlas->frameRate;
  // Plays the main timeline in a loop until another animation is played, so that a sprite is animated even if no
  // animation was added.
  symbolAnimation_ = make<FlxSymbolAnimation>(atlas->main, atlas->main->name, allFrames(atlas->main), frameRate_, true);
  symbolAnimation_->belongTo(this);
  _curAnim = symbolAnimation_;
  symbolAnimation_->play();
}

void FlxAnim::finalize() noexcept {
  // The qualified call bypasses virtual dispatch and runs the base class's version of destroy().
  if (symbolAnimation_) symbolAnimation_->FlxBaseAnimation::destroy();
  symbolAnimation_ = nullptr;
  FlxAnimationController::finalize();
}

void FlxAnim::addBySymbol(const String& name, const String& symbol, double frameRate, bool looped) {
  addBySymbolIndices(name, symbol, nullptr, frameRate, looped);
}

// Null indices select the whole symbol. Indices outside of it are dropped: for a symbol of 10
// frames, {0, 12, 3} becomes {0, 3}. If no frame remains, the method returns without adding
// anything.
void FlxAnim::addBySymbolIndices(const String& name, const String& symbol, const Array<int>& indices, double frameRate,
                                 bool looped) {
  Ref<FlxSymbol> source = symbolDictionary.get(symbol);
  if (name && symbol && !source)
    flixel::FlxG::log->warn("The figure has no symbol \""_s + symbol + "\" (animation \""_s + name + "\")"_s);
  if (!name || !source) return;
  Array<int> frames = allFrames(source);
  if (indices) {
    frames = Array<int>::make();
    for (int index : indices)
      if (index >= 0 && index < source->length) frames.push(index);
  }
  if (frames.isEmpty()) return;
  own(make<FlxSymbolAnimation>(source, name, frames, frameRate, looped));
}

void FlxAnim::play(const String& name, bool force, bool reversed, int frame) {
  // An added animation takes precedence over a symbol with the same name. A null name, or one that
  // is unknown in both places, is left to the base class.
  if (exists(name) || !name || !symbolDictionary.exists(name))
    return FlxAnimationController::play(name, force, reversed, frame);
  // The animation object is kept if this symbol is already the current one, so that "force" can
  // decide about a restart. A new object would lose the playback state.
  if (!_curAnim || _curAnim.get() != symbolAnimation_.get() || symbolAnimation_->name != name) {
    if (_curAnim) _curAnim->stop();
    Ref<FlxSymbol> symbol = symbolDictionary.get(name);
    symbolAnimation_ = make<FlxSymbolAnimation>(symbol, name, allFrames(symbol), frameRate_, false);
    symbolAnimation_->belongTo(this);
    _curAnim = symbolAnimation_;
  }
  _curAnim->play(force, reversed, frame);
}

Ref<FlxSymbol> FlxAnim::get_curSymbol() {
  // The cast gives null if nothing is playing or the animation isn't based on a symbol;
  // FlxAnimate::draw() then draws nothing.
  auto* playing = dynamic_cast<FlxSymbolAnimation*>(_curAnim.get());
  return playing ? playing->symbol : nullptr;
}

}  // namespace flxanimate

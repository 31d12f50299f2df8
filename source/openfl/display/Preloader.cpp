/*
 * Attaches the sprite to Lib::current if it has no parent, forwards progress to it, and removes it
 * before reporting completion.
 */
#include "openfl/display/Preloader.h"

#include "openfl/Lib.h"
#include "openfl/events/ProgressEvent.h"

namespace openfl::display {

using events::Event;
using events::ProgressEvent;

void Preloader::update(int loaded, int total) {
  if (!display_) return;
  if (!display_->parentObject() && Lib::current) Lib::current->addChild(display_);
  display_->dispatchEvent(make<ProgressEvent>(ProgressEvent::PROGRESS, false, false, loaded, total));
}

void Preloader::start() {
  if (!display_) return finish();
  display_->addEventListener(Event::UNLOAD, Function(this, &Preloader::finish));
  // dispatchEvent() returns false after preventDefault(); then finish() waits for UNLOAD.
  if (display_->dispatchEvent(make<Event>(Event::COMPLETE, false, true))) finish();
}

void Preloader::finish() {
  // Keeps this object alive if a listener drops the last other reference.
  const Ref<Preloader> self(this);
  // Clearing display_ first turns later update() calls into no-ops.
  if (const Ref<Sprite> shown = std::exchange(display_, nullptr)) {
    shown->removeEventListener(Event::UNLOAD, Function(this, &Preloader::finish));
    if (DisplayObjectContainer* parent = shown->parentObject()) parent->removeChild(shown);
  }
  onComplete->dispatch();
  onComplete->removeAll();
}

}  // namespace openfl::display

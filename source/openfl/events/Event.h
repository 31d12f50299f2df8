/*
 * Carries the data of one event through its dispatch and takes back the listeners' decisions. The
 * dispatcher fills in the target, the current target and the phase, then hands the same object to
 * one listener after another. Listeners answer by setting flags: dispatchEvent() returns whether
 * the default action may go on, and callListeners() ends early if asked to stop at once. The flags
 * outlive a dispatch until reuse() clears them.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::events {

class EventDispatcher;

struct EventPhase : Abstract {
  static constexpr int CAPTURING_PHASE = 1;
  static constexpr int AT_TARGET = 2;
  static constexpr int BUBBLING_PHASE = 3;
};

// Script type for Event.type, which is a plain string.
struct EventType : Abstract {};

class Event : public Object {
 public:
  // Listeners are matched by comparing these texts with Event.type, so a changed text would no
  // longer reach listeners that were added with the literal string.
  static inline const String ACTIVATE = "activate";
  static inline const String ADDED = "added";
  static inline const String ADDED_TO_STAGE = "addedToStage";
  static inline const String CANCEL = "cancel";
  static inline const String CHANGE = "change";
  static inline const String CLEAR = "clear";
  static inline const String CLOSE = "close";
  static inline const String COMPLETE = "complete";
  static inline const String CONNECT = "connect";
  static inline const String CONTEXT3D_CREATE = "context3DCreate";
  static inline const String COPY = "copy";
  static inline const String CUT = "cut";
  static inline const String DEACTIVATE = "deactivate";
  static inline const String ENTER_FRAME = "enterFrame";
  static inline const String EXIT_FRAME = "exitFrame";
  static inline const String FRAME_CONSTRUCTED = "frameConstructed";
  static inline const String FULLSCREEN = "fullScreen";
  static inline const String ID3 = "id3";
  static inline const String INIT = "init";
  static inline const String MOUSE_LEAVE = "mouseLeave";
  static inline const String OPEN = "open";
  static inline const String PASTE = "paste";
  static inline const String REMOVED = "removed";
  static inline const String REMOVED_FROM_STAGE = "removedFromStage";
  static inline const String RENDER = "render";
  static inline const String RESIZE = "resize";
  static inline const String SCROLL = "scroll";
  static inline const String SELECT = "select";
  static inline const String SELECT_ALL = "selectAll";
  static inline const String SOUND_COMPLETE = "soundComplete";
  static inline const String TAB_CHILDREN_CHANGE = "tabChildrenChange";
  static inline const String TAB_ENABLED_CHANGE = "tabEnabledChange";
  static inline const String TAB_INDEX_CHANGE = "tabIndexChange";
  static inline const String TEXTURE_READY = "textureReady";
  static inline const String UNLOAD = "unload";

  String type;
  bool bubbles = false;
  bool cancelable = false;
  // target is the object on which the event was dispatched; currentTarget is the one whose
  // listeners are being called. callListeners() sets only currentTarget, so the target stays the
  // same if it is called for several objects.
  Ref<EventDispatcher> target;
  Ref<EventDispatcher> currentTarget;
  int eventPhase = EventPhase::AT_TARGET;

  void construct(const String& type, bool bubbles = false, bool cancelable = false);
  virtual Ref<Event> clone();
  bool isDefaultPrevented() const { return prevented_; }
  // Has no effect on an event that isn't cancelable: the flag stays false, and dispatchEvent()
  // still returns true.
  void preventDefault() { prevented_ = cancelable; }
  // callListeners() doesn't check this flag, so the remaining listeners of the current object
  // still run.
  void stopPropagation() { stopped_ = true; }
  // Sets both flags, so code that checks only stopped() sees this stop, too.
  void stopImmediatePropagation() { stopped_ = stoppedAtOnce_ = true; }
  String toString() override;

  HIDDEN bool stopped() const { return stopped_; }
  HIDDEN bool stoppedAtOnce() const { return stoppedAtOnce_; }
  // Resets the flags, so that one event object can be dispatched several times.
  HIDDEN void reuse() { prevented_ = stopped_ = stoppedAtOnce_ = false; }

 protected:
  // "[Class name=value ...]", for toString.
  String describe(const char* className, std::initializer_list<std::pair<const char*, Value>> fields) const;

 private:
  // If an event that was stopped at once is dispatched again without reuse(), only the first
  // matching listener is called, because the flag is checked after each call.
  bool prevented_ = false;
  bool stopped_ = false;
  bool stoppedAtOnce_ = false;
};

}  // namespace openfl::events

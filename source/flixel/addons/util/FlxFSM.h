// Finite state machine, for example for an enemy that walks, chases the player and gives up. A state is any object that
// has some of the methods enter(owner, fsm), update(elapsed, owner, fsm) and exit(owner).
//
//   var walk = {update: (elapsed, enemy) -> enemy.x += elapsed * 50}, chase = ...;
//   var fsm = new FlxFSM(enemy);
//   fsm.transitions.add(walk, chase, enemy -> enemy.seesPlayer).start(walk);   ...   fsm.update(elapsed);
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/util/FlxTypedSignal.h"

namespace flixel::addons::util {

// Transitions between states: each has a condition, a function that takes the owner and returns a bool.
class FlxFSMTransitionTable : public Object {
 public:
  using Self = FlxFSMTransitionTable;
  void construct() {}
  // Adds a transition. Returns this table, so that calls can be chained.
  virtual Ref<FlxFSMTransitionTable> add(const Value& from, const Value& to, const Function& condition);
  virtual Ref<FlxFSMTransitionTable> addGlobal(const Value& to, const Function& condition) {
    return add({}, to, condition);
  }
  virtual Ref<FlxFSMTransitionTable> start(const Value& with);
  virtual Ref<FlxFSMTransitionTable> remove(const Value& from = {}, const Value& to = {});  // null: any state
  virtual Ref<FlxFSMTransitionTable> replace(const Value& target, const Value& replacement);
  virtual bool hasTransition(const Value& from, const Value& to);
  // Returns the next state: the target of the first transition from "present" whose condition is true, or "present"
  // itself if there is none.
  virtual Value poll(const Value& present, const Value& owner);

 private:
  struct Transition {
    Value from, to;
    Function condition;
  };
  void trace(Tracer& tracer);
  std::vector<Transition> transitions_;
  Value start_;
};

class FlxFSM : public FlxBasic {
 public:
  using Self = FlxFSM;
  void construct(const Value& owner = {}, const Value& state = {});

  Value owner;
  PROPERTY(Value, state);
  Ref<FlxFSMTransitionTable> transitions;
  double age = 0;  // time since the current state was entered, in seconds
  String name;
  Ref<FlxBasic> stack;  // FlxFSMStack that contains this state machine, or null

  void update(double elapsed) override;
  void destroy() override;
  virtual Value set_state(const Value& value);

 private:
  void callState(const char* what, std::initializer_list<Value> arguments);
};

class FlxFSMStackSignal : public flixel::util::FlxTypedSignal {
 public:
  void construct() {}
};

// Updates several state machines, from top to bottom. If a state machine calls lock(), the state machines below it are
// skipped in this frame.
class FlxFSMStack : public FlxBasic {
 public:
  using Self = FlxFSMStack;
  void construct() {}
  PROPERTY_READER(bool, isEmpty);
  Ref<FlxFSMStackSignal> onAdd = make<FlxFSMStackSignal>(), onRemove = make<FlxFSMStackSignal>();

  virtual void unshift(const Ref<FlxFSM>& fsm);  // adds at the top of the stack
  virtual void push(const Ref<FlxFSM>& fsm);     // adds at the bottom of the stack
  virtual Ref<FlxFSM> shift();
  virtual Ref<FlxFSM> pop();
  virtual void remove(const Ref<FlxFSM>& fsm);
  // Skips the state machines below the current one in this frame.
  virtual void lock(int bitflag = 1) { lock_ |= bitflag; }
  void update(double elapsed) override;
  void destroy() override;
  bool get_isEmpty() { return all_.isEmpty(); }

 private:
  Ref<FlxFSM> detach(const Ref<FlxFSM>& fsm);
  Array<Ref<FlxFSM>> all_ = Array<Ref<FlxFSM>>::make();
  int lock_ = 0;
};

}  // namespace flixel::addons::util

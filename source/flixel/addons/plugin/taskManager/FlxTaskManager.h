// Queue of tasks: the first task is called in every frame until it returns true, then the next task.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::addons::plugin::taskManager {

class FlxTask : public Object {
 public:
  void construct(const Function& func = {}, bool ignoreCycle = false, bool instant = false) {
    this->func = func;
    this->ignoreCycle = ignoreCycle;
    this->instant = instant;
  }
  Function func;
  bool ignoreCycle = false;  // the task is removed when it is done, even if the manager's "cycle" is true
  bool instant = false;      // the next task starts in the same frame
};

class FlxTaskManager : public FlxBasic {
 public:
  using Self = FlxTaskManager;
  void construct(bool cycle = false, const Function& onComplete = {}) {
    this->cycle = cycle;
    this->onComplete = onComplete;
  }
  bool cycle = false;  // tasks that are done go to the end of the queue
  Function onComplete;
  PROPERTY_READER(int, length);
  PROPERTY_READER(double, delay);  // remaining seconds of the current pause

  virtual void addTask(const Function& method, bool ignoreCycle = false, bool instant = false);
  virtual void addInstantTask(const Function& method, bool ignoreCycle = false) { addTask(method, ignoreCycle, true); }
  // Adds a task that runs before all other tasks.
  virtual void addUrgentTask(const Function& method, bool ignoreCycle = false, bool instant = false);
  virtual void addPause(double delay, bool ignoreCycle = false);
  virtual void removeAllTasks() { tasks_.clear(); }
  virtual void nextTask(bool ignoreCycle = false);  // ends the current task
  void update(double elapsed) override;
  void destroy() override;
  int get_length() { return static_cast<int>(tasks_.size()); }
  double get_delay() { return delay_; }

 private:
  std::vector<Ref<FlxTask>> tasks_;
  double delay_ = 0, elapsed_ = 0;
};

}  // namespace flixel::addons::plugin::taskManager

#include "flixel/addons/plugin/taskManager/FlxTaskManager.h"

#include <memory>

namespace flixel::addons::plugin::taskManager {

void FlxTaskManager::addTask(const Function& method, bool ignoreCycle, bool instant) {
  tasks_.push_back(make<FlxTask>(method, ignoreCycle, instant));
}

void FlxTaskManager::addUrgentTask(const Function& method, bool ignoreCycle, bool instant) {
  tasks_.insert(tasks_.begin(), make<FlxTask>(method, ignoreCycle, instant));
}

void FlxTaskManager::addPause(double pause, bool ignoreCycle) {
  // The time starts when the pause becomes the current task, not when it is added.
  auto running = std::make_shared<bool>(false);
  addTask(
      [this, pause, running] {
        delay_ = *running ? delay_ - elapsed_ : pause;
        *running = delay_ > 0;
        return !*running;
      },
      ignoreCycle);
}

void FlxTaskManager::nextTask(bool ignoreCycle) {
  if (tasks_.empty()) return;
  Ref<FlxTask> done = tasks_.front();
  tasks_.erase(tasks_.begin());
  if (cycle && !ignoreCycle && !done->ignoreCycle) tasks_.push_back(done);
}

void FlxTaskManager::update(double elapsed) {
  elapsed_ = elapsed;
  // Each task runs at most once per frame, or instant tasks with "cycle" would loop for ever.
  for (size_t left = tasks_.size(); left > 0 && !tasks_.empty(); --left) {
    Ref<FlxTask> task = tasks_.front();
    if (task->func && !task->func().toBool()) return;
    // The task may have cleared the queue, or put another task first.
    if (tasks_.empty() || tasks_.front() != task) return;
    nextTask();
    if (tasks_.empty() && onComplete) onComplete();
    if (!task->instant) return;
  }
}

void FlxTaskManager::destroy() {
  removeAllTasks();
  onComplete = nullptr;
  FlxBasic::destroy();
}

}  // namespace flixel::addons::plugin::taskManager

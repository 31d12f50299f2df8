// Work off the main thread. A job handles plain bytes and takes no part in the object world; what
// follows from it is done on the main thread between two frames.
//
//   inBackground([path] { return readSlowly(path); }, [this](std::string text) { show(text); });
#pragma once

#include <utility>

namespace lime::app {

bool isMainThread() noexcept;

// Made, finished and freed on the main thread, because what it holds may be objects; only run is the
// worker's.
class BackgroundJob {
 public:
  virtual ~BackgroundJob() = default;
  virtual void run() = 0;
  virtual void finish() = 0;
};
// Both take the job over. The second one only finishes it, and may be called from any thread.
void startInBackground(BackgroundJob* job);
void finishOnMainThread(BackgroundJob* job);

// From any thread: runs before the next frame.
template <class Task>
void onMainThread(Task task) {
  struct Alone final : BackgroundJob {
    explicit Alone(Task t) : task(std::move(t)) {}
    void run() override {}
    void finish() override { task(); }
    Task task;
  };
  finishOnMainThread(new Alone(std::move(task)));
}

// Gives "then" the job's result, an empty one when it failed.
template <class Job, class Then>
void inBackground(Job job, Then then) {
  struct Both final : BackgroundJob {
    Both(Job j, Then t) : job(std::move(j)), then(std::move(t)) {}
    void run() override { result = job(); }
    void finish() override { then(std::move(result)); }
    Job job;
    Then then;
    decltype(job()) result{};
  };
  startInBackground(new Both(std::move(job), std::move(then)));
}

// For the main loop.
void runMainThreadTasks();
void dropBackgroundJobs();  // those that wait; nobody waits for the others

}  // namespace lime::app

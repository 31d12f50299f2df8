// Background jobs, run by a thread pool. A job runs on a worker thread, so it may use only plain data, none of the
// runtime's objects. Its result is handled on the main thread, between two frames.
//
//   inBackground([path] { return readSlowly(path); }, [this](std::string text) { show(text); });
#pragma once

#include <utility>

namespace lime::app {

bool isMainThread() noexcept;

// A background job. It may hold objects of the runtime, because finish() and the destructor run on the main thread.
// Only run() is called on a worker thread.
class BackgroundJob {
 public:
  virtual ~BackgroundJob() = default;
  virtual void run() = 0;
  virtual void finish() = 0;
};
// Both functions take ownership of the job. Any thread may call finishOnMainThread(): the main thread then calls
// finish(), without run().
void startInBackground(BackgroundJob* job);
void finishOnMainThread(BackgroundJob* job);

// Runs the task on the main thread, before the next frame. May be called from any thread.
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

// Runs "job" on a worker thread and passes its result to "then" on the main thread. If the job throws, the result is
// empty.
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

// Called by Application.
void runMainThreadTasks();
void dropBackgroundJobs();  // doesn't wait for running jobs

}  // namespace lime::app

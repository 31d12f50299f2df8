// Work off the main thread. A job handles plain bytes and takes no part in the object world; what
// follows from it is done on the main thread between two frames.
//
//   inBackground([path] { return readSlowly(path); }, [this](std::string text) { show(text); });
#pragma once

#include <functional>
#include <memory>

namespace lime::app {

bool isMainThread() noexcept;

// From any thread: runs before the next frame.
void onMainThread(std::function<void()> task);

// Made, finished and freed on the main thread, because what it holds may be objects; only run is the
// worker's.
class BackgroundJob {
 public:
  virtual ~BackgroundJob() = default;
  virtual void run() = 0;
  virtual void finish() = 0;
};
void startInBackground(std::unique_ptr<BackgroundJob> job);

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
  startInBackground(std::make_unique<Both>(std::move(job), std::move(then)));
}

// For the main loop.
void runMainThreadTasks();
void dropBackgroundJobs();  // those that wait; nobody waits for the others

}  // namespace lime::app

#include "lime/app/MainThread.h"

#include <unistd.h>

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "lime/utils/Log.h"
#include "runtime/runtime.h"

namespace lime::app {
namespace {

using Job = std::unique_ptr<BackgroundJob>;

// Never destroyed, because worker threads may still run when the process ends (read a file, wait for a dialog).
struct Queues {
  std::mutex mutex;
  std::condition_variable jobCame;
  std::deque<Job> jobs;
  std::vector<Job> done;
  int workers = 0;
  size_t idle = 0;
};
Queues& all = *new Queues;

[[noreturn]] void work() {
  std::unique_lock lock(all.mutex);
  while (true) {
    ++all.idle;
    all.jobCame.wait(lock, [] { return !all.jobs.empty(); });
    --all.idle;
    Job job = std::move(all.jobs.front());
    all.jobs.pop_front();
    lock.unlock();
    try {
      job->run();
    } catch (...) {  // the result stays empty
    }
    lock.lock();
    all.done.push_back(std::move(job));
  }
}

}  // namespace

bool isMainThread() noexcept { return gettid() == getpid(); }

void finishOnMainThread(BackgroundJob* job) {
  std::lock_guard lock(all.mutex);
  all.done.emplace_back(job);
}

void startInBackground(BackgroundJob* job) {
  Job owned(job);
  std::lock_guard lock(all.mutex);
  // Up to 8 threads, whatever the number of cores: most jobs only wait, for a disk or for the answer to a dialog.
  if (all.idle <= all.jobs.size() && all.workers < 8) {
    try {
      std::thread(work).detach();
      ++all.workers;
    } catch (const std::system_error&) {
      if (!all.workers) throw;  // else the existing workers will run the job
    }
  }
  all.jobs.push_back(std::move(owned));
  all.jobCame.notify_one();
}

void runMainThreadTasks() {
  std::vector<Job> done;
  {
    std::lock_guard lock(all.mutex);
    done.swap(all.done);
  }
  for (Job& job : done) utils::guarded("lime.app.Application", [&] { job->finish(); });
}

void dropBackgroundJobs() {
  std::vector<Job> done;
  std::deque<Job> jobs;
  std::lock_guard lock(all.mutex);
  done.swap(all.done);
  jobs.swap(all.jobs);
}

}  // namespace lime::app

#include "engine/base/workers.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {
namespace {

const int kCores = std::max(static_cast<int>(std::thread::hardware_concurrency()), 1);

// As many threads as there are other cores. They start with the first work and stay.
class Workers {
 public:
  static Workers& Get() {
    static Workers workers;
    return workers;
  }

  // Urgent work comes first, since somebody waits for it.
  void Add(std::function<void()> work, bool urgent) {
    {
      const std::lock_guard lock(_mutex);
      urgent ? _waiting.push_front(std::move(work)) : _waiting.push_back(std::move(work));
    }
    _added.notify_one();
  }

 private:
  Workers() {
    for (int i = 0; i < std::max(kCores - 1, 1); ++i)
      _threads.emplace_back([this](std::stop_token ending) { Run(ending); });
  }

  void Run(const std::stop_token& ending) {
    std::unique_lock lock(_mutex);
    while (_added.wait(lock, ending, [&] { return !_waiting.empty(); }) &&
           !ending.stop_requested()) {
      const std::function<void()> work = std::move(_waiting.front());
      _waiting.pop_front();
      lock.unlock();
      work();
      lock.lock();
    }
  }

  std::mutex _mutex;
  std::condition_variable_any _added;
  std::deque<std::function<void()>> _waiting;
  // The last member, so that the threads end before what they use is destroyed.
  std::vector<std::jthread> _threads;
};

}  // namespace

void RunInBackground(std::function<void()> work) { Workers::Get().Add(std::move(work), false); }

// The caller works too, and waits only for what others have begun. So it ends even if all workers
// are busy, or if the caller is one of them.
void OnAllCores(int count, const std::function<void(int)>& work) {
  struct Progress {
    std::atomic<int> next = 0, done = 0;
  };
  const auto progress = std::make_shared<Progress>();
  // A helper that comes late finds nothing left, and must not touch `work`.
  const auto help = [progress, count, &work] {
    for (int i = progress->next++; i < count; i = progress->next++) {
      work(i);
      if (++progress->done == count) progress->done.notify_all();
    }
  };
  for (int i = 1; i < std::min(kCores, count); ++i) Workers::Get().Add(help, true);
  help();
  for (int done = progress->done; done < count; done = progress->done) progress->done.wait(done);
}

}  // namespace engine

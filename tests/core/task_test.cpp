/*
 * Covers tasks that end once with a result, a fault or a cancellation, the coroutines that run as
 * tasks, a ticket lock and the per-frame updater. The shared fixture has an input task that
 * coroutines wait for and an owner component that hosts them. Events are written to a trail, whose
 * order is what many of the checks compare.
 */
#include "core/tasks/lock.h"
#include "core/tasks/routine_task.h"
#include "core/tasks/task_updater.h"
#include "engine/base/scope_exit.h"
#include "support/engine/world_test.h"

namespace {

using Framework::ActionTask;
using Framework::MakeTask;
using testing::ElementsAre;
using testing::StrEq;
using testing::ThrowsMessage;

struct Trail {
  std::vector<std::string> trail;
};

// Trail comes before WorldTest among the bases, so it is destroyed after the world, and routines
// that end with the world can still write to it.
struct Tasks : Trail, WorldTest {
  RoutineOf<int> Double(TaskPtr<int> input) {
    // Runs when the coroutine ends, whether it returned, threw or was stopped while waiting.
    ScopeExit cleanUp([this] { trail.push_back("cleaned"); });
    co_return (co_await input)->Result() * 2;
  }
  TaskPtr<int> StartDouble(Component& host) {
    TaskPtr<int> task = StartTask(host, Double(input));
    task->OnFinished([this](auto&) { trail.push_back("finished"); });
    return task;
  }
  Routine TakeTurn(std::shared_ptr<Framework::Lock::Task> ticket, std::string name) {
    // The turn is kept until the coroutine ends, so the lock stays taken for the second that
    // follows.
    auto turn = co_await ticket;
    trail.push_back(name);
    co_await Seconds{1};
  }

  std::shared_ptr<ActionTask<int>> input = MakeTask<ActionTask<int>>();
  Component& owner = Add();
};

TEST_F(Tasks, EndExactlyOnce) {
  EXPECT_THAT([&] { input->Result(); }, ThrowsMessage<InvalidOperationError>(StrEq("No result")));
  input->OnFinished(&Add(), [&](auto& task) { trail.push_back(std::to_string(task.Result())); });
  input->OnFinished(&owner, [&](auto&) { trail.push_back("for a dead owner"); });
  owner.DestroyNow();
  input->Complete(0);
  // The first ending counts; the later result and the cancellation are ignored.
  input->Complete(5);
  input->Cancel();
  EXPECT_THAT(trail, ElementsAre("0"));
  EXPECT_FALSE(input->IsFaulted());
  EXPECT_FALSE(input->Valid());
}

TEST_F(Tasks, FaultThatNobodyReadIsReported) {
  const auto unread = Framework::FaultedTask(Error("First"));
  EXPECT_THAT([&] { unread->Rethrow(); }, ThrowsMessage<Error>(StrEq("First")));
  // Rethrow doesn't count as reading the fault, so Dispose complains, but only the first time.
  EXPECT_THAT([&] { unread->Dispose(); }, ThrowsMessage<Error>(StrEq("Unobserved exception")));
  unread->Dispose();
  // This task is dropped without Dispose, so its fault goes to the log. The third was read through
  // Exception() and stays silent.
  Framework::FaultedTask(Error("Second"));
  Framework::FaultedTask(Error("Third"))->Exception();
  input->Dispose();
  EXPECT_TRUE(input->IsCancelled());
  EXPECT_THAT(log.Errors(), ElementsAre("Error: Unobserved exception ---> Error: Second"));
}

TEST_F(Tasks, RoutineKeepsItsTaskAliveAndGivesItsResultOrFault) {
  const std::weak_ptr<Framework::Task<int>> ignored = StartDouble(owner);
  const TaskPtr<int> task = StartDouble(owner);
  // No strong reference is held here, so the waiting routine alone keeps the task alive until it
  // has its result.
  EXPECT_FALSE(ignored.expired());
  input->Complete(21);
  Frames();
  EXPECT_EQ(task->Result(), 42);
  EXPECT_TRUE(ignored.expired());

  const TaskPtr<int> failed =
      StartTask(owner, Double(Framework::FaultedTask<int>(Error("Refused"))));
  // The fault of the awaited task arrives wrapped, with the original as its inner error.
  EXPECT_EQ(failed->Exception().As<Error>()->Inner().Message(), "Refused");
  EXPECT_EQ(failed->ResultOr(-1), -1);
}

TEST_F(Tasks, RoutineTaskIsCancelledAfterItsCleanUpHoweverItIsEnded) {
  using End = void (*)(Component&, Framework::Task<>&);
  // The four ways are cancelling, disposing, switching the host off and destroying it. Each must
  // run the routine's clean-up before the finish callback.
  for (End end : std::initializer_list<End>{[](auto&, auto&task) { task.Cancel(); },
                                            [](auto&, auto&task) { task.Dispose(); },
                                            [](auto&host, auto&) { host.SetActive(false); },
                                            [](auto&host, auto&) { host.Object().DestroyNow(); }}) {
    trail.clear();
    Component& host = Add();
    const TaskPtr<int> task = StartDouble(host);
    end(host, *task);
    Frames();
    EXPECT_TRUE(task->IsCancelled());
    EXPECT_THAT(trail, ElementsAre("cleaned", "finished"));
  }
  owner.SetActive(false);
  // On an inactive host the task is cancelled at once, without waiting for a frame.
  EXPECT_TRUE(StartDouble(owner)->IsCancelled());
}

TEST_F(Tasks, LockServesTicketsInOrderAndSkipsAbandonedOnes) {
  Framework::Lock lock;
  // Turns follow the order in which tickets were drawn, not the order in which the routines start
  // below.
  auto a = lock.GetWaitTask(), b = lock.GetWaitTask(), c = lock.GetWaitTask(),
       d = lock.GetWaitTask();
  owner.Start(TakeTurn(std::move(d), "d"));
  owner.Start(TakeTurn(std::move(c), "c"));
  owner.Start(TakeTurn(std::move(a), "a"));
  // Stopping this routine gives up its ticket, so "c" comes straight after "a".
  owner.Start(TakeTurn(std::move(b), "b")).Stop();
  RunFor(0.5);
  EXPECT_THAT(trail, ElementsAre("a"));
  // Disposing the lock lets "c" in at 0.5 seconds although "a" runs until 1.0. At 1.3 "c" still
  // holds it until 1.5, so "d" must not have appeared yet.
  lock.Dispose();
  RunFor(0.8);  // The old holder ends meanwhile, and must not free what "c" holds.
  EXPECT_THAT(trail, ElementsAre("a", "c"));
  RunFor(2);
  EXPECT_THAT(trail, ElementsAre("a", "c", "d"));
  EXPECT_FALSE(lock.IsLocked());
}

struct Watcher : Framework::Task<>, Framework::IUpdatableTask {
  void Update() override {
    ++updates;
    if (raises) throw Error("Callback failed");
  }
  bool IsDisposed() const override { return false; }
  int updates = 0;
  bool raises = false;
};

TEST_F(Tasks, UpdaterEndsATaskThatRaisesAndServesTheRest) {
  const auto bad = MakeTask<Watcher>(), good = MakeTask<Watcher>();
  bad->raises = true;
  // Nothing here keeps this first task, and the two registered after it must be served regardless.
  TaskUpdater::Register(MakeTask<Watcher>());
  TaskUpdater::Register(bad);
  TaskUpdater::Register(good);
  Frames(3);
  EXPECT_TRUE(bad->IsFinished());
  // The task was ended by its first exception and not updated again, while the other got all three
  // frames.
  EXPECT_EQ(bad->updates, 1);
  EXPECT_EQ(good->updates, 3);
}

}  // namespace

/*
 * Checks that actions queued from other threads run on the world's thread, frame by frame. A
 * worker needs the queue object itself, fetched beforehand on the main thread, while code on that
 * thread can use the static calls.
 */
#include "core/app/main_thread_dispatcher.h"

#include <thread>

#include "support/engine/world_test.h"

namespace ZRV::Modules {
namespace {

using DispatcherTest = WorldTest;

TEST_F(DispatcherTest, RunsABatchInOrderOnTheWorldsThread) {
  std::string order;
  const auto main = std::this_thread::get_id();
  // The capture fetches the queue before the worker starts, and the join makes sure the whole
  // batch is queued before the first frame.
  std::jthread([&, queue = MainThreadDispatcher::Queue()] {
    queue->Dispatch([&] { order += std::this_thread::get_id() == main ? "a" : "?"; });
    queue->Dispatch({});
    queue->Dispatch([&] {
      // An action queued by a running one waits for a later frame, hence "ab" first and "abc"
      // afterwards.
      MainThreadDispatcher::Dispatch([&] { order += "c"; });
      throw Error("boom");
    });
    queue->Dispatch([&] { order += "b"; });
  }).join();

  Frames(1);
  EXPECT_EQ(order, "ab");
  Frames(2);
  EXPECT_EQ(order, "abc");
  EXPECT_THAT(
      log.Errors(),
      testing::ElementsAre(testing::StartsWith("[MainThreadDispatcher][InvokeAction] error: ")));
}

TEST_F(DispatcherTest, WaitsInGameTime) {
  bool ran = false;
  Time::SetScale(0.5);
  MainThreadDispatcher::DispatchAfter(2, [&] { ran = true; });
  // At scale 0.5, 2 seconds of game time last 4 real ones, between 3.9 and 4.1.
  RunFor(3.9);
  EXPECT_FALSE(ran);
  RunFor(0.2);
  EXPECT_TRUE(ran);
}

TEST_F(DispatcherTest, AQueueMayOutliveItsWorld) {
  auto held = std::make_shared<int>();
  std::shared_ptr<MainThreadQueue> queue;
  {
    World other;
    queue = MainThreadDispatcher::Queue();
    queue->Dispatch([held] { FAIL(); });
  }
  queue->Dispatch([held] { FAIL(); });
  // Both actions must have been destroyed unrun, or their copies would raise the count.
  EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
}  // namespace ZRV::Modules

/*
 * Checks timed tasks, a restartable timer and a pause timeout by stepping a world through fixed
 * amounts of time. Callbacks append to calls, so one string shows what fired and in which order.
 */
#include "core/timers/time_task_manager.h"
#include "core/timers/timer_handlers.h"
#include "support/engine/world_test.h"

namespace {

struct TimersTest : WorldTest {
  TimersTest() { Add<TimeTaskManager>(); }
  void Quarters(int count) {
    while (count-- > 0) world.Step(0.25);
  }

  std::string calls;
  const TimeTaskManager::Callback note = [this](const std::string& id) { calls += id; };
};

TEST_F(TimersTest, TasksFireByTheirLatestTimeAndDropTheOvershoot) {
  TimeTaskManager::AddTask("never", 0, note);
  TimeTaskManager::AddTask("d", 0.1f, note);
  TimeTaskManager::AddTask("d", 1, note);
  TimeTaskManager::AddRepeatTask("r", 0.6f, note);
  // r is due at 0.6 and fires at 0.75, d at 1, then r again at 1.5, since it counts anew from
  // 0.75. Keeping the overshoot would bring a third r at 2.
  Quarters(8);
  EXPECT_EQ(calls, "rdr");
  EXPECT_TRUE(TimeTaskManager::HasTask("never") && !TimeTaskManager::HasTask("d"));
}

TEST_F(TimersTest, ACallbackMayChangeTheList) {
  TimeTaskManager::AddTask("kept", 0.1f, note);
  TimeTaskManager::AddTask("removed", 0.1f, note);
  // busy runs before removed although it was added later, so removed is gone before its turn. It
  // uses id after removing its own task, so the id must outlive that removal.
  TimeTaskManager::AddTask("busy", 0.1f, [&](const std::string& id) {
    TimeTaskManager::RemoveTask("removed");
    TimeTaskManager::RemoveTask(id);
    TimeTaskManager::AddTask(id, 0.1f, note);
  });
  Quarters(1);
  EXPECT_EQ(calls, "kept");
  Quarters(1);
  EXPECT_EQ(calls, "keptbusy");
}

TEST_F(TimersTest, ATimerFiresOnceForEachStart) {
  auto& timer = Add<TimerHandler>();
  timer.Timer().Bind(&timer, [&] { calls += 't'; });
  Quarters(2);
  timer.Restart();
  Quarters(2);
  EXPECT_EQ(calls, "tt");
}

TEST_F(TimersTest, APauseIsMeasuredWhateverTheDevicesDateDoes) {
  auto& handler = Add<TimeoutHandler>();
  handler.TimedOut().Bind(&handler, [&] { calls += '!'; });
  for (const int seconds : {4, 6}) {
    calls += std::to_string(seconds);
    world.SetPaused(true);
    // The date jumps an hour ahead in the 4 second pause and back in the 6 second one; measured by
    // it, the short pause would time out and the long one would not.
    world.clock.SetDevice(Time::Device().Utc().AddHours(seconds == 4 ? 1 : -1));
    world.SetPaused(false);
    world.Step(seconds);  // A paused world stands still; its next frame holds the whole pause.
  }
  EXPECT_EQ(calls, "46!");
}

}  // namespace

/*
 * Starts coroutines that halve a number on an owner component and checks how the returned handle
 * reports a value, an error and a cancellation. StartHalving binds Finished to a shared counter,
 * which shows that a routine ends however it ends.
 */
#include "core/tasks/started_routine.h"

#include "support/engine/world_test.h"

namespace {

struct StartedRoutine : WorldTest {
  static RoutineOf<int> Halve(int number) {
    // Waiting a frame keeps the routine running until StartHalving has bound Finished.
    co_await NextFrame{};
    if (number % 2) throw FormatError("Odd");
    co_return number / 2;
  }
  auto StartHalving(int number) {
    auto routine = ZRV::StartRoutine(owner, Halve(number));
    routine->Finished.Bind(&owner, [this] { ++ends; });
    return routine;
  }

  Component& owner = Add<Component>();
  int ends = 0;
};

TEST_F(StartedRoutine, GivesItsValueOrRaisesWhatEndedIt) {
  const auto good = StartHalving(8), bad = StartHalving(7), stopped = StartHalving(6);
  StartHalving(5);  // Nobody reads this one's error.
  EXPECT_TRUE(good->InternalRoutine().IsRunning());
  EXPECT_THROW(good->Value(), InvalidOperationError);
  stopped->Cancel();
  Frames(2);

  EXPECT_TRUE(good->HasValue());
  EXPECT_EQ(good->Value(), 4);
  EXPECT_FALSE(bad->HasValue());
  EXPECT_THROW(bad->Value(), FormatError);
  EXPECT_THROW(stopped->Value(), CancelledError);
  // The success, both errors and the cancellation each raise Finished once, and even the unread
  // error leaves the log empty.
  EXPECT_EQ(ends, 4);
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace

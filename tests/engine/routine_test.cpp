/*
 * Checks when coroutines resume, how they end and what is cleaned up. They write notes marked with
 * the frame number, so one list shows both order and time. Outer waits for Inner, whose ScopeExit
 * leaves a note however it ends, and the tests stop, destroy or fail them while they wait.
 */
#include "engine/base/scope_exit.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Notes {
  std::vector<std::string> notes;
  void Note(std::string_view what) {
    notes.push_back(fmt::format("{}@{}", what, Time::FrameCount()));
  }
};

// Notes is the first base, so it outlives WorldTest: a routine cleaned up as the world ends can
// still write to it.
struct Routines : Notes, WorldTest {
  RoutineOf<int> Inner(bool fail) {
    ScopeExit cleanUp([this] { Note("cleaned"); });
    co_await NextFrame{};
    if (fail) throw Error("Inner failed");
    co_return 7;
  }
  Routine Outer(bool fail = false) { Note(std::to_string(co_await Inner(fail))); }

  Routine EveryWait() {
    co_await EndOfFrame{};
    Note("end");
    co_await PhysicsStep{};
    Note("physics");
    co_await NextFrame{};
    Note("frame");
    co_await Seconds{0.49};
    Note("seconds");
    co_await WaitUntil([] { return true; });
    co_await owner.Start(Outer());
    Note("handle");
  }

  // Runs the action inside a step and then goes on to another wait, to show how far a routine gets
  // after its own object is gone.
  Routine Do(std::function<void()> action) {
    co_await NextFrame{};
    action();
    Note("step finished");
    co_await Outer();
  }

  Component& owner = Add();
};

TEST_F(Routines, ResumeWhenTheirWaitIsOver) {
  owner.Start(EveryWait());
  RunFor(1);
  // The 0.49 seconds take 30 frames, from 3 to 33. The condition that already holds costs none,
  // and Inner's wait takes one more.
  EXPECT_THAT(notes, ElementsAre("end@1", "physics@2", "frame@3", "seconds@33", "cleaned@34",
                                 "7@34", "handle@34"));
}

TEST_F(Routines, CleanUpAndNeverGoOnOnceEndedFromOutside) {
  using End = void (*)(Component&);
  for (End end : std::initializer_list<End>{[](Component& c) { c.Stop("name"); },
                                            [](Component& c) { c.StopAll(); },
                                            [](Component& c) { c.SetActive(false); },
                                            [](Component& c) { c.Object().DestroyNow(); }}) {
    notes.clear();
    Component& host = Add();
    // Runs at once up to Inner's wait, so there is something to clean up before the first frame.
    const RoutineHandle handle = host.Start("name", Outer());
    end(host);
    EXPECT_FALSE(handle.IsRunning());
    Frames(2);
    EXPECT_THAT(notes, ElementsAre(testing::StartsWith("cleaned")));
  }
}

TEST_F(Routines, StoppedFromInsideFinishTheStep) {
  owner.Start(Do([this] { owner.Object().DestroyNow(); }));
  Frames(3);
  // The step goes on into Outer and Inner and ends at the first real wait, all in frame 1.
  EXPECT_THAT(notes, ElementsAre("step finished@1", "cleaned@1"));
}

TEST_F(Routines, ErrorOfANestedOneIsLoggedWithItsOwner) {
  const RoutineHandle handle = owner.Start(Outer(true));
  Frames();
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_EQ(log.Count("on \"Test\": Error: Inner failed"), 1);
}

TEST_F(Routines, DoNotStartOnAnInactiveObjectButDelayedCallsGoOn) {
  // Within the call itself it must no longer count as due.
  owner.Invoke("Once", 0.1f, [this] { Note(owner.IsInvoking("Once") ? "still due" : "once"); });
  // Due at 0.19 and 0.39 seconds, which are frames 12 and 24. The next would come at 0.59, after
  // it is cancelled.
  owner.InvokeRepeating("Often", 0.19f, 0.2f, [this] { Note("often"); });
  owner.SetActive(false);
  EXPECT_FALSE(owner.Start(Outer()).IsRunning());
  RunFor(0.5);
  owner.CancelInvoke("Often");
  RunFor(1);
  EXPECT_THAT(notes, ElementsAre("once@6", "often@12", "often@24"));
  // The one error comes from the refused Start.
  EXPECT_EQ(log.Errors().size(), 1u);
}

}  // namespace
}  // namespace engine

/*
 * Runs a retriable task through scripted attempts in a test world and checks what it announces and
 * how long it pauses. Each case starts Run as a task and steps the world until it ends, while the
 * bound events append to told in the order they fire.
 */
#include "core/tasks/retriable_task.h"

#include "core/tasks/routine_task.h"
#include "support/engine/world_test.h"

namespace {

// Its attempts follow a script: "+" is good, "-" bad, "!" a fault, "h" a handled one, "0" no task.
class Scripted : public RetriableTask<char>, public Tracked {
 public:
  Scripted(int maxTries, std::string_view script) : RetriableTask(maxTries), _script(script) {
    OnStart.Bind(this, [this] { told += "start"; });
    OnRetry.Bind(this, [this] { told += " retry"; });
    OnFailure.Bind(this, [this] { told += " failure"; });
    OnSuccess.Bind(this, [this] { told += " success"; });
  }
  std::string told;

 private:
  TaskPtr<char> Attempt() override {
    const char next = _script.at(_tries++);
    if (next == '0') return nullptr;
    return next == '!' ? Framework::FaultedTask<char>(Error("down"))
                       : Framework::CompletedTask(next);
  }
  bool IsValid(const char& result) override { return result == '+'; }
  // An 'h' completes but fails IsValid and is then accepted here; a faulted attempt yields the
  // fallback '!' and isn't.
  bool HandleError(Framework::Task<char>& attempt) override { return attempt.ResultOr('!') == 'h'; }

  std::string_view _script;
  int _tries = 0;
};

using RetriableTaskTest = WorldTest;

TEST_F(RetriableTaskTest, PausesAfterEachFailureAndEndsInOneOfFourWays) {
  // A retry is announced and waited for even after the last failure: one try of "-" gives start,
  // retry, failure and one pause.
  const struct {
    int maxTries;
    const char *script, *told;
    int pauses;
  } cases[] = {{1, "-", "start retry failure", 1}, {3, "!-+", "start retry retry success", 2},
               {3, "+", "start success", 0},       {3, "h", "start", 0},
               {3, "0", "start failure", 0},       {0, "", "start", 0}};
  for (const auto& [maxTries, script, told, pauses] : cases) {
    Scripted request(maxTries, script);
    const GameTime start = Time::Now();
    const TaskPtr<> run = StartTask(Add(), request.Run());
    ASSERT_TRUE(RunUntil([&] { return run->IsFinished(); }));
    EXPECT_EQ(request.told, told);
    // One pause may last 0.98 to 2.02 seconds; without pauses the tolerance is 0, so no game time
    // may pass.
    EXPECT_NEAR(Time::Now() - start, 1.5 * pauses, 0.52 * pauses) << script;
  }
}

}  // namespace

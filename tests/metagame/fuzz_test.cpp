// A short, repeatable run of what tests/fuzz/run does at length.
#include <random>

#include "support/engine/world_test.h"
#include "support/metagame/fuzz_targets.h"

namespace {

// Makes one to three random edits and stops early once the text is empty, because the remainders
// taken below would then divide by zero.
std::string Mangle(std::string input, std::mt19937& random) {
  for (int edits = 1 + random() % 3; edits > 0 && !input.empty(); --edits) {
    const size_t at = random() % input.size(), length = 1 + random() % 8;
    switch (random() % 5) {
      case 0:
        input.resize(at);
        break;
      case 1:
        input.erase(at, length);
        break;
      case 2:
        input.insert(at, input.substr(random() % input.size(), length));
        break;
      case 3:
        input[at] = input[random() % input.size()];
        break;
      default:
        input[at] = random();
    }
  }
  return input;
}

using FuzzTest = engine::WorldTest;

TEST_F(FuzzTest, MangledInputIsRefusedWithoutHarm) {
  // The fixed seed makes each run try the same inputs, so a failure can be repeated.
  std::mt19937 random(1);
  for (const FuzzTarget& target : FuzzTarget::All()) {
    for (const std::string& seed : target.seeds) {
      EXPECT_TRUE(target.run(seed)) << target.name;
      int refused = 0;
      // A mangled input may happen to stay acceptable, so one refusal in a thousand rounds is
      // enough here.
      for (int round = 0; round < 1000; ++round) refused += !target.run(Mangle(seed, random));
      EXPECT_GT(refused, 0) << target.name;
    }
  }
}

}  // namespace

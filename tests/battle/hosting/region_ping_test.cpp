/*
 * Measures a region against scripted hosts, to show that one lost answer discards a host and that
 * the time is the mean of the answers of the first host without a loss.
 */
#include "battle/hosting/region_ping.h"

#include "support/engine/world_test.h"

namespace {

// Each host gives its answers in turn, and then none.
struct ScriptedPinger final : Pinger {
  struct Echo final : Ping {
    std::optional<int> Poll() override {
      // The first two polls find nothing and the third gives the answer, which is `kNoAnswer` once
      // the host's list is used up.
      return --frames > 0 ? std::nullopt : std::optional(answer);
    }
    int answer = kNoAnswer, frames = 3;
  };

  std::unique_ptr<Ping> Send(const std::string& address) override {
    auto echo = std::make_unique<Echo>();
    if (std::deque<int>& left = answers[address]; !left.empty()) {
      echo->answer = left.front();
      left.pop_front();
    }
    return echo;
  }

  std::map<std::string, std::deque<int>> answers{{"good", {40, 42, 38, 41, 39}}, {"flaky", {1, 1}}};
};

class RegionPingTest : public WorldTest {
 protected:
  std::shared_ptr<RegionPing> Measure(std::vector<std::string> hosts) {
    const auto ping = RegionPing::Start("north", hosts, 5);
    EXPECT_TRUE(RunUntil([&] { return ping->IsDone; }));
    return ping;
  }
};

TEST_F(RegionPingTest, AveragesTheFirstHostThatAnswersEveryTime) {
  world.Provide<Pinger>(std::make_shared<ScriptedPinger>());
  const auto ping = Measure({"dead", "flaky", "good"});
  EXPECT_TRUE(ping->Success);
  // "dead" has no answers and "flaky" runs out after two, hence two log entries; "good" gives (40
  // + 42 + 38 + 41 + 39) / 5 = 40.
  EXPECT_EQ(ping->Time, 40);
  EXPECT_EQ(log.Count("failed, using next"), 2);
}

TEST_F(RegionPingTest, EndsWithoutSuccessWhenThereIsNobodyToAnswer) {
  for (const auto& ping : {Measure({"no address"}), Measure({})}) {
    EXPECT_FALSE(ping->Success);
    EXPECT_EQ(ping->Time, std::numeric_limits<double>::max());
  }
  EXPECT_EQ(log.Count("Invalid parameters for region north"), 1);
}

}  // namespace

#include "support/engine/world_test.h"

namespace {

// Keeps the output of passing tests quiet.
class LogOfFailures final : public testing::EmptyTestEventListener {
  static constexpr size_t kLastLines = 40;

  void OnTestStart(const testing::TestInfo&) override { _log.emplace(); }

  void OnTestEnd(const testing::TestInfo& test) override {
    const std::vector<std::string> lines = _log->Lines();
    _log.reset();
    if (!test.result()->Failed()) return;
    for (const std::string& line : std::span(lines).last(std::min(lines.size(), kLastLines)))
      fmt::print("  log: {}\n", line);
  }

  std::optional<engine::LogCapture> _log;
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  engine::Log::SetPrintedLevel(std::nullopt);
  testing::UnitTest::GetInstance()->listeners().Append(new LogOfFailures);
  return RUN_ALL_TESTS();
}

#include "support/engine/world_test.h"

namespace {

// Keeps the output of passing tests quiet.
class LogOfFailures final : public testing::EmptyTestEventListener {
  static constexpr size_t kLastLines = 40;

  void OnTestStart(const testing::TestInfo&) override {
    _lines.clear();
    _listener.emplace([this](engine::Log::Level, std::string_view line) {
      if (_lines.size() == kLastLines) _lines.erase(_lines.begin());
      _lines.emplace_back(line);
    });
  }

  void OnTestEnd(const testing::TestInfo& test) override {
    _listener.reset();
    if (!test.result()->Failed()) return;
    for (const std::string& line : _lines) fmt::print("  log: {}\n", line);
  }

  std::vector<std::string> _lines;
  std::optional<engine::Log::Listener> _listener;
};

}  // namespace

// A quarter of the address sanitizer's time would go to what a fault's report seldom needs.
extern "C" const char* __asan_default_options() {
  return "malloc_context_size=3:max_malloc_fill_size=0:detect_stack_use_after_return=0:"
         "intercept_strcmp=0:quarantine_size_mb=32";
}

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  engine::Log::SetPrintedLevel(std::nullopt);
  testing::UnitTest::GetInstance()->listeners().Append(new LogOfFailures);
  return RUN_ALL_TESTS();
}

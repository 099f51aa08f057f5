// The entry points of libFuzzer; tests/fuzz/run starts it.
#include "engine/base/log.h"
#include "engine/storage/files.h"
#include "support/metagame/fuzz_targets.h"

namespace {

const FuzzTarget& Chosen() {
  static const FuzzTarget& chosen = []() -> const FuzzTarget& {
    const char* name = std::getenv("FUZZ_TARGET");
    for (const FuzzTarget& target : FuzzTarget::All()) {
      if (name && target.name == name) return target;
    }
    for (const FuzzTarget& target : FuzzTarget::All())
      fmt::print(stderr, "A target is: {}\n", target.name);
    std::exit(2);
  }();
  return chosen;
}

}  // namespace

// The first argument is the folder of the corpus, which gets the seeds.
extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv) {
  engine::Log::SetPrintedLevel(std::nullopt);
  const std::filesystem::path corpus = *argc > 1 ? (*argv)[1] : "";
  for (int number = 0; const std::string& seed : Chosen().seeds) {
    if (is_directory(corpus))
      engine::WriteFile(corpus / fmt::format("seed{}", ++number), seed).value();
  }
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  Chosen().run({data, size});
  return 0;
}

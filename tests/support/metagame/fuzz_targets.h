// Everything that reads bytes from the metagame server, as targets for a fuzzer. A target ends the
// process when a promise is broken; the sanitizers watch the rest.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

struct FuzzTarget {
  static std::span<const FuzzTarget> All();

  std::string_view name;
  // Answers whether the input was accepted.
  bool (*run)(std::string_view input);
  // Good inputs to start from.
  std::vector<std::string> seeds;
};

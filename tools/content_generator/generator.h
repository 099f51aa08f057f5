#pragma once

#include "content_generator/output.h"

namespace ContentGenerator {

// The seed of what stands in assets/.
constexpr int kShippedSeed = 7;

// `project` is the folder that holds tools/ and assets/. The seed moves what stands on the maps;
// the tables are the same for every seed.
Expected<Output> Generate(const std::filesystem::path& project, int seed);

}  // namespace ContentGenerator

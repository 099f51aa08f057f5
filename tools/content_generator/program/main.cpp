// content_generator PROJECT [SEED]: writes the generated files into PROJECT/assets.
#include <charconv>

#include "content_generator/generator.h"

namespace {

// Returns the first failure it meets, so WriteTo is called only after Generate has succeeded.
Expected<> Run(std::span<char*> arguments) {
  if (arguments.empty() || arguments.size() > 2)
    return Failure("Usage: content_generator PROJECT [SEED]");
  int seed = ContentGenerator::kShippedSeed;
  if (arguments.size() == 2) {
    const std::string_view text = arguments[1];
    const auto [end, error] = std::from_chars(text.begin(), text.end(), seed);
    // A leading number is enough for `from_chars` to report success, so the second test rejects
    // "12x". A number too big for an int fails the first.
    if (error != std::errc{} || end != text.end())
      return Failure("The seed \"{}\" is no whole number", text);
  }
  const std::filesystem::path project = arguments[0];
  const auto output = ContentGenerator::Generate(project, seed);
  if (!output) return std::unexpected(output.error());
  return output->WriteTo(project / "assets");
}

}  // namespace

int main(int count, char** arguments) {
  // The first argument is the program's own name, so Run gets what follows it.
  const Expected<> done = Run({arguments + 1, arguments + count});
  if (!done) fmt::print(stderr, "{}\n", done.error());
  return done ? 0 : 1;
}

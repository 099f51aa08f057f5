// Makes a catalogue from the files that docs/definitions.md describes:
//   1. every entry becomes a blank definition, known by its name and id
//   2. their fields are read, so a reference may point anywhere, also in circles
//   3. `OnLoaded` runs, then catalogue.json fills the lists
// A mistake is noted and skipped, so that one run names them all.
#pragma once

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/base/expected.h"

struct Catalogue;

struct DefinitionFile {
  std::string name;  // "tanks/TankData.heavy.json"
  std::string text;
};

struct LoadedCatalogue {
  std::shared_ptr<Catalogue> catalogue;
  std::vector<std::string>
      problems;  // "TankData.json:12: Scout._tier: is 0, but must be from 1 to 7"
};

// The bounds are for the check of the content; the game trusts what has passed it.
enum class ContentBounds { Skip, Check };

// All JSON files below the folder, sorted by name.
Expected<std::vector<DefinitionFile>> ReadDefinitionFiles(const std::filesystem::path& folder);
LoadedCatalogue LoadCatalogue(std::span<const DefinitionFile> files,
                              ContentBounds bounds = ContentBounds::Skip);

// Fails with all problems. It needs no world, so any thread can do it.
Expected<std::shared_ptr<Catalogue>> ReadCatalogue(const std::filesystem::path& folder);
// Loads the folder into the current world.
Expected<> InstallCatalogue(const std::filesystem::path& folder);
// The same for "definitions" of the assets folder.
Expected<> InstallShippedCatalogue();

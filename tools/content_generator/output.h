#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "core/fwd.h"
#include "engine/base/expected.h"
#include "engine/json/json.h"

namespace ContentGenerator {

// The text of each generated file, by its path in the assets folder.
class Output {
 public:
  // `path` has no extension.
  void Add(const std::string& path, const Json& content);
  const std::map<std::string, std::string>& Files() const { return _files; }
  Expected<> WriteTo(const std::filesystem::path& assets) const;

 private:
  std::map<std::string, std::string> _files;
};

// The same for the same path in every run and with every seed: players' records hold these ids.
std::string StableId(std::string_view path);

}  // namespace ContentGenerator

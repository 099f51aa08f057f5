/*
 * Indexes the layouts by file name and gathers the shared pieces and the theme, all while the
 * library is constructed. Layouts are not read here, but pieces are loaded whole into one table.
 * Duplicate names and files that don't parse are logged, and loading goes on.
 */
#include "ui/build/layout/layout_library.h"

#include "engine/storage/files.h"
#include "engine/storage/resources.h"

namespace ui {
namespace {

// The paths of the JSON files in a folder of the assets and below it, without their extension.
std::vector<std::string> JsonFilesBelow(std::string_view folder) {
  const std::filesystem::path& assets = Service<Folders>().assets;
  std::vector<std::string> paths;
  // With an error code, a folder that doesn't exist gives no paths instead of an exception.
  std::error_code noFolder;
  for (const auto& file :
       std::filesystem::recursive_directory_iterator(assets / folder, noFolder)) {
    if (file.path().extension() == ".json")
      paths.push_back(file.path().lexically_relative(assets).replace_extension().generic_string());
  }
  // A directory walk has no fixed order. Sorting makes the outcome for duplicate names the same
  // each time.
  std::ranges::sort(paths);
  return paths;
}

Json ReadSharedFile(const std::string& path) {
  Expected<Json> json = Json::Parse(Service<Resources>().ReadBytes(path + ".json").value_or("{}"));
  if (json) return std::move(*json);
  Log::Error("Cannot load {}.json: {}", path, json.error());
  return {};
}

}  // namespace

LayoutLibrary::LayoutLibrary() : _theme(ReadSharedFile("ui/theme")) {
  for (const std::string& path : JsonFilesBelow("layouts")) {
    // "layouts/menus/shop" is known as "shop". Of two equal names, the first path stays.
    const auto [known, isNew] = _paths.emplace(path.substr(path.rfind('/') + 1), path);
    if (!isNew) Log::Error("The layouts {} and {} have the same name", known->second, path);
  }
  for (const std::string& path : JsonFilesBelow("ui/pieces")) {
    Json file = ReadSharedFile(path);
    for (auto& [name, piece] : file.MakeObject()) {
      if (_pieces.Contains(name)) Log::Error("{}.json defines the piece {} again", path, name);
      _pieces.Set(name, std::move(piece));
    }
  }
}

std::string LayoutLibrary::PathOf(std::string_view layout) const {
  const auto known = _paths.find(layout);
  return known != _paths.end() ? known->second : fmt::format("layouts/{}", layout);
}

}  // namespace ui

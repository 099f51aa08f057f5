#include "engine/storage/resources.h"

#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/storage/asset.h"
#include "engine/storage/files.h"

namespace engine {

Expected<std::shared_ptr<TextResource>> TextResource::Decode(std::string_view bytes,
                                                             std::string_view) {
  auto resource = std::make_shared<TextResource>();
  resource->text = bytes;
  return resource;
}

void Resources::AddFile(std::string file, std::string bytes) {
  const std::string path = file.substr(0, file.rfind('.'));
  for (auto& [type, entries] : _loaded) entries.erase(path);
  _files[std::move(file)] = std::move(bytes);
}

std::optional<std::string> Resources::ReadBytes(std::string_view file) const {
  if (auto added = _files.find(file); added != _files.end()) return added->second;
  if (!std::ranges::all_of(Split(file, '/'), IsPlainFileName)) return std::nullopt;
  Expected<std::string> bytes = ReadFile(Service<Folders>().assets / file);
  return bytes ? std::optional(std::move(*bytes)) : std::nullopt;
}

void Resources::ReleaseUnused() {
  std::vector<std::shared_ptr<Resource>> released;  // Their destructors may come back here.
  for (auto& [type, entries] : _loaded) {
    std::erase_if(entries, [&](const auto& named) {
      const Entry& entry = named.second;
      if (entry.added || entry.resource.use_count() != 1) return false;
      released.push_back(entry.resource);
      return true;
    });
  }
}

const std::shared_ptr<Resource>* Resources::Find(std::type_index type,
                                                 std::string_view path) const {
  auto entries = _loaded.find(type);
  if (entries == _loaded.end()) return nullptr;
  auto entry = entries->second.find(path);
  return entry == entries->second.end() ? nullptr : &entry->second.resource;
}

void Resources::Keep(std::type_index type, std::string_view path,
                     std::shared_ptr<Resource> resource, bool added) {
  if (resource && resource->name.empty()) resource->name = path.substr(path.rfind('/') + 1);
  _loaded[type][std::string(path)] = {std::move(resource), added};
}

void AnyAsset::ReadJson(const Json& json, Reading& reading) {
  reading.Read(_path, json);
  _held.reset();
}

Json AnyAsset::ToJson() const { return _path; }

}  // namespace engine

/*
 * Finds resources by path and remembers them by type. Bytes come from the added files first, then
 * from the assets folder, then from mounted files. A failed search is remembered as a null entry,
 * so whatever brings new files must also drop the entries that they could change.
 */
#include "engine/storage/resources.h"

#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/storage/asset.h"
#include "engine/storage/files.h"

namespace engine {
namespace {

// One part that is no plain file name refuses the whole path.
bool StaysInside(std::string_view path) {
  return std::ranges::all_of(Split(path, '/'), IsPlainFileName);
}

}  // namespace

Expected<std::shared_ptr<TextResource>> TextResource::Decode(std::string_view bytes,
                                                             std::string_view) {
  auto resource = std::make_shared<TextResource>();
  resource->text = bytes;
  return resource;
}

void Resources::AddFile(std::string file, std::string bytes) {
  const std::string path = file.substr(0, file.rfind('.'));
  // One file can serve several types, as ".json" does, so its path is forgotten under each, failed
  // searches included. Those who hold the old resource keep it.
  for (auto& [type, entries] : _loaded) entries.erase(path);
  _files[std::move(file)] = std::move(bytes);
}

std::optional<std::string> Resources::ReadBytes(std::string_view file) const {
  if (auto added = _files.find(file); added != _files.end()) return added->second;
  if (!StaysInside(file)) return std::nullopt;
  Expected<std::string> bytes = ReadFile(Service<Folders>().assets / file);
  return bytes ? std::optional(std::move(*bytes)) : ReadMounted(file);
}

void Resources::Mount(std::weak_ptr<const MountedFiles> files) {
  std::erase_if(_mounted, [](const auto& mounted) { return mounted.expired(); });
  // The latest mounted is asked first. Only null entries are dropped below, since these files may
  // now fill them; what is loaded stays.
  _mounted.insert(_mounted.begin(), std::move(files));
  for (auto& [type, entries] : _loaded) {
    std::erase_if(entries, [](const auto& named) { return !named.second.resource; });
  }
}

std::optional<std::string> Resources::ReadMounted(std::string_view file) const {
  for (const auto& mounted : _mounted) {
    // The lock keeps the files alive until the bytes are copied.
    const auto files = mounted.lock();
    if (const std::string* bytes = files ? files->FindFile(file) : nullptr) return *bytes;
  }
  return std::nullopt;
}

bool Resources::Has(std::string_view path) const {
  const std::string prefix = fmt::format("{}.", path);
  // In sorted order, the first name not before "maps/a." is "maps/a.json" if that was added. The
  // dot keeps "maps/ab.json" from counting.
  const auto added = _files.lower_bound(prefix);
  if (FindAdded(path) || (added != _files.end() && added->first.starts_with(prefix))) return true;
  if (!StaysInside(path)) return false;
  const std::filesystem::path wanted = Service<Folders>().assets / path;
  std::error_code ignored;
  for (const auto& file : std::filesystem::directory_iterator(wanted.parent_path(), ignored)) {
    if (file.path().stem() == wanted.filename() && !file.is_directory(ignored)) return true;
  }
  return false;
}

std::shared_ptr<Resource> Resources::FindAdded(std::string_view path) const {
  for (const auto& [type, entries] : _loaded) {
    const auto entry = entries.find(path);
    if (entry != entries.end() && entry->second.added) return entry->second.resource;
  }
  return nullptr;
}

void Resources::ReleaseUnused() {
  std::vector<std::shared_ptr<Resource>> released;  // Their destructors may come back here.
  for (auto& [type, entries] : _loaded) {
    std::erase_if(entries, [&](const auto& named) {
      const Entry& entry = named.second;
      // A count of 1 means that only this map holds it. Null entries count 0 and stay. What a
      // released resource holds itself still counts 2 here, and can go at the next call.
      if (entry.added || entry.resource.use_count() != 1) return false;
      released.push_back(entry.resource);
      return true;
    });
  }
}

// A null answer means never looked for; a pointer to a null resource means looked for in vain.
const std::shared_ptr<Resource>* Resources::Find(std::type_index type,
                                                 std::string_view path) const {
  auto entries = _loaded.find(type);
  if (entries == _loaded.end()) return nullptr;
  auto entry = entries->second.find(path);
  return entry == entries->second.end() ? nullptr : &entry->second.resource;
}

void Resources::Keep(std::type_index type, std::string_view path,
                     std::shared_ptr<Resource> resource, bool added) {
  // "ui/ok" gives "ok". Without a slash, `npos` + 1 is 0, which gives the whole path.
  if (resource && resource->name.empty()) resource->name = path.substr(path.rfind('/') + 1);
  _loaded[type][std::string(path)] = {std::move(resource), added};
}

void AnyAsset::ReadJson(const Json& json, Reading& reading) {
  reading.Read(_path, json);
  // What was held belongs to the earlier path.
  _held.reset();
}

Json AnyAsset::ToJson() const { return _path; }

}  // namespace engine

/*
 * Finds a bundle's files by name in a sorted map and decodes them when they are asked for. Every
 * lookup ends in Decode, which keeps its results in `_decoded`, by file name and kind. The
 * asynchronous forms run the same lookups in a lambda that shares ownership of the bundle, so the
 * bundle must be held by a shared_ptr. A request unpacks on another thread, and Advance later
 * turns the outcome into a mounted bundle or an error text.
 */
#include "engine/bundles/asset_bundle.h"

#include "engine/storage/files.h"

namespace engine {
namespace {

std::string_view WithoutExtension(std::string_view file) { return file.substr(0, file.rfind('.')); }

}  // namespace

ResourcePtr AssetBundle::LoadAsset(std::string_view name, const ResourceKind& kind) {
  // The map is sorted, so all names that begin with `name` lie next to each other, from
  // lower_bound on.
  for (auto file = _files.lower_bound(name); file != _files.end() && file->first.starts_with(name);
       ++file) {
    // "models/tank" accepts "models/tank.json", but passes over "models/tank2.json" and
    // "models/tank#gun.json".
    if (file->first != name && WithoutExtension(file->first) != name) continue;
    const Expected<ResourcePtr> asset = Decode(*file, kind);
    // A file that fails to decode does not end the search: another with the same stem may still
    // fit.
    if (!asset)
      Log::Error("Cannot load {} from its bundle: {}", file->first, asset.error());
    else if (*asset)
      return *asset;
  }
  return nullptr;
}

std::vector<ResourcePtr> AssetBundle::LoadAssetWithSubAssets(std::string_view name,
                                                             const ResourceKind& kind) {
  // Sub-assets hang on the name without extension: "models/tank.json" looks for "models/tank#". A
  // name that is no file in the bundle is taken as the stem already.
  const std::string_view stem = _files.contains(name) ? WithoutExtension(name) : name;
  std::vector<ResourcePtr> assets = LoadWhere(fmt::format("{}#", stem), kind);
  if (ResourcePtr main = LoadAsset(name, kind)) assets.insert(assets.begin(), std::move(main));
  return assets;
}

std::vector<ResourcePtr> AssetBundle::LoadAllAssets(const ResourceKind& kind) {
  return LoadWhere("", kind);
}

std::shared_ptr<AssetRequest> AssetBundle::LoadAssetAsync(std::string name,
                                                          const ResourceKind& kind) {
  // `self` keeps the bundle alive until the work is done. `kind` is held by reference, so it must
  // outlive the request.
  return AssetRequest::StartOne(
      [self = shared_from_this(), name, &kind] { return self->LoadAsset(name, kind); });
}

std::shared_ptr<AssetRequest> AssetBundle::LoadAssetWithSubAssetsAsync(std::string name,
                                                                       const ResourceKind& kind) {
  return AssetRequest::Start([self = shared_from_this(), name, &kind] {
    return self->LoadAssetWithSubAssets(name, kind);
  });
}

std::shared_ptr<AssetRequest> AssetBundle::LoadAllAssetsAsync(const ResourceKind& kind) {
  return AssetRequest::Start(
      [self = shared_from_this(), &kind] { return self->LoadAllAssets(kind); });
}

void AssetBundle::Unload(bool unloadAllLoadedObjects) {
  if (unloadAllLoadedObjects) {
    // Must come before the maps are cleared, since `_decoded` is the only list of what has been
    // handed out.
    for (const auto& [key, asset] : _decoded) asset->Discard();
  }
  _files.clear();
  _decoded.clear();
}

const std::string* AssetBundle::FindFile(std::string_view file) const {
  const auto found = _files.find(file);
  return found == _files.end() ? nullptr : &found->second;
}

Expected<ResourcePtr> AssetBundle::Decode(const BundleFiles::value_type& file,
                                          const ResourceKind& kind) {
  // Kinds are told apart by address. "Any" tries each known kind, drops the errors and takes the
  // first success, which is stored under that concrete kind.
  if (&kind == &ResourceKind::Any()) {
    for (const ResourceKind* known : ResourceKind::Known()) {
      if (ResourcePtr asset = Decode(file, *known).value_or(nullptr)) return asset;
    }
    return nullptr;
  }
  const auto& [name, bytes] = file;
  if (std::ranges::none_of(kind.extensions,
                           [&](const char* extension) { return name.ends_with(extension); }))
    return nullptr;
  if (const auto known = _decoded.find({name, &kind}); known != _decoded.end())
    return known->second;

  Expected<ResourcePtr> asset = kind.decode(bytes, name);
  // A failure is not stored, so the next call decodes again.
  if (!asset) return asset;
  if ((*asset)->name.empty()) (*asset)->name = std::filesystem::path(name).stem();
  return _decoded[{name, &kind}] = *asset;
}

// Gives assets in the order of their file names, as the map is sorted. Unlike LoadAsset it leaves
// out undecodable files without logging them. An empty prefix fits every file.
std::vector<ResourcePtr> AssetBundle::LoadWhere(std::string_view prefix, const ResourceKind& kind) {
  std::vector<ResourcePtr> assets;
  for (const auto& file : _files) {
    if (!file.first.starts_with(prefix) || file.first.starts_with("scenes/")) continue;
    if (ResourcePtr asset = Decode(file, kind).value_or(nullptr))
      assets.push_back(std::move(asset));
  }
  return assets;
}

AssetBundleRequest::AssetBundleRequest(std::string source,
                                       std::function<Expected<BundleFiles>()> read)
    : _source(std::move(source)), _files(std::async(std::launch::async, std::move(read))) {}

std::shared_ptr<AssetBundleRequest> AssetBundleRequest::FromFile(std::filesystem::path file,
                                                                 uint32_t crc) {
  return Service<Loader>().Start<AssetBundleRequest>(file.filename(), [file, crc] {
    const Expected<std::string> bytes = ReadFile(file);
    return bytes ? UnpackBundle(*bytes, crc) : std::unexpected(bytes.error());
  });
}

std::shared_ptr<AssetBundleRequest> AssetBundleRequest::FromBytes(std::string bytes, uint32_t crc) {
  return Service<Loader>().Start<AssetBundleRequest>(
      "in memory", [bytes = std::move(bytes), crc] { return UnpackBundle(bytes, crc); });
}

bool AssetBundleRequest::Advance() {
  // Only polls, so the caller is not held up. The future can be read once, so Advance must not run
  // again after Complete.
  if (_files.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
  if (Expected<BundleFiles> files = _files.get()) {
    _bundle = std::make_shared<AssetBundle>(std::move(*files));
    // Mounted before Complete, so that whoever hears of the end finds the files in place.
    Service<Resources>().Mount(_bundle);
    Complete();
  } else {
    Complete(fmt::format("Cannot load the bundle {}: {}", _source, files.error()));
  }
  return false;
}

}  // namespace engine

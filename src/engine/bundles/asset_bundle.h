#pragma once

#include <future>

#include "engine/bundles/bundle_format.h"
#include "engine/loading/asset_request.h"

namespace engine {

// A bundle in memory. An asset is named by its file, with or without the extension; the files
// "NAME#PART" are its sub-assets. While the bundle is loaded, its scenes can be loaded, and paths
// in `Asset` fields find its files.
class AssetBundle final : public MountedFiles, public std::enable_shared_from_this<AssetBundle> {
 public:
  explicit AssetBundle(BundleFiles files) : _files(std::move(files)) {}

  // The same object each time. Null when there is none of that kind.
  ResourcePtr LoadAsset(std::string_view name, const ResourceKind& kind = ResourceKind::Any());
  template <class T>
  std::shared_ptr<T> LoadAsset(std::string_view name) {
    return AssetCast<T>(LoadAsset(name, KindOf<T>()));
  }
  // The asset, then its sub-assets in the order of their names.
  std::vector<ResourcePtr> LoadAssetWithSubAssets(std::string_view name,
                                                  const ResourceKind& kind = ResourceKind::Any());
  // All but the scenes.
  std::vector<ResourcePtr> LoadAllAssets(const ResourceKind& kind = ResourceKind::Any());

  std::shared_ptr<AssetRequest> LoadAssetAsync(std::string name,
                                               const ResourceKind& kind = ResourceKind::Any());
  std::shared_ptr<AssetRequest> LoadAssetWithSubAssetsAsync(
      std::string name, const ResourceKind& kind = ResourceKind::Any());
  std::shared_ptr<AssetRequest> LoadAllAssetsAsync(const ResourceKind& kind = ResourceKind::Any());

  // The bundle is empty afterwards. Assets already taken stay with their holders, who find them
  // discarded if `unloadAllLoadedObjects` is set.
  void Unload(bool unloadAllLoadedObjects = false);

  const std::string* FindFile(std::string_view file) const override;

 private:
  // Null when the file's extension is not the kind's.
  Expected<ResourcePtr> Decode(const BundleFiles::value_type& file, const ResourceKind& kind);
  std::vector<ResourcePtr> LoadWhere(std::string_view prefix, const ResourceKind& kind);

  BundleFiles _files;
  std::map<std::pair<std::string, const ResourceKind*>, ResourcePtr> _decoded;
};

// Reads and checks a bundle on another thread. A failure gives no bundle, and an error text.
class AssetBundleRequest final : public Load {
 public:
  // `source` names the bundle in the error.
  AssetBundleRequest(std::string source, std::function<Expected<BundleFiles>()> read);

  // A `crc` of 0 accepts any sound bundle.
  static std::shared_ptr<AssetBundleRequest> FromFile(std::filesystem::path file, uint32_t crc = 0);
  static std::shared_ptr<AssetBundleRequest> FromBytes(std::string bytes, uint32_t crc = 0);

  const std::shared_ptr<AssetBundle>& Bundle() const { return _bundle; }

 private:
  bool Advance() override;

  std::string _source;
  std::future<Expected<BundleFiles>> _files;
  std::shared_ptr<AssetBundle> _bundle;
};

}  // namespace engine

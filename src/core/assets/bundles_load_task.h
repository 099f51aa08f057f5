#pragma once

#include "core/assets/asset_id.h"
#include "core/loading/loading_tasks.h"

namespace AssetSystem {

class AssetBundleState;
struct AssetPath;

// A claim on the bundles of some assets. It completes when all are loaded, and they stay loaded
// while it is held and not disposed.
class BundlesLoadTask final : public Framework::Task<> {
 public:
  explicit BundlesLoadTask(std::vector<AssetId> ids) : _assetIds(std::move(ids)) {}

  const std::vector<AssetId>& AssetIds() const { return _assetIds; }
  bool IsDisposed() const { return _disposed; }
  std::string ToString() const;

  // What was available from the start counts in none of these.
  int64_t DownloadedBytes() const { return _availableSize - _initialAvailableSize; }
  int64_t DownloadSize() const { return _totalSize - _initialAvailableSize; }
  float Progress() const {
    return DownloadSize() < 1 ? 1 : static_cast<float>(DownloadedBytes()) / DownloadSize();
  }

  // None of the loads waits for a bundle: for an unknown id, or one whose bundle is not loaded, the
  // answer is null. With a plain id, name the kind: `LoadAsset<Texture>(id)`.
  template <class T = Resource>
  std::shared_ptr<T> LoadAsset(const AssetId& id) {
    const auto load = Prepare(id, KindOf<T>());
    return load ? AssetCast<T>(load()) : nullptr;
  }
  template <class T>
  std::shared_ptr<T> LoadAsset(const AssetIdOf<T>& id) {
    return LoadAsset<T>(static_cast<const AssetId&>(id));
  }

  template <class T = Resource>
  std::shared_ptr<Framework::AssetLoadTask<T>> LoadAssetTask(const AssetId& id) {
    auto load = Prepare(id, KindOf<T>());
    return load ? Framework::MakeTask<Framework::AssetLoadTask<T>>(
                      AssetRequest::StartOne(std::move(load)))
                : nullptr;
  }
  template <class T>
  auto LoadAssetTask(const AssetIdOf<T>& id) {
    return LoadAssetTask<T>(static_cast<const AssetId&>(id));
  }

  void LoadScene(const SceneAssetId& id, LoadSceneMode mode);
  std::shared_ptr<Framework::SceneLoadTask> LoadSceneTask(const SceneAssetId& id,
                                                          LoadSceneMode mode);

 private:
  friend class AssetManager;

  void OnDisposed() override { _disposed = true; }
  // The load as a call, which keeps this task alive; empty when there is nothing to load from.
  std::function<ResourcePtr()> Prepare(const AssetId& id, const ResourceKind& kind);

  std::vector<AssetId> _assetIds;
  // With their dependencies, each once.
  std::vector<std::shared_ptr<AssetBundleState>> _bundles;
  int64_t _initialAvailableSize = 0, _availableSize = 0, _totalSize = 0;
  bool _disposed = false;
};

using BundlesLoadTaskPtr = std::shared_ptr<BundlesLoadTask>;

}  // namespace AssetSystem

/*
 * Wraps a function that finds assets into a load which does all its work in one step. The caller
 * gets the request at once, and the loader runs the function later.
 */
#pragma once

#include "engine/loading/loader.h"
#include "engine/loading/resource_kind.h"

namespace engine {

// A load of assets. One that finds nothing is done all the same.
class AssetRequest final : public Load {
 public:
  using Work = std::function<std::vector<ResourcePtr>()>;

  explicit AssetRequest(Work work) : _work(std::move(work)) {}
  static std::shared_ptr<AssetRequest> Start(Work work) {
    return Service<Loader>().Start<AssetRequest>(std::move(work));
  }
  static std::shared_ptr<AssetRequest> StartOne(std::function<ResourcePtr()> work) {
    return Start([work = std::move(work)] {
      ResourcePtr asset = work();
      return asset ? std::vector{asset} : std::vector<ResourcePtr>();
    });
  }

  ResourcePtr Asset() const { return _assets.empty() ? nullptr : _assets.front(); }
  const std::vector<ResourcePtr>& AllAssets() const { return _assets; }

 private:
  bool Advance() override {
    // The exchange lets go of the function and its captures once it has run. The assets must be in
    // place before `Complete`, whose handlers may read them.
    _assets = std::exchange(_work, nullptr)();
    Complete();
    return true;
  }

  Work _work;
  std::vector<ResourcePtr> _assets;
};

inline std::shared_ptr<AssetRequest> LoadResourceAsync(
    std::string path, const ResourceKind& kind = ResourceKind::Any()) {
  // Holds the kind by reference, so it must outlive the request; those from `KindOf` and `Any` are
  // static.
  return AssetRequest::StartOne([path = std::move(path), &kind] { return kind.load(path); });
}

inline std::shared_ptr<AsyncOperation> ReleaseUnusedAssetsAsync() {
  return AssetRequest::StartOne([] { return Service<Resources>().ReleaseUnused(), nullptr; });
}

}  // namespace engine

// The engine's loads as tasks: `co_await MakeTask<ResourceLoadTask<Texture>>("icons/gold")`.
#pragma once

#include "core/loading/async_operation_task.h"
#include "engine/bundles/asset_bundle.h"
#include "engine/loading/scenes.h"

namespace Framework {

// A scene load as a task. The constructors lead to a name, and LoadAsync is called during
// construction, so activation and priority have an operation to act on from the start.
class SceneLoadTask : public AsyncOperationTask<> {
 public:
  using AsyncOperationTask::AsyncOperationTask;
  explicit SceneLoadTask(std::string name, LoadSceneMode mode = LoadSceneMode::Single)
      : AsyncOperationTask(Service<Scenes>().LoadAsync(std::move(name), mode)) {}
  // Takes just the name of the scene; nothing else in it affects the load.
  explicit SceneLoadTask(const Scene& scene, LoadSceneMode mode = LoadSceneMode::Single)
      : SceneLoadTask(scene.name, mode) {}
  explicit SceneLoadTask(int buildIndex, LoadSceneMode mode = LoadSceneMode::Single)
      : SceneLoadTask(Service<Scenes>().NameAt(buildIndex), mode) {}
};

// The load of a bundle from a file or from bytes. The inherited constructor wraps a request that
// exists already, which is what FromBytes relies on.
class AssetBundleLoadTask : public AsyncOperationTask<AssetBundleRequest> {
 public:
  using AsyncOperationTask::AsyncOperationTask;
  explicit AssetBundleLoadTask(const std::filesystem::path& file, uint32_t crc = 0)
      : AsyncOperationTask(AssetBundleRequest::FromFile(file, crc)) {}
  // A named function, because a constructor from std::string would also catch file names passed as
  // strings.
  static std::shared_ptr<AssetBundleLoadTask> FromBytes(std::string bytes, uint32_t crc = 0) {
    return MakeTask<AssetBundleLoadTask>(AssetBundleRequest::FromBytes(std::move(bytes), crc));
  }

  // Null when the load has failed.
  std::shared_ptr<engine::AssetBundle> AssetBundle() const { return Operation().Bundle(); }
};

// A load of one or more assets, seen as T. The type matters only when a result is read: the
// request itself knows nothing of T.
template <class T = Resource>
class AssetLoadTask : public AsyncOperationTask<AssetRequest> {
 public:
  using AsyncOperationTask::AsyncOperationTask;

  // Null unless the asset is a T.
  std::shared_ptr<T> Asset() const { return AssetCast<T>(GetAsset()); }
  // Untyped, so it tells a failed load, which gives null, from an asset of another type, for which
  // Asset gives null as well.
  ResourcePtr GetAsset() const { return Operation().Asset(); }
  const std::vector<ResourcePtr>& AllAssets() const { return Operation().AllAssets(); }

  // Raises an invalid-conversion error unless all are a T.
  std::vector<std::shared_ptr<T>> AllAssetsCast() const {
    std::vector<std::shared_ptr<T>> assets;
    for (const ResourcePtr& asset : AllAssets()) {
      // emplace_back returns the new element, so the cast is stored and tested in one step. An
      // asset that is null itself stays in the list as null, which keeps the positions equal to
      // those in AllAssets; one of another type throws, and the list built so far is lost.
      if (!assets.emplace_back(AssetCast<T>(asset)) && asset) {
        throw InvalidConversionError(
            fmt::format("The asset \"{}\" is no {}", asset->name, TypeName<T>()));
      }
    }
    return assets;
  }
};

template <class T = Resource>
class ResourceLoadTask : public AssetLoadTask<T> {
 public:
  using AssetLoadTask<T>::AssetLoadTask;
  // The kind follows T by default. A caller that passes another kind still reads the result
  // through a cast to T.
  explicit ResourceLoadTask(std::string path, const ResourceKind& kind = KindOf<T>())
      : AssetLoadTask<T>(LoadResourceAsync(std::move(path), kind)) {}
};

// Just another name for the same type, so overloads cannot tell the two apart.
template <class T = Resource>
using AssetBundleLoadAssetTask = AssetLoadTask<T>;

// T cannot be deduced from the arguments: without LoadAssetTask<Texture>(...) or the like it is
// Resource.
template <class T = Resource>
auto LoadAssetTask(AssetBundle& bundle, std::string name, const ResourceKind& kind = KindOf<T>()) {
  return MakeTask<AssetBundleLoadAssetTask<T>>(bundle.LoadAssetAsync(std::move(name), kind));
}

// Like LoadAssetTask, but the request includes sub-assets; AllAssets and AllAssetsCast give the
// whole list.
template <class T = Resource>
auto LoadAssetWithSubAssetsTask(AssetBundle& bundle, std::string name,
                                const ResourceKind& kind = KindOf<T>()) {
  return MakeTask<AssetBundleLoadAssetTask<T>>(
      bundle.LoadAssetWithSubAssetsAsync(std::move(name), kind));
}

// Takes no name, so the kind alone narrows the request. If it admits more than T, AllAssetsCast
// throws at the first asset that is no T.
template <class T = Resource>
auto LoadAllAssetsTask(AssetBundle& bundle, const ResourceKind& kind = KindOf<T>()) {
  return MakeTask<AssetBundleLoadAssetTask<T>>(bundle.LoadAllAssetsAsync(kind));
}

}  // namespace Framework

#pragma once

#include "core/assets/assets_data.h"
#include "core/assets/bundle_fetch.h"

namespace AssetSystem {

// One version of a catalogued bundle: missing, available on disk, being fetched, or loaded.
class AssetBundleState {
 public:
  AssetBundleState(AssetsData::AssetBundleInfo info, bool streaming);

  const AssetsData::AssetBundleInfo& Info() const { return _info; }
  const std::string& Name() const { return _info._name; }
  const std::string& FileName() const { return _fileName; }
  Hash128 Hash() const { return _hash; }
  int64_t Size() const { return _info._size; }
  bool IsStreaming() const { return _streaming; }
  BundleLocation Location() const { return BundleLocation::Of(_streaming, _fileName); }

  bool IsLoaded() const { return bundle != nullptr; }
  bool IsCached() const;
  bool IsDownloading() const { return fetch && fetch->IsDownloading(); }
  // It can be had without the network.
  bool IsAvailable() const { return IsLoaded() || _streaming || (!fetch && IsCached()); }
  int64_t AvailableSize() const;

  void StartFetch();
  void CancelDownload();
  // Assets already taken from the bundle stay, unless the flag has them discarded.
  void Unload(bool unloadAllLoadedObjects = false);

  // Positions in the manager's list.
  std::vector<size_t> DependenciesIndexes;
  std::optional<RealTime> LastBackgroundErrorTime;
  std::shared_ptr<AssetBundle> bundle;
  std::shared_ptr<AssetBundleAutoLoadTask> fetch;

 private:
  AssetsData::AssetBundleInfo _info;
  std::string _fileName;
  Hash128 _hash;
  bool _streaming;
};

using BundleStatePtr = std::shared_ptr<AssetBundleState>;

// Where an asset id leads.
struct AssetPath {
  BundleStatePtr AssetBundleState;  // Null for an asset of the build itself.
  std::string AssetName;
  int FileIdIndex = 0;

  std::string ToString() const;
};

}  // namespace AssetSystem

/*
 * Keeps the fetch and the loaded bundle of one bundle version; StartFetch only sets fetch, and the
 * manager later moves the result into bundle.
 */
#include "core/assets/asset_bundle_state.h"

#include "engine/bundles/bundle_cache.h"

namespace AssetSystem {

// _fileName and _hash are computed from _info, not from the moved argument, so _info must stay
// declared before them.
AssetBundleState::AssetBundleState(AssetsData::AssetBundleInfo info, bool streaming)
    : _info(std::move(info)),
      _fileName(_info.FileName()),
      _hash(Hash128::Parse(_info._hash)),
      _streaming(streaming) {}

bool AssetBundleState::IsCached() const {
  return Service<BundleCache>().IsVersionCached(_fileName, _hash);
}

// A running fetch counts by its progress: 0.25 of 1000 bytes gives 250. With neither a copy nor a
// fetch it is 0.
int64_t AssetBundleState::AvailableSize() const {
  if (IsAvailable()) return Size();
  return fetch ? static_cast<int64_t>(fetch->Progress() * static_cast<float>(Size())) : 0;
}

void AssetBundleState::StartFetch() {
  fetch = Framework::MakeTask<AssetBundleAutoLoadTask>(Location(), _hash, _info._crc);
}

void AssetBundleState::CancelDownload() {
  if (fetch) std::exchange(fetch, nullptr)->Dispose();
}

void AssetBundleState::Unload(bool unloadAllLoadedObjects) {
  CancelDownload();
  if (bundle) std::exchange(bundle, nullptr)->Unload(unloadAllLoadedObjects);
}

std::string AssetPath::ToString() const {
  return fmt::format(
      "AssetSystem.AssetManager.AssetPath [AssetBundleState={}, AssetName={}, FileIdIndex={}]",
      AssetBundleState ? AssetBundleState->Name() : "", AssetName, FileIdIndex);
}

}  // namespace AssetSystem

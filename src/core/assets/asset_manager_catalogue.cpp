/*
 * Loads a catalogue and merges it into the bundles already known. LoadAssetsDataTask admits one
 * LoadCatalogue routine at a time, which fetches the catalogue's own bundle and reads the record
 * from it. All refusals come before Merge, because Merge changes _states and _paths in place.
 * After it, unfinished claims, the background queue and the cache limit are brought in line with
 * the new states, and only then is the id listed.
 */
#include "core/assets/asset_manager.h"
#include "core/tasks/routine_task.h"
#include "engine/base/scope_exit.h"
#include "engine/bundles/bundle_cache.h"
#include "engine/storage/files.h"

namespace AssetSystem {
namespace {

constexpr int64_t kMinimumCacheSize = 4 << 20;
constexpr double kCacheSizeFactor = 1.5;

}  // namespace

TaskPtr<> AssetManager::LoadAssetsDataTask(AssetsDataId id) {
  AssetManager* manager = Instance();
  if (!manager) return Framework::FaultedTask(InvalidOperationError("Not ready"));
  if (IsLoadingAssetsData())
    return Framework::FaultedTask(InvalidOperationError("Another loading still in progress"));
  // The task is stored as well as returned, since IsLoadingAssetsData judges by it.
  return manager->_assetsDataLoadTask = StartTask(*manager, manager->LoadCatalogue(std::move(id)));
}

bool AssetManager::IsLoadingAssetsData() {
  const AssetManager* manager = Instance();
  return manager && manager->_assetsDataLoadTask && !manager->_assetsDataLoadTask->IsFinished();
}

std::vector<AssetsDataId> AssetManager::AssetsDataIds() {
  return Instance() ? Instance()->_assetsDataIds : std::vector<AssetsDataId>();
}

Routine AssetManager::LoadCatalogue(AssetsDataId id) {
  // Only the latest id is compared, so an earlier catalogue can be loaded again to return to it.
  if (!id.Hash() || (!_assetsDataIds.empty() && _assetsDataIds.front() == id)) co_return;
  const std::string fileName = id.AssetBundleFileName();
  if (!IsPlainFileName(fileName))
    throw ArgumentError(fmt::format("\"{}\" is no file name", fileName), "id");

  const auto location =
      BundleLocation::Of(IsStreaming(AssetsDataId::AssetBundleName, *id.Hash()), fileName);
  Log::Info("Start Load Assets Data: {}", location.path);
  const auto fetch = Framework::MakeTask<AssetBundleAutoLoadTask>(location, id.Hash128(), id.Crc());
  // Set up before the wait, so that it runs on every way out, and no earlier than the end, as the
  // record and Report still use the fetch.
  ScopeExit dispose([&] { fetch->Dispose(); });  // This also unloads the catalogue's bundle.
  co_await fetch;
  if (fetch->IsFaulted()) {
    Report(id, *fetch);
    fetch->Rethrow();
  }

  const auto catalogue = fetch->AssetBundle()->LoadAsset<AssetsData>(AssetsData::DefaultName);
  if (!catalogue) throw InvalidOperationError("Assets Data Bundle invalid");
  if (ReplacesOnlyBundlesInUse(*catalogue))
    throw InvalidOperationError("Load failed, can't unload some in-use bundles");

  const States replaced = Merge(*catalogue);
  // Without this an unfinished claim would go on waiting for states that are no longer in _states.
  for (const auto& claim : LiveClaims()) {
    const bool affected = std::ranges::any_of(
        claim->_bundles, [&](const auto& state) { return replaced.Contains(state); });
    if (affected && !claim->IsFinished()) Guarded("A renewed claim", [&] { Initialise(*claim); });
  }
  // The queue holds states, not ids, so it must be resolved anew to point at the new versions.
  RebuildBackgroundQueue();
  BudgetCache();
  _assetsDataIds.insert(_assetsDataIds.begin(), id);
  Log::Info("Loaded Assets Data: {}", id.ToString());
  Report(id, *fetch);
}

bool AssetManager::IsStreaming(std::string_view name, std::string_view hash) const {
  return _buildAssetsData && _buildAssetsData->IsStreamingAssetBundle(name, hash);
}

// Gives _states.size() for an unknown name, which callers test for.
size_t AssetManager::PositionOf(std::string_view name) const {
  return std::ranges::find(_states, name, &AssetBundleState::Name) - _states.begin();
}

// True if some known bundle would change and each one that would is both loaded and claimed. If A
// and B change and both are in use, the catalogue is refused; if C changes too and is not loaded,
// the answer is false and Merge goes ahead. New names and equal hashes do not count.
bool AssetManager::ReplacesOnlyBundlesInUse(const AssetsData& catalogue) const {
  States claimed;
  for (const auto& claim : LiveClaims()) claimed.AddRange(claim->_bundles);
  bool replacesAny = false;
  for (const auto& info : catalogue._assetBundlesInfos) {
    const size_t position = PositionOf(info._name);
    if (position == _states.size() || _states[position]->Info()._hash == info._hash) continue;
    if (!_states[position]->IsLoaded() || !claimed.Contains(_states[position])) return false;
    replacesAny = true;
  }
  return replacesAny;
}

AssetManager::States AssetManager::Merge(const AssetsData& catalogue) {
  States replaced;
  std::vector<BundleStatePtr> fresh;
  // Translates the catalogue's indexes into positions in _states. With [ui, maps] known and [maps,
  // sounds, ui] listed it becomes [1, 2, 0], so a dependency on index 2 is stored as 0.
  std::vector<size_t> positions;
  for (const auto& info : catalogue._assetBundlesInfos) {
    auto state = std::make_shared<AssetBundleState>(info, IsStreaming(info._name, info._hash));
    const size_t position = positions.emplace_back(PositionOf(info._name));
    if (position == _states.size()) {
      _states.push_back(state);
    } else if (_states[position]->Hash() == state->Hash()) {
      // An unchanged bundle keeps its state, with whatever it has loaded or is fetching. Its
      // position is already noted, as fresh bundles may depend on it.
      continue;
    } else {
      // Must happen now: once out of _states, the old version is beyond the reach of Sweep.
      _states[position]->Unload();
      replaced.Add(std::exchange(_states[position], state));
    }
    fresh.push_back(std::move(state));
  }

  // Assets that the new version has dropped would otherwise still lead to the old state.
  std::erase_if(
      _paths, [&](const auto& entry) { return replaced.Contains(entry.second.AssetBundleState); });
  for (const auto& state : fresh) {
    Map(state->Info()._assets, state);
    // This needs a second pass, because a bundle may depend on one listed after it.
    for (const int index : state->Info()._dependenciesIndexes)
      state->DependenciesIndexes.push_back(positions[index]);
  }
  return replaced;
}

void AssetManager::BudgetCache() const {
  BundleCache& cache = Service<BundleCache>();
  const bool packagedFilesAreRemote = IsPathDownloadable(Service<Folders>().assets.string());
  int64_t cacheableSize = 0;
  for (const auto& state : _states) {
    // Packaged bundles take no room in the cache, unless the package folder itself has to be
    // downloaded from.
    if (state->IsStreaming() && !packagedFilesAreRemote) continue;
    cache.MarkAsUsed(state->FileName(), state->Hash());
    cacheableSize += state->Size();
  }
  // 100 MiB of cacheable bundles give a limit of 154 MiB; none at all still leave 4 MiB.
  cache.SetMaximumDiskSpace(static_cast<int64_t>(cacheableSize * kCacheSizeFactor) +
                            kMinimumCacheSize);
}

}  // namespace AssetSystem

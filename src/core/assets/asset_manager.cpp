/*
 * Turns asset ids into bundle states and lists of ids into claims. Map fills _paths from the build
 * record and the catalogues, GetAssetPath looks ids up there, and Resolve gathers the bundles
 * behind them. LoadBundlesTask has Initialise give these bundles to a claim, which OnFrame then
 * carries to its end. The manager holds claims weakly, so a claim lives only as long as someone
 * outside keeps it.
 */
#include "core/assets/asset_manager.h"

#include "core/analytics/monitor.h"
#include "core/device/region.h"
#include "engine/world/component_class.h"

namespace AssetSystem {
namespace {

// "AssetBundleDownloaded", "AssetsDataLoadError" and their like.
void LogToMonitor(std::string_view what, Analytics::Params parameters, const LoadStats& stats,
                  const Fault& error) {
  parameters.Add(
      {{"statusCode", std::to_string(stats.StatusCode)},
       {"duration", std::to_string(TruncateToInt<int>(stats.Duration.TotalMilliseconds()))},
       {"contentLength", std::to_string(stats.DownloadedBytes)},
       {"isBackground", stats.IsBackground ? "True" : "False"}});
  if (error) parameters.Set("error", error.Message());
  // A failed load from disk of an "AssetBundle" gives "AssetBundleLoadError", a good download
  // "AssetBundleDownloaded".
  const std::string event =
      fmt::format("{}{}{}", what, stats.IsDownload ? "Download" : "Load", error ? "Error" : "ed");
  ZRV::Modules::Monitor("AssetManager").LogEvent(event, std::move(parameters));
}

}  // namespace

REGISTER_COMPONENT(AssetManager);

void AssetManager::OnCreated() {
  Manager::OnCreated();
  _buildAssetsData = BuildAssetsData::LoadFromResources();
  // The null state marks assets that need no bundle, which Resolve skips. A catalogue that maps
  // the same id later overwrites the entry.
  if (_buildAssetsData) Map(_buildAssetsData->_assets, nullptr);
  // Only a flag is set here; Sweep acts on it at the end of a frame, when the claims have been
  // gathered.
  Service<Scenes>().Unloaded.Bind(this, [this] { _unloadPending = true; });
}

void AssetManager::OnDestroyed() {
  if (World::Current().IsQuitting()) return;
  // Claims are cancelled before their bundles are unloaded. LiveClaims returns a separate list of
  // strong pointers, so a callback that changes _claims does not disturb the loop.
  for (const auto& claim : LiveClaims()) Guarded("A cancelled claim", [&] { claim->Cancel(); });
  for (const auto& state : _states) state->Unload();
  _claims.clear();
}

std::string AssetManager::BaseUrl() {
  return RepositoryProvider() ? RepositoryProvider()().GetHost(ZRV::Region::Id()) : "";
}

std::string AssetManager::FallbackUrl() {
  return RepositoryProvider() ? RepositoryProvider()().GetDefault() : "";
}

// The caller gets a claim in any case; without a manager, or with an unknown id, it has already
// faulted.
BundlesLoadTaskPtr AssetManager::LoadBundlesTask(AssetIds ids) {
  auto claim = Framework::MakeTask<Claim>(std::move(ids));
  if (AssetManager* manager = Instance()) {
    manager->Initialise(*claim);
    manager->_claims.push_back(claim);
  } else {
    claim->Throw(InvalidOperationError("Not ready"));
  }
  return claim;
}

std::optional<std::string> AssetManager::GetAssetName(const AssetId& id) {
  const AssetPath* path = Instance() ? Instance()->GetAssetPath(id) : nullptr;
  return path ? std::optional(path->AssetName) : std::nullopt;
}

// The pointer leads into _paths: it survives later insertions, but not the erasing of its entry
// when Merge replaces the bundle.
const AssetPath* AssetManager::GetAssetPath(const AssetId& id) {
  if (const auto known = _paths.find(id); known != _paths.end()) return &known->second;
  // Only the guid can name a resource or scene, so an id with another file id has to come from
  // Map.
  if (id.IsEmpty() || id.FileId() != 0) return nullptr;
  const std::string& name = *id.Guid();
  if (!Service<Resources>().Has(name) && !Service<Scenes>().Has(name)) return nullptr;
  // A hit is remembered, a miss is not, so a catalogue loaded later can still supply the id.
  return &(_paths[id] = {nullptr, name});
}

bool AssetManager::AreAll(const AssetIds& ids, bool (AssetBundleState::*test)() const) {
  AssetManager* manager = Instance();
  // AreMapped must come first: Resolve silently skips unknown ids, and all_of over no bundles is
  // true. Ids that need no bundle therefore pass every test.
  return manager && manager->AreMapped(ids) && std::ranges::all_of(manager->Resolve(ids), test);
}

bool AssetManager::AreMapped(const std::vector<AssetId>& ids) {
  return std::ranges::all_of(ids, [&](const AssetId& id) { return GetAssetPath(id) != nullptr; });
}

AssetManager::States AssetManager::Resolve(const AssetIds& ids) {
  States states;
  for (const AssetId& id : ids) {
    const AssetPath* path = GetAssetPath(id);
    if (!path || !path->AssetBundleState) continue;
    // Positions are looked up at each call, so a dependency replaced by a newer catalogue is found
    // in its new version.
    for (const size_t position : path->AssetBundleState->DependenciesIndexes)
      states.Add(_states[position]);
    states.Add(path->AssetBundleState);
  }
  return states;
}

void AssetManager::Map(const std::vector<AssetInfo>& assets, const BundleStatePtr& state) {
  for (const AssetInfo& asset : assets) {
    // FileIdIndex is the place in the asset's own list: file ids 0 and 12 get the indexes 0 and 1.
    // An asset without file ids is not mapped at all.
    for (int index = 0; const int fileId : asset._fileIds)
      _paths[AssetId(asset._guid, fileId)] = {state, asset._name, index++};
  }
}

// Also run again by LoadCatalogue for unfinished claims whose bundles were replaced, hence the
// fresh list and the sums restarted from 0.
void AssetManager::Initialise(Claim& claim) {
  if (!AreMapped(claim._assetIds)) return claim.Throw(ArgumentError("Invalid Assets Ids"));
  const States states = Resolve(claim._assetIds);
  claim._bundles.assign(states.begin(), states.end());
  claim._availableSize = claim._totalSize = 0;
  for (const auto& state : states) {
    claim._availableSize += state->AvailableSize();
    claim._totalSize += state->Size();
  }
  claim._initialAvailableSize = claim._availableSize;
  // True for an empty set too, so a claim on build assets alone finishes here. It has to, since
  // OnFrame serves no claims before a catalogue is loaded.
  if (std::ranges::all_of(states, &AssetBundleState::IsLoaded)) claim.Finish(true);
}

// Finished claims are included, as they still hold their bundles.
std::vector<BundlesLoadTaskPtr> AssetManager::LiveClaims() const {
  std::vector<BundlesLoadTaskPtr> live;
  for (const auto& listed : _claims) {
    if (auto claim = listed.lock(); claim && !claim->IsDisposed()) live.push_back(std::move(claim));
  }
  return live;
}

void AssetManager::Report(const AssetsDataId& id, const AssetBundleAutoLoadTask& fetch) {
  const LoadStats stats = fetch.GetStats(false);
  const Fault error = fetch.Exception();
  error ? AssetsDataLoadError().RaiseGuarded("A catalogue's failure", id, stats, error)
        : AssetsDataLoaded().RaiseGuarded("A loaded catalogue", id, stats);
  LogToMonitor("AssetsData", {{"id", id.ToString()}}, stats, error);
}

void AssetManager::Report(const BundleStatePtr& state, const AssetBundleAutoLoadTask& fetch) const {
  // The background flag is read from the queue, so a report must come before OnFrame removes the
  // available bundles from it.
  const LoadStats stats = fetch.GetStats(_backgroundStates.Contains(state));
  const Fault error = fetch.Exception();
  error ? AssetBundleDownloadError().RaiseGuarded("A bundle's failure", state->Name(), stats, error)
        : AssetBundleLoaded().RaiseGuarded("A loaded bundle", state->Name(), stats);
  LogToMonitor("AssetBundle", {{error ? "name" : "assetBundleDownloadedname", state->Name()}},
               stats, error);
}

}  // namespace AssetSystem

// The one owner of content that is addressed by asset ids:
//
//   _claim = AssetManager::LoadBundlesTask({id});     // Keep it while the content is in use.
//   co_await _claim;
//   if (!_claim->Exception()) Instantiate(_claim->LoadAsset(id)->Root());
//
// An id leads into a bundle of a loaded catalogue, else to the build record's asset, else to the
// resource or scene that its guid names. Only the first kind needs a host. Each frame the manager
//   1. fetches the bundles of all claims, two downloads at a time
//   2. on Wi-Fi, and if no claim waits for a connection, downloads what is queued for the
//   background
//   3. stops downloads that nobody wants, and after a scene unload or a memory warning unloads the
//      bundles that nobody claims
#pragma once

#include <unordered_map>

#include "core/app/singleton.h"
#include "core/assets/asset_bundle_state.h"
#include "core/assets/assets_data_id.h"
#include "core/assets/bundles_load_task.h"
#include "core/assets/localized_host.h"
#include "core/assets/ordered_set.h"
#include "engine/device/device.h"

namespace AssetSystem {

// A list of ids of any kind, as an argument.
struct AssetIds : std::vector<AssetId> {
  AssetIds(std::initializer_list<AssetId> ids) : vector(ids) {}
  template <std::ranges::range Ids>
  AssetIds(const Ids& ids) : vector(std::begin(ids), std::end(ids)) {}
};

class AssetManager final : public Framework::Manager<AssetManager> {
 public:
  using LoadStats = AssetSystem::LoadStats;

  // These need no manager.
  static std::function<LocalizedHost()>& RepositoryProvider() { return Service<Shared>().provider; }
  static std::string BaseUrl();
  static std::string FallbackUrl();
  static auto& AssetsDataLoaded() { return Service<Shared>().assetsDataLoaded; }
  static auto& AssetsDataLoadError() { return Service<Shared>().assetsDataLoadError; }
  static auto& AssetBundleLoaded() { return Service<Shared>().assetBundleLoaded; }
  static auto& AssetBundleDownloadError() { return Service<Shared>().assetBundleDownloadError; }

  // Catalogues accumulate: a newer one adds bundles and replaces those that have changed. A failure
  // changes nothing. `Invalid`, the id of a build without a catalogue, completes at once.
  static TaskPtr<> LoadAssetsDataTask(AssetsDataId id);
  static bool IsLoadingAssetsData();
  // The latest first.
  static std::vector<AssetsDataId> AssetsDataIds();

  static BundlesLoadTaskPtr LoadBundlesTask(AssetIds ids);
  static bool AreAssetIdsLoaded(const AssetIds& ids) {
    return AreAll(ids, &AssetBundleState::IsLoaded);
  }
  static bool AreAssetIdsAvailable(const AssetIds& ids) {
    return AreAll(ids, &AssetBundleState::IsAvailable);
  }
  static std::optional<std::string> GetAssetName(const AssetId& id);

  static bool AllowBackgroundDownloads() {
    return Instance() && Instance()->_allowBackgroundDownloads;
  }
  static void SetAllowBackgroundDownloads(bool allow);
  static void QueueBackgroundDownload(const AssetIds& ids);

  // Null for an id that leads nowhere.
  const AssetPath* GetAssetPath(const AssetId& id);

 private:
  using States = OrderedSet<BundleStatePtr>;
  using Claim = AssetSystem::BundlesLoadTask;

  struct Shared {
    std::function<LocalizedHost()> provider;
    Event<const AssetsDataId&, const LoadStats&> assetsDataLoaded;
    Event<const AssetsDataId&, const LoadStats&, const Fault&> assetsDataLoadError;
    Event<const std::string&, const LoadStats&> assetBundleLoaded;
    Event<const std::string&, const LoadStats&, const Fault&> assetBundleDownloadError;
  };

  void OnCreated() override;
  void OnFrame() override;
  void OnLowMemory() override { _unloadPending = true; }
  void OnDestroyed() override;

  // Ids and claims.
  static bool AreAll(const AssetIds& ids, bool (AssetBundleState::*test)() const);
  bool AreMapped(const std::vector<AssetId>& ids);
  // Dependencies first; ids that need no bundle or lead nowhere add nothing.
  States Resolve(const AssetIds& ids);
  void Map(const std::vector<AssetInfo>& assets, const BundleStatePtr& state);
  void Initialise(Claim& claim);
  std::vector<BundlesLoadTaskPtr> LiveClaims() const;

  // The catalogue.
  Routine LoadCatalogue(AssetsDataId id);
  bool IsStreaming(std::string_view name, std::string_view hash) const;
  size_t PositionOf(std::string_view name) const;
  bool ReplacesOnlyBundlesInUse(const AssetsData& catalogue) const;
  // Answers with the states that were replaced.
  States Merge(const AssetsData& catalogue);
  void BudgetCache() const;

  // The frame.
  int Connections() const;
  void Serve(Claim& claim);
  void Advance(const BundleStatePtr& state, Claim& claim);
  void AdvanceInBackground(BundleStatePtr state);
  void YieldBackground(bool entirely);
  void Sweep();
  void RebuildBackgroundQueue();
  Reachability InternetReachability();

  // Both take a fetch that has ended.
  static void Report(const AssetsDataId& id, const AssetBundleAutoLoadTask& fetch);
  void Report(const BundleStatePtr& state, const AssetBundleAutoLoadTask& fetch) const;

  std::vector<AssetsDataId> _assetsDataIds;
  TaskPtr<> _assetsDataLoadTask;
  std::shared_ptr<BuildAssetsData> _buildAssetsData;
  // One for each name ever catalogued. A name keeps its position.
  std::vector<BundleStatePtr> _states;
  std::unordered_map<AssetId, AssetPath> _paths;
  std::vector<std::weak_ptr<Claim>> _claims;

  OrderedSet<AssetId> _backgroundIds;
  States _backgroundStates;
  bool _allowBackgroundDownloads = true, _unloadPending = false;
  Reachability _reachability = Reachability::NotReachable;
  RealTime _reachabilityTime{-9999};

  // Of this frame: the bundles that claims need, and how many of them wait for a connection.
  States _claimed;
  int _waiting = 0;
};

}  // namespace AssetSystem

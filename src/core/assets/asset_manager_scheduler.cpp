/*
 * Moves all bundle traffic forward by one step a frame. OnFrame first serves the claims, which
 * start fetches and collect their results, then lets the background queue advance or makes it
 * yield, and sweeps last. Serve and Advance rebuild _claimed and _waiting on the way, and the
 * later steps rely on both, so this order matters. Claims and background share the same limit on
 * connections.
 */
#include "core/assets/asset_manager.h"

namespace AssetSystem {
namespace {

constexpr int kMaxConnections = 2;
constexpr double kInternetReachabilityCheckTime = 5;
constexpr double kBackgroundDownloadErrorRetryWait = 60;

}  // namespace

void AssetManager::SetAllowBackgroundDownloads(bool allow) {
  if (AssetManager* manager = Instance()) manager->_allowBackgroundDownloads = allow;
}

void AssetManager::QueueBackgroundDownload(const AssetIds& ids) {
  AssetManager* manager = Instance();
  if (!manager) return;
  // The ids are kept for good, so those unknown today can join the queue when a later catalogue
  // maps them.
  manager->_backgroundIds.AddRange(ids);
  manager->RebuildBackgroundQueue();
}

void AssetManager::RebuildBackgroundQueue() {
  _backgroundStates = Resolve(_backgroundIds);
  _backgroundStates.RemoveAll(std::mem_fn(&AssetBundleState::IsAvailable));
  // Clearing the error times lets bundles that failed before be tried again at once.
  for (const auto& state : _backgroundStates) state->LastBackgroundErrorTime.reset();
}

// Callbacks add claims and queue downloads, so the lists are walked by position.
void AssetManager::OnFrame() {
  std::erase_if(_claims,
                [](const auto& claim) { return claim.expired() || claim.lock()->IsDisposed(); });
  // Without a catalogue there are no bundles to fetch; a pending unload stays pending.
  if (_assetsDataIds.empty()) return;

  _claimed.Clear();
  _waiting = 0;
  for (size_t i = 0; i < _claims.size(); ++i) {
    const auto claim = _claims[i].lock();
    // Finished claims are served too, which keeps their bundles in _claimed and so out of Sweep's
    // hands. Faulted ones no longer hold anything.
    if (claim && !claim->IsDisposed() && !claim->IsFaulted()) Serve(*claim);
  }

  const bool mayDownload =
      _allowBackgroundDownloads && InternetReachability() == Reachability::LocalAreaNetwork;
  if (mayDownload && _waiting == 0) {
    for (size_t i = 0; i < _backgroundStates.Count(); ++i)
      AdvanceInBackground(_backgroundStates[i]);
    // Removal waits until the walk is over, since it shifts the positions.
    _backgroundStates.RemoveAll(std::mem_fn(&AssetBundleState::IsAvailable));
  } else {
    YieldBackground(!mayDownload);
  }
  Sweep();
}

int AssetManager::Connections() const {
  return static_cast<int>(std::ranges::count_if(_states, &AssetBundleState::IsDownloading));
}

void AssetManager::Serve(Claim& claim) {
  bool missing = false;
  int64_t available = 0;
  for (size_t i = 0; i < claim._bundles.size(); ++i) {
    // A copy of the pointer, because callbacks raised in Advance may alter the claim's list.
    const BundleStatePtr state = claim._bundles[i];
    available += state->AvailableSize();
    _claimed.Add(state);
    if (state->IsLoaded()) continue;
    // Set even if Advance obtains the bundle now, so the claim finishes in a later frame at the
    // earliest.
    missing = true;
    Advance(state, claim);
  }
  claim._availableSize = available;
  if (!missing) Guarded("A completed claim", [&] { claim.Finish(true); });
}

void AssetManager::Advance(const BundleStatePtr& state, Claim& claim) {
  if (!state->fetch) {
    // Only a download has to wait for a connection. With two running, a bundle on disk still
    // starts, while one that is not raises _waiting.
    const bool mustWait =
        Connections() >= kMaxConnections &&
        AssetBundleAutoLoadTask::WillNeedDownload(state->Location().path, state->Hash());
    mustWait ? void(++_waiting) : state->StartFetch();
  } else if (state->fetch->IsFinished()) {
    // The state is settled before Report, so listeners find the fetch gone and the bundle in
    // place.
    const auto fetch = std::exchange(state->fetch, nullptr);
    state->bundle = fetch->AssetBundle();
    Report(state, *fetch);
    // The failure goes to the claim being served, not to others that share the bundle.
    if (fetch->IsFaulted()) Guarded("A failed claim", [&] { claim.Throw(fetch->Exception()); });
  }
}

void AssetManager::AdvanceInBackground(BundleStatePtr state) {
  // Serve already looks after claimed bundles and needs the fetch result itself.
  if (_claimed.Contains(state)) return;
  if (!state->fetch) {
    const auto failed = state->LastBackgroundErrorTime;
    // After a failure at 100 the next try comes at 160 or later.
    const bool resting = failed && Time::Real() - *failed < kBackgroundDownloadErrorRetryWait;
    if (!resting && Connections() < kMaxConnections && !state->IsAvailable()) state->StartFetch();
  } else if (state->fetch->IsFinished()) {
    const auto fetch = std::exchange(state->fetch, nullptr);  // It unloads the bundle as it goes.
    Report(state, *fetch);
    // The disk may have refused a good download, which must pause too, or it would be repeated.
    if (!state->IsAvailable()) state->LastBackgroundErrorTime = Time::Real();
    if (fetch->IsFaulted())
      Log::Warning("Error downloading background bundle: {} {}", state->Name(),
                   fetch->Exception().ToString());
  }
}

// Stops background downloads, the last in the queue first: one for each claimed bundle that waits
// for a connection, or all of them.
void AssetManager::YieldBackground(bool entirely) {
  // With two background downloads and one waiting bundle, only the later in the queue stops. The
  // connection goes to the claim when it is next served, and the stopped bundle stays queued.
  for (size_t i = _backgroundStates.Count(); i-- > 0 && (entirely || _waiting > 0);) {
    const BundleStatePtr& state = _backgroundStates[i];
    if (!state->IsDownloading() || _claimed.Contains(state)) continue;
    state->CancelDownload();
    --_waiting;
  }
}

void AssetManager::Sweep() {
  // Cleared before the work, so a request that arrives meanwhile counts for the next frame.
  // Without a request only unwanted downloads are stopped, and loaded bundles stay in memory.
  const bool unload = std::exchange(_unloadPending, false);
  for (const auto& state : _states) {
    if (!unload && !state->IsDownloading()) continue;
    if (!_claimed.Contains(state) && !_backgroundStates.Contains(state)) state->Unload();
  }
}

Reachability AssetManager::InternetReachability() {
  // The start value of -9999 makes the first call ask the device; afterwards the answer is reused
  // until more than 5 have passed.
  if (Time::Real() - _reachabilityTime > kInternetReachabilityCheckTime) {
    _reachabilityTime = Time::Real();
    _reachability = Service<Device>().reachability;
  }
  return _reachability;
}

}  // namespace AssetSystem

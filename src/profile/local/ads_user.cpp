/*
 * Decides whether the player may see ads, finds the state of a placement and grants its rewards.
 * The states are those that the profile's constructor created.
 */
#include "data/gear/ammo_data.h"
#include "data/rewards/ads_placement_data.h"
#include "profile/local/state.h"

namespace User {

// Three battles are enough, or a rank past the first in the list.
bool LocalProfile::CanShowAds() const {
  return Stats().Battles > 2 || IData::Ranks().IndexOf(Rank()) > 0;
}

std::vector<Def<Ads::PlacementData>> LocalProfile::AdsPlacements() const {
  const auto& placements = Data().AdsPlacements();
  return {placements.begin(), placements.end()};
}

Ads::PlacementState* LocalProfile::GetAdsPlacementState(
    const Def<Ads::PlacementData>& placement) const {
  Ads::PlacementState* state = GetAdsPlacementStateByUniqueId(IdOf(placement));
  // The id finds a candidate; a placement with the same id but another definition is refused.
  return state && state->Data() == placement ? state : nullptr;
}

Ads::PlacementState* LocalProfile::GetAdsPlacementStateByUniqueId(UniqueId id) const {
  for (Ads::PlacementState& state : _state->adsStates) {
    if (IdOf(state.Data()) == id) return &state;
  }
  return nullptr;
}

void LocalProfile::ApplyAdsRewards(const Def<Ads::PlacementData>& placement) {
  const auto rewarded = placement.As<AdsPlacementData>();
  if (!rewarded || !GetAdsPlacementState(placement)) return;
  ApplyChanges(rewarded->Rewards(), "WatchAdsReward");
  if (rewarded->Ammos().empty()) return;

  // Only ammunition that is both listed by the placement and offered by the host is granted, in
  // the listed amount.
  const UniqueId offered = ProfileHost::Current().AdsAmmoId();
  for (const auto& [ammo, amount] : rewarded->Ammos()) {
    if (!offered.IsEmpty() && IdOf(ammo) == offered)
      Grant(Inventory(), IData::Ammo().Get(offered), amount);
  }
  ProfileHost::Current().MarkInventoryStale();
}

}  // namespace User

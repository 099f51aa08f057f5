/*
 * Looks up the packs on sale in the current check-in cycle and tells whether the player has bought
 * one of them.
 */
#include "events/check_in/check_in_packs.h"

#include "app/session.h"
#include "data/packs/pack_item_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/event_state.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"

std::vector<Def<PackItemData>> CheckInPacks() {
  const auto& rules = User::Profile::Data().CheckInRewards();
  const auto& result = App::CheckInResult();
  if (!rules || !result) return {};
  // As a size_t, a negative cycle number would become huge, fail the range check and give an empty
  // list.
  const size_t cycle = result->checkinCycleNum;
  return cycle < rules->BuyPacks.size() ? rules->BuyPacks[cycle].packIds
                                        : std::vector<Def<PackItemData>>();
}

// One bought pack of the cycle is enough, whichever day it was sold on. Without a record the
// answer is false.
bool IsCheckInPackBought() {
  const auto* record = App::UserProfile().ExtendRecordData();
  const std::vector<Def<PackItemData>> packs = CheckInPacks();
  return record && std::ranges::any_of(record->offerPacks, [&](const auto& bought) {
           return bought.classify == "CheckInPack" &&
                  std::ranges::any_of(
                      packs, [&](const auto& pack) { return IdOf(pack) == bought.itemId; });
         });
}

/*
 * Works out the state of a troop slot from the game's content, the player's record and the
 * server's time, and sends the requests that start or finish its building. The status is computed
 * anew at each call, so it turns from `Unlocking` to `CanClaim` without any event. Both requests
 * go through `App::Claim` under one id per slot, and both raise `SlotChanged` on success and on
 * failure.
 */
#include "garage/troop/tank_slot_build_factory_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "data/activity/activity.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/theme.h"

LIVES_WITH_APPLICATION(TankSlotBuildFactoryManager);

namespace {

// In the game's or the player's factory, if there is one.
template <class Factory>
const typename decltype(Factory::equipTanks)::value_type* Find(
    const std::optional<Factory>& factory, int slot) {
  if (!factory) return nullptr;
  // Entries are matched by their own slot index, not by their position in the list.
  for (const auto& entry : factory->equipTanks) {
    if (entry.soltIndex == slot) return &entry;
  }
  return nullptr;
}

constexpr std::string_view kFactory = "equipTanks";
// Slots count from 0, so this is the third.
constexpr int kLastSlot = 2;

std::string ClaimOf(int slot) { return fmt::format("troop slot {}", slot); }

}  // namespace

const User::BuildFactoryData::BuildSolt* TankSlotBuildFactoryManager::GetBuildSolt(int slot) {
  return Find(App::Activity().BuildFactoryData, slot);
}

const HandlerResponses::BuildSolt* TankSlotBuildFactoryManager::GetRecord(int slot) {
  return Find(App::UserProfile().BuildFactory(), slot);
}

TankSlotStatus TankSlotBuildFactoryManager::GetTankSlotStatus(int slot) {
  const auto& tanks = App::UserProfile().EquippedTanks();
  const HandlerResponses::BuildSolt* record = GetRecord(slot);
  // The range test must stand before `tanks[slot]`. An index beyond the troop also counts as
  // unlocked, as does a slot that holds a tank or has no entry in the content.
  if ((record && record->isClaim) || slot >= std::ssize(tanks) || tanks[slot] ||
      !GetBuildSolt(slot))
    return TankSlotStatus::Unlocked;
  // A record means that building has begun, so the requirements are no longer checked. Without an
  // end time the slot stays `Unlocking`.
  if (record) {
    const bool over = record->buildOverTime && App::ServerTime() >= *record->buildOverTime;
    return over ? TankSlotStatus::CanClaim : TankSlotStatus::Unlocking;
  }
  const auto lacks = GetUnlockData(slot);
  return lacks.rank || lacks.battleTotal > 0 ? TankSlotStatus::Locked : TankSlotStatus::CanUnlock;
}

// The result holds whole requirements, not the remainder: with 30 of 50 battles, `battleTotal` is
// 50. Once 50 are reached, the field is left as it was created, as are all fields for a slot
// without an entry.
User::BuildFactoryData::UnlockData TankSlotBuildFactoryManager::GetUnlockData(int slot) {
  User::BuildFactoryData::UnlockData lacks;
  const User::LocalProfile& player = App::UserProfile();
  if (const auto* needs = GetBuildSolt(slot)) {
    if (needs->rank && player.Stats().Score < needs->rank->ScoreNeeded()) lacks.rank = needs->rank;
    if (player.Stats().Battles < needs->battleTotal) lacks.battleTotal = needs->battleTotal;
  }
  return lacks;
}

double TankSlotBuildFactoryManager::GetBuildTotalSeconds(
    const HandlerResponses::BuildSolt& record) {
  const auto* definition = GetBuildSolt(record.soltIndex);
  // Build times are in minutes. The record's own time wins if it is at least 1; with 0 in the
  // record and 30 in the content, the result is 1800 seconds.
  return 60.0 * (record.buildTime >= 1 ? record.buildTime : definition ? definition->minute : 0);
}

Color TankSlotBuildFactoryManager::GetCountDownColor(float progress) {
  // The colour changes for the last fortieth of the time: in a building of 600 seconds, for the
  // last 15.
  return progress >= 0.975f ? ui::Theme::kGreen : ui::Theme::kText;
}

// `StartBuild` and `Claim` share this id, so either one makes the slot count as changing.
bool TankSlotBuildFactoryManager::IsChanging(int slot) { return App::IsClaiming(ClaimOf(slot)); }

void TankSlotBuildFactoryManager::StartBuild(int slot) {
  const auto ended = [this, slot] { SlotChanged.Raise(slot); };
  App::Claim<std::shared_ptr<HandlerResponses::BuildSolt>>(
      this, {.id = ClaimOf(slot),
             .request =
                 [slot] {
                   return App::GetMetagameHandlerClient().TankEquipSlotBuildActive(kFactory, slot);
                 },
             .reveal = [ended](const auto&) { ended(); },
             .failed = ended});
}

void TankSlotBuildFactoryManager::Claim(int slot, bool buy) {
  const User::BuildFactoryData::BuildSolt* data = GetBuildSolt(slot);
  // A slot without an entry sends no request and raises no event.
  if (!data) return;
  // The content may be replaced while the request runs, so the price and the reward are kept.
  const auto pay = [slot, data = *data,
                    buy](const std::shared_ptr<HandlerResponses::BuildFactoryReward>& answer) {
    User::LocalProfile& player = App::UserProfile();
    // The gems are taken off the local balance only once the answer is there, and only for a
    // purchase.
    if (buy) player.SetHardCurrency(player.HardCurrency() - data.unlockHardCurrency);
    App::ClaimEmailAnnexRewards(data.reward, answer->chestRewards);
    // The mission counts slots from 1, so slot 2 is reported as 3.
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWBUILDTANKSOLT, slot + 1);
    if (slot == kLastSlot) App::Get<FullLevelTankController>().TryTriggerOffers();
  };
  const auto ended = [this, slot] { SlotChanged.Raise(slot); };
  App::Claim<std::shared_ptr<HandlerResponses::BuildFactoryReward>>(
      this, {.id = ClaimOf(slot),
             .request =
                 [slot, buy] {
                   return App::GetMetagameHandlerClient().ClaimTankEquipSlotBuildReward(kFactory,
                                                                                        slot, buy);
                 },
             .pay = pay,
             .reveal = [ended](const auto&) { ended(); },
             .failed = ended});
}

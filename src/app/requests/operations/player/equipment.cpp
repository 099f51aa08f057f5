// Tells the server what the profile already wears, and builds the troop's slots.
#include "app/clock.h"
#include "app/requests/operations/optional_keys.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/gear/power_up_card_data.h"
#include "garage/customs/decorate_window.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

using HandlerResponses::BuildFactoryReward;
using HandlerResponses::BuildSolt;

namespace {

// Does nothing when the window is not found, so it can serve as a callback whether or not the
// player still has that page open.
void RefreshDecorateList() {
  if (const auto page = ui::Find<DecorateWindow>()) page->RefreshList();
}

// The clocks of client and server differ a little. This makes sure that a build never seems to take
// longer than its definition says.
void LimitBuildTime(BuildSolt& slot) {
  // Works on the slot in place and can only bring its end time forward, never push it back.
  const auto& factory = User::Activity::Current().BuildFactoryData;
  // Without a factory definition there is no limit to apply, and without an end time nothing is
  // being limited; the slot then stays as it came.
  if (!factory || !slot.buildOverTime) return;
  const auto data = std::ranges::find(factory->equipTanks, slot.soltIndex,
                                      &User::BuildFactoryData::BuildSolt::soltIndex);
  // The limit is the server time now plus the minutes of the definition with the same soltIndex.
  // With 30 minutes at 12:00, an end of 12:31 becomes 12:30, while 12:20 stays. A slot that has no
  // definition keeps its time.
  if (data != factory->equipTanks.end())
    slot.buildOverTime = std::min(*slot.buildOverTime, App::ServerTime().AddMinutes(data->minute));
}

}  // namespace

TaskPtr<bool> MetagameHandlerClient::EquipTank(UniqueId tankId, int index, const Ids& tanks) {
  return ReportChange(
      "metagame.userHandler.setActiveTank",
      {{"tankId", tankId}, {"equippedTankIndex", index}, {"equippedTanksIds", tanks}});
}

TaskPtr<bool> MetagameHandlerClient::BuildDeck(const std::vector<Def<PowerUpCardData>>& deck) {
  Json::Array cards;
  // An empty place becomes null instead of being skipped, so each card keeps its position: a deck
  // of A, nothing, C is sent as [A, null, C].
  for (const Def<PowerUpCardData>& card : deck) cards.push_back(card ? Json(IdOf(card)) : Json());
  return ReportChange("metagame.metagameHandler.buildDeck", {{"battleDeck", std::move(cards)}});
}

TaskPtr<bool> MetagameHandlerClient::EquipPattern(UniqueId id, const Ids& patterns) {
  // The one id is sent under two keys. An empty id goes out as null in both, and since Given is
  // not applied, the keys themselves remain in the request. The open decorate window is refreshed
  // through the callback.
  return ReportChange(
      "metagame.userHandler.setActivePattern",
      {{"id", OrNull(id)}, {"patternId", OrNull(id)}, {"equippedPatternsIds", patterns}},
      RefreshDecorateList);
}

TaskPtr<bool> MetagameHandlerClient::EquipDecal(UniqueId id, const Ids& decals) {
  // As with patterns, an empty id is sent as an explicit null and the decorate window is refreshed
  // through the callback.
  return ReportChange("metagame.userHandler.setActiveDecal",
                      {{"decalId", OrNull(id)}, {"equippedDecalsIds", decals}},
                      RefreshDecorateList);
}

TaskPtr<bool> MetagameHandlerClient::EquipDrone(UniqueId id, const Ids& drones) {
  // An empty id becomes null here too, but no window is refreshed.
  return ReportChange("metagame.userHandler.setActiveDrone",
                      {{"id", OrNull(id)}, {"equippedDronesIds", drones}});
}

TaskPtr<bool> MetagameHandlerClient::EquipTrail(const Ids& trails) {
  // Trails have no separate active id: the list is all that is sent.
  return ReportChange("metagame.userHandler.setActiveTrail", {{"equippedTrailsIds", trails}});
}

TaskPtr<bool> MetagameHandlerClient::EquipAmmo(UniqueId ammoId, const Ids& ammos) {
  // The id is sent under a key that ends in Index, and it does not pass through OrNull, so an
  // empty id is not turned into null as it is for decals and drones.
  return ReportChange("metagame.userHandler.setEquippedAmmos",
                      {{"equippedAmmoIndex", ammoId}, {"equippedAmmosIds", ammos}});
}

TaskPtr<bool> MetagameHandlerClient::SelectTechUpgrade(UniqueId upgradeId) {
  return ReportChange("metagame.storeHandler.selectTechUpgrade", {{"upgradeId", upgradeId}});
}

TaskPtr<bool> MetagameHandlerClient::DeselectTechUpgrade(UniqueId tankId) {
  // Takes the tank and not the upgrade, unlike SelectTechUpgrade, so the two methods must not be
  // given the same id.
  return ReportChange("metagame.storeHandler.deselectTechUpgrade", {{"tankId", tankId}});
}

TaskPtr<bool> MetagameHandlerClient::ConvertTechPoints(UniqueId tankId, int amount) {
  return ReportChange("metagame.storeHandler.convertTechPoints",
                      {{"tankId", tankId}, {"amount", amount}});
}

Reply<BuildSolt> MetagameHandlerClient::TankEquipSlotBuildActive(std::string_view type, int slot) {
  // UpdateBuildFactory receives the record itself and limits its time in place, so the caller sees
  // the same end time as the profile.
  return Call<BuildSolt>(
      {.route = "metagame.userHandler.buildActive", .keys = {{"btype", type}, {"soltIndex", slot}}},
      UpdateBuildFactory);
}

Reply<BuildFactoryReward> MetagameHandlerClient::ClaimTankEquipSlotBuildReward(
    std::string_view type, int slot, bool buyUnlock) {
  return Call<BuildFactoryReward>(
      {.route = "metagame.userHandler.claimBuildReward",
       .keys = {{"btype", type}, {"soltIndex", slot}, {"buyUnlock", buyUnlock}},
       .raises = true},
      [](BuildFactoryReward& reward) {
        // An answer without buildItem leaves the profile's factory as it was; the reward is still
        // returned.
        if (reward.buildItem) UpdateBuildFactory(*reward.buildItem);
      });
}

void MetagameHandlerClient::UpdateBuildFactory(BuildSolt& slot) {
  // The limit must come before the slot is copied into the profile, or the profile would keep the
  // longer time.
  LimitBuildTime(slot);
  auto& factory = App::UserProfile().BuildFactory();
  // The profile may not hold a factory yet, so an empty one is created and the slot becomes its
  // first entry.
  if (!factory) factory.emplace();
  // Keeps one entry per soltIndex: a known slot is replaced whole, and a new one is appended. The
  // type sent with the request plays no part in the match.
  const auto held = std::ranges::find(factory->equipTanks, slot.soltIndex, &BuildSolt::soltIndex);
  if (held == factory->equipTanks.end()) {
    factory->equipTanks.push_back(slot);
  } else {
    *held = slot;
  }
}

/*
 * Sends one item of the consumable inventory to the server and books a good answer on the profile.
 * The state of the energy, the pattern and the decal is noted before the request and again after
 * the booking, so that the analytics event holds both sides. A separate helper puts the first tank
 * in use.
 */
#include "garage/inventory/use/consume_item.h"

#include "app/menus/claim.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/consumption_item_data.h"
#include "core/analytics/events/progression.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "garage/customs/customs_lists.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/items/held_item.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"

namespace {

using HandlerResponses::UserInventoryItem;

UniqueId IdOfPiece(const std::shared_ptr<TimedGearItem>& worn) {
  // Nothing worn gives an empty id, so the states before and after can be noted without a null
  // test.
  return worn ? worn->Id() : UniqueId();
}

void NoteState(DateTime& energy, UniqueId& pattern, UniqueId& decal) {
  const User::LocalProfile& profile = App::UserProfile();
  energy = profile.FreeEnergyEndingDate();
  pattern = IdOfPiece(profile.EquippedPattern());
  decal = IdOfPiece(profile.EquippedDecal());
}

void Report(const HeldItem& item) {
  std::string title;
  if (const auto gear = item.data.As<TimedGearData>()) title = gear->TitleCn();
  if (const auto pass = item.data.As<UnlimitedEnergyData>()) title = pass->TitleCn();
  if (!item.data || item.type == HeldItem::Type::Drone || item.type == HeldItem::Type::TankTrail)
    return;
  // The amount was counted before the request: with three equal items this reports 3 and 2.
  Analytics::SendItemChangeThinkingLogEvent(item.entry.itemId.ToString(), title, "consume", 1,
                                            item.amount, item.amount - 1, "", "unKnow");
}

// The item, together with the number of equal items that the player owns.
HeldItem WithAmount(const UserInventoryItem& item) {
  // Equal means the same item and the same duration, so a 24-hour and a 72-hour entry of one item
  // are counted apart.
  int amount = 0;
  for (const auto& [id, held] : App::UserProfile().ConsumableInventory().All())
    amount += held.itemId == item.itemId && held.durationHours == item.durationHours;
  return HeldItem::Of(item, amount);
}

}  // namespace

bool App::ConsumeItemTask(const UserInventoryItem& item, std::function<void(bool)> ended) {
  // Taken before the request, because the entry is removed from the profile before the reports are
  // made.
  const HeldItem held = WithAmount(item);
  Analytics::ConsumptionItemData change;
  NoteState(change.energyBefore, change.patternBefore, change.decalBefore);
  // The request belongs to an object that exists as long as the application, so `ended` is always
  // called.
  return Claim<bool>(&InventoryNotification(),
                     {.id = fmt::format("inventory item {}", item.id),
                      .request = [item] { return ConsumeInventoryItem(item.id, item.itemId); },
                      .pay =
                          [held, change](bool) mutable {
                            UserProfile().ConsumableInventory().Remove(held.entry);
                            UpdateTankPatternsSlot();
                            // Points to the copy inside this lambda. Set any earlier, it would
                            // point to the local `held`, which ends with ConsumeItemTask.
                            change.item = &held.entry;
                            // Has to follow the two updates above, or it could note the old state
                            // twice.
                            NoteState(change.energyAfter, change.patternAfter, change.decalAfter);
                            Report(held);
                            Analytics::InventoryItemConsumed(change);
                          },
                      .reveal =
                          [ended](bool) {
                            // The default `ended` is empty, and calling an empty std::function
                            // throws.
                            if (ended) ended(true);
                          },
                      .failed =
                          [ended] {
                            if (ended) ended(false);
                          }});
}

void App::UseFirstTank() {
  User::LocalProfile& profile = UserProfile();
  if (profile.EquippedTankIndex() != 0) profile.ChangeEquippedTankByIndex(0);
  // The leading `::` names the type, as the plain name means the function in App. The garage's
  // selection follows the index that the profile now has.
  if (::GarageControllers* garage = GarageControllers())
    garage->SelectIndex = profile.EquippedTankIndex();
}

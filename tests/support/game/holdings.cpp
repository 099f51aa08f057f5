/*
 * Turns a profile into a multiset of text lines, so that two profiles compare equal whatever the
 * order of their collections. The overload for a server's record reads it into a UserProfile,
 * builds a local profile from that and calls the first overload, so both sides are worded by the
 * same code.
 */
#include "support/game/holdings.h"

#include "app/clock.h"
#include "app/requests/records/profile_builder.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "metagame/records/mapping.h"
#include "metagame/records/user/user_profile.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"

std::multiset<std::string> Holdings(const User::LocalProfile& player) {
  std::multiset<std::string> lines;
  const auto add = [&](std::string_view what, int amount) {
    // Zero gives no line, so an item with amount 0 equals one that is absent, while three orders
    // give "orders: 3".
    if (amount != 0) lines.insert(fmt::format("{}: {}", what, amount));
  };
  add("soft currency", player.SoftCurrency());
  add("hard currency", player.HardCurrency());
  add("points", player.PointCurrency());
  add("tank shreds", player.TankShredCurrency());
  add("global tech points", player.TechPoints());
  add("VIP points", player.VipPoints());
  add("orders", player.Orders().Count());
  add("tanks in the troop", player.EquippedTankCount());

  const User::Inventory& inventory = player.Inventory();
  const auto expired = inventory.Expired(App::UtcNow());
  for (const auto& item : inventory.Items()) {
    if (std::ranges::count(expired, item) == 0) add(item->Name(), inventory.GetAmount(item));
  }
  for (const auto& tank : inventory.Items<TankItem>()) {
    add(tank->Name() + " tech points", tank->TechPoints());
    for (const TankPartName part : kTankParts)
      add(tank->Name() + " " + EnumName(part), tank->PartsUpgrades()[part]);
  }
  for (const auto& [id, kept] : player.ConsumableInventory().All()) {
    // An item that expires exactly at the server's time is already left out.
    if (kept.expiresAt > App::ServerTime())
      lines.insert(fmt::format("kept item {} of {}", id, kept.itemId));
  }
  for (const auto& role : player.UserCommanders()) {
    // Commanders with an expiry are left out. Role 7 with star 2 at level 5 gives "commander 7:
    // 2.5".
    if (!role.expiresAt)
      lines.insert(fmt::format("commander {}: {}.{}", role.roleId, role.star, role.level));
  }
  return lines;
}

std::multiset<std::string> Holdings(const Json& record) {
  HandlerResponses::UserProfile user;
  HandlerResponses::ReadUserProfile(user, record).value();
  return Holdings(*CreateLocal(user));
}

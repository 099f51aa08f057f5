// How the player and one tank of his troop stand to a custom: owned, worn, locked, for sale. Every
// card that shows a custom uses this.
#pragma once

#include <optional>
#include <string>

#include "data/customs/customs_showcase.h"
#include "engine/time/date_time.h"
#include "garage/customs/customs_kind.h"
#include "ui/kit/price_button.h"
#include "ui/kit/rarity.h"

struct CustomStanding {
  CustomsKind kind = CustomsKind::Null;

  std::string title;
  // The first attribute that the custom changes, and by how much.
  std::string effect;
  Asset<Sprite> picture;
  ui::Rarity rarity = ui::Rarity::Common;

  // The player holds a piece of it.
  bool owned = false;
  // Whether the slot's tank wears it, and whether another slot's tank does.
  bool here = false, elsewhere = false;
  bool slotHasTank = false;
  // The piece was made for another tier than the slot's tank has.
  bool wrongTier = false;
  // The player's rank is high enough for the custom. Patterns and decals that he owns need no rank.
  // A clan card needs a clan instead.
  bool rankReached = true;
  // The player's level has unlocked this kind of customs.
  bool featureOpen = true;
  // The result of `IsNewToPlayer`, but always false for a drone that is still locked.
  bool isNew = false;
  // The player owns it and may put it on a tank, but none wears it.
  bool isIdle = false;
  // Free for VIPs, and not available to anybody else.
  bool vipFree = false;
  // The card shows the VIP sign.
  bool forVip = false;
  // The event or offer that gives the custom away; `Null` if it is for sale.
  ActityCustomsType source = ActityCustomsType::Null;

  // `end` is when an owned piece expires, and `duration` is how long a bought one lasts.
  DateTime end;
  TimeSpan duration;

  bool IsLocked() const { return !rankReached || !featureOpen; }
  // Empty if the player owns the custom, or if it is locked or not for sale.
  std::optional<ui::PriceLook> price;
  int discountPercent = 0;
};

// `slot` is one of the troop's slots.
CustomStanding DescribeCustom(const CustomPtr& custom, int slot);

// Whether the custom is flagged as new and the player has not looked at it yet. Drones and clan
// cards are never new to a player whose level is too low for them.
bool IsNewToPlayer(const DataItem& custom);

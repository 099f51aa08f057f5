// How a custom stands with the player and with one tank of his troop. Every card that shows a
// custom draws this.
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
  // The first attribute that it changes, and by how much.
  std::string effect;
  Asset<Sprite> picture;
  ui::Rarity rarity = ui::Rarity::Common;

  // The player holds a piece of it.
  bool owned = false;
  // The slot's tank wears it, or that of another slot.
  bool here = false, elsewhere = false;
  bool slotHasTank = false;
  // The piece was made for another tier than the slot's tank has.
  bool wrongTier = false;
  // The player's rank is high enough, which a pattern or decal that he owns does not ask; for a
  // clan card, he is in a clan.
  bool rankReached = true;
  // The player's level has opened this kind.
  bool featureOpen = true;
  // `IsNewToPlayer`, but for a drone that is still locked.
  bool isNew = false;
  // The player owns it and may put it on a tank, but none wears it.
  bool isIdle = false;
  // It costs a VIP nothing, and nobody else can have it.
  bool vipFree = false;
  // It bears the mark of the VIPs' things.
  bool forVip = false;
  // The event or offer that gives it away; `Null` for one that is for sale.
  ActityCustomsType source = ActityCustomsType::Null;

  // The end of an owned piece, and the time for which one is sold.
  DateTime end;
  TimeSpan duration;

  bool IsLocked() const { return !rankReached || !featureOpen; }
  // None for a custom that the player holds, and for one that is locked or not for sale.
  std::optional<ui::PriceLook> price;
  int discountPercent = 0;
};

// `slot` is one of the troop's slots.
CustomStanding DescribeCustom(const CustomPtr& custom, int slot);

// It is flagged as new, and the player has not looked at it. Drones and clan cards are never new to
// a player whose level is too low for them.
bool IsNewToPlayer(const DataItem& custom);

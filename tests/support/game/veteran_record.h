// A player with every member of the record set, who owns all that the current catalogue has.
#pragma once

#include "core/server_clock.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_data.h"
#include "metagame/records/mapping.h"
#include "profile/records/gear_kinds.h"
#include "support/metagame/full_user_record.h"

// The troop is the first three tanks, each with the piece of its number, and the second is in use.
inline HandlerResponses::UserProfile VeteranRecord() {
  using namespace HandlerResponses;
  const Catalogue& all = Catalogue::Current();
  const DateTime now = ServerClock::Now(), later = now.AddDays(2);
  UserProfile record;
  // The parsed text gives each member a value, but its ids name no definition, so the lines below
  // swap in ids from the current catalogue.
  ReadUserProfile(record, Json::Parse(kFullUserRecord).value()).value();

  record.countryFlagId = IdOf(all.flags[1]);
  record.rankId = IdOf(all.ranks[5]);
  record.levelId = IdOf(all.playerLevels[5]);
  record.leagueId = record.previousLeague = IdOf(all.leagues[1]);
  record.medals = {IdOf(all.medals[0])};
  record.activeCouponId = record.activeVipHcRewardId = {};
  record.pendingCouponsIds = record.pendingVipHcRewardsIds = {};
  record.chestSlots = {std::nullopt, UserChestSlot{IdOf(all.chests[0]), "Common"}};

  record.tanks.clear();
  for (const Def<TankData>& tank : all.tanks) {
    // The reference is good only until the next emplace_back, which may move the tanks, so it
    // stays inside one pass of the loop.
    UserTank& owned =
        record.tanks.emplace_back(IdOf(tank), UserPartsLevels{.track = 1, .muzzle = 2}, 30);
    for (const TechTreeNode* node : tank->TechTreeInfo().AllNodes())
      owned.techUpgrades.push_back({node->UniqueId()});
  }
  record.equippedTanks = {IdOf(all.tanks[0]), IdOf(all.tanks[1]), IdOf(all.tanks[2])};
  // Counts from zero, so 1 picks all.tanks[1]; the 79 from the parsed text would lie outside a
  // troop of three.
  record.equippedTankIndex = 1;
  // Still under way: not claimed, ordered now, and due in two days with or without VIP.
  record.pendingOrders = {{UniqueId::Generate(),
                           all.tanks[0]->Parts().Muzzle()[3].UniqueId(),
                           "upgrade",
                           false,
                           {},
                           later,
                           later,
                           now}};

  // Emptied once before the loop, because the entries of every gear kind are appended to this one
  // list.
  record.inventoryItems.clear();
  ForEachGearKind([&](const auto& kind) {
    // The assignment empties the member and yields a reference to it, so what is added below lands
    // in the record itself.
    auto& owned = record.*kind.owned = {};
    auto& equipped = record.*kind.equipped = {};
    for (const auto& data : kind.Definitions()) {
      owned.emplace_back(UserCustom{UniqueId::Generate(), later, later, now}, IdOf(data));
      // Equips by the id of the owned copy, not of its definition; of five definitions, the first
      // three are worn.
      if (equipped.size() < 3) equipped.push_back(owned.back().id);
      record.inventoryItems.push_back(
          {.id = UniqueId::Generate(), .itemId = IdOf(data), .expiresAt = later, .valid = true});
    }
  });

  const auto tenOfEach = [](const auto& definitions) {
    IdMap<int> counts;
    for (const auto& data : definitions) counts[IdOf(data)] = 10;
    return counts;
  };
  record.cardCollection = tenOfEach(all.powerUpCards);
  record.ammoCollection = tenOfEach(all.ammo);
  record.tokenCollection = tenOfEach(all.tankTokenDatas);
  // The middle slot stays empty; both cards are among those counted in cardCollection.
  record.battleDeck = {IdOf(all.powerUpCards[0]), std::nullopt, IdOf(all.powerUpCards[1])};
  record.equippedAmmos = {IdOf(all.ammo[1]), IdOf(all.ammo[2])};
  return record;
}

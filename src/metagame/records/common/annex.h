/*
 * Holds rewards as plain records that name their goods by id. The amounts that need no id sit in a
 * base struct, so that a variant with definitions can share them. The type description of the
 * attachment record is declared extern here and instantiated in the matching source file, so
 * including files do not build it again.
 */
#pragma once

#include "metagame/records/common/item_amount.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct TokenReward {
  UniqueId id;
  int amount = 0, minToken = 0, maxToken = 0;
  FIELDS(id, amount, minToken, maxToken)
};

namespace Email {

// The part of a reward that names no definition.
struct AnnexAmounts {
  int softCurrency = 0, hardCurrency = 0, tankShredCurrency = 0, pointCurrency = 0, energy = 0;
  int techTreePoints = 0, localTechTreePoints = 0, score = 0, passScore = 0, vipPoints = 0;
  int luckyTicket = 0, militaryToken = 0, rarity = 0, commonCards = 0, rareCards = 0;
  int legendaryCard = 0;
  bool death = false;
  FIELDS(softCurrency, hardCurrency, tankShredCurrency, pointCurrency, energy, techTreePoints,
         localTechTreePoints, score, passScore, vipPoints, luckyTicket, militaryToken, rarity,
         commonCards, rareCards, legendaryCard, death)
};

// A mail's attachment, and the common prize record of most features. `LocalAnnex` is the same with
// definitions for ids.
struct Annex : AnnexAmounts {
  // Keyed by id, although the ItemAmount in the value carries an id too; LocalAnnex keeps a plain
  // list instead.
  IdMap<ItemAmount> powerUpCards;
  std::vector<ItemAmount> ammo, ammos;
  std::vector<UniqueId> patterns, decals, unlimitedEnergies, chests, tanks;
  std::vector<TokenReward> tokens;
  std::vector<UniqueId> coupons, cashCoupons, drones, trails;
  // Not part of AnnexAmounts, so LocalAnnex has no such field, and copying through the shared base
  // does not carry it.
  int vipDays = 0;
  FIELDS_AND(AnnexAmounts, powerUpCards, ammo, ammos, patterns, decals, unlimitedEnergies, chests,
             tanks, tokens, coupons, cashCoupons, drones, trails, vipDays)
};

struct Annexes {
  std::vector<Annex> rewards;
  FIELDS(rewards)
};

struct NewMissionReward {
  int softCurrency = 0, score = 0, hardCurrency = 0, passScore = 0;
  std::vector<UniqueId> chests;
  FIELDS(softCurrency, score, hardCurrency, passScore, chests)
};

}  // namespace Email

}  // namespace HandlerResponses

extern template const Type& engine::TypeOf<HandlerResponses::Email::Annex>();

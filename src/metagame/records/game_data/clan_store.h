// What a clan's store sells.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// Carries ids and numbers but no Annex, unlike ClanMemberChest and ClanLimitItem, so the content
// can't be read from this record alone.
struct ClanPack {
  UniqueId id, buyId, packBoxId;
  int score = 0, resetNum = 0;
  FIELDS(id, buyId, packBoxId, score, resetNum)
};

// The four increases come in two sets, plain and with the prefix "add". A further stat of this
// kind needs a member in both sets, and both names in FIELDS.
struct ClanCardPack {
  UniqueId id;
  float armorIncrease = 0, attackIncrease = 0, movementIncrease = 0, fireSpeedIncrease = 0;
  float addArmorIncrease = 0, addAttackIncrease = 0, addMovementIncrease = 0;
  float addFireSpeedIncrease = 0;
  int durationHours = 0, buyerLimit = 0, price = 0;
  std::string type;
  FIELDS(id, armorIncrease, attackIncrease, movementIncrease, fireSpeedIncrease, addArmorIncrease,
         addAttackIncrease, addMovementIncrease, addFireSpeedIncrease, durationHours, buyerLimit,
         price, type)
};

struct ClanMemberChest {
  UniqueId id;
  int durationHours = 0, claimLimit = 0, contributionLimit = 0;
  Email::Annex reward;
  FIELDS(id, durationHours, claimLimit, contributionLimit, reward)
};

// Has no id, so an entry is told from its neighbours by its score or its place in
// ClanStore::discounts.
struct ClanDiscount {
  int score = 0;
  float value = 0;
  Email::Annex rewards;
  FIELDS(score, value, rewards)
};

struct ClanLimitItem {
  int price = 0;
  UniqueId id;
  Email::Annex reward;
  // The multiplier is a plain int here, not the optional float of PurchaseInfo: it can't hold a
  // fraction, and a value that was not given looks the same as 0.
  int buyLimit = 0, tankTierPriceMultiplier = 0;
  FIELDS(price, id, reward, buyLimit, tankTierPriceMultiplier)
};

// The goods are in vectors, not in maps by id, so finding one by id means a scan, and the type
// itself doesn't keep two entries from having the same id.
struct ClanStore {
  std::string startDate;
  int durationHours = 0, contributionLimit = 0;
  std::vector<ClanPack> packs;
  std::vector<ClanCardPack> cards;
  std::vector<ClanMemberChest> packBoxs;
  std::vector<ClanDiscount> discounts;
  std::vector<ClanLimitItem> items;
  FIELDS(startDate, durationHours, contributionLimit, packs, cards, packBoxs, discounts, items)
};

}  // namespace HandlerResponses::Metagame

// Gifts and chests that a clan shares, and what claiming them gives.
#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

namespace Clans {

struct PackBoxRewards {
  int16_t state = 0;
  std::vector<ChestRewards> chestRewards;
  FIELDS(state, chestRewards)
};

struct ClanChestReward {
  int techTreePoints = 0, hardCurrency = 0, softCurrency = 0;
  std::vector<ItemAmount> ammos;
  FIELDS(techTreePoints, hardCurrency, softCurrency, ammos)
};

// Three separate parts make up one claim: plain amounts, coupon ids and chests. A caller that
// shows the result has to go through each.
struct ClaimClanChestReward {
  using Reward = ClanChestReward;

  ClanChestReward rewards;
  std::vector<UniqueId> coupons;
  std::vector<ChestRewards> chestRewards;
  FIELDS(rewards, coupons, chestRewards)
};

struct OfferRewards {
  using PowerUpCardsData = ItemAmount;

  std::vector<ChestRewards> chestRewards;
  IdMap<ItemAmount> randomPowerUpCards;
  FIELDS(chestRewards, randomPowerUpCards)
};

}  // namespace Clans

struct ClanGift {
  UniqueId id;
  std::string giftTypeId;
  UniqueId gifterPublicId;
  std::optional<std::string> gifterName;  // None for a giver who is not named.
  DateTime createdAt, expiresAt;
  // Independent of `expiresAt`: nothing here looks at the clock, so an unclaimed gift may already
  // have run out.
  bool claimed = false;
  int clanKeys = 0;
  FIELDS(id, giftTypeId, gifterPublicId, gifterName, createdAt, expiresAt, claimed, clanKeys)
};

struct SharedClanChest {
  UniqueId id, clanId;
  // A default chest has a maximum of 0, so check it before dividing to show progress.
  int currentClanKeys = 0, maxClanKeys = 0;
  std::string chestTypeId;
  DateTime updatedAt, expiresAt, createdAt;
  FIELDS(id, clanId, currentClanKeys, maxClanKeys, chestTypeId, updatedAt, expiresAt, createdAt)
};

struct ClanGiftResponse {
  std::vector<ClanGift> clanGiftData;
  std::vector<SharedClanChest> clanChestData;
  // Test it before use; a default chest in its place would look like a real one with no keys.
  std::optional<SharedClanChest> chestToBeOpened;
  DateTime endDate;
  FIELDS(clanGiftData, clanChestData, chestToBeOpened, endDate)
};

struct ClaimedClanChest {
  using GiftRewards = ChestDeliveredByPush;

  DateTime createdAt;
  UniqueId userId, clanChestId;
  ChestDeliveredByPush deliveredRewards;
  FIELDS(createdAt, userId, clanChestId, deliveredRewards)
};

// Differs from a claimed chest in also having `clanXP` and `clanKeys`; the delivered rewards have
// the same type, so the same code can show both.
struct ClaimedClanGift {
  using GiftRewards = ChestDeliveredByPush;

  DateTime createdAt;
  UniqueId userId, clanGiftId;
  int clanXP = 0, clanKeys = 0;
  ChestDeliveredByPush deliveredRewards;
  FIELDS(createdAt, userId, clanGiftId, clanXP, clanKeys, deliveredRewards)
};

}  // namespace HandlerResponses

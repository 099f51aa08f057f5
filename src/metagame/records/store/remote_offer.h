#pragma once

#include "metagame/records/common/assets.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/pack.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct RemoteOfferAssets {
  AssetId button, popUp, storeCard;
  FIELDS(button, popUp, storeCard)
};

struct RemoteOfferValue {
  int value = 0;
  FIELDS(value)
};

struct RemoteOfferCondition {
  RemoteOfferValue value;
  FIELDS(value)
};

// A timed offer that the server defines at run time.
struct RemoteOffer {
  using Assets = RemoteOfferAssets;
  using ConditionData = RemoteOfferCondition;
  using ValueData = RemoteOfferValue;

  std::string name;
  DateTime startDate, endDate;
  int priority = 0, maxUses = 0, totalQuantity = 0;
  TextMap<std::string> title;
  Metagame::Pack pack;
  RemoteOfferAssets assetsIds;
  std::string popupDisplayName, buttonDisplayName, buttonImageKey, buttonBgColor;
  bool autoShow = false;
  int views = 0;
  float bonusValue = 0;
  bool streakOffer = false;
  RemoteOfferCondition condition;
  FIELDS(name, startDate, endDate, priority, maxUses, totalQuantity, title, pack, assetsIds,
         popupDisplayName, buttonDisplayName, buttonImageKey, buttonBgColor, autoShow, views,
         bonusValue, streakOffer, condition)
};

struct RemoteOffers {
  std::optional<AssetsDataId> assetsDataId;
  IdMap<RemoteOffer> offers;
  FIELDS(assetsDataId, offers)
};

struct OfferStreakFinalPrize {
  int hard = 0, soft = 0, globalTech = 0;
  std::vector<ChestRewards> chests;
  FIELDS(hard, soft, globalTech, chests)
};

}  // namespace HandlerResponses

#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/game_data/pack.h"
#include "metagame/records/record.h"
#include "metagame/records/store/remote_offer.h"
#include "platform/localization/localization_key.h"

class IDiscount;

namespace HandlerResponses {

enum class ConjoinedType { Common, Activity };

enum class SpecialOfferType {
  NONE,
  UPGRADE,
  UPGRADECLAIM,
  VIPPACK,
  TANK,
  RECHARGE,
  SPECIALOFFER,
  TANKOFFER,
  OFFERGIFT,
  OFFERGIFTTANK,
  RECHARGEREBATE,
  STOREHARD,
  STORESOFT,
  STOREAMMO,
  STORECHEST,
  STORETANKSHRED,
  RegressionActivities
};

struct SpecialOfferGears {
  float target = 0;
  Email::Annex rewards;
  FIELDS(target, rewards)
};

// A popup's texts, by language code.
struct OfferInterstitial {
  TextMap<std::string> title, description;

  // No key without texts.
  const LocalizationKey& TitleKey() const;
  const LocalizationKey& DescriptionKey() const;

 private:
  mutable LocalizationKey _titleKey, _descriptionKey;

  FIELDS(title, description)
};

struct VipPackProgress {
  bool reach = false;
  FIELDS(reach)
};

struct RechargeProgress {
  int totalPoints = 0;
  std::vector<float> receivedRewards;
  int total = 0;
  FIELDS(totalPoints, receivedRewards, total)
};

struct OfferGiftProgress {
  std::vector<UniqueId> packIds;
  FIELDS(packIds)
};

struct SpecialOfferProgress {
  using VipPack = VipPackProgress;
  using Recharge = RechargeProgress;
  using OfferGift = OfferGiftProgress;

  std::optional<VipPackProgress> vipPack;
  std::optional<RechargeProgress> recharge;
  std::optional<OfferGiftProgress> offerGift, offerGiftTank;

  auto& GetOfferGiftData(this auto& self, ConjoinedType type) {
    return type == ConjoinedType::Activity ? self.offerGift : self.offerGiftTank;
  }

  FIELDS(vipPack, recharge, offerGift, offerGiftTank)
};

struct SpecialOfferConditionValue {
  std::string item, type;
  int value = 0;
  std::string operation;
  FIELDS(item, type, value, operation)
};

struct SpecialOfferCondition {
  using valueDta = SpecialOfferConditionValue;

  std::string item, type;
  std::vector<SpecialOfferConditionValue> value;
  std::string operation;
  FIELDS(item, type, value, operation)
};

struct SpecialRemoteOffer {
  using OfferType = SpecialOfferType;
  using Gears = SpecialOfferGears;
  using Interstitial = OfferInterstitial;
  using DyData = SpecialOfferProgress;
  using ConditionData = SpecialOfferCondition;

  bool enabled = false;
  std::string type;
  UniqueId id, stateId;
  DateTime startDate, endDate, activeDate, finishDate;
  std::optional<OfferInterstitial> alerts;
  float discountsValue = 0;
  std::vector<int> tankHighTier, activeTankTier;
  Email::Annex rewards;
  std::optional<SpecialOfferProgress> dyData;
  std::vector<SpecialOfferGears> gears;
  std::optional<Metagame::Pack> pack;
  int bonusValue = 0, priority = 0, maxUses = 0;
  TextMap<std::string> title;
  RemoteOfferAssets assetsIds;
  std::vector<Metagame::Pack> buyPacks, claimPacks;
  int theme = 0, discount = 0;

  // Attached by the client, to upgrade and tank offers.
  std::shared_ptr<const IDiscount> Discount;

  OfferType Type() const;
  std::string Title() const;
  // False for a VIP pack that the player has not reached.
  bool GetDyData() const;

  FIELDS(enabled, type, id, stateId, startDate, endDate, activeDate, finishDate, alerts,
         discountsValue, tankHighTier, activeTankTier, rewards, dyData, gears, pack, bonusValue,
         priority, maxUses, title, assetsIds, buyPacks, claimPacks, theme, discount)
};

struct SpecialRemoteOffers {
  std::vector<SpecialRemoteOffer> offers, futureOffers;
  FIELDS(offers, futureOffers)
};

}  // namespace HandlerResponses

// Tier offers, offer streaks, and the special, conjoined and military-rank offers.
#pragma once

#include <optional>

#include "core/analytics/events/commerce/chests.h"
#include "engine/time/date_time.h"

namespace Analytics {

struct TierOffer {
  struct Pack {
    UniqueId id;
    std::string name;  // Its fifth character is the tier.
    std::optional<std::string> productId;
  };

  std::optional<DateTime> startsAt;
  int durationInHours = 48;
  int availableCount = 0, popupShowCount = 0;
  std::optional<Pack> pack;  // None when the catalogue doesn't have it.
};

// In seconds.
double GetUnixEpoch(DateTime date);

void TierOfferAvailable(const std::optional<TierOffer>& offer);
void TierOfferPopUpShow(const TierOffer& offer, bool autoShow);
void TierOfferPopUpClick(const TierOffer& offer);
void TierOfferBuy(const TierOffer& offer);
void TierOfferChestRewards(const Chest& chest);

struct StreakPrize {
  int hard = 0, soft = 0, globalTech = 0;
  std::vector<Chest> chests;
};

void OfferStreakFinalPrizeOpened(UniqueId eventId, const StreakPrize& prize);

// Both once for each id.
void ShowPackEvent(Text eventId);
void SendOfferIdlEvent(Text offerId);
inline constexpr ServiceEvent<Text, Text> ConjoinedOffersBuyPackThinkingLogEvent{
    "buy3plus1", {"buyPackId", "actionId"}};
void SendTriggerMilitaryRankPackThinkingLogEvent(Text title);

struct Advice {
  bool suggestsPartUpgrade = false;
  bool hasUpgradeType = false;  // `UpgradeBuy` or `UpgradeClaim`.
};

// These record nothing, but warn of advice that contradicts itself.
void AcceptedTankAdvise(Advice advice);
void RefusedTankAdvise(Advice advice);

inline constexpr Silent NewPiggyBankEvent, PiggyBattleDeposit, PiggyUpgradeDeposit, PiggyBankFilled,
    BoughtBank, OfferDidBuy, OfferStreakBought, OfferStreakFinalPrizeUnlocked, OfferEvent;

}  // namespace Analytics

/*
 * Collects the facts of an offer into parameters and sends them as events. The events of a tier
 * offer itself share GetCommonParams, which leaves out the keys it has no data for; clicks and
 * purchases add the time left. Those and the streak prize go to the module, while special and
 * military-rank offers go through ThinkingLogEvent. The two advice functions only check their
 * argument.
 */
#include "core/analytics/events/commerce/offers.h"

#include "core/analytics/marks.h"
#include "core/analytics/module.h"
#include "core/analytics/player.h"
#include "core/server_clock.h"
#include "engine/base/strings.h"

namespace Analytics {
namespace {

namespace Module = ZRV::Modules::Analytics;

// "TimeLeft" counts down to this, whatever the offer's own duration.
constexpr int kUsualOfferHours = 48;

// Reads a single digit: "Pack3" gives 3 and "Pack12" gives 1. A shorter name, or a fifth character
// that is no digit, gives -1.
int TierOf(Text packName) {
  return packName.size() < 5 ? -1 : ParseNumber<int>(packName.substr(4, 1)).value_or(-1);
}

Params GetCommonParams(const TierOffer& offer) {
  Params parameters;
  // Without a start neither end of the offer is known, so both keys are left out. With one, a
  // duration of 48 hours puts OfferEnd 172800 seconds after OfferStart.
  if (offer.startsAt) {
    parameters.Set("OfferStart", GetUnixEpoch(*offer.startsAt));
    parameters.Set("OfferEnd", GetUnixEpoch(offer.startsAt->AddHours(offer.durationInHours)));
  }
  parameters.Set("OfferCount", offer.availableCount);
  if (const auto& pack = offer.pack) {
    parameters.Add({{"OfferName", pack->name},
                    {"OfferId", pack->id},
                    {"Tier", TierOf(pack->name)},
                    {"SkuCode", pack->productId}});
  }
  return parameters;
}

void LogWithTimeLeft(Text name, const TierOffer& offer) {
  Params parameters = GetCommonParams(offer);
  parameters.Set("PopUpShowCount", offer.popupShowCount);
  // At 47 hours after the start 3600 seconds are left; past 48 hours the number is negative.
  if (offer.startsAt)
    parameters.Set(
        "TimeLeft",
        (offer.startsAt->AddHours(kUsualOfferHours) - ServerClock::Now()).TotalSeconds());
  Module::LogEvent(name, std::move(parameters));
}

// Advice without a part upgrade needs no type, and without a current player there is no warning.
void CheckAdvice(Advice advice) {
  if (advice.suggestsPartUpgrade && !advice.hasUpgradeType && CurrentPlayer()) {
    Log::Warning("When suggesting an upgrade, type should always be UpgradeBuy or UpgradeClaim");
  }
}

}  // namespace

// Both sides of the subtraction must be in UTC, or the result would be off by the local time zone.
double GetUnixEpoch(DateTime date) { return (date.ToUtc() - DateTime::UnixEpoch()).TotalSeconds(); }

void TierOfferAvailable(const std::optional<TierOffer>& offer) {
  // An absent offer still sends the event, with no parameters.
  Module::LogEvent("TierOfferAvailable", offer ? GetCommonParams(*offer) : Params());
}

void TierOfferPopUpShow(const TierOffer& offer, bool autoShow) {
  Params parameters = GetCommonParams(offer);
  parameters.Add({{"PopUpShowCount", offer.popupShowCount}, {"AutoShow", autoShow}});
  Module::LogEvent("TierOfferPopUpShow", std::move(parameters));
}

void TierOfferPopUpClick(const TierOffer& offer) { LogWithTimeLeft("TierOfferPopUpClick", offer); }

void TierOfferBuy(const TierOffer& offer) { LogWithTimeLeft("TierOfferBuy", offer); }

void TierOfferChestRewards(const Chest& chest) {
  Params parameters{{"AcquiredCards", AcquiredCards(chest)}};
  parameters.Add(SpecialPrizes(chest));
  parameters.Add({{"SoftCurrency", chest.softCurrency},
                  {"HardCurrency", chest.hardCurrency},
                  {"UnlimitedEnergyTime", chest.unlimitedEnergyTime},
                  {"ChestId", chest.chestId}});
  Module::LogEvent("TierOfferChestRewards", std::move(parameters));
}

void OfferStreakFinalPrizeOpened(UniqueId eventId, const StreakPrize& prize) {
  if (!CurrentPlayer()) return;
  // SumChestRewards adds to this one, so it has to start empty; a prize without chests leaves it
  // so.
  Chest sum;
  for (const Chest& chest : prize.chests) SumChestRewards(sum, chest);
  Params parameters{{"EventId", eventId},
                    {"HardCurrency", prize.hard},
                    {"SoftCurrency", prize.soft},
                    {"GlobalTech", prize.globalTech}};
  FillDictionaryWithChestInfo(parameters, sum);
  Module::LogEvent("OfferStreakFinalPrizeClaimed", std::move(parameters));
}

void ShowPackEvent(Text eventId) { LogEventCurrency(fmt::format("Dynamic_{}", eventId)); }

void SendOfferIdlEvent(Text offerId) {
  if (OnceAsText(offerId))
    ThinkingLogEvent("OpenSpecialOfferIdEvent", {{"SpecialOfferId", offerId}});
}

void SendTriggerMilitaryRankPackThinkingLogEvent(Text title) {
  // Grade 0 is sent as empty text, grade 3 as "3".
  const int grade = PlayerOrBlank().rankGrade;
  ThinkingLogEvent(
      "trigger_militaryRankPack",
      {{"rank_pack_title", title}, {"rank_level", grade == 0 ? "" : std::to_string(grade)}});
}

void AcceptedTankAdvise(Advice advice) { CheckAdvice(advice); }

void RefusedTankAdvise(Advice advice) { CheckAdvice(advice); }

}  // namespace Analytics

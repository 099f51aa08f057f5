#pragma once

#include <memory>
#include <string>

#include "engine/animation/curve.h"
#include "engine/fields/fields.h"
#include "engine/time/time_span.h"
#include "metagame/records/fwd.h"

class PackItem;

// How the stock of a limited offer shrinks: its curve leads from the share of the offer's time that
// has passed to the share of the stock that is left.
struct SpecialOfferQuantity {
  int GetAvailable(int total, float progress) const;
  int GetAvailable(int total, TimeSpan elapsedTime, TimeSpan totalTime, int timesBought) const;

  // A little is left to the end, as the offer is sold until then.
  Curve _curve = Curve::Linear(0, 1, 1, 0.05f);
  FIELDS(_curve)
};

namespace SpecialOfferUtils {

// An item of the store's pack that is sold as the same product, or null.
std::shared_ptr<PackItem> GetPackItem(const HandlerResponses::Metagame::Pack& offerPack);
// The gems or coins of the store's pack that is sold as the same product, and those of the offer.
// -1, and an error in the log, for an offer of neither.
int GetOriginalCurrencyAmountForPack(const HandlerResponses::Metagame::Pack& offerPack);
int GetNewCurrencyAmountForPack(const HandlerResponses::Metagame::Pack& offerPack);
// The discount in percent, if the player gets `newAmount` for the price of `oldAmount`.
std::string CalculateDiscount(int oldAmount, int newAmount);
// How many times larger `newAmount` is, such as "2" or "1.5".
std::string CalculateBonusValue(int oldAmount, int newAmount);
std::string GetBonusValueForPack(const HandlerResponses::Metagame::Pack& offerPack);
// Formats a number like "1.234.567".
std::string FormatNumber(int number);
// The percentage by which the offer is cheaper than the store's pack of the same price. It logs
// an error and gives "-1" without such a pack, or for an offer of neither gems nor coins.
std::string GetDiscountForPack(const HandlerResponses::Metagame::Pack& offerPack);

}  // namespace SpecialOfferUtils

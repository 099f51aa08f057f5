#pragma once

#include <string>

#include "engine/animation/curve.h"
#include "engine/fields/fields.h"
#include "engine/time/time_span.h"
#include "metagame/records/fwd.h"

// How the stock of a limited offer shrinks: its curve leads from the share of the offer's time that
// has passed to the share of the stock that is left.
struct SpecialOfferQuantity {
  int GetAvailable(int total, float progress) const;
  int GetAvailable(int total, TimeSpan elapsedTime, TimeSpan totalTime, int timesBought) const;

  Curve _curve;
  FIELDS(_curve)
};

namespace SpecialOfferUtils {

// The percentage by which the offer is cheaper than the store's pack of the same price.
std::string GetDiscountForPack(const HandlerResponses::Metagame::Pack& offerPack);

}  // namespace SpecialOfferUtils

#include "commerce/offer_buttons/special_offer_utils.h"

#include <algorithm>

#include "engine/base/pending.h"

int SpecialOfferQuantity::GetAvailable(int total, float progress) const {
  return CeilToInt(_curve.Evaluate(Clamp01(progress)) * static_cast<float>(total));
}

int SpecialOfferQuantity::GetAvailable(int total, TimeSpan elapsedTime, TimeSpan totalTime,
                                       int timesBought) const {
  const double whole = totalTime.TotalSeconds();
  const double progress = whole > 0 ? elapsedTime.TotalSeconds() / whole : 1;
  return std::max(GetAvailable(total, static_cast<float>(progress)) - timesBought, 0);
}

std::string SpecialOfferUtils::GetDiscountForPack(const HandlerResponses::Metagame::Pack&) {
  Pending("the remote offers");
  return "0";
}

/*
 * Measures an offer against the store's regular pack for the same product, and computes how much
 * of a limited stock is left. The comparisons first look up the regular pack by its product id,
 * then take its gems or coins as the old amount and the offer's as the new one. Gems are tried
 * before coins. The stock is derived from a curve over the elapsed share of the offer's time.
 */
#include "commerce/offer_buttons/special_offer_utils.h"

#include <algorithm>

#include "app/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "metagame/records/game_data/pack.h"

int SpecialOfferQuantity::GetAvailable(int total, float progress) const {
  // Rounding up keeps a small stock from vanishing early: 10 pieces at the default curve's final
  // 0.05 give 0.5, which becomes 1.
  return CeilToInt(_curve.Evaluate(Clamp01(progress)) * static_cast<float>(total));
}

int SpecialOfferQuantity::GetAvailable(int total, TimeSpan elapsedTime, TimeSpan totalTime,
                                       int timesBought) const {
  const double whole = totalTime.TotalSeconds();
  // An offer without a length counts as fully elapsed, which also avoids a division by zero.
  const double progress = whole > 0 ? elapsedTime.TotalSeconds() / whole : 1;
  // A player may have bought more than the curve leaves, so the result stops at 0.
  return std::max(GetAvailable(total, static_cast<float>(progress)) - timesBought, 0);
}

namespace SpecialOfferUtils {

std::shared_ptr<PackItem> GetPackItem(const HandlerResponses::Metagame::Pack& offerPack) {
  for (const auto& pack : App::Packs()) {
    const Def<IapId>& product = pack->BaseStoreInfo().IapId();
    // Packs without a product are passed over, and the first match wins.
    if (product && product->ToString() == offerPack.purchaseInfo.iap) return pack->CreatePackItem();
  }
  return nullptr;
}

std::string CalculateDiscount(int oldAmount, int newAmount) {
  // The subtraction is done in 64 bits, so it can't overflow. From 100 to 150 the gain is 50, and
  // 50 * 100 / 150 rounds to "33". `Compare` passes only a `newAmount` above 0, as the division
  // needs.
  const float gain = static_cast<float>(int64_t{newAmount} - oldAmount);
  return std::to_string(RoundToInt(gain * 100 / static_cast<float>(newAmount)));
}

namespace {

int InvalidOffer() {
  Log::Error("[SpecialOfferUtils] Invalid offer or currency");
  return -1;
}

std::string Compare(const HandlerResponses::Metagame::Pack& offerPack,
                    std::string (*compare)(int, int)) {
  const auto usual = GetPackItem(offerPack);
  // An empty amount compares as less than 0, so this one test also makes the dereference valid.
  if (usual && offerPack.hard > 0) return compare(usual->HardCurrencyReward(), *offerPack.hard);
  if (usual && offerPack.soft > 0) return compare(usual->SoftCurrencyReward(), *offerPack.soft);
  return std::to_string(InvalidOffer());
}

}  // namespace

std::string GetDiscountForPack(const HandlerResponses::Metagame::Pack& offerPack) {
  return Compare(offerPack, CalculateDiscount);
}

std::string CalculateBonusValue(int oldAmount, int newAmount) {
  return Format("{0:0.#}", static_cast<float>(newAmount) / static_cast<float>(oldAmount));
}

std::string GetBonusValueForPack(const HandlerResponses::Metagame::Pack& offerPack) {
  return Compare(offerPack, CalculateBonusValue);
}

int GetOriginalCurrencyAmountForPack(const HandlerResponses::Metagame::Pack& offerPack) {
  const auto usual = GetPackItem(offerPack);
  if (usual && offerPack.hard > 0) return usual->HardCurrencyReward();
  return usual && offerPack.soft > 0 ? usual->SoftCurrencyReward() : InvalidOffer();
}

int GetNewCurrencyAmountForPack(const HandlerResponses::Metagame::Pack& offerPack) {
  // The first amount above 0 counts, so tech points matter only without gems and coins.
  for (const std::optional<int>& amount : {offerPack.hard, offerPack.soft, offerPack.techPoints})
    if (amount > 0) return *amount;
  return InvalidOffer();
}

std::string FormatNumber(int number) {
  std::string text = Format("{0:N0}", number);
  std::ranges::replace(text, ',', '.');
  return text;
}

}  // namespace SpecialOfferUtils

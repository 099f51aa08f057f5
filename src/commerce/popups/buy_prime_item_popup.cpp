/*
 * Fills the question shown before a subscriber pack is bought, and hands the player's yes back to
 * the caller through OnBuyClick. Setup colours and words the window according to the pack's
 * category; only the two currency categories get the row with the amount. The buy button leads to
 * BuyItem, which closes the window and then runs the callback, while Dismiss drops it.
 */
#include "commerce/popups/buy_prime_item_popup.h"

#include "app/services.h"
#include "commerce/store/store.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BuyPrimeItemPopup);

void BuyPrimeItemPopup::Wire(Wiring& w) { w.Click(_buyButton, &BuyPrimeItemPopup::BuyItem); }

void BuyPrimeItemPopup::Setup(const PackItem& pack, const std::string& totalPrice) {
  const bool soft = pack.Category() == PackCategory::SoftCurrency;
  const bool currency = soft || pack.Category() == PackCategory::HardCurrency;
  _valueRow->SetActive(currency);
  std::string packs;
  if (currency) {
    const Color color = soft ? _softColor : _hardColor;
    _glow->SetColor(color);
    _getText->SetColor(color);
    _valueText->SetColor(color);
    _currencyIcon->SetSprite(ui::Theme::Icon(soft ? "coin" : "gem"));
    _valueText->SetText(
        Format("{0:N0}", soft ? pack.SoftCurrencyReward() : pack.HardCurrencyReward()));
    packs = (soft ? _softPacksKey : _hardPacksKey).GetLocalized();
  }
  _itemSprite->SetSprite(pack.Sprite());
  const BuyableInfo price = pack.StoreInfo();
  // Both texts get the same three arguments: the quantity or an empty string, the localized name
  // of the currency (empty for other packs), and a price, which is the store's own when the pack
  // has an IapId.
  const LocalizationKey& text = currency && price.Quantity() ? _explanationTextKey : _plainTextKey;
  _explanationText->SetText(
      text.GetLocalized(price.Quantity() ? std::to_string(*price.Quantity()) : "", packs,
                        price.IapId() ? App::Store().GetPrice(*price.IapId()) : totalPrice));
  _priceText->SetText(totalPrice);
}

// The popup closes first, so that it does not lie over what the purchase opens.
void BuyPrimeItemPopup::BuyItem() {
  // Taken out before the close, because Dismiss empties the field and the purchase would be lost.
  const std::function<void()> buy = std::exchange(OnBuyClick, nullptr);
  App::ScreenManager()->Close(this);
  if (buy) buy();
}

void BuyPrimeItemPopup::Dismiss() {
  Window::Dismiss();
  OnBuyClick = nullptr;
}

/*
 * Sells a powerup card for soft currency, one per tap, up to the shop's limit. `Setup` fills the
 * view from the item and the shop, and runs again after a purchase and on shop updates, so that
 * price and count stay current. After a purchase a second copy of the card is shown for 0.8
 * seconds, and only then does `OnAnimationEnd` close a popup whose card is sold out.
 */
#include "commerce/popups/buy_powerup_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/powerups/powerup_rarity_label.h"
#include "data/gear/power_up_card_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "garage/rewards/cells/special_card_item.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BuyPowerupPopup);

namespace {

constexpr float kCardFlightSeconds = 0.8f;

}  // namespace

void BuyPowerupPopup::Wire(Wiring& w) {
  w.Click(_getItButton, &BuyPowerupPopup::Buy);
  w.Click(_gotItButton, &BuyPowerupPopup::Back);
}

// If the connection breaks, a purchase may be undone, which changes the price and the count.
void BuyPowerupPopup::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::PowerupShopManager().OnShopUpdate.Bind(this, [this] {
    // A card that is sold out is not filled again, so an update after the last purchase does not
    // hide `_cardItemAux` before its time is over.
    if (_item && ActiveInHierarchy() && !IsSoldOut()) Setup(_item);
  });
}

void BuyPowerupPopup::Setup(std::shared_ptr<PowerUpCardItem> item, std::function<void()> callback) {
  // The overload without a callback leaves `_callback` alone, so refreshes keep the caller's
  // function. An empty function passed here clears the earlier one.
  _callback = std::move(callback);
  Setup(std::move(item));
}

void BuyPowerupPopup::Setup(std::shared_ptr<PowerUpCardItem> item) {
  _item = std::move(item);
  const PowerupShopManager& shop = App::PowerupShopManager();
  const Def<PowerUpCardData> card = _item->Data();
  const CurrencyValue price = _item->StoreInfo().SoftCurrency();
  _getItButton->Show(
      {.currency = Currency::Soft, .amount = price.Value(), .oldAmount = price.OriginalValue()});
  _discountTag->ShowPercent(PercentOff(price));
  _purchases->SetText(
      fmt::format("{}/{}", shop.GetTimesBought(IdOf(card)), shop.GetMaxBuyAmount(IdOf(card))));
  _cardItem->SetUp(card, 1);
  _cardItemAux->SetUp(card, 1);
  _cardItemAux->SetActive(false);
  _rarityLabel->SetUp(*card);
  _title->SetText(ToUpper(card->Title()));
  _description->SetText(card->Description());
  _getItButton->SetActive(!IsSoldOut());
  _gotItButton->SetActive(IsSoldOut());
}

void BuyPowerupPopup::Show() {
  Window::Show();
  ui::Animate(_cardItem->Object(), "pop");
}

bool BuyPowerupPopup::IsSoldOut() const {
  const PowerupShopManager& shop = App::PowerupShopManager();
  return shop.GetTimesBought(_item->UniqueId()) >= shop.GetMaxBuyAmount(_item->UniqueId());
}

void BuyPowerupPopup::Buy() {
  if (!_item) return;
  // The shop may have changed its cards while the popup was open.
  if (IsSoldOut()) return App::ScreenManager()->Close(this);
  const int price = _item->StoreInfo().SoftCurrency().Value();
  if (App::UserProfile().SoftCurrency() < price)
    return App::ShowShortage(Currency::Soft, price, "BuyPowerupWindow");

  ui::Sounds().PlayCoinsBuySpendButton();
  App::PowerupShopManager().Buy(*_item);
  // `Setup` hides `_cardItemAux`, so it has to run before that card is shown below. It also reads
  // the shop's count anew, which decides which of the two buttons is visible.
  Setup(_item);
  if (_callback) _callback();
  _cardItemAux->SetActive(true);
  // A second purchase within the 0.8 seconds starts the wait again. Otherwise the first timer
  // would hide the card in the middle of the second flight.
  CancelAllInvokes();
  Invoke("OnAnimationEnd", kCardFlightSeconds, [this] { OnAnimationEnd(); });
}

void BuyPowerupPopup::OnAnimationEnd() {
  _cardItemAux->SetActive(false);
  if (IsSoldOut()) App::ScreenManager()->Close(this);
}

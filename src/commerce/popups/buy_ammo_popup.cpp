/*
 * Sells a store pack of ammunition in the chosen number of batches. `Setup` takes the ammunition
 * from the pack and restarts the choice, after which the base popup calls back for `Batch`, `Room`
 * and `ShowPrice`. A promotion doubles the batch, and with it the shells in the caption and in the
 * reveal after the purchase. `Buy` hands the order to `App::Purchase`, whose callbacks disable the
 * button and later pass the outcome to `OnPurchaseEnded`.
 */
#include "commerce/popups/buy_ammo_popup.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/orders/pack_extras.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/utils/prices.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/local_profile.h"
#include "profile/vip_prices.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BuyAmmoPopup);

namespace {

constexpr float kBuyAgainDelay = 0.8f;

}  // namespace

void BuyAmmoPopup::Wire(Wiring& w) {
  AmmoSalePopup::Wire(w);
  w.Click(_noVipDiscountButton, &BuyAmmoPopup::OpenBuyVipWindow);
}

void BuyAmmoPopup::OnCreated() {
  AmmoSalePopup::OnCreated();
  const auto refresh = [this](bool) {
    if (ActiveInHierarchy()) SetupVisual();
  };
  if (auto* promotions = App::Find<DoubleActivityController>())
    promotions->AmmoDoubleChanged.Bind(this, refresh);
}

void BuyAmmoPopup::OnEnabled() {
  AmmoSalePopup::OnEnabled();
  // The button may still be disabled from a purchase made before the popup was last closed.
  _buyButton->SetInteractable(true);
}

void BuyAmmoPopup::Setup(std::shared_ptr<PackItem> packItem) {
  // The pack is read before it is moved into `_packItem`, since `packItem` is empty afterwards. A
  // pack without ammunition leaves `_ammo` null, so `ReSetMultiple` stops before it reaches
  // `Batch`, which needs the factory.
  const auto shells = packItem->Data()->FirstFactory<AmmoFactoryData>();
  _packItem = std::move(packItem);
  _ammo = shells ? shells->Ammo() : nullptr;
  ReSetMultiple();
}

bool BuyAmmoPopup::Setup(const Def<AmmoData>& ammo) {
  const Def<PackItemData> pack = StorePackOf(ammo);
  if (pack) Setup(pack->CreatePackItem());
  return pack != nullptr;
}

bool BuyAmmoPopup::IsPromoted() const {
  return App::Activity().IsActiviteAmmoPromotionFunc(_packItem->UniqueId());
}

int BuyAmmoPopup::Batch() const {
  // With 50 shells in the pack, a promotion makes the batch 100, so room for 250 allows 2 batches
  // and not 5.
  return _packItem->Data()->FirstFactory<AmmoFactoryData>()->Amount() * (IsPromoted() ? 2 : 1);
}

// A pack that is not sold in multiples can only be bought one at a time.
int BuyAmmoPopup::Room() const {
  // Capping the room at one batch brings `MaxMultiple` down to 1: with batches of 50 and room for
  // 170, the result is 50, and 50 / 50 = 1.
  const int room = AmmoSalePopup::Room();
  return CanBuyMultiple(_packItem->UniqueId()) ? room : std::min(room, Batch());
}

void BuyAmmoPopup::ShowPrice() {
  const Currency currency = App::Store().GetBestCurrencyForBuyable(*_packItem);
  ui::PriceLook price = App::PriceLookOf(*_packItem, currency, CurrentMultiple());
  price.caption = Caption();
  // Missing room makes the offer unaffordable even if the balance suffices, while a refusal
  // already in `price` is kept. `failsCaption` is set for missing room only, which tells the two
  // causes apart.
  price.affordable &= HasSpace();
  price.failsCaption = !HasSpace();
  _buyButton->Show(price);
  ShowVipPrice(price);

  const CurrencyValue unit = _packItem->StoreInfo().PriceIn(currency);
  if (IsPromoted())
    _discountTag->Show("+100%");
  else
    _discountTag->ShowPercent(PercentOff(unit));
}

void BuyAmmoPopup::ShowVipPrice(const ui::PriceLook& price) {
  const User::LocalProfile& player = App::UserProfile();
  const Def<VipLevelData> level = player.VipLevel();
  const float factor = level ? level->PurchaseVipDiscount() : 1;
  const BuyableInfo info = _packItem->StoreInfo();
  const Terms terms = App::Store().TermsFor(*_packItem, CurrentMultiple());
  // Both amounts use the same currency and terms and differ only in the last argument, so a
  // difference between them comes from the VIP factor alone. If they are equal, or both empty, the
  // two VIP views are hidden and the method returns before it reads `forVip` or `level`.
  const std::optional<Due> forVip = DueFor(info, price.currency, terms, factor);
  const bool cheaperForVip = forVip != DueFor(info, price.currency, terms, std::nullopt);

  _vipDiscountInfoGo->SetActive(cheaperForVip && player.HasVip());
  _noVipDiscountButton->SetActive(cheaperForVip && !player.HasVip());
  if (!cheaperForVip) return;
  _vipDiscountText->SetText(
      _vipDiscountKey.GetLocalized(level->VipLevel(), Utils::DiscountPercent(factor)));
  _noVipDiscountTipText->SetText(Utils::GetOffString(_noVipDiscountTipKey));
  _noVipDiscountButtonOriginal->SetText(Format("{0:N0}", forVip->amount));
  _noVipDiscountIcon->SetSprite(ui::Theme::Icon(price.currency == Currency::Soft ? "coin" : "gem"));
}

void BuyAmmoPopup::Buy() {
  if (!_ammo || !CheckSpace()) return;
  const auto begin = [this](const OrderPtr&) { _buyButton->SetInteractable(false); };
  // The shells are counted when the order is placed. Until it ends, a promotion may start or stop,
  // or a refresh may clamp the choice, and the reveal would then show a wrong number. Three
  // batches of 50 stay 150.
  const auto end = [this, shells = Batch() * CurrentMultiple()](const OrderPtr& order) {
    OnPurchaseEnded(order, shells);
  };
  App::Purchase(this, {.item = _packItem->Data()->CreatePackItem(),
                       .currency = App::Store().GetBestCurrencyForBuyable(*_packItem),
                       .count = CurrentMultiple(),
                       .ask = Ask::Never,
                       .source = "BuyAmmoPopup",
                       .placed = begin,
                       .paid = end,
                       .failed = end});
}

void BuyAmmoPopup::OnPurchaseEnded(const OrderPtr& order, int shells) {
  SetupVisual();
  // Paid and failed orders both end here. A failure frees the button at once so that the player
  // can try again, while a success keeps it disabled for another 0.8 seconds, so a quick second
  // tap does not place another order.
  if (order->IsFaulted()) return _buyButton->SetInteractable(true);
  ui::Sounds().PlayCoinsBuySpendButton();
  Analytics::BuyAnnmoLogEvent();
  const Ref popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Add(ObtainAmmoData(_ammo, shells));
  popup->FinishAdd();
  Invoke("ActivateButton", kBuyAgainDelay, [this] { _buyButton->SetInteractable(true); });
}

void BuyAmmoPopup::OpenBuyVipWindow() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
}

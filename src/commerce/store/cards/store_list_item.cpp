/*
 * Fills a pack's card and keeps its price current. `Setup` stores the pack, writes the title,
 * picture and amounts, chooses the tag and ends with the price and the shred info. Afterwards
 * `ShowPrice` runs again when the profile reports a relevant change or the buy mode switches.
 * Title and amounts come from the full-price pack, but the price comes from the item itself, which
 * may be a coupon's cheaper copy. Subclasses steer the tag through `HasDiscount` and `Discount`,
 * which `Setup` calls midway, before their own code has run.
 */
#include "commerce/store/cards/store_list_item.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/text/format.h"
#include "data/activity/activity.h"
#include "data/progress/vip_level_data.h"
#include "data/store/due.h"
#include "data/tokens/token_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/vip_prices.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(StoreListItem);

namespace {

// Amounts of coins are written in silver, and amounts of gems in gold.
struct AmountColors {
  Color top, bottom, shadow;
};
constexpr AmountColors kSoftAmount{{0.8823530f, 0.9019608f, 0.8980392f, 1},
                                   {0.5137255f, 0.5137255f, 0.5137255f, 1},
                                   {0.1882353f, 0.2470588f, 0.2705882f, 1}};
constexpr AmountColors kHardAmount{{0.9882353f, 0.9647059f, 0.6196079f, 0.94f},
                                   {0.8941177f, 0.6588235f, 0.1725490f, 0.94f},
                                   {0.3058824f, 0.0313726f, 0, 1}};

// Both effects are optional; a text without one of them simply skips that part.
void ColorAmount(const Text& amount, const AmountColors& colors) {
  if (auto* gradient = amount.GetComponent<GradientEffect>())
    gradient->SetColors(colors.top, colors.bottom);
  if (auto* shadow = amount.GetComponent<Shadow>()) shadow->SetEffectColor(colors.shadow);
}

}  // namespace

void ShowStoreHeader(const Ref<Text>& header, const LocalizationKey& key) {
  if (header) ui::ShowOrHide(*header, key ? ToUpper(key.GetLocalized()) : "");
}

void StoreListItem::Wire(Wiring& w) {
  w.Click(_price, &StoreListItem::OnPriceTapped);
  w.Click(_noVipDiscountButton, &StoreListItem::OpenBuyVipWindow);
  w.Click(_tankShredGroup, &StoreListItem::ShowItemInfor);
  w.StartsHidden(_purchaseSuccesfulObject);
}

void StoreListItem::OnCreated() {
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The card can receive events before its first `Setup`, and `ShowPrice` dereferences the pack,
    // so nothing happens until there is one.
    const auto refresh = [this] { _item ? ShowPrice() : void(); };
    for (Event<>* changed : {&profile.SoftCurrencyChanged, &profile.HardCurrencyChanged,
                             &profile.CurrencyPointChanged, &profile.VipLevelChanged})
      changed->Bind(this, refresh);
    // Of the inventory's changes only tokens redraw the price; the cast filters out the other
    // items.
    for (auto* changed : {&profile.Inventory().Added, &profile.Inventory().Removed})
      changed->Bind(this, [refresh](const auto& item) {
        dynamic_cast<const TokenItem*>(item.get()) ? refresh() : void();
      });
    profile.VipStatusChanged.Bind(this, refresh);
    profile.VipFreeTrialChanged.Bind(this, refresh);
  });
}

// Without this, a card disabled while the tick is visible could reappear with it.
void StoreListItem::OnDisabled() { _purchaseSuccesfulObject->SetActive(false); }

// Several switches can set the buy mode, so the card watches the mode itself.
void StoreListItem::OnFrame() {
  const bool points = App::PointModeActive();
  // The pack is tested first, so an empty card leaves `_showsPoints` alone; `Setup` sets it later.
  // The exchange makes the price redraw only on the frame in which the mode differs.
  if (_item && std::exchange(_showsPoints, points) != points) ShowPrice();
}

// Needs a pack: `_item` is dereferenced unchecked, so call it only after `Setup` has stored one.
const PackItem& StoreListItem::ReferencePack() const {
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(_item.get());
  return cheaper ? *cheaper->OriginalPackItem() : *_item;
}

void StoreListItem::SetupWithCoupon(std::shared_ptr<PackItem> item,
                                    const LocalizationKey& headerKey) {
  // `item` is not moved into the call, because it is still needed when the result is null or no
  // `PackItem`.
  auto cheaper = std::dynamic_pointer_cast<PackItem>(App::Store().Couponfy(item));
  Setup(cheaper ? std::move(cheaper) : std::move(item), headerKey);
}

void StoreListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey) {
  // Must come first, as `ReferencePack`, the two discount hooks and `ShowPrice` all read `_item`.
  _item = std::move(item);
  _purchaseSuccesfulObject->SetActive(false);
  const PackItem& pack = ReferencePack();
  _title->SetText(pack.Title().empty() ? pack.OriginalTitle() : pack.Title());
  _sellingSprite->SetSprite(_item->Sprite());
  ShowStoreHeader(_headerText, headerKey);
  // Off by default for a reused card; a subclass turns it on after this method returns.
  if (_effectGo) _effectGo->SetActive(false);
  if (_vipPointsPrize) {
    _vipPointsPrizeGroup->SetActive(_item->VipPointsReward() != 0);
    _vipPointsPrize->SetText(Format("+{0:N0}", _item->VipPointsReward()));
  }
  // Coins take precedence: a pack with 500 coins and 20 gems shows 500 coins. With neither, the
  // count is 0 and the amount is hidden.
  const int soft = pack.SoftCurrencyReward(), hard = pack.HardCurrencyReward();
  // Must precede `Discount()` below, since it stores the promotion type that an override may ask
  // for.
  SetDiscountIcon(false, soft > 0 ? soft : hard, soft > 0);

  // A local is enough, because the tag reads the discount during the call and keeps no pointer to
  // it.
  const SimpleDiscount bonus(Discount());
  if (HasDiscount())
    _discountTag->SetUpBonus(&bonus);
  else
    _discountTag->SetUp(_item->StoreInfo().Discount().get());
  IsIapBuyable = App::Store().GetBestCurrencyForBuyable(*_item) == Currency::Iap;
  // Recorded together with the price drawn next, so that `OnFrame` does not draw it again at once.
  _showsPoints = App::PointModeActive();
  ShowPrice();
  RefreshTankShredInfo();
}

void StoreListItem::ShowPrice() {
  ui::PriceLook price = App::PriceLookOf(*_item);
  // Runs before the price is drawn, because it may still add the VIP caption to `price`.
  ShowVipPrice(price, _item->StoreInfo());
  _price->Show(price);
}

void StoreListItem::ShowVipPrice(ui::PriceLook& price, const BuyableInfo& info) {
  const User::LocalProfile& profile = App::UserProfile();
  const Def<VipLevelData> level = profile.VipLevel();
  if (price.vip && level)
    price.caption = fmt::format("VIP {} {}", level->VipLevel(), Utils::GetOffString());
  if (!_noVipDiscountButton) return;

  const Terms terms = App::Store().TermsFor(*_item);
  // The offer is worked out only for a player who has a level but no VIP, and only while
  // `price.money` is empty. It uses the same currency and terms as the normal price, so the two
  // amounts can be compared.
  const auto forVip = level && !profile.HasVip() && price.money.empty()
                          ? DueFor(info, price.currency, terms, level->PurchaseVipDiscount())
                          : std::nullopt;
  // An equal amount is no offer: at a price of 100, a VIP price of 90 shows the button and 100
  // hides it.
  const bool cheaper = forVip && forVip->amount < price.amount;
  _noVipDiscountButton->SetActive(cheaper);
  if (cheaper) {
    _noVipDiscountButton->Show({.currency = price.currency,
                                .amount = forVip->amount,
                                .caption = Utils::GetOffString("store.vipOff"),
                                .vip = true,
                                .quoted = true});
  }
}

void StoreListItem::SetDiscountIcon(bool discount, int count, bool isSoft, bool isUse) {
  if (!isUse) return;
  doubleDisocuntType = isSoft ? Promotion::Soft : Promotion::Hard;
  // At 150 the bonus is 0.5 and the coefficient 1.5, so 500 coins show "+250" and the title
  // becomes 750. Without a discount they are 0 and 1.
  const float bonus =
      discount ? (App::Activity().GetDoubleDiscount(doubleDisocuntType) - 100) / 100.0f : 0;
  discountCoefficient = bonus + 1;
  // This one test stands for the icon and both texts as well, so a layout with the group needs all
  // of them. The type and coefficient above are set even without it.
  if (!_amountGroup) return;
  _amountGroup->SetActive(count > 0);
  _amountIcon->SetSprite(ui::Theme::Icon(isSoft ? Currency::Soft : Currency::Hard));
  _amountText->SetText(Format("{0:N0}", count));
  ColorAmount(*_amountText, isSoft ? kSoftAmount : kHardAmount);
  ui::ShowOrHide(*_freeOneText, discount ? Format("+{0:N0}", TruncateToInt(bonus * count)) : "");
  // Replaces the name that `Setup` wrote; without a discount that name stays.
  if (discount) _title->SetText(Format("{0:N0}", TruncateToInt(discountCoefficient * count)));
}

void StoreListItem::RefreshTankShredInfo() {
  // The group's presence also vouches for the amount text, which is not tested itself.
  if (!_item || !_tankShredGroup) return;
  _tankShredGroup->SetActive(_item->TankShredCurrencyReward() > 0);
  _tankShredAmountText->SetText(Format("+{0:N0}", _item->TankShredCurrencyReward()));
}

void StoreListItem::OpenBuyVipWindow() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->AppendScreen(Screens::PremiumScreen);
}

// Dereferences the optional group, so it needs a layout that has one; a tap on the group itself
// meets that condition.
void StoreListItem::ShowItemInfor() {
  App::GameEventsController().ShowItemPopup(_tankShredGroup->Object(),
                                            ItemTipPopup::ItemTip::TankToken);
}

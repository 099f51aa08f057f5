/*
 * Announces a single amount on a full-screen banner, and fills a small cell with an amount of
 * currency. `StartAnimation` runs the banner as a routine: it fills the labels through `Setup`,
 * shows the banner, waits, calls back, and leaves the hiding to a guard object. The chest stand is
 * separate from this: `SetupScreen` and `TearDownScreen` switch it, and the animation does not
 * touch it.
 */
#include "garage/rewards/reveal/currency_rewarded_view.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/garage_controllers.h"
#include "garage/rewards/items/reward_item_data.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CurrencyRewardedView);
REGISTER_COMPONENT(CurrencyRewardItem);

namespace {

// The garage, its chest camera and its stand may each be missing. What is missing is passed over,
// and the rest is still switched.
void SwitchChestStage(bool on) {
  const GarageControllers* garage = App::GarageControllers();
  if (!garage) return;
  if (garage->OpenChestCamera) garage->OpenChestCamera->SetEnabled(on);
  if (garage->OpenChestTransform) garage->OpenChestTransform->SetActive(on);
}

// Hides the banner also when the routine that shows it is stopped.
struct BannerGuard {
  ~BannerGuard() {
    // An empty reference means that the banner is to stay; `StartAnimation` clears it for that
    // purpose.
    if (banner) banner->SetActive(false);
  }
  Ref<SceneObject> banner;
};

}  // namespace

void CurrencyRewardedView::Wire(Wiring& w) { w.StartsHidden(_banner); }

void CurrencyRewardedView::Setup(CurrencyRewardedType currencyType, int currencyAmount,
                                 UniqueId couponsId) {
  using enum ItemType;
  // In the order of `CurrencyRewardedType`.
  static constexpr ItemType kTypes[] = {
      HardCurrency, SoftCurrency, Technology_Public, Technology_Private, Integral,
      VipPoint,     Coupon,       VipPoint,          Fuel_Point};
  // The enum value is the index, so a new enumerator needs an entry at the same position in the
  // table. `OneDayVIP` is 7 and gives `VipPoint`, as does `VipPointsPoints` at 5.
  const ItemType type = kTypes[static_cast<size_t>(currencyType)];
  const bool isHard = type == HardCurrency, isSoft = type == SoftCurrency;
  _amountReceivedLabel->SetText(Format("{0:N0}", currencyAmount));
  _amountReceivedLabel->SetColor(Color::Rgb(isHard ? 0x2BB9D8 : isSoft ? 0xEBC732 : 0xDCDCDC));
  _glow->SetColor(Color::Rgb(isHard ? 0x2F8BFF : isSoft ? 0xEBC732 : 0x9DBDFF));

  const RewardItemTypeData record = RewardItemBaseUtil::RecordOf(type);
  std::string title = record.Key().GetLocalized();
  // Both VIP kinds share one item type, so this has to test `currencyType` instead of `type`.
  if (currencyType == CurrencyRewardedType::OneDayVIP)
    title = LocalizationKey("prize.vipDays").GetLocalized(1);
  if (type == Coupon) {
    const Def<PackCouponData> coupon = App::IapDiscountCoupons().Get(couponsId);
    // By now the amount and the colours are already those of the new call.
    if (!coupon) return;
    title += " " + coupon->Discount();
  }
  // Whatever no longer fits into the bar is lost, so an amount would promise too much.
  if (type == Fuel_Point && App::UserProfile().IsEnergyFull()) {
    title = LocalizationKey("prize.energyFull").GetLocalized();
    _amountReceivedLabel->SetText("");
  }
  _titleLabel->SetText(title);
  _currencyImage->SetSprite(record.Icon());
}

Routine CurrencyRewardedView::StartAnimation(CurrencyRewardedType currencyType, int currencyAmount,
                                             bool deactivate, std::function<void()> onFinish,
                                             UniqueId couponsId) {
  Setup(currencyType, currencyAmount, couponsId);
  SetActive(true);
  _banner->SetActive(true);
  ui::Sounds().PlayRewardSound();
  BannerGuard guard{_banner};
  co_await Seconds{1.4};
  // Runs while the banner is still visible. If the routine is stopped during the wait, this is not
  // reached.
  if (onFinish) onFinish();
  // Cleared only after the wait, so a routine stopped earlier hides the banner even without
  // `deactivate`.
  if (!deactivate) guard.banner = nullptr;
}

void CurrencyRewardedView::SetupScreen() { SwitchChestStage(true); }

void CurrencyRewardedView::TearDownScreen(bool deactivateBackground) {
  if (deactivateBackground) SwitchChestStage(false);
  // Also removes a banner that `StartAnimation` left standing.
  _banner->SetActive(false);
}

void CurrencyRewardItem::SetUp(Currency currency, int amount) {
  const ItemType type =
      currency == Currency::Hard ? ItemType::HardCurrency : ItemType::SoftCurrency;
  _thumb->SetSprite(RewardItemBaseUtil::RecordOf(type).Icon());
  _currencyAmount->SetText(Format("x{0:N0}", amount));
}

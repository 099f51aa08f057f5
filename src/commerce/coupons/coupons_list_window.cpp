/*
 * Lists the player's VIP coupons and puts into words what each one does. The window follows the
 * local profile: a change of coupons or VIP state runs `UpdateDiscountCoupons`, which fills the
 * items through `ListCoupons` and then sets the window's buttons from the items on show. An item's
 * button opens the coupon for a member and shows a prompt to anyone else; the window's own use and
 * receive buttons press the first fitting item. News about coupons rests on a stored flag and a
 * daily gate, and `Show` resets both.
 */
#include "commerce/coupons/coupons_list_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/use_member_discounts.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/iap_id.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

namespace {

constexpr std::string_view kCouponsSeenGate = "HasCounposDiscount";

// The key starts with the player's id, so that players who share a device each have their own
// flag.
std::string NewCouponsKey() { return App::UserProfile().PublicId().ToString() + "NewCoupons"; }

const HcRewardCouponItem* AsGemCoupon(const CouponItem& coupon) {
  return dynamic_cast<const HcRewardCouponItem*>(&coupon);
}

// Empty for an unknown pack, and while the platform's store has not told its price.
std::string PriceOf(const Def<PackItemData>& pack) {
  const Def<IapId> product = pack ? pack->BaseStoreInfo().IapId() : nullptr;
  return product ? App::Store().GetPrice(*product) : "";
}

// A coupon that is not for gems has to be a `DiscountCouponItem`, because a failed cast to a
// reference throws. `BenefitTextOf` and `ShortBenefitOf` depend on the same rule.
void OpenCoupon(const CouponItem& coupon) {
  const auto window = ui::Get<UseMemberDiscounts>();
  if (const auto* gems = AsGemCoupon(coupon))
    window->SetupHc(*gems, true);
  else
    window->SetupDiscount(dynamic_cast<const DiscountCouponItem&>(coupon), true);
  App::ScreenManager()->AppendWindow(window);
}

}  // namespace

REGISTER_COMPONENT(CouponListItem);
REGISTER_COMPONENT(CouponsListWindow);

// A coupon for several packs, or one whose prices are not known, is named by its title.
std::string BenefitTextOf(const DiscountCouponData& coupon) {
  const auto* forPacks = dynamic_cast<const PackCouponData*>(&coupon);
  if (!forPacks || forPacks->CouponerizingMap().size() != 1) return coupon.Title();
  const auto& packs = forPacks->CouponerizingMap().front();
  // The key of the map is the pack at full price, and the value is the pack sold in its place. The
  // gems are counted from the pack at full price.
  const Def<PackItemData> pack = App::Packs().Get(packs.key);
  const int gems = pack ? pack->CreatePackItem()->HardCurrencyReward() : 0;
  const std::string fullPrice = PriceOf(pack), price = PriceOf(App::Packs().Get(packs.value));
  if (gems == 0 || fullPrice.empty() || price.empty()) return coupon.Title();
  return LocalizationKey("vip.coupon.discount").GetLocalized(gems, price, fullPrice);
}

std::string BenefitTextOf(const CouponItem& coupon) {
  if (const auto* gems = AsGemCoupon(coupon))
    return LocalizationKey("vip.coupon.gems").GetLocalized(gems->Data()->HcReward());
  return BenefitTextOf(*dynamic_cast<const DiscountCouponItem&>(coupon).Data());
}

// A coupon for 100 gems gives "+100". A discount coupon gives its `Discount` text, or its title if
// that is empty.
std::string ShortBenefitOf(const CouponItem& coupon) {
  if (const auto* gems = AsGemCoupon(coupon)) return fmt::format("+{}", gems->Data()->HcReward());
  const Def<DiscountCouponData> data = dynamic_cast<const DiscountCouponItem&>(coupon).Data();
  const std::string price = data->Discount();
  return price.empty() ? data->Title() : price;
}

// Works from the level's data alone, so it can describe a coupon that the player does not have
// yet. A reward other than a discount puts its own text into the gems line. A level with a
// discount must have a pack reward that contains a coupon factory, since the wording comes from
// the coupon behind it.
std::string CouponTextOf(const VipLevelData& level) {
  using CouponReward = VipLevelData::CouponReward;
  const VipLevelData::CouponBenefit coupon = level.GetCouponBenefit();
  if (coupon.type == CouponReward::None) return "";
  if (coupon.type != CouponReward::IapDiscount)
    return LocalizationKey("vip.coupon.gems").GetLocalized(coupon.text);
  return BenefitTextOf(*App::Packs()
                            .Get(level.PackReward())
                            ->FirstFactory<PackCouponFactoryData>()
                            ->PackCouponData());
}

Asset<Sprite> PictureOf(const CouponItem& coupon) {
  return AsGemCoupon(coupon) ? "sprites/packs/gems2" : "sprites/packs/coupon";
}

// Looks at the discount coupon only if there is no gem coupon. With 23 hours left the difference
// is about 0.96 days and the coupon is returned; with 25 hours it is about 1.04 and the result is
// null. A coupon without an end date never counts.
std::shared_ptr<CouponItem> CouponOnItsLastDay() {
  const User::LocalProfile& player = App::UserProfile();
  std::shared_ptr<CouponItem> coupon = player.HcRewardCoupon();
  if (!coupon) coupon = player.DiscountCoupon();
  const bool isLastDay = coupon && coupon->ExpireTime().IsSet() &&
                         (coupon->ExpireTime() - App::ServerTime()).TotalDays() < 1;
  return isLastDay ? coupon : nullptr;
}

void CouponListItem::Wire(Wiring& w) { w.Click(_button, &CouponListItem::ButtonPress); }

void CouponListItem::Setup(std::shared_ptr<CouponItem> coupon, bool running) {
  _coupon = std::move(coupon);
  const bool isForGems = IsForGems();
  // Decides only the looks. The button of a running coupon stays active without VIP, in its
  // secondary style, so that a press can explain that the coupon is for members.
  const bool usable = running && App::UserProfile().HasVip();
  _picture->SetSprite(PictureOf(*_coupon));
  _picture->SetColor(Color::White().WithAlpha(usable ? 1 : 0.5f));
  _benefit->SetText(BenefitTextOf(*_coupon));
  _title->SetText(LocalizationKey(!running    ? "vip.coupons.waiting"
                                  : isForGems ? "useCoupon.gems"
                                              : "useCoupon.discount")
                      .GetLocalized());
  ShowTime(_coupon->ExpireTime());
  _button->SetActive(running);
  _button->GetComponent<Image>()->SetSprite(usable ? "ui/buttons/primary" : "ui/buttons/secondary");
  _buttonText->SetText(LocalizationKey(isForGems ? "vip.claim" : "vip.coupon.use").GetLocalized());
}

// The time is red through the whole last day.
void CouponListItem::ShowTime(DateTime end) {
  _time->SetActive(end.IsSet());
  // Items are used again, so a countdown left from an earlier coupon has to be stopped here.
  if (!end.IsSet()) return ui::StopCountdown(_timeLeft);
  ui::StartCountdown(
      _timeLeft, end, {.ticked = [label = _timeLeft](TimeSpan left) {
        // Chosen anew at each tick, so the label turns red when less than 24 hours are left, even
        // while the list stays open.
        label->SetColor(left.TotalDays() < 1 ? *ui::Theme::ColorNamed("coral") : ui::Theme::kText);
      }});
}

// Also false before `Setup` has given the item a coupon.
bool CouponListItem::IsForGems() const { return _coupon && AsGemCoupon(*_coupon); }

void CouponListItem::ButtonPress() {
  if (!_coupon) return;
  if (App::UserProfile().HasVip()) return OpenCoupon(*_coupon);
  App::GameEventsController().PlainTextPrompt(LocalizationKey("useCoupon.onlyVip").GetLocalized());
}

// The flag from `MarkNewCoupons` is enough by itself, even if no coupon is running. Without it
// there must be a running coupon and a gate that is still open; coupons that wait for their turn
// do not count there.
bool CouponsListWindow::HasUnseenCoupons() {
  const User::LocalProfile& profile = App::UserProfile();
  return Service<Settings>().GetInt(NewCouponsKey()) == 1 ||
         ((profile.HcRewardCoupon() || profile.DiscountCoupon()) &&
          App::Gate(kCouponsSeenGate).IsOpen());
}

void CouponsListWindow::MarkNewCoupons() { Service<Settings>().SetInt(NewCouponsKey(), 1); }

void CouponsListWindow::Wire(Wiring& w) {
  w.Click(_becomeVipButton, [] {
    ui::Sounds().PlayOpenStore();
    App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  });
  w.Click(_dayButton, [] {
    // Looks for the coupon again at the click, because it may have changed since the button was
    // shown.
    if (const auto coupon = CouponOnItsLastDay()) OpenCoupon(*coupon);
  });
  w.Click(_receiveButton, &CouponsListWindow::ReceiveOnclik);
  w.Click(_useButton, &CouponsListWindow::UseOnclik);
  w.Click(_ruleButton, &CouponsListWindow::OpenRulePopup);
  w.Click(_closeRuleButton, &CouponsListWindow::CloseRulePopup);
  w.StartsHidden(_couponInfo);
}

void CouponsListWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // All four events lead to the same full update, because the buttons depend on the VIP state as
    // well as on the coupons.
    for (Event<>* changed : {&profile.VipEndingDateChanged, &profile.DiscountCouponChanged,
                             &profile.HcRewardCouponChanged, &profile.VipLevelChanged})
      changed->Bind(this, &CouponsListWindow::UpdateDiscountCoupons);
    UpdateDiscountCoupons();
  });
}

void CouponsListWindow::Show() {
  Window::Show();
  if (!App::IsValid()) return;
  // Needed although the events are bound: a coupon's last day begins by the clock alone, without a
  // change in the profile.
  UpdateDiscountCoupons();
  App::Gate(kCouponsSeenGate).CloseForToday();
  Service<Settings>().SetInt(NewCouponsKey(), 0);
}

void CouponsListWindow::UpdateDiscountCoupons() {
  const User::LocalProfile& player = App::UserProfile();
  const Def<VipLevelData> level = player.VipLevel();
  // Has to come before the buttons are set, because `FirstItem` reads the items that this call
  // fills.
  _noCoupons->SetActive(ListCoupons(_items, _listItem, *_content) == 0);
  _becomeVipButton->SetActive(!player.HasVip());
  _dayButton->SetActive(player.HasVip() && CouponOnItsLastDay());
  _useButton->SetActive(player.HasVip() && FirstItem(false));
  // The use and receive buttons are never shown together. A member with coupons of both kinds sees
  // only the use button; one with gem coupons alone sees the receive button.
  _receiveButton->SetActive(player.HasVip() && !FirstItem(false) && FirstItem(true));
  ui::ShowOrHide(*_vipNumber,
                 player.HasVip() && level ? fmt::format("V I P {}", level->VipLevel()) : "");
}

// Hidden items are left over from a longer list and still hold their old coupons, so they are
// passed over.
CouponListItem* CouponsListWindow::FirstItem(bool forGems) const {
  for (const auto& item : _items)
    if (item->Object().ActiveSelf() && item->IsForGems() == forGems) return item.Get();
  return nullptr;
}

void CouponsListWindow::ReceiveOnclik() {
  if (CouponListItem* item = FirstItem(true)) item->ButtonPress();
}

void CouponsListWindow::UseOnclik() {
  if (CouponListItem* item = FirstItem(false)) item->ButtonPress();
}

void CouponsListWindow::OpenRulePopup() {
  ui::Sounds().PlayPopUpOpen();
  _couponInfo->SetActive(true);
}

void CouponsListWindow::CloseRulePopup() {
  ui::Sounds().PlayBackButton();
  _couponInfo->SetActive(false);
}

// Puts the running coupons first, the discount before the gems, and then the waiting ones in the
// same order. Items are added when they run out and are never removed: with 3 items and 2 coupons,
// the first two are set up again, the third is hidden, and the result is 2.
size_t ListCoupons(std::vector<Ref<CouponListItem>>& items, const Ref<CouponListItem>& original,
                   SceneObject& content) {
  const User::LocalProfile& profile = App::UserProfile();
  size_t used = 0;
  const auto add = [&](const std::shared_ptr<IExpirableCoupon>& held, bool running) {
    // The cast gives null for a missing coupon as well as for one of another type, and neither
    // takes up an item.
    const auto coupon = std::dynamic_pointer_cast<CouponItem>(held);
    if (!coupon) return;
    if (used == items.size()) items.push_back(&Instantiate(original, &content));
    items[used]->SetActive(true);
    items[used++]->Setup(coupon, running);
  };
  add(profile.DiscountCoupon(), true);
  add(profile.HcRewardCoupon(), true);
  for (const auto& coupon : profile.PendingDiscountCoupons()) add(coupon, false);
  for (const auto& coupon : profile.PendingHcRewardCoupons()) add(coupon, false);
  for (size_t i = used; i < items.size(); ++i) items[i]->SetActive(false);
  return used;
}

/*
 * Supplies the plans on sale with their prices and terms, and fills the store cards that show
 * them. SubscriptionPlans sets the common order, and the plans view and the card among the offers
 * both start from its first entry. Prices come from the store by the plan's product id; an empty
 * price means that none is known, and the text functions then fall back to a label or to nothing.
 * The cards also depend on whether the player is, or has been, a member.
 */
#include "commerce/subscription/subscription_cards.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_rows.h"
#include "data/progress/vip_level_data.h"
#include "data/store/iap_id.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

namespace {

// The plans whose cards have no "Best seller" ribbon. The yearly one shows its saving.
constexpr UniqueId kWeeklyPlan = "684b3e7f-2d0f-4411-8a33-f5f8aee50c8c"_id;
constexpr UniqueId kYearlyPlan = "2ed2bd1e-f43f-44ee-38aa-a8bcc0d142c1"_id;

}  // namespace

REGISTER_COMPONENT(SubscriptionDetails);
REGISTER_COMPONENT(SubscriptionInfoPopup);
REGISTER_COMPONENT(SubscriptionListItem);
REGISTER_COMPONENT(SubscriptionFixedListItem);
REGISTER_COMPONENT(SubscriptionOnOffers);

namespace {

std::string StorePriceOf(const PackItemData& plan) {
  // A plan without a product id gives the same empty text as a missing price, so callers have one
  // case to check.
  const Def<IapId>& product = plan.BaseStoreInfo().IapId();
  return product ? App::Store().GetPrice(*product) : "";
}

}  // namespace

std::vector<Def<PackItemData>> SubscriptionPlans() {
  auto items =
      GetStorePacks(std::array{PackCategory::Subscription, PackCategory::SubscriptionFreeTrial});
  // The sort is stable, so plans of equal length keep the order in which GetStorePacks gave them.
  // Plans of 30, 7 and 365 days come out as 7, 30, 365.
  std::ranges::stable_sort(items, {}, &PackItem::VipDays);
  std::vector<Def<PackItemData>> plans;
  for (const auto& item : items) plans.push_back(item->Data());
  return plans;
}

bool StartsWithFreeTrial(const PackItemData& plan) {
  // The category is not enough: once the player has no free trial left, a plan of the trial
  // category is presented as an ordinary one.
  return plan.Category() == PackCategory::SubscriptionFreeTrial &&
         App::UserProfile().HasVipFreeTrial();
}

std::string PlanTermsText(const PackItemData& plan, bool isTrial) {
  // Tests the store's price itself, because PlanPriceText is not empty without one: its
  // "purchase.getIt" label would land in the sentence where the price belongs.
  if (StorePriceOf(plan).empty()) return "";
  return LocalizationKey(isTrial ? "vip.tips.trial" : "vip.tips").GetLocalized(PlanPriceText(plan));
}

std::string PlanPriceText(const PackItemData& plan) {
  const std::string price = StorePriceOf(plan);
  if (price.empty()) return LocalizationKey("purchase.getIt").GetLocalized();
  return LocalizationKey("vip.pricePer").GetLocalized(price, plan.OriginalTitle());
}

void SubscriptionDetails::Wire(Wiring& w) {
  w.Control("Privacy", [this] { OpenPrivacyPolicy(); });
  w.Control("Terms", [this] { OpenTermsOfService(); });
}

void SubscriptionDetails::OpenPage(std::string_view path) const {
  // The paths begin with a slash and are appended as they are, so _legalSite has to be written
  // without one at its end.
  Service<Device>().OpenUrl(_legalSite.empty()
                                ? App::GetMetagameHandlerClient().BuildMetagameServerHttpUrl(path)
                                : _legalSite + std::string(path));
}

void SubscriptionInfoPopup::Open() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<SubscriptionInfoPopup>());
}

void SubscriptionListItem::Wire(Wiring& w) {
  StoreListItem::Wire(w);
  w.Control("Terms", [] { SubscriptionInfoPopup::Open(); });
}

void SubscriptionListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey) {
  StoreListItem::Setup(std::move(item), headerKey);
  _vipDays->SetText(LocalizationKey("vip.days").GetLocalized(_item->VipDays()));
  // The additional VIP points are only for players who have never had VIP.
  if (_vipPointsPrizeGroup && App::UserProfile().HasBeenVip())
    _vipPointsPrizeGroup->SetActive(false);
  const bool isYearly = _item->UniqueId() == kYearlyPlan;
  if (_effectGo) _effectGo->SetActive(isYearly);
  // The yearly plan passes its percentage and the weekly one passes 0. Any other id gets the
  // best-seller text, so a new plan has that ribbon unless it is named here.
  if (isYearly || _item->UniqueId() == kWeeklyPlan)
    _ribbon->ShowPercent(isYearly ? _item->Data()->PercentageOff() : 0);
  else
    _ribbon->Show(LocalizationKey("store.bestSeller").GetLocalized());
}

void SubscriptionListItem::ShowPrice() {
  const bool isMember = App::UserProfile().HasVip();
  // Membership is ruled out first, so a member sees the plan's price on a disabled button and not
  // an invitation to try it.
  const bool isTrial = !isMember && StartsWithFreeTrial(*_item->Data());
  const std::string price = PlanPriceText(*_item->Data());
  _price->Show({.money = isTrial ? LocalizationKey("vip.tryFree").GetLocalized() : price});
  _price->SetInteractable(!isMember);
  // In a trial the button no longer names the price, so the note has to. If the store has none,
  // the note falls back to "vip.cancelAnyTime".
  const bool tellsPrice = isTrial && !StorePriceOf(*_item->Data()).empty();
  _priceNote->SetText(isMember     ? LocalizationKey("vip.active").GetLocalized()
                      : tellsPrice ? LocalizationKey("vip.thenPrice").GetLocalized(price)
                                   : LocalizationKey("vip.cancelAnyTime").GetLocalized());
}

void SubscriptionFixedListItem::Setup() {
  // Without a level the text stays as it was, and Show with null leaves the bonuses as they were.
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  if (level) _levelText->SetText(LocalizationKey("vip.benefitsOf").GetLocalized(level->VipLevel()));
  _benefits->Show(level);
}

bool SubscriptionOnOffers::IsOffered() {
  return !App::Shield() && !App::UserProfile().HasBeenVip() && !SubscriptionPlans().empty();
}

void SubscriptionOnOffers::Setup() {
  // With no plans the card is left unfilled; IsOffered is false in that case.
  if (const auto plans = SubscriptionPlans(); !plans.empty())
    _card->Setup(plans.front()->CreatePackItem());
}

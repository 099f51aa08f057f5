/*
 * Decides after a battle whether to offer the VIP trial, then shows the offer and handles its
 * buttons. Decide stores the answer that IsShowing returns, and ShowOffer relies on it, because
 * only Decide checks that a trial pack exists. The schedule lives in the settings as a count of
 * offers, the last two slots and the next battle that may bring one. Declining and a paid purchase
 * both end in Close, which hides the offer and raises Closed.
 */
#include "match/results/window/offers_controller.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/offers/store_offers.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_cards.h"
#include "commerce/vip/vip_benefits.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/iap_id.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OffersController);

namespace {

constexpr int kOfferSlots = 6, kBattlesBetweenLaterOffers = 5;

// The GUID in the key gives each GUID its own schedule within the same settings.
std::string OfferKey(std::string_view name) {
  return fmt::format("{}_{}", name, App::Env().PublicGUID());
}

int StoredOfferNumber(std::string_view name, int fallback = 0) {
  return Service<Settings>().GetInt(OfferKey(name), fallback);
}

// Notes the slot that is shown now, and when the next may be.
void NoteOffer(int slot, int shown, int nextBattle) {
  Settings& settings = Service<Settings>();
  // The old last slot must be copied before the next line overwrites it.
  settings.SetInt(OfferKey("SecondLastOfferShown"), StoredOfferNumber("LastOfferShown"));
  settings.SetInt(OfferKey("LastOfferShown"), slot);
  settings.SetInt(OfferKey("OffersShown"), shown);
  settings.SetInt(OfferKey("NextBattleToShow"), nextBattle);
  settings.Save();
}

// Draws a slot other than the last two.
int DrawOfferSlot() {
  // At most two of the six slots are left out, so the list is never empty. After slots 1 and 2,
  // the draw is among 0, 3, 4 and 5.
  std::vector<int> slots;
  for (int slot = 0; slot < kOfferSlots; ++slot) {
    if (slot != StoredOfferNumber("LastOfferShown") &&
        slot != StoredOfferNumber("SecondLastOfferShown"))
      slots.push_back(slot);
  }
  return slots[Random::Shared().Range(0, static_cast<int>(slots.size()))];
}

}  // namespace

void OffersController::Wire(Wiring& w) {
  w.Click(_priceText, &OffersController::Buy);
  w.Click(_plusButton, &OffersController::Plus);
  w.Click(_reduceButton, &OffersController::Reduce);
  w.Control("Decline", &OffersController::DeclineOffer);
  w.StartsHidden(_offerOld);
}

// The press that cancels a payment is not also meant for the offer below it.
void OffersController::OnFrame() {
  if (!_offerOld->ActiveSelf()) return;
  // The exchange stores this frame's state and returns that of the frame before. An Escape
  // released in the very frame in which the payment ends is therefore still ignored.
  const bool wasBuying = std::exchange(_isBuying, App::IsBuying(*Offer()->CreatePackItem()));
  if (!wasBuying && Service<Input>().Up(Key::Escape)) DeclineOffer();
}

// Takes the first free-trial pack in the catalogue's order, or null if there is none.
Def<PackItemData> OffersController::Offer() {
  for (const Def<PackItemData>& pack : App::Packs())
    if (pack->Category() == PackCategory::SubscriptionFreeTrial) return pack;
  return nullptr;
}

void OffersController::Decide() {
  const User::LocalProfile& player = App::UserProfile();
  // IsDue must stay last: it records the offer as shown when it returns true, so a player who
  // fails an earlier condition would otherwise use up a turn.
  _willShow = !player.HasVip() && player.HasVipFreeTrial() && Offer() && IsDue();
  // The minute runs from the decision, not from the moment the offer opens.
  _expirationDate = App::ServerTime() + TimeSpan::FromMinutes(1);
}

// Not a plain query: every true result also moves the schedule on, so a second call for the same
// battle can answer differently.
bool OffersController::IsDue() {
  const UserLocalProfileData& rules = App::UserProfileData();
  const int battles = App::UserProfile().Stats().Battles, shown = StoredOfferNumber("OffersShown");
  const auto second = rules.BattlesForSecondAndThirdOffers(),
             others = rules.BattlesForOtherOffers();
  // The first offer takes slot 0. If it comes at battle 10 and the draw gives 3, the next may come
  // at battle 13.
  if (shown == 0 && battles >= rules.BattlesForFirstOffer()) {
    NoteOffer(0, 1, battles + second.RandomInt());
    return true;
  }
  // The fallback is the current battle count, so a missing entry does not hold the offer back.
  if (battles < StoredOfferNumber("NextBattleToShow", battles)) return false;
  // The second and third offers take slots 1 and 2 in turn. The wait after the second is still
  // drawn from the range for second and third offers, and the wait after the third from the range
  // for the others.
  if (shown == 1 || shown == 2) {
    NoteOffer(shown, shown + 1, battles + (shown == 1 ? second : others).RandomInt());
    return true;
  }
  const int lateStart =
      rules.BattlesForFirstOffer() + TruncateToInt(second.Max) + TruncateToInt(others.Max);
  if (shown <= 2 && battles <= lateStart) return false;
  NoteOffer(DrawOfferSlot(), shown + 1, battles + kBattlesBetweenLaterOffers);
  return true;
}

void OffersController::ShowOffer() {
  _offerOld->SetActive(true);
  const Def<IapId>& product = Offer()->BaseStoreInfo().IapId();
  // An empty price, with no product or none from the store, selects the text that names no sum.
  const std::string price = product ? App::Store().GetPrice(*product) : "";
  _priceText->Show({.money = price.empty() ? LocalizationKey("vip.tryFree").GetLocalized()
                                           : LocalizationKey("vip.freeThen").GetLocalized(price)});
  _terms->SetText(PlanTermsText(*Offer(), true));
  Rewards::ShowWithTips(_goods, StoreOffer{.pack = Offer()}.Goods());
  // The trial stays open after its minute, only without a clock that stands at zero.
  _expirationOld->SetActive(true);
  _expirationOld->CountTo(_expirationDate, {.ended = [this] { _expirationOld->SetActive(false); }});
  UpdateVIPInfo(App::UserProfile().VipLevel());
  Analytics::OfferEvent("Print", "BattleEnd", "Subscription");
}

void OffersController::UpdateVIPInfo(const Def<VipLevelData>& level) {
  _currLevelData = level;
  _vipLevelText->SetText(level ? level->Title() : "-");
  // Each arrow appears only if there is a level on its side, which keeps Plus and Reduce from
  // stepping past the ends. Without a level both are hidden.
  _reduceButton->SetActive(level && App::VipLevels().GetPrev(level));
  _plusButton->SetActive(level && App::VipLevels().GetNext(level));
  _benefits->SetActive(level != nullptr);
  if (level) _benefits->Show(level);
  ui::ShowOrHide(*_couponsText, level ? CouponTextOf(*level) : "");
}

void OffersController::Plus() { UpdateVIPInfo(App::VipLevels().GetNext(_currLevelData)); }
void OffersController::Reduce() { UpdateVIPInfo(App::VipLevels().GetPrev(_currLevelData)); }

void OffersController::Close() {
  _offerOld->SetActive(false);
  Closed.Raise();
}

void OffersController::DeclineOffer() {
  Analytics::OfferEvent("Declined", "BattleEnd", "Subscription");
  Close();
}

void OffersController::Buy() {
  // The offer closes in the paid callback and not here, so it stays open while the purchase runs.
  App::Purchase(this, {.item = Offer()->CreatePackItem(),
                       .currency = Currency::Iap,
                       .ask = Ask::Never,
                       .source = "BattleEnd",
                       .paid = [this](const OrderPtr&) {
                         Analytics::OfferEvent("Accepted", "BattleEnd", "Subscription");
                         // Cleared before Close, so that listeners to Closed already find
                         // IsShowing false. Declining leaves it true until the next Decide.
                         _willShow = false;
                         Close();
                       }});
}

/*
 * Presents either a server discount or a store promotion in the same window. FaceOf turns each
 * kind into a common Face, or into nothing if there is nothing to announce, and Fill puts that on
 * the screen. The two set-up methods keep the source, of which only one is held at a time, since
 * each clears the other. That source later decides in CloseIfOver whether the popup must go, and
 * in DoAction where the button leads.
 */
#include "commerce/promotions/discount_offer_popup.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DiscountOfferPopup);

namespace {

// Takes a pointer to the StoreWindow method that selects a section, and calls it before the store
// screen is shown.
void OpenStoreAt(void (StoreWindow::*section)()) {
  ui::Sounds().PlayOpenStore();
  (*ui::Get<StoreWindow>().*section)();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

struct AlertLook {
  const char* icon;
  void (*action)();
};

// Pairs the icon of an alert with the place its button opens. A type without a case of its own
// gets the sale icon and the general store.
AlertLook LookOfAlert(DiscountOffer::Type type) {
  // Being static, it can be used by the lambdas below without a capture, and only lambdas without
  // captures convert to the plain function pointer in AlertLook. The bar is looked up when the
  // action runs.
  static const auto bar = [] { return ui::Get<GarageBottonBar>(); };
  switch (type) {
    case DiscountOffer::Type::Custom:
      return {"paint", [] { bar()->ShowDecorateScreen(); }};
    case DiscountOffer::Type::Upgrade:
      return {"wrench", [] { bar()->ShowUpgradeStore(); }};
    case DiscountOffer::Type::Tank:
      return {"tank", [] { bar()->ShowTankStore(); }};
    case DiscountOffer::Type::PowerUp:
      return {"cards", [] { bar()->ShowStoreScreen(); }};
    case DiscountOffer::Type::Chest:
      return {"chest", [] { OpenStoreAt(&StoreWindow::ShowChests); }};
  }
  return {"sale", [] { bar()->ShowStoreScreen(); }};
}

// One row describes a promotion completely, so the lookup, the face, the end check and the button
// need no switch. The bonus may be null, for a promotion without a figure; the other pointers are
// called unchecked and must be set.
struct PromotionLook {
  UniqueId (*id)();
  const char *icon, *title, *text;
  bool (*runs)(const User::Activity&);
  DateTime (User::Activity::*end)() const;
  int (User::Activity::*bonus)() const;
  void (StoreWindow::*section)();
};

constexpr PromotionLook kPromotions[] = {
    {DoubleActivityController::SoftCurrencyDoubleUniqueId, "coin", "promotion.soft",
     "promotion.softText", [](const User::Activity& now) { return now.IsActiviteSoftPromotion(); },
     &User::Activity::SoftPromotionEndDate, &User::Activity::DoubleDiscountSoft,
     &StoreWindow::ShowSoft},
    {DoubleActivityController::HardCurrencyDoubleUniqueId, "gem", "promotion.hard",
     "promotion.hardText", [](const User::Activity& now) { return now.IsActiviteHardPromotion(); },
     &User::Activity::HardPromotionEndDate, &User::Activity::DoubleDiscountHard,
     &StoreWindow::ShowHard},
    {DoubleActivityController::AmmoCurrencyDoubleUniqueId, "ammo", "promotion.ammo",
     "promotion.ammoText", [](const User::Activity& now) { return now.IsActiviteAmmoPromotion(); },
     &User::Activity::AmmoPromotionEndDate, nullptr, &StoreWindow::ShowAmmo},
    {DoubleActivityController::ChestCurrencyDoubleUniqueId, "chest", "promotion.chest",
     "promotion.chestText",
     [](const User::Activity& now) { return now.IsActiviteChestPromotion(); },
     &User::Activity::ChestPromotionEndDate, nullptr, &StoreWindow::ShowChests}};

// Null for an id that is none of a promotion's.
const PromotionLook* PromotionWith(UniqueId id) {
  const auto found = std::ranges::find_if(
      kPromotions, [id](const PromotionLook& look) { return look.id() == id; });
  return found == std::end(kPromotions) ? nullptr : found;
}

std::string TierRange(const std::vector<int>& tiers) {
  // An empty list has no front or back to read. Otherwise only the ends count, so {3, 4, 5} gives
  // a text with 3 and 5, which makes sense for a sorted list.
  if (tiers.empty()) return "";
  return LocalizationKey("discount.tiers").GetLocalized(tiers.front(), tiers.back());
}

}  // namespace

void DiscountOfferPopup::Wire(Wiring& w) { w.Click(_actionButton, &DiscountOfferPopup::DoAction); }

std::optional<DiscountOfferPopup::Face> DiscountOfferPopup::FaceOf(const DiscountOffer* offer) {
  const DiscountOffer::Alert* alert = offer ? offer->Interstitial() : nullptr;
  // Covers both a null offer and one without an alert to announce; the code below may then use the
  // offer freely.
  if (!alert) return {};
  std::string text = alert->interstitial->descriptionKey.GetLocalized();
  if (alert->type == DiscountOffer::Type::Tank && offer->ActiveCondition)
    text += "\n" + TierRange(offer->ActiveCondition->tankTier);
  return Face{ui::Theme::Icon(LookOfAlert(alert->type).icon), alert->discount->Format("store.off"),
              alert->interstitial->titleKey.GetLocalized(), std::move(text), offer->EndDate};
}

std::optional<DiscountOfferPopup::Face> DiscountOfferPopup::FaceOf(UniqueId promotion) {
  const PromotionLook* look = PromotionWith(promotion);
  const User::Activity& activity = App::Activity();
  if (!look || !look->runs(activity)) return {};
  // The profile's figure includes the base 100, so 150 becomes a bonus of 50 and the note reads
  // "+50%". A promotion without a getter passes 100 to its text and leaves the note empty.
  const int bonus = look->bonus ? (activity.*look->bonus)() - 100 : 100;
  return Face{ui::Theme::Icon(look->icon), look->bonus ? Format("+{0}%", bonus) : "",
              LocalizationKey(look->title).GetLocalized(),
              LocalizationKey(look->text).GetLocalized(bonus), (activity.*look->end)()};
}

void DiscountOfferPopup::Fill(const Face& face) {
  _picture->SetSprite(face.icon);
  _discountText->SetText(face.note);
  _titleText->SetText(face.title);
  _descriptionText->SetText(face.text);
  // The popup closes itself when the countdown ends, even if no change event arrives.
  _timeLeft->CountTo(face.end, {.ended = [this] { App::ScreenManager()->Close(this); }});
}

bool DiscountOfferPopup::SetUp(std::shared_ptr<const DiscountOffer> offer) {
  // The face is built before any field changes, so a refused offer leaves the window as it was.
  // DiscountOffersController relies on the result to decide whether to queue the popup.
  const auto face = FaceOf(offer.get());
  if (!face) return false;
  Fill(*face);
  _promotion = {};
  _offer = std::move(offer);
  return true;
}

bool DiscountOfferPopup::SetupDoubleActivityEndDate(UniqueId promotion) {
  const auto face = FaceOf(promotion);
  if (!face) return false;
  Fill(*face);
  // Has to be cleared, because CloseIfOver asks a held offer first and would judge the promotion
  // by the old offer's end.
  _offer.reset();
  _promotion = promotion;
  return true;
}

void DiscountOfferPopup::Show() {
  Window::Show();
  App::UserProfile().Discounts().Changed.Bind(this, &DiscountOfferPopup::CloseIfOver);
  auto& promotions = App::Get<DoubleActivityController>();
  for (Event<bool>* changed : {&promotions.HardDoubleChanged, &promotions.SoftDoubleChanged,
                               &promotions.AmmoDoubleChanged, &promotions.ChestDoubleChanged})
    changed->Bind(this, &DiscountOfferPopup::CloseIfOver);
}

void DiscountOfferPopup::CloseIfOver() {
  // The bindings made in Show can still fire when the window is not on screen, and there is
  // nothing to close then.
  if (!ActiveInHierarchy()) return;
  const PromotionLook* promotion = PromotionWith(_promotion);
  // A held offer decides alone; otherwise the promotion does. With neither, the popup stays open.
  if (_offer ? _offer->Expired() : promotion && !promotion->runs(App::Activity()))
    App::ScreenManager()->Close(this);
}

void DiscountOfferPopup::DoAction() {
  App::ScreenManager()->Close(this);
  // The promotion is tried first. After SetUp with an offer the id is a default one that should
  // match no row, and the alert's action runs instead.
  if (const PromotionLook* promotion = PromotionWith(_promotion))
    return OpenStoreAt(promotion->section);
  if (_offer && _offer->Interstitial()) LookOfAlert(_offer->Interstitial()->type).action();
}

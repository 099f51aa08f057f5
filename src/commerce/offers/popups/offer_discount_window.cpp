/*
 * Turns a special remote offer into the texts and the picture of a discount window. TextsOf makes
 * every choice of wording without touching the window; Setup copies the result into the widgets
 * and starts the countdown, which closes the window at its end. A click reads the stored offer to
 * decide where to lead, so Setup must have run before.
 */
#include "commerce/offers/popups/offer_discount_window.h"

#include "app/services.h"
#include "core/text/plain_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "metagame/records/store/special_offer.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OfferDiscountWindow);

namespace {

using HandlerResponses::SpecialOfferType;

// The result goes into the localization keys and also picks the picture. Whatever is neither
// UPGRADE nor TANK becomes "speed", UPGRADECLAIM included.
std::string DiscountKind(SpecialOfferType type) {
  return type == SpecialOfferType::UPGRADE ? "upgrade"
         : type == SpecialOfferType::TANK  ? "tank"
                                           : "speed";
}

// Only the kinds of discounts have titles of their own.
bool HasOwnTitles(SpecialOfferType type) {
  using enum SpecialOfferType;
  return type == UPGRADE || type == UPGRADECLAIM || type == TANK;
}

}  // namespace

DiscountTexts TextsOf(const HandlerResponses::SpecialRemoteOffer& offer) {
  const std::string kind = DiscountKind(offer.Type());
  // The value is a fraction: 0.25 gives 25 and is written as "-25%". From 1 upwards the offer
  // counts as free and shows no percentage.
  const int percent = RoundToInt(offer.discountsValue * 100);
  const bool free = offer.discountsValue >= 1;
  const auto text = [&](std::string_view part) {
    return LocalizationKey(fmt::format("offers.discount.{}.{}", kind, part));
  };
  const std::string tiers = Utils::ToTierString(offer.activeTankTier);
  // Other types take their first title from the alerts and have no second one. Without alerts they
  // fall back to the titles of "speed", which also keeps the null alerts from being read below.
  const bool named = HasOwnTitles(offer.Type()) || !offer.alerts;
  return {.title1 = (named ? text("title1") : offer.alerts->TitleKey()).GetLocalized(),
          .title2 = named ? text("title2").GetLocalized() : "",
          .type = text("type").GetLocalized(),
          .value = free ? LocalizationKey("offers.discount.free").GetLocalized()
                        : fmt::format("-{}%", percent),
          .description = free ? text("free").GetLocalized() : text("text").GetLocalized(percent),
          .tiers = tiers.empty() ? LocalizationKey("offers.discount.allTiers").GetLocalized()
                                 : LocalizationKey("offers.discount.tiers").GetLocalized(tiers),
          .button = text("button").GetLocalized(),
          .picture = kind == "tank"      ? "sprites/tanks/cinder"
                     : kind == "upgrade" ? "ui/icons/wrench"
                                         : "ui/icons/hourglass"};
}

void OfferDiscountWindow::Wire(Wiring& w) { w.Click(_goButton, &OfferDiscountWindow::OnClick); }

void OfferDiscountWindow::Setup(SpecialRemoteOfferManager::OfferPtr offer) {
  // The offer must not be null, as it is read at once. Keeping it as a member lets OnClick use it
  // later.
  _offer = std::move(offer);
  const DiscountTexts texts = TextsOf(*_offer);
  _title1Text->SetText(texts.title1);
  _title2Text->SetText(texts.title2);
  _discountText->SetText(texts.value);
  _descriptionText->SetText(texts.description);
  _tiersText->SetText(texts.tiers);
  _icon->SetSprite(texts.picture);
  _buttonText->SetText(texts.button);
  _countDown->CountTo(_offer->finishDate, {.ended = [this] { App::ScreenManager()->Close(this); }});
}

void OfferDiscountWindow::OnClick() {
  App::ScreenManager()->Close(this);
  const auto bar = ui::Get<GarageBottonBar>();
  // Only TANK leads to the tank store; all other types open the customs window.
  _offer->Type() == SpecialOfferType::TANK ? bar->ShowTankStore() : bar->InterCustomWindow();
}

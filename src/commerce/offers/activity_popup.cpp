/*
 * Fills the banner from one offer's texts, picture and finish date, and shows it if the given page
 * is active and not being dismissed. RefreshDiscount does the filling, and ShowOver adds the check
 * and the display. When the countdown ends, the banner hides itself and the upgrade list, if one
 * is found, is refreshed.
 */
#include "commerce/offers/activity_popup.h"

#include "commerce/offers/popups/offer_discount_window.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "metagame/records/store/special_offer.h"
#include "ui/screens/keys.h"
#include "ui/theme.h"
#include "ui/window.h"

REGISTER_COMPONENT(ActivityPopup);

void ActivityPopup::ShowOver(const GameScreen::Window& page,
                             const HandlerResponses::SpecialRemoteOffer& offer) {
  if (!page.ActiveInHierarchy() || page.Dismissing()) return;
  RefreshDiscount(offer);
  // RefreshDiscount leaves the banner hidden, so this has to come after it.
  SetActive(true);
}

void ActivityPopup::RefreshDiscount(const HandlerResponses::SpecialRemoteOffer& offer) {
  ClearDiscountInfo();
  const DiscountTexts texts = TextsOf(offer);
  _titleText->SetText(texts.Title());
  _typeText->SetText(texts.type);
  _tierRangeText->SetText(texts.tiers);
  _icon->SetSprite(texts.picture);
  _valueText->SetText(texts.value);
  _outline->SetColor(offer.Type() == HandlerResponses::SpecialOfferType::UPGRADE
                         ? ui::Theme::kOrange
                         : ui::Theme::kBlue);
  _countDown->CountTo(offer.finishDate, {.ended = [this] {
                        ClearDiscountInfo();
                        // Shows the normal prices again.
                        if (const auto upgrades = ui::Find<UpgradeListWindow>())
                          upgrades->RefreshList();
                      }});
}

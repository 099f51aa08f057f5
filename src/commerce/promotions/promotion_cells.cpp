// The carousel's cells of the store's promotions, and of the discounts that the server has given
// the player.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/promotions/discount_offer_popup.h"
#include "commerce/promotions/discount_offers_controller.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

// A popup already on top is not appended a second time; then only the sound is played.
void ShowPromotion(DiscountOfferPopup& popup) {
  ui::Sounds().PlayPopUpOpen();
  if (!App::ScreenManager()->IsOnTop(&popup)) App::ScreenManager()->AppendWindow(&popup);
}

// Builds the cells anew from the table on each call. A promotion for which FaceOf gives nothing
// gets no cell, so the result may be empty.
std::vector<OfferCellData> PromotionCells() {
  constexpr std::pair<ButtomPriority, UniqueId (*)()> kKinds[] = {
      {ButtomPriority::SoftDouble, DoubleActivityController::SoftCurrencyDoubleUniqueId},
      {ButtomPriority::HardDouble, DoubleActivityController::HardCurrencyDoubleUniqueId},
      {ButtomPriority::AmmoDouble, DoubleActivityController::AmmoCurrencyDoubleUniqueId},
      {ButtomPriority::ChestDouble, DoubleActivityController::ChestCurrencyDoubleUniqueId}};
  std::vector<OfferCellData> cells;
  for (const auto& [priority, idOf] : kKinds) {
    const UniqueId id = idOf();
    const auto promotion = DiscountOfferPopup::FaceOf(id);
    if (!promotion) continue;
    // The cell keeps only the id and sets the popup up at the click. If the setup then returns
    // false, for instance because the cell has outlived its promotion, the click does nothing.
    const auto open = [id] {
      const auto popup = ui::Get<DiscountOfferPopup>();
      if (popup->SetupDoubleActivityEndDate(id)) ShowPromotion(*popup);
    };
    cells.push_back({.priority = priority,
                     .id = id,
                     .title = promotion->title,
                     .icons = {promotion->icon},
                     .end = promotion->end,
                     .open = open,
                     .note = promotion->note});
  }
  return cells;
}

std::vector<OfferCellData> GivenDiscountCells() {
  const auto offer = DiscountOffersController::PresentOffer();
  // The cell below reads the offer's id without a check of its own, so an empty look must also
  // cover the case without an offer.
  const auto look = DiscountOfferPopup::FaceOf(offer.get());
  if (!look) return {};
  // The captured pointer shares ownership, so the offer lives as long as the cell that can open
  // it.
  const auto open = [offer] {
    const auto popup = ui::Get<DiscountOfferPopup>();
    if (popup->SetUp(offer)) ShowPromotion(*popup);
  };
  return {{.priority = ButtomPriority::DiscountOffers,
           .id = offer->UniqueId,
           .title = look->title,
           .icons = {look->icon},
           .end = look->end,
           .open = open,
           .note = look->note}};
}

// Pairs the builder with the events that make its cells outdated. DoubleActivityController raises
// these four when a promotion starts or ends, so a new row in kKinds also needs its event here.
const OfferCells kPromotionCells(PromotionCells, [](const OfferCells::Follow& follow) {
  auto& promotions = App::Get<DoubleActivityController>();
  follow(promotions.HardDoubleChanged);
  follow(promotions.SoftDoubleChanged);
  follow(promotions.AmmoDoubleChanged);
  follow(promotions.ChestDoubleChanged);
});
// Refreshed covers this cell alone; the four currency promotions do not depend on it.
const OfferCells kGivenDiscountCells(GivenDiscountCells, [](const OfferCells::Follow& follow) {
  follow(App::Get<DiscountOffersController>().Refreshed);
});

}  // namespace

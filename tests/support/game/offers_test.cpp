/*
 * Moves a test into the time of an offer and finds that offer where the player would see it. The
 * start comes from the schedules in the local server's content; after sign-in, the offer is found
 * by the title on its cell or card. The rows for the table of offers are gathered here too, in one
 * list that the whole program shares.
 */
#include "support/game/offers_test.h"

#include "commerce/offer_carousel/multiple_offers_button.h"
#include "commerce/store/offers/offer_card.h"
#include "commerce/store/window/store_window.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/events/event_system.h"
#include "garage/right_panel/garage_right_panel.h"
#include "local_server/economy/offers.h"
#include "ui/popups/popup_builder.h"

namespace {

// The cast is to a reference, so it throws if the row of offers holds another kind of button.
MultipleOffersButton& Carousel() {
  return dynamic_cast<MultipleOffersButton&>(
      *ui::Get<GarageRightPanel>()->ButtonOf(RightBarRow::Offers));
}

}  // namespace

// The added hour puts the test inside the offer: if it starts in 3 hours, the result is 4 hours.
// An unknown name throws, so a misspelt row does not pass for an offer that is absent.
TimeSpan OffersTest::Until(const std::string& file, const std::string& offer) {
  std::optional<TimeSpan> wait;
  server->Transact([&](LocalServer::Transaction& transaction) {
    for (const auto& content : LocalServer::OffersOfType(file)) {
      if (content.name == offer)
        wait = content.schedule.Next(transaction.now).start - transaction.now;
    }
  });
  if (!wait) throw ArgumentError(fmt::format("{} has no offer {}", file, offer));
  return *wait + TimeSpan::FromHours(1);
}

void OffersTest::EnterDuring(const std::string& file, const std::string& offer,
                             LocalServer::ReadyPlayer player) {
  // Time passes before the sign-in, so the offer has already begun when the client first loads.
  PassTime(Until(file, offer));
  Enter(player);
}

bool OffersTest::CarouselHas(const std::string& title) {
  return PlayUntil(
      [&] {
        return Carousel().CanShow() &&
               std::ranges::count(Carousel().OffersData(), title, &OfferCellData::title) > 0;
      },
      5);
}

std::string OffersTest::CellTitles() {
  std::string titles;
  for (const OfferCellData& cell : Carousel().OffersData()) titles += cell.title + ", ";
  return titles;
}

void OffersTest::TapCell(const std::string& title) {
  // With 3 cells this looks 4 times and moves the carousel on after each look without a match.
  for (size_t i = 0; i <= Carousel().OffersData().size(); ++i) {
    for (auto* cell : Carousel().Object().GetComponentsInChildren<SingleOfferCellView>()) {
      if (ui.TextOf(cell, "_title") != title) continue;
      EventSystem::Tap(cell->Object());
      return ui.Settle();
    }
    Carousel().GoToNextOffer();
    Wait(0.5);
  }
  ADD_FAILURE() << "No cell is titled " << title;
}

OfferCard& OffersTest::StoreCard(const std::string& title) {
  const auto store = ui::Get<StoreWindow>();
  if (!store->ActiveInHierarchy()) Stack().ShowScreen(Screens::Store);
  ui.Settle();
  // The deal of the day is sold among the gems.
  for (const PackCategory tab : {PackCategory::Offers, PackCategory::HardCurrency}) {
    store->GotoTab(tab);
    Wait(1);
    // Case is ignored here, whereas the carousel's titles must match exactly.
    for (OfferCard* card : store->Object().GetComponentsInChildren<OfferCard>())
      if (EqualsIgnoringCase(ui.TextOf(card, "_title"), title)) return *card;
  }
  throw ArgumentError("The store has no offer " + title);
}

void PrintTo(const OfferRow& row, std::ostream* out) { *out << row.name; }

OfferRows::OfferRows(std::vector<OfferRow> rows) {
  std::ranges::move(rows, std::back_inserter(All()));
}

std::vector<OfferRow>& OfferRows::All() {
  // A static inside the function is built at the first call, so global tables in several files can
  // add their rows whatever the order in which they are initialised.
  static std::vector<OfferRow> rows;
  return rows;
}

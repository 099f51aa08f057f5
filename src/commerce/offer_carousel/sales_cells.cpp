// The cells of the remote offers and of the discounts.
#include "app/services.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/popups/offer_discount_window.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/packs/remote_offer_data.h"
#include "metagame/records/store/special_offer.h"
#include "ui/screen_manager.h"

namespace {

constexpr size_t kMostIcons = 3;
// For offers without a colour of their own. Neighbours get different ones.
constexpr Color kOfferColors[] = {Color::Rgb(0x3F6FB0), Color::Rgb(0x8A4FA8), Color::Rgb(0xA8642F),
                                  Color::Rgb(0x2F8A70)};

std::vector<Asset<Sprite>> IconsOf(const Def<RemoteOfferData>& offer, const StoreOffer& shown) {
  if (offer->ButtonIcon()) return {offer->ButtonIcon()};
  std::vector<Asset<Sprite>> icons;
  for (const OfferPrize& prize : DescribePrizes(shown))
    if (icons.size() < kMostIcons) icons.push_back(prize.picture);
  return icons;
}

std::vector<OfferCellData> RemoteOfferCells() {
  std::vector<OfferCellData> cells;
  for (const Def<RemoteOfferData>& offer : App::Get<SpecialOfferController>().OffersOnSale()) {
    const StoreOffer shown = StoreOfferOf(offer);
    const std::string title = offer->TitleForButton();
    cells.push_back({.priority = ButtomPriority::LimitedTimeOffer,
                     .id = offer->UniqueId(),
                     .title = title.empty() ? shown.Title() : title,
                     .icons = IconsOf(offer, shown),
                     .end = offer->End(),
                     .open = [shown] { SpecialOfferPopupWindow::Open(shown); },
                     .note = shown.bonusPercent > 0 ? fmt::format("+{}%", shown.bonusPercent) : "",
                     .color = offer->ButtonBgColor().value_or(
                         kOfferColors[cells.size() % std::size(kOfferColors)]),
                     .isNew = offer->Views() == 0});
  }
  return cells;
}

std::vector<OfferCellData> DiscountCells() {
  std::vector<OfferCellData> cells;
  for (const auto& offer : App::SpecialRemoteOfferManager().ActiveDiscountOffers()) {
    const DiscountTexts texts = TextsOf(*offer);
    const auto open = [offer] {
      const auto window = ui::Get<OfferDiscountWindow>();
      window->Setup(offer);
      if (!App::ScreenManager()->IsOnTop(window)) App::ScreenManager()->AppendWindow(window);
    };
    cells.push_back({.priority = ButtomPriority::Discount,
                     .id = offer->id,
                     .title = texts.Title(),
                     .icons = {texts.picture},
                     .end = offer->finishDate,
                     .open = open,
                     .note = texts.value});
  }
  return cells;
}

const OfferCells kRemoteOfferCells(RemoteOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::RemoteOffersManager().OffersRefreshed);
  follow(App::Get<SpecialOfferController>().OfferBought);
});
const OfferCells kDiscountCells(DiscountCells, [](const OfferCells::Follow& follow) {
  follow(App::SpecialRemoteOfferManager().DiscountsOfferRefreshed);
});

}  // namespace

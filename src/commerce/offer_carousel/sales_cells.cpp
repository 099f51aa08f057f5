// The cells of the remote offers and of the discounts.
#include "app/services.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/popups/offer_discount_window.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "core/random/random_generator.h"
#include "data/packs/remote_offer_data.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/store/special_offer.h"
#include "ui/screen_manager.h"

namespace {

constexpr Color kDynamicOfferBgColors[] = {Color::Rgb(0x3F6FB0), Color::Rgb(0x8A4FA8),
                                           Color::Rgb(0xA8642F), Color::Rgb(0x2F8A70)};

// Lives in a Service because the cells are collected again and again: chosen keeps the colour of
// an offer the same each time, and used holds the indices drawn in the present round.
struct DynamicOfferColors {
  std::map<UniqueId, Color> chosen;
  std::vector<int> used;
};

// The colour of an offer that has none of its own. It is drawn once, and comes again when the
// others have had their turn.
Color GetDynamicOfferBgColor(UniqueId offer) {
  constexpr int kColors = std::size(kDynamicOfferBgColors), kMostDraws = 10;
  auto& [chosen, used] = Service<DynamicOfferColors>();
  if (const auto known = chosen.find(offer); known != chosen.end()) return known->second;
  int drawn = 0;
  // Draws until an index comes that this round has not used, but ten times at most. With 0, 1 and
  // 3 used it waits for 2; if that does not come, the last draw stands and a colour is repeated.
  for (int draw = 0; draw < kMostDraws; ++draw) {
    drawn = Framework::RandomGenerator::Global().Range(0, kColors);
    if (!std::ranges::count(used, drawn)) break;
  }
  // With four colours the fourth offer ends the round: used holds three indices, 3 + 1 reaches 4,
  // and the list is emptied. The fifth offer may then get any colour.
  if (used.size() + 1 >= kColors)
    used.clear();
  else
    used.push_back(drawn);
  return chosen[offer] = kDynamicOfferBgColors[drawn];
}

// Pictures of what is in the offer's pack. Things that are worn, and shells, come only while there
// are few others.
std::vector<Asset<Sprite>> GetDynamicOfferIcons(const StoreOffer& offer) {
  using enum PassportUtil::PassportRewardItemType;
  constexpr size_t kEnough = 3;
  std::vector<Asset<Sprite>> icons;
  const std::vector<PassportUtil::RewardEntry> goods = Rewards::EntriesOf(offer.Goods());
  // The order of this list is the order of the icons, whatever the order of the goods.
  for (const auto kind : {Patterns, Decals, Drone, Trail, HardCurrency, SoftCurrency, Score,
                          TankShredCurrency, TankToken, Ammos, Chests}) {
    for (const PassportUtil::RewardEntry& entry : goods) {
      if (entry.kind != kind) continue;
      icons.push_back(Rewards::LookOf(entry).picture);
      // One picture stands for a whole kind, except that each tank token brings its own, as the
      // tokens may be for different tanks.
      if (kind != TankToken) break;
    }
    const bool isLimited =
        kind == Patterns || kind == Decals || kind == Drone || kind == Trail || kind == Ammos;
    if (isLimited && icons.size() >= kEnough) break;
  }
  // Goods of none of these kinds leave the list empty, and the offer's own picture then fills the
  // cell.
  if (icons.empty()) icons.push_back(offer.Picture());
  return icons;
}

// Gives a cell for each remote offer on sale. What the offer sets for its button goes first; a
// missing title, icon or colour is derived from its contents or drawn.
std::vector<OfferCellData> RemoteOfferCells() {
  std::vector<OfferCellData> cells;
  for (const Def<RemoteOfferData>& offer : App::Get<SpecialOfferController>().OffersOnSale()) {
    const StoreOffer shown = StoreOfferOf(offer);
    const std::string title = offer->TitleForButton();
    // A colour is drawn only when the offer has none, so offers with their own do not use up the
    // round. A bonus of 40 gives the note "+40%", and a bonus of 0 gives no note.
    cells.push_back({.priority = ButtomPriority::LimitedTimeOffer,
                     .id = offer->UniqueId(),
                     .title = title.empty() ? shown.Title() : title,
                     .icons = offer->ButtonIcon() ? std::vector{offer->ButtonIcon()}
                                                  : GetDynamicOfferIcons(shown),
                     .end = offer->End(),
                     .open = [shown] { SpecialOfferPopupWindow::Open(shown); },
                     .note = shown.bonusPercent > 0 ? fmt::format("+{}%", shown.bonusPercent) : "",
                     .color = offer->ButtonBgColor() ? *offer->ButtonBgColor()
                                                     : GetDynamicOfferBgColor(offer->UniqueId()),
                     .isNew = offer->Views() == 0,
                     .start = offer->Start(),
                     .offerAmount = offer->TotalQuantity(),
                     .maxUses = offer->MaxUses(),
                     .remainingUses = shown.RemainingUses()});
  }
  return cells;
}

// Gives a cell for each active discount. The title, the picture and the note all come from the
// texts derived from the offer, and no stock or colour is set.
std::vector<OfferCellData> DiscountCells() {
  std::vector<OfferCellData> cells;
  for (const auto& offer : App::SpecialRemoteOfferManager().ActiveDiscountOffers()) {
    const DiscountTexts texts = TextsOf(*offer);
    // The window is filled even when it is on top already, so it shows the tapped discount; only
    // the appending is skipped then.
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

// Either event has the cells collected again: a new list of offers, or an update from the
// controller that names those on sale.
const OfferCells kRemoteOfferCells(RemoteOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::RemoteOffersManager().OffersRefreshed);
  follow(App::Get<SpecialOfferController>().OfferPopupUpdated);
});
const OfferCells kDiscountCells(DiscountCells, [](const OfferCells::Follow& follow) {
  follow(App::SpecialRemoteOfferManager().DiscountsOfferRefreshed);
  follow(App::Get<SpecialRemoteOfferController>().OfferPopupUpdated);
});

}  // namespace

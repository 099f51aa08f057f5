// The cells of the offers that have a popup of their own: tanks, the player's own offers, streaks
// and conjoined offers.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offer_carousel/chosen_offers.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "commerce/offers/popups/military_rank_offer_pop_up_window.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/offers/popups/tier_offer_pop_up_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/streak/offer_streak_popup.h"
#include "commerce/offers/streak/streak_sales.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/purchase_analytics.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/packs/string_image_dict.h"
#include "data/tanks/tank_data.h"
#include "data/themes/conjoined_offer_box_tank_ui_data.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::ConjoinedType;

// HasFought compares with >=, so streaks appear from the second battle on and tier offers from the
// fifth.
constexpr int kBattlesBeforeStreaks = 2, kBattlesBeforeTierOffers = 5;

bool HasFought(int battles) { return App::UserProfile().Stats().Battles >= battles; }

// A null popup is ignored, and one that is on top already is not appended again, so a second tap
// does not stack the same window twice.
void OpenOfferPopup(GameScreen::Window* popup) {
  if (popup && !App::ScreenManager()->IsOnTop(popup)) App::ScreenManager()->AppendNewWindow(popup);
}

// Fills what these kinds have in common. A tank's name goes before the offer's own title. Flags,
// tier, stock and the expired callback keep their defaults, and callers set them afterwards on the
// cell that they have just added.
OfferCellData CellOf(ButtomPriority priority, const StoreOffer& offer, std::function<void()> open) {
  return {.priority = priority,
          .id = offer.id,
          .title = offer.Tank() ? offer.Tank()->Title() : offer.Title(),
          .icons = {offer.Picture()},
          .end = offer.end,
          .open = std::move(open),
          .note = offer.Badge()};
}

// Gives a cell for each tank offer that the controller has on sale. The tap callback holds its own
// copy of the offer, as it runs long after this loop has ended.
std::vector<OfferCellData> TankOfferCells() {
  std::vector<OfferCellData> cells;
  for (const Def<RemoteOfferData>& tank : App::Get<SpecialOfferController>().TankOffersOnSale()) {
    const StoreOffer offer = StoreOfferOf(tank, StoreOffer::Kind::Tank);
    cells.push_back(CellOf(ButtomPriority::TankOffer, offer,
                           [offer] { SpecialOfferPopupWindow::Open(offer); }));
    // The mark for a new offer depends on whether this offer's id was showed before, so it is
    // worked out again each time the cells are collected.
    cells.back().isNew = !SpecialOfferController::TankOfferShowed(offer.id);
    cells.back().tier = offer.Tank() ? offer.Tank()->Tier() : 0;
    // A cell has no stock by default, as its offerAmount is -1. These values turn the stock on,
    // with the offer's start as the point from which it melts away.
    cells.back().start = tank->Start();
    cells.back().offerAmount = tank->TotalQuantity();
    cells.back().maxUses = tank->MaxUses();
    cells.back().remainingUses = 1;
  }
  return cells;
}

// Gives a cell for each full level pack that may be displayed now. The controller supplies the
// start, and the end is derived from it here.
std::vector<OfferCellData> FullLevelTankCells() {
  std::vector<OfferCellData> cells;
  const auto& tanks = App::Get<FullLevelTankController>();
  for (const auto& offer : tanks.OtherTankFullLevelPackTrigger()) {
    // CanDisplay answers with the start of the offer, or with nothing when the offer is not to be
    // displayed, so one call both filters and dates it.
    const auto start = tanks.CanDisplay(offer);
    if (!start) continue;
    // Setup can refuse the offer, and then no window opens. The popup is fetched at the tap and
    // not while the cells are collected, so collecting them stays free of windows.
    const auto open = [offer] {
      const auto popup = ui::Get<FullLevelTankPopup>();
      if (popup->Setup(offer)) OpenOfferPopup(popup.Get());
    };
    // The end is the start plus the offer's duration: a start at 12:00 with a duration of two
    // hours ends at 14:00.
    cells.push_back(CellOf(ButtomPriority::FullLevelTank,
                           {.kind = StoreOffer::Kind::FullLevel,
                            .id = offer.Pack->UniqueId(),
                            .pack = offer.Pack,
                            .end = *start + offer.Duration,
                            .bonusPercent = offer.Pack->PreferentialRate()},
                           open));
    // The pack need not hold a tank, and the tank's data may be missing. Each link is tested
    // before the next is read, and a gap anywhere leaves requiresVip false.
    const auto tank = offer.Pack->FirstFactory<TankFactoryData>();
    cells.back().requiresVip =
        tank && tank->Info()._tankData && tank->Info()._tankData->RequiresPremium();
  }
  return cells;
}

// Gives a cell for each chosen pack offer, but none at all before the player has fought enough
// battles.
std::vector<OfferCellData> TierOfferCells() {
  std::vector<OfferCellData> cells;
  if (!HasFought(kBattlesBeforeTierOffers)) return cells;
  for (const auto& offer : ChosenPackOffers()) {
    const Def<PackItemData> pack = App::Packs().Get(offer.packId);
    // An offer can name a pack that the catalogue does not have. It is left out, since the title,
    // the picture and the popup all need the pack.
    if (!pack) continue;
    // The pack item is created anew at each tap. The showing is reported to analytics after the
    // window has been handed to the screen manager.
    const auto open = [pack, offer] {
      const auto popup = ui::Get<TierOfferPopUpWindow>();
      popup->Setup(*pack->CreatePackItem());
      OpenOfferPopup(popup.Get());
      Analytics::TierOfferPopUpShow(Analytics::TierOfferOf(offer), false);
    };
    // An offer without an end date gets an unset one, which All does not filter out, so its cell
    // stays for as long as the offer is among the chosen ones.
    cells.push_back(CellOf(ButtomPriority::TierOffer,
                           {.kind = StoreOffer::Kind::Tier,
                            .id = offer.packId,
                            .pack = pack,
                            .end = offer.EndDate().value_or(DateTime())},
                           open));
    // Deletes the stored date, so that the next offer of this pack can open its popup.
    cells.back().expired = [offer] { DateTimeRecorder::SaveUserOffer(offer, DateTime()); };
  }
  return cells;
}

// Gives a cell for each active rank offer. The offer holds only the pack's id and its start;
// everything else comes from the pack.
std::vector<OfferCellData> RankOfferCells() {
  std::vector<OfferCellData> cells;
  for (const auto& offer : App::UserOffersManager().MilitaryRankActiveOffers()) {
    const Def<PackItemData> pack = App::Packs().Get(offer.packId);
    const auto open = [pack] {
      const auto popup = ui::Get<MilitaryRankOfferPopUpWindow>();
      popup->Setup(*pack->CreatePackItem());
      OpenOfferPopup(popup.Get());
    };
    // The time is counted from the offer's own start, not from now, so collecting the cells again
    // does not prolong it.
    cells.push_back(CellOf(ButtomPriority::MilitaryRank,
                           {.kind = StoreOffer::Kind::MilitaryRank,
                            .id = offer.packId,
                            .pack = pack,
                            .end = *offer.startsAt + pack->ExpirationTime()},
                           open));
  }
  return cells;
}

// Gives one cell or none, as the manager has at most one active offer.
std::vector<OfferCellData> WarAidCells() {
  const auto offer = App::WarAidManager().ActiveOffer();
  if (!offer) return {};
  const Def<PackItemData> pack = App::Packs().Get(offer->packId);
  // The callback keeps only the id and asks the manager for the popup at the tap. The offer is
  // marked as viewed first, whether or not a popup is found; OpenOfferPopup passes over a missing
  // one.
  const auto open = [id = offer->packId] {
    App::WarAidManager().SetAlreadyViewed(id);
    OpenOfferPopup(App::WarAidManager().GetWarAidPooupById(id));
  };
  // CellOf puts the offer's badge into the note, and the worth of the pack replaces it below.
  OfferCellData cell = CellOf(ButtomPriority::WarAid,
                              {.kind = StoreOffer::Kind::WarAid,
                               .id = offer->packId,
                               .pack = pack,
                               .end = *offer->startsAt + pack->ExpirationTime()},
                              open);
  cell.note = fmt::format("×{}", StoreOffer::kWorthOfWarAid);  // A text would hide the title.
  cell.isNew = App::WarAidManager().HasNotifition();
  return {cell};
}

// Gives a cell for each active streak whose final prize is still to be collected. These cells
// share the priority of the remote offers, so All mixes the two kinds by id.
std::vector<OfferCellData> StreakCells() {
  std::vector<OfferCellData> cells;
  if (!HasFought(kBattlesBeforeStreaks)) return cells;
  for (const auto& streak : App::RemoteOffersManager().ActiveOfferStreakEvents()) {
    if (streak->collectedFinalPrize) continue;
    Asset<Sprite> icon = App::OffesIconsDict().GetSprite(streak->buttonIconKey);
    const auto prizes = App::LooksOfStreakPrize(streak->rewards);
    // The icon is the streak's own if its key finds one, or else the picture of the first prize.
    // The box is for a streak without prizes, and the test for emptiness must come before front().
    if (!icon) icon = prizes.empty() ? "sprites/boxes/supplies1" : prizes.front().picture;
    // The note shows the progress: two bought of five gives "2/5". It is fixed when the cells are
    // collected, so a purchase shows only after the next collection.
    cells.push_back({.priority = ButtomPriority::LimitedTimeOffer,
                     .id = streak->id,
                     .title = LocalizationKey(streak->name).GetLocalized(),
                     .icons = {icon},
                     .end = streak->endDate,
                     .open =
                         [streak] {
                           const auto popup = ui::Get<OfferStreakPopup>();
                           popup->Setup(streak);
                           OpenOfferPopup(popup.Get());
                         },
                     .note = fmt::format("{}/{}", streak->BoughtCount(), streak->totalOffers)});
  }
  return cells;
}

// Gives at most two cells, one for each type of conjoined offer. The local function add does the
// work for both.
std::vector<OfferCellData> ConjoinedCells() {
  std::vector<OfferCellData> cells;
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  // The tap callback keeps a reference to the screen key, not a copy. Pass only keys that outlive
  // the cells, never a temporary.
  const auto add = [&](ConjoinedType type, const ui::ScreenKey& screen, ButtomPriority priority) {
    // The record is looked up only while the offer is running. Otherwise it is null and the type
    // gets no cell.
    const auto* record =
        offers.ConjoinedOfferRunningData(type) ? offers.TryGetValueDate(type) : nullptr;
    if (!record) return;
    // Only the first box is searched for a tank, which then lends the cell its picture.
    const auto boxes = offers.ConjoinedOffersClaimGiftListData(type);
    const auto tank = boxes.empty() ? nullptr : boxes.front()->FirstFactory<TankFactoryData>();
    const auto theme = App::BuyThreeGetOneFree(record->theme);
    // The choice goes from the tank's thumbnail to the sprite of the theme and then to a plain
    // box, so neither a tank nor a theme is required.
    const Asset<Sprite> icon = tank && tank->Info()._tankData ? tank->Info()._tankData->Thumbnail()
                               : theme                        ? theme->mainInterfaceEntrySprite
                                                              : "sprites/boxes/supplies1";
    // The title comes from the theme when there is one, with the record's title handed over as the
    // default. The note reads "3+1" while the free box is locked and changes to the word for free
    // once it is not.
    cells.push_back({.priority = priority,
                     .id = record->id,
                     .title = theme ? theme->mainInterfaceEntryKey.GetLocalized(record->Title())
                                    : record->Title(),
                     .icons = {icon},
                     .end = record->finishDate,
                     .open = [&screen] { App::ScreenManager()->ShowScreen(screen); },
                     .note = offers.ConjoinedOfferFreeIsLocked(type)
                                 ? "3+1"
                                 : LocalizationKey("kit.free").GetLocalized()});
  };
  // The order of these two calls does not decide the order on screen. All sorts by priority, which
  // puts ConjoinedOffers near the front and ConjoinedOffersTank last.
  add(ConjoinedType::Activity, Screens::ConjoinedBoxes, ButtomPriority::ConjoinedOffers);
  add(ConjoinedType::Common, Screens::ConjoinedTank, ButtomPriority::ConjoinedOffersTank);
  return cells;
}

// Both arguments are plain function pointers, so the lambda cannot capture anything. Constructing
// the object only registers them; the managers are first touched when FollowAll or All runs, not
// while static objects are being built.
const OfferCells kTankOfferCells(TankOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::RemoteOffersManager().TankOfferRefreshed);
  follow(App::Get<SpecialOfferController>().TankOfferPopupUpdated);
});
const OfferCells kFullLevelTankCells(FullLevelTankCells, [](const OfferCells::Follow& follow) {
  follow(App::Get<FullLevelTankController>().OffersRefreshed);
});
// A purchase has an event of its own here, so the cells are collected again after it as well as
// after a refresh of the offers.
const OfferCells kTierOfferCells(TierOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::UserOffersManager().OffersRefreshed);
  follow(App::UserOffersManager().TierOfferBought);
});
const OfferCells kRankOfferCells(RankOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::UserOffersManager().MilitaryRankOffersRefreshed);
  follow(App::UserOffersManager().MilitaryRankOfferRefreshed);
});
const OfferCells kWarAidCells(WarAidCells, [](const OfferCells::Follow& follow) {
  follow(App::WarAidManager().OffersRefreshed);
});
// The same event also drives the cells of the remote offers, so one refresh concerns both kinds.
const OfferCells kStreakCells(StreakCells, [](const OfferCells::Follow& follow) {
  follow(App::RemoteOffersManager().OffersRefreshed);
});
const OfferCells kConjoinedCells(ConjoinedCells, [](const OfferCells::Follow& follow) {
  follow(App::RemoteOffersManager().BuyThreeFreeOne);
});

}  // namespace

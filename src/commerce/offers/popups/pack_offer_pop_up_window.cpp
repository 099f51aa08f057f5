/*
 * Fills the popup of a pack tied to a rank and the popup of the daily deal. Init stores the pack's
 * end time at its first call and reads it back later, so that further calls continue the same
 * countdown. The daily deal compares its offer with the current deal at each showing and takes
 * over the fresh data before it opens.
 */
#include "commerce/offers/popups/pack_offer_pop_up_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "commerce/offers/offers_stats.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(PackOfferPopUpWindow);
REGISTER_COMPONENT(DailyDealOfferPopUpWindow);

namespace {

// The value of the pack compared to its price. If it is more than double, the text is a factor
// instead of a percentage.
std::string WorthOf(int percentageOff) {
  // The division drops the remainder, so 250 gives a factor of 2. Zero or less gives no text.
  if (percentageOff <= 0) return "";
  return percentageOff > 100 ? LocalizationKey("store.timesValue").GetLocalized(percentageOff / 100)
                             : fmt::format("-{}%", percentageOff);
}

}  // namespace

void PackOfferPopUpWindow::Init(const Def<PackItemData>& pack) {
  const std::string key = OffersStatsController::EndKeyOf(*pack);
  Settings& settings = Service<Settings>();
  auto end = DateTime::Parse(settings.GetString(key));
  // A stored text that doesn't parse counts as a first call. The end is saved at once, so a
  // restart can't begin the countdown again.
  if (!end) {
    end = App::ServerTime() + pack->ExpirationTime();
    settings.SetString(key, end->ToString());
    settings.Save();
  }
  const bool isSmall = pack->Category() == PackCategory::SmallRankOffers;
  SetExitValidation(isSmall);
  Setup({.kind = isSmall ? StoreOffer::Kind::SmallRank : StoreOffer::Kind::Tier,
         .id = pack->UniqueId(),
         .pack = pack,
         .end = *end});

  // A pack that unlocks no rank shows the rank of score 0.
  const Def<RankData> rank =
      pack->UnlockedRank() ? pack->UnlockedRank() : App::Ranks().GetByScore(0);
  _rankImage->SetSprite(rank->Sprite());
  _rankTitle->SetText(rank->Title());
  _offPercentage->Show(WorthOf(pack->PercentageOff()));
  const Def<TankData> tank = Offer().Tank();
  ui::ShowOrHide(*_tankPower,
                 tank ? LocalizationKey("offers.pack.power")
                            .GetLocalized(Format("{0:N0}", UIAttributes::MaxTankPower(
                                                               tank->Mass(), *tank->CreateItem())))
                      : "");
}

void DailyDealOfferPopUpWindow::Show() {
  const auto deal = CollectDailyDeal();
  // A deal that is gone or has been replaced closes the window before the base class can show it,
  // so no view is counted.
  if (!deal || deal->id != Offer().id) return App::ScreenManager()->Close(this);
  Setup(*deal);
  DynamicOfferPopupWindow::Show();
}

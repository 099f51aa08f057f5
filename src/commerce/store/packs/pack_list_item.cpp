/*
 * Fills the cards of offer packs and bundles. For an offer pack, Setup draws the title, rank and
 * discount, then ShowTank adds the tank's lines and StartExpiry starts the countdown from an end
 * time kept in the settings. Buy hands the pack to App::Purchase. Expiry and a completed purchase
 * are reported as events with the pack's id, which the window that lists the card can use to
 * remove it.
 */
#include "commerce/store/packs/pack_list_item.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/orders/purchase.h"
#include "data/packs/change_factories.h"
#include "data/progress/medal_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"

REGISTER_COMPONENT(PackListItem);
REGISTER_COMPONENT(BundleListItem);

void PackListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey&) {
  StoreListItem::Setup(std::move(item));
  SetDiscountIcon(
      false, _item->Category() == PackCategory::Offers ? _item->HardCurrencyReward() : 0, false);
  // A pack that unlocks no rank shows the one for score 0, so that the image has a rank to draw.
  const Def<RankData> rank =
      _item->UnlockedRank() ? _item->UnlockedRank() : App::Ranks().GetByScore(0);
  _title->SetText(UserOffersManager::OfferTitle(*_item));
  _rankImage->SetSprite(rank->Sprite());

  const int percent = _item->Data()->PercentageOff();
  // Above 100 the ribbon shows a multiple, rounded down by the integer division: 250 gives 2.
  // Exactly 100 is still shown as a percentage.
  if (percent > 100)
    _offRibbon->Show(LocalizationKey("store.timesValue").GetLocalized(percent / 100));
  else
    _offRibbon->ShowPercent(percent);
  ShowTank();
  StartExpiry();
}

void PackListItem::ShowTank() {
  const auto tank = _item->FirstTankReward();
  ui::ShowOrHide(*_tankTitle, tank ? tank->Data()->Title() : "");
  ui::ShowOrHide(
      *_tankPower,
      tank ? LocalizationKey("store.power")
                 .GetLocalized(Format("{0:N0}", UIAttributes::MaxTankPower(tank->Mass(), *tank)))
           : "");
}

void PackListItem::StartExpiry() {
  Settings& settings = Service<Settings>();
  const std::string key = OffersStatsController::EndKeyOf(*_item->Data());
  const auto stored = DateTime::Parse(settings.GetString(key, "NOT-SET"));
  // The first showing fixes the end, and later ones read it back. A pack that lasts 24 hours and
  // is first shown on Monday noon ends on Tuesday noon, however often its card is built. The
  // default text stands for no date, so parsing it yields no value and leads here.
  const DateTime end = stored ? *stored : App::ServerTime() + _item->ExpirationTime();
  if (!stored) {
    settings.SetString(key, end.ToString());
    settings.Save();
  }

  // A tank that needs a league's medal is on offer only until the league starts anew.
  const auto tank = _item->FirstTankReward();
  const bool needsMedal =
      tank && std::ranges::any_of(tank->Data()->MedalsRequirements(), &MedalData::ResetByLeague);
  // With five hours left and a reset in two, the text says two hours; after the reset it says
  // zero, not a negative time. The cap affects the text alone, and `end` stays as it is. The reset
  // time is read anew at each call, whereas `needsMedal` is fixed here.
  const auto format = [needsMedal](TimeSpan left) {
    const TimeSpan toReset = App::UserProfile().NextLeagueReset() - App::ServerTime();
    return Utils::FormatTimeSpanShorter(
        needsMedal ? std::min(left, std::max(toReset, TimeSpan::Zero())) : left);
  };
  _expirationTime->CountTo(
      end, {.format = format, .ended = [this] { EventPackExpired.Raise(_item->UniqueId()); }});
}

void PackListItem::Buy() {
  if (!_item) return;
  Log::Debug("PackListItem BuyItemTask currency={}", EnumName(_item->StoreInfo().Currency()));
  // The id is copied now, so that the event names the pack that was bought even if the card has
  // been given another one since.
  const auto paid = [this, id = _item->UniqueId()](const OrderPtr& order) {
    PurchaseResult.Raise(order);
    if (order->State() != OrderState::Claimed) return;
    // Raised from the callback of ShowSuccess and not directly, because PackagesWindow answers
    // this event by destroying the card.
    ShowSuccess(IsIapBuyable ? 1 : 0, [this, id] { EventPackBought.Raise(id); });
  };
  App::Purchase(this, {.item = _item->Data()->CreatePackItem(),
                       .currency = _item->StoreInfo().Currency(),
                       .ask = Ask::Never,
                       .source = "PackListItem",
                       .paid = paid,
                       .failed = [this](const OrderPtr& order) { PurchaseResult.Raise(order); }});
}

void BundleListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey&) {
  StoreListItem::Setup(std::move(item));
  const int days = _item->VipDays(), gems = _item->HardCurrencyReward();
  SetDiscountIcon(false, _item->Category() == PackCategory::Bundle ? gems : 0, false);
  // The text is chosen by the days alone, and both numbers are passed to it: one day with 500 gems
  // takes the singular text with 1 and 500.
  _title->SetText(LocalizationKey(days == 1 ? "store.bundle.one" : "store.bundle.many")
                      .GetLocalized(days, gems));
}

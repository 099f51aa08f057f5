// What differs between the kinds of offers: their limits, their questions, and who sells them.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offer_buttons/special_offer_utils.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/kill_task_pack.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/streak/offer_streak_popup.h"
#include "commerce/offers/streak/streak_sales.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/orders/purchase.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/offers/store_offers.h"
#include "commerce/store/store.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/store/user_offers.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"

namespace {

// Tells whether an offer may be sold for points at all. War aid and tier offers never are, and a
// Special offer depends on its server type. Whether the pack really has a point price is checked
// separately in SellsForPoints.
bool HasPointMode(const StoreOffer& offer) {
  using enum StoreOffer::Kind;
  using Type = HandlerResponses::SpecialOfferType;
  if (offer.kind != Special) return offer.kind != WarAid && offer.kind != Tier;
  const Type type = offer.pack.As<RemoteOfferData>()->OfferType();
  return type == Type::NONE || type == Type::SPECIALOFFER;
}

// Hands the offer to the seller of its kind, and each seller reports through the same `finished`.
// `remote` is null unless the pack came as a RemoteOfferData, so Special, Tank and Streak offers
// must hold such a pack.
void SellOffer(const StoreOffer& offer, Currency currency, OfferResult finished) {
  const auto remote = offer.pack.As<RemoteOfferData>();
  switch (offer.kind) {
    case StoreOffer::Kind::Special:
      return App::Get<SpecialOfferController>().BuyOffer(remote->CreateRemoteOfferItem(), currency,
                                                         finished);
    case StoreOffer::Kind::Tank:
      return App::Get<SpecialOfferController>().BuyTankOffer(remote->CreateRemoteOfferItem(),
                                                             currency, finished);
    case StoreOffer::Kind::FullLevel:
      return App::Get<FullLevelTankController>().BuyOffer(offer.pack.As<PackItemData>(), currency,
                                                          finished, false);
    case StoreOffer::Kind::KillTask:
      return App::BuyKillTaskPack(offer.pack.As<PackItemData>(), currency, finished);
    case StoreOffer::Kind::Streak:
      return App::BuyStreakOffer(remote->CreateRemoteOfferItem(), currency, finished);
    case StoreOffer::Kind::WarAid:
      return App::WarAidManager().BuyOffer(offer.pack->CreateItem(), finished);
    case StoreOffer::Kind::Tier:
      return App::UserOffersManager().BuyTierOffer(offer.pack.As<PackItemData>()->CreatePackItem(),
                                                   currency, finished);
    case StoreOffer::Kind::MilitaryRank:
      return App::UserOffersManager().BuyMilitaryRankOffer(
          offer.pack.As<PackItemData>()->CreatePackItem(), currency, finished);
    // Takes the kinds without a seller of their own, such as DailyDeal and SmallRank.
    default:
      return App::BuyAsOfferPopup(offer.pack->CreateItem(), currency, finished);
  }
}

// Runs after a successful order and tells the caller whether the offer is used up. A Special offer
// with two uses left reports false, so its card is set up again; with none left it reports true
// and the card ends.
void FinishOfferPurchase(const StoreOffer& offer, const std::function<void(bool)>& bought) {
  using enum StoreOffer::Kind;
  // For these two kinds the uses are counted after the purchase. Other kinds count as used up
  // after one purchase, except a streak.
  const bool isCounted = offer.kind == Special || offer.kind == FullLevel;
  if (isCounted) App::DeliverChestIfPushReceived(*offer.pack->CreateItem());
  // A streak keeps its card in the store, which shows the next offer after the refresh.
  bought(isCounted ? offer.RemainingUses() < 1 : offer.kind != Streak);
}

// Null for an offer of another kind.
std::shared_ptr<OfferStreakData> StreakOf(const StoreOffer& offer) {
  if (offer.kind != StoreOffer::Kind::Streak) return nullptr;
  const auto& streaks = App::RemoteOffersManager().ActiveOfferStreakEvents();
  // A streak offer carries the id of its event and not that of the pack on sale, so the match is
  // made on `eventId`.
  const auto found = std::ranges::find(streaks, offer.id, &OfferStreakData::eventId);
  return found == streaks.end() ? nullptr : *found;
}

}  // namespace

// Null for a pack that grants no tank. Title, Picture and the card use that to tell tank offers
// from the rest.
Def<TankData> StoreOffer::Tank() const {
  const auto tank = pack->FirstFactory<TankFactoryData>();
  return tank ? tank->Info()._tankData : nullptr;
}

// The first source that applies wins: the series name, then the special rules for tier and small
// rank offers, then the pack's own title. A server offer without a title falls back to its popup
// name, and an empty result to a general text.
std::string StoreOffer::Title() const {
  if (series) return series.GetLocalized();
  const Def<TankData> tank = Tank();
  if (kind == Kind::Tier)
    return UserOffersManager::OfferTitle(*pack.As<PackItemData>()->CreatePackItem());
  if (kind == Kind::SmallRank)
    return pack->OriginalTitleWithParams({pack->UnlockedRank()->TitleWithoutGrade()});
  const auto remote = pack.As<RemoteOfferData>();
  // A local pack may have a placeholder for the tank's name, which is filled with an empty text if
  // there is no tank.
  const std::string title = !remote ? pack->OriginalTitleWithParams({tank ? tank->Title() : ""})
                            : remote->Title().empty() ? remote->PopupDisplayName()
                                                      : remote->Title();
  return title.empty() ? LocalizationKey("store.specialOffer").GetLocalized() : title;
}

// The order of the checks is the order of importance: a tank beats everything else, and a server
// offer with both a chest and coins shows the chest.
Asset<Sprite> StoreOffer::Picture() const {
  if (const Def<TankData> tank = Tank()) return tank->Thumbnail();
  const auto remote = pack.As<RemoteOfferData>();
  // A pack that is not from the server has a picture of its own. The server's offers are pictured
  // by their contents, as below.
  if (!remote) return pack.As<PackItemData>()->Sprite();
  if (const auto chest = pack->FirstFactory<ChestFactoryData>(); chest && chest->ChestData())
    return chest->ChestData()->Thumbnail();
  if (pack->FirstFactory<TankCustomsFactoryData>()) return "sprites/packs/paint";
  if (!remote->Pack().tokens.empty()) return "sprites/packs/toolbox";
  if (pack->FirstFactory<AmmoFactoryData>()) return "sprites/packs/shells";
  const int soft = remote->Pack().soft.value_or(0), hard = remote->Pack().hard.value_or(0);
  // Coins are looked at before gems, so a pack with both shows coins. The limits belong to the
  // larger picture: 9,999 coins give coins2 and 10,000 give coins4, just as 150 gems give gems3.
  if (soft > 0) return soft < 10'000 ? "sprites/packs/coins2" : "sprites/packs/coins4";
  if (hard > 0)
    return hard < 150   ? "sprites/packs/gems2"
           : hard < 400 ? "sprites/packs/gems3"
                        : "sprites/packs/gems4";
  return "sprites/boxes/supplies1";
}

// How many more times the player can buy the offer. The daily deal is answered first from its
// claim state; kinds without a counter of their own give 1.
int StoreOffer::RemainingUses() const {
  if (kind == Kind::DailyDeal) return IsTaken() ? 0 : 1;
  if (const auto remote = pack.As<RemoteOfferData>())
    return App::Store().GetBuyableRemainingPurchases(*remote->CreateRemoteOfferItem());
  // From here on the pack is not a server offer and is used as a PackItemData without a check, so
  // a new kind of pack needs its own branch above.
  const PackItemData& own = *pack.As<PackItemData>();
  if (kind == Kind::FullLevel)
    return App::Get<FullLevelTankController>().GetBuyableRemainingPurchases(own);
  return kind == Kind::WarAid ? App::WarAidManager().GetBuyableRemainingPurchases(own) : 1;
}

// The highest number of purchases, where 0 means that there is no limit to show. MaxPurchasesStr
// then returns an empty text, and the card hides its label.
int StoreOffer::MaxUses() const {
  if (kind == Kind::DailyDeal) return 1;
  if (kind == Kind::Special) return pack.As<RemoteOfferData>()->MaxUses();
  if (kind == Kind::FullLevel)
    return App::Get<FullLevelTankController>().GetBuyableMaxPurchases(*pack.As<PackItemData>());
  if (kind == Kind::MilitaryRank) {
    const auto& offers = App::UserOffersManager();
    return offers.GetMilitaryRankOfferMaxBuyAmount(offers.GetMilitaryRankOfferByPackId(id));
  }
  return kind == Kind::WarAid
             ? App::WarAidManager().GetBuyableMaxPurchases(*pack.As<PackItemData>())
             : 0;
}

// Full-level and rank offers count down, the others count up. With a limit of 3 and one use left,
// the first form is given 1 and 3, the second 2 and 3.
std::string StoreOffer::MaxPurchasesStr() const {
  const int most = MaxUses();
  if (most == 0) return "";
  const int left = RemainingUses();
  if (kind == Kind::FullLevel || kind == Kind::MilitaryRank)
    return LocalizationKey("store.left").GetLocalized(left, most);
  return LocalizationKey("store.bought").GetLocalized(most - left, most);
}

// The number is worked out from the total quantity, the time since the start, the length of the
// sale and the player's own purchases. It can change as time passes, which is why the card asks
// for it on every frame. Offers of fewer than two pieces, or without a positive length, have no
// stock to show.
std::optional<int> StoreOffer::StockLeft() const {
  const auto remote = pack.As<RemoteOfferData>();
  if (!remote || remote->TotalQuantity() < 2 || remote->End() <= remote->Start())
    return std::nullopt;
  return SpecialOfferQuantity().GetAvailable(
      remote->TotalQuantity(), App::ServerTime() - remote->Start(), remote->End() - remote->Start(),
      MaxUses() - RemainingUses());
}

// A tank's percentage is a price cut and the others' is extra value, so 30 becomes "-30%" for a
// tank and "+30%" elsewhere. Values below 2 give no ribbon text.
std::string StoreOffer::Badge() const {
  if (kind == Kind::WarAid) return LocalizationKey("store.timesValue").GetLocalized(kWorthOfWarAid);
  if (bonusPercent < 2) return "";
  return fmt::format("{}{}%", kind == Kind::Tank ? '-' : '+', bonusPercent);
}

// An offer can end without its time running out: a tank offer ends once the player owns the tank,
// and a full-level offer once its controller no longer displays it. Without an end time, only
// those two reasons apply.
bool StoreOffer::HasEnded() const {
  return (end.IsSet() && App::ServerTime() >= end) ||
         (kind == Kind::Tank && App::UserProfile().HasTank(Tank())) ||
         (fullLevelOffer && !App::Get<FullLevelTankController>().CanDisplay(*fullLevelOffer));
}

// Collects the contents of the pack into one list of goods for the card. Amounts of the same
// currency are added up over all factories, while things such as chests and decals are listed one
// by one.
LocalAnnex StoreOffer::Goods() const {
  LocalAnnex goods;
  // Leaves out entries whose definition is missing, so the card gets no tile without content.
  const auto add = [](auto& list, const auto& thing) {
    if (thing) list.push_back(thing);
  };
  for (const Def<ClaimableFactoryData>& factory : pack->ClaimablesFactories()) {
    if (const auto money = factory.As<CurrencyFactoryData>()) {
      goods.softCurrency += money->SoftCurrency();
      goods.hardCurrency += money->HardCurrency();
      goods.tankShredCurrency += money->TankShredCurrency();
      goods.pointCurrency += money->PointCurrency();
    } else if (const auto energy = factory.As<EnergyFactoryData>()) {
      // A refill to the maximum has no amount of its own, so the maximum energy of a paying player
      // is shown in its place.
      goods.energy += energy->EnergyChange().MaxOut()
                          ? App::UserProfile().Data().MaxEnergyPayingPlayer()
                          : energy->EnergyChange().Energy();
    } else if (const auto tech = factory.As<TechPointsFactoryData>()) {
      goods.techTreePoints += tech->TechPointsChange();
    } else if (const auto points = factory.As<VipPointsFactoryData>()) {
      goods.vipPoints += points->VipPointsChange();
    } else if (const auto chest = factory.As<ChestFactoryData>()) {
      add(goods.chests, chest->ChestData());
    } else if (const auto drone = factory.As<DronePowerUpFactoryData>()) {
      add(goods.drones, drone->DronePowerUpData());
    } else if (const auto trail = factory.As<TrailFactoryData>()) {
      add(goods.trails, trail->TrailData());
    } else if (const auto coupon = factory.As<PackCouponFactoryData>()) {
      add(goods.coupons, coupon->PackCouponData());
    } else if (const auto customs = factory.As<TankCustomsFactoryData>()) {
      const Def<TankCustomsData>& custom = customs->TankCustomsData();
      // Whatever is not a decal is listed as a pattern. The card relies on this split when it
      // looks for a tank's painting.
      add(custom.As<TankDecalData>() ? goods.decals : goods.patterns, custom);
    } else if (const auto ammo = factory.As<AmmoFactoryData>(); ammo && ammo->Ammo()) {
      goods.ammos.push_back({ammo->Ammo(), ammo->Amount()});
    } else if (const auto token = factory.As<TokenFactoryData>(); token && token->TokenData()) {
      goods.tokens.push_back({token->TokenData(), token->Amount()});
    }
  }
  // An offer from the server stores these outside its pack.
  if (const auto remote = pack.As<RemoteOfferData>()) {
    // Added to what the factories gave, not put in its place. A missing value counts as 0.
    goods.score += remote->Pack().score.value_or(0);
    goods.tankShredCurrency += remote->Pack().tankShred.value_or(0);
    // A token that the catalogue does not know is left out.
    for (const auto& token : remote->Pack().tokens)
      if (const auto data = App::TankTokenDatas().Get(token.id))
        goods.tokens.push_back({data, token.amount});
  }
  return goods;
}

// True between the last purchase of a streak and the collection of its final prize. In that time
// the button collects instead of selling.
bool StoreOffer::AwaitsPrize() const {
  const auto streak = StreakOf(*this);
  return streak && streak->boughtAllOffers && !streak->collectedFinalPrize;
}

// The card disables its button for a taken offer. A streak that still owes its final prize must
// not count as taken, or the prize could not be collected from the card.
bool StoreOffer::IsTaken() const {
  if (const auto streak = StreakOf(*this))
    return streak->IsBought(streak->CurrentOfferId) && !AwaitsPrize();
  // A daily deal counts as taken once its record has a claim time. Without a record it is still
  // open.
  const auto* deal = kind == Kind::DailyDeal
                         ? App::RemoteOffersManager().GetDailyDealOfferByPackId(pack->UniqueId())
                         : nullptr;
  return deal && deal->claimedAt.value_or(DateTime()).IsSet();
}

// The currency that both the price on the button and the sale use, so the player pays in what he
// was shown. Offers without a point mode take the store's best currency for the item.
Currency StoreOffer::PayCurrency() const {
  const auto item = pack->CreateItem();
  if (!HasPointMode(*this)) return App::Store().GetBestCurrencyForBuyable(*item);
  return kind == Kind::Tank ? App::Store().CurrencyPayType(*item)
                            : App::Store().CurrencyPayTypeCanHasHard(*item);
}

// The button shows a text instead of a price when there is nothing to pay: one for a prize to
// collect, and one for an offer already taken, worded differently for a daily deal and a streak.
ui::PriceLook StoreOffer::PriceLook() const {
  if (AwaitsPrize()) return {.money = LocalizationKey("streak.collect").GetLocalized()};
  if (IsTaken()) {
    const bool isDeal = kind == Kind::DailyDeal;
    return {.money = LocalizationKey(isDeal ? "offers.deal.taken" : "streak.taken").GetLocalized()};
  }
  return App::PriceLookOf(*pack->CreateItem(), PayCurrency());
}

// Both are needed: a kind that may be sold for points, and a pack that has a point price.
bool StoreOffer::SellsForPoints() const {
  return HasPointMode(*this) && pack->BaseStoreInfo().PointCurrency().HasValue();
}

// Starts the sale, or opens the streak popup if its final prize is waiting. `bought` is called
// after a successful order, with true if the offer is used up. It is not called for a prize, a
// fault or a cancelled order.
void StoreOffer::Accept(std::function<void(bool)> bought) const {
  if (AwaitsPrize()) {
    const auto popup = ui::Get<OfferStreakPopup>();
    popup->Setup(StreakOf(*this));
    return App::ScreenManager()->AppendWindow(popup);
  }
  const auto& personal = App::UserOffersManager();
  // Only tier and rank offers have a personal record. For the others it stays null and no click is
  // reported.
  const auto* record = kind == Kind::Tier           ? personal.GetOfferByPackId(id)
                       : kind == Kind::MilitaryRank ? personal.GetMilitaryRankOfferByPackId(id)
                                                    : nullptr;
  if (record) Analytics::TierOfferPopUpClick(Analytics::TierOfferOf(*record));

  const Currency currency = PayCurrency();
  // Holds a copy of the offer, because the card that started the sale may drop or replace its own
  // before the order ends. Without a screen manager there is no store to update, so nothing more
  // is done.
  const auto finished = [offer = *this, bought](const OrderPtr& order) {
    if (!order->IsFaulted() && !order->IsCancelled() && App::ScreenManager())
      FinishOfferPurchase(offer, bought);
  };
  // Kept as a function because it may run at once or only after the player has confirmed. The
  // currency is fixed here, so a switch of the point mode during the question does not change the
  // sale.
  const auto sell = [offer = *this, currency, finished] { SellOffer(offer, currency, finished); };

  // If the player can't pay, he is not asked whether he wants to buy.
  const auto item = pack->CreateItem();
  // If the store names no amount due, an empty one stands in for it.
  const Due due = App::Store().GetDue(*item, currency).value_or(Due());
  const int price = due.amount;
  // Without enough money the sale still starts, which leaves the shortage to the purchase itself.
  // Otherwise the question comes first for points, and for gems unless the offer is a tank, a
  // full-level tank or war aid: a tier offer for gems asks, a tank offer for gems is sold at once.
  if (!App::Store().CanPay(*item, currency, due))
    sell();
  else if (currency == Currency::PointCurrency ||
           (currency == Currency::Hard && kind != Kind::Tank && kind != Kind::FullLevel &&
            kind != Kind::WarAid))
    App::Store().ConfirmPurchase(Store::QuestionFor(Title()), price, currency, sell);
  else
    sell();
}

// Three kinds remember that they were seen; for the others this does nothing. OfferCard::Setup
// calls it on each drawing, also after a purchase, so it is repeated for the same offer.
void StoreOffer::SetViewed() const {
  if (kind == Kind::Tank) App::Get<SpecialOfferController>().SaveTankOfferShowed(id);
  if (kind == Kind::WarAid) App::WarAidManager().SetAlreadyViewed(id);
  if (kind == Kind::FullLevel) App::Get<FullLevelTankController>().SetAlreadyViewed(id);
}

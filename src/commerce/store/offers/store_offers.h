// The offers that the store lists, of all kinds, in one shape.
#pragma once

#include <functional>
#include <optional>

#include "data/activity/feature_records.h"
#include "data/packs/buyable_pack_data.h"
#include "metagame/records/common/local_annex.h"
#include "ui/kit/price_button.h"

struct StoreOffer {
  // The store lists all of these but `KillTask`, the pack that a finished kill task offers, and
  // `SmallRank`, the small pack for a new military rank.
  enum class Kind {
    FullLevel,
    Tank,
    MilitaryRank,
    WarAid,
    Streak,
    Special,
    Tier,
    DailyDeal,
    KillTask,
    SmallRank
  };

  static constexpr int kWorthOfWarAid = 2;  // Compared to the store's prices.

  // The pack's first tank, or null.
  Def<TankData> Tank() const;
  std::string Title() const;
  Asset<Sprite> Picture() const;

  // How often it can still be bought.
  int RemainingUses() const;
  // Zero for a kind of offer that does not count its purchases.
  int MaxUses() const;
  // "Bought 1/3", or empty. Full-level tanks and rank packs count what is left instead.
  std::string MaxPurchasesStr() const;
  // What is left now of a limited stock. Most offers have none.
  std::optional<int> StockLeft() const;
  // What its ribbon says, such as "+60%"; empty if it has none.
  std::string Badge() const;
  // Whether it has expired or has been withdrawn, as that of a tank that the player has got
  // meanwhile.
  bool HasEnded() const;
  // Whether today's deal, or the streak's present offer, has been bought.
  bool IsTaken() const;
  // Whether the whole streak has been bought, so that only its final prize is left to collect.
  bool AwaitsPrize() const;
  // What the pack holds besides its tank.
  LocalAnnex Goods() const;
  // The currency that a purchase would take now. The point mode does not apply to every offer.
  Currency PayCurrency() const;
  ui::PriceLook PriceLook() const;
  // Whether the player can choose to pay with points.
  bool SellsForPoints() const;
  // Asks the player, and has the offer's controller sell it. `bought` follows a successful
  // purchase, and tells whether it was the last one that the offer allows.
  void Accept(std::function<void(bool usedUp)> bought) const;
  // Tells the offer's manager that its card has been shown.
  void SetViewed() const;

  Kind kind = Kind::Special;
  UniqueId id;  // For `StoreWindow::ShowOffer`.
  Def<BuyablePackData> pack;
  DateTime end;          // Unset for an offer without an end.
  int bonusPercent = 0;  // The discount of a tank offer, or the bonus of another offer.
  std::optional<User::OfferPackLocalData> fullLevelOffer;
  float bonus = 1;         // The amount compared to the store's at the same price.
  LocalizationKey series;  // The name of the streak that it belongs to.
};

class RemoteOfferData;
struct OfferStreakData;
StoreOffer StoreOfferOf(const Def<RemoteOfferData>& offer,
                        StoreOffer::Kind kind = StoreOffer::Kind::Special);
// One offer of a streak. It has no pack while the offer is not known.
StoreOffer StreakOfferOf(const OfferStreakData& streak, UniqueId id);

// The offers of the first section, in their order. Those that the statistics count are marked as
// viewed.
std::vector<StoreOffer> CollectStoreOffers();
std::optional<StoreOffer> CollectDailyDeal();

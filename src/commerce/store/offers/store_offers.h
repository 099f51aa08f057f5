// The offers that the store lists, of all kinds, in one shape.
#pragma once

#include <optional>

#include "data/packs/buyable_pack_data.h"

struct StoreOffer {
  enum class Kind { FullLevel, Tank, MilitaryRank, WarAid, Streak, Special, Tier, DailyDeal };

  // How often it can still be bought.
  int RemainingUses() const;
  // "1/3", or empty. A full-level tank counts what is left, and the others what has been bought.
  std::string MaxPurchasesStr() const;
  // Whether the point mode applies to it.
  bool HasPointMode() const;
  // Tells the offer's manager that its card has been shown.
  void SetViewed() const;

  Kind kind = Kind::Special;
  UniqueId id;  // What `StoreWindow::ShowOffer` finds it by.
  Def<BuyablePackData> pack;
  DateTime end;  // Unset for an offer without an end.
  int bonusPercent = 0;
};

// The offers of the first section, in their order. Those that the statistics count are marked as
// viewed.
std::vector<StoreOffer> CollectStoreOffers();
std::optional<StoreOffer> CollectDailyDeal();

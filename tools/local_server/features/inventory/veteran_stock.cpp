// The veteran has something of every kind in his inventory.
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/token_kinds.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

void Stock(Ledger& ledger, UniqueId item, int count, double days) {
  // Each copy gets an id of its own, since an item is one entry in the list and not a count.
  for (int i = 0; i < count; ++i)
    ledger.user.inventoryItems.push_back({.id = UniqueId::Generate(),
                                          .itemId = item,
                                          .expiresAt = ledger.now.AddDays(days),
                                          .valid = true});
}

// Two of the first piece of each grade; those of events end soon.
void StockGear(Ledger& ledger, const auto& definitions) {
  std::vector<std::string> grades;
  for (const auto& gear : definitions) {
    // The catalogue's order decides which piece stands for its grade; later ones of the same grade
    // are passed over. Grades are collected anew for each call, so patterns and decals both bring
    // their full range.
    if (std::ranges::count(grades, gear->Rarity()) > 0) continue;
    grades.push_back(gear->Rarity());
    Stock(ledger, IdOf(gear), 2, gear->Rarity() == "ActivityItem" ? 2.5 : 30);
  }
}

void StockVeteran(Ledger& ledger) {
  const Catalogue& goods = Catalogue::Current();
  StockGear(ledger, goods.tankPatterns);
  StockGear(ledger, goods.tankDecals);
  StockGear(ledger, goods.dronePowerUps);
  StockGear(ledger, goods.tankTrailDatas);
  for (const auto& pass : goods.unlimitedEnergyPacks) Stock(ledger, IdOf(pass), 1, 30);
  for (const auto& coupon : goods.iapDiscountCashCoupons) Stock(ledger, IdOf(coupon), 1, 7);
  for (const Def<TokenData>& token : goods.tankTokenDatas) {
    if (token.As<CommanderData>()) continue;  // Nobody holds a commander in stock.
    // Added to what he already holds. Tokens of tanks come in 25, the other kinds in 3.
    ledger.user.tokenCollection[IdOf(token)] += token.As<TankTokenData>() ? 25 : 3;
  }
}

// Nothing here calls StockVeteran directly; it is reached through this hook.
const OnVeteran kVeteranStock(StockVeteran);

}  // namespace
}  // namespace LocalServer

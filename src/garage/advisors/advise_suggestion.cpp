/*
 * Chooses upgrades for the equipped tank, either one to buy or a delivered one to claim, and
 * records what was suggested. The last suggested purchase and the tanks already offered go into
 * the settings under keys that contain the player's id. The time of the last refused claim is only
 * held in memory. `BuyUpgrade` both reads and writes its record, so calling it changes what the
 * next call returns.
 */
#include "garage/advisors/advise_suggestion.h"

#include <limits>

#include "app/session.h"
#include "commerce/store/store.h"
#include "data/store/order_collection.h"
#include "data/tanks/part_name_level_pair.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/storage/settings.h"
#include "profile/local_profile.h"

namespace {

constexpr double kClaimRefusalSeconds = 3;

struct LastClaimRefusal {
  RealTime time;
};

std::string AdviseKey(std::string_view name) {
  return fmt::format("AdviseSuggestion.{}-{}", name, App::UserProfile().PublicId());
}

PartNameLevelPair LastSuggestedUpgrade() {
  const Settings& settings = Service<Settings>();
  return {static_cast<TankPartName>(settings.GetInt(AdviseKey("partName"))),
          settings.GetInt(AdviseKey("level"))};
}

// An upgrade without a soft price gets the lowest int, which ranks it behind all priced ones of
// its level.
int SoftPriceOf(const BuyablePartUpgrade& upgrade) {
  return upgrade.BaseStoreInfo().SoftCurrency().RawValue().value_or(
      std::numeric_limits<int>::min());
}

std::string OfferedTankKey(const TankItem& tank) {
  return AdviseKey("tankAlreadyOffered-" + tank.UniqueId().ToString());
}

}  // namespace

std::shared_ptr<BuyablePartUpgrade> AdviseSuggestion::BuyUpgrade() {
  const auto tank = App::UserProfile().EquippedTank();
  if (!tank) return nullptr;
  const PartNameLevelPair last = LastSuggestedUpgrade();
  std::shared_ptr<BuyablePartUpgrade> best;
  const auto rank = [](const BuyablePartUpgrade& upgrade) {
    // The smallest pair wins, so the price is negated: at level 3, a price of 500 gives (3, -500)
    // and beats (3, -200). The negation is done in 64 bits because the lowest int has no positive
    // counterpart in 32.
    return std::pair(upgrade.Level(), -int64_t{SoftPriceOf(upgrade)});
  };
  for (const PartNameLevelPair part : PairsOf(tank->PartsUpgrades())) {
    // `last` holds a part and its level before the upgrade, so the part is skipped only while it
    // stays at that level.
    if (part == last || part.Level >= tank->PartsUpgrades().GetMaxLevel(part.Name)) continue;
    const auto next = tank->GetBuyablePartUpgrade(part.Name, part.Level + 1);
    if (App::Store().CanBuy(*next) && (!best || rank(*next) < rank(*best))) best = next;
  }
  if (!best) return nullptr;
  Settings& settings = Service<Settings>();
  settings.SetInt(AdviseKey("partName"), std::to_underlying(best->PartName()));
  // Stores the level the part has now, to match the comparison above: suggesting level 4 stores 3.
  // If nothing is found, the old record stays and keeps blocking the same upgrade.
  settings.SetInt(AdviseKey("level"), best->Level() - 1);
  settings.Save();
  return best;
}

std::shared_ptr<BuyablePartUpgrade> AdviseSuggestion::ClaimUpgrade() {
  const auto tank = App::UserProfile().EquippedTank();
  if (!tank || Time::Real() - Service<LastClaimRefusal>().time < kClaimRefusalSeconds)
    return nullptr;
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    const auto upgrade = std::dynamic_pointer_cast<BuyablePartUpgrade>(order->Buyable());
    // Orders for other goods give a null upgrade from the cast. The first match in the order list
    // wins.
    if (order->State() == OrderState::Delivered && upgrade && upgrade->Tank() == tank)
      return upgrade;
  }
  return nullptr;
}

void AdviseSuggestion::SetUpgradeClaimRefusalTime() {
  Service<LastClaimRefusal>().time = Time::Real();
}

bool AdviseSuggestion::SetTankWasOffered(const TankItem& tank) {
  // Without an id the key would belong to no player, so nothing is written.
  if (App::UserProfile().PublicId().IsEmpty()) return false;
  Service<Settings>().SetInt(OfferedTankKey(tank), 1);
  Service<Settings>().Save();
  return true;
}

bool AdviseSuggestion::CanOfferTank(const TankItem& tank) {
  return Service<Settings>().GetInt(OfferedTankKey(tank)) == 0;
}

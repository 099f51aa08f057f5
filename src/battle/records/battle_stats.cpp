#include "battle/records/battle_stats.h"

#include <ranges>

#include "engine/math/scalar.h"
#include "profile/profile.h"

namespace TankNetwork {
namespace {

// The counts may come from a server, so no sum of them may overflow.
int Sum(const auto& map, auto count) {
  double sum = 0;
  for (const auto& [key, entry] : map) sum += std::invoke(count, entry);
  return TruncateToInt(sum);
}

}  // namespace

int BattleStats::Ammo::Diff() const { return TruncateToInt(double{1} * purchased - shots); }
int BattleStats::Ammo::Final() const { return TruncateToInt(double{1} * original + Diff()); }

BattleStats::BattleStats(const User::Profile& profile) {
  // Reserves room for the standard shell and every kind of pick-up, so that counting allocates
  // nothing.
  consumedAmmo.reserve(profile.Ammo().size() + 2);
  collectedPacks.reserve(std::to_underlying(MapItemType::SpecialIntegral) + 1);
  for (const auto& [ammo, amount] : profile.Ammo()) consumedAmmo[IdOf(ammo)].original = amount;
  for (const auto& card : profile.BattleDeck()) originalCards.push_back(IdOf(card));
}

int BattleStats::Shots() const { return Sum(consumedAmmo, &Ammo::shots); }
int BattleStats::Hits() const { return Sum(consumedAmmo, &Ammo::hits); }
int BattleStats::TotalPacks() const { return Sum(collectedPacks, std::identity()); }

float BattleStats::Accuracy() const {
  return Shots() < 1 ? 0 : static_cast<float>(Hits()) / static_cast<float>(Shots());
}

void BattleStats::AddHit(UniqueId ammoId, float distance) {
  Ammo& ammo = consumedAmmo[ammoId];
  ++ammo.hits;
  ammo.distance += distance;
}

void BattleStats::AddDamage(int damage) {
  damageInflicted = TruncateToInt(static_cast<double>(damageInflicted) + damage);
}

}  // namespace TankNetwork

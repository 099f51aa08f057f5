/*
 * Compares two claimables by trying one concrete kind after another; a pair of mixed kinds passes
 * none of the tests and is therefore unequal.
 */
#include "profile/claimable_comparer.h"

#include "data/tanks/tank_upgrades.h"
#include "profile/inventory/inventory.h"

namespace User {
namespace {

// The pointer casts give null on a mismatch, so `same` runs only when both objects are of this
// kind.
template <class Kind>
bool BothAre(const IClaimable& a, const IClaimable& b, auto same) {
  const auto *x = dynamic_cast<const Kind*>(&a), *y = dynamic_cast<const Kind*>(&b);
  return x && y && same(*x, *y);
}

}  // namespace

bool ClaimableComparer::Equals(const IClaimable& a, const IClaimable& b) {
  return BothAre<InventoryItem>(a, b, InventoryItemComparer::Equals) ||
         BothAre<BuyablePartUpgrade>(a, b,
                                     [](const auto& x, const auto& y) {
                                       // The level is part of the identity: steps 2 and 3 of one
                                       // part are different things.
                                       return x.Tank()->Data() == y.Tank()->Data() &&
                                              x.PartName() == y.PartName() &&
                                              x.Level() == y.Level();
                                     }) ||
         BothAre<BuyableTechTreeUpgrade>(a, b, [](const auto& x, const auto& y) {
           // Nodes are compared by address, so a copy of a node would not match.
           return x.Tank()->Data() == y.Tank()->Data() && &x.Node() == &y.Node();
         });
}

}  // namespace User

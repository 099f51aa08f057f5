#pragma once

#include <functional>
#include <memory>
#include <ranges>
#include <span>

#include "data/fwd.h"

class BuyablePartUpgrade;
class TankItem;

// Picks what the advisor suggests, and remembers what it has suggested already.
namespace AdviseSuggestion {

// The next upgrade of the equipped tank that the player can buy: that of the lowest part, and among
// equals the dearest. It is never the same one twice in a row. Null if there is none.
std::shared_ptr<BuyablePartUpgrade> BuyUpgrade();
// A finished upgrade of the equipped tank that waits to be claimed. None is given for a moment
// after such a suggestion has been refused.
std::shared_ptr<BuyablePartUpgrade> ClaimUpgrade();
void SetUpgradeClaimRefusalTime();

// A tank is suggested only once to each player. False without a player.
bool SetTankWasOffered(const TankItem& tank);
bool CanOfferTank(const TankItem& tank);

// The last of the items that passes all tests; null if there is none.
template <class Item>
std::shared_ptr<Item> ItemData(std::span<const std::shared_ptr<Item>> items,
                               std::initializer_list<std::function<bool(const Item&)>> tests) {
  for (const auto& item : items | std::views::reverse) {
    if (std::ranges::all_of(tests, [&](const auto& test) { return test(*item); })) return item;
  }
  return nullptr;
}

}  // namespace AdviseSuggestion

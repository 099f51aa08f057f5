/*
 * Adds chests together and describes a chest as event parameters. Currencies and times are summed,
 * cards and ammunition are merged by id, and the remaining prizes are appended with their
 * duplicates. Lists travel as joined texts.
 */
#include "core/analytics/events/commerce/chests.h"

#include <algorithm>

#include "engine/math/scalar.h"

namespace Analytics {
namespace {

// Adding in double avoids integer overflow, and a double holds the sum of two int values exactly.
void AddTo(int& sum, int amount) { sum = TruncateToInt(static_cast<double>(sum) + amount); }

// New ids are appended in order of first appearance: A with 3, followed by A with 2 and B with 1,
// gives A with 5 and B with 1. A merged stack keeps the name it had first.
void Merge(std::vector<Chest::Stack>& sum, const std::vector<Chest::Stack>& stacks) {
  for (const Chest::Stack& stack : stacks) {
    const auto same = std::ranges::find(sum, stack.id, &Chest::Stack::id);
    if (same == sum.end())
      sum.push_back(stack);
    else
      AddTo(same->amount, stack.amount);
  }
}

template <class Items, class Piece = std::identity>
std::string Joined(const Items& items, Text separator, Piece piece = {}) {
  // The separator is placed before an item once there is text, so none leads or trails: 3 and 5
  // give 3_5.
  std::string text;
  for (const auto& item : items)
    text += fmt::format("{}{}", text.empty() ? "" : separator, std::invoke(piece, item));
  return text;
}

}  // namespace

// The two chests must be different objects, since appending a list to itself would invalidate the
// iterators being read.
void SumChestRewards(Chest& summedChest, const Chest& chest) {
  AddTo(summedChest.softCurrency, chest.softCurrency);
  AddTo(summedChest.hardCurrency, chest.hardCurrency);
  AddTo(summedChest.unlimitedEnergyTime, chest.unlimitedEnergyTime);
  // An id cannot be summed, so the chest added last gives its own.
  summedChest.chestId = chest.chestId;
  Merge(summedChest.cards, chest.cards);
  Merge(summedChest.ammo, chest.ammo);
  std::ranges::copy(chest.patternDecal, std::back_inserter(summedChest.patternDecal));
  std::ranges::copy(chest.unlimitedEnergy, std::back_inserter(summedChest.unlimitedEnergy));
}

void FillDictionaryWithChestInfo(Params& eventParams, const Chest& rewards) {
  eventParams.Add({{"AcquiredCards", rewards.cards.empty() ? "0" : AcquiredCards(rewards)},
                   {"AcquiredGold", rewards.softCurrency},
                   {"AcquiredGems", rewards.hardCurrency}});
  eventParams.Add(SpecialPrizes(rewards));
}

// A card without a name goes by its id. Three of a card named Bolt and two of an unnamed card with
// id X give Bolt_3-X_2.
std::string AcquiredCards(const Chest& rewards) {
  return Joined(rewards.cards, "-", [](const Chest::Stack& card) {
    return fmt::format("{}_{}", card.name.empty() ? card.id.ToString() : card.name, card.amount);
  });
}

// Ammunition ids and amounts come from the same list in the same order, so the second amount
// belongs to the second id.
Params SpecialPrizes(const Chest& rewards) {
  const Params lists{
      {"ReceivedAmmoIds", Joined(rewards.ammo, "_", &Chest::Stack::id)},
      {"ReceivedAmmoAmounts", Joined(rewards.ammo, "_", &Chest::Stack::amount)},
      {"ReceivedPatternDecalIds", Joined(rewards.patternDecal, "_")},
      {"ReceivedEnergyIds", Joined(rewards.unlimitedEnergy, "_")},
  };
  return lists.FilledTexts();
}

}  // namespace Analytics

/*
 * Converts a server annex, which names things by id, into a local one that holds definitions, and
 * merges annexes of either form. Conversion copies the shared amounts at once and then looks up
 * each list in its part of the current catalogue. Merging runs MergeShared for what both forms
 * have in common, and then treats cards, ammunition and tokens by the shape that each form gives
 * them. A new list needs a line in both the conversion and the merge.
 */
#include "data/rewards/annexes.h"

#include "data/catalogue.h"
#include "engine/fields/describe.h"

namespace Utils {
namespace {

using HandlerResponses::Email::Annex;
using HandlerResponses::Email::AnnexAmounts;

// Known ids keep their order, and an id that occurs twice gives two entries. T, the element type
// of the target, may differ from the Kind of the list.
template <class T, class Kind>
void Resolve(std::vector<Def<T>>& definitions, const std::vector<UniqueId>& ids,
             const DefinitionList<Kind>& list) {
  for (const UniqueId id : ids) {
    if (const Def<Kind> found = list.Get(id))
      definitions.push_back(Def<T>::Unchecked(found.Asset()));
  }
}

// An unknown id drops its amount too. A known one is added even with an amount of 0.
void Resolve(auto& amounts, UniqueId id, int amount, const auto& list) {
  if (const auto found = list.Get(id)) amounts.push_back({found, amount});
}

// Adds in double, which holds the sum of two ints exactly: 2,000,000,000 twice makes
// 4,000,000,000, where int addition would overflow, which is undefined behaviour.
void Add(int& sum, int amount) { sum = TruncateToInt(static_cast<double>(sum) + amount); }

// Adds each entry to the first one with the same key, or else appends it.
template <class Entry>
void AddByKey(std::vector<Entry>& sum, std::vector<Entry> added, auto key) {
  // Entries appended here are found by later ones, so repeats within `added` merge as well: A 2
  // merged with B 1, A 3, B 4 gives A 5, B 5. `added` is a copy, so growing `sum` cannot disturb
  // the loop.
  for (const Entry& entry : added) {
    const auto same = std::ranges::find(sum, std::invoke(key, entry), key);
    if (same == sum.end())
      sum.push_back(entry);
    else
      Add(same->amount, entry.amount);
  }
}

template <class T>
void Append(std::vector<T>& sum, std::vector<T> added) {
  std::ranges::move(added, std::back_inserter(sum));
}

// What the two forms of a reward merge in the same way.
template <class Reward>
void MergeShared(Reward& sum, const Reward& added) {
  AnnexAmounts& amounts = sum;
  AnnexAmounts more = added;
  // Goes through the described fields, so a new int in AnnexAmounts is summed without a change
  // here. Fields of other types are passed over and need a line of their own.
  for (const Field& field : TypeOf<AnnexAmounts>().fields(&amounts)) {
    if (*field.type().id == typeid(int))
      Add(*static_cast<int*>(field.In(&amounts)), *static_cast<int*>(field.In(&more)));
  }
  sum.death = sum.death || added.death;
  // Takes member pointers, since both forms use the same names for lists of different element
  // types. These lists are joined with their repeats: the same chest twice stays two chests.
  [&](auto... lists) {
    (Append(sum.*lists, added.*lists), ...);
  }(&Reward::patterns, &Reward::decals, &Reward::unlimitedEnergies, &Reward::chests, &Reward::tanks,
    &Reward::coupons, &Reward::cashCoupons, &Reward::drones, &Reward::trails);
}

}  // namespace

LocalAnnex ConvertLocalAnnex(const Annex& annex) {
  const Catalogue& catalogue = Catalogue::Current();
  LocalAnnex local{static_cast<const AnnexAmounts&>(annex)};
  // The server keys the cards by id in a map, while the local form is a list of definitions with
  // amounts. This is why the two merges below treat cards differently.
  for (const auto& [id, card] : annex.powerUpCards)
    Resolve(local.powerUpCards, id, card.amount, catalogue.powerUpCards);
  for (const auto& ammo : annex.ammos) Resolve(local.ammos, ammo.id, ammo.amount, catalogue.ammo);
  for (const auto& token : annex.tokens)
    Resolve(local.tokens, token.id, token.amount, catalogue.tankTokenDatas);
  Resolve(local.patterns, annex.patterns, catalogue.tankPatterns);
  Resolve(local.decals, annex.decals, catalogue.tankDecals);
  Resolve(local.unlimitedEnergies, annex.unlimitedEnergies, catalogue.unlimitedEnergyPacks);
  Resolve(local.chests, annex.chests, catalogue.chests);
  Resolve(local.tanks, annex.tanks, catalogue.tanks);
  Resolve(local.coupons, annex.coupons, catalogue.iapDiscountCoupons);
  Resolve(local.cashCoupons, annex.cashCoupons, catalogue.iapDiscountCashCoupons);
  Resolve(local.drones, annex.drones, catalogue.dronePowerUps);
  Resolve(local.trails, annex.trails, catalogue.tankTrailDatas);
  return local;
}

HandlerResponses::Email::LocalNewMissionReward ConvertLocalReward(
    const HandlerResponses::Email::NewMissionReward& rewards) {
  HandlerResponses::Email::LocalNewMissionReward local{.softCurrency = rewards.softCurrency,
                                                       .score = rewards.score,
                                                       .hardCurrency = rewards.hardCurrency,
                                                       .passScore = rewards.passScore};
  // Unlike Resolve, this does not test the result, so the local list is as long as the server's
  // and the indexes match.
  for (const UniqueId id : rewards.chests)
    local.chests.push_back(Catalogue::Current().chests.Get(id));
  return local;
}

void EmailAnnexMerge(Annex& sum, const Annex& added) {
  MergeShared(sum, added);
  for (const auto& [id, card] : added.powerUpCards) {
    // A card already held keeps its other fields and gains just the amount; a new one is copied
    // whole.
    if (auto* held = sum.powerUpCards.Find(id))
      Add(held->amount, card.amount);
    else
      sum.powerUpCards[id] = card;
  }
  AddByKey(sum.ammos, added.ammos, &HandlerResponses::ItemAmount::id);
  AddByKey(sum.ammo, added.ammo, &HandlerResponses::ItemAmount::id);
  // Tokens are joined here but summed by id in the local merge. The same token in both annexes
  // thus stays two entries, and converts into two.
  Append(sum.tokens, added.tokens);
  // The days lie outside AnnexAmounts, so MergeShared has not added them.
  Add(sum.vipDays, added.vipDays);
}

void EmailAnnexMerge(LocalAnnex& sum, const LocalAnnex& added) {
  MergeShared(sum, added);
  const auto dataId = [](const auto& entry) { return IdOf(entry.data); };
  AddByKey(sum.powerUpCards, added.powerUpCards, dataId);
  AddByKey(sum.ammos, added.ammos, dataId);
  AddByKey(sum.tokens, added.tokens,
           [](const TokenItemReward& entry) { return IdOf(entry.tankTokenData); });
}

LocalAnnex Clone(const LocalAnnex& annex) { return annex; }

}  // namespace Utils

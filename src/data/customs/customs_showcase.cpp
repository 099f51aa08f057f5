/*
 * Builds the ordered lists of decals and patterns for the showcase. Slot takes the player's
 * pieces, adds shipped customs that are for sale, and sorts them by a key of activity, time limit,
 * state and price. ActivityKey and GetCustomsState supply two parts of that key. The inventory and
 * the catalogue are read from their current instances at each call, and nothing is cached, so both
 * have to be up to date first.
 */
#include "data/customs/customs_showcase.h"

#include "data/catalogue.h"
#include "data/definition_host.h"

namespace {

bool Lists(const std::vector<UniqueId>& ids, UniqueId id) {
  return std::ranges::find(ids, id) != ids.end();
}

// The pieces that the server knows, in the inventory's order.
template <class Item>
std::vector<std::shared_ptr<Item>> OwnedPieces() {
  std::vector<std::shared_ptr<Item>> pieces;
  for (const std::shared_ptr<InventoryItem>& item : DefinitionHost::Current().Items()) {
    if (auto piece = std::dynamic_pointer_cast<Item>(item); piece && !piece->Id().IsEmpty())
      pieces.push_back(piece);
  }
  return pieces;
}

}  // namespace

// A custom that is not offered gets -1. Otherwise the first matching source decides, so one from
// both a clan mission and the passport gets 2. The wheel's callback may be unset and is tested
// before the call; without any match the key is 3.
int CustomsShowcase::ActivityKey(UniqueId id, const std::vector<UniqueId>& offered) const {
  if (!Lists(offered, id)) return -1;
  const auto comesFrom = [&](ActityCustomsType type) {
    return std::ranges::any_of(activities, [&](const ActivityCustoms& activity) {
      return activity.type == type && Lists(activity.ids, id);
    });
  };
  if (comesFrom(ActityCustomsType::ClanMission)) return 2;
  if (comesFrom(ActityCustomsType::Passport)) return 4;
  if (comesFrom(ActityCustomsType::IntegralWarStore)) return 5;
  return inLuckyWheel && inLuckyWheel(id) ? 2 : 3;
}

CustomsShowcase::State CustomsShowcase::GetCustomsState(const TankCustomsData& custom) const {
  // Compared by id: a piece that was there at the sign-in shares its definition, a later one has a
  // copy.
  bool owned = false;
  for (const auto& piece : OwnedPieces<TankCustomsItem>()) {
    if (piece->UniqueId() != custom.UniqueId()) continue;
    // Several pieces can share a definition, so the search goes on after an unequipped one: a
    // later piece may be the equipped one.
    if (Lists(equippedPieces, piece->Id())) return State::Equipped;
    owned = true;
  }
  if (owned) return State::Owned;
  // A score equal to the rank's is enough, and a custom without a rank is never locked.
  return custom.UnlockedRank() && score < custom.UnlockedRank()->ScoreNeeded() ? State::Locked
                                                                               : State::Available;
}

int CustomsShowcase::GetActivityDeclasTimeSort(const TankPatternData& pattern) {
  return std::ranges::none_of(DefinitionHost::Current().Items(), [&](const auto& item) {
    const auto* decal = dynamic_cast<const TankDecalData::Item*>(item.get());
    return decal && decal->Id() == pattern.Id();
  });
}

template <class Custom>
std::vector<Def<Custom>> CustomsShowcase::Slot(const std::vector<Def<Custom>>& shipped,
                                               const std::vector<UniqueId>& offered) const {
  std::vector<Def<Custom>> slot;
  // Each piece gets its own entry, so two pieces of one custom appear twice. The check below only
  // keeps shipped customs from repeating an owned one.
  for (const auto& piece : OwnedPieces<typename Custom::Item>()) slot.push_back(piece->Data());
  for (const Def<Custom>& custom : shipped) {
    const bool forSale =
        Lists(offered, custom->UniqueId()) || custom->BaseStoreInfo().Currency() == Currency::Hard;
    const bool listed = std::ranges::count(slot, custom->UniqueId(), &Custom::UniqueId) > 0;
    if (forSale && !listed && custom->IsValid() && !custom->Bought()) slot.push_back(custom);
  }

  // The keys are worked out once before sorting, since each state walks the inventory.
  std::vector<std::pair<std::array<int, 4>, Def<Custom>>> keyed;
  for (const Def<Custom>& custom : slot) {
    // Smaller keys come first, so the negated parts run from high to low: activity 5 becomes -5
    // and precedes 2, and a custom not offered gets 1 and follows both. Limited offers give 0 and
    // lead; the lower price comes last as a tie-break.
    keyed.push_back({{-ActivityKey(custom->UniqueId(), offered), !custom->IsLimitedTimeOffer(),
                      -std::to_underlying(GetCustomsState(*custom)),
                      custom->BaseStoreInfo().HardCurrency().Value()},
                     custom});
  }
  // Being stable, the sort keeps owned pieces ahead of shipped customs with the same key.
  std::ranges::stable_sort(keyed, {}, [](const auto& entry) { return entry.first; });
  // Writes over the slot in place, which fits because there is one key for each entry.
  std::ranges::transform(keyed, slot.begin(), [](const auto& entry) { return entry.second; });
  return slot;
}

std::vector<Def<TankDecalData>> CustomsShowcase::TankDecalsSlot() const {
  return Slot(Catalogue::Current().tankDecals.Items(), activityDecals);
}

std::vector<Def<TankPatternData>> CustomsShowcase::TankPatternsSlot() const {
  return Slot(Catalogue::Current().tankPatterns.Items(), activityPatterns);
}

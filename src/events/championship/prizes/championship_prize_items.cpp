/*
 * Turns a championship prize into a flat list of items for display, and its pattern and decal into
 * one line of effects. The order of the add calls is the order on screen, so moving one rearranges
 * the tiles wherever the list is shown. It also decides what is lost when there are more items
 * than tiles, since the end of the list is cut off.
 */
#include "events/championship/prizes/championship_prize_items.h"

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/progress/medal_data.h"
#include "data/tokens/token_data.h"
#include "ui/texts/effect_texts.h"

namespace {

// The order of the shells in a prize.
int GetAmmoSoftPriority(const Def<AmmoData>& ammo) {
  constexpr std::string_view kOrder[] = {"S-AP", "AP", "ROCKET", "HE"};
  const auto found = std::ranges::find(kOrder, ammo->Acronym());
  // The index in the list is the rank, so "AP" gives 1 and "HE" gives 3. An acronym that isn't
  // listed gives 0 and sorts level with "S-AP".
  return found == std::end(kOrder) ? 0 : static_cast<int>(found - kOrder);
}

}  // namespace

std::vector<RewardItemData> PrizeItems(const ChampionshipRewardData& prize, bool withHard) {
  std::vector<RewardItemData> items;
  // Amounts of zero or less are dropped here, so the calls below need no checks. Currencies and
  // cards pass an empty definition, as their type says enough.
  const auto add = [&items](const Def<IdentifiedDefinition>& data, ItemType type, int amount) {
    if (amount > 0) items.emplace_back(data, type, amount);
  };
  if (const auto medal = Catalogue::Current().championshipMedals.Get(prize.medal))
    add(medal, ItemType::ChampionshipMedal, 1);
  add({}, ItemType::TankShredCurrency, prize.tankShredCurrency);
  add({}, ItemType::SoftCurrency, prize.soft);
  for (const auto& [rarity, amount] : prize.cards) {
    using enum PowerUpCardData::Rarity;
    add({},
        rarity == Common ? ItemType::NormalProps
        : rarity == Rare ? ItemType::RareProps
                         : ItemType::EpicProps,
        amount);
  }
  for (const auto& pattern : prize.patterns) add(pattern, ItemType::Painting, 1);
  for (const auto& decal : prize.decals) add(decal, ItemType::Painting, 1);
  // The prize is const, so its shells are sorted in a copy. HE, AP, S-AP becomes S-AP, AP, HE, and
  // the stable sort keeps shells of equal rank in their given order.
  std::vector shells(prize.ammo.begin(), prize.ammo.end());
  std::ranges::stable_sort(shells, {},
                           [](const auto& shell) { return GetAmmoSoftPriority(shell.first); });
  for (const auto& [ammo, amount] : shells) add(ammo, ItemType::Ammo, amount);
  for (const auto& [fragment, amount] : prize.commanderFragments)
    add(fragment, ItemType::CommanderFragment, amount);
  for (const auto& [medal, amount] : prize.commanderMedal)
    add(medal, ItemType::CommanderMedal, amount);
  for (const auto& energy : prize.unlimitedEnergies) add(energy, ItemType::Fuel_Infinite, 1);
  if (withHard) add({}, ItemType::HardCurrency, prize.hard);
  return items;
}

std::string PrizeEffects(const ChampionshipRewardData& prize) {
  std::vector<std::string> effects;
  // Only the first pattern and the first decal are described, even if the prize holds more.
  if (!prize.patterns.empty())
    effects.push_back(Utils::CustomsEffectText(*prize.patterns[0], true));
  if (!prize.decals.empty()) effects.push_back(Utils::CustomsEffectText(*prize.decals[0], true));
  // A custom may have no effect text. Left in, an empty one would give a stray comma, as in ",
  // Attack 3%".
  std::erase(effects, "");
  return fmt::format("{}", fmt::join(effects, ", "));
}

/*
 * Turns the server's records of a run into the client's own values and works out which floors are
 * special. The conversions nest: the answer to a play holds a run, a run holds rewards, and
 * rewards look up their ids in the current catalogue. Two tables translate states and card types
 * in both directions. Questions about floors are answered from the metadata that the manager holds
 * at the moment of the call, so a floor may change its kind after a refresh.
 */
#include "events/tower_of_fortune/tower_of_fortune_data.h"

#include <fmt/ranges.h>

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "metagame/records/events/tower_of_fortune.h"

namespace {

using enum TowerOfFortuneCardType;

// Read in both directions. `None` has no row: an unknown text becomes `None`, and `None` is
// written as "none".
constexpr std::pair<TowerOfFortuneState, std::string_view> kStates[] = {
    {TowerOfFortuneState::Playing, "playing"},
    {TowerOfFortuneState::InContinue, "in_continue"},
    {TowerOfFortuneState::PlayingAfterContinue, "playing_after_continue"},
    {TowerOfFortuneState::Finished, "finished"}};

constexpr std::pair<TowerOfFortuneCardType, std::string_view> kCardTypes[] = {
    {SoftCurrency, "softCurrency"},
    {HardCurrency, "hardCurrency"},
    {TechTreePoints, "techTreePoints"},
    {UnlimitedEnergy, "unlimitedEnergy"},
    {Pattern, "pattern"},
    {Decal, "decal"},
    {Ammo, "ammo"},
    {PowerUpCommon, "powerUpCommon"},
    {PowerUpRare, "powerUpRare"},
    {PowerUpLegendary, "powerUpLegendary"},
    {Defeat, "defeat"}};

template <class Value>
std::string_view TextIn(const auto& table, Value value) {
  for (const auto& [entry, text] : table) {
    if (entry == value) return text;
  }
  return "none";
}

// The first matching row wins. `Value` must have an enumerator `None`, which stands for a text
// that the table lacks.
template <class Value>
Value ValueIn(const auto& table, std::string_view text) {
  for (const auto& [entry, known] : table) {
    if (known == text) return entry;
  }
  return Value::None;
}

// Gives each definition one entry, in the order in which the definitions first turn up. If two ids
// lead to the same definition with the amounts 2 and 3, the result holds it once with 5.
template <class T>
TowerOfFortuneRewardsData::Counts<T> CountsOf(const IdMap<int>& ids, const auto& catalogue) {
  TowerOfFortuneRewardsData::Counts<T> counts;
  for (const auto& [id, amount] : ids) {
    const Def<T> data = catalogue.Get(id);
    if (!data) continue;
    const auto known =
        std::ranges::find(counts, data, [](const auto& count) { return count.data; });
    if (known == counts.end())
      counts.push_back({data, amount});
    else
      known->amount += amount;
  }
  return counts;
}

std::vector<Def<TankCustomsData>> CopiesOf(const TowerOfFortuneRewardsData::Customs& customs,
                                           const auto& catalogue) {
  std::vector<Def<TankCustomsData>> copies;
  for (const auto& [id, quantity, hours] : customs) {
    const auto original = catalogue.Get(id);
    // A quantity below 1 must not reach `insert`, which takes an unsigned count and would read -1
    // as a huge number.
    if (!original || quantity < 1) continue;
    // The duration belongs to this prize, so it is set on a copy; set on the catalogue's
    // definition, it would change for all who use that. Part hours are rounded up, so 1.5 becomes
    // 2. With a quantity of 3, the one copy is entered three times.
    const auto copy = PrivateCopyOf(original);
    copy->SetDuration(TimeSpan::FromHours(CeilToInt(hours)));
    copies.insert(copies.end(), quantity, copy);
  }
  return copies;
}

// Gives a text such as "[a: 2, b: 5]", and "[]" for an empty list.
template <class T>
std::string TextOf(const TowerOfFortuneRewardsData::Counts<T>& counts) {
  std::vector<std::string> texts;
  for (const auto& [data, amount] : counts)
    texts.push_back(fmt::format("{}: {}", IdOf(data), amount));
  return fmt::format("[{}]", fmt::join(texts, ", "));
}

std::string TextOf(const std::vector<Def<TankCustomsData>>& customs) {
  std::vector<std::string> texts;
  for (const Def<TankCustomsData>& custom : customs)
    texts.push_back(fmt::format("{}: {}h", IdOf(custom), custom->Duration().ToString()));
  return fmt::format("[{}]", fmt::join(texts, ", "));
}

// Falls back to a default record while there is no metadata, so the floor methods need no test for
// it. Otherwise the reference points into the manager's metadata, which a refresh replaces or
// drops. Read from it at once and do not keep it.
const HandlerResponses::TowerOfFortuneMetadata& TowerRules() {
  static const HandlerResponses::TowerOfFortuneMetadata kNone;
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  return metadata ? *metadata : kNone;
}

}  // namespace

TowerOfFortuneCardType TowerOfFortuneCardData::TowerOfFortuneCardTypeFromString(
    std::string_view text) {
  return ValueIn<TowerOfFortuneCardType>(kCardTypes, text);
}

std::string_view TowerOfFortuneCardData::TowerOfFortuneStringTypeFromType(
    TowerOfFortuneCardType type) {
  return TextIn(kCardTypes, type);
}

TowerOfFortuneCardData TowerOfFortuneCardData::Of(
    const HandlerResponses::TowerOfFortuneCardSerialized& record) {
  return {TowerOfFortuneCardTypeFromString(record.type), record.id, record.quantity,
          record.durationHours};
}

std::string TowerOfFortuneCardData::ToString() const {
  std::string text = fmt::format("Type: {}", TowerOfFortuneStringTypeFromType(Type));
  if (Id) text += fmt::format(", Id: {}", *Id);
  if (Quantity) text += fmt::format(", Quantity: {}", *Quantity);
  return text;
}

TowerOfFortuneRewardsData TowerOfFortuneRewardsData::Of(
    const HandlerResponses::TowerOfFortuneRewards& record) {
  const Catalogue& catalogue = Catalogue::Current();
  // Patterns and decals are passed on as raw records, because the other overload makes the copies
  // that carry the won durations.
  return Of(record.softCurrency, record.hardCurrency, record.techTreePoints,
            CountsOf<UnlimitedEnergyData>(record.unlimitedEnergy, catalogue.unlimitedEnergyPacks),
            record.pattern, record.decal,
            CountsOf<PowerUpCardData>(record.powerUp, catalogue.powerUpCards),
            CountsOf<AmmoData>(record.ammo, catalogue.ammo));
}

TowerOfFortuneRewardsData TowerOfFortuneRewardsData::Of(
    int softCurrency, int hardCurrency, int techTreePoints,
    Counts<UnlimitedEnergyData> unlimitedEnergies, const Customs& patterns, const Customs& decals,
    Counts<PowerUpCardData> powerUps, Counts<AmmoData> ammo) {
  return {softCurrency,
          hardCurrency,
          techTreePoints,
          std::move(unlimitedEnergies),
          CopiesOf(patterns, Catalogue::Current().tankPatterns),
          CopiesOf(decals, Catalogue::Current().tankDecals),
          std::move(powerUps),
          std::move(ammo)};
}

std::string TowerOfFortuneRewardsData::ToString() const {
  return fmt::format(
      "SoftCurrency: {}, HardCurrency: {}, TechTreePoints: {}, UnlimitedEnergies: {}, "
      "Patterns: {}, Decals: {}, PowerUps: {}, Ammo: {}",
      SoftCurrency, HardCurrency, TechTreePoints, TextOf(UnlimitedEnergies), TextOf(Patterns),
      TextOf(Decals), TextOf(PowerUps), TextOf(Ammo));
}

TowerOfFortuneData TowerOfFortuneData::Of(const HandlerResponses::TowerOfFortune& record) {
  // The values are matched to the fields by position. Several neighbours are plain integers, so a
  // changed order would still compile and mix them up.
  return {record.id,
          TowerOfFortuneStateFromString(record.state),
          record.gaveUp,
          record.floor,
          record.continuesUsed,
          record.entryCost,
          record.continueCost,
          TowerOfFortuneRewardsData::Of(record.rewards)};
}

TowerOfFortuneState TowerOfFortuneData::TowerOfFortuneStateFromString(std::string_view text) {
  return ValueIn<TowerOfFortuneState>(kStates, text);
}

std::string_view TowerOfFortuneData::StateAsString() const { return TextIn(kStates, State); }

// With a multiplier of 10, the floors 10, 20 and 30 are super-lucky. A multiplier of 0 means that
// there are none; it is tested first, because a remainder by zero is undefined.
bool TowerOfFortuneData::IsFloorSuperLucky(int floor) {
  const int every = TowerRules().superLuckyFloorsMultiplier;
  return every != 0 && floor % every == 0;
}

// Super-lucky takes precedence: with the multipliers 5 and 10, floor 15 is lucky, but floor 20 is
// not.
bool TowerOfFortuneData::IsFloorLucky(int floor) {
  const int every = TowerRules().luckyFloorsMultiplier;
  return !IsFloorSuperLucky(floor) && every != 0 && floor % every == 0;
}

FloorType TowerOfFortuneData::TypeOfFloor(int floor) {
  if (IsFloorSuperLucky(floor)) return FloorType::SuperLucky;
  return IsFloorLucky(floor) ? FloorType::Lucky : FloorType::Normal;
}

int TowerOfFortuneData::NextLuckyFloor() const {
  const int every = TowerRules().luckyFloorsMultiplier;
  if (every == 0) return 0;
  // The integer division finds the next multiple strictly above the current floor. With a
  // multiplier of 5, floor 7 gives 5 * (1 + 1) = 10, and floor 10 gives 15. If every tenth floor
  // is super-lucky, the 10 found from floor 7 is passed over and 15 is returned.
  const int next = every * (Floor / every + 1);
  return IsFloorSuperLucky(next) ? next + every : next;
}

int TowerOfFortuneData::NextSuperLuckyFloor() const {
  const int every = TowerRules().superLuckyFloorsMultiplier;
  return every == 0 ? 0 : every * (Floor / every + 1);
}

TowerOfFortunePlayData TowerOfFortunePlayData::Of(
    const HandlerResponses::TowerOfFortunePlayResponse& record) {
  // The index is stored unchecked. The manager turns down an answer whose index lies outside the
  // drawn cards before it calls this, because `ChosenCard` would throw.
  TowerOfFortunePlayData play{.TowerOfFortune = TowerOfFortuneData::Of(record.towerOfFortune),
                              .ChosenCardIndex = record.chosenCardIndex};
  // With three cards and the index 1, `NotChosenCards` receives the cards 0 and 2.
  for (int i = 0; i < std::ssize(record.drawnCards); ++i) {
    play.DrawnCards.push_back(TowerOfFortuneCardData::Of(record.drawnCards[i]));
    if (i != record.chosenCardIndex) play.NotChosenCards.push_back(play.DrawnCards.back());
  }
  return play;
}

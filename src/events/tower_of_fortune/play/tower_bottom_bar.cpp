/*
 * Keeps a row of counters, one for each kind of prize, and the exit button. Setup fills the
 * counters from the totals of the active run; after that, SetElementQuantity adds what single
 * cards bring. ConvertTypeToIndex leads from a card type to its counter, and GetCurrentQuantity
 * from a counter to its total, so a new kind of prize needs an entry in both.
 */
#include "events/tower_of_fortune/play/tower_bottom_bar.h"

#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "ui/kit/animate.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneBottomBarElement);
REGISTER_COMPONENT(TowerOfFortuneBottomBar);

namespace {

// Adds up amounts, not entries: two kinds of ammo with 3 and 5 pieces give 8.
template <class T>
int SumOf(const TowerOfFortuneRewardsData::Counts<T>& counts, auto counted) {
  int sum = 0;
  for (const auto& [data, amount] : counts)
    if (counted(*data)) sum += amount;
  return sum;
}

int CardsOf(const TowerOfFortuneRewardsData& rewards, PowerUpCardData::Rarity rarity) {
  return SumOf(rewards.PowerUps, [=](const auto& card) { return card.CardRarity() == rarity; });
}

constexpr auto kAll = [](const auto&) { return true; };

}  // namespace

SceneObject& TowerOfFortuneBottomBarElement::Icon() const { return _icon->Object(); }

// Replaces the total, where SetQuantity adds to it. The counter runs up from 0, and an icon with
// nothing to count is half transparent.
void TowerOfFortuneBottomBarElement::Reset(int quantity) {
  _prizeQuantity = quantity;
  _icon->SetAlpha(quantity > 0 ? 1 : 0.5f);
  _counter->StartCounting(0, quantity);
}

// `quantity` is what comes on top, while the counter is given the new total: after Reset(5), a
// call with 3 counts to 8. A zero leaves a dimmed icon dimmed.
void TowerOfFortuneBottomBarElement::SetQuantity(int quantity) {
  _prizeQuantity += quantity;
  if (quantity > 0) _icon->SetAlpha(1);
  _counter->CountTo(_prizeQuantity);
  if (ActiveInHierarchy()) ui::Animate(Icon(), "bump");
}

TowerOfFortuneBottomBar::ElementIndexes TowerOfFortuneBottomBar::ConvertTypeToIndex(
    TowerOfFortuneCardType type) {
  // The place in this table is the numeric value of the card type, so its order must follow that
  // enum and not ElementIndexes. Values past the end become ERROR.
  constexpr ElementIndexes kIndexes[] = {
      SOFT,  HARD, GLOBAL,        UNLIMITEDENERGY, PATTERN,
      DECAL, AMMO, COMMONPOWERUP, RAREPOWERUP,     LEGENDARYPOWERUP};
  const auto place = static_cast<size_t>(type);
  return place < std::size(kIndexes) ? kIndexes[place] : ERROR;
}

int TowerOfFortuneBottomBar::GetCurrentQuantity(const TowerOfFortuneRewardsData& rewards,
                                                ElementIndexes index) {
  using enum PowerUpCardData::Rarity;
  switch (index) {
    case HARD:
      return rewards.HardCurrency;
    case SOFT:
      return rewards.SoftCurrency;
    case GLOBAL:
      return rewards.TechTreePoints;
    case COMMONPOWERUP:
      return CardsOf(rewards, Common);
    case RAREPOWERUP:
      return CardsOf(rewards, Rare);
    case LEGENDARYPOWERUP:
      return CardsOf(rewards, Legendary);
    case UNLIMITEDENERGY:
      return SumOf(rewards.UnlimitedEnergies, kAll);
    case PATTERN:
      // The shared counter takes the number of entries here, where ammo and energy add up their
      // amounts.
      return static_cast<int>(rewards.Patterns.size() + rewards.Decals.size());
    case AMMO:
      return SumOf(rewards.Ammo, kAll);
    default:
      return 0;
  }
}

// ERROR comes last in the enum, so its value is the number of counters: 9, because DECAL repeats
// the value of PATTERN.
void TowerOfFortuneBottomBar::Defaults() { _elements.resize(ERROR); }

void TowerOfFortuneBottomBar::Wire(Wiring& w) {
  w.Click(_exitButton, [this] { ExitTapped.Raise(); });
}

void TowerOfFortuneBottomBar::Setup() {
  // Without an active run, the counters are reset to 0.
  const auto& run = App::TowerOfFortuneManager().ActiveTowerOfFortune();
  for (int index = 0; index < std::ssize(_elements); ++index)
    _elements[index]->Reset(
        run ? GetCurrentQuantity(run->Rewards, static_cast<ElementIndexes>(index)) : 0);
}

void TowerOfFortuneBottomBar::SetElementQuantity(TowerOfFortuneCardType type, int quantity) {
  // ERROR equals the size of the list, so this one check drops kinds without a counter. IconOf
  // relies on the same.
  const size_t index = ConvertTypeToIndex(type);
  if (index < _elements.size()) _elements[index]->SetQuantity(quantity);
}

SceneObject* TowerOfFortuneBottomBar::IconOf(TowerOfFortuneCardType type) const {
  const size_t index = ConvertTypeToIndex(type);
  return index < _elements.size() ? &_elements[index]->Icon() : nullptr;
}

void TowerOfFortuneBottomBar::SetExit(bool active) { _exitButton->SetInteractable(active); }

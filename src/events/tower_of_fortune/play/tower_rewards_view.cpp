/*
 * Translates the rewards of a climb into the form that the inherited chest view takes, hands them
 * over, and then has the screen manager show the view.
 */
#include "events/tower_of_fortune/play/tower_rewards_view.h"

#include "app/services.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(TowerOfFortuneRewardsView);

void TowerOfFortuneRewardsView::ShowView(const TowerOfFortuneRewardsData& rewards) {
  // While the view is open, another call is ignored, so the rewards on screen are not replaced.
  if (IsOpen()) return;
  ChestRewards shown{.softCurrency = rewards.SoftCurrency, .hardCurrency = rewards.HardCurrency};
  for (const auto& [card, amount] : rewards.PowerUps) shown.cards[IdOf(card)] += amount;
  auto& things = shown.specialPrizes;
  // The list holds one entry per pass, not an amount: a count of 3 inserts the same id three
  // times.
  for (const auto& [pass, count] : rewards.UnlimitedEnergies)
    things.unlimitedEnergy.insert(things.unlimitedEnergy.end(), count, IdOf(pass));
  for (const auto* customs : {&rewards.Patterns, &rewards.Decals})
    for (const Def<TankCustomsData>& custom : *customs)
      things.patternDecal.push_back(
          {IdOf(custom), static_cast<int>(custom->Duration().TotalHours())});
  for (const auto& [ammo, amount] : rewards.Ammo) things.ammo.push_back({IdOf(ammo), amount});
  ShowRewards(std::move(shown), rewards.TechTreePoints);
  App::ScreenManager()->AppendWindow(this);
}

void TowerOfFortuneRewardsView::Show() {
  // The inherited Show runs first, and the card animation then starts on top of it.
  ChestOpeningView::Show();
  Run(AnimateCards());
}

/*
 * Turns the rewards of a tower run into a booking on the profile, into reveals on the screen, and
 * into the item data that presents a single card. Booking and showing are independent: neither
 * calls the other, so a caller that wants both has to start both. The two reveals are routines
 * that take the rewards by value, because they go on after the caller's own copy may be gone.
 */
#include "events/tower_of_fortune/tower_rewards.h"

#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/tower.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "events/tower_of_fortune/play/tower_rewards_view.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

namespace App {

// The customs and the energy lie in the server's inventory, which this fetches anew.
void BookTowerRewards(const TowerOfFortuneRewardsData& rewards) {
  Analytics::ClaimRewardMineClearance();
  // The annex carries only the currencies, tech tree points and power-up cards. Ammunition goes
  // straight into the inventory in the loop below, which skips null definitions and amounts of 0
  // or less.
  LocalAnnex annex;
  annex.hardCurrency = rewards.HardCurrency;
  annex.softCurrency = rewards.SoftCurrency;
  annex.techTreePoints = rewards.TechTreePoints;
  annex.powerUpCards = rewards.PowerUps;
  UserProfile().ApplyEmailAnnex(annex, {}, false, false, "TowerOfFortuneRewards");
  // As with a pack, the player may get more ammunition than the usual limit.
  for (const auto& [ammo, amount] : rewards.Ammo)
    if (ammo && amount > 0) UserProfile().Inventory().Add(ammo->CreateItem(), amount, true);
}

Routine ShowTowerRewards(TowerOfFortuneRewardsData rewards) {
  co_await Seconds{0.3};
  // The game may have left its screens during the wait, so the screen manager is checked again
  // before the popup is fetched.
  if (!ScreenManager()) co_return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  ObtainItemData& data = popup->ObtainData;
  data.AddPositive(ItemType::HardCurrency, rewards.HardCurrency);
  data.AddPositive(ItemType::SoftCurrency, rewards.SoftCurrency);
  data.AddPositive(ItemType::Technology_Public, rewards.TechTreePoints);
  for (const auto& [card, amount] : rewards.PowerUps) data.Add(ObtainPowerUpCardData(card, amount));
  for (const Def<TankCustomsData>& decal : rewards.Decals) data.Add(decal);
  for (const Def<TankCustomsData>& pattern : rewards.Patterns) data.Add(pattern);
  for (const auto& [pass, count] : rewards.UnlimitedEnergies) data.Add(pass, count);
  for (const auto& [ammo, amount] : rewards.Ammo) data.Add(ObtainAmmoData(ammo, amount));
  // Everything has to be added before this call closes the collection.
  popup->FinishAdd();
}

Routine ShowNonScalarTowerRewards(TowerOfFortuneRewardsData rewards) {
  const Ref<TowerOfFortuneRewardsView> view = Windows::TowerRewards.Get();
  view->ShowView(rewards);
  // The lambda holds its own reference. A view that is destroyed without being closed also ends
  // the wait, otherwise the routine would never finish.
  co_await WaitUntil([view] { return !view || view->ViewClosed(); });
}

// Maps a card's type to a catalogue entry and an item type. A card without an id looks up an empty
// id, and one without a quantity counts as 0.
RewardItemData RewardOfTowerCard(const TowerOfFortuneCardData& card) {
  using enum TowerOfFortuneCardType;
  const Catalogue& catalogue = Catalogue::Current();
  const UniqueId id = card.Id.value_or(UniqueId());
  const int amount = card.Quantity.value_or(0);
  // A custom lasts as long as the card says.
  const auto timed = [&](const auto& original) -> Def<IdentifiedDefinition> {
    if (!original) return {};
    // The catalogue's definition is shared, so the duration is set on a private copy. Hours are
    // rounded up: a duration of 1.5 becomes 2 hours. A card without a duration leaves the copy's
    // own one as it is.
    const auto copy = PrivateCopyOf(original);
    if (card.Duration) copy->SetDuration(TimeSpan::FromHours(CeilToInt(*card.Duration)));
    return copy;
  };
  switch (card.Type) {
    case SoftCurrency:
      return {{}, ItemType::SoftCurrency, amount};
    case HardCurrency:
      return {{}, ItemType::HardCurrency, amount};
    case TechTreePoints:
      return {{}, ItemType::Technology_Public, amount};
    case UnlimitedEnergy:
      return {catalogue.unlimitedEnergyPacks.Get(id), ItemType::Fuel_Infinite, amount};
    case Pattern:
      return {timed(catalogue.tankPatterns.Get(id)), ItemType::Painting, amount};
    case Decal:
      return {timed(catalogue.tankDecals.Get(id)), ItemType::Painting, amount};
    case Ammo:
      return {catalogue.ammo.Get(id), ItemType::Ammo, amount};
    case PowerUpRare:
      return {catalogue.powerUpCards.Get(id), ItemType::RareProps, amount};
    case PowerUpLegendary:
      return {catalogue.powerUpCards.Get(id), ItemType::EpicProps, amount};
    // Card types not named above are treated as ordinary power-up cards.
    default:
      return {catalogue.powerUpCards.Get(id), ItemType::Props, amount};
  }
}

}  // namespace App

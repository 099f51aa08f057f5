/*
 * Draws the tanks, cards or ammunition of the current bounty war and remembers which slot is
 * selected. A tap on a tank or card goes through SelectSlot, which stores the slot, redraws
 * through ShowFor and then raises SlotSelected, so that a listener already reads the new
 * CurrentSlot. ShowFor asks the manager for the war at each call and hands it to the slots.
 */
#include "events/bounty_war/bounty_war_loadout_panel.h"

#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarTankSlot);
REGISTER_COMPONENT(BountyWarLoadoutPanel);

void BountyWarTankSlot::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
  w.StartsHidden(_selectObj);
}

void BountyWarTankSlot::Show(const std::shared_ptr<TankItem>& tank) {
  SetActive(tank != nullptr);
  if (!tank) return;
  // A missing piece gives an empty sprite, so ShowOrHide has no picture to show for it.
  const auto pictureOf = [](const auto& piece) {
    return piece ? piece->Data()->Thumbnail() : Asset<Sprite>();
  };
  _picture->SetSprite(tank->Data()->Thumbnail());
  _title->SetText(tank->Title());
  ui::ShowOrHide(*_drone, pictureOf(tank->EquippedDrone()));
  ui::ShowOrHide(*_pattern, pictureOf(tank->EquippedPattern()));
  ui::ShowOrHide(*_decal, pictureOf(tank->EquippedDecal()));
}

void BountyWarLoadoutPanel::Defaults() {
  _tankItems.resize(BountyWar::kSlots);
  _cardItems.resize(BountyWar::kSlots);
  _ammoItems.resize(BountyWar::kSlots);
}

void BountyWarLoadoutPanel::Wire(Wiring& w) {
  for (int slot = 0; slot < std::ssize(_tankItems); ++slot) {
    // The slot is captured by value, as the loop counter is gone at the time of a tap. Drone
    // stands here for each type but Card, since SelectSlot files them all under the tank slot.
    w.On(_tankItems[slot]->Tapped, [this, slot] {
      ui::Sounds().PlayTabsAndJoinButtons();
      SelectSlot(BountyItemType::Drone, slot);
    });
  }
  for (int slot = 0; slot < std::ssize(_cardItems); ++slot)
    w.On(_cardItems[slot]->EventCardSelected,
         [this, slot] { SelectSlot(BountyItemType::Card, slot); });
  w.StartsHidden(_cardContext, _ammoContext);
}

void BountyWarLoadoutPanel::SelectSlot(BountyItemType type, int slot) {
  (type == BountyItemType::Card ? _currentCardSlot : _currentTankSlot) = slot;
  // On a hidden panel the choice is stored but not drawn or announced. The next ShowFor draws it.
  if (!ActiveInHierarchy()) return;
  Refresh();
  SlotSelected.Raise();
}

void BountyWarLoadoutPanel::ShowFor(BountyItemType type) {
  _type = type;
  const bool isCard = type == BountyItemType::Card, isAmmo = type == BountyItemType::Ammo;
  // Tanks are the default for a type that is neither Card nor Ammo. The switch comes before the
  // check for a war, so without one the right group is up but its slots are left as they were.
  _tanksPanel->SetActive(!isCard && !isAmmo);
  _cardContext->SetActive(isCard);
  _ammoContext->SetActive(isAmmo);
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  if (!war) return;
  const auto& tanks = war->ActivateTanks();
  for (int slot = 0; slot < std::ssize(_tankItems); ++slot) {
    // There may be fewer tanks than slots: with two tanks, slot 2 gets null and hides itself.
    _tankItems[slot]->Show(slot < std::ssize(tanks) ? tanks[slot] : nullptr);
    _tankItems[slot]->SetSelected(slot == _currentTankSlot);
  }
  // A slot forgets the war when it is hidden.
  for (int slot = 0; isCard && slot < std::ssize(_cardItems); ++slot) {
    _cardItems[slot]->slot = slot;
    _cardItems[slot]->SetupBountyWarChampionship(war);
    _cardItems[slot]->SetSelected(slot == _currentCardSlot);
  }
  for (int slot = 0; isAmmo && slot < std::ssize(_ammoItems); ++slot) {
    _ammoItems[slot]->slot = slot;
    _ammoItems[slot]->SetupBountyWarChampionship(war);
  }
}

void BountyWarLoadoutPanel::TryChangedCardEmptySlot() {
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  // The scan starts at slot 0, so the lowest empty slot wins. The current slot is passed over even
  // when it is empty, and if no other one is free the selection stays and nothing is raised.
  for (int slot = 0; war && slot < BountyWar::kSlots; ++slot) {
    if (slot != _currentCardSlot && war->InSlot(BountyItemType::Card, slot).IsEmpty())
      return SelectSlot(BountyItemType::Card, slot);
  }
}

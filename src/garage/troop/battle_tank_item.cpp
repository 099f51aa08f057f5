/*
 * Whenever the card is enabled, it reads its slot from the equipped troop and shows either the
 * tank or the panel of an empty slot. The tank is not stored here: `Tank` reads it back from the
 * panel that `SetUp` filled.
 */
#include "garage/troop/battle_tank_item.h"

#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "profile/local_profile.h"
#include "ui/kit/rarity.h"

REGISTER_COMPONENT(BattleTankItem);

void BattleTankItem::OnEnabled() {
  const auto& troop = App::UserProfile().EquippedTanks();
  // With two slots in the troop, index 2 hides the card.
  if (_tankIndex >= std::ssize(troop)) return SetActive(false);
  SetUp(troop[_tankIndex]);
}

void BattleTankItem::SetUp(const std::shared_ptr<TankItem>& tank) {
  _equipedPanel->SetActive(tank != nullptr);
  _notEquipedPanel->SetActive(!tank);
  _equipedPanel->Setup(tank);
  const bool premium = tank && tank->Data()->RequiresPremium();
  _premiumBG->SetColor(ui::ColorOf(premium ? ui::Rarity::Legendary : ui::Rarity::Rare));
}

const std::shared_ptr<TankItem>& BattleTankItem::Tank() const { return _equipedPanel->Tank(); }

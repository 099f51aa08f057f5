/*
 * Paints one tank cell and reports taps on it. Setup stores the tank, fills the texts and colors
 * from DescribeTank, then compares unique ids with the equipped troop to choose a button.
 * AddListener has to come before Setup, which asks the slot callback at once. A tap on the cell
 * and a tap on a button run the same handler, so the listener decides what happens to the tank.
 */
#include "garage/quick_equip/tank_equip_item.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankEquipItem);

void TankEquipItem::Wire(Wiring& w) {
  const auto tapped = [this] {
    ui::Sounds().PlayBackButton();
    if (_tank && _onClick) _onClick(_tank);
  };
  w.OwnClick(tapped);
  for (const auto& button : {_removeButton, _replaceButton, _exchangeButton})
    w.Click(button, tapped);
}

void TankEquipItem::AddListener(std::function<int()> currentSlot,
                                std::function<void(const TankPtr&)> onClick) {
  _onGetCurrentSlotIndex = std::move(currentSlot);
  _onClick = std::move(onClick);
}

void TankEquipItem::Setup(TankPtr tank) {
  _tank = std::move(tank);
  const TankFacts facts = DescribeTank(_tank);
  _tumbnail->SetSprite(facts.picture);
  _tankName->SetText(facts.title);
  _tankTier->SetText(Utils::IntToRoman(_tank->Tier()));
  _powerValue->SetText(Format("{0:N0}", facts.power));
  _background->SetColor(facts.bgColor);
  _tierBackground->SetColor(facts.tierColor);
  _topBackground->SetColor(facts.topColor);
  _premiumContent->SetActive(facts.isPremium);

  const auto& troop = App::UserProfile().EquippedTanks();
  const auto holds = [&](const TankPtr& tank) {
    // A slot may hold null, which matches nothing.
    return tank && tank->UniqueId() == _tank->UniqueId();
  };
  const bool equipped = std::ranges::any_of(troop, holds);
  _inBattleContent->SetActive(equipped);
  const int slot = _onGetCurrentSlotIndex ? _onGetCurrentSlotIndex() : -1;
  if (slot < 0 || slot >= std::ssize(troop)) return;
  const bool here = holds(troop[slot]);
  // With A, B and C equipped and A's slot chosen, A offers remove, B offers exchange, and an
  // unequipped D offers replace.
  _removeButton->SetActive(here);
  _exchangeButton->SetActive(!here && equipped);
  _replaceButton->SetActive(!equipped);
}

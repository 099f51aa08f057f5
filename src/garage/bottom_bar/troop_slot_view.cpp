/*
 * Fills one slot of the troop, with the tank's card or with an icon that explains the empty slot.
 * The bar calls `TroopSlotView::Setup`, which passes the tank on to the card, and switches the
 * slot's other parts itself.
 */
#include "garage/bottom_bar/troop_slot_view.h"

#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/dry_controller_tank_item.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/tank_troop_index.h"
#include "ui/kit/labels.h"

REGISTER_COMPONENT(TroopTankCard);
REGISTER_COMPONENT(TroopSlotView);

void TroopTankCard::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  // The old picture and texts remain for a null tank, which does not show because
  // `TroopSlotView::Setup` hides the card.
  if (!_tank) return;
  _picture->SetSprite(_tank->GarageTumbnail());
  _name->SetText(ToUpper(_tank->Title()));
  _tier->SetText(Utils::IntToRoman(_tank->Tier()));
  _power->SetText(Utils::MinifyLong(UIAttributes::CurrentTankPower(_tank->Mass(), *_tank)));
}

void TroopSlotView::Wire(Wiring& w) {
  // `Setup` and the bar's `SetEditing` fetch these two components and use them without a null
  // check.
  w.Needs<TankTroopIndex>();
  w.Needs<DryControllerTankItem>();
  w.StartsHidden(selectEffect, troopSelect, claimTip, upgradeTip, editorContent, exChangeButton);
}

void TroopSlotView::Setup(int slot, const std::shared_ptr<TankItem>& tank) {
  GetComponent<TankTroopIndex>()->_index = slot;
  card->SetActive(tank != nullptr);
  card->Setup(tank);
  // The slot's state is looked up just when there is no tank. A filled slot passes an empty
  // sprite.
  ui::ShowOrHide(*stateIcon, tank ? Asset<Sprite>() : DescribeSlot(slot).icon);
}

#include "garage/bottom_bar/troop_slot_view.h"

#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/animation/tween.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/dry_controller_tank_item.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/troop/tank_troop_index.h"
#include "ui/kit/animate.h"

REGISTER_COMPONENT(TroopTankCard);
REGISTER_COMPONENT(TroopSlotView);

void TroopTankCard::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  if (!_tank) return;
  _picture->SetSprite(_tank->GarageTumbnail());
  _name->SetText(_tank->Title());
  _tier->SetText(Utils::IntToRoman(_tank->Tier()));
  ShowPower(UIAttributes::CurrentTankPower(_tank->Mass(), *_tank));
}

void TroopTankCard::ShowPower(int power) {
  KillTweens(*this);
  _shownPower = power;
  _power->SetText(Utils::MinifyLong(power));
}

void TroopTankCard::CountPowerTo(int power) {
  constexpr float kSeconds = 0.6f;
  ui::Animate(_power->Object(), "bump");
  TweenFloat(*this, static_cast<float>(std::exchange(_shownPower, power)),
             static_cast<float>(power), kSeconds,
             [this](float shown) { _power->SetText(Utils::MinifyLong(RoundToInt(shown))); });
}

void TroopTankCard::EndPowerHighlight() { ShowPower(_shownPower); }

void TroopSlotView::Wire(Wiring& w) {
  w.Needs<TankTroopIndex>();
  w.Needs<DryControllerTankItem>();
  w.StartsHidden(selectEffect, troopSelect, claimTip, upgradeTip, editorContent, exChangeButton);
}

void TroopSlotView::Setup(int slot, const std::shared_ptr<TankItem>& tank) {
  GetComponent<TankTroopIndex>()->_index = slot;
  card->SetActive(tank != nullptr);
  card->Setup(tank);
  status->ShowLockPanel(!tank);
  if (!tank) status->Show(slot);
}

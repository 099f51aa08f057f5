#include "garage/troop/tank_status_bar.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankStatusBar);

void TankStatusBar::Wire(Wiring& w) { w.StartsHidden(_alert, _powerUpPanel); }

void TankStatusBar::Show(int slot) {
  _slot = slot;
  const SlotFacts facts = DescribeSlot(slot);
  const bool isBuilding = facts.status == TankSlotStatus::Unlocking;
  _icon->SetSprite(facts.icon);
  _stateText->SetText(facts.text);
  ui::ShowOrHide(*_detail, facts.goal > 0 ? fmt::format("{} / {}", facts.value, facts.goal) : "");
  _time->SetActive(isBuilding);
  if (isBuilding)
    CountDownSlot(_time, slot, [this] { Show(_slot); });
  else
    ui::StopCountdown(_time);
  UnlockTankSlotPop::OfferClaim(slot);
  UpdateAlertState();
}

void TankStatusBar::UpdateAlertState() {
  const auto statusOf = &TankSlotBuildFactoryManager::GetTankSlotStatus;
  _alert->SetActive(_slot == 2 && statusOf(1) == TankSlotStatus::Unlocked &&
                    statusOf(2) == TankSlotStatus::CanUnlock);
}

void TankStatusBar::SetPowerUpPanelState(bool state) { _powerUpPanel->SetActive(state); }

void TankStatusBar::SetPowerUpText(int power, bool play) {
  _powerText->CountTo(power);
  if (!play) _powerText->FinishCounting();
}

void TankStatusBar::FadeOut() { ui::Animate(*_powerUpPanel, "floatAway"); }

#include "garage/troop/tank_status_bar.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "ui/kit/animate.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankStatusBar);

void TankStatusBar::Wire(Wiring& w) { w.StartsHidden(_alert, _powerUpPanel); }

void TankStatusBar::Show(int slot) {
  _slot = slot;
  ShowEmptySlot(slot, {_icon, _stateText, _detail, _time}, [this] { Show(_slot); });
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

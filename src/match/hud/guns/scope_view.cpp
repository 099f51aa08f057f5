/*
 * Switches the scope's mask and hull icon on and off, turns the icon and its arrows with the hull
 * each frame, and plays the animations for a hit. Until Setup has given a tank, OnFrame does
 * nothing.
 */
#include "match/hud/guns/scope_view.h"

#include "app/menu_flags.h"
#include "battle/input/input_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/animation/animator.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/turn_arrows.h"

REGISTER_COMPONENT(ScopeView);
REGISTER_COMPONENT(HitMarker);

void ScopeView::Setup(TankController& tank) { _tank = &tank; }

void ScopeView::Show(bool active, bool withTankIcon) {
  _scopeMask->SetActive(active);
  _tankicon->SetActive(active && withTankIcon);
  _tankArrowContent->SetActive(active && App::OpenTankRotationTip());
}

bool ScopeView::IsShown() const { return _scopeMask->ActiveSelf(); }

// In this view the gun always points up, so the hull is turned the opposite way.
void ScopeView::OnFrame() {
  if (!_tank || !IsShown()) return;
  const float turret = SignedAngle(_tank->Object().Forward(), _tank->Turret().Forward(), kUp);
  _bodyRoatation->Object().SetLocalEulerAngles({0, 0, turret});
  // Without an input controller the arrows still turn with the hull, but get no new stick
  // direction.
  if (const auto& input = _tank->InputController(); input && App::OpenTankRotationTip())
    _tankArrowContent->SetTankReturn(input->JoystickValue(), turret);
  _tankArrowContent->Object().SetLocalEulerAngles({0, 0, turret});
}

void HitMarker::HitMe(float degrees) {
  // A hit while the marker is hidden is dropped, not kept for later.
  if (!ActiveInHierarchy()) return;
  _hitEffect->Play("Hit");
  _hitDirEffect->Play("Hit");
  _hitDirEffect->Object().SetLocalEulerAngles({0, 0, degrees});
}

/*
 * Links a tank's events to the bubble, which is a separate component with its own animation. Setup
 * binds the events and hangs the bubble on the tank, so it comes before opening. _open remembers
 * whether the shield should be up while the tank's body is destroyed and built again.
 */
#include "battle/effects/shield_tank_controller.h"

#include "battle/effects/shield_animator_controller.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(ShieldTankController);

ShieldTankController& ShieldTankController::CreateUnder(SceneObject& owner) {
  const auto stored = Asset<ObjectTemplate>("effects/shield").Get();
  // Without the template the component has no bubble, and its methods check for that.
  if (!stored) return owner.AddChild("Shield").AddComponent<ShieldTankController>();
  return *Instantiate(stored->Root(), &owner).GetComponent<ShieldTankController>();
}

void ShieldTankController::Setup(TankController& tank) {
  _tank = &tank;
  tank.EventShotReceived.Bind(this, &ShieldTankController::ReceivedShot);
  tank.EventSubWeaponShotReceived.Bind(this, &ShieldTankController::ReceivedSubWeaponShot);
  tank.TankBodyDestroyAction.Bind(this, &ShieldTankController::TankBodyDestroyAction);
  tank.TankBodyInitAction.Bind(this, &ShieldTankController::TankBodyInitAction);
  Attach();
}

void ShieldTankController::Attach() {
  if (!_shield) return;
  const TankVisualCustoms* look = TankVisualCustoms::Of(_tank->TankVisual());
  SceneObject& bubble = _shield->Object();
  bubble.SetParent(look && look->EffectParent() ? look->EffectParent().Get() : &_tank->TankBody());
  bubble.SetLocalPosition(_tank->Tank()->Data()->ShieldOffset());
  bubble.SetLocalRotation({});
}

void ShieldTankController::Open() {
  if (!_shield || !_tank) return;
  _open = true;
  _shield->Open(_tank->Tank()->Data()->ShieldScale());
}

// An earlier timer must stop first, or it would close the renewed shield too soon: two calls of 10
// seconds, made 4 seconds apart, close it at 14 and not at 10.
void ShieldTankController::OpenScheduled(float time) {
  StopAll();
  Open();
  Start(CloseAfter(time));
}

Routine ShieldTankController::CloseAfter(float time) {
  co_await Seconds{time};
  Close();
}

void ShieldTankController::Close() {
  _open = false;
  if (_shield) _shield->Close();
}

void ShieldTankController::ReceivedShot(TankController& who, TankArea area) {
  if (_shield) _shield->ReceivedShot(who, area);
}

void ShieldTankController::ReceivedSubWeaponShot(TankController& who, const Def<AmmoData>&,
                                                 TankArea area) {
  ReceivedShot(who, area);
}

// Moves the bubble to this object, or it would be destroyed along with the body it hangs on.
void ShieldTankController::TankBodyDestroyAction() {
  if (_shield) _shield->Object().SetParent(&Object());
}

// Opening again takes the scale from the tank's present data. A running CloseAfter isn't touched,
// so the closing time stays the same.
void ShieldTankController::TankBodyInitAction() {
  Attach();
  if (_open) Open();
}

// The bubble hangs on the tank and not here, so it can finish its discharge after this component
// has gone, and then removes itself.
void ShieldTankController::OnDestroyed() {
  if (_open) Close();
  if (_shield) _shield->DestroyWhenOff();
}

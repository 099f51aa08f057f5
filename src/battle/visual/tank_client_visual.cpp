/*
 * Lets a drawn tank follow a simulated one: `Init` stores the target and introduces it to the
 * listeners beside the visual if it is a `TankController`, and each frame moves the model before
 * `Animate` runs.
 */
#include "battle/visual/tank_client_visual.h"

#include "battle/tank/tank_controller.h"

void TankClientVisual::Init(ILogicSync& sync) {
  _syncTarget = &sync;
  if (auto* tank = dynamic_cast<TankController*>(&sync)) {
    for (ITankListener* listener : Object().GetComponents<ITankListener>())
      listener->ListenTo(*tank);
  }
}

void TankClientVisual::OnFrame() {
  const ILogicSync* sync = _syncTarget.Get();
  if (!sync) return;
  // A dead tank's model stays where it is, but `Animate` still runs.
  if (sync->IsAlive()) Approach(sync->LerpFactor());
  Animate(*sync);
}

void TankClientVisual::Approach(float share) {
  const ILogicSync* sync = _syncTarget.Get();
  if (!sync) return;
  const SceneObject& tank = sync->TankTransform();
  // Read the turret's rotation first: it changes when the hull is turned.
  const Quaternion turret = _turret->Rotation();
  // Position and turret close in twice as fast as the hull turns: a share of 0.1 covers 20 and 10
  // percent of the gap.
  Object().SetPosition(Lerp(Object().Position(), tank.Position(), 2 * share));
  Object().SetRotation(Nlerp(Object().Rotation(), tank.Rotation(), share));
  _turret->SetRotation(Nlerp(turret, sync->TurretTransform().Rotation(), 2 * share));
}

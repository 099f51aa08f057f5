#pragma once

#include "battle/tank/hit.h"
#include "engine/world/component.h"

class ShieldAnimatorController;

// Hangs a shield's bubble on a tank. It only shows: the armour is the power-up's business.
// Call `Setup`, and then `Open` or `OpenScheduled`.
class ShieldTankController final : public Component {
 public:
  // For an effect whose own template has no bubble: "effects/shield", as a child of `owner`.
  static ShieldTankController& CreateUnder(SceneObject& owner);

  void Setup(TankController& tank);
  void Open();
  // Closes after `time` seconds; a later call takes the place of an earlier one.
  void OpenScheduled(float time);
  void Close();

  const Ref<ShieldAnimatorController>& Shield() const { return _shield; }

 private:
  void OnDestroyed() override;

  Routine CloseAfter(float time);
  void ReceivedShot(TankController& who, TankArea area);
  void ReceivedSubWeaponShot(TankController& who, const Def<AmmoData>& ammo, TankArea area);
  void TankBodyDestroyAction();
  void TankBodyInitAction();
  void Attach();

  Ref<ShieldAnimatorController> _shield;
  Ref<TankController> _tank;
  bool _open = false;
  FIELDS(_shield)
};

// Skills that strengthen the drone's own shots.
#include "battle/battle_random.h"
#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_controller.h"
#include "battle/hud.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

// Writes its definition's change into the drone's modifiers.
class ModifierDroneSkillController : public SkillControllerBase {
 protected:
  const ModifierData& Modifiers() const { return Data()->Modifiers(); }

  // The caller limits the number of stacks. Both return false if there is no drone.
  bool AccumulateDroneModifiers() const {
    if (!Drone()) return false;
    auto& set = Drone()->SkillAttributeModifiers;
    const auto held = set.Contains(Key()) ? set.Get(Key()) : DroneAttributesChange::One;
    set.Put(Key(), held.Addition(Modifiers().DroneAttributes()));
    return true;
  }
  bool UnapplyDroneModifiers() const {
    if (Drone()) Drone()->SkillAttributeModifiers.Remove(Key());
    return static_cast<bool>(Drone());
  }

  int _count = 0;
};

// Each hit of the drone adds a stack. The owner's client counts along, for the HUD.
class HitBonusDroneSkillController final : public ModifierDroneSkillController {
  void OnReady() override {
    Listen(Tank()->DroneHitAction, &HitBonusDroneSkillController::InflictedHit);
    if (Data()->Hit().ResetOnRespawn())
      Listen(Tank()->EventRespawn, &HitBonusDroneSkillController::Reset);
  }
  void OnDisposed() override { Reset(); }

  void InflictedHit() {
    if (!Tank()->IsServer() && !Tank()->IsLocalPlayer()) return;
    if (_count >= Modifiers().MaxAccumulated() || !AccumulateDroneModifiers()) return;
    if (++_count == 1) InvokeEvents(true);
    if (BattleHud* hud = OwnHud()) {
      const float bonus = Drone()->SkillAttributeModifiers.Get(Key()).AttackIncrease().Bias();
      hud->SetDroneSkillAdditionText(RoundToInt(100 * bonus));
    }
  }
  void Reset() {
    UnapplyDroneModifiers();
    _count = 0;
    InvokeEvents(false);
    if (BattleHud* hud = OwnHud()) {
      hud->ResetDroneSkillAdditionText();
      hud->ResetDroneSkillCD();
    }
  }
};

// After each shot, this draws whether the next shot does extra damage. Such a shot has a different
// bullet.
class OverloadShootingSkillController final : public SkillControllerBase {
  using Self = OverloadShootingSkillController;
  // The bullet is changed after this delay, so that the present shot keeps its own.
  static constexpr float kBulletDelay = 0.15f;
  // Clients create the skill only when the drone's model has loaded, and so miss the first result.
  // It is announced again after this time.
  static constexpr float kRepeatDelay = 2;

  void OnReady() override {
    ListenActivation();
    Listen(_activationEvent, [this] { SetTrigger(true); });
    Listen(_deactivationEvent, [this] { SetTrigger(false); });
    _drone = Drone();
    if (_drone)
      _drone->EventPostCalculateDamageInterceptor.Bind(this,
                                                       &Self::DronePostCalculateDamageInterceptor);
    InitTrigger();
    Invoke("Repeat", kRepeatDelay, [this] {
      if (_isTrigger) NotifyActivation(true);
    });
  }
  void OnDisposed() override {
    if (_drone) _drone->EventPostCalculateDamageInterceptor.RemoveAll(this);
    _isTrigger = false;
    UpdateBullet();
  }

  void InitTrigger() {
    if (!Tank()->IsServer() && !Tank()->OfflineLocalPlayer()) return;
    _isTrigger = BattleRandom::Current().Value() <= Data()->DamageMultiplier().Chance();
    NotifyActivation(_isTrigger);
  }
  void DronePostCalculateDamageInterceptor(DroneHit& hit) {
    const auto overload = [&](int& damage) {
      damage =
          CeilToInt(Data()->DamageMultiplier().DamageMultiplier() * static_cast<float>(damage));
    };
    if (_isTrigger) {
      overload(hit.Damage);
      for (DroneAreaHit::Hit& further : hit.AreaHit.Hits) overload(further.Damage);
    }
    InitTrigger();
  }

  void SetTrigger(bool trigger) {
    _isTrigger = trigger;
    if (!IsInvoking("UpdateBullet"))
      Invoke("UpdateBullet", kBulletDelay, [this] { UpdateBullet(); });
  }
  void UpdateBullet() const {
    if (!_drone) return;
    if (_isTrigger && !_drone->MissileExt) _drone->MissileExt = _bullet;
    if (!_isTrigger && _drone->MissileExt == _bullet) _drone->MissileExt = nullptr;
  }

  Ref<DroneController> _drone;
  Ref<DroneBulletBase> _bullet;
  bool _isTrigger = false;
  FIELDS_AND(SkillControllerBase, _bullet)
};

REGISTER_COMPONENT(HitBonusDroneSkillController);
REGISTER_COMPONENT(OverloadShootingSkillController);

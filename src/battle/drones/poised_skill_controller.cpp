/*
 * Implements a drone skill that turns every few hits into a strike on a whole area. The server
 * side counts in the drone's damage interceptor, adds the extra hits to the same DroneHit and
 * announces each change of the charge. OnActivation then updates the glow at once and the drone's
 * bullet a little later.
 */
#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_controller.h"
#include "battle/drones/drone_visual.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/skills/nearby_enemies.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/graphics/particle_system.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

// The drone charges with each hit, and the hit after the charge is full also strikes the enemies
// around its target. `_number` is the charge.
class PoisedSkillController final : public SkillControllerBase {
 public:
  static constexpr std::string_view EffectKey = "PoisedSkill_Effect";

  // On a client: the glow grows with the charge.
  void OnActivation() {
    if (DroneVisual* visual = Tank()->DroneVisual.Get())
      _number == 0 ? visual->StopEffect(EffectKey) : ShowCharge(*visual);
    // The shot that has caused this activation may not have been shown yet.
    if (!IsInvoking("UpdateBullet")) Invoke("UpdateBullet", 0.15f, [this] { UpdateBullet(); });
  }

 private:
  const PoisedData& Poised() const { return Data()->Poised(); }

  void OnReady() override {
    ListenActivation();
    if (Drone())
      Listen(Drone()->EventPostCalculateDamageInterceptor,
             &PoisedSkillController::DronePostCalculateDamageInterceptor);
  }
  void OnDisposed() override {
    if (Tank()->DroneVisual) Tank()->DroneVisual->RemoveEffect(EffectKey);
  }

  void DronePostCalculateDamageInterceptor(DroneHit& hit) {
    // With an attack count of 3, hits one to three bring the charge to 3; the fourth exceeds it,
    // strikes around the target and resets the charge to 0.
    if (++_number > Poised().AttackCount()) {
      _number = 0;
      StrikeAround(hit);
    }
    NotifyActivation(true);
  }

  void StrikeAround(DroneHit& hit) {
    // Based on the hit as it stands when this listener runs: 23 at a multiplier of 0.5 gives 11.5,
    // rounded up to 12. The main target is left out, as it takes the hit itself.
    const int damage = CeilToInt(Poised().DamageMultiplier() * static_cast<float>(hit.Damage));
    for (TankController* enemy :
         _enemies.Exposed(hit.Attacker, hit.Target.Position(), Poised().Radius(), &hit.Target))
      hit.AreaHit.Hits.push_back({damage, hit.Attacker, *enemy});
  }

  void ShowCharge(DroneVisual& visual) const {
    if (!visual.HasEffect(EffectKey)) visual.InitEffect(EffectKey, Instantiate(*_effect), *_effect);
    if (auto* glow = visual.ShowEffect(EffectKey)->GetComponent<ParticleSystem>()) {
      Color color = _glowColor;
      // A charge of 4 gives an opacity of 0.4.
      color.a = static_cast<float>(_number) / 10;
      glow->startColor = color;
    }
  }

  void UpdateBullet() const {
    if (!Drone()) return;
    // At full charge the next hit is the one that strikes around, so its bullet is set now.
    // Otherwise the bullet is taken away only if it is this skill's own, which spares one set by
    // another skill.
    if (_number >= Poised().AttackCount())
      Drone()->MissileExt = _bullet;
    else if (Drone()->MissileExt == _bullet)
      Drone()->MissileExt = nullptr;
  }

  Ref<SceneObject> _effect;
  Ref<DroneBulletBase> _bullet;
  Color _glowColor;
  NearbyEnemies _enemies;
  FIELDS_AND(SkillControllerBase, _effect, _bullet, _glowColor)
};

REGISTER_COMPONENT(PoisedSkillController)
    .Operation("OnActivation", &PoisedSkillController::OnActivation);

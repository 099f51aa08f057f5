/*
 * Drops a gun turret, lets it fight until its time is up, and leaves its model behind to collapse.
 * `Step` runs the gun only between landing and the end, while `Animate` draws the fall, lands
 * once, turns the head and shows the shots. `CanReach` tests the line of fire and also leaves the
 * point that its ray hit in `_hitPosition`, which `Shoot` needs for the tracer. Landing detaches
 * the model, so that `End` can hand it to `TurretAnimationController`.
 */
#include "battle/powerups/cards/gun_power_up_controller.h"
#include "battle/powerups/turret_power_up_bullet.h"
#include "battle/tank/tank_controller.h"
#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

// The turret's model, which stays after the card has ended: it topples, smokes, and disappears.
class TurretAnimationController final : public Component {
 public:
  void Deactivate() {
    _started = true;
    _smoke.AttachTo(Object());
    Object().Destroy(kSeconds);
  }
  bool Started() const { return _started; }

 private:
  static constexpr float kSeconds = 4;

  void OnFrame() override {
    if (!_started) return;
    _elapsed += Time::DeltaTime();
    const Vector3 angles = _head->LocalEulerAngles();
    // Only the z angle follows the curve, read at the seconds since `Deactivate`; the other two
    // keep the head's direction.
    _head->SetLocalEulerAngles({angles.x, angles.y, _topple.Evaluate(_elapsed)});
  }

  Ref<SceneObject> _head;
  Curve _topple;
  CardEffect _smoke;

  bool _started = false;
  float _elapsed = 0;
  FIELDS(_head, _topple, _smoke)
};

// Comes down by parachute, and shoots at what it has in its line of sight.
class TurretPowerUpController final : public GunPowerUpController {
 public:
  TurretPowerUpController() : GunPowerUpController(-99) {}

 private:
  static constexpr int FireIgnoreMask =
      ~Layers::Mask(Layers::IgnoreRaycast, Layers::UI, Layers::IgnoreTank);
  static constexpr float kDropHeight = 40, kDropSeconds = 3, kGunHeight = 1.2f, kRayLength = 1000;
  static constexpr float kShotAt = 0.9f, kTracerSeconds = 0.3f;

  void Step() override {
    if (_timer >= Delay() && !TimeIsUp()) StepGun();
  }
  // The landing is always awaited, even if the card's time is shorter than the delay.
  bool IsOver() const override { return _timer >= Delay() && TimeIsUp(); }
  bool CanReach(const TankController& enemy) override {
    const auto belongs = [&](const Collider* collider) {
      return collider->Object().GetComponentInParent<TankController>() == &enemy;
    };
    Physics& physics = Service<Physics>();
    const Vector3 gun{_position.x, kGunHeight, _position.z};
    // The turret may have landed on a tank, and a ray doesn't hit a collider in which it starts.
    physics.OverlapSphere(gun, 0.01f, Layers::Mask(Layers::Tank), _around);
    if (std::ranges::any_of(_around, belongs)) return true;

    const auto hit =
        physics.Raycast(gun, Normalized(enemy.Position() - _position), kRayLength, FireIgnoreMask);
    // Whatever the ray meets first is kept, so a wall in the way gives `false` but still tells
    // where a tracer must stop.
    if (hit) _hitPosition = hit->point;
    return hit && belongs(hit->collider);
  }

  void Show() override {
    Paint(*_badge);
    _burningFlare = Wear(_flare, Object());
    MarkOnMinimap(*_turret);
    Animate();
  }
  void Animate() override {
    // Halfway through the fall, at 1.5 of 3 seconds, the turret is 20 above its place.
    _turret->SetPosition(
        Lerp(_position + kDropHeight * kUp, _position, ShownTime() / kDropSeconds));
    if (_timer < Delay()) return;
    if (!std::exchange(_startBehavior, true)) Land();
    if (_target) {
      // Dropping the height difference keeps the head level, so it turns only about the vertical
      // axis.
      const Quaternion aim = LookRotation((_target->Position() - _position) * Vector3(1, 0, 1));
      _rotator->SetRotation(Slerp(_rotator->Rotation(), aim, _turnRate * Time::DeltaTime()));
    }
    if (ShotIsDue(kShotAt)) Shoot();
  }
  void End() override {
    // Before landing, the model is still attached to this object, so it isn't toppled.
    if (_startBehavior && _turretAnimationController) _turretAnimationController->Deactivate();
  }
  void WireInitial(StateWire& wire) override {
    wire(_time, _radius, _position, _cardId, _casterId);
  }

  void Land() {
    _parachute->SetActive(false);
    TakeOff(_burningFlare);
    // Without this, the model would be destroyed together with the card's object.
    _turretAnimationController->Object().SetParent(nullptr, Keep::World);
    _landing.PlayAt(_position);
  }
  void Shoot() {
    // The target's position is the fallback. `CanReach` is called only to replace it with the
    // point its ray hits; it leaves it alone if the turret stands in the target or the ray hits
    // nothing.
    _hitPosition = _target->Position();
    CanReach(*_target);
    _missile->StartBullet(_bulletStartPos->Position(), _hitPosition, kTracerSeconds);
    _shootEffect.PlayAt(_bulletStartPos->Position());
  }

  Ref<SceneObject> _turret, _rotator, _parachute, _bulletStartPos;
  Ref<Renderer> _badge;
  Ref<TurretPowerUpBullet> _missile;
  Ref<TurretAnimationController> _turretAnimationController;
  CardEffect _flare, _landing, _shootEffect;
  float _turnRate = 1;

  Ref<SceneObject> _burningFlare;
  Vector3 _hitPosition{0};
  std::vector<Collider*> _around;
  bool _startBehavior = false;
  FIELDS_AND(PowerUpControllerBase, _turret, _rotator, _parachute, _bulletStartPos, _badge,
             _missile, _turretAnimationController, _flare, _landing, _shootEffect, _turnRate)
};

REGISTER_COMPONENT(TurretAnimationController);
REGISTER_COMPONENT(TurretPowerUpController);

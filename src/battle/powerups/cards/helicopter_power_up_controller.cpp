/*
 * The helicopter's Step() chooses targets and deals damage through StepGun(), while Animate()
 * draws the flight from the time shown: in until Delay(), circling until `_time`, then out for
 * another Delay(). The missile is for show. Circle() starts it when ShotIsDue() says so, and it
 * then moves itself in its own frames until it explodes and switches itself off.
 */
#include "battle/powerups/cards/gun_power_up_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

// A missile that follows its target in an arc to the side. Its object is active only while it
// flies.
class HelicopterBullet final : public Component {
 public:
  void StartBullet(Vector3 start, TankController& destination, Vector3 side, float totalTime) {
    _start = start;
    _destination = &destination;
    _goal = destination.Position();
    // Drops the vertical part, so that the arc bends sideways but never up or down.
    _side = side * Vector3(1, 0, 1);
    _totalTime = totalTime;
    _elapsed = 0;
    Object().SetPosition(start);
    SetActive(true);
  }

 private:
  void OnFrame() override {
    _elapsed += Time::DeltaTime();
    // If the target vanishes in flight, the missile goes on to the last place known.
    if (_destination) _goal = _destination->Position();
    if (_elapsed >= _totalTime) {
      SetActive(false);
      _explosion.PlayAt(_goal);
      return;
    }
    // The curve is read in seconds, not as a share of the flight. It has to be back at 0 by
    // `_totalTime`, or the missile ends beside its goal.
    const Vector3 next =
        Lerp(_start, _goal, _elapsed / _totalTime) + _side * _curve.Evaluate(_elapsed);
    Object().LookAt(next);
    Object().SetPosition(next);
  }

  Curve _curve;
  CardEffect _explosion;

  Ref<TankController> _destination;
  Vector3 _start{0}, _goal{0}, _side{0};
  float _elapsed = 0, _totalTime = 0;
  FIELDS(_curve, _explosion)
};

// Flies in along z, circles over its place and shoots, and flies back the way it came.
class HelicopterPowerUpController final : public GunPowerUpController {
 public:
  HelicopterPowerUpController() : GunPowerUpController(-1) {}

 private:
  static constexpr float kPitch = 15, kCirclingSpeed = 5, kRotorSpin = 1300;
  // The missile lands as the round ends.
  static constexpr float kShotAt = 0.5f, kMissileSeconds = 0.5f;

  void Step() override {
    // The gun works between arrival and departure: with a delay of 2 and a `_time` of 20, from 2
    // to 20, and IsOver() holds from 22.
    if (_timer < Delay() || TimeIsUp()) return;
    StepGun();
    // Without a caster the clock jumps to the start of the flight home, which still takes its full
    // Delay().
    if (!_caster) _timer = _time;
  }
  bool IsOver() const override { return _timer >= _time + Delay(); }

  void Show() override {
    _startPosition = _helicopter->Position();
    _lookAtTarget = _position;
    _turningZ = _position.z;
    Paint(*_badge);
    _area = ShowZone(_radius);
    _burningFlare = Wear(_flare, Object());
    MarkOnMinimap(*_helicopter);
  }
  void Animate() override {
    Turn();
    if (ShownTime() < Delay()) return FlyTo(_position.z, ShownTime() / Delay());
    if (!std::exchange(_startBehavior, true)) {
      // The last frame of the approach may have stopped short of the end, so the first frame after
      // it sets the exact z.
      FlyTo(_position.z, 1);
      TakeOff(_burningFlare);
    }
    ShownTime() < _time ? Circle() : Leave();
  }
  void WireInitial(StateWire& wire) override {
    wire(_time, _radius, _position, _casterId, _cardId);
  }

  void Turn() {
    // Height is left out of the direction, so `_heading` holds the turn alone and the fixed pitch
    // is added afterwards.
    const Quaternion wished =
        LookRotation((_lookAtTarget - _helicopter->Position()) * Vector3(1, 0, 1));
    // Each frame closes a share of the remaining angle, 2% in a frame of 0.02 s, so the turn slows
    // as it nears its goal.
    _heading = Slerp(_heading, wished, Time::DeltaTime());
    _helicopter->SetRotation(_heading * Euler({kPitch, 0, 0}));
    _rotor->SetLocalRotation(Yaw(kRotorSpin * ShownTime()));
  }
  void FlyTo(float z, float share) {
    const Vector3 place = _helicopter->Position();
    _helicopter->SetPosition({place.x, place.y, SmoothStep(_startPosition.z, z, share)});
  }
  void Circle() {
    // Sliding to its right while Turn() keeps it facing the target makes the helicopter circle.
    _helicopter->SetPosition(_helicopter->Position() +
                             _helicopter->Right() * kCirclingSpeed * Time::DeltaTime());
    _turningZ = _helicopter->Position().z;
    if (_target) _lookAtTarget = _target->Position();
    // True implies a living target, so `_target` can be dereferenced below. The call belongs in
    // every frame, as it also counts time on clients.
    if (!ShotIsDue(kShotAt)) return;
    _shootEffect.PlayAt(_bulletStartPos->Position());
    _missile->StartBullet(_bulletStartPos->Position(), *_target, _bulletStartPos->Forward(),
                          kMissileSeconds);
  }
  void Leave() {
    _lookAtTarget = _startPosition;
    TakeOff(_area);
    // The share runs backwards, from 1 at `_time` to 0 at `_time` + Delay(), so FlyTo() retraces
    // its way to the starting z: with 20 and 2, it is halfway at 21.
    FlyTo(_turningZ, InverseLerp(_time + Delay(), _time, ShownTime()));
  }

  Ref<SceneObject> _helicopter, _rotor, _bulletStartPos;
  Ref<Renderer> _badge;
  Ref<HelicopterBullet> _missile;
  CardEffect _flare, _shootEffect;

  Ref<SceneObject> _area, _burningFlare;
  Vector3 _startPosition{0}, _lookAtTarget{0};
  Quaternion _heading;
  float _turningZ = 0;  // The z at which the helicopter turns back.
  bool _startBehavior = false;
  FIELDS_AND(PowerUpControllerBase, _helicopter, _rotor, _bulletStartPos, _badge, _missile, _flare,
             _shootEffect)
};

REGISTER_COMPONENT(HelicopterBullet);
REGISTER_COMPONENT(HelicopterPowerUpController);

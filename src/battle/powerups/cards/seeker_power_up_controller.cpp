#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/graphics/renderer.h"
#include "engine/navigation/nav_mesh.h"
#include "engine/world/component_class.h"

// A bomb on wheels that drives towards the nearest enemy. It explodes beside any enemy, or when its
// time is up.
class SeekerPowerUpController final : public PowerUpControllerBase {
  static constexpr int16_t kNoTarget = -99;
  static constexpr float kAhead = 3, kTriggerDistance = 3, kPlanEvery = 0.5f;
  static constexpr float kAcceleration = 5, kTopSpeed = 15, kTurnRate = 10, kFollowRate = 5;

  void Begin(const PowerUp& powerUp) override {
    _radius = Card<AttackCardData>()->AreaRadius();
    _finalPosition = _position = _caster->Position() + kAhead * _caster->Object().Forward();
    _place = powerUp.CastPosition;
  }
  void Step() override {
    const auto near = [&](const TankController* enemy) {
      return DistanceTo(*enemy) < kTriggerDistance;
    };
    _explode = std::ranges::any_of(EnemiesWithin(_place, kTriggerDistance), near);
    if (IsOver()) return Explode();
    if (!_caster) return;
    if (!_target || _target->IsDead()) ChooseTarget();
    if (!_target) return;
    _seekTimer += Clock::kPhysicsStep;
    if (_seekTimer >= kPlanEvery) Plan();
    Drive(Heading());
  }
  bool IsOver() const override { return _explode || TimeIsUp(); }

  void Show() override {
    Paint(*_badge);
    MarkOnMinimap(*_seeker);
  }
  void Animate() override {
    if (_targetId == kNoTarget || _explode) return;
    const float seconds = Time::DeltaTime();
    _seeker->SetPosition(Lerp(_seeker->Position(), _position, kFollowRate * seconds));
    _seeker->SetRotation(LookRotation(Lerp(_seeker->Forward(), _forward, kTurnRate * seconds)));
  }
  // The drawn bomb lags behind its real position, which is used if the bomb had a target.
  void End() override {
    PlayAtEnd(_explosion, _targetId == kNoTarget ? _seeker->Position() : _position);
  }

  void WireInitial(StateWire& wire) override {
    wire(_time, _radius, _finalPosition, _cardId, _casterId);
  }
  void WireUpdate(StateWire& wire) override {
    wire(_targetId, _timer, _position, _forward, _explode);
  }

  float DistanceTo(const TankController& tank) const {
    return glm::distance(_place, tank.Position());
  }
  void ChooseTarget() {
    const TankSpan living = EnemiesWithin(_place, std::numeric_limits<float>::max());
    const auto nearest =
        std::ranges::min_element(living, {}, [&](auto* enemy) { return DistanceTo(*enemy); });
    _target = nearest == living.end() ? nullptr : *nearest;
    _targetId = _target ? _target->UserId() : kNoTarget;
    if (_target) Plan();
  }
  // If there is no new path, the old one is kept.
  void Plan() {
    _seekTimer = 0;
    const NavMesh* mesh = NavSurface::Current();
    if (!mesh || !mesh->CalculatePath(_place, _target->Position(), _trial)) return;
    _points = _trial.corners;
    _current = 0;
  }
  Vector3 Heading() {
    if (_current < _points.size() && glm::distance(_place, _points[_current]) < 1) ++_current;
    return (_current < _points.size() ? _points[_current] : _target->Position()) - _place;
  }
  void Drive(Vector3 heading) {
    constexpr float kStep = Clock::kPhysicsStep;
    _speed = std::min(kTopSpeed, _speed + kAcceleration * kStep);
    _position = _place += ClampLength(heading, 1) * _speed * kStep;
    _forward = Normalized(Lerp(_forward, heading, kTurnRate * kStep));
  }
  // Deals full damage within the radius. Between the radius and the outer edge, the damage falls
  // off.
  void Explode() {
    const auto card = Card<AttackCardData>();
    const float ring = std::max(card->PartialDamageExtraRadius(), 0.f);
    for (TankController* enemy : EnemiesWithin(_place, _radius + ring)) {
      const float share = 1 - InverseLerp(0, ring, DistanceTo(*enemy) - _radius);
      Strike(*enemy, share * card->DamageMultiplier());
    }
  }

  Ref<SceneObject> _seeker;
  Ref<Renderer> _badge;
  CardEffect _explosion;

  float _radius = 0, _speed = 5, _seekTimer = 0;
  // `_position` is what clients are told. Until the bomb has moved from `_place`, it is a point
  // ahead of the caster.
  Vector3 _place{0}, _position{0}, _finalPosition{0}, _forward = kForward;
  Ref<TankController> _target;
  int16_t _targetId = kNoTarget;
  NavPath _trial;
  std::vector<Vector3> _points;
  size_t _current = 0;
  bool _explode = false;
  FIELDS_AND(PowerUpControllerBase, _seeker, _badge, _explosion)
};

REGISTER_COMPONENT(SeekerPowerUpController);

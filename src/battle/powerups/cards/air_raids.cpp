// Cards that send a plane over a circle. The timer is not sent: each side counts from the moment at
// which it created the card's object.
#include "battle/hud.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/animation/curve.h"
#include "engine/world/component_class.h"

// The shared course of a raid: Show() puts up the circle, the flare and the plane, Animate() moves
// the plane, and Step() calls Blast() when `_timer` reaches BlastTime(). A subclass sets `_radius`
// in Begin() and sends it in WireInitial(), since the circle and the search for enemies both use
// it.
class AirRaidPowerUpController : public PowerUpControllerBase {
 protected:
  // How long the card's object stays after the strike, so that the plane can fly off.
  static constexpr float kAfterglow = 5;
  static constexpr float kAltitude = 20;

  virtual float BlastTime() const = 0;
  // Once, on every side.
  virtual void Blast() = 0;

  void Step() override {
    // The time test comes first, so `_hit` turns true in the step that reaches BlastTime(), and
    // later steps return here.
    if (_timer < BlastTime() || std::exchange(_hit, true)) return;
    Blast();
    if (!IsShown()) return;
    TakeOff(_area);
    TakeOff(_burningFlare);
    Start(ShowBlast());
  }
  void Show() override {
    _area = ShowZone(_radius);
    _burningFlare = Wear(_flare, Object());
    AirRaidPowerUpController::Animate();
  }
  void Animate() override {
    _plane->SetLocalPosition({0, kAltitude, _planeCurve.Evaluate(ShownTime())});
    _plane->SetActive(ShownTime() < _planeCurve.LastTime());
    // A side without authority steps from here, in its frames. The call is virtual, so a
    // subclass's Step() runs as well.
    if (!HasAuthority()) Step();
  }
  void WireUpdate(StateWire&) override {}

  Ref<SceneObject> _plane;
  float _radius = 0;

 private:
  // Shows explosions in the middle of the circle, and then all around it.
  Routine ShowBlast() {
    constexpr int kAround = 6;
    _explosion.PlayAt(Object().Position());
    for (int i = 0; i < kAround; ++i) {
      co_await Seconds{0.06f};
      // Six places 60 degrees apart, at 65% of the radius: with a radius of 10 they lie 6.5 from
      // the middle. The last one follows the central explosion by about 0.36 s.
      _explosion.PlayAt(Object().Position() +
                        Yaw(360.f * i / kAround) * kForward * _radius * 0.65f);
    }
  }

  Curve _planeCurve;  // The plane's z over time.
  CardEffect _flare, _explosion;

  Ref<SceneObject> _area, _burningFlare;
  bool _hit = false;
  FIELDS_AND(PowerUpControllerBase, _plane, _planeCurve, _flare, _explosion)
};

class AirstrikePowerUpController final : public AirRaidPowerUpController {
  void Begin(const PowerUp&) override { _radius = Card<AttackCardData>()->AreaRadius(); }
  float BlastTime() const override { return Card<AttackCardData>()->AnimDelay(); }
  void Blast() override {
    if (!HasAuthority()) return;
    for (TankController* enemy : EnemiesWithin(Object().Position(), _radius))
      Strike(*enemy, Card<AttackCardData>()->DamageMultiplier());
  }
  bool IsOver() const override { return _timer >= BlastTime() + kAfterglow; }
  void WireInitial(StateWire& wire) override { wire(_radius, _casterId, _cardId); }
};

// Its missile reverses the steering of the tanks that it hits. Clients compute that too, or they
// would predict their tank's movement wrongly.
class HallucinogenicExplosivePowerUpController final : public AirRaidPowerUpController {
 public:
  // The time since the explosion.
  float Timer() const override { return std::max(_timer - BlastTime(), 0.f); }

 private:
  struct Confused {
    Ref<TankController> tank;
    Ref<SceneObject> effect;
  };

  void Begin(const PowerUp&) override {
    _radius = Card<SupportCardData>()->AreaRadius();
    // Shifts the key under which the steering change is stored: with the default `_initId`, 5
    // becomes 10005. The sum has to fit int16_t, at most 32767. WireInitial() sends the shifted
    // id, so that both sides use the same key.
    _id = static_cast<int16_t>(_id + _initId);
  }
  float BlastTime() const override { return Delay() + _guidedMissileDeley; }
  void Blast() override {
    for (TankController* enemy : EnemiesWithin(Object().Position(), _radius)) {
      enemy->Hallucinogenic.Put(_id, TruncateToInt(durationTime));
      tankBuffs.push_back({enemy, IsShown() ? Wear(_tankBodyEffect, *enemy) : nullptr});
      if (enemy->IsOwnTank()) Hud().HallucinogenicExplosiveActive();
    }
    if (_caster) LinkButton();
  }
  void Step() override {
    // The base step comes first, as it may fill `tankBuffs`. With a card delay of 3 and the
    // default fields, the blast falls at 4, the effect ends at 19, and IsOver() holds from 24.
    AirRaidPowerUpController::Step();
    if (_timer >= BlastTime() + durationTime) End();
  }
  bool IsOver() const override { return _timer >= BlastTime() + durationTime + kAfterglow; }
  // Step() calls this repeatedly during the afterglow. The list is emptied at the end, so later
  // calls find nothing to do.
  void End() override {
    for (Confused& confused : tankBuffs) {
      if (confused.tank) confused.tank->Hallucinogenic.Remove(_id);
      TakeOff(confused.effect);
    }
    tankBuffs.clear();
  }

  bool LinksButtonAtOnce() const override { return false; }
  void Animate() override {
    AirRaidPowerUpController::Animate();
    FlyMissile();
    for (Confused& confused : tankBuffs) {
      // A dead tank loses its effect, but its entry stays, so that End() still removes the
      // steering change.
      if (!confused.effect || !confused.tank || confused.tank->IsAlive()) continue;
      TakeOff(confused.effect);
      Log::Debug("Tank__UserId:{0},销毁了迷幻特效", confused.tank->UserId());
    }
  }
  void WireInitial(StateWire& wire) override { wire(_radius, _casterId, _cardId, _id); }

  float Delay() const { return static_cast<float>(Card<SupportCardData>()->AnimDelay()); }
  void FlyMissile() {
    if (ShownTime() < Delay()) return;
    // The release point is taken once, since the plane flies on; from there the missile heads for
    // the local origin.
    if (!std::exchange(usedGuidedMissile, true)) {
      _released = _plane->LocalPosition();
      _guidedMissile->SetLocalRotation(LookRotation(-_released));
      Log::Debug("释放导弹");
    }
    // InverseLerp() runs backwards here, from 1 at Delay() to 0 at BlastTime(): with 3 and 4, the
    // missile is at 0.75 of `_released` at 3.25, and at the origin at 4.
    _guidedMissile->SetLocalPosition(_released * InverseLerp(BlastTime(), Delay(), ShownTime()));
    _guidedMissile->SetActive(ShownTime() < BlastTime());
  }

  Ref<SceneObject> _guidedMissile;
  CardEffect _tankBodyEffect;
  float _guidedMissileDeley = 1, durationTime = 15;
  int _initId = 10000;

  std::vector<Confused> tankBuffs;
  Vector3 _released{0};
  bool usedGuidedMissile = false;
  FIELDS_AND(AirRaidPowerUpController, _guidedMissile, _tankBodyEffect, _guidedMissileDeley,
             durationTime, _initId)
};

REGISTER_COMPONENT(AirstrikePowerUpController);
REGISTER_COMPONENT(HallucinogenicExplosivePowerUpController);

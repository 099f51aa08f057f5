// Skills that cleanse or repair their tank. Only a server runs them; offline they are idle.
#include "battle/ammo/ammo_damage_controller.h"
#include "battle/ammo/ammo_effect_controller.h"
#include "battle/hud.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

// The skill is ready, then cleanses the tank when fire or current touches it, then cools down, and
// is ready again. Clients measure the same times from the moment when they are told.
class HealsDiseaseSkillController final : public SkillControllerBase {
  static constexpr float kLookStopDelay = 0.5f;

  float GetCd() const override { return _time; }
  float CDTime() const { return Data()->cdTime().ColdTime(); }
  float FullDuration() const { return Data()->HealsDisease().Time(); }
  // Comparing with exactly 0 works because OnPhysics clamps both clocks with std::max.
  bool IsValid() const { return _time == 0 && !_runing; }

  void OnReady() override {
    using Self = HealsDiseaseSkillController;
    ListenActivation();
    Listen(_activationEvent, &Self::OnActivation);
    Listen(Tank()->EventRespawn, &Self::Reset);
    Listen(Tank()->EventPostHitInterceptor, &Self::AvoidUnnormalDamage);
    Listen(Tank()->EventShotReceived, &Self::ShotReceived);
    Listen(Tank()->EventSubWeaponShotReceived, &Self::ShotReceived);
  }
  void OnDisposed() override {
    // Resetting first lets ShowClocks send zeros, so no old clock stays on the HUD.
    Reset();
    ShowClocks();
  }

  void AvoidUnnormalDamage(Hit& hit) {
    const auto* flame = hit.SourceAs<FlameDamageSource>();
    if (!Tank()->IsServer() || !flame || flame->Type() == FlameDamageSource::DamageType::Null)
      return;
    // Begin sets _runing at once, so the hit that starts the cleansing is itself reduced to 0.
    // During the cooldown neither test holds, and the hit keeps its damage.
    if (IsValid()) Begin();
    if (_runing) hit.Damage = 0;
  }
  void ShotReceived() {
    if (!Tank()->IsServer() || !(IsValid() || _runing)) return;
    // Both removals run before the result is tested. Calling them inside the || would leave the
    // current on the tank whenever flames were found.
    const bool flames = RemoveFlames(*Tank()), current = RemoveElectroMagnetic(*Tank());
    // While the cleansing runs, effects are still removed, but its time is not extended.
    if ((flames || current) && IsValid()) Begin();
  }
  void Begin() {
    Log::Debug("第一次净化");
    NotifyActivation(true);
    OnActivation();
  }
  // Reached directly from Begin and through the activation event. It sets the full time instead of
  // adding to it, so a repeated call can't lengthen the cleansing beyond one full duration from
  // that call.
  void OnActivation() {
    _runing = true;
    _duration = FullDuration();
  }
  void Reset() {
    _runing = false;
    _duration = _time = 0;
    InvokeEvents(false);
  }

  void OnPhysics() override {
    if (!Data()->HealsDisease().HealsDisease()) return;
    _duration = std::max(_duration - Clock::kPhysicsStep, 0.f);
    _time = std::max(_time - Clock::kPhysicsStep, 0.f);
    if (_runing && _duration == 0) {
      Reset();
      // Must follow Reset, which sets _time to 0; the other way round, the skill would be ready
      // again at once. A respawn calls Reset alone, so a new life starts without a cooldown.
      _time = CDTime();
    }
    ShowClocks();
    // IsInvoking keeps a single call pending, so the effects are stopped about every half second
    // and not scheduled anew in each step.
    if (_duration > 0 && !Tank()->IsServer() && !IsInvoking("TryStopEffect"))
      Invoke("TryStopEffect", kLookStopDelay, [this] { TryStopEffect(); });
  }
  void ShowClocks() const {
    BattleHud* hud = DroneIconHud();
    if (!hud) return;
    hud->UpdateDroneSkillCD(_time, _time > 0 ? CDTime() : 0);
    hud->UpdateDroneSkillDuration(_duration, _duration > 0 ? FullDuration() : 0);
  }
  void TryStopEffect() const {
    if (!Tank()) return;
    StopBurningOn<FlameController>(Tank()->Object());
    StopBurningOn<ElectroMagneticController>(Tank()->Object());
  }

  float _duration = 0, _time = 0;
  bool _runing = false;
};

// Repairs at intervals while its condition holds.
class RegenerationSkillController final : public SkillControllerBase {
  // Trigger types other than these two never hold. The interval is added to the trigger's time:
  // with a time of 5 and an interval of 2, the first repair comes about 7 seconds after the last
  // damage.
  bool Triggered() const {
    const RegenerationTrigger trigger = Data()->Regeneration().Trigger();
    if (trigger.type == RegenerationTriggerType::IdleReload)
      return Tank()->Shells() == Tank()->MaxShells();
    return trigger.type == RegenerationTriggerType::TimeWithoutDamage &&
           trigger.time <= Tank()->TimeWithoutDamage();
  }
  bool Active() const { return Triggered() && Tank()->IsAlive() && !Tank()->FullEnergy(); }

  void OnReady() override {
    Listen(Tank()->EventRespawn, [this] { _timer = 0; });
  }
  void OnPhysics() override {
    if (Tank()->IsClient()) _updateEvent.Raise(Active());
    // Progress is not kept: with an interval of 3, a condition that fails after 2 seconds costs
    // another full 3. Without a server the timer stays at 0, so the method ends at the next line.
    _timer = Tank()->IsServer() && Active() ? _timer + Clock::kPhysicsStep : 0;
    // The test for 0 keeps an interval of 0 from healing while the condition fails.
    if (_timer == 0 || _timer < Data()->Regeneration().Interval()) return;
    _timer = 0;
    Heal(Data()->Regeneration().Ratio());
  }

  float _timer = 0;
  SwitchHook _updateEvent;
  FIELDS_AND(SkillControllerBase, _updateEvent)
};

// The drone repairs the tank at intervals while its energy is within a range. Every side measures
// the intervals. The energy is added when the drawn effect has reached the tank.
class RegenerationDroneSkillController final : public SkillControllerBase {
  static constexpr float kRepairDelay = 0.5f, kLookTime = 1.5f;

  float Interval() const { return Data()->Regeneration().Interval(); }
  float OriginTimer() const { return Data()->cdTime().ColdTime(); }
  // Shows 0 both while the timer is negative, just after a repair, and when a repair is due but
  // the energy is out of range.
  float GetCd() const override {
    return _timer >= 0 && _timer <= Interval() ? Interval() - _timer : 0;
  }
  bool Active() const {
    return Tank()->IsAlive() && Data()->EnergyRange().Contains(Tank()->EnergyRatio());
  }

  void OnReady() override {
    Listen(Tank()->EventRespawn, &RegenerationDroneSkillController::ResetTimer);
    ResetTimer();
  }
  void OnDisposed() override {
    if (BattleHud* hud = OwnHud()) hud->ResetDroneSkillCD();
  }
  void ResetTimer() { _timer = OriginTimer(); }

  void OnPhysics() override {
    _timer += Clock::kPhysicsStep;
    if (Active() && _timer >= Interval()) {
      // Starting below zero lengthens the wait: an interval of 10 gives a repair every 11.5
      // seconds at most often. A life starts at ColdTime instead, so with 4 the first comes after
      // 6. The timer also grows outside the energy range, so an overdue repair starts in the first
      // step inside it.
      _timer = -kLookTime;
      if (Tank()->IsServer()) Invoke("Regenerate", kRepairDelay, [this] { Regenerate(); });
      InvokeEvents(true);
    } else if (BattleHud* hud = DroneIconHud()) {
      hud->UpdateDroneSkillCD(GetCd(), OriginTimer());
    }
  }
  void Regenerate() const {
    // The tank may have died or gone during the delay, so both are tested again.
    if (Tank() && Tank()->IsAlive()) Heal(Data()->Regeneration().Ratio());
  }

  float _timer = 0;
};

REGISTER_COMPONENT(HealsDiseaseSkillController);
REGISTER_COMPONENT(RegenerationSkillController);
REGISTER_COMPONENT(RegenerationDroneSkillController);

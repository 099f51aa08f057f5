// A parried shell does only part of its damage, and a little later all of it to its shooter. The
// shot that flies back is shown once two things have arrived, in either order: the notice of the
// parry, and the shell's report.
#include "battle/battle_random.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/damage_rules.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

class DragonLuParryController final : public SkillControllerBase {
  using Self = DragonLuParryController;

  struct Reflection {
    Ref<TankController> attacker;
    int damage;
    // Counted down in physics steps; the damage goes back once it reaches zero.
    float timeLeft;
  };
  struct ShotReport {
    Ref<TankController> attacker;
    Def<AmmoData> ammo;
    Vector3 hitPos;
    // A shell that is reported later than this is a different one.
    float timeLeft = 0.25f;
  };

  void OnReady() override {
    Listen(Tank()->EventInjured, &Self::ReduceDamageFromDrone);
    Listen(Tank()->EventShotReceivedDetailDiretor, &Self::ClientReciveHitDiretor);
    // This event belongs to the whole session, so the listener must pick out its own tank and
    // skill, and `OnDisposed` must unbind it.
    TankSession::Current().SkillActivationEvent.Bind(this, &Self::NotifyActivationListen);
  }
  void OnDisposed() override { TankSession::Current().SkillActivationEvent.RemoveAll(this); }

  void ReduceDamageFromDrone(TankController& attacker, const IDamageSource&, bool, bool isSubWeapon,
                             Hit& hit) {
    if (!hit.SourceAs<ShotDamageSource>() || isSubWeapon) return;
    const Parry& config = Data()->ParryConfig();
    // Drawn before the dodge is looked at, so each main-gun hit takes one number from the shared
    // sequence whether or not it is dodged.
    const bool drawn = BattleRandom::Current().Value() < config.RandomParam();
    const bool parry = !Dodges(Tank()->DodgeModifier.Current()) && drawn;
    // Written for every such hit, so that a parry leaves no mark on the attacker's next shot.
    attacker.IsDragonLuParry = parry;
    if (parry) {
      // The full damage has to be stored here and in the list before the hit is reduced. With a
      // percentage of 0.75, a hit of 101 keeps 25, and all 101 go back.
      _number = hit.Damage;
      _hurtList.push_back({&attacker, hit.Damage, _fightTime});
      hit.Damage = TruncateToInt((1 - config.Percent()) * static_cast<float>(hit.Damage));
    }
    // The server announces its result, even when there was no parry. The other sides go by their
    // own draw until the notice comes.
    if (Tank()->IsServer()) return NotifyActivation(parry);
    // A report left from an earlier shell must not be paired with this hit.
    _report.reset();
    _isClientReciveParry = parry;
  }

  void OnPhysics() override {
    if (_report && (_report->timeLeft -= Clock::kPhysicsStep) <= 0) _report.reset();
    // All entries start with the same `_fightTime`, so they run out in the order of the list and
    // checking the front is enough.
    for (Reflection& reflection : _hurtList) reflection.timeLeft -= Clock::kPhysicsStep;
    while (!_hurtList.empty() && _hurtList.front().timeLeft <= 0) doleyParryHurt();
  }
  void doleyParryHurt() {
    // This copies the entry, which is needed because the next line destroys the original.
    const auto [attacker, damage, timeLeft] = _hurtList.front();
    _hurtList.erase(_hurtList.begin());
    // If the shooter is gone or has died in the meantime, the returned damage lapses.
    if (!attacker || attacker->IsDead()) return;
    attacker->InflictDamage(damage, *Tank(), {}, false, false, damage >= attacker->Energy());
  }

  void NotifyActivationListen(int16_t whoId, int16_t, UniqueId skillId, int number, bool active) {
    if (!Tank() || whoId != Tank()->UserId() || skillId != Key()) return;
    _number = number;
    // An inactive notice doesn't withdraw a parry that this side has already noted.
    _isClientReciveParry |= active;
    ClientCheckParry();
  }
  void ClientReciveHitDiretor(TankController& attacker, const Def<AmmoData>& ammo, int,
                              Vector3 point, Vector3) {
    _report = ShotReport{&attacker, ammo, point};
    ClientCheckParry();
  }
  void ClientCheckParry() {
    if (!_isClientReciveParry || !_report) return;
    _isClientReciveParry = false;
    // Flag and report are both used up before anything is shown, so one parry is shown only once.
    const ShotReport report = *std::exchange(_report, std::nullopt);
    if (report.attacker) ShowParry(*report.attacker, report.ammo, report.hitPos);
  }

  void ShowParry(TankController& attacker, const Def<AmmoData>& ammo, Vector3 hitPos) {
    constexpr float kShotHeight = 1.2f;
    ITankVisual& visual = Tank()->TankVisual();
    if (TankVisualCustoms* customs = TankVisualCustoms::Of(visual))
      customs->PlayTankHitEffect(hitPos);
    // The shot flies back towards the shooter's position, but at a fixed height instead of the
    // height of its body.
    const Vector3 aim = attacker.TankBody().Position();
    const Shot shot = Tank()->FireByParry(hitPos, Vector3(aim.x, kShotHeight, aim.z) - hitPos);
    visual.ReflexShoot(ammo, shot.hitPosition, shot.hitNormal, hitPos, aim);
    // `_number` is the full damage, so the impact is shown only if the shooter has more energy
    // than that.
    if (_number < attacker.Energy())
      visual.Hit(ammo, shot.hitPosition + 0.5f * shot.hitNormal, shot.hitNormal, false);
    InvokeEvents(true);
    attacker.HitMeDirEffect(*Tank());
  }

  float _fightTime = 0.3f;
  std::vector<Reflection> _hurtList;  // Oldest first.
  std::optional<ShotReport> _report;
  bool _isClientReciveParry = false;
  FIELDS_AND(SkillControllerBase, _fightTime)
};

REGISTER_COMPONENT(DragonLuParryController);

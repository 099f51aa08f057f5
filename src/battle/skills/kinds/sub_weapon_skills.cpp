// Skills that change what the hits of a sub-weapon do.
#include <ranges>

#include "battle/skills/modifier_skill_controller.h"
#include "battle/skills/nearby_enemies.h"
#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/base/scope_exit.h"
#include "engine/world/component_class.h"

// Leaves burning ground where the target stood; it burns once a second.
class SubHitBurnController final : public SkillControllerBase {
  // The position is copied at the hit, so the fire stays there when the target drives on. Here
  // count is the number of burns left and timer the seconds until the next one.
  struct FireArea {
    int count;
    float timer;
    Vector3 pos;
  };

  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventAfterSubWeaponHited, &SubHitBurnController::AfterFire);
    Listen(Tank()->EventSubWeaponShotHitteded, &SubHitBurnController::Fire);
  }
  void AfterFire(TankController& target, Hit&, bool) {
    // The timer starts at 1, so an AttackCount of 3 burns about 1, 2 and 3 seconds after the hit.
    // Each hit adds an area of its own, and overlapping areas all burn.
    _fireAreas.push_back({Data()->Poised().AttackCount(), 1, target.Position()});
    NotifyActivation(true);
  }
  void Fire(TankController& target, const Def<AmmoData>&, TankArea) const {
    if (!_burningArea || Tank()->IsServer()) return;
    // One burn a second makes AttackCount also the length of the effect in seconds. Its height is
    // fixed at 0.3, whatever the target's.
    _burningArea->PlayAt({target.Position().x, 0.3f, target.Position().z},
                         static_cast<float>(Data()->Poised().AttackCount()));
  }

  void OnPhysics() override {
    for (FireArea& area : _fireAreas | std::views::reverse) {
      if ((area.timer -= Clock::kPhysicsStep) > 0 || area.count <= 0) continue;
      --area.count;
      area.timer = 1;
      Burn(area.pos);
    }
    // Used-up areas are erased only after the loop, since erasing inside it would invalidate its
    // iterators.
    std::erase_if(_fireAreas, [](const FireArea& area) { return area.count <= 0; });
  }
  // The damage is a share of each enemy's own maximum, rounded up: 0.02 of 1010 gives 21. The
  // flame source matters, because the cleansing skill cancels such damage and the damage debuff
  // does not reduce it.
  void Burn(Vector3 pos) {
    const PoisedData& fire = Data()->Poised();
    for (TankController* enemy : _enemies.Exposed(*Tank(), pos, fire.Radius())) {
      enemy->InflictDamage(
          CeilToInt(fire.DamageMultiplier() * static_cast<float>(enemy->MaxEnergy())), *Tank(),
          FlameDamageSource(FlameDamageSource::DamageType::Flame));
    }
  }

  Ref<SkillEffectController> _burningArea;
  std::vector<FireArea> _fireAreas;
  NearbyEnemies _enemies;
  FIELDS_AND(SkillControllerBase, _burningArea)
};

// Splashes on the enemies around the target. The splashes are hits of the sub-weapon too, but
// don't splash again.
class SubFireSputteringController final : public SkillControllerBase {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventAfterSubWeaponHited, &SubFireSputteringController::Splash);
    Listen(Tank()->EventSubWeaponShotHitteded, &SubFireSputteringController::Fire);
  }
  void Splash(TankController& target, Hit& hit, bool) {
    // The splashes below raise this same event, and without the flag they would call Splash again
    // without end. The guard that clears the flag is created only after this return, so a nested
    // call can't clear it too early.
    if (std::exchange(_splashing, true)) return;
    const ScopeExit done([this] { _splashing = false; });
    const PoisedData& splash = Data()->Poised();
    // Based on the damage as it stands when this listener runs, rounded up: 0.3 of 55 gives 17.
    // The target itself is left out of the search below.
    const int damage = CeilToInt(splash.DamageMultiplier() * static_cast<float>(hit.Damage));
    for (TankController* enemy :
         _enemies.Exposed(*Tank(), target.Position(), splash.Radius(), &target))
      enemy->InflictDamage(damage, *Tank(), {}, false, /*isSubweapon=*/true);
    NotifyActivation(true);
  }
  void Fire(TankController& target, const Def<AmmoData>&, TankArea) const {
    if (_effect && !Tank()->IsServer()) _effect->PlayAt(target.Position());
  }

  Ref<SkillEffectController> _effect;
  NearbyEnemies _enemies;
  bool _splashing = false;
  FIELDS_AND(SkillControllerBase, _effect)
};

// A hit of the sub-weapon charges the main gun's next hit.
class SubHitPowerupController final : public ModifierSkillController {
  void OnReady() override {
    using Self = SubHitPowerupController;
    ListenActivation();
    Listen(Tank()->EventAfterSubWeaponHited, [this] { SetPower(true); });
    Listen(Tank()->EventAfterHited, &Self::AfterHit);
    if (Data()->Hit().ResetOnMiss()) Listen(Tank()->EventMissedHit, &Self::Discharge);
    if (Data()->Hit().ResetOnRespawn()) Listen(Tank()->EventRespawn, &Self::Discharge);
  }
  void OnDisposed() override { Discharge(); }

  void AfterHit(TankController&, Hit& hit, bool isSub) {
    // Flames and the sub-weapon's own hits neither gain from the charge nor use it up. The charge
    // is a single flag, so several sub-weapon hits before a shot still strengthen only one.
    if (isSub || !hasPower || !hit.SourceAs<ShotDamageSource>()) return;
    hit.Damage = hit.Damage * Modifiers().Attributes().BaseDamage();
    Discharge();
  }
  void Discharge() { SetPower(false); }
  // Called for each hit, but only changes are announced: a machine gun's hits would fill the batch
  // of events.
  void SetPower(bool power) {
    if (std::exchange(hasPower, power) != power) NotifyActivation(power);
  }

  bool hasPower = false;
};

// Hits in a row on one target do more and more damage. A new target starts with the present stack,
// until its time runs out.
class SubContinueHitSameController final : public SkillControllerBase {
  void OnReady() override {
    Listen(Tank()->EventAfterSubWeaponHited, &SubContinueHitSameController::AfterHit);
    Listen(Tank()->EventRespawn, [this] {
      _lastId.reset();
      _timer = 0;
      _count = 0;
    });
  }
  void AfterHit(TankController& target, Hit& hit, bool) {
    const DamageMultiplierData& stack = Data()->DamageMultiplier();
    // The exchange stores the new target and compares the previous one. After a change of target
    // the stack is kept, but its time is not renewed. The first hit of a life finds no previous
    // target, so the stack stays at 0.
    if (std::exchange(_lastId, target.UserId()) == target.UserId()) {
      _count = std::min(_count + 1, stack.Count());
      _timer = stack.Timer();
    }
    // With a multiplier of 0.25 and a Count of 3, hits of 100 on one target do 100, 125, 150, 175
    // and then 175 each.
    const float factor = stack.DamageMultiplier() * static_cast<float>(_count) + 1;
    hit.Damage = CeilToInt(factor * static_cast<float>(hit.Damage));
  }
  void OnPhysics() override {
    // The last target is not forgotten here, so the next hit on it counts as a repeat and starts
    // at a stack of 1, not 0.
    if ((_timer -= Clock::kPhysicsStep) <= 0) _count = 0;
  }

  std::optional<int16_t> _lastId;
  float _timer = 0;
  int _count = 0;
};

// Multiplies the sub-weapon's damage when it strikes the front of a tank.
class SubFrontConfrontationController final : public SkillControllerBase {
  void OnReady() override {
    Listen(Tank()->EventCalculateDamageBySubWeapon, &SubFrontConfrontationController::Calculate);
  }
  void Calculate(TankController&, TankController&, const Def<AmmoData>&, TankArea area,
                 const AccessoryAttributes& weapon, AccessoryAttributes& answer) const {
    // The copy is made for every area, so the answer is complete even where nothing is multiplied,
    // and the weapon's own attributes stay unchanged.
    answer = weapon;
    if (area == TankArea::Front) answer._damage *= Data()->DamageMultiplier().DamageMultiplier();
  }
};

// Leaves the damage number alone and marks the shot's source instead, so hits from any other kind
// of source are not affected.
class SubArmorIgnoreController final : public SkillControllerBase {
  void OnReady() override {
    Listen(Tank()->EventAfterSubWeaponHited, [](TankController&, Hit& hit, bool) {
      if (auto* shot = hit.SourceAs<ShotDamageSource>()) shot->IgnoreArmor();
    });
  }
};

REGISTER_COMPONENT(SubHitBurnController);
REGISTER_COMPONENT(SubFireSputteringController);
REGISTER_COMPONENT(SubHitPowerupController);
REGISTER_COMPONENT(SubContinueHitSameController);
REGISTER_COMPONENT(SubFrontConfrontationController);
REGISTER_COMPONENT(SubArmorIgnoreController);

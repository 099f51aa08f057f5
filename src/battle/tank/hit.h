// A shot as it was cast, and a hit on its way through the listeners.
#pragma once

#include <variant>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/vectors.h"
#include "engine/world/ref.h"

class TankController;

// `TankController::TankArea`: the side of a tank that was struck.
enum class TankArea : int16_t { None, Front, Back, Side };

struct Shot {
  bool Missed() const { return !target; }

  Ref<TankController> target;
  TankArea hitArea = TankArea::None;
  // Both are zero when the ray met nothing at all.
  Vector3 hitPosition{0}, hitNormal{0};
};

class IDamageSource {
 public:
  virtual ~IDamageSource() = default;
  // How much of the target's armour it ignores.
  virtual float ArmorPenetration() const = 0;
  virtual bool AllowKillCam() const = 0;
  // Whether protections that react to attacks count it as one.
  virtual bool ActivatesProtection() const = 0;
};

class NullDamageSource final : public IDamageSource {
 public:
  float ArmorPenetration() const override { return 0; }
  bool AllowKillCam() const override { return false; }
  bool ActivatesProtection() const override { return true; }
};

class ShotDamageSource final : public IDamageSource {
 public:
  explicit ShotDamageSource(Def<AmmoData> ammo) : _ammo(std::move(ammo)) {}

  const Def<AmmoData>& Ammo() const { return _ammo; }
  // Whether this is the skill that the shell carries.
  bool CanTriggetSkill(UniqueId skillId) const;
  // The tank ignores armour for this shot only.
  void IgnoreArmor() { _ignoresArmor = true; }

  float ArmorPenetration() const override;
  bool AllowKillCam() const override { return true; }
  bool ActivatesProtection() const override { return true; }

 private:
  Def<AmmoData> _ammo;
  bool _ignoresArmor = false;
};

class FlameDamageSource final : public IDamageSource {
 public:
  enum class DamageType { Null, Flame, Electric };

  explicit FlameDamageSource(DamageType type = DamageType::Null) : _type(type) {}

  DamageType Type() const { return _type; }

  float ArmorPenetration() const override { return 1; }
  bool AllowKillCam() const override { return false; }
  bool ActivatesProtection() const override { return false; }

 private:
  DamageType _type;
};

// By value, so that a hit allocates nothing; `{}` is no source in particular.
using DamageSource = std::variant<NullDamageSource, ShotDamageSource, FlameDamageSource>;

// All listeners get the same hit, and may change it. It is good until the frame ends.
class Hit {
 public:
  Hit(int damage, TankController& attacker, DamageSource source = {})
      : Damage(damage), _attacker(&attacker), _source(std::move(source)) {}

  TankController& Attacker() const { return *_attacker; }
  const IDamageSource& Source() const {
    return std::visit(
        [](const IDamageSource& source) -> auto& { return source; }, _source);
  }
  // Null when the source is of another class.
  template <class T>
  auto* SourceAs(this auto& self) {
    return std::get_if<T>(&self._source);
  }

  // The damage that is still to be applied. Afterwards it is what the target has really lost.
  int Damage;
  // A skill has already saved the tank from this hit, so the others leave it alone.
  bool IsLifeSaving = false;
  bool IsSubWeapon = false;

 private:
  TankController* _attacker;
  DamageSource _source;
};

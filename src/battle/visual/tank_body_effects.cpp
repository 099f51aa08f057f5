// Shots and skills.
#include "battle/effects/tank_shot_effects.h"
#include "battle/effects/tank_sub_weapon_shoot_effect.h"
#include "battle/visual/load_template.h"
#include "battle/visual/tank_body.h"
#include "data/gear/ammo_data.h"

namespace {

// Looks up the effect by path and creates it on first use. The lookup inserts an empty entry,
// which is filled through the reference. If the creation yields null, the entry stays null and the
// next call tries again.
template <class T>
T* Cached(std::map<std::string, Ref<T>>& cache, const Asset<ObjectTemplate>& stored,
          SceneObject* parent) {
  if (!stored) return nullptr;
  Ref<T>& effect = cache[stored.Path()];
  if (!effect) effect = InstantiateAs<T>(stored.Get(), parent);
  return effect.Get();
}

}  // namespace

TankShootEffect* TankBody::LoadShootEffect(const Ammo& ammo) {
  TankShootEffect* effect = ammo ? Cached(_shootEffects, ammo->ShootEffect(), Turret()) : nullptr;
  // Done on each call and not just at the creation, because `ReflexShoot` points the same shared
  // effect at another muzzle.
  if (effect) effect->SetUp(*_firePivot);
  return effect;
}

TankHitEffect* TankBody::LoadHitEffect(const Ammo& ammo) {
  // Without a parent the effect stays where the shell struck and does not move with this tank.
  return ammo ? Cached(_hitEffects, ammo->HitEffect(), nullptr) : nullptr;
}

void TankBody::Shoot(const Ammo& ammo, Vector3 position, Vector3 direction) {
  // A tank in pieces must not recoil, as that would turn the wreck.
  _shooting = _childParts.empty();
  if (TankShootEffect* effect = LoadShootEffect(ammo))
    _rendered ? effect->Play(position, direction) : effect->PlayTracer(position);
}

void TankBody::ReflexShoot(const Ammo& ammo, Vector3 position, Vector3 direction,
                           Vector3 firepovPos, Vector3 firepovDir) {
  _shooting = _childParts.empty();
  if (TankShootEffect* effect = LoadShootEffect(ammo)) {
    // Overrides the pivot that `LoadShootEffect` has just set, so it must come after that call and
    // before `Play`.
    effect->SetUp(firepovPos, firepovDir);
    effect->Play(position, direction);
  }
}

void TankBody::Hit(const Ammo& ammo, Vector3 position, Vector3 direction, bool) {
  if (TankHitEffect* effect = LoadHitEffect(ammo)) effect->Play(position, direction);
}

void TankBody::SubWeaponShoot(const Ammo& ammo, Vector3 position, Vector3 direction) {
  if (!_subWeaponShootEffect) return;
  _subWeaponShootEffect->Shoot(ammo, position, direction);
  // Zero stands for a shot whose end is not known.
  if (position != Vector3(0)) _subWeaponShootEffect->PlayBullet(ammo, position);
}

void TankBody::SubWeaponHit(const Ammo& ammo, Vector3 position, Vector3 direction) {
  if (_subWeaponShootEffect) _subWeaponShootEffect->Hit(ammo, position, direction);
}

void TankBody::InitEffect(const SceneObject& effect) {
  // Only one effect is held at a time, so the old copy goes before its reference is overwritten.
  if (_effectGo) _effectGo->Destroy();
  _effectGo = &Instantiate(effect, &Object());
  // If the look names a parent, the copy moves there but keeps the place in the world that it got
  // under this object.
  if (const auto& parent = Customs().EffectParent())
    _effectGo->SetParent(parent.Get(), Keep::World);
  ShowEffect(false);
}

void TankBody::ShowEffect(bool show) const {
  if (_effectGo) _effectGo->SetActive(show);
}

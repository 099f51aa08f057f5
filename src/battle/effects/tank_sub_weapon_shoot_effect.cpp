/*
 * Shoot, PlayBullet and Hit each hand PlayOrLoad a function that plays one effect. It is tried
 * first without a template, which succeeds if the effect already exists; otherwise a routine loads
 * the template and calls the same function again with it. Flashes are kept by muzzle, bullets in a
 * pool, and there is one impact effect for all hits.
 */
#include "battle/effects/tank_sub_weapon_shoot_effect.h"

#include "battle/effects/tank_bullet.h"
#include "battle/effects/tank_shot_effects.h"
#include "battle/visual/load_template.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankSubWeaponShootEffect);

template <class Play>
void TankSubWeaponShootEffect::PlayOrLoad(const AssetSystem::ObjectTemplateId& id, Play play) {
  // Calls made before a load has finished each start a routine of their own.
  if (ActiveInHierarchy() && !id.IsEmpty() && !play(nullptr)) Start(LoadAndPlay(id, play));
}

// The id and the function are taken by value, because the routine outlives the call that started
// it.
Routine TankSubWeaponShootEffect::LoadAndPlay(AssetSystem::ObjectTemplateId id,
                                              std::function<bool(const Loaded&)> play) {
  if (const Loaded stored = co_await LoadTemplate(id)) play(stored);
}

void TankSubWeaponShootEffect::Shoot(const Def<AmmoData>&, Vector3 position, Vector3 direction) {
  if (_tankRotateEffect && ActiveInHierarchy()) _tankRotateEffect->play();
  for (size_t muzzle = 0; muzzle < _firePivots.size(); ++muzzle) {
    // Captures copies, since this may run long after Shoot has returned.
    PlayOrLoad(_shootEffectId, [=, this](const Loaded& stored) {
      return Flash(muzzle, position, direction, stored);
    });
  }
}

void TankSubWeaponShootEffect::PlayBullet(const Def<AmmoData>&, Vector3 position) {
  for (size_t muzzle = 0; muzzle < _firePivots.size(); ++muzzle)
    PlayOrLoad(_bulletId,
               [=, this](const Loaded& stored) { return Launch(muzzle, position, stored); });
}

void TankSubWeaponShootEffect::Hit(const Def<AmmoData>&, Vector3 position, Vector3 direction) {
  PlayOrLoad(_hitEffectId,
             [=, this](const Loaded& stored) { return Burst(position, direction, stored); });
}

bool TankSubWeaponShootEffect::Flash(size_t muzzle, Vector3 position, Vector3 direction,
                                     const Loaded& stored) {
  Ref<TankShootEffect>& effect = _shootEffects[muzzle];
  if (!effect) effect = InstantiateAs<TankShootEffect>(stored, _turret.Get());
  if (!effect) return false;
  effect->SetUp(*_firePivots[muzzle]);
  effect->Play(position, direction);
  return true;
}

bool TankSubWeaponShootEffect::Launch(size_t muzzle, Vector3 position, const Loaded& stored) {
  constexpr float kFlightTime = 0.3f;
  // A bullet switches itself off when it is done, which marks it as free. With the default delay
  // it is busy for about 0.6 seconds, so two shots 0.4 seconds apart need two bullets.
  const auto resting = std::ranges::find_if(_bullets, [](const Ref<TankBullet>& bullet) {
    return bullet && !bullet->ActiveInHierarchy();
  });
  TankBullet* bullet =
      resting != _bullets.end() ? resting->Get() : InstantiateAs<TankBullet>(stored);
  if (!bullet) return false;
  if (resting == _bullets.end()) _bullets.push_back(bullet);

  const SceneObject& pivot = *_firePivots[muzzle];
  // A muzzle at (0.5, 0.2, 0) with a share of 0.5 gives an offset of (0.25, 0.1, 0), which moves
  // the landing point by 0.1 in y and -0.25 in z.
  const Vector3 offset = pivot.LocalPosition() * (_isPianYiPos ? _pianYiPercent : 0);
  bullet->StartBullet(pivot.Position(), position + Vector3(0, offset.y, -offset.x), kFlightTime);
  return true;
}

bool TankSubWeaponShootEffect::Burst(Vector3 position, Vector3 direction, const Loaded& stored) {
  if (!_hitEffect) _hitEffect = InstantiateAs<TankHitEffect>(stored);
  if (_hitEffect) _hitEffect->Play(position, direction);
  return static_cast<bool>(_hitEffect);
}

// Bullets and the impact were created without a parent, so they would stay in the world; the
// flashes hang under the turret.
void TankSubWeaponShootEffect::OnDestroyed() {
  if (_hitEffect) _hitEffect->Object().Destroy();
  for (const Ref<TankBullet>& bullet : _bullets) {
    if (bullet) bullet->Object().Destroy();
  }
}

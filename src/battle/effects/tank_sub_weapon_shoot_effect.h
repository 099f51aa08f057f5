#pragma once

#include <map>

#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

class TankBullet;
class TankHitEffect;
class TankRotateEffect;
class TankShootEffect;

// A sub-weapon's flashes, bullets and impacts; they are the tank's, whatever the ammunition. Each
// is loaded at its first use, and shows once it has come. A load that fails is tried again by the
// next shot. A hidden tank shows and loads nothing.
class TankSubWeaponShootEffect final : public Component {
 public:
  void Shoot(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction);
  void PlayBullet(const Def<AmmoData>& ammo, Vector3 position);
  void Hit(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction);

 private:
  using Loaded = std::shared_ptr<ObjectTemplate>;

  void OnDestroyed() override;

  // Each of these plays its effect, and returns whether that was loaded. With `stored`, a missing
  // effect is created from that template first.
  bool Flash(size_t muzzle, Vector3 position, Vector3 direction, const Loaded& stored);
  bool Launch(size_t muzzle, Vector3 position, const Loaded& stored);
  bool Burst(Vector3 position, Vector3 direction, const Loaded& stored);
  template <class Play>
  void PlayOrLoad(const AssetSystem::ObjectTemplateId& id, Play play);
  Routine LoadAndPlay(AssetSystem::ObjectTemplateId id, std::function<bool(const Loaded&)> play);

  Ref<SceneObject> _turret;
  std::vector<Ref<SceneObject>> _firePivots;
  // Whether each bullet lands aside by this share of its muzzle's own offset.
  bool _isPianYiPos = false;
  float _pianYiPercent = 0;
  AssetSystem::ObjectTemplateId _shootEffectId, _bulletId, _hitEffectId;
  Ref<TankRotateEffect> _tankRotateEffect;

  std::map<size_t, Ref<TankShootEffect>> _shootEffects;
  std::vector<Ref<TankBullet>> _bullets;
  Ref<TankHitEffect> _hitEffect;
  FIELDS(_turret, _firePivots, _isPianYiPos, _pianYiPercent, _shootEffectId, _bulletId,
         _hitEffectId, _tankRotateEffect)
};

#pragma once

#include "battle/tank/hit.h"
#include "battle/visual/tank_client_visual.h"
#include "core/audio/audio_clip_info.h"

class TankHitEffect;

// Shows that a shell has hit armour and not a wall: the paint flashes and splinters fly off. A
// shell that only glances off also makes a sound.
class TankArmorEffect final : public Component, public ITankListener {
 public:
  void ListenTo(TankController& tank) override;

 private:
  void OnShot(TankController& who, const Def<AmmoData>& ammo, int damage, Vector3 point,
              Vector3 normal);

  Asset<ObjectTemplate> _ricochetEffect;
  Ref<AudioSource> _ricochetSound;
  Ref<TankHitEffect> _ricochet;
  FIELDS(_ricochetEffect, _ricochetSound)
};

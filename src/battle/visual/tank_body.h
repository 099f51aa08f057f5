// The drawn tank. It follows the simulated one, leans with its speed, recoils, smokes and leaves
// marks. At its end the direct children that have a rigid body fly apart, and the others hide.
#pragma once

#include <map>

#include "battle/layers.h"
#include "battle/visual/tank_client_visual.h"
#include "battle/visual/tank_visual_customs.h"
#include "engine/animation/curve.h"

namespace engine {
class ParticleSystem;
}
class Skidmarks;
class TankHitEffect;
class TankShootEffect;
class TankSubWeaponShootEffect;

// `Shoot` only raises `_shooting`; `Animate` then advances `_timer` in each frame until
// `_shotTime`, where both are reset. `Explode` fills `_childParts`, and while that list holds
// anything, shots cause no recoil and a second explosion throws no parts. `Respawn` empties it.
class TankBody final : public TankClientVisual {
 public:
  using Ammo = Def<AmmoData>;

  // ---- Driving and dying (tank_body.cpp).
  void SetEngineState(EngineState state) override;
  // Switches the smoke objects themselves and leaves the engine state as it is.
  void SetSmokeState(bool active);
  void Explode() override;
  // A staged scene breaks it apart in a way of its own.
  void LeaveExplosionToScene() { onboardingExplosion = true; }
  // Puts back the parts and the trail. The burnt material and the exploded visual are reset by
  // `Active(true)`, so a full return needs both calls.
  void Respawn() override;
  void Active(bool active) override;
  // Turns off the renderers while the object stays active and keeps following. `Shoot` then shows
  // only the tracer.
  void Render(bool active) override;
  void Pickup(MapItemType) override {}
  // Collects all present renderers for `Render` to switch. This is done at the creation if the
  // template names none.
  void GatherAllRenderers();

  // ---- Shots and skills (tank_body_effects.cpp).
  float ShotTime() const override { return _shotTime; }
  bool Shooting() const override { return _shooting; }
  // Zero when no recoil is running. `TankVisualBarrel` reads it to place the barrel.
  float ShootElapsed() const override { return _timer; }
  void Shoot(const Ammo& ammo, Vector3 position, Vector3 direction) override;
  // Takes the muzzle's position and direction from the caller and not from `_firePivot`.
  void ReflexShoot(const Ammo& ammo, Vector3 position, Vector3 direction, Vector3 firepovPos,
                   Vector3 firepovDir) override;
  void SubWeaponShoot(const Ammo& ammo, Vector3 position, Vector3 direction) override;
  // `isClanKill` makes no difference to this visual.
  void Hit(const Ammo& ammo, Vector3 position, Vector3 direction, bool isClanKill) override;
  void SubWeaponHit(const Ammo& ammo, Vector3 position, Vector3 direction) override;
  // Made once for each template; null for ammunition that has none.
  TankShootEffect* LoadShootEffect(const Ammo& ammo);
  // Also null if the template's top object has no `TankHitEffect`.
  TankHitEffect* LoadHitEffect(const Ammo& ammo);

  // Copies the effect, replaces an earlier copy and keeps the new one hidden until `PlayEffect`.
  void InitEffect(const SceneObject& effect) override;
  void PlayEffect() override { ShowEffect(true); }
  void StopEffect() override { ShowEffect(false); }

  // ---- Its look.
  TankVisualCustoms& Customs() const { return *_visualCustoms; }
  const std::shared_ptr<Material>& GetMaterial(TankVisualCustoms::VisualPart part) const {
    return Customs().GetMaterial(part);
  }
  TankVisualMode VisualMode() const override { return Customs().Mode(); }
  void ApplyDecal(const std::shared_ptr<TankDecalItem>& decal) override {
    Customs().ApplyDecal(decal);
  }
  void ApplyPattern(const std::shared_ptr<TankPatternItem>& pattern) override {
    Customs().ApplyPattern(pattern);
  }
  // Remembered as well as applied, because an explosion takes the trail off and `Respawn` needs it
  // again.
  void ApplyTrail(const std::shared_ptr<TankTrailItem>& trail) override;
  void ApplyClanFlag(const Def<SocialCardItemData>& card) override {
    Customs().ApplyClanFlag(card);
  }
  void ApplyClanDec(const Asset<ObjectTemplate>& decoration) override {
    Customs().ApplyClanDecorate(decoration);
  }
  void ApplyOutline(bool isEnemy) override { Customs().ApplyOutline(isEnemy); }
  void RemoveOutline() override { Customs().RemoveOutline(); }
  void ApplyXRay(bool isEnemy) override { Customs().ApplyXRay(isEnemy); }
  void RemoveXRay() override { Customs().RemoveXRay(); }
  // Does nothing while the look has no cloak settings.
  void SetCloakCharge(float charge) override;
  void ApplyCloak(bool isEnemy) override { Customs().ApplyCloak(isEnemy); }
  void RemoveCloak() override { Customs().RemoveCloak(); }

 private:
  // One direct child as it was before the explosion. The pose is local, so it still fits if the
  // tank has moved before it respawns.
  struct SavedTransform {
    Ref<SceneObject> part;
    Vector3 localPosition;
    Quaternion localRotation;
    bool active;
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  // The base class has already moved the model when it calls this, so skid marks use the position
  // of the current frame.
  void Animate(const ILogicSync& sync) override;

  Routine CheckCameraDistance();
  void SwitchRunningGear(bool on);
  void TiltChassis(const ILogicSync& sync);
  void Recoil();
  void CreateSkidMarks();
  void LaySkidMarks();
  float GroundOffsetAt(Vector3 point) const;
  void FlyApart();
  void ShowEffect(bool show) const;

  Ref<SceneObject> _body, _tank;  // `_body` tilts, and `_tank` recoils.
  Ref<SceneObject> _firePivot, _explodedVisual;
  Ref<TankSubWeaponShootEffect> _subWeaponShootEffect;
  std::vector<Ref<SceneObject>> _shadowBlobs;
  std::vector<Ref<ParticleSystem>> _smokes;
  Ref<TankVisualCustoms> _visualCustoms;
  // The tilt in degrees at full speed, and the length of the recoil in seconds. A recoil time of 0
  // ends the recoil in its first frame.
  float _maxAngle = 3, _shotTime = 0;
  Curve _shotCurve;  // The pitch over the seconds since the shot.
  Asset<ObjectTemplate> _skidmarksTemplate;
  Ref<SceneObject> _leftSkidMark, _rightSkidMark;
  float _skidWidth = 0.5f;
  int _layerMask = Layers::Mask(Layers::Default);
  // Beyond this distance the suspension, wheels and skid marks stop, while tilt and recoil go on.
  float _maxDistanceToCamera = 50;
  std::vector<Ref<Renderer>> _renderers;
  bool onboardingExplosion = false;
  float _explosionForce = 10;

  float _timer = 0, _lastChassisAngle = 0, _groundOffset = 0;
  // `_visualEffectsState` starts as true to match running gear that is created enabled; otherwise
  // the first switch could be skipped.
  bool _rendered = true, _shooting = false, _closeEnough = true, _visualEffectsState = true;
  EngineState _currentState = EngineState::Stopped;
  Ref<Skidmarks> _skidMarks;
  Vector3 _lastPos{0}, _lastLeftSkidPos{0}, _lastRightSkidPos{0};
  // Suspensions and wheels only. Tracks and barrels are not switched by distance.
  std::vector<Ref<Component>> _runningGear;
  // Keyed by the template's path, so kinds of ammunition that name the same template share one
  // effect.
  std::map<std::string, Ref<TankShootEffect>> _shootEffects;
  std::map<std::string, Ref<TankHitEffect>> _hitEffects;
  Ref<SceneObject> _effectGo;
  // Filled by `FlyApart` and emptied by `Respawn`, so it also tells whether the tank is in pieces.
  std::vector<SavedTransform> _childParts;
  std::shared_ptr<TankTrailItem> _trail;

  FIELDS_AND(TankClientVisual, _body, _tank, _firePivot, _explodedVisual, _subWeaponShootEffect,
             _shadowBlobs, _smokes, _visualCustoms, _maxAngle, _shotTime, _shotCurve,
             _skidmarksTemplate, _leftSkidMark, _rightSkidMark, _skidWidth, _layerMask,
             _maxDistanceToCamera, _renderers, onboardingExplosion, _explosionForce)
};

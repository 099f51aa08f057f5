// The interfaces through which a simulated tank and its drawn model know each other.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/vectors.h"
#include "engine/storage/asset.h"

enum class MapItemType;

enum class EngineState { Stopped, Idle, Accelerating };
// `TankVisualCustoms::VisualMode`.
enum class TankVisualMode { Base, XRay, Cloak, Outline };

class ILogicSync {
 public:
  virtual ~ILogicSync() = default;

  virtual SceneObject& TankTransform() const = 0;
  virtual SceneObject& TurretTransform() const = 0;
  virtual float Velocity() const = 0;
  virtual float MaxSpeed() const = 0;
  virtual bool IsAlive() const = 0;
  // How much of the distance to the simulated tank the model covers in this frame, as a share.
  virtual float LerpFactor() const = 0;
};

// Whoever implements it is `Tracked` too: the tank holds a `Ref`.
class ITankVisual {
 public:
  virtual ~ITankVisual() = default;

  virtual void Init(ILogicSync& sync) = 0;
  virtual void InstantSync() = 0;

  // Null where nothing is drawn.
  virtual SceneObject* Turret() const = 0;
  virtual SceneObject* Body() const = 0;
  virtual SceneObject* FlagPosition() const = 0;
  virtual bool Visible() const = 0;
  // The recoil: how long it takes, whether it plays, and when it has begun.
  virtual float ShotTime() const = 0;
  virtual bool Shooting() const = 0;
  virtual float ShootElapsed() const = 0;
  virtual TankVisualMode VisualMode() const = 0;

  virtual void Explode() = 0;
  virtual void Respawn() = 0;
  virtual void Active(bool active) = 0;
  virtual void Destroy() = 0;
  virtual void Render(bool active) = 0;

  // `position` and `direction` are the point that was hit and its normal.
  virtual void Shoot(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction) = 0;
  // A parried shot, which leaves from `firepovPos` towards the point `firepovDir`.
  virtual void ReflexShoot(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction,
                           Vector3 firepovPos, Vector3 firepovDir) = 0;
  virtual void SubWeaponShoot(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction) = 0;
  virtual void Hit(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction,
                   bool isClanKill) = 0;
  virtual void SubWeaponHit(const Def<AmmoData>& ammo, Vector3 position, Vector3 direction) = 0;
  virtual void Pickup(MapItemType item) = 0;
  virtual void SetEngineState(EngineState state) = 0;

  // Null removes the piece.
  virtual void ApplyDecal(const std::shared_ptr<TankDecalItem>& decal) = 0;
  virtual void ApplyPattern(const std::shared_ptr<TankPatternItem>& pattern) = 0;
  virtual void ApplyTrail(const std::shared_ptr<TankTrailItem>& trail) = 0;
  virtual void ApplyClanFlag(const Def<SocialCardItemData>& card) = 0;
  virtual void ApplyClanDec(const Asset<ObjectTemplate>& decoration) = 0;

  virtual void ApplyOutline(bool isEnemy) = 0;
  virtual void RemoveOutline() = 0;
  virtual void ApplyXRay(bool isEnemy) = 0;
  virtual void RemoveXRay() = 0;
  // The cloak material's "_Charge", and the charge at which it is locked.
  virtual void SetCloakCharge(float charge) = 0;
  virtual void ApplyCloak(bool isEnemy) = 0;
  virtual void RemoveCloak() = 0;

  // A skill's effect on the tank; it starts hidden.
  virtual void InitEffect(const SceneObject& effect) = 0;
  virtual void PlayEffect() = 0;
  virtual void StopEffect() = 0;
};

// Draws nothing: what a tank has on the server, and until its model has loaded.
class ServerTankVisual : public ITankVisual {
 public:
  void Init(ILogicSync&) override {}
  void InstantSync() override {}
  SceneObject* Turret() const override { return nullptr; }
  SceneObject* Body() const override { return nullptr; }
  SceneObject* FlagPosition() const override { return nullptr; }
  bool Visible() const override { return false; }
  float ShotTime() const override { return 0; }
  bool Shooting() const override { return false; }
  float ShootElapsed() const override { return 0; }
  TankVisualMode VisualMode() const override { return TankVisualMode::Base; }
  void Explode() override {}
  void Respawn() override {}
  void Active(bool) override {}
  void Destroy() override {}
  void Render(bool) override {}
  void Shoot(const Def<AmmoData>&, Vector3, Vector3) override {}
  void ReflexShoot(const Def<AmmoData>&, Vector3, Vector3, Vector3, Vector3) override {}
  void SubWeaponShoot(const Def<AmmoData>&, Vector3, Vector3) override {}
  void Hit(const Def<AmmoData>&, Vector3, Vector3, bool) override {}
  void SubWeaponHit(const Def<AmmoData>&, Vector3, Vector3) override {}
  void Pickup(MapItemType) override {}
  void SetEngineState(EngineState) override {}
  void ApplyDecal(const std::shared_ptr<TankDecalItem>&) override {}
  void ApplyPattern(const std::shared_ptr<TankPatternItem>&) override {}
  void ApplyTrail(const std::shared_ptr<TankTrailItem>&) override {}
  void ApplyClanFlag(const Def<SocialCardItemData>&) override {}
  void ApplyClanDec(const Asset<ObjectTemplate>&) override {}
  void ApplyOutline(bool) override {}
  void RemoveOutline() override {}
  void ApplyXRay(bool) override {}
  void RemoveXRay() override {}
  void SetCloakCharge(float) override {}
  void ApplyCloak(bool) override {}
  void RemoveCloak() override {}
  void InitEffect(const SceneObject&) override {}
  void PlayEffect() override {}
  void StopEffect() override {}
};

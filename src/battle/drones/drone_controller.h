// A tank's battle drone, in a room only. It comes with each life of its tank:
//   1. it flies in; both sides work the way out from the timer
//   2. the server moves it, chooses a target before every shot, and deals the damage; clients glide
//      after it, and show a shot when the state says that one is about to fall
//   3. when its tank dies it takes its skills back, flies off, and is destroyed
// Its own object stays where it was made. What moves is `Position()`, and on clients the model.
#pragma once

#include "battle/drones/drone_flight.h"
#include "battle/drones/drone_hit.h"
#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "core/types/modifiers.h"
#include "data/fwd.h"
#include "data/gear/drone_attributes.h"
#include "engine/netplay/network_object.h"

class DroneBulletBase;
class DroneVisual;
class SkillControllerBase;
class StateWire;

class DroneController final : public NetworkObject {
 public:
  DroneController();

  // On the server. Null, and logged, when the definition's template holds no controller.
  static DroneController* InitDronePowerUp(const Def<DronePowerUpData>& data,
                                           TankController& caster);
  // Lets a client that has just been started copy every drone.
  static void RegisterSpawnHandlers(NetworkManager& client);

  bool IsAlive() const { return static_cast<bool>(_caster); }
  float Timer() const { return _timer; }
  Vector3 Position() const { return _state.position; }
  // Null on the server, and until the model has loaded.
  const Ref<::DroneVisual>& DroneVisual() const { return _droneVisual; }

  const DroneAttributes& BaseAttributes() const { return _baseAttributes; }
  const DroneAttributes& CurrentAttributes() const { return _currentAttributes; }
  float VisualAreaRadius() const { return _currentAttributes.VisualAreaRadius(); }
  float DamageMultiplier() const { return _currentAttributes.AttackIncrease() - 1; }
  DroneHit CalculateDamage(TankController& who, TankController& target);

  std::vector<SkillControllerBase*> CurrentSkills() const;
  bool HasSkill(const SkillData& skill) const;
  void AddSkill(const Def<SkillData>& skill);
  void ClearSkill();

  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;

  Event<DroneHit&> EventPostCalculateDamageInterceptor;
  // The entries add up. A drone's speed and rate of fire are read only once, when it is activated.
  Modifiers::EagerModifier<UniqueId, DroneAttributesChange> SkillAttributeModifiers;
  // A bullet that a skill shows in place of the drone's own.
  Ref<DroneBulletBase> MissileExt;

 private:
  // What every update carries.
  struct State {
    void Wire(StateWire& wire);

    float firingInterval = 0, moveSpeed = 0;
    Vector3 position{0};
    int16_t targetId = -1;
    float shootTimer = 0, timer = 0;
    bool leaveing = false;
    std::string modelGuid;
    int32_t modelFileId = 0;
  };

  static DroneController* Make(const Def<DronePowerUpData>& data);
  void Attach(TankController& caster);
  void Detach();
  void AddDroneSkills();
  void CacheAttributes();
  float Swing() const { return _timer / _time; }
  void OnDestroyed() override;

  // The server's side (drone_controller.cpp).
  void Activate(TankController& caster, const AssetSystem::AssetId& modeId);
  void OnPhysics() override;
  void Follow();
  void Aim();
  TankController* FindTarget() const;
  void ShootTarget();
  void SetTarget(TankController* target);
  void Depart();

  // A client's side (drone_client.cpp).
  void OnStartClient() override { Start(LoadModel()); }
  void OnFrame() override;
  Routine LoadModel();
  void FollowCaster();
  void Glide(SceneObject& model) const;
  void ShowShot();

  DroneFlight _flight;
  Ref<SceneObject> _droneTransform;
  Ref<DroneBulletBase> _missile;

  Def<DronePowerUpData> _droneData;
  Ref<TankController> _caster, _target;
  int16_t _casterId = -1;
  float _time = 30, _timer = 0;
  State _state;
  DroneAttributes _baseAttributes, _currentAttributes;

  bool _departing = false;
  Vector3 _leaveStartPos{0}, _right{1, 0, 0};
  float _leaveTimer = 0;

  Ref<::DroneVisual> _droneVisual;
  Vector3 _startPosition{0};
  bool _shot = false;
  FIELDS(_flight, _droneTransform, _missile)
};

// A tank in battle. One class plays four roles, and each physics step takes one of four roads:
//
//   local player  1. compares the server's newest state with what it predicted for that tick
//                 2. if they differ, takes the server's and replays the inputs made since
//                 3. applies this step's input at once, keeps it, and sends it with the next batch
//   server        applies the inputs that have arrived, and publishes the state after the last
//   remote        glides towards the published state
//   offline       applies its own input, and keeps the server's books itself
//
// Offline is neither server nor client: never read `!IsServer()` as "client".
//
// A hit passes its listeners in a fixed order, and each of them may change it:
//   1. the offline player is spared a deadly hit
//   2. the target's FirstEventPostHitInterceptor
//   3. the attacker's EventAfterHited, the target's EventInjured
//   4. for a sub-weapon, the attacker's EventAfterSubWeaponHited
//   5. unless it kills outright, the target's EventHitInterceptor, with the armour first
//   6. the target's EventPostHitInterceptor
//   7. the energy drops, and `Damage` becomes what was taken
//   8. the target's EventHitReceived, where the session looks for a kill; the attacker's
//      EventHitInflicted, and for a drone its DroneHitAction
#pragma once

#include <span>

#include "battle/layers.h"
#include "battle/tank/controllable.h"
#include "battle/tank/hit.h"
#include "battle/tank/synced_data.h"
#include "battle/tank/tank_motion.h"
#include "battle/tank/tank_timing.h"
#include "battle/tank/tank_visual.h"
#include "battle/tank/user_state.h"
#include "core/types/game_team.h"
#include "core/types/modifiers.h"
#include "data/tanks/accessory_attributes.h"
#include "engine/netplay/network_object.h"
#include "engine/physics/physics.h"
#include "engine/world/hook.h"

class DroneController;
class DroneVisual;
class GameCamera;
class InputController;
class Item;
class PowerUpControllerBase;
class ShieldTankController;
class SkillControllerBase;
class TankRelatedPowerUp;
enum class SkillClassify;
namespace TankNetwork {
class BattleProfile;
}
namespace User {
struct ReduceCdClass;
}

class TankController final : public NetworkObject,
                             public Controllable,
                             public ILogicSync,
                             public IContactListener {
 public:
  using TankArea = ::TankArea;
  using EnergyNum = ::EnergyNum;
  using Ammo = Def<AmmoData>;
  template <class Key, class Value>
  using Modifier = Modifiers::EagerModifier<Key, Value>;

  // Subtracted from the distance between the centres of two tanks.
  static constexpr int tankDistance = 4;
  static constexpr float energyBarOffset = 5.2f, energyBarZoomOffset = 3.4f;
  static constexpr int FireIgnoreMask = Layers::StopsShots;
  // The size of the hull if the definition names no template.
  static constexpr Vector3 kHullSize{3.2f, 2.4f, 6};

  // From the definition's template if it has one, else a hull and a turret pivot; it draws nothing.
  // Then: `SetUserProfile`, `InitClanCardAttributes`, `SetTank`, the skills, `Reset`. On a client
  // the initial state does all that.
  static TankController& Create(const TankData& data, Vector3 position, Quaternion rotation = {});
  TankController();
  ~TankController() override;

  // ---- Who drives it.
  const std::shared_ptr<TankNetwork::BattleProfile>& UserProfile() const { return _profile; }
  void SetUserProfile(std::shared_ptr<TankNetwork::BattleProfile> profile);
  // -1 without a profile.
  int16_t UserId() const;
  // `A` for a local player who has no team.
  GameTeam Team() const;
  // True for the tank itself, and for the others of its team if it has one.
  bool IsAllyOf(const TankController& other) const;
  bool IsBot() const { return _isBot; }
  void SetIsBot(bool bot) { _isBot = bot; }
  const std::string& AiDifficult() const { return _aiDifficult; }
  void SetAiDifficult(std::string name) { _aiDifficult = std::move(name); }
  bool OfflinePlay() const { return _offlinePlay; }
  bool OfflineLocalPlayer() const { return _offlineLocalPlayer; }
  void SetOfflineLocalPlayer(bool own) { _offlineLocalPlayer = own; }
  // The tank of this device's player, online or offline.
  bool IsOwnTank() const { return IsLocalPlayer() || _offlineLocalPlayer; }
  // Whether this side decides what happens to the tank.
  bool HasAuthority() const { return IsServer() || _offlinePlay; }
  int RandomSeed() const { return _randomSeed; }
  void SetRandomSeed(int seed) { _randomSeed = seed; }

  // ---- Driving (tank_driving.cpp).
  SceneObject& TankTransform() const override { return Object(); }
  SceneObject& TurretTransform() const override { return *_turretPivot; }
  SceneObject& Turret() const { return *_turretPivot; }
  Vector3 Position() const { return Object().Position(); }
  const TankMotion& Motion() const { return _motion; }
  float Velocity() const override { return _motion.velocity; }
  float MaxSpeed() const override;
  float IdleTime() const { return _idle.Value(); }
  // The distance between the hulls in whole units, which the damage rules use.
  int DistanceTo(const TankController& other) const;
  bool OppositeDirection() const { return Hallucinogenic.Count() > 0 && IsAlive(); }

  // The input of the next step.
  const UserInput& PendingInput() const { return _userInput; }
  void SetNewMoveMode(bool on) { _userInput.newMoveMode = on; }
  void MoveDirection(Vector2 direction) override;
  void TurretAngle(float angle) override;
  void TouchedScreen(bool touched) override;
  void ResetTurret();

  // Moves, aims and fires. A dead tank does nothing.
  void ApplyInput(const UserInput& input);
  // How far the hull must be moved to be free of obstacles if it were moved and turned like this.
  Vector3 Depenetration(Quaternion newRotation, Vector3 moveDelta);
  // Sets the yaw of hull and turret to that of the object.
  void InitState();
  // Takes over position, speeds, reload state and shells, but not the energy.
  void ForceState(const UserState& state);

  // Raised in every step that continues the last one's state: true while the tank drives, false
  // while it stands.
  Event<bool> EventTankMoveOrStop;
  // Raised when the tank has run into something. Its speeds are zero then.
  Event<> EventCollided;

  // ---- Prediction, and the server's side of it (tank_network.cpp).
  void Reconciliate(const UserState& receivedState);
  // -1 if no input with this tick is waiting for the server's answer.
  int FindInputIndex(int tick) const;
  // True while inputs are applied for the second time: nothing is shown or heard then.
  bool IsReplaying() const { return _replaying; }
  const UserState& ReceivedState() const { return _receivedStateFromServer; }
  const UserState& ServerState() const { return _currentServerState; }

  void ServerRegisterUserInput(std::span<const UserInput> inputs);
  void RegisterNetworkInput(const UserInput& input) override;
  // To test a shot against the tank's past positions: save, rewind up to ten times, resume.
  void SaveSnaphot();
  void Rewind();
  void Resume();

  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;
  void OnRemoteCall(uint16_t call, NetworkReader& arguments) override;
  void OnStartServer() override;
  void OnStartClient() override;
  void OnStartLocalPlayer() override;

  // ---- Attributes and energy (tank_attributes.cpp).
  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  void SetTank(std::shared_ptr<TankItem> tank);
  void ChangeEquippedTankByIndex(int index);
  // Base attributes include only the tank's parts; current ones include everything that changes
  // them now.
  const TankAttributes& BaseAttributes() const { return _baseAttributes; }
  void SetBaseAttributes(const TankAttributes& attributes) { _baseAttributes = attributes; }
  const TankAttributes& CurrentAttributes() const { return _currentAttributes; }
  void SetCurrentAttributes(const TankAttributes& attributes) { _currentAttributes = attributes; }
  const AccessoryAttributes& WeaponAttributes() const { return _weaponAttributes; }
  void SetWeaponAttributes(const AccessoryAttributes& weapon) { _weaponAttributes = weapon; }
  ChangeCalculator<TankAttributesChange> AttributeChangeCalculator() const;
  void CacheAttributes();
  // Takes the attributes from the profile's clan cards, which don't count in a bounty war.
  void InitClanCardAttributes();
  static TankAttributesChange GetClanFlagAttributeChange() { return TankAttributesChange::One; }
  void InitCommander();
  // Looks the card up among those of the clan store.
  static Def<SocialCardItemData> FindClanCard(UniqueId id);

  int Energy() const { return _energy; }
  void SetEnergy(int energy);
  int MaxEnergy() const { return _currentAttributes.TotalEnergy(); }
  float EnergyRatio() const;
  bool FullEnergy() const { return EnergyRatio() >= 1; }
  bool LowEnergy() const { return EnergyRatio() < 0.5f; }
  void FullRecover();
  void SetSecondEnergy(const std::string& id, EnergyNum source) { EverySecondEnergy[id] = source; }
  // Also allows cards again, if a skill has barred them.
  void ResetSecondEnergy();

  Event<TankController&> EnergyChanged;
  // The second energy, which shield skills fill and hits use up first, and where it comes from.
  int SecondEnergy = 0, SecondMaxEnergy = 0;
  OrderedMap<std::string, EnergyNum> EverySecondEnergy;
  // One for each slot of the troop.
  std::array<TankAttributesChange, 3> ClanCardAttributes;

  // In each of these, the highest entry counts. The dodge is in percent. Any entry in
  // `Hallucinogenic` reverses the steering.
  Modifier<int16_t, float> ArmorModifier, MovementModifier;
  Modifier<int16_t, int> DodgeModifier, Hallucinogenic, AdditionalEnergy;
  // The entries add up.
  Modifier<UniqueId, ScaleBias> PowerUpTimeModifier, PowerUpCdModifier;
  Modifier<UniqueId, TankAttributesChange> SkillAttributeModifiers, DroneSkillAttributeModifiers;
  // The entries multiply.
  Modifier<UniqueId, ScaleBias> RadioSignalModifier, RadioJammingModifier, MapFovModifier;
  Modifier<int16_t, TankAttributesChange> PowerUpAttributeModifiers;
  Modifier<UniqueId, TankAttributesChange> PowerUpDropAttributeModifiers;

  // ---- The main gun (tank_gun.cpp).
  int Shells() const { return _currentShells; }
  void SetShells(int shells) { _currentShells = Clamp(shells, 0, MaxShells()); }
  int MaxShells() const { return _currentAttributes.Shells(); }
  // Adds `shells` to those that are loaded already.
  void ResetShell(int shells) { SetShells(_currentShells + shells); }
  bool CanFire() const { return _currentShells >= 1 && _fireDelay == 0; }
  bool AllowFireHold() const override { return _allowFireHold; }
  void SetAllowFireHold(bool allow) { _allowFireHold = allow; }
  void FireButtonState(bool pressed) override;

  bool Reloading() const { return _reloading; }
  float ReloadPercent() const { return _reloadPercent; }
  // The seconds until the gun is loaded, as measured on this device.
  float LoadingTime() const { return _currentAttributes.ReloadTime() - _currentReloadLocalTime; }
  // Starts the timer at `penalty`. A negative value makes reloading take that much longer.
  void Reload(float penalty);
  void ResetReload();
  // The marks on the HUD's two shell widgets.
  int PregressUiShowShells() const { return _pregressUiShowShells; }
  void SetPregressUiShowShells(int marks) { _pregressUiShowShells = Clamp(marks, 0, 4); }
  int AmmoutUiShowShells() const { return _ammoutUiShowShells; }
  void SetAmmoutUiShowShells(int marks) { _ammoutUiShowShells = Clamp(marks, 0, 4); }

  static Ammo StandardAmmo();
  Ammo SelectedAmmo() const;
  void SelectAmmo(const Ammo& ammo);
  // Falls back to the standard shell when the selected one has run out.
  void CheckAmmo(bool userInputFire);
  // Takes the shell from the stock, after the server has confirmed the shot.
  void ClientFiredShot(const Ammo& ammo);

  Vector3 FireDirection() const { return Yaw(_motion.turretRotation) * kForward; }
  std::optional<RaycastHit> FireInDirection(Vector3 direction);
  bool FireHitsTank(Vector3 direction);
  // Casts the ray of a shot, but does nothing else.
  Shot Fire();
  // The shot that a parry sends back. Its ray ignores everything but living tanks.
  Shot FireByParry(Vector3 position, Vector3 reciveDiretor);

  // Raised where the tank has authority. The session then works out what the shot does.
  Event<TankController&, const Ammo&> EventFired, EventSubWeaponFired;
  Event<const Ammo&> EventSelectedAmmo, EventSelectedSubWeaponAmmo, EventConsumedAmmo;

  // ---- The sub-weapon (tank_sub_weapon.cpp).
  AccessoryWeapon WeaponType() const;
  bool HaveSubWeaponShells() const { return _subWeaponUnlocked; }
  bool SubWeaponLocked() const { return !_subWeaponUnlocked; }
  int SubWeaponShells() const { return _currentSubWeaponShells; }
  void SetSubWeaponShells(int shells);
  int MaxSubWeaponShells() const { return TruncateToInt(_weaponAttributes.BulletCapacity()); }
  bool CanFireBySubWeapon() const;
  void SubWeaponFireButtonState(bool pressed) override;
  void SubWeaponReloadButtonState() override;

  bool SubWeaponReloading() const { return _subWeaponReloading; }
  // Falls from 1 to 0.
  float SubWeaponReloadPercent() const { return _subWeaponReloadPercent; }
  // Sets the number of loaded shells. With 0, reloading starts.
  void SubWeaponReload(int shells);
  void ResetSubWeaponReload();

  Ammo StandardSubWeaponAmmo() const;
  Ammo SelectedSubWeaponAmmo() const;
  // The server ignores ammunition that doesn't fit the weapon or that the player doesn't have.
  void SelectSubWeaponAmmo(const Ammo& ammo, bool reload);
  // Selects the kind of which the player has most.
  void InitNormalSubWeaponAmmo();

  // ---- Damage, where the tank has authority (tank_damage.cpp). This tank is the target.
  TankArea CalculateHitArea(Vector3 hitNormal) const;
  int CalculateDamage(const TankController& attacker, const Ammo& ammo, TankArea hitArea,
                      float distance) const;
  int CalculateDamageBySubWeapon(TankController& attacker, const Ammo& ammo, TankArea hitArea,
                                 float distance);
  int CalculateHighestDamage(const TankController& attacker, const Ammo& ammo) const;
  // Here this tank is the attacker. The bonus that its sight shows; 0 for none.
  float CalculateDamageMultiplier(const TankController& target, const RaycastHit& hit,
                                  int distance) const;

  Hit ServerRegisterUserShot(TankController& who, const Ammo& ammo, Vector3 point, Vector3 normal,
                             TankArea hitArea);
  Hit ServerRegisterUserSubWeaponShot(TankController& who, const Ammo& ammo, Vector3 point,
                                      Vector3 normal, TankArea hitArea);
  Hit InflictDamage(int damage, TankController& who, DamageSource source = {}, bool isDrone = false,
                    bool isSubweapon = false, bool isKill = false);
  // Only the last steps of the chain: those after the interceptors.
  void ApplyHit(Hit& hit);
  void ServerRegisterUserKilled(TankController& who, bool resetComboMultiplier);
  void HandleAssist(const TankController& who);
  void ClearAssists();

  // Here this tank is the shooter.
  void Killed(TankController& target) { EventKilled.Raise(target); }
  void MissedHit() { EventMissedHit.Raise(); }
  void SubWeaponMissedHit() { EventSubWeaponMissedHit.Raise(); }
  void MissedHitForItem(int16_t id) { EventMissedHitForItem.Raise(id); }
  void DroneHitCheck() { DroneHitAction.Raise(); }

  const Ref<TankController>& Assisted() const { return _assisted; }
  // -1 for nobody.
  int16_t WhoKilledMe() const { return _whoKilledMe; }
  void SetWhoKilledMe(int16_t id) { _whoKilledMe = id; }
  // How many kills the player has made without dying.
  int ComboMultiplier() const { return _comboMultiplier; }
  void SetComboMultiplier(int combo);
  float TimeWithoutDamage() const { return _currentTimeWithoutDamage; }
  void SetTimeWithoutDamage(float seconds) { _currentTimeWithoutDamage = seconds; }

  // Raised on the target.
  Event<Hit&> FirstEventPostHitInterceptor, EventHitInterceptor, EventPostHitInterceptor;
  // Parameters: attacker, source, isDrone, isSubweapon, hit.
  Event<TankController&, const IDamageSource&, bool, bool, Hit&> EventInjured;
  Event<TankController&, Hit&> EventHitReceived;  // With the target.
  // Raised on the attacker. The flag is true for a sub-weapon.
  Event<TankController&, const Ammo&, bool> EventBeforeSubWeaponHited;  // With the attacker.
  Event<TankController&, Hit&, bool> EventAfterHited;                   // With the attacker.
  Event<TankController&, Hit&, bool> EventAfterSubWeaponHited;          // With the target.
  Event<TankController&, Hit&> EventHitInflicted;                       // With the target.
  // Parameters: attacker, target, ammunition, area, the weapon's attributes, and the changed
  // attributes. If several listeners change them, the last one counts.
  Event<TankController&, TankController&, const Ammo&, TankArea, const AccessoryAttributes&,
        AccessoryAttributes&>
      EventCalculateDamageBySubWeapon;
  Event<TankController&> EventKilled;  // With the victim.
  Event<> EventMissedHit, EventSubWeaponMissedHit, DroneHitAction;
  Event<int16_t> EventMissedHitForItem;

  // ---- How shots are shown (tank_feedback.cpp).
  void FireEffect(const Ammo& ammo, Vector3 point, Vector3 normal);
  void SubWeaponFireEffect(const Ammo& ammo, Vector3 point, Vector3 normal);
  void ClientFired(const Ammo& ammo, Vector3 point, Vector3 normal, bool doHitEffect);
  void ClientSubWeaponFired(const Ammo& ammo, Vector3 point, Vector3 normal, bool doHitEffect);
  void DoHitEvent(const Ammo& ammo, Vector3 pos, Vector3 normal) { _hit.Raise(ammo, pos, normal); }
  void ClientReceiveShot(TankController& who, const Ammo& ammo, int damage, Vector3 point,
                         Vector3 normal, TankArea hitArea);
  void ClientReceiveSubWeaponShot(TankController& who, const Ammo& ammo, int damage, Vector3 point,
                                  Vector3 normal, TankArea hitArea);
  void ClientReceiveDroneShot(const TankController* attacker);
  void HitMeDirEffect(const TankController& who);
  void PlayCritical(const TankController& target);
  void PlayMissAttack();
  void PlaySelfExplosionCountDown(float time);

  int TimesHit() const { return _timesHit; }
  TankArea LastHitArea() const { return _lastHitArea; }
  int LastHitDistance() const { return _lastHitDistance; }

  // Raised on the target, with the attacker. Only the last is raised on the attacker, with the
  // target.
  Event<TankController&, TankArea> EventShotReceived;
  Event<TankController&, const Ammo&, int, Vector3, Vector3> EventShotReceivedDetailDiretor;
  Event<TankController&, const Ammo&, TankArea> EventSubWeaponShotReceived,
      EventSubWeaponShotHitteded;
  // Templates can bind to these too. They are not raised while inputs are replayed.
  auto& Fired() { return _fired; }
  auto& HitEvent() { return _hit; }
  auto& HitReceivedEvent() { return _hitReceived; }
  auto& ExplodeEvent() { return _explode; }
  auto& KilledEvent() { return _killed; }

  // ---- Death and respawn (tank_life.cpp).
  bool IsAlive() const override { return _energy >= 1 && !_isKilled; }
  bool IsDead() const { return !IsAlive(); }
  bool IsKilled() const { return _isKilled; }
  bool DontRespawn() const { return _dontRespawn; }
  void SetDontRespawn(bool never) { _dontRespawn = never; }
  bool WaitingToRespawn() const { return _waitingToRespawn; }

  // Fills energy and magazines for a new life.
  void Reset();
  // On a client, a kill that is shown by the kill camera leaves everything to that camera.
  void ClientKilled(TankController* who, bool isKillCam, bool resetComboMultiplier);
  void KilledLocal(float currentRespawnTime, float showDelay);
  void Explode();
  // Makes the next step respawn the tank.
  void InstantRespawnTime();
  void Respawn(Vector3 spawnPos, Quaternion spawnRot);
  void RespawnLocal(int tick);
  void RpcRespawn(int16_t userId, int tick, Vector3 spawnPos, Quaternion spawnRot);

  Event<TankController&> EventInitialized;
  Event<> EventRespawn;

  // ---- Its picture, and the player's view (tank_view.cpp).
  ITankVisual& TankVisual() const { return _tankBody ? *_tankBody : _serverVisual; }
  // Destroys the previous visual. With null, the tank gets a `ServerTankVisual`, as at its
  // creation.
  void SetVisual(ITankVisual* visual);
  // The drawn tank outlives this one. It stands still where it is until its scene ends.
  void LeaveVisual() { _tankBody = nullptr; }
  SceneObject& TankBody() const;
  float LerpFactor() const override;
  // Call it after a visual has loaded.
  void ApplyCustoms();
  void UpdateStats();
  void ApplyEquipClanFlag(UniqueId id);
  void ApplyEquipClanDecorate(UniqueId id);
  void ApplyOutline(bool isEnemy) { TankVisual().ApplyOutline(isEnemy); }
  void RemoveOutline() { TankVisual().RemoveOutline(); }
  void ApplyXRay(bool isEnemy) { TankVisual().ApplyXRay(isEnemy); }
  void RemoveXRay() { TankVisual().RemoveXRay(); }
  bool ShowEffect() const { return _showEffect; }
  void ActiveEffect(bool show) { _showEffect = show; }

  int ScopeLevel() const { return _scopeLevel; }
  bool ScopeActive() const { return _scopeLevel > 0; }
  int MaxScopeLevel() const override { return _currentAttributes.ZoomLevel(); }
  void ScopeButtonState(int level) override;
  const Ref<::InputController>& InputController() const { return _inputController; }
  void SetCameraActive(bool active);
  void CameraFollowLocalPlayer();
  void SetLocalPlayerBlind(const Ammo& ammo, float time);
  void UnSetLocalPlayerBlind();
  // Whether the radio can detect a tank at this distance.
  bool HasSignalToReach(float distance, float interference) const;
  bool HasSignalToReach(const TankController& other) const;

  Event<> TankBodyDestroyAction, TankBodyInitAction, ScopeActiveChanged;
  bool Spectating = false;

  // ---- Skills, cloak and drone (tank_skills.cpp).
  // Includes skills that a cloak has switched off.
  std::vector<SkillControllerBase*> CurrentSkills() const;
  SkillControllerBase* GetSkill(UniqueId Uid) const;
  bool HasSkill(const SkillData& skillData) const;
  // Does nothing if the tank has this skill already, unless that was disposed.
  void AddSkill(const Def<SkillData>& skillData);
  // Adds all of them except the drone's.
  void AddSkill(const std::vector<Def<SkillData>>& skills);
  // Disposes all skills, and destroys those of this class.
  void ClearSkill(SkillClassify classify);
  // The skills' definitions, in the order in which the skills get to see a hit.
  std::vector<Def<SkillData>> GetAllSkillDatas() const;
  void InitAmmoSkills();

  // Set `InCloak` and `IsAntiRadar` first.
  void ApplyCloak(bool isEnemy);
  void RemoveCloak();
  // Before the match has begun, this waits for its start.
  void TrySpawnCurrentDrone(bool respawn);
  void SpawnCurrentDrone();

  // States that power-ups and modes set here, for each other and for the HUD.
  bool InCloak = false, IsAntiRadar = false, IsDragonLuParry = false, IsInBlinding = false;
  bool IsShielded = false;
  bool InSide = false;  // Inside the conquest area.
  int AntiRadarActiveNum = 0;
  int UAV() const { return _uav; }
  void SetUAV(int count) { _uav = std::max(count, 0); }
  int EMP() const { return _emp; }
  void SetEMP(int count) { _emp = std::max(count, 0); }
  Ref<::ShieldTankController> ShieldTankController;
  Ref<::DroneController> DroneController;
  Ref<::DroneVisual> DroneVisual;

  // ---- Cards and loot (tank_power_ups.cpp).
  void ActivateCardPowerUp(int slot, Vector3 position);
  void UseCard(const Def<PowerUpCardData>& card) { EventUsePowerUpCard.Raise(card); }
  // Despite its name, this is true while cards are *barred*.
  bool IsEnableUseCard() const { return _cardsBarred; }
  void SetIsEnableUseCard(bool barred);
  std::optional<User::ReduceCdClass> SpecialCardCD() const;
  // The seconds left of each slot's cool-down. The server measures them.
  const OrderedMap<int32_t, float>& CardCoolingTime() const { return _cardCoolingTime; }
  void SetCardCoolingTime(float coolingTime, int slot);
  void RegisterCardControllerEvents(PowerUpControllerBase& controller);
  // Shortens a cool-down, but not below `coolingTime`.
  void CardPenalty(float timePenalty, float coolingTime, UniqueId cardId);
  void UpdateCardPenaltyDestroyed(UniqueId cardId);

  void ActivatePowerUp(MapItemType powerUpType);
  void PauseRelatedPowerUps();
  void ResumeRelatedPowerUps();
  void AddCollectItem(Item& item);
  void CollectedLoot(MapItemType type, int integral);

  // The points war.
  int Integral() const;
  void SetIntegral(int points);
  bool PossessIntegralBooster() const { return _possessIntegralBooster; }
  // While active, `count` points come every `interval` seconds.
  void InitPossessIntegralBooster(bool active, float interval, int count);
  void CollectedSpecialIntegralLoot(int integral);

  Event<const Def<PowerUpCardData>&> EventUsePowerUpCard;

 private:
  // One predicted step: the input, and what is compared of its result.
  struct UserCommand {
    UserInput input;
    TankPose pose;
    float turretTargetRotation;
    int stepsFree;
  };

  static TankController& Build(std::string name, Vector3 position, Quaternion rotation);

  void OnCreated() override;
  void OnStart() override;
  void OnPhysics() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void OnTriggerEnter(Collider& other) override;
  void OnCollisionEnter(Collider& other) override;

  Routine StartOffline();
  void StepLocalPlayer();
  void StepServer();
  void StepOffline();
  void StepRemote();
  void ServerUpdate();
  UserInput NextInput();
  bool IsBountyWar() const;

  TankPose Pose() const { return {Position(), _motion.rotation}; }
  void Place(TankPose pose);
  void Move(const UserInput& input);
  void ChangeMoveState(Vector2 stick);

  UserCommand Predict(const UserInput& input);
  void SendCommands();
  void PublishMotion();
  void PublishStatus();
  bool ReadOwner(NetworkReader& reader);
  void TakeStatus(const UserState& state);
  void ShowOwnStatus(int shellsBefore, int pointsBefore);

  void InitTankCommanderModifier();
  void RenewTechSkills();
  void InstantiateSkill(const Def<SkillData>& skillData);
  void SwitchCloakSkills(bool on);
  Routine SpawnCurrentDroneTask();

  void ApplyFireInput(const UserInput& input);
  void TakeMagazines(const UserState& state);
  void ApplySubWeaponInput(const UserInput& input);
  void StepReload();
  bool FitsSubWeapon(const Ammo& ammo) const;
  void StepSubWeaponReload();
  Shot ShotAt(const RaycastHit& hit) const;
  void FireEffectLocal(const Ammo& ammo);
  void SubWeaponFireEffectLocal(const Ammo& ammo);
  void ShowHitDirection(const TankController& attacker) const;
  void ShowReload(int shellsBefore, float subWeaponDelay) const;

  void LockBloodCheck(Hit& hit) const;
  void InterceptHitWithArmor(Hit& hit);

  void Empty();
  void RespawnCountDown();
  void RespawnAtSpawnPoint();
  void SetSolid(bool solid);
  Routine DisableVisual();
  Routine EnableVisual();
  Routine BecomeSolid();

  void ShowEnergyBar();
  void UpdateEnergyBar() const;
  void TakeControls();
  void ShowOwnDeath(float showDelay);
  void ShowOwnRespawn();
  void FollowAim();
  void FollowVisualMode();
  void LeaveScope();

  void AddRelatedPowerUps();
  void DeactivateRelatedPowerUps();
  void StepCardsAndBooster();
  float* CoolingTimeOf(UniqueId cardId);
  void ShowLoot(MapItemType type, int integral) const;
  void ShowLootTotals() const;

  // These come from the template.
  Ref<SceneObject> _turretPivot, _colliderGroup;
  bool _skipKillFeedback = false, _skipHideTankVisual = false;
  float _defaultCharge = 1, _antiRaderCharge = 0.9f;
  Hook<const Ammo&> _fired;
  Hook<const Ammo&, Vector3, Vector3> _hit, _hitReceived;
  Hook<> _explode, _killed;

  std::shared_ptr<TankNetwork::BattleProfile> _profile;
  std::string _aiDifficult;
  int _randomSeed = 0;
  bool _isBot = false, _offlinePlay = false, _offlineLocalPlayer = false, _initialized = false;

  Ref<BoxCollider> _boxCollider;
  float _collisionRadius = 0;
  std::vector<Collider*> _obstacles;
  TankMotion _motion;
  Vector3 _lastPosition{0};
  SyncedData<float> _idle;
  bool _stoodStill = false;
  UserInput _userInput;
  bool _isDragging = false;
  float _rotationWhenPressed = 0, _rotationOffset = 0;

  int _inputTicks = 0;
  std::vector<UserCommand> _userCommandLocal;  // Not yet acknowledged, oldest first.
  std::vector<UserInput> _userInputMessage;    // Not yet sent.
  float _sendElapsedTime = 0;
  bool _replaying = false, _initialCommanderIcon = false;
  UserState _receivedStateFromServer, _incomingState;

  std::vector<UserInput> _userInputReceived;
  InputBudget _inputBudget;
  UserState _currentServerState;
  PoseHistory _stateBuffer;
  TankPose _stateSnapshot;

  std::shared_ptr<TankItem> _tank;
  TankAttributes _baseAttributes, _currentAttributes;
  AccessoryAttributes _weaponAttributes;
  float _mass = 1;
  int _energy = 0;

  int _currentShells = 0, _currentSubWeaponShells = 0;
  float _fireDelay = 0, _subWeaponFireDelay = 0;
  float _currentReloadTime = 0, _currentReloadLocalTime = 0;
  float _reloadPercent = 0, _subWeaponReloadPercent = 0;
  int _lastShotTick = 0, _lastSubWeaponShotTick = 0;
  bool _reloading = false, _subWeaponReloading = false, _subWeaponUnlocked = false;
  bool _allowFireHold = false;
  int _pregressUiShowShells = 0, _ammoutUiShowShells = 0;
  UniqueId _subWeaponAmmoId;
  std::vector<RaycastHit> _rayHits;

  std::vector<std::pair<Ref<TankController>, int>> _damagesReceived;  // In order of first hit.
  Ref<TankController> _assisted;
  int16_t _whoKilledMe = -1;
  int _comboMultiplier = 0, _timesHit = 0, _lastHitDistance = 0;
  TankArea _lastHitArea = TankArea::None;
  float _currentTimeWithoutDamage = 0;

  bool _isKilled = false, _waitingToRespawn = false, _dontRespawn = false;
  float _respawnTime = 0, _currentRespawnTime = 0;
  int _lastRespawnTick = 0;

  Ref<ITankVisual> _tankBody;
  mutable ServerTankVisual _serverVisual;
  TankVisualMode _prevVisualMode = TankVisualMode::Base;
  Ref<SceneObject> _aim;
  Ref<GameCamera> _camera;
  Ref<::InputController> _inputController;
  int _scopeLevel = 0;
  float _radioSignal = 0;
  bool _showEffect = true;

  std::vector<Ref<SkillControllerBase>> _cloakSkills;
  std::vector<Ref<TankRelatedPowerUp>> _tankRelatedPowerUps;
  OrderedMap<int32_t, float> _cardCoolingTime;
  bool _cardsBarred = false, _possessIntegralBooster = false;
  int _uav = 0, _emp = 0, _oneIntegralBonus = 0;
  float _integralBoosterInterval = 0, _integralBoosterTime = 0;

  FIELDS(_turretPivot, _colliderGroup, _skipKillFeedback, _skipHideTankVisual, _defaultCharge,
         _antiRaderCharge, _fired, _hit, _hitReceived, _explode, _killed)
};

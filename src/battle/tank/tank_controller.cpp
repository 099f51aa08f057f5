// Creates a tank, and runs the step for each of its four roles.
#include "battle/tank/tank_controller.h"

#include "battle/battle_random.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_session.h"
#include "data/modes/game_rules.h"
#include "data/tanks/tank_data.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(TankController);

using Modifiers::AdditionCumulativeCalculator;
using Modifiers::DefaultCumulativeCalculator;
using Modifiers::DefaultHighestCalculator;

namespace {

// About the height of the models' turrets. Spectators and the kill camera look at this point.
constexpr float kTurretHeight = 1.55f;

}  // namespace

TankController& TankController::Create(const TankData& data, Vector3 position,
                                       Quaternion rotation) {
  const auto stored = data.Template().Get();
  // A template whose root has no `TankController` counts as none, and the tank is built from
  // scratch.
  const auto* original = stored ? stored->Root().GetComponent<TankController>() : nullptr;
  TankController& tank = original ? Instantiate(*original, position, rotation)
                                  : Build(data.Name(), position, rotation);
  tank.SetAssetId(data.TemplateAssetId().ToByteArray());
  return tank;
}

TankController& TankController::Build(std::string name, Vector3 position, Quaternion rotation) {
  // Stays inactive until the end: `OnCreated` looks for the box collider below `_colliderGroup`,
  // so both must exist before it runs.
  SceneObject& object = World::Current().Create(std::move(name), false);
  object.SetPosition(position);
  object.SetRotation(rotation);
  auto& tank = object.AddComponent<TankController>();
  tank._defaultCharge = 0;
  tank._turretPivot = &object.AddChild("TurretPivot");
  tank._turretPivot->SetLocalPosition(kUp * kTurretHeight);
  tank._colliderGroup = &object.AddChild("Hull");
  auto& hull = tank._colliderGroup->AddComponent<BoxCollider>();
  hull.size = kHullSize;
  // Half the height, 2.4 / 2 = 1.2, puts the bottom of the box at the object's origin and its top
  // 2.4 above that.
  hull.center = kUp * (kHullSize.y / 2);
  object.SetActive(true);
  return tank;
}

// Each calculator starts from a value that is neutral for its way of combining: 0 for the highest,
// One where entries add up or multiply.
TankController::TankController()
    : ArmorModifier(DefaultHighestCalculator(0.f)),
      MovementModifier(DefaultHighestCalculator(0.f)),
      DodgeModifier(DefaultHighestCalculator(0)),
      Hallucinogenic(DefaultHighestCalculator(0)),
      AdditionalEnergy(DefaultHighestCalculator(0)),
      PowerUpTimeModifier(AdditionCumulativeCalculator(ScaleBias::One)),
      PowerUpCdModifier(AdditionCumulativeCalculator(ScaleBias::One)),
      SkillAttributeModifiers(AdditionCumulativeCalculator(TankAttributesChange::One)),
      DroneSkillAttributeModifiers(AdditionCumulativeCalculator(TankAttributesChange::One)),
      RadioSignalModifier(DefaultCumulativeCalculator(ScaleBias::One)),
      RadioJammingModifier(DefaultCumulativeCalculator(ScaleBias::One)),
      MapFovModifier(DefaultCumulativeCalculator(ScaleBias::One)),
      PowerUpAttributeModifiers(DefaultCumulativeCalculator(TankAttributesChange::One)),
      PowerUpDropAttributeModifiers(DefaultCumulativeCalculator(TankAttributesChange::One)) {}

TankController::~TankController() = default;

void TankController::OnCreated() {
  _boxCollider = _colliderGroup->GetComponentInChildren<BoxCollider>(Search::IncludeInactive);
  _boxCollider->Object().tag = Tags::TankChassis;
  SetSolid(true);
  const Vector3 size = _boxCollider->size;
  // For the built hull of 3.2 by 6 this is sqrt(10.24 + 4 + 36 + 4), about 7.4, well beyond its
  // half diagonal of 3.4. The height plays no part.
  _collisionRadius = std::sqrt(size.x * size.x + 4 + size.z * size.z + 4);
  _aim = &Object().AddChild("aim");
  _lastPosition = Position();
  InitState();

  const TankSession& session = TankSession::Current();
  const auto rules = session.GameRules() ? *session.GameRules() : TankNetwork::GameRulesInfo();
  _offlinePlay = session.OfflineMode();
  _respawnTime = rules.RespawnTime();
  _radioSignal = rules.RadioSignal();
  _dontRespawn = !rules.CanRespawn();
  _randomSeed = BattleRandom::Current().Range(0, 60);

  // These are the modifiers that `AttributeChangeCalculator` reads. Binding them renews the
  // current attributes when an entry comes or goes, without a call by whoever changed it.
  for (Event<>* changed :
       {&SkillAttributeModifiers.OnRecalculated, &PowerUpAttributeModifiers.OnRecalculated,
        &PowerUpDropAttributeModifiers.OnRecalculated,
        &DroneSkillAttributeModifiers.OnRecalculated})
    changed->Bind(this, &TankController::CacheAttributes);
  // Bound at creation, before the tank gets its skills, so that the armour sees a hit before their
  // interceptors do.
  EventHitInterceptor.Bind(this, &TankController::InterceptHitWithArmor);
  AddRelatedPowerUps();

  // Room for the first 32 entries, not a limit.
  constexpr int kPlenty = 32;
  _obstacles.reserve(kPlenty);
  _damagesReceived.reserve(kPlenty);
  _userCommandLocal.reserve(kPlenty);
}

void TankController::OnStart() {
  // Online, the network calls `OnStartClient` or `OnStartLocalPlayer`; offline, this routine does
  // it.
  if (_offlinePlay) Start(StartOffline());
}

Routine TankController::StartOffline() {
  // A tank that was placed in the scene exists before its profile does.
  while (!_profile || !_tank) co_await NextFrame{};
  InitState();
  // Keeps moves made before the profile and the tank arrived out of `distanceDriven`.
  _lastPosition = Position();
  ShowEnergyBar();
  Hud().ShowEnergyBar(UserId());
  if (_offlineLocalPlayer)
    OnStartLocalPlayer();
  else
    OnStartClient();
}

void TankController::OnDestroyed() {
  if (_profile) Hud().RemoveEnergyBar(UserId());
  // After `LeaveVisual` this reaches just `_serverVisual`, so the drawn tank stays in the scene.
  TankVisual().Destroy();
}

void TankController::SetUserProfile(std::shared_ptr<TankNetwork::BattleProfile> profile) {
  _profile = std::move(profile);
}

int16_t TankController::UserId() const { return _profile ? _profile->PlayerId() : -1; }

GameTeam TankController::Team() const {
  const GameTeam team = _profile ? _profile->Team() : GameTeam::None;
  return team == GameTeam::None && IsLocalPlayer() ? GameTeam::A : team;
}

bool TankController::IsAllyOf(const TankController& other) const {
  if (&other == this) return true;
  // Two tanks without a team are not allies, hence the test for `None`. It reads the profile
  // rather than `Team()`, whose default `A` for a local player must not make allies.
  return _profile && other._profile && _profile->Team() != GameTeam::None &&
         _profile->Team() == other._profile->Team();
}

bool TankController::IsBountyWar() const {
  const auto* rules = TankSession::Current().GameRules();
  return rules && rules->Mode() == TankNetwork::GameMode::BountyWarMatch;
}

void TankController::OnPhysics() {
  if (!_profile || !_tank) return;
  // Stops at exactly 0, because `CanFire` compares with 0: with 0.01 left and a step of 0.02, a
  // delay of -0.01 would keep the gun blocked.
  _fireDelay = std::max(_fireDelay - Clock::kPhysicsStep, 0.f);
  _subWeaponFireDelay = std::max(_subWeaponFireDelay - Clock::kPhysicsStep, 0.f);
  if (HasAuthority()) _idle.Force(_idle.Value() + Clock::kPhysicsStep);

  // The order matters where roles overlap: a local player's tank takes the first road, even if
  // this side is the server too.
  if (IsLocalPlayer())
    StepLocalPlayer();
  else if (IsServer())
    StepServer();
  else if (IsClient())
    StepRemote();
  else if (_offlinePlay)
    StepOffline();

  // Runs while a shell is missing or the gun can't fire. The cap at the reload time keeps
  // `LoadingTime` from falling below 0.
  if (IsOwnTank() && (_currentShells < MaxShells() || !CanFire())) {
    _currentReloadLocalTime =
        std::min(_currentReloadLocalTime + Clock::kPhysicsStep, _currentAttributes.ReloadTime());
  }
  // The next life must not begin with reversed steering. The count keeps `Reset` from running in
  // every step of a dead tank.
  if (IsDead() && Hallucinogenic.Count() > 0) Hallucinogenic.Reset();
}

// Returns a changed copy: if `_userInput` itself were reversed, the next step would reverse it
// back.
UserInput TankController::NextInput() {
  // Counts before it assigns, so the first input has tick 1.
  _userInput.tick = ++_inputTicks;
  UserInput input = _userInput;
  if (OppositeDirection()) input.direction = -input.direction;
  // Otherwise the server would move the tank in its next life before the player sees it.
  if (IsDead()) input.direction = {0, 0};
  return input;
}

void TankController::StepOffline() {
  const TankSession& session = TankSession::Current();
  // Taken before input and reloading change the count, so that `ShowReload` can compare.
  const int shellsBefore = _currentShells;
  // While inputs are stopped, the respawn countdown and reloading below still go on.
  if (!(session.StopRegisteringInputs() && session.HasBots())) ApplyInput(NextInput());
  RespawnCountDown();
  ServerUpdate();
  UpdateEnergyBar();
  if (_offlineLocalPlayer) ShowReload(shellsBefore, _subWeaponFireDelay);
}

void TankController::ApplyInput(const UserInput& input) {
  if (IsDead()) return;
  // Moves first, so that the shot is fired from where this input has taken the tank.
  Move(input);
  ApplyFireInput(input);
  // The tank's own shot may have been reflected and killed it.
  if (IsAlive()) ApplySubWeaponInput(input);
}

void TankController::ServerUpdate() {
  if (IsAlive()) {
    _profile->Stats().distanceDriven += glm::distance(_lastPosition, Position());
    _lastPosition = Position();
  }
  _currentTimeWithoutDamage += Clock::kPhysicsStep;
  StepReload();
  StepSubWeaponReload();
  StepCardsAndBooster();
}

void TankController::OnFrame() {
  // Online, the aim is followed once there is a camera; offline, the player's tank doesn't wait
  // for one.
  if (_offlineLocalPlayer || (IsLocalPlayer() && _camera)) FollowAim();
  // Offline tanks are included, as `IsServer()` is false for them.
  if (!IsServer()) FollowVisualMode();
}

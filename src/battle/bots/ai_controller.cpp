/*
 * Keeps a bot's tank moving, aiming and shooting by turning its decisions into a `_wish`.
 * OnPhysics waits for the rules and for a tank with a profile, calls Begin, and from then on runs
 * Process, which fills the wish, and ApplyInputs, which hands it on. The route and
 * `_wandersToLoot` outlive a step and are also changed by events such as a respawn or a collision,
 * while Process decides the aim and the trigger anew. Subclasses change the choices through the
 * virtual methods, some of which Begin already uses.
 */
#include "battle/bots/ai_controller.h"

#include "battle/battle_random.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"

namespace {

constexpr float kNearLoot = 20, kShunSeconds = 20;

Vector3 OnGround(const SceneObject& object) { return object.Position() * Vector3(1, 0, 1); }

bool LootComesFirst(const TankNetworkManager& session) {
  return session.OfflineMode() || session.IsNormalFreeAll() ||
         session.IsMode(GameMode::DeathMatch) || session.IsMode(GameMode::Conquest);
}

}  // namespace

TankController& AIController::Tank() const { return *_tank; }

void AIController::SetDifficulty(DifficultyLevel difficulty) {
  if (std::exchange(_difficulty, difficulty) != difficulty)
    _cards.RestartSupportCountdown(Params().DelayToUseSecondPowerUp);
}

void AIController::PlayAs(std::optional<DifficultyLevel> level) {
  // Compares the level in force, not `_playsAs`, so overriding Medium with Medium doesn't restart
  // the countdown.
  const DifficultyLevel before = Difficulty();
  _playsAs = level;
  if (Difficulty() != before) _cards.RestartSupportCountdown(Params().DelayToUseSecondPowerUp);
}

void AIController::OnChatMessageReceived(const TankNetwork::ChatMessage& message,
                                         PostMessage post) {
  _botChatHandler->OnChatMessageReceived(*this, GetComponent<TankController>()->UserId(), message,
                                         std::move(post));
}

void AIController::OnPhysics() {
  if (!Session().GameRules()) return;
  if (!_tank) {
    // A tank that was placed in the scene exists before its profile does.
    TankController* tank = GetComponent<TankController>();
    if (!tank || !tank->UserProfile() || !tank->Tank()) return;
    _tank = tank;
    Begin();
  }
  if (InputEnabled()) Process();
  // With the input off, the bot still hands on a wish to stand still with the turret along the
  // hull, so the ticks and the gun timers go on.
  ApplyInputs(InputEnabled() ? _wish : Wish{.turretRotation = Tank().Motion().rotation});
}

void AIController::Begin() {
  Tank().EventShotReceived.Bind(this, &AIController::OnReceiveShot);
  Tank().EventCollided.Bind(this, &AIController::OnCollided);
  Tank().EventRespawn.Bind(this, &AIController::OnRespawn);
  _cards.Init(Tank(), Params());
  NewWanderTarget();
}

// The path of its last life begins somewhere else. In the points war, a bot that is after points
// passes its enemies by. If all began their lives like that, they would hardly ever fight, so they
// look for enemies first.
void AIController::OnRespawn() {
  _elapsedTarget = 0;
  if (!Session().IsIntegralWarMode()) return NewWanderTarget();
  _wandersToLoot = false;
  MoveToTarget(FindRandomTarget());
}

void AIController::Process() {
  Wander();
  if (_mayPush && _wandersToLoot) FightWhomItPushes();
  _engaged = nullptr;
  // FindBestTarget takes this angle as the direction in which the bot looks, so it must be set
  // first. Without a target the turret turns back to the front.
  _wish.turretRotation = Tank().Motion().rotation;
  _wish.fire = false;
  if (!(Session().IsIntegralWarMode() && _wandersToLoot)) {
    // `_hasNearLoot` is still the answer of the last step, as SeekNearLoot runs after this.
    if (TankController* target = FindBestTarget(); target && !_hasNearLoot) React(*target);
  }
  if (LootComesFirst(Session())) SeekNearLoot();
  // The direction is relative to the turret, so it can be worked out only after React has set the
  // aim.
  _wish.direction = _route.IsMoving()
                        ? StickTowards(_route.Corner() - Tank().Position(), _wish.turretRotation)
                        : Vector2(0);
  _cards.Step(Tank(), Params().UserPowerUpChance);
}

void AIController::ApplyInputs(const Wish& wish) {
  Driven().RegisterNetworkInput({.tick = ++_tick,
                                 .direction = wish.direction * (wish.speed + Tank().MaxSpeed()),
                                 .fire = PaceMainGun(wish.fire),
                                 .subWeaponFire = PaceSubWeapon(wish.fire),
                                 .turretAngle = wish.turretRotation,
                                 .ammoId = IdOf(Tank().SelectedAmmo())});
}

float AIController::WanderTime() const { return Session().IsIntegralWarMode() ? 15 : 20; }

void AIController::Wander() {
  if ((_elapsedTarget += Clock::kPhysicsStep) > WanderTime()) {
    _elapsedTarget = 0;
    NewWanderTarget();
  }
  if (!_route.IsMoving()) return;
  _seeAngle = 0.5f;
  if (_route.Advance(Tank().Position())) NewWanderTarget();
}

void AIController::NewWanderTarget() {
  const float reach = Session().IsIntegralWarMode() ? 70 : 30;
  _wandersToLoot =
      !IsOnErrand() &&
      std::ranges::any_of(Session().GetAllSpawnedItems(), [&](const SceneObject* loot) {
        // HeadFor comes last because it plans the route, or shuns the loot if it finds no path.
        // The first match in the list wins, not the nearest: with a reach of 30 and loot at 40, 25
        // and 10 in that order, the bot goes for the one at 25 if it can get there.
        return glm::distance(OnGround(*loot), Tank().Position()) < reach && !IsShunned(*loot) &&
               HeadFor(*loot);
      });
  if (!_wandersToLoot) MoveToTarget(FindRandomTarget());
  _wish.speed = Params().SpeedLimits.Draw(BattleRandom::Current());
}

// A team's own spawn points all lie at its end of the map, where a bot would meet nobody.
Vector3 AIController::FindRandomTarget() const {
  return SpawnPointOf(Session().IsTeams() ? GameTeam::None : Tank().Team());
}

Vector3 AIController::SpawnPointOf(GameTeam team) const {
  const SceneObject* point = Session().SelectSpawnPoint(team, false);
  return point ? point->Position() : Tank().Position();
}

void AIController::MoveToTarget(Vector3 point) { _route.Plan(Object().Position(), point); }

void AIController::SeekNearLoot() {
  const SceneObject* nearest = nullptr;
  for (float smallest = kNearLoot; const SceneObject* loot : Session().GetAllSpawnedItems()) {
    const float distance = glm::distance(OnGround(*loot), Tank().Position());
    if (distance >= smallest || IsShunned(*loot)) continue;
    nearest = loot;
    smallest = distance;
  }
  _hasNearLoot = nearest;
  // If the route already leads there, it isn't planned again in each step.
  if (!nearest || OnGround(*nearest) == _route.Target()) return;
  Log::Debug("机器人寻找道具{}", nearest->name);
  _hasNearLoot = HeadFor(*nearest);
}

// On failure the entry that runs out first is overwritten. Four failures at seconds 1 to 4 are
// shunned until 21 to 24, and a fifth at second 5 replaces the one that ends at 21.
bool AIController::HeadFor(const SceneObject& loot) {
  if (_route.PlanIfReachable(Tank().Position(), OnGround(loot))) return true;
  *std::ranges::min_element(_shunned, {}, &ShunnedLoot::until) = {
      loot.InstanceId(), Time::PhysicsTime() + kShunSeconds};
  return false;
}

bool AIController::IsShunned(const SceneObject& loot) const {
  return std::ranges::any_of(_shunned, [&](const ShunnedLoot& shunned) {
    return shunned.instanceId == loot.InstanceId() && Time::PhysicsTime() < shunned.until;
  });
}

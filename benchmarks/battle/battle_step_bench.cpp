// One physics step of a free-for-all on a shipped map, with bots in all eight tanks: offline, and
// `Equipped` on a server, where each has a skill and a drone and plays cards. A benchmark and its
// bare twin go through the same minute of the same match, again and again.
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

#include <deque>

#include "allocations.h"
#include "battle/battle_random.h"
#include "battle/bots/bot_factory.h"
#include "battle/equipment.h"
#include "battle/input/input_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/scene/item.h"
#include "battle/scene/map_loader.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"
#include "core/assets/asset_manager.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/files.h"
#include "profile/local_profile.h"

namespace {

// Each match plays 1,800 steps unmeasured and then 1,800 measured ones, so the start, with its
// spawns, stays out of the figures.
constexpr int kTanks = 8, kWarmUpSteps = 60 * 30, kSteps = 60 * 30;

enum class Kind { Offline, Equipped };

// The constructor does everything up to a running battle, the warm-up included, so a caller can
// measure from its first own `Step`.
struct Match {
  explicit Match(Kind kind) {
    const Catalogue& catalogue = Catalogue::Install(
        LoadCatalogue(*ReadDefinitionFiles(Folders().assets / "definitions")).catalogue);
    const auto player = std::make_shared<User::LocalProfile>();
    player->SetEquippedTanks({catalogue.tanks[0]->CreateItem()});
    User::LocalProfile::SetCurrent(player);

    const Def<PlayData> play = catalogue.Find<PlayData>("FreeForAllMillbrook");
    world.Create("Assets").AddComponent<AssetSystem::AssetManager>();
    Service<TankModels>().wanted = false;
    const MapLoader& loader = world.Create("Map").AddComponent<MapLoader>(play->MapSceneData());
    while (!loader.IsScenesLoaded() && !loader.HasFailed()) world.Step(0);
    // The loading loop above takes no fixed number of steps. Reseeding after it makes the draws
    // that follow start from the same point in every match.
    BattleRandom::Current().Reseed(7);
    const TankNetwork::MatchInfo match(IdOf(play));
    kind == Kind::Offline ? StartOffline(match) : StartEquipped(match);
    for (int step = 0; step < kWarmUpSteps; ++step) Step();
  }

  void StartOffline(const TankNetwork::MatchInfo& match) {
    Session().StartOfflineClient(match);
    // The bot added on the next line drives the local player's tank, so the player's own input
    // must not steer it too.
    world.FindFirst<InputController>()->SetEnabled(false);
    BotFactory::AddOfflineBot(*Session().LocalController());
  }

  // Taken by value, because the match gets another configuration here before the session sees it.
  void StartEquipped(TankNetwork::MatchInfo match) {
    TankNetworkManager& session = Session();
    match.Config = TankNetwork::MatchConfig::Offline();
    session.StartServer();
    session.SetupMatch(match);
    session.CollectSpawnPoints();
    session.ResetTeamScores();
    // The first tank is put together by hand, since the session needs it as its first client; the
    // loop below adds the other seven through the session, which makes eight.
    const auto profile = session.GenerateBotUserProfile(
        "First", "", GameTeam::None, {Catalogue::Current().tanks[0]->CreateItem()}, nullptr);
    profile->Profile().SetStats({.Battles = 100});  // A beginner meets tame bots.
    TankController& first = *session.InstantiateTank(profile, false);
    session.Register({profile, {}, {}, &first, false});
    BotFactory::AddBot(first, GameMode::FreeForAll, 1, NullBotChatHandler::Instance());
    session.Spawn(first);
    session.SetFirstClient(session.SpawnedOnServer().at(first.UserId()));
    session.InitMatch();
    for (int bot = 1; bot < kTanks; ++bot) session.ServerAddBot();
    // This goes once through the clients present, so it has to follow the last bot: a tank that
    // joined later would get no drone and no skill.
    EquipAllTanks();
    cards.emplace();
  }

  void Step() {
    // Offline there is no card player, and a step is the world's alone. Otherwise the card is
    // played first, so that this very step simulates it.
    if (cards) cards->Step();
    world.Step(Clock::kPhysicsStep);
  }

  // It changes in a step that is not steady: with a kill, a respawn, an item, a card, a first shot.
  size_t Situation() const {
    size_t hash = world.Roots().size();
    for (const auto* card : world.FindAll<PowerUpControllerBase>()) hash = hash * 31 + card->Id();
    for (const auto& client : Session().ValidClients()) {
      const TankNetwork::BattleStats& stats = client->UserProfile->Stats();
      // Being alive adds 1 and the supplies add twice their sum, so a death cannot be hidden by a
      // pack used in the same step: alive with 3 packs and 2 ammo entries gives 1 + 2 * 5 = 11,
      // dead with the same gives 10.
      hash = hash * 31 + client->TankController->IsAlive() +
             2 * (stats.TotalPacks() + stats.consumedAmmo.size());
    }
    for (const Item* item : world.FindAll<Item>()) hash = hash * 31 + item->HasLanded();
    return hash;
  }

  World world;
  std::optional<CardPlayer> cards;
};

// Plays a match of its own outside the timed loop, so the counting does not weigh on the times. Of
// 1,800 steps with 1,620 steady ones that allocate 810 times, it reports 0.5 allocations a steady
// step and a steady share of 0.9.
void CountAllocations(benchmark::State& state, Kind kind) {
  Match match(kind);
  double steadySteps = 0, steady = 0, all = 0;
  for (int step = 0; step < kSteps; ++step) {
    // The hash is taken before the counter is read, and the counter is read again before the
    // second hash, so allocations made by `Situation` are not charged to the step.
    const size_t situation = match.Situation(), before = AllocationCount();
    match.Step();
    const auto made = static_cast<double>(AllocationCount() - before);
    all += made;
    if (match.Situation() == situation) ++steadySteps, steady += made;
  }
  state.counters["allocations/steady step"] = steady / steadySteps;
  state.counters["allocations/step"] = all / kSteps;
  state.counters["steady share"] = steadySteps / kSteps;
  if (kind == Kind::Equipped) CountEquipment(state);
  if (Session().IsMatchOver()) state.SkipWithError("The battle has ended early");
}

void BattleStep(benchmark::State& state, Kind kind) {
  CountAllocations(state, kind);
  std::optional<Match> match;
  // A batch counts as 1,800 iterations, so the reported time is that of one step and not of a
  // whole match.
  while (state.KeepRunningBatch(kSteps)) {
    state.PauseTiming();
    // `emplace` destroys the previous match before it builds the next, so two worlds are not alive
    // at once. Teardown, loading and warm-up all fall in the pause.
    match.emplace(kind);
    state.ResumeTiming();
    for (int step = 0; step < kSteps; ++step) match->Step();
  }
}

btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }

// The collider's centre is an offset in its object's own space, so it goes through the object's
// transform; Bullet places a box by its middle. The quaternion is passed with w last, as Bullet
// expects.
btTransform PlaceOf(const BoxCollider& box) {
  const Quaternion turn = box.Object().Rotation();
  return btTransform({turn.x, turn.y, turn.z, turn.w},
                     ToBullet(box.Object().TransformPoint(box.center)));
}

// What one tank asks of the physics in a step.
struct Queries {
  btTransform hull;
  bool alive;
  std::vector<std::pair<btVector3, btVector3>> rays;
};

// A bot casts a ray at each enemy ahead and in sight that is nearer than the best so far.
Queries QueriesOf(TankController& tank) {
  Queries queries{
      PlaceOf(*tank.Object().GetComponentInChildren<BoxCollider>(Search::IncludeInactive)),
      tank.IsAlive()};
  // The limit starts at the bot's sight and shrinks only when a shot would hit. With enemies at
  // 30, 20 and 25 and a sight of 40, rays go to the first two; if the one at 20 is behind cover,
  // the limit stays 30 and the third gets a ray too.
  float nearest = tank.GetComponent<AIController>()->Params().VisibilityDistance;
  for (const auto& client : Session().ValidClients()) {
    const Ref<TankController>& other = client->TankController;
    const Vector3 offset = other->Position() - tank.Position(), gun = tank.Position() + 1.2f * kUp;
    // The tank itself is among the clients: its offset is zero, so the dot product is 0 and it is
    // skipped here.
    if (other->IsDead() || glm::length(offset) >= nearest ||
        glm::dot(offset, tank.Object().Forward()) <= 0.5f)
      continue;
    // Recorded before the outcome is known, because a ray that is blocked costs a cast as well.
    queries.rays.emplace_back(ToBullet(gun), ToBullet(gun + Normalized(offset) * 1000.f));
    if (tank.FireHitsTank(offset)) nearest = glm::length(offset);
  }
  return queries;
}

// Holds the map's blocking boxes and the tanks in a plain Bullet world, and answers recorded
// queries there without any game code. `process` is called back by the overlap tests that `Ask`
// starts, and finds the current tank in `_hull`.
class BareScene final : btBroadphaseAabbCallback {
 public:
  explicit BareScene(const World& from) {
    for (const BoxCollider* box : from.FindAll<BoxCollider>()) {
      if (box->isStatic && box->IsOnLayers(Layers::StopsTanks)) Add(*box);
    }
    // The tree is rebuilt once all the walls are in, before the tanks, which will move, are added.
    _broadphase.optimize();
    for (const auto& client : Session().ValidClients())
      _tanks.push_back(&Add(*client->TankController->Object().GetComponentInChildren<BoxCollider>(
          Search::IncludeInactive)));
  }

  // One overlap frees the hull, and one finds its contacts.
  void Ask(int tank, const Queries& queries) {
    if (queries.alive) {
      _hull = _tanks[tank];
      _hull->setWorldTransform(queries.hull);
      // The overlap below reads its bounds from the broadphase, which would still have those of
      // the tank's previous place without this update.
      _world.updateSingleAabb(_hull);
      const btBroadphaseProxy& bounds = *_hull->getBroadphaseHandle();
      for (int overlap = 0; overlap < 2; ++overlap)
        _broadphase.aabbTest(bounds.m_aabbMin, bounds.m_aabbMax, *this);
    }
    for (const auto& [from, to] : queries.rays) {
      btCollisionWorld::ClosestRayResultCallback ray(from, to);
      _world.rayTest(from, to, ray);
      benchmark::DoNotOptimize(ray.m_closestHitFraction);
    }
  }

 private:
  btCollisionObject& Add(const BoxCollider& box) {
    btCollisionObject& object = _objects.emplace_back();
    // Bullet takes half extents: a box 4 wide is given as 2.
    object.setCollisionShape(&_shapes.emplace_back(ToBullet(box.size / 2.f)));
    object.setWorldTransform(PlaceOf(box));
    _world.addCollisionObject(&object);
    return object;
  }

  bool process(const btBroadphaseProxy* proxy) override {
    const auto* other = static_cast<btCollisionObject*>(proxy->m_clientObject);
    if (other == _hull) return true;
    // The cast holds because `Add` gives every object a box, and a box is convex.
    const auto shape = [](const btCollisionObject* object) {
      return static_cast<const btConvexShape*>(object->getCollisionShape());
    };
    const btTransform &at = _hull->getWorldTransform(), &otherAt = other->getWorldTransform();
    btGjkEpaSolver2::sResults result;
    benchmark::DoNotOptimize(btGjkEpaSolver2::Distance(
        shape(_hull), at, shape(other), otherAt, otherAt.getOrigin() - at.getOrigin(), result));
    return true;
  }

  // Objects point to their shapes, and the world to its objects, so both live in deques, where
  // adding at the end moves no element. They are declared before `_world` because its destructor
  // still visits the objects.
  std::deque<btBoxShape> _shapes;
  std::deque<btCollisionObject> _objects;
  // Keeps no overlapping pairs, so a moved tank costs only its update in the tree.
  btNullPairCache _noPairs;
  btDbvtBroadphase _broadphase{&_noPairs};
  // Without a dispatcher this world can serve bounds updates and ray casts, but no collision step.
  btCollisionWorld _world{nullptr, &_broadphase, nullptr};
  std::vector<btCollisionObject*> _tanks;
  btCollisionObject* _hull = nullptr;
};

void BattleStepBare(benchmark::State& state, Kind kind) {
  Match match(kind);
  BareScene scene(match.world);
  std::vector<Queries> recorded;
  for (int step = 0; step < kSteps; ++step) {
    match.Step();
    // Clients come in the order in which the scene added its tanks. With eight of them, entry 19
    // is tank 3 in the third step, as 19 % 8 is 3.
    for (const auto& client : Session().ValidClients())
      recorded.push_back(QueriesOf(*client->TankController));
  }
  while (state.KeepRunningBatch(kSteps)) {
    for (size_t i = 0; i < recorded.size(); ++i) scene.Ask(i % kTanks, recorded[i]);
  }
}

void FiveMatches(benchmark::internal::Benchmark* run) {
  // A fixed 9,000 iterations make five batches of 1,800, so each benchmark goes five times through
  // its minute.
  run->Unit(benchmark::kMicrosecond)->Iterations(5 * kSteps);
}
BENCHMARK_CAPTURE(BattleStep, , Kind::Offline)->Name("BattleStep")->Apply(FiveMatches);
BENCHMARK_CAPTURE(BattleStepBare, , Kind::Offline)->Name("BattleStep/Bare")->Apply(FiveMatches);
BENCHMARK_CAPTURE(BattleStep, Equipped, Kind::Equipped)->Apply(FiveMatches);
BENCHMARK_CAPTURE(BattleStepBare, , Kind::Equipped)
    ->Name("BattleStep/Equipped/Bare")
    ->Apply(FiveMatches);

}  // namespace

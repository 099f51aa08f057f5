/*
 * Sets up a three-tank battle on a server alone, on a server joined to a client world, or offline,
 * and lets a test play cards, pass time and register hits in it. An opening method must come
 * first, since it fills `decides`, from which Play takes its default caster. OpenRoom and
 * OpenOffline also fill `shows`; OpenServer leaves it empty. Run moves the battle on, with the
 * client's world in step if there is one.
 */
#include "support/battle/card_test.h"

#include "battle/bots/ai_controller.h"
#include "battle/powerups/in_game_power_up_card_controller.h"
#include "battle/records/message_ids.h"
#include "battle/scene/items_spawner.h"
#include "battle/scene/map_loader.h"
#include "battle/visual/load_template.h"
#include "core/assets/asset_manager.h"
#include "data/modes/play_data.h"
#include "engine/netplay/memory_link.h"
#include "support/profile/profile_test.h"

namespace {

constexpr std::string_view kPlay = "TeamBattleSaltpan";

// Acts on whichever world is current, so the caller must have the right scope open.
CardTest::Display& AddDisplay() {
  auto& display = World::Current().Create("Display").AddComponent<CardTest::Display>();
  CurrentImplementation<BattleHud>::Set(display);
  return display;
}

}  // namespace

void CardTest::OpenServer() {
  auto config = TankNetwork::MatchConfig::Offline();
  config.botsDisabled = true;
  TankController& player = StartRoom(kPlay, config);
  decides = {&world, &player, &Join(GameTeam::A), &Join(GameTeam::B)};
  LineUp();
}

void CardTest::OpenRoom() {
  // Create this world first, since a connection needs the clocks of both worlds to agree.
  _clientWorld = std::make_unique<World>();
  // Keeps the server's world current from here on; client work below opens a nested scope.
  _onServer.emplace(world);
  OpenServer();
  LinkPair link = MakeMemoryLink();
  const ConnectionPtr connection = session.Accept(std::move(link.server));
  session.RegisterHandler(TankNetworkEvents::ClientServerAuthorization, [](NetworkMessage&) {});
  session.RegisterHandler(TankNetworkEvents::ClientInputs, [this](NetworkMessage& inputs) {
    session.OnServerReceiveInputs(inputs);
  });
  // The player joined before any link existed, so the connection is attached to its client entry
  // by hand.
  session.FindClient(decides.player->UserId())->SetConnection(connection);
  StartClient(std::move(link.client));
  session.AddPlayerForConnection(connection, *decides.player);
  // Gives the tanks time to reach the client before they are looked up there by user id.
  Run(1);

  const World::Scope scope(*_clientWorld);
  const auto copyOf = [](const auto& tank) {
    return Session().TankControllerFromId(tank->UserId());
  };
  shows = {_clientWorld.get(), copyOf(decides.player), copyOf(decides.ally), copyOf(decides.enemy),
           &AddDisplay()};
}

void CardTest::StartClient(std::unique_ptr<NetworkLink> link) {
  const World::Scope scope(*_clientWorld);
  // The empty owner makes this a non-owning pointer, so the fixture's catalogue must outlive the
  // client world.
  Catalogue::Install({std::shared_ptr<void>(), &catalogue});
  Service<TankModels>().wanted = true;
  SceneObject& host = _clientWorld->Create("Host");
  host.KeepAcrossScenes();
  host.AddComponent<AssetSystem::AssetManager>();
  SignInTestPlayer(1);
  const auto& loader =
      host.AddComponent<MapLoader>(Session().SetupMatch(*session.MatchInfo())->MapSceneData());
  // Steps of zero seconds let loading proceed without moving the client's clock away from the
  // server's.
  for (int frame = 0; frame < 100 && !loader.IsScenesLoaded(); ++frame) _clientWorld->Step(0);
  Session().StartClient(std::move(link));
  Session().CancelAllInvokes();  // No time-out: the join gets no answer.
}

void CardTest::OpenOffline() {
  Service<TankModels>().wanted = true;
  StartOffline(kPlay);
  SecondsUntil([&] { return session.Count() == session.MaxCount(); });
  decides = {&world, session.LocalController(), nullptr, nullptr, &AddDisplay()};
  for (TankController* tank : Tanks()) {
    if (!tank->IsBot()) continue;
    tank->GetComponent<AIController>()->DestroyNow();
    // Clears the last orders, which would otherwise stay in force with the AI gone.
    tank->MoveDirection(Vector2(0));
    tank->FireButtonState(false);
    (tank->IsAllyOf(*decides.player) ? decides.ally : decides.enemy) = tank;
  }
  LineUp();
  shows = decides;
}

void CardTest::LineUp() {
  world.FindFirst<ItemsSpawner>()->SetEnabled(false);
  for (const auto& [tank, x] :
       {std::pair(decides.ally, -5.f), {decides.player, 0}, {decides.enemy, 7}}) {
    tank->Object().SetPosition({x, 0, 0});
    tank->Object().SetRotation({});
    tank->InitState();
    tank->TankVisual().InstantSync();
  }
  Run(1);
  SecondsUntil([&] { return !session.StopRegisteringInputs(); });
}

PowerUpControllerBase& CardTest::Play(std::string_view name, TankController* caster,
                                      std::optional<Vector3> place) {
  const auto card = Get<PowerUpCardData>(name);
  if (!caster) caster = decides.player.Get();
  // For example, an unplaced card that needs a position lands at x = 4.5, which is 2.5 short of
  // the enemy at 7.
  if (!place)
    place = card->RequiresPosition() || card->RequiresSpawnPosition() ? kAim : caster->Position();
  auto& spawner = InGamePowerUpCardController::Current();
  return *(session.OfflineMode() ? spawner.InitOfflinePowerUp(card, *caster, *place)
                                 : spawner.InitPowerUp(card, *caster, *place))
              .Controller;
}

void CardTest::Run(float seconds) {
  // Rounds to whole physics steps, so less than half a step runs nothing.
  for (int step = RoundToInt(seconds / Clock::kPhysicsStep); step > 0; --step) {
    Steps();
    if (_clientWorld) _clientWorld->Step(Clock::kPhysicsStep);
  }
}

float CardTest::SecondsUntil(const std::function<bool()>& done, float limit) {
  float seconds = 0;
  // Checks `done` before each step, so a condition that already holds returns 0 and no time
  // passes.
  for (; !done() && seconds <= limit; seconds += Clock::kPhysicsStep) Run(Clock::kPhysicsStep);
  return seconds;
}

int CardTest::Shoot(TankController& shooter, TankController& target) {
  // Reports the hit straight to the target, so the shooter's aim plays no part.
  return target
      .ServerRegisterUserShot(shooter, TankController::StandardAmmo(), target.Position(), kForward,
                              TankArea::Front)
      .Damage;
}

/*
 * Starts matches on shipped maps, either offline or as a room with a first player. Both load the
 * map through `LoadMapOf` and then hand the match to the session; `Join` adds players to a room,
 * and `Steps` moves everything on.
 */
#include "support/battle/shipped_match_test.h"

#include "battle/battle_random.h"
#include "battle/input/input_controller.h"
#include "battle/scene/map_loader.h"
#include "battle/visual/load_template.h"
#include "core/assets/asset_manager.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "support/profile/profile_test.h"

ShippedMatchTest::ShippedMatchTest() {
  Add<AssetSystem::AssetManager>();
  // Fixtures that need drawn tanks set this again before they start a match.
  Service<TankModels>().wanted = false;
  CurrentImplementation<BattleHud>::Set(hud);
  SignInTestPlayer(1);
  BattleRandom::Current().Reseed(1);
}

TankNetwork::MatchInfo ShippedMatchTest::LoadMapOf(std::string_view name) {
  const Def<PlayData> play = Get<PlayData>(name);
  const MapLoader& loader = Add<MapLoader>(play->MapSceneData());
  // Frames of no length: loading goes on, but no battle time passes.
  for (int frame = 0; frame < 100 && !loader.IsScenesLoaded(); ++frame) world.Step(0);
  if (!loader.IsScenesLoaded()) throw Error(fmt::format("The map of {} did not load", name));
  // The tests drive the tanks themselves.
  world.FindFirst<InputController>()->SetEnabled(false);
  return TankNetwork::MatchInfo(IdOf(play));
}

void ShippedMatchTest::StartOffline(std::string_view play, int seed) {
  const TankNetwork::MatchInfo match = LoadMapOf(play);
  // Seeded again, so that what loading has drawn does not change the match.
  BattleRandom::Current().Reseed(seed);
  session.StartOfflineClient(match);
}

TankController& ShippedMatchTest::StartRoom(std::string_view play, TankNetwork::MatchConfig config,
                                            std::string_view tank, int battles) {
  TankNetwork::MatchInfo match = LoadMapOf(play);
  match.Config = std::move(config);
  session.StartServer();
  session.SetupMatch(match);
  // The spawn points have to be known before `Join` spawns the first tank.
  session.CollectSpawnPoints();
  session.ResetTeamScores();
  TankController& first = Join(session.IsTeams() ? GameTeam::A : GameTeam::None, tank);
  first.UserProfile()->Profile().SetStats({.Battles = battles});
  session.SetFirstClient(session.SpawnedOnServer().at(first.UserId()));
  session.InitMatch();
  return first;
}

TankController& ShippedMatchTest::Join(GameTeam team, std::string_view model) {
  // The profile comes from the bots' generator, but holds just the tank asked for.
  const auto profile = session.GenerateBotUserProfile(
      "Guest", "", team, {Get<TankData>(model)->CreateItem()}, nullptr);
  TankController& tank = *session.InstantiateTank(profile, false);
  session.Register({profile, {}, {}, &tank, false});
  session.Spawn(tank);
  return tank;
}

void ShippedMatchTest::Steps(int count) {
  // With 4 frames per step, `Steps(3)` runs 12 frames of a quarter step each: the same time, cut
  // finer.
  for (int frame = 0; frame < count * framesPerStep; ++frame)
    world.Step(Clock::kPhysicsStep / static_cast<float>(framesPerStep));
}

std::vector<TankController*> ShippedMatchTest::Tanks() const {
  std::vector<TankController*> tanks;
  for (const auto& client : session.ValidClients()) tanks.push_back(client->TankController.Get());
  return tanks;
}

/*
 * Plays one match from its first step to its end on the calling thread, and sums up how the lead
 * has changed. `Play` seats a made-up player in a room, and `BringTank` connects a short-lived
 * client until the room has a tank for him. Then a bot takes the tank over, and the room is
 * stepped until the end of its match is raised. Client and room are separate worlds, and
 * `Session()` means the one whose `World::Scope` was opened last. `Outcome::Follow` gets the score
 * after each step, so the steps must come in order.
 */
#include "match_survey/played_match.h"

#include <thread>

#include "battle/battle_random.h"
#include "battle/bots/bot_factory.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/scene/map_loader.h"
#include "battle/session/match/match_standing.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/assets/asset_manager.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/files.h"
#include "local_server/players/career.h"
#include "local_server/players/new_player.h"
#include "profile/local_profile.h"
#include "room_server/rooms.h"

namespace MatchSurvey {
namespace {

constexpr double kStep = Clock::kPhysicsStep, kFirstQuarter = 0.25;
constexpr int kIdleSteps = 10 * 30;

// Raises an error rather than give an empty definition, so callers use the result unchecked.
Def<PlayData> FindPlay(const std::string& name) {
  InstallShippedCatalogue().value();
  const Def<PlayData> play = Catalogue::Current().Find<PlayData>(name);
  if (!play) throw Error(fmt::format("There is no play {}", name));
  return play;
}

// Joins as a client does. As soon as the player has his tank, the line is cut, and the room keeps
// the tank for him.
void BringTank(RoomServer::Rooms& rooms, const std::string& play, UniqueId id, UniqueId publicId,
               int port) {
  World client;
  const World::Scope scope(client);
  client.Create("Assets").AddComponent<AssetSystem::AssetManager>();
  const MapLoader& map =
      client.Create("Map").AddComponent<MapLoader>(FindPlay(play)->MapSceneData());
  const auto player = std::make_shared<User::LocalProfile>(id, publicId);
  player->SetEquippedTanks({Catalogue::Current().tanks[0]->CreateItem()});
  User::LocalProfile::SetCurrent(player);
  while (!map.IsScenesLoaded()) client.Step(0);
  Session().Connect("127.0.0.1", port);

  World& room = *rooms.Worlds().front();
  constexpr int kPatience = 60 * 30;
  for (int step = 0; step < kPatience; ++step) {
    rooms.Step(kStep);
    {
      // Within this block `Session()` is the room's. At its end the client's scope holds again,
      // which `client.Step` below relies on.
      const World::Scope inRoom(room);
      if (Session().PlayersCount() > 0) {
        // Set before the line is cut, so that the tank's place does not run out during the match.
        Session().MatchInfo()->Config->reconnectionTimeout = INFINITY;
        const ConnectionPtr line = (*Session().ValidPlayers().begin())->Connection();
        line->Disconnect();
        Session().RegisterDisconnection(line);
        return;
      }
    }
    client.Step(kStep);
    std::this_thread::sleep_for(std::chrono::microseconds(100));  // For the sockets.
  }
  throw Error("The room gives the player no tank");
}

}  // namespace

// Does nothing while the lead stays the same. That is how `settledAt` keeps the time of the last
// change, be it to a lead or to a draw.
void Outcome::Follow(double share, int ours, int theirs) {
  const int ahead = (ours > theirs) - (ours < theirs);
  if (ahead == leader) return;
  leader = ahead;
  settledAt = share;
  if (ahead == 0) return;
  // `lastLeader` skips draws: a lead of 1 at 0.1, a draw at 0.4 and -1 at 0.5 make a late turn.
  // The first lead of a match is none, as `lastLeader` is still 0. The exchange stands first in
  // the condition, so that early leads are remembered too.
  turnedLate |= std::exchange(lastLeader, ahead) == -ahead && share > kFirstQuarter;
}

Outcome Play(const Setting& setting) {
  World world;  // Only for the definitions.
  const UniqueId playId = IdOf(FindPlay(setting.play));
  const UniqueId id = UniqueId::Generate(), publicId = UniqueId::Generate();
  Json record = LocalServer::NewPlayerRecord(id, publicId);
  Random career(setting.seed);
  LocalServer::WriteCareer(record, setting.battles, setting.skill, career);

  RoomServer::Rooms rooms(
      {.definitions = Service<Folders>().assets / "definitions", .ownThread = false});
  const int port = rooms.Seat({playId}, record).value().port;
  rooms.Step(0);
  const World::Scope scope(*rooms.Worlds().front());
  // Acts on the room's generator, so it needs the scope above. It comes before the client joins,
  // since the room is stepped during that.
  BattleRandom::Current().Reseed(setting.seed);
  BringTank(rooms, setting.play, id, publicId, port);

  TankNetworkManager& session = Session();
  TankController& tank = **session.ValidPlayerControllers().begin();
  AIController& driver =
      BotFactory::AddBot(tank, session.GameRules()->Mode(), 1, NullBotChatHandler::Instance());
  driver.PlayAs(setting.driver.level);

  Outcome outcome;
  // Puts the score of the player's own team first, as `Follow` expects it.
  const auto follow = [&outcome, own = tank.Team()](double share, int a, int b) {
    own == GameTeam::B ? outcome.Follow(share, b, a) : outcome.Follow(share, a, b);
  };
  session.ServerMatchEnded.Bind(&session, [&](const MatchStanding& standing) {
    // The final score counts as a share of 1, so a lead that changes only here is settled at 1.
    follow(1, standing.teamA, standing.teamB);
    outcome.points = standing.teamA + standing.teamB;
    for (const auto& score : standing.finalScores) outcome.kills += score.kills;
    outcome.ended = true;
  });
  const double seconds =
      session.GameRules()->TimeSeconds() + session.GameRules()->WaitTimeSeconds();
  for (int step = 0;; ++step) {
    // An idling driver has input in steps 0 to 299, none in 300 to 599, and so on.
    driver.SetInputEnabled(!setting.driver.idlesHalfTheTime || step / kIdleSteps % 2 == 0);
    rooms.Step(kStep);
    if (outcome.ended) return outcome;
    const int a = session.TeamScores().ValueOr(GameTeam::A);
    const int b = session.TeamScores().ValueOr(GameTeam::B);
    follow(session.Status()->CurrentTime() / seconds, a, b);
    for (const auto& bot : session.ValidBotControllers()) {
      // In a draw neither team is ahead, so the bots of both count at index 1. At 5 to 3, those of
      // team A count at 0 and the others at 1.
      const bool isAhead = bot->Team() == GameTeam::A ? a > b : b > a;
      outcome.lived[!isAhead] += bot->IsAlive();
      outcome.aimed[!isAhead] += bot->IsAlive() && bot->GetComponent<AIController>()->Engaged();
    }
  }
}

}  // namespace MatchSurvey

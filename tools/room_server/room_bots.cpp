// How well the bots of the quick battles play. In a battle without teams, their level follows the
// success of a beginner who destroys little, as in an offline battle: he would always come last. In
// a team battle it follows the score, so that the battle stays open.
#include "battle/bots/ai_controller.h"
#include "battle/modes/scores_math.h"
#include "battle/tank/tank_controller.h"
#include "data/tanks/tank_item.h"
#include "room_server/room.h"

namespace RoomServer {
namespace {

constexpr int kFewKillsPerBattle = 2, kSparedBattles = 15;

bool NeedsHelp(const User::Profile& player) {
  return player.Stats().Kills <= kFewKillsPerBattle * player.Stats().Battles &&
         std::ranges::all_of(player.EquippedTanks(),
                             [](const auto& tank) { return !tank || tank->Tier() == 1; });
}

bool IsQuickBattle(const TankNetworkManager& session) {
  using enum TankNetwork::GameMode;
  return session.IsMode(FreeForAll) || session.IsMode(DeathMatch) || session.IsMode(Conquest) ||
         session.IsMode(CaptureTheFlag);
}

// A lead of more than two kills or eight seconds in the area is clear, and so is any flag.
float ClearLead(const TankNetworkManager& session) {
  if (session.IsMode(TankNetwork::GameMode::CaptureTheFlag)) return 0;
  if (session.IsMode(TankNetwork::GameMode::Conquest)) return 8;
  return 2 * ScoresMath::KillMultiplier * session.TankAverageTier();
}

// The team that is behind gets better bots. If all players are in one team, that one has the
// advantage at a draw, and its bots are at their weakest only once it leads clearly. Otherwise a
// player who drives badly would nearly always lose, since his team is a man short.
BotDifficulty LevelOfTeam(const TankNetworkManager& session, GameTeam team) {
  const GameTeam other = team == GameTeam::A ? GameTeam::B : GameTeam::A;
  const int lead = session.TeamScores().ValueOr(team) - session.TeamScores().ValueOr(other);
  const auto players = [&](GameTeam of) {
    return std::ranges::count(session.ValidPlayerControllers(), of, &TankController::Team);
  };
  if (lead < 0 || (lead == 0 && players(team) > 0)) return BotDifficulty::Medium;
  const bool isFavoured = players(other) == 0;
  return isFavoured && static_cast<float>(lead) <= ClearLead(session) ? BotDifficulty::Easy
                                                                      : BotDifficulty::Dummy;
}

}  // namespace

void Room::SetBotLevels() {
  const TankNetworkManager& session = Session();
  auto players = session.ValidPlayers();
  if (players.empty() || !IsQuickBattle(session)) return;
  // Only the player who has been here longest is helped. The bots were made to suit him in the
  // first place.
  const BattleParticipant& player = **players.begin();
  const Place* place = PlaceOf(player.UserPublicId);
  if (!place || !place->guest.seating.privateRoom.IsEmpty()) return;
  const User::Profile& profile = player.UserProfile->Profile();
  const bool isHelped = NeedsHelp(profile);
  // In his first battles, weak bots do not kill him. This would be unfair if there were other
  // players.
  const bool isSpared =
      isHelped && profile.Stats().Battles < kSparedBattles && session.PlayersCount() == 1;

  std::optional<BotDifficulty> levels[2];  // By team; the first also serves battles without teams.
  if (session.IsTeams())
    for (const GameTeam team : {GameTeam::A, GameTeam::B})
      levels[static_cast<int>(team)] = LevelOfTeam(session, team);
  else if (isHelped)
    levels[0] = _botLevel = _beginnersLuck.Follow(player.UserProfile->Stats(), _botLevel);
  for (const auto& bot : session.ValidBots()) {
    auto& driver = *bot->TankController->GetComponent<AIController>();
    driver.PlayAs(levels[bot->TankController->Team() == GameTeam::B]);
    driver.Spare(isSpared ? player.TankController.Get() : nullptr);
  }
}

}  // namespace RoomServer

// A beginner who destroys little would always come last, and his team would lose. So in the quick
// battles, the level of all bots follows his success, as in an offline battle. In his first
// battles, weak bots also do not kill him.
#include "battle/bots/ai_controller.h"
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

}  // namespace

void Room::HelpBeginner() {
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
  // This would be unfair if there were other players.
  const bool isSpared =
      isHelped && profile.Stats().Battles < kSparedBattles && session.PlayersCount() == 1;

  if (isHelped) _botLevel = _beginnersLuck.Follow(player.UserProfile->Stats(), _botLevel);
  for (const auto& bot : session.ValidBots()) {
    auto& driver = *bot->TankController->GetComponent<AIController>();
    driver.PlayAs(isHelped ? std::optional(_botLevel) : std::nullopt);
    driver.Spare(isSpared ? player.TankController.Get() : nullptr);
  }
}

}  // namespace RoomServer

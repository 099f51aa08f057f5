// A beginner who destroys little would always come last. So in his free-for-alls the bots follow
// his luck, as those of an offline battle do. In his first battles the weak ones also spare his
// life.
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

}  // namespace

void Room::HelpBeginner() {
  const TankNetworkManager& session = Session();
  if (!session.IsNormalFreeAll() || session.PlayersCount() != 1) return;
  const BattleParticipant& player = **session.ValidPlayers().begin();
  const User::Profile& profile = player.UserProfile->Profile();
  if (!NeedsHelp(profile)) return;

  const bool isSpared = profile.Stats().Battles < kSparedBattles;
  _botLevel = _beginnersLuck.Follow(player.UserProfile->Stats(), _botLevel);
  for (const auto& bot : session.ValidBots()) {
    auto& driver = *bot->TankController->GetComponent<AIController>();
    driver.SetDifficulty(_botLevel);
    driver.Spare(isSpared ? player.TankController.Get() : nullptr);
  }
}

}  // namespace RoomServer

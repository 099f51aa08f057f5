// A beginner who destroys little would always come last. So in his free-for-alls the bots follow
// his luck, as those of an offline battle do.
#include "battle/bots/ai_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/tanks/tank_item.h"
#include "room_server/room.h"

namespace RoomServer {
namespace {

constexpr int kFewKillsPerBattle = 2;

bool NeedsHelp(const User::Profile& player) {
  return player.Stats().Kills <= kFewKillsPerBattle * player.Stats().Battles &&
         std::ranges::all_of(player.EquippedTanks(),
                             [](const auto& tank) { return !tank || tank->Tier() == 1; });
}

}  // namespace

void Room::HelpBeginner() {
  const TankNetworkManager& session = Session();
  if (!session.IsNormalFreeAll() || session.PlayersCount() != 1) return;
  const auto& card = (*session.ValidPlayers().begin())->UserProfile;
  if (!NeedsHelp(card->Profile())) return;

  _botLevel = _beginnersLuck.Follow(card->Stats(), _botLevel);
  for (const auto& bot : session.ValidBots())
    bot->TankController->GetComponent<AIController>()->SetDifficulty(_botLevel);
}

}  // namespace RoomServer

/*
 * Picks the warning about leaving from the state of the session alone, and writes it to the label
 * when that is enabled. The text doesn't follow later changes, such as the player's death. Cost is
 * static so that the HUD's give-up popup can use the same choice without a label.
 */
#include "match/results/handle_leave_game_message.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/competitions/tournament_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(HandleLeaveGameMessage);

// The first match wins: a tournament hides all other cases. With neither rules nor a tank to go
// by, the player counts as out, and gets the text about rewards that come later.
LocalizationKey HandleLeaveGameMessage::Cost() {
  if (Session().Tournament()) return "leave.tournament";
  const TankNetwork::GameRulesInfo* rules = Session().GameRules();
  const TankController* tank = Session().LocalController();
  // Where a player has a life for each tank, he may only be waiting for the next.
  const bool stillIn =
      (rules && rules->CanRespawn()) || (tank && (tank->IsAlive() || !tank->DontRespawn()));
  if (!stillIn) return "leave.rewardsAfter";
  const bool counts = Session().ChampionshipEntry || Session().BountyWarChampionshipEntry;
  return counts ? "leave.championship" : "leave.loseRewards";
}

void HandleLeaveGameMessage::OnEnabled() { _message->SetText(Cost().GetLocalized()); }

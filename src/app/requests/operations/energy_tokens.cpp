/*
 * Sends two requests that take a turn and set `raises`: one refills the player's energy, the other
 * exchanges an amount of a token and returns the answer's `conversionNum`.
 */
#include "metagame/session/metagame_handler_client.h"

// "refil" is part of the route string, so respelling it would ask for another route.
TaskPtr<bool> MetagameHandlerClient::RefilEnergy() {
  return CallOk(
      {.route = "metagame.userHandler.refilMyEnergyPlease", .turn = Turn::Queued, .raises = true});
}

TaskPtr<int> MetagameHandlerClient::ExchangeToken(UniqueId tokenId, int amount) {
  return CallFor<int>({.route = "metagame.teamHandler.exchangeToken",
                       .keys = {{"itemId", tokenId}, {"num", amount}},
                       .turn = Turn::QueuedFirst,
                       .raises = true,
                       .member = "conversionNum"});
}

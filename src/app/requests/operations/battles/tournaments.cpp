/*
 * Lists a player's tournaments, enters the player into one and collects its rewards.
 */
#include "metagame/records/competition/tournament.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::TournamentChestRewards;
using HandlerResponses::UserTournament;
using HandlerResponses::UserTournaments;

// The player is named by the public id that the caller passes in, here and in the two methods
// below; it isn't taken from the one who asks.
Reply<UserTournaments> MetagameHandlerClient::GetTournaments(UniqueId publicId) {
  return Call<UserTournaments>(
      {.route = "metagame.tournamentHandler.getTournaments", .keys = {{"publicId", publicId}}});
}

Reply<UserTournament> MetagameHandlerClient::EnterTournament(UniqueId publicId,
                                                             UniqueId tournamentId) {
  return Call<UserTournament>({.route = "metagame.tournamentHandler.enterTournament",
                               .keys = {{"publicId", publicId}, {"tournamentId", tournamentId}}});
}

// The rewards are read from the member "chestRewards", while the other two requests name no
// member.
Reply<TournamentChestRewards> MetagameHandlerClient::CollectTournamentRewards(
    UniqueId publicId, UniqueId tournamentId) {
  return Call<TournamentChestRewards>(
      {.route = "metagame.tournamentHandler.collectTournamentReward",
       .keys = {{"publicId", publicId}, {"tournamentId", tournamentId}},
       .member = "chestRewards"});
}

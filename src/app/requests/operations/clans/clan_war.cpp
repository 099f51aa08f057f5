#include "metagame/records/clans/clan_war.h"

#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::Clans::ClanWarContributions;
using HandlerResponses::Clans::ClanWarResult;
using HandlerResponses::Clans::ClanWarResults;
using HandlerResponses::Clans::ClanWarRewards;
using HandlerResponses::Clans::ClanWarRewardsSummary;

Reply<ClanWarResult> MetagameHandlerClient::GetCurrentClanWar(UniqueId clanId) {
  return Call<ClanWarResult>({.route = "metagame.userHandler.getCurrentClanWar",
                              .keys = {{"clanId", clanId}},
                              .user = UserKey::None,
                              .member = "clanWar"});
}

Reply<HandlerResponses::Clans::SetClanWarParticipation>
MetagameHandlerClient::SetClanWarParticipation(UniqueId clanId, bool participate) {
  return Call<HandlerResponses::Clans::SetClanWarParticipation>(
      {.route = "metagame.clanHandler.setClanWarParticipation",
       .keys = {{"clanId", clanId}, {"participate", participate}}});
}

Reply<ClanWarRewardsSummary> MetagameHandlerClient::GetClanWarRewards() {
  return Call<ClanWarRewardsSummary>({.route = "metagame.userHandler.getClanWarReward"});
}

Reply<ClanWarRewards> MetagameHandlerClient::ClaimClanWarRewards() {
  return Call<ClanWarRewards>({.route = "metagame.userHandler.claimClanWarReward"});
}

Reply<ClanWarContributions> MetagameHandlerClient::GetClanWarContributions(UniqueId clanId) {
  return Call<ClanWarContributions>({.route = "metagame.userHandler.getClanWarContributions",
                                     .keys = {{"clanId", clanId}},
                                     .user = UserKey::None});
}

Reply<ClanWarResults> MetagameHandlerClient::GetLastClanWarsResults(UniqueId clanId) {
  return Call<ClanWarResults>({.route = "metagame.userHandler.getLastClanWarBattles",
                               .keys = {{"offset", 0}, {"limit", 10}, {"clanId", clanId}},
                               .user = UserKey::None});
}

/*
 * Asks the server about clan wars, past and present, with their contributions and rewards, and
 * sets whether the player takes part. Each method puts its arguments into one request and hands
 * back the record it reads, keeping nothing here, so the code imposes no order of calls. Four
 * methods leave the reading to Call, while three pass CallWith a reader built on ReadAnswer. The
 * questions about a clan's wars go out with UserKey::None; taking part and rewards keep the
 * default user key.
 */
#include "metagame/records/clans/clan_war.h"

#include "app/requests/operations/required_answer.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::Clans::ClanWarContributions;
using HandlerResponses::Clans::ClanWarResult;
using HandlerResponses::Clans::ClanWarResults;
using HandlerResponses::Clans::ClanWarRewards;
using HandlerResponses::Clans::ClanWarRewardsSummary;

Reply<ClanWarResult> MetagameHandlerClient::GetCurrentClanWar(UniqueId clanId) {
  return CallWith<std::shared_ptr<ClanWarResult>>(
      {.route = "metagame.userHandler.getCurrentClanWar",
       .keys = {{"clanId", clanId}},
       .user = UserKey::None},
      [](const MetagameResponse& response) {
        // The war sits under `clanWar` in the answer. The other two ReadAnswer calls in this file
        // name no member and read the answer itself.
        return ReadAnswer<ClanWarResult>(response, "clanWar");
      });
}

// The choice is sent as a value in both cases: false goes out as false and isn't left out.
Reply<HandlerResponses::Clans::SetClanWarParticipation>
MetagameHandlerClient::SetClanWarParticipation(UniqueId clanId, bool participate) {
  return Call<HandlerResponses::Clans::SetClanWarParticipation>(
      {.route = "metagame.clanHandler.setClanWarParticipation",
       .keys = {{"clanId", clanId}, {"participate", participate}}});
}

// Shares its keys and its record type with SetClanWarParticipation, so the route is what separates
// the two choices. Changing one doesn't send the other.
Reply<HandlerResponses::Clans::SetClanWarParticipation>
MetagameHandlerClient::SetSyncBattleParticipation(UniqueId clanId, bool participate) {
  return CallWith<std::shared_ptr<HandlerResponses::Clans::SetClanWarParticipation>>(
      {.route = "metagame.clanHandler.setSyncBattleParticipation",
       .keys = {{"clanId", clanId}, {"participate", participate}}},
      [](const MetagameResponse& response) {
        return ReadAnswer<HandlerResponses::Clans::SetClanWarParticipation>(response);
      });
}

// Reads a summary from the `get` route and needs no clan id. The rewards themselves come as
// another type, from ClaimClanWarRewards.
Reply<ClanWarRewardsSummary> MetagameHandlerClient::GetClanWarRewards() {
  Log::Debug("GetClanWarRewards");
  return CallWith<std::shared_ptr<ClanWarRewardsSummary>>(
      {.route = "metagame.userHandler.getClanWarReward"},
      [](const MetagameResponse& response) { return ReadAnswer<ClanWarRewardsSummary>(response); });
}

Reply<ClanWarRewards> MetagameHandlerClient::ClaimClanWarRewards() {
  return Call<ClanWarRewards>({.route = "metagame.userHandler.claimClanWarReward"});
}

Reply<ClanWarContributions> MetagameHandlerClient::GetClanWarContributions(UniqueId clanId) {
  return Call<ClanWarContributions>({.route = "metagame.userHandler.getClanWarContributions",
                                     .keys = {{"clanId", clanId}},
                                     .user = UserKey::None});
}

// The window is fixed at offset 0 and limit 10, so this method asks for ten results at most and
// gives no way to page on to an eleventh.
Reply<ClanWarResults> MetagameHandlerClient::GetLastClanWarsResults(UniqueId clanId) {
  return Call<ClanWarResults>({.route = "metagame.userHandler.getLastClanWarBattles",
                               .keys = {{"offset", 0}, {"limit", 10}, {"clanId", clanId}},
                               .user = UserKey::None});
}

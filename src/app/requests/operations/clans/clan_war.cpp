#include "metagame/records/clans/clan_war.h"

#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::Clans::ClanWarContributions;
using HandlerResponses::Clans::ClanWarResult;
using HandlerResponses::Clans::ClanWarResults;
using HandlerResponses::Clans::ClanWarRewards;
using HandlerResponses::Clans::ClanWarRewardsSummary;

namespace {

// Who asks for these keeps what he knows when no answer comes, so that faults. A refusal is null.
template <class Record>
std::shared_ptr<Record> ReadAnswer(const MetagameResponse& response, std::string_view member) {
  if (response.body.IsNull()) throw TimeoutError("No answer to " + response.route);
  return response.succeeded ? response.ReadRecord<Record>(member) : nullptr;
}

}  // namespace

Reply<ClanWarResult> MetagameHandlerClient::GetCurrentClanWar(UniqueId clanId) {
  return CallWith<std::shared_ptr<ClanWarResult>>(
      {.route = "metagame.userHandler.getCurrentClanWar",
       .keys = {{"clanId", clanId}},
       .user = UserKey::None},
      [](const MetagameResponse& response) {
        return ReadAnswer<ClanWarResult>(response, "clanWar");
      });
}

Reply<HandlerResponses::Clans::SetClanWarParticipation>
MetagameHandlerClient::SetClanWarParticipation(UniqueId clanId, bool participate) {
  return Call<HandlerResponses::Clans::SetClanWarParticipation>(
      {.route = "metagame.clanHandler.setClanWarParticipation",
       .keys = {{"clanId", clanId}, {"participate", participate}}});
}

Reply<HandlerResponses::Clans::SetClanWarParticipation>
MetagameHandlerClient::SetSyncBattleParticipation(UniqueId clanId, bool participate) {
  return Call<HandlerResponses::Clans::SetClanWarParticipation>(
      {.route = "metagame.clanHandler.setSyncBattleParticipation",
       .keys = {{"clanId", clanId}, {"participate", participate}}});
}

Reply<ClanWarRewardsSummary> MetagameHandlerClient::GetClanWarRewards() {
  return CallWith<std::shared_ptr<ClanWarRewardsSummary>>(
      {.route = "metagame.userHandler.getClanWarReward"}, [](const MetagameResponse& response) {
        return ReadAnswer<ClanWarRewardsSummary>(response, {});
      });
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

// Teams, their lobby and their rankings. Every request is queued, including those that only read.
#include "app/requests/operations/required_answer.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/records/parties/team_metadata.h"
#include "metagame/records/parties/team_party.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::TeamRankings;
using HandlerResponses::UserInRank;

// In this group, the requests with the turn Queued also set raises. Those with QueuedFirst don't,
// except for ExchangeToken. Keep to that when adding one, or callers will meet failures in a way
// they don't expect.
TaskPtr<bool> MetagameHandlerClient::JoinTeamLobby() {
  return CallOk(
      {.route = "metagame.teamHandler.joinTeamLobby", .turn = Turn::Queued, .raises = true});
}

TaskPtr<bool> MetagameHandlerClient::LeaveTeamLobby() {
  return CallOk(
      {.route = "metagame.teamHandler.leaveTeamLobby", .turn = Turn::Queued, .raises = true});
}

// Finds teams by tier, whereas GetTeamForTeamIds fetches known ones. Both give back a lobby, so
// the same code can take either result.
Reply<TeamBattleParty::TeamLobby> MetagameHandlerClient::GetTeams(int tier) {
  return Call<TeamBattleParty::TeamLobby>({.route = "metagame.teamHandler.getTeams",
                                           .keys = {{"tier", tier}},
                                           .turn = Turn::Queued,
                                           .raises = true});
}

// The result is a lobby even when a single id is asked for.
Reply<TeamBattleParty::TeamLobby> MetagameHandlerClient::GetTeamForTeamIds(const Ids& teamIds) {
  return Call<TeamBattleParty::TeamLobby>({.route = "metagame.teamHandler.getTeamForTeamIds",
                                           .keys = {{"teamIds", teamIds}},
                                           .turn = Turn::Queued,
                                           .raises = true});
}

// The player's energy at the moment of the call goes along, since creating a team also makes the
// player a part of what may later ask for a room through FindTeamMatch.
Reply<TeamBattleParty::Party> MetagameHandlerClient::CreateTeam(UniqueId modeId,
                                                                std::string_view name, int tier) {
  // The answer goes through ReadAnswer in place of the usual reading by Call. UpdateTeamNameTier
  // and JoinInviteTeam do the same, while GetTeam and JoinTeam don't.
  return CallWith<std::shared_ptr<TeamBattleParty::Party>>(
      {.route = "metagame.teamHandler.createTeam",
       .keys = {{"modeId", modeId},
                {"name", name},
                {"tier", tier},
                {"expectedEnergy", Asker().Energy()}},
       .turn = Turn::Queued,
       .raises = true},
      [](const Response& response) { return ReadAnswer<TeamBattleParty::Party>(response); });
}

// Takes no team id, so the team is found from the player who asks.
Reply<TeamBattleParty::Party> MetagameHandlerClient::GetTeam() {
  return Call<TeamBattleParty::Party>(
      {.route = "metagame.teamHandler.getTeam", .turn = Turn::Queued, .raises = true});
}

// Mode, name and tier are sent together each time. To change one of them, pass the present values
// of the others as well.
Reply<TeamBattleParty::Party> MetagameHandlerClient::UpdateTeamNameTier(UniqueId teamId,
                                                                        UniqueId modeId,
                                                                        std::string_view name,
                                                                        int tier) {
  return CallWith<std::shared_ptr<TeamBattleParty::Party>>(
      {.route = "metagame.teamHandler.updateTeamNameTier",
       .keys = {{"teamId", teamId}, {"modeId", modeId}, {"name", name}, {"tier", tier}},
       .turn = Turn::Queued,
       .raises = true},
      [](const Response& response) { return ReadAnswer<TeamBattleParty::Party>(response); });
}

// Joining gives back the state data and not the party itself; GetTeam is the request that reads a
// party.
Reply<TeamBattleParty::StateData> MetagameHandlerClient::JoinTeam(UniqueId teamId) {
  return Call<TeamBattleParty::StateData>({.route = "metagame.teamHandler.joinTeam",
                                           .keys = {{"teamId", teamId}},
                                           .turn = Turn::Queued,
                                           .raises = true});
}

// Has a route of its own and reads through ReadAnswer, so it isn't interchangeable with JoinTeam,
// although parameter and result are the same.
Reply<TeamBattleParty::StateData> MetagameHandlerClient::JoinInviteTeam(UniqueId teamId) {
  return CallWith<std::shared_ptr<TeamBattleParty::StateData>>(
      {.route = "metagame.teamHandler.joinInviteTeam",
       .keys = {{"teamId", teamId}},
       .turn = Turn::Queued,
       .raises = true},
      [](const Response& response) { return ReadAnswer<TeamBattleParty::StateData>(response); });
}

// Names a tier and no team, so the caller learns which team it became from the answer.
Reply<TeamBattleParty::StateData> MetagameHandlerClient::FastJoinTeam(int tier) {
  return Call<TeamBattleParty::StateData>({.route = "metagame.teamHandler.fastJoinTeam",
                                           .keys = {{"tier", tier}},
                                           .turn = Turn::Queued,
                                           .raises = true});
}

TaskPtr<bool> MetagameHandlerClient::LeaveTeam(UniqueId teamId) {
  return CallOk({.route = "metagame.teamHandler.leaveTeam",
                 .keys = {{"teamId", teamId}},
                 .turn = Turn::Queued,
                 .raises = true});
}

// The second id is that of the member to be removed and goes under "kickUserId". The one who asks
// isn't a parameter.
TaskPtr<bool> MetagameHandlerClient::KickTeam(UniqueId teamId, UniqueId kickUid) {
  return CallOk({.route = "metagame.teamHandler.kickTeam",
                 .keys = {{"teamId", teamId}, {"kickUserId", kickUid}},
                 .turn = Turn::Queued,
                 .raises = true});
}

// The state is a number here, not a bool as for a friendly party, and is passed on unchanged. The
// energy is sent with each state.
TaskPtr<bool> MetagameHandlerClient::UpdateStateTeam(UniqueId teamId, int ready) {
  return CallOk(
      {.route = "metagame.teamHandler.updateState",
       .keys = {{"teamId", teamId}, {"ready", ready}, {"expectedEnergy", Asker().Energy()}},
       .turn = Turn::Queued,
       .raises = true});
}

// The keys hold just the team; the tanks themselves aren't sent from here.
TaskPtr<bool> MetagameHandlerClient::UpdateEquippedTanks(UniqueId teamId) {
  return CallOk({.route = "metagame.teamHandler.updateEquippedTanks",
                 .keys = {{"teamId", teamId}},
                 .turn = Turn::QueuedFirst});
}

// The content may have any shape, as it is moved into the keys without being looked at.
TaskPtr<bool> MetagameHandlerClient::NoticeReady(UniqueId teamId, Json content) {
  return CallOk({.route = "metagame.teamHandler.noticeReady",
                 .keys = {{"teamId", teamId}, {"content", std::move(content)}},
                 .turn = Turn::QueuedFirst});
}

// The record is read from the member "metadata" of the answer, not from its top level.
Reply<TeamMetadata> MetagameHandlerClient::GetTeamTime() {
  return Call<TeamMetadata>({.route = "metagame.teamHandler.getTeamTime",
                             .turn = Turn::QueuedFirst,
                             .member = "metadata"});
}

// The public id is written into the keys by hand, next to the bounds, whereas
// GetUserPositionAndScoreInTeamRanking leaves that to UserKey::PublicId.
Reply<TeamRankings> MetagameHandlerClient::GetTeamWeekRanks(int start, int end) {
  return Call<TeamRankings>(
      {.route = "metagame.teamHandler.getTeamWeekRanks",
       .keys = {{"publicId", Asker().PublicId()}, {"from", start}, {"to", end}},
       .turn = Turn::Queued,
       .raises = true});
}

// The only team request here whose route belongs to the user handler and not to the team handler.
Reply<UserInRank> MetagameHandlerClient::GetUserPositionAndScoreInTeamRanking() {
  return Call<UserInRank>({.route = "metagame.userHandler.getUserPositionAndScoreInTeamRanking",
                           .user = UserKey::PublicId,
                           .turn = Turn::QueuedFirst});
}

// The number given back is the answer's "conversionNum", which need not equal the amount handed
// in. The token's id travels as "itemId" and the amount as "num". It sets raises although its turn
// is QueuedFirst.
TaskPtr<int> MetagameHandlerClient::ExchangeToken(UniqueId tokenId, int amount) {
  return CallFor<int>({.route = "metagame.teamHandler.exchangeToken",
                       .keys = {{"itemId", tokenId}, {"num", amount}},
                       .turn = Turn::QueuedFirst,
                       .raises = true,
                       .member = "conversionNum"});
}

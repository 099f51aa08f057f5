// Clans and their members.
#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_lists.h"
#include "metagame/session/clan_arguments.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::Clans::Clan;
using HandlerResponses::Clans::CreatedClan;
using HandlerResponses::Clans::SearchedClans;
using HandlerResponses::Clans::SuggestedClans;
using HandlerResponses::Clans::UserClan;

namespace {

// Builds the part that creating and updating a clan have in common. The name and type stay on the
// top level, while the minimum rank, description and badge go one level down under `metadata`. The
// clan id is left out on purpose of the request: a clan being created has none to send, and
// UpdateClan adds it beside this object.
Json::Object Describe(const ClanArguments& clan) {
  const Json metadata = Json::Object{{"minimumRank", clan.minimumRank},
                                     {"description", clan.description},
                                     {"badgeInfo", WriteJson(clan.badgeInfo)}};
  return {{"name", clan.name}, {"clanType", clan.clanType}, {"metadata", metadata}};
}

}  // namespace

// The description is itself the set of keys, so `name` and `clanType` are top-level keys of the
// request. Whatever `arguments.clanId` holds is ignored.
Reply<CreatedClan> MetagameHandlerClient::CreateClan(const ClanArguments& arguments) {
  return Call<CreatedClan>(
      {.route = "metagame.clanHandler.createClan", .keys = Describe(arguments)});
}

// Unlike CreateClan, this nests the description under `clan`, with the id next to it. Its five
// fields are sent whether they changed or not, so a caller who edits one has to fill in the others
// with their current values.
TaskPtr<bool> MetagameHandlerClient::UpdateClan(const ClanArguments& arguments) {
  return CallOk({.route = "metagame.clanHandler.updateClan",
                 .keys = {{"clanId", arguments.clanId}, {"clan", Describe(arguments)}}});
}

// Names no clan and keeps the default user key, whereas GetClan, which is told the clan, goes out
// with UserKey::None.
Reply<UserClan> MetagameHandlerClient::GetUserClans() {
  return Call<UserClan>({.route = "metagame.clanHandler.getUserClans"});
}

Reply<Clan> MetagameHandlerClient::GetClan(UniqueId clanId) {
  return Call<Clan>({.route = "metagame.clanHandler.getClan",
                     .keys = {{"clanId", clanId}},
                     .user = UserKey::None});
}

// The term is sent as typed; an empty one isn't held back here.
Reply<SearchedClans> MetagameHandlerClient::SearchClan(std::string_view term) {
  return Call<SearchedClans>({.route = "metagame.clanHandler.searchClans",
                              .keys = {{"term", term}},
                              .user = UserKey::None});
}

// The second number is a count and not an end position: a start of 40 with an amount of 20 is sent
// as `from` 40 and `size` 20.
Reply<SuggestedClans> MetagameHandlerClient::GetSuggestedClans(int start, int amount) {
  return Call<SuggestedClans>({.route = "metagame.clanHandler.getSuggestedClans",
                               .keys = {{"from", start}, {"size", amount}}});
}

// Gives the same record type as GetSuggestedClans but takes no window, so the length of the list
// is up to the server.
Reply<SuggestedClans> MetagameHandlerClient::GetRecruitClans() {
  return Call<SuggestedClans>(
      {.route = "metagame.clanHandler.getRecruitClans", .turn = Turn::QueuedFirst});
}

// `recruit` is sent even when it is false.
TaskPtr<bool> MetagameHandlerClient::ApplyForMembership(UniqueId clanId, bool recruit) {
  return CallOk({.route = "metagame.clanHandler.applyForMembership",
                 .keys = {{"clanId", clanId}, {"recruit", recruit}}});
}

TaskPtr<bool> MetagameHandlerClient::InviteForMembership(UniqueId clanId, UniqueId inviteeId) {
  return CallOk({.route = "metagame.clanHandler.inviteForMembership",
                 .keys = {{"clanId", clanId}, {"inviteeId", inviteeId}}});
}

// One route serves both decisions, with the flag turned into the word the server expects: true
// gives "approve" and false gives "deny". The applicant has to be named because the asker is
// deciding about someone else.
TaskPtr<bool> MetagameHandlerClient::ApproveOrDenyMembershipApplication(UniqueId clanId,
                                                                        UniqueId applicantId,
                                                                        bool approve) {
  return CallOk({.route = "metagame.clanHandler.approveOrDenyMembershipApplication",
                 .keys = {{"clanId", clanId},
                          {"applicantId", applicantId},
                          {"action", approve ? "approve" : "deny"}}});
}

// The invitation's counterpart of the method above. It carries no player id, just the clan and the
// decision.
TaskPtr<bool> MetagameHandlerClient::ApproveOrDenyMembershipInvitation(UniqueId clanId,
                                                                       bool approve) {
  return CallOk({.route = "metagame.clanHandler.approveOrDenyMembershipInvitation",
                 .keys = {{"clanId", clanId}, {"action", approve ? "approve" : "deny"}}});
}

// Sends a direction and no rank, so how far the member moves is decided by the server.
TaskPtr<bool> MetagameHandlerClient::PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId,
                                                           bool promote) {
  return CallOk({.route = "metagame.clanHandler.promoteOrDemoteMember",
                 .keys = {{"clanId", clanId},
                          {"playerId", playerId},
                          {"action", promote ? "promote" : "demote"}}});
}

// Names the player to remove; LeaveClan takes just the clan id.
TaskPtr<bool> MetagameHandlerClient::KickMember(UniqueId clanId, UniqueId playerId) {
  return CallOk({.route = "metagame.clanHandler.kickMember",
                 .keys = {{"clanId", clanId}, {"playerId", playerId}}});
}

// The one request in this file that sets `raises`; the others leave it at its default.
TaskPtr<bool> MetagameHandlerClient::LeaveClan(UniqueId clanId) {
  return CallOk(
      {.route = "metagame.clanHandler.leaveClan", .keys = {{"clanId", clanId}}, .raises = true});
}

// Help between the members of a clan, and the gifts and chests that they share.
#include "metagame/records/clans/clan_help.h"

#include "metagame/records/clans/clan_gifts.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::ClaimedClanChest;
using HandlerResponses::ClaimedClanGift;
using HandlerResponses::ClanGiftResponse;
using HandlerResponses::ClanHelp;
using HandlerResponses::ClanHelpRequest;
using HandlerResponses::GetAllHelpsResponse;
using HandlerResponses::HelpAllResponse;

// Names neither clan nor player in its keys, so callers have nothing to prepare.
Reply<GetAllHelpsResponse> MetagameHandlerClient::GetClanHelps() {
  return Call<GetAllHelpsResponse>({.route = "metagame.clanHandler.getClanHelpRequests"});
}

// The id alone isn't enough: the type of the item goes with it. The created help request is read
// from "data".
Reply<ClanHelpRequest> MetagameHandlerClient::RequestClanHelp(UniqueId itemId,
                                                              std::string_view itemType) {
  return Call<ClanHelpRequest>({.route = "metagame.clanHandler.requestClanHelp",
                                .keys = {{"itemType", itemType}, {"itemId", itemId}},
                                .turn = Turn::Queued,
                                .member = "data"});
}

// Answers a single request, whose id goes under "clanHelpRequestId".
Reply<ClanHelp> MetagameHandlerClient::SendHelpToRequest(UniqueId helpId) {
  return Call<ClanHelp>({.route = "metagame.clanHandler.giveClanHelp",
                         .keys = {{"clanHelpRequestId", helpId}},
                         .member = "data"});
}

// Helps with everything in one request, so callers needn't loop over SendHelpToRequest. It is
// Queued, while the single help leaves the turn at its default.
Reply<HelpAllResponse> MetagameHandlerClient::HelpAllRequest() {
  return Call<HelpAllResponse>(
      {.route = "metagame.clanHandler.giveAllClanHelps", .turn = Turn::Queued, .member = "data"});
}

// A null result can mean that there are no gifts, so callers must expect it even when nothing went
// wrong.
Reply<ClanGiftResponse> MetagameHandlerClient::GetClanGiftsData() {
  const auto read = [](const Response& response) {
    constexpr int kNoGifts = 204;
    // The code is looked at first, so that "data" isn't read from an answer without gifts. With
    // code 204 the result is null; with any other code the record is read.
    return response.Read<int>("code") == kNoGifts ? nullptr
                                                  : response.ReadRecord<ClanGiftResponse>("data");
  };
  return CallAndRead<ClanGiftResponse>({.route = "metagame.clanHandler.getClanGiftsData"}, read);
}

// Takes the id of one gift; there is no request here that claims several at once.
Reply<ClaimedClanGift> MetagameHandlerClient::ClaimClanGift(UniqueId giftId) {
  return Call<ClaimedClanGift>({.route = "metagame.clanHandler.claimClanGift",
                                .keys = {{"clanGiftId", giftId}},
                                .member = "data"});
}

// Needs the id of the shared chest, sent as "sharedClanChestId", and not a type of chest as in
// CreateClanChestCheat.
Reply<ClaimedClanChest> MetagameHandlerClient::ClaimClanChest(UniqueId sharedChestId) {
  return Call<ClaimedClanChest>({.route = "metagame.clanHandler.claimSharedClanChest",
                                 .keys = {{"sharedClanChestId", sharedChestId}},
                                 .member = "data"});
}

// Type and value go out unchecked, so it is up to the server to accept them.
TaskPtr<bool> MetagameHandlerClient::CreateClanGiftCheat(std::string_view type, int value) {
  return CallOk({.route = "metagame.clanHandler.createClanGiftPlease",
                 .keys = {{"typeId", type}, {"value", value}}});
}

// The type of chest is fixed to "common"; other types would need a parameter.
TaskPtr<bool> MetagameHandlerClient::CreateClanChestCheat() {
  return CallOk(
      {.route = "metagame.clanHandler.createClanChestPlease", .keys = {{"chestTypeId", "common"}}});
}

// True means that the name is shown. The setting belongs to the player, so the route is one of the
// user handler, and it isn't tied to a single gift.
TaskPtr<bool> MetagameHandlerClient::SetGifterShouldShowNameStatus(bool shouldShowName) {
  return CallOk({.route = "metagame.userHandler.setIdentifiedGifter",
                 .keys = {{"isIdentifiedGifter", shouldShowName}}});
}

// Friendly parties within a clan.
#include "app/requests/operations/optional_keys.h"
#include "metagame/records/parties/friendly_party.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/request_queue.h"

using FriendlyBattleParty::Parties;
using FriendlyBattleParty::Party;
using HandlerResponses::CreateFriendlyBattle;
using HandlerResponses::JoinFriendlyBattle;

// The mode must be given, while an empty map is turned into null by OrNull and handled by Given.
// The energy is the player's value at the moment of the call.
TaskPtr<CreateFriendlyBattle> MetagameHandlerClient::CreateFriendlyBattleParty(UniqueId clanId,
                                                                               UniqueId modeId,
                                                                               UniqueId mapId) {
  return CallWith<CreateFriendlyBattle>({.route = "metagame.battleHandler.createParty",
                                         .keys = Given({{"clanId", clanId},
                                                        {"modeId", modeId},
                                                        {"mapId", OrNull(mapId)},
                                                        {"expectedEnergy", Asker().Energy()}})},
                                        [](const Response& response) {
                                          // The error is taken from the answer whether or not the
                                          // request succeeded, so callers should look at the
                                          // success flag first.
                                          return CreateFriendlyBattle{response.succeeded,
                                                                      response.DeserializeError()};
                                        });
}

// Success shows in the result as a party that is not null; there is no separate flag as there is
// when a party is created.
TaskPtr<JoinFriendlyBattle> MetagameHandlerClient::JoinFriendlyBattleParty(UniqueId partyId,
                                                                           UniqueId clanId) {
  return CallWith<JoinFriendlyBattle>(
      {.route = "metagame.battleHandler.joinParty",
       .keys = {{"partyId", partyId}, {"clanId", clanId}}},
      [](const Response& response) {
        // The party is read after a success alone, since a failed answer need not contain one. The
        // error is filled in either way.
        return JoinFriendlyBattle{
            response.succeeded ? response.Read<std::shared_ptr<Party>>() : nullptr,
            response.DeserializeError()};
      });
}

// Gives back a plain yes or no, so the caller doesn't learn the reason for a refusal from the
// result.
TaskPtr<bool> MetagameHandlerClient::LeaveFriendlyBattleParty(UniqueId partyId, UniqueId clanId) {
  return CallOk({.route = "metagame.battleHandler.leaveParty",
                 .keys = {{"partyId", partyId}, {"clanId", clanId}}});
}

// Shares its request with NotReadyOnFriendlyBattleParty; the two differ in the flag alone.
TaskPtr<bool> MetagameHandlerClient::ReadyOnFriendlyBattleParty(UniqueId partyId) {
  return ChangeStateOnParty(partyId, true);
}
TaskPtr<bool> MetagameHandlerClient::NotReadyOnFriendlyBattleParty(UniqueId partyId) {
  return ChangeStateOnParty(partyId, false);
}

// The energy goes along for both states, also when the player is no longer ready. The turn comes
// from AfterChanges, as it does for most searches for a room.
TaskPtr<bool> MetagameHandlerClient::ChangeStateOnParty(UniqueId partyId, bool ready) {
  return CallOk(
      {.route = "metagame.battleHandler.changeStateOnParty",
       .keys = {{"partyId", partyId}, {"ready", ready}, {"expectedEnergy", Asker().Energy()}},
       .turn = RequestQueue::AfterChanges()});
}

// The keys name the party but not the power-ups, so a caller can't pass a new selection through
// this method.
TaskPtr<bool> MetagameHandlerClient::UpdateEquippedPowerUps(UniqueId partyId) {
  return CallOk({.route = "metagame.battleHandler.updateEquippedPowerUps",
                 .keys = {{"partyId", partyId}},
                 .turn = Turn::QueuedFirst});
}

// Given is needed here because the map may be empty. The mode and the party are expected to have a
// value.
TaskPtr<bool> MetagameHandlerClient::UpdatePartyMap(UniqueId partyId, UniqueId modeId,
                                                    UniqueId mapId) {
  return CallOk(
      {.route = "metagame.battleHandler.updatePartyMap",
       .keys = Given({{"partyId", partyId}, {"mapId", OrNull(mapId)}, {"modeId", modeId}})});
}

// The clan is passed in by the caller and isn't checked against the player's own.
Reply<Parties> MetagameHandlerClient::GetPartiesForClan(UniqueId clanId) {
  return Call<Parties>(
      {.route = "metagame.battleHandler.getPartiesForClan", .keys = {{"clanId", clanId}}});
}

// Clans, their members and their wars. These operations do not change the profile, so call
// `UpdatePlayerClan` afterwards.
#pragma once

#include "app/requests/forward.h"
#include "app/sync/clan_sync.h"
#include "metagame/session/clan_arguments.h"

namespace App {

// The call hands back a task, and the server may not have made the change yet. Await the task
// before calling `UpdatePlayerClan`, or the refresh may still bring the old clan.
inline constexpr auto CreateClan = Forward<&MetagameHandlerClient::CreateClan>;
inline constexpr auto UpdateClan = Forward<&MetagameHandlerClient::UpdateClan>;
inline constexpr auto GetUserClans = Forward<&MetagameHandlerClient::GetUserClans>;
inline constexpr auto GetClan = Forward<&MetagameHandlerClient::GetClan>;
// The client calls this operation `SearchClan`, so a text search for the plural name does not find
// it there.
inline constexpr auto SearchClans = Forward<&MetagameHandlerClient::SearchClan>;
inline constexpr auto GetSuggestedClans = Forward<&MetagameHandlerClient::GetSuggestedClans>;
inline constexpr auto GetRecruitClans = Forward<&MetagameHandlerClient::GetRecruitClans>;

inline constexpr auto ApplyForMembership = Forward<&MetagameHandlerClient::ApplyForMembership>;
inline constexpr auto InviteForMembership = Forward<&MetagameHandlerClient::InviteForMembership>;
// Applications and invitations are answered through two different operations. The caller has to
// know which of them it is answering, as nothing here chooses between them.
inline constexpr auto ApproveOrDenyMembershipApplication =
    Forward<&MetagameHandlerClient::ApproveOrDenyMembershipApplication>;
inline constexpr auto ApproveOrDenyMembershipInvitation =
    Forward<&MetagameHandlerClient::ApproveOrDenyMembershipInvitation>;
inline constexpr auto PromoteOrDemoteMember =
    Forward<&MetagameHandlerClient::PromoteOrDemoteMember>;
inline constexpr auto KickMember = Forward<&MetagameHandlerClient::KickMember>;
inline constexpr auto LeaveClan = Forward<&MetagameHandlerClient::LeaveClan>;

// An ordinary function in place of a `Forward`, with its parameter names visible here. The result
// type is deduced from the client's operation, so callers await it like the others. It takes the
// wanted state and does not toggle, so repeating a call asks for the same thing again.
inline auto SetClanWarParticipation(UniqueId clanId, bool participate) {
  return GetMetagameHandlerClient().SetClanWarParticipation(clanId, participate);
}
// Into or out of the lobby of the war's next synchronised battle.
inline constexpr auto SetSyncBattleParticipation =
    Forward<&MetagameHandlerClient::SetSyncBattleParticipation>;
inline constexpr auto GetCurrentClanWar = Forward<&MetagameHandlerClient::GetCurrentClanWar>;
inline constexpr auto GetClanWarContributions =
    Forward<&MetagameHandlerClient::GetClanWarContributions>;
inline constexpr auto GetClanWarRewards = Forward<&MetagameHandlerClient::GetClanWarRewards>;
inline constexpr auto ClaimClanWarRewards = Forward<&MetagameHandlerClient::ClaimClanWarRewards>;
inline constexpr auto GetLastClanWarsResults =
    Forward<&MetagameHandlerClient::GetLastClanWarsResults>;

// These two are for development.
inline constexpr auto CreateClanGiftCheat = Forward<&MetagameHandlerClient::CreateClanGiftCheat>;
inline constexpr auto CreateClanChestCheat = Forward<&MetagameHandlerClient::CreateClanChestCheat>;

}  // namespace App

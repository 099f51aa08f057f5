// Friendly parties and teams.
#pragma once

#include "app/requests/forward.h"
#include "metagame/records/parties/friendly_party.h"

namespace App {

// These constants add no logic of their own. Each names its method at compile time, so renaming
// one in the client breaks the build here and not at run time.
inline constexpr auto CreateFriendlyBattleParty =
    Forward<&MetagameHandlerClient::CreateFriendlyBattleParty>;
inline constexpr auto JoinFriendlyBattleParty =
    Forward<&MetagameHandlerClient::JoinFriendlyBattleParty>;
inline constexpr auto LeaveFriendlyBattleParty =
    Forward<&MetagameHandlerClient::LeaveFriendlyBattleParty>;
inline constexpr auto ReadyOnFriendlyBattleParty =
    Forward<&MetagameHandlerClient::ReadyOnFriendlyBattleParty>;
inline constexpr auto NotReadyOnFriendlyBattleParty =
    Forward<&MetagameHandlerClient::NotReadyOnFriendlyBattleParty>;
// The name differs from the client's: a search for UpdateEquippedPowerUps finds the method, while
// callers use UpdatePartyEquippedPowerUps.
inline constexpr auto UpdatePartyEquippedPowerUps =
    Forward<&MetagameHandlerClient::UpdateEquippedPowerUps>;
inline constexpr auto UpdatePartyMap = Forward<&MetagameHandlerClient::UpdatePartyMap>;
inline constexpr auto GetPartiesForClan = Forward<&MetagameHandlerClient::GetPartiesForClan>;
inline constexpr auto UpdateEquippedTanks = Forward<&MetagameHandlerClient::UpdateEquippedTanks>;

}  // namespace App

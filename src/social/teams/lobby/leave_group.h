// The warnings before a step that takes the player out of a party or a team.
#pragma once

#include <functional>

namespace App {

// Each returns false if the player is in no such group. Otherwise it shows the warning, whose
// button leaves the group and then runs `then`.
bool AskToLeaveParty(std::function<void()> then);
bool AskToLeaveTeam(std::function<void()> then);
// Like `AskToLeaveTeam`, but does not leave the team: when the player accepts an invitation, the
// server moves him to the new team. If that fails, he stays in the old one.
bool AskToChangeTeam(std::function<void()> then);
// Whether such a warning is shown. Meanwhile no battle of the group may begin with the player.
bool AsksToLeave();

// The profile forgets the party at once; the server is told afterwards.
void EnsureLeaveParty();
void EnsureLeaveTeam();
// While the server has not answered yet, the group may still start a battle with the player.
bool IsLeavingGroup();
// Whether such a battle goes without the player: he is leaving, reads the question whether he
// leaves, or has just said that he is not ready.
bool StaysBehind();

// Fetches the clan's parties anew, after a request has shown that the list is out of date.
void ReloadParties();

}  // namespace App

// The warnings before a step that takes the player out of a party or a team.
#pragma once

#include <functional>

namespace App {

// Each returns false if the player is in no such group. Otherwise it shows the warning, whose
// button leaves the group and then runs `then`.
bool AskToLeaveParty(std::function<void()> then);
bool AskToLeaveTeam(std::function<void()> then);
// Leaves nothing: whoever accepts an invitation is taken from one team to the other by the server,
// and stays where he is if that fails.
bool AskToChangeTeam(std::function<void()> then);
// Whether such a warning is shown. Meanwhile no battle of the group may begin with the player.
bool AsksToLeave();

// The profile forgets the party at once; the server is told afterwards.
void EnsureLeaveParty();
void EnsureLeaveTeam();
// While the server has not answered yet, the group may still start a battle with the player.
bool IsLeavingGroup();

// Fetches the clan's parties anew, after a request has shown that the list is out of date.
void ReloadParties();

}  // namespace App

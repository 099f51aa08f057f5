// Opens and updates the windows of the victory gift and the kill task.
#pragma once

#include <vector>

namespace VictoryGift {

// Opens the window of the kill task while there is one, or else that of the victory gift.
void Open();
bool IsWindowOpen();
// Asks the server for the kill task, and for the victory gift if no kill task is running.
void TryGetLatestNoviceReward();
// Closes the victory gift's window.
void LeaveWindow();
// Both animate the steps that have just been claimed.
void UpdateProgresCompelted(const std::vector<int>& stepIds);
void UpdateKillTaskProgresCompelted(const std::vector<int>& conditionIds);

}  // namespace VictoryGift

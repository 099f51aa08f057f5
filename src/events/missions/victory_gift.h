// What the claims and cells of rewards need of the windows of the victory gift and the kill task.
#pragma once

#include <vector>

namespace VictoryGift {

bool IsWindowOpen();
// The window notes the battles and wins that it has animated.
void RememberShownWins();
void PlayVictoryAnimation(int stepId);
// The window's own back operation.
void LeaveWindow();
// Tells the window that the claimed step holds a tank.
void SetTankWinAnim();
// Both animate the steps that have just been claimed.
void UpdateProgresCompelted(const std::vector<int>& stepIds);
void UpdateKillTaskProgresCompelted(const std::vector<int>& conditionIds);

}  // namespace VictoryGift

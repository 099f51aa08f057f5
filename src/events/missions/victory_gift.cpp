#include "events/missions/victory_gift.h"

#include "core/text/amount_texts.h"
#include "engine/base/pending.h"
#include "engine/world/world.h"

namespace VictoryGift {

bool IsWindowOpen() { return Service<Utils::AmountDisplay>().isVictoryGiftActive(); }
void RememberShownWins() { Pending("the victory gift"); }
void PlayVictoryAnimation(int stepId) { Pending("the victory gift"); }
void LeaveWindow() { Pending("the victory gift"); }
void SetTankWinAnim() { Pending("the victory gift"); }
void UpdateProgresCompelted(const std::vector<int>& stepIds) { Pending("the victory gift"); }
void UpdateKillTaskProgresCompelted(const std::vector<int>& conditionIds) {
  Pending("the victory gift");
}

}  // namespace VictoryGift

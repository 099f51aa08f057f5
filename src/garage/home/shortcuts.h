// Shortcuts to the places where something can be done, for missions, profiles and tips. Where the
// way is still closed, each tells what opens it.
#pragma once

#include "data/fwd.h"

class TechTreeNode;
enum class ModeCardType;

namespace Utils {

// The mode selection, on this mode. A mode that it does not list is ignored.
void GoToBattleForMode(ModeCardType battleType);
// Like `GoToBattleForMode`, but without checking the player's level.
void GoToBattleForModeCommon(ModeCardType battleType);
void GoToChallengeBattle();
void GoToSevenDaysWindow();
// A hand then points at the chest to open, or at an empty slot.
void GoToSupplyBoxes();
void GoToLegendaryChest();
void GoToBattlePack();
void GoToTowerOfFortuneEntry();
// The troop editor while the troop has fewer tanks, else the mode selection.
void GoToEquipTankOrBattle(int needTankCount);
// Opens a research, an upgrade or a chest that the clan's members can speed up.
void GoToRequestExpedite();

// Whether the player can buy the next level of any part. False for null.
bool CanTankUpgrade(const std::shared_ptr<TankItem>& tank);
// Whether `treeNode` is `node` or stands above it. False for null.
bool NodeContains(const TechTreeNode* node, const TechTreeNode* treeNode);

}  // namespace Utils

/*
 * Registers LevelSelectController as a component and defines entry points of it and of
 * StartBattleController. The actions do nothing but call Pending with the name of the screen they
 * belong to, and they change no state of their own. The two queries return fixed answers.
 */
#include "engine/base/pending.h"

#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "match/start_battle_controller.h"

REGISTER_COMPONENT(LevelSelectController);

void StartBattleController::NextBattle() { Pending("the mode selection"); }
void StartBattleController::Battle() { Pending("the mode selection"); }
void StartBattleController::OpenLevelSelect() { Pending("the mode selection"); }
void StartBattleController::StartTutorial() { Pending("the mode selection"); }
// Returns the value-initialised Mode and does not read _current, which the loadout's methods use
// for their decisions. A caller therefore can't tell from this result which mode those methods are
// acting on.
LevelSelectController::Mode LevelSelectController::Current() const { return {}; }
bool LevelSelectController::TeamPanelActive() const { return false; }
void LevelSelectController::Open() { Pending("the level selection"); }
void LevelSelectController::BattleSelected() { Pending("the level selection"); }
void LevelSelectController::PartySelected() { Pending("the level selection"); }
void LevelSelectController::TournamentSelected() { Pending("the level selection"); }
void LevelSelectController::ChampionshipSelected() { Pending("the level selection"); }
void LevelSelectController::TeamSelected() { Pending("the level selection"); }
void LevelSelectController::IntegralWarSelected() { Pending("the level selection"); }
void LevelSelectController::BuyEnergyPack(Def<PackItemData>) { Pending("the level selection"); }
void LevelSelectController::BuyFreeEnergyPack(Def<PackItemData>) { Pending("the level selection"); }
void LevelSelectController::BuyUnlimitedEnergyPack(Def<PackItemData>) {
  Pending("the level selection");
}

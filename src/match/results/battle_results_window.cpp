/*
 * Every method hands the same label to Pending and reads none of its arguments, so nothing that
 * the setters are given is kept, and the order of calls makes no difference here. Only Show does
 * more: it goes on to LeaveBattle, which makes it the one way from this window out of the battle.
 */
#include "match/results/battle_results_window.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"
#include "match/leave_battle.h"

REGISTER_COMPONENT(BattleResultsWindow);

// The two arguments count different things: the reward as the battle gave it, and the loot already
// turned into amounts by the player's league. A caller has to do that conversion first, because
// LootAmounts holds no numbers of packs.
void BattleResultsWindow::SetReward(const EndGameReward& reward, const LootAmounts& loot) {
  Pending("the battle results window");
}
void BattleResultsWindow::UpdateBattleScore3XStatus(float scoreMultiplier) {
  Pending("the battle results window");
}
void BattleResultsWindow::Init(const TankNetwork::BattleStats& stats) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetVictorInfo(int allies, int enemies, bool isTeams) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetTeamMatchInfo(int allies, int enemies, std::string_view modeTitle) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetIntegralResultInfo(const TankNetwork::PlayerScore* score,
                                                std::string_view modeTitle) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetCommanderPVEResultInfo(const TankNetwork::PlayerScore& score,
                                                    std::string_view modeTitle, int rank,
                                                    int randseed) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetBountyWarRound(std::string_view titleAndRound) {
  Pending("the battle results window");
}
void BattleResultsWindow::SetDoubleBattle(bool isDouble) { Pending("the battle results window"); }
void BattleResultsWindow::RankGradeUp() { Pending("the battle results window"); }
void BattleResultsWindow::LevelGradeUp() { Pending("the battle results window"); }
void BattleResultsWindow::FinishRankUpWindow() { Pending("the battle results window"); }
void BattleResultsWindow::FinishChestWindow() { Pending("the battle results window"); }
// LeaveBattle comes last, so a caller should have made all its other calls on the window by then.
void BattleResultsWindow::Show() {
  Pending("the battle results window");
  LeaveBattle();
}
